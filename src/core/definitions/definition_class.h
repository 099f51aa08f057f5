// The definition classes that files can name.
#pragma once

#include "core/definitions/definition_asset.h"
#include "engine/world/component_class.h"

// In the class's .cpp. Abstract bases that a `Def` field names are registered too.
#define REGISTER_DEFINITION(Class)                                            \
  [[maybe_unused]] static const auto& ENGINE_JOIN(kRegistered, __COUNTER__) = \
      ::DefinitionClass::Register<Class>()

struct DefinitionClass {
  const Type* type;
  std::unique_ptr<DefinitionAsset> (*create)();  // Null for an abstract class.
  // The definition as an instance of this class, for `type`; null if it is none.
  void* (*cast)(DefinitionAsset&);

  static const DefinitionClass* Find(std::string_view name);
  // Raises an error for a class that is not registered.
  static const DefinitionClass& Of(const DefinitionAsset& definition);

  template <class T>
  static const DefinitionClass& Register() {
    DefinitionClass entry{&TypeOf<T>(), nullptr,
                          [](DefinitionAsset& d) -> void* { return dynamic_cast<T*>(&d); }};
    if constexpr (std::is_default_constructible_v<T>) {
      entry.create = []() -> std::unique_ptr<DefinitionAsset> { return std::make_unique<T>(); };
    }
    return Add(TypeName<T>(), entry);
  }

 private:
  static const DefinitionClass& Add(const std::string& name, DefinitionClass entry);
};
