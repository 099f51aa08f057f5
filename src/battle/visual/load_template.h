// How a tank's picture comes by its models and effects.
#pragma once

#include "core/assets/asset_id.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"

// Whether tanks load their models; a service. A benchmark that nobody watches can switch that off.
struct TankModels {
  bool wanted = true;
};

// Null, and logged, if the template can't be loaded.
RoutineOf<std::shared_ptr<ObjectTemplate>> LoadTemplate(AssetSystem::ObjectTemplateId id);

// Creates a copy of the template. Null, without a copy, if there is no template or if its top
// object has no `T`.
template <class T>
T* InstantiateAs(const std::shared_ptr<ObjectTemplate>& stored, SceneObject* parent = nullptr) {
  const T* original = stored ? stored->Root().GetComponent<T>() : nullptr;
  return original ? &Instantiate(*original, parent) : nullptr;
}
