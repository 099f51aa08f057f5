#pragma once

#include "engine/world/component.h"

namespace engine {

// A deep copy, named "NAME(Clone)" and as active as the original is by itself. Every field of the
// tables is copied, and references into the tree point at the copy; other members start fresh.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
// The same, put at a place in the world before any hook runs.
SceneObject& Instantiate(const SceneObject& original, Vector3 position, Quaternion rotation,
                         SceneObject* parent = nullptr);

// These copy the component's object, and answer with the copy's same component.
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
