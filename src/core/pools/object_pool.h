#pragma once

#include <deque>
#include <map>

#include "core/pools/scene_object_manager.h"
#include "engine/physics/collider.h"

namespace Framework {

struct PoolPrepareEntry {
  const Ref<SceneObject>& Template() const { return _template; }
  int Count() const { return _count; }

  engine::Template<SceneObject> _template;
  int _count = 0;
  FIELDS(_template, _count)
};

// Keeps copies that were given back, and hands out the latest of them in place of a new one. Its
// owner calls `Process` once a frame.
class ObjectPool final : public ISceneObjectManager, public Tracked {
 public:
  // For components that are to know that they are pooled. Their objects get `OnStart` at every
  // reuse.
  class IPoolable {
   public:
    virtual ~IPoolable() = default;
    virtual void SetPool(ObjectPool& pool) = 0;
    // The copy goes back; `original` is this object's twin in the template.
    virtual void PoolReset(const SceneObject& original) = 0;
  };

  // With `useCollidersQueues`, only two colliders are switched on and two off in a frame.
  ObjectPool(Ref<SceneObject> defaultParent, bool useCollidersQueues);

  void PreparePool(std::span<const PoolPrepareEntry> entries);
  void PreparePool(const SceneObject& original, int amount);
  // Whether an idle copy waits.
  bool Contains(const SceneObject& source) const { return _pool.contains(source.InstanceId()); }
  bool Contains(const Component& source) const { return Contains(source.Object()); }

  using ISceneObjectManager::Instantiate;
  SceneObject& Instantiate(const SceneObject& source, Vector3 position,
                           Quaternion rotation) override;
  // Gives the copy back in the first `Process` after the delay; never at once.
  void Destroy(const Ref<SceneObject>& object, float delay) override;
  // Raises an error for an object that the pool has not handed out.
  void DestroyImmediate(const Ref<SceneObject>& object) override;

  void Process();
  // Destroys the idle copies.
  void Clear();
  // Afterwards the pool makes nothing, and destroys as the engine does.
  void Dispose();
  void DebugDumpLog() const;

 private:
  static constexpr int _pooledHideFlags = 1;

  struct Copy {
    Ref<SceneObject> object, original;
    bool isNew = true;  // The engine has still to run its `OnStart`.
  };
  struct Timeout {
    Ref<SceneObject> object;
    float secondsLeft;
  };
  struct ColliderQueueEntry {
    Ref<SceneObject> Go;
    std::deque<Ref<Collider>> Colliders;
  };
  using ColliderQueue = std::deque<ColliderQueueEntry>;

  void CheckNotDisposed() const;
  Copy InstantiateNew(const SceneObject& original, Vector3 position, Quaternion rotation);
  std::optional<Copy> TakeIdle(const SceneObject& original);
  void Activate(const Copy& copy);
  void Shelve(Copy copy);
  void GiveBack(const Ref<SceneObject>& object);
  void ProcessTimeouts();
  void ProcessRestarts();
  static bool Enqueue(ColliderQueue& queue, SceneObject& object);
  void ProcessColliders(ColliderQueue& queue, bool enable);

  // Keyed by instance ids, which are never used twice.
  std::map<int, std::vector<Copy>> _pool;  // By template; no stack in it is empty.
  std::map<int, Copy> _instances;          // By copy.
  std::vector<Timeout> _objectsToDestroy;
  std::vector<Ref<SceneObject>> _objectsToRestart;
  ColliderQueue _activationQueue, _deactivationQueue;
  Ref<SceneObject> _defaultParent;
  bool _useCollidersQueues, _isDisposed = false;
};

}  // namespace Framework
