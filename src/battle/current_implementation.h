#pragma once

#include "core/fwd.h"
#include "engine/world/world.h"

// Knows the component of the scene that implements `Interface` now, for as long as that component
// lives; a service. While there is none, a plain `Interface` is used instead.
template <class Interface>
class CurrentImplementation {
 public:
  static Interface& Get() {
    CurrentImplementation& current = Service<CurrentImplementation>();
    return current._alive ? *current._component : current._default;
  }
  static void Set(std::derived_from<Interface> auto& component) {
    CurrentImplementation& current = Service<CurrentImplementation>();
    current._alive = &component;
    current._component = &component;
  }

 private:
  AnyRef _alive;
  Interface* _component = nullptr;
  Interface _default;
};
