#pragma once

#include <concepts>
#include <memory>
#include <string>

#include "core/definitions/definition_asset.h"
#include "core/types/unique_id.h"
#include "engine/base/type_name.h"

// The part of `Def` that does not depend on the definition's class.
class AnyDef {
 public:
  explicit operator bool() const { return _definition != nullptr; }
  // Compares addresses, not ids: a private copy has its original's id but is not equal to it.
  bool operator==(const AnyDef&) const = default;
  bool operator==(std::nullptr_t) const { return _definition == nullptr; }
  DefinitionAsset* Asset() const { return _definition.get(); }

  std::string ToString() const;
  // The asset's name.
  Json ToJson() const;

 protected:
  AnyDef() = default;
  explicit AnyDef(DefinitionAsset* definition);

  UniqueId Id() const;
  void Read(const std::string& className, const Json& json, Reading& reading);

 private:
  std::shared_ptr<DefinitionAsset> _definition;
};

// A reference to a definition, or none. It keeps a definition that was made at run time alive; the
// shipped ones belong to their `DefinitionSet`, so they may refer to each other in circles.
// As a field it is stored as the definition's name or id, and T may be only declared.
template <class T>
class Def : public AnyDef {
 public:
  using Target = T;

  Def() = default;
  Def(std::nullptr_t) {}
  template <std::derived_from<DefinitionAsset> U>
  requires std::convertible_to<U*, T*> Def(U* definition) : AnyDef(definition) {}
  template <class U>
  requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Def(const Def<U>& other)
      : AnyDef(other) {}
  // For a definition that is known to be a T.
  static Def Unchecked(DefinitionAsset* definition) {
    Def result;
    static_cast<AnyDef&>(result) = Def<DefinitionAsset>(definition);
    return result;
  }

  T* get() const { return static_cast<T*>(Asset()); }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }

  // Casts to U. The result is empty if the definition is not a U.
  template <class U>
  Def<U> As() const {
    return dynamic_cast<U*>(Asset());
  }

  // An empty `Def` gives the empty id.
  friend UniqueId IdOf(const Def& definition) { return definition.Id(); }

  void ReadJson(const Json& json, Reading& reading) { Read(TypeName<T>(), json, reading); }
};

// A blank definition that lives as long as a `Def` or an item holds it.
template <class T>
Def<T> MakeDefinition(std::string name = {}) {
  const auto definition = std::make_shared<T>();
  static_cast<DefinitionAsset&>(*definition).name = std::move(name);
  return definition.get();
}

template <class T>
struct std::hash<Def<T>> {
  size_t operator()(const Def<T>& definition) const {
    return std::hash<const void*>()(definition.Asset());
  }
};
