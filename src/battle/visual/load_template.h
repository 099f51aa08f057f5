// How a tank's picture comes by its models and effects.
#pragma once

#include "core/assets/asset_id.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"

// A service. Where nobody looks, as in a benchmark, tanks can go without their models.
struct TankModels {
  bool wanted = true;
};

// Null, and logged, when it cannot be had.
RoutineOf<std::shared_ptr<ObjectTemplate>> LoadTemplate(AssetSystem::ObjectTemplateId id);

// Null, and no copy is made, without a template or when its top has no such component.
template <class T>
T* InstantiateAs(const std::shared_ptr<ObjectTemplate>& stored, SceneObject* parent = nullptr) {
  const T* original = stored ? stored->Root().GetComponent<T>() : nullptr;
  return original ? &Instantiate(*original, parent) : nullptr;
}
