#pragma once

#include "engine/world/component.h"

namespace engine {

// Makes a deep copy named "NAME(Clone)", with the original's own active flag. Every field in a
// field table is copied, and references into the tree point into the copy. Other members get their
// default values.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
// Makes the copy and sets its position before any hook runs.
SceneObject& Instantiate(const SceneObject& original, Vector3 position, Quaternion rotation,
                         SceneObject* parent = nullptr);

// These overloads copy the component's object and return the matching component of the copy.
Component& InstantiateComponent(const Component& original, SceneObject* parent = nullptr);
Component& InstantiateComponent(const Component& original, Vector3 position, Quaternion rotation,
                                SceneObject* parent = nullptr);
template <std::derived_from<Component> T, class... Where>
T& Instantiate(const T& original, Where... where) {
  return static_cast<T&>(InstantiateComponent(original, where...));
}
template <class T, class... Where>
T& Instantiate(const Ref<T>& original, Where... where) {
  return Instantiate(*original, where...);
}

}  // namespace engine
