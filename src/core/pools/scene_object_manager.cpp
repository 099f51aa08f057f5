/*
 * Passes creation and destruction straight to the engine, so each call makes a fresh copy and
 * nothing is kept for reuse.
 */
#include "core/pools/scene_object_manager.h"

#include "engine/world/instantiate.h"

namespace Framework {

SceneObject& DefaultSceneObjectManager::Instantiate(const SceneObject& source, Vector3 position,
                                                    Quaternion rotation) {
  return engine::Instantiate(source, position, rotation);
}

void DefaultSceneObjectManager::Destroy(const Ref<SceneObject>& object, float delay) {
  if (object) object->Destroy(delay);
}

void DefaultSceneObjectManager::DestroyImmediate(const Ref<SceneObject>& object) {
  if (object) object->DestroyNow();
}

ISceneObjectManager& SceneObjectManager::Default() {
  // Built at the first call and shared by all callers, which works because it has no fields.
  static DefaultSceneObjectManager stateless;
  return stateless;
}

SceneObject& AutoParentObjectManager::Instantiate(const SceneObject& source, Vector3 position,
                                                  Quaternion rotation) {
  SceneObject& copy = engine::Instantiate(source, position, rotation);
  // The copy is made at its world pose first, and `Keep::World` holds it there under the new
  // parent.
  copy.SetParent(_parent.Get(), Keep::World);
  return copy;
}

}  // namespace Framework
