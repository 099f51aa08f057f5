/*
 * Ties pooling to the life of a scene. `SceneObjectPool` fills its pool on creation, and
 * `TemplateSpawner` makes its copy at `OnStart`, from the pool given to `SetPool` or else from the
 * engine.
 */
#include "core/pools/scene_object_pool.h"

#include "engine/world/component_class.h"

namespace Framework {

REGISTER_COMPONENT(SceneObjectPool);
REGISTER_COMPONENT(TemplateSpawner);

ObjectPool* SceneObjectPool::Pool() {
  SceneObjectPool* instance = Instance();
  // Null as well while an instance exists whose `OnCreated` has not yet built the pool.
  return instance && instance->_pool ? &*instance->_pool : nullptr;
}

void SceneObjectPool::OnCreated() { _pool.emplace(&Object(), false).PreparePool(_initialPool); }

ISceneObjectManager& TemplateSpawner::ObjectManager() const {
  return _pool ? *_pool : SceneObjectManager::Default();
}

void TemplateSpawner::SetPool(ObjectPool& pool) {
  _pool = &pool;
  if (_template) pool.PreparePool(*_template, 1);
}

void TemplateSpawner::OnStart() {
  // A copy still held is kept; `Release` empties the reference, so the next `OnStart` makes
  // another.
  if (_instance || !_template) return;
  _instance = &ObjectManager().Instantiate(*_template, Object().Position(), Object().Rotation());
  _instance->name = _template->name;
  _instance->SetParent(&Object(), Keep::World);
  _instance->SetLocalScale(_template->LocalScale());
  _instance->SetActive(true);
}

void TemplateSpawner::Release() { ObjectManager().Destroy(std::exchange(_instance, nullptr), 0); }

}  // namespace Framework
