// The registry of the component classes that stored templates can name and `Instantiate` can copy.
#pragma once

#include <map>

#include "engine/fields/type.h"
#include "engine/world/component.h"

namespace engine {

// Registers a class; write it in the class's .cpp. Add the methods that templates may bind by name:
//   REGISTER_COMPONENT(Banner);
//   REGISTER_COMPONENT(Timer).Operation("Pause", &Timer::Pause);
// Base classes that a `Ref` field names are registered too.
#define REGISTER_COMPONENT(Class)                                             \
  [[maybe_unused]] static const auto& ENGINE_JOIN(kRegistered, __COUNTER__) = \
      ::engine::ComponentClass::Register<Class>()
#define ENGINE_JOIN(a, b) ENGINE_JOIN_EXPANDED(a, b)
#define ENGINE_JOIN_EXPANDED(a, b) a##b

class ComponentClass {
 public:
  std::string name;  // "Framework.Music"
  const Type* type;
  std::unique_ptr<Component> (*create)();  // Null for an abstract class.
  // Casts the component to this class, for use with `type`. Returns null for another class.
  void* (*cast)(Component&);

  static const ComponentClass* Find(std::string_view name);
  static const ComponentClass* Find(const Component& component);
  // Raises an error for a class that is not registered.
  static const ComponentClass& Of(const Component& component);
  // Sorted by name.
  static std::vector<const ComponentClass*> All();

  // Calls an operation that the component's class, or a base of it, has registered. One
  // that takes a text or a whole number gets `argument`.
  static bool CallOperation(Component& component, std::string_view operation,
                            std::string_view argument = {});

  template <class T>
  static ComponentClass& Register() {
    std::unique_ptr<Component> (*create)() = nullptr;
    if constexpr (std::is_default_constructible_v<T>) {
      create = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    }
    return Add(typeid(T), TypeOf<T>(), create,
               [](Component& c) -> void* { return dynamic_cast<T*>(&c); });
  }
  template <class T, class Result>
  ComponentClass& Operation(std::string operation, Result (T::*method)()) {
    _operations[std::move(operation)] = [method](Component& c, std::string_view) {
      (dynamic_cast<T&>(c).*method)();
    };
    return *this;
  }
  template <class T, class Result, class Argument>
  ComponentClass& Operation(std::string operation, Result (T::*method)(Argument)) {
    _operations[std::move(operation)] = [method](Component& c, std::string_view argument) {
      if constexpr (std::is_same_v<Argument, int>)
        (dynamic_cast<T&>(c).*method)(WholeNumber(argument));
      else
        (dynamic_cast<T&>(c).*method)(std::string(argument));
    };
    return *this;
  }

 private:
  // Raises a format error for any other text.
  static int WholeNumber(std::string_view argument);
  static ComponentClass& Add(const std::type_info& id, const Type& type,
                             std::unique_ptr<Component> (*create)(), void* (*cast)(Component&));

  std::map<std::string, std::function<void(Component&, std::string_view)>, std::less<>> _operations;
};

}  // namespace engine
