/*
 * Makes a singleton's component by copying its stored template, and answers null if the resource
 * is missing or lacks the component that pick looks for.
 */
#include "core/app/singleton.h"

#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"

namespace Framework {

Component* InstantiateSingleton(const std::string& name, Component* (*pick)(SceneObject&)) {
  const auto stored = Service<Resources>().Load<ObjectTemplate>(name);
  const Component* original = stored ? pick(stored->Root()) : nullptr;
  if (!original) return nullptr;
  Component& copy = Instantiate(*original);
  copy.Object().name = name;
  return &copy;
}

}  // namespace Framework
