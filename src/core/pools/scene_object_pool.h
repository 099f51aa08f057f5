#pragma once

#include "core/app/singleton.h"
#include "core/pools/object_pool.h"

namespace Framework {

// The pool of a scene, filled from a list when the scene loads.
class SceneObjectPool final : public Singleton<SceneObjectPool> {
 public:
  // Null in a scene without one.
  static ObjectPool* Pool();

 private:
  void OnCreated() override;
  void OnLateFrame() override { _pool->Process(); }
  void OnDestroyed() override { _pool->Dispose(); }

  std::vector<PoolPrepareEntry> _initialPool;
  std::optional<ObjectPool> _pool;
  FIELDS(_initialPool)
};

// Keeps one copy of a template below its object; from the pool, if it is pooled itself.
class TemplateSpawner final : public Component, public ObjectPool::IPoolable {
 public:
  ISceneObjectManager& ObjectManager() const;

  void SetPool(ObjectPool& pool) override;
  void PoolReset(const SceneObject&) override { Release(); }

 private:
  void OnStart() override;
  void OnDestroyed() override { Release(); }
  void Release();

  Template<SceneObject> _template;
  Ref<SceneObject> _instance;
  Ref<ObjectPool> _pool;
  FIELDS(_template)
};

}  // namespace Framework
