/*
 * Lends out copies of template objects and takes them back for reuse. Idle copies lie in `_pool`,
 * stacked under their template's instance id, and lent ones in `_instances` under their own.
 * `Instantiate` moves a copy from the first to the second, and `DestroyImmediate` moves it back.
 * `Process` has to be called regularly: it counts down delayed returns, restarts the components of
 * reused copies and switches queued colliders a few at a time. After `Dispose`, the destroy
 * methods act on the objects directly.
 */
#include "core/pools/object_pool.h"

#include "engine/world/instantiate.h"

namespace Framework {
namespace {

// Counts for each queue, so one `Process` may switch four.
constexpr int kCollidersPerFrame = 2;

// Visits the objects of a copy that carry poolable components, each with its twin in the template.
template <class Visit>
void WalkPoolable(SceneObject& copy, const SceneObject& original, Visit visit) {
  if (const auto poolables = copy.GetComponents<ObjectPool::IPoolable>(); !poolables.empty()) {
    visit(copy, original, poolables);
  }
  // Twins are paired by child index, so a child without a counterpart in the template is skipped.
  for (int i = 0; i < copy.ChildCount() && i < original.ChildCount(); ++i) {
    WalkPoolable(copy.Child(i), original.Child(i), visit);
  }
}

std::vector<Collider*> CollidersOf(const SceneObject& object) {
  return object.GetComponentsInChildren<Collider>(Search::IncludeInactive);
}

std::string NameOf(const Ref<SceneObject>& object) { return object ? object->name : "(destroyed)"; }

}  // namespace

ObjectPool::ObjectPool(Ref<SceneObject> defaultParent, bool useCollidersQueues)
    : _defaultParent(std::move(defaultParent)), _useCollidersQueues(useCollidersQueues) {}

void ObjectPool::CheckNotDisposed() const {
  if (_isDisposed) throw ObjectDisposedError("Cannot use a disposed Framework.ObjectPool");
}

void ObjectPool::PreparePool(std::span<const PoolPrepareEntry> entries) {
  for (const PoolPrepareEntry& entry : entries) PreparePool(*entry.Template(), entry.Count());
}

void ObjectPool::PreparePool(const SceneObject& original, int amount) {
  CheckNotDisposed();
  while (amount-- > 0) {
    const Copy copy = InstantiateNew(original, original.Position(), original.Rotation());
    if (_useCollidersQueues) {
      // Includes children without poolable components, whose colliders `Shelve` leaves alone.
      // `Activate` queues them to be switched on.
      for (Collider* collider : CollidersOf(*copy.object)) collider->SetEnabled(false);
    }
    Shelve(copy);
  }
}

ObjectPool::Copy ObjectPool::InstantiateNew(const SceneObject& original, Vector3 position,
                                            Quaternion rotation) {
  SceneObject& object = engine::Instantiate(original, position, rotation, _defaultParent.Get());
  WalkPoolable(object, original, [&](auto&, auto&, const auto& poolables) {
    for (IPoolable* poolable : poolables) poolable->SetPool(*this);
  });
  return {&object, const_cast<SceneObject*>(&original)};
}

// An idle copy may have been destroyed with its scene.
std::optional<ObjectPool::Copy> ObjectPool::TakeIdle(const SceneObject& original) {
  while (Contains(original)) {
    std::vector<Copy>& stack = _pool[original.InstanceId()];
    const Copy copy = stack.back();
    stack.pop_back();
    // Empty stacks must not stay, as `DebugDumpLog` reads the front of each. `copy` is taken out
    // first because this ends `stack`.
    if (stack.empty()) _pool.erase(original.InstanceId());
    if (copy.object) return copy;
  }
  return std::nullopt;
}

SceneObject& ObjectPool::Instantiate(const SceneObject& source, Vector3 position,
                                     Quaternion rotation) {
  CheckNotDisposed();
  const std::optional<Copy> idle = TakeIdle(source);
  const Copy copy = idle ? *idle : InstantiateNew(source, position, rotation);
  SceneObject& object = *copy.object;
  // Lists the copy as lent, without which `DestroyImmediate` throws.
  _instances[object.InstanceId()] = copy;
  if (idle) {
    // A shelved copy is placed before it is activated, so it wakes in its new place.
    object.SetPosition(position);
    object.SetRotation(rotation);
    Activate(copy);
  }
  return object;
}

void ObjectPool::Activate(const Copy& copy) {
  SceneObject& object = *copy.object;
  object.hideFlags &= ~_pooledHideFlags;
  object.SetActive(true);
  // `DestroyImmediate` clears `isNew`, so a copy that was lent before has its components
  // restarted, in the next `Process`.
  if (!copy.isNew) {
    WalkPoolable(object, *copy.original,
                 [&](SceneObject& node, auto&, auto&) { _objectsToRestart.push_back(&node); });
  }
  if (_useCollidersQueues) Enqueue(_activationQueue, object);
}

void ObjectPool::Shelve(Copy copy) {
  copy.object->SetActive(false);
  WalkPoolable(*copy.object, *copy.original,
               [&](SceneObject& node, const SceneObject& twin, const auto& poolables) {
                 // Runs after the deactivation, so components are reset while the object is
                 // inactive.
                 for (IPoolable* poolable : poolables) poolable->PoolReset(twin);
                 if (auto* collider = node.GetComponent<Collider>();
                     collider && _useCollidersQueues)
                   collider->SetEnabled(false);
               });
  copy.object->hideFlags |= _pooledHideFlags;
  copy.object->SetParent(_defaultParent.Get(), Keep::World);
  _pool[copy.original->InstanceId()].push_back(copy);
}

void ObjectPool::Destroy(const Ref<SceneObject>& object, float delay) {
  if (!object) return;
  if (_isDisposed) return object->Destroy(delay);
  // A later call replaces an earlier one: 5 seconds, then 1, leaves 1. Even a delay of 0 waits for
  // `Process`.
  std::erase_if(_objectsToDestroy,
                [&](const Timeout& timeout) { return timeout.object == object; });
  _objectsToDestroy.push_back({object, delay});
}

void ObjectPool::DestroyImmediate(const Ref<SceneObject>& object) {
  if (!object) return;
  if (_isDisposed) return object->DestroyNow();
  // Taken off the list at once, so returning a copy twice throws instead of shelving it twice.
  auto entry = _instances.extract(object->InstanceId());
  if (!entry) throw Error(object->name + " wasn't created with the pool");
  // A delayed `Destroy` of this copy would take it from its next user.
  std::erase_if(_objectsToDestroy,
                [&](const Timeout& timeout) { return timeout.object == object; });
  std::erase_if(_deactivationQueue,
                [&](const ColliderQueueEntry& waiting) { return waiting.Go == object; });
  entry.mapped().isNew = false;
  // Without its template a copy can't be reset or found again, so it is destroyed.
  entry.mapped().original ? Shelve(entry.mapped()) : object->DestroyNow();
}

// An object that isn't the pool's raises an error, which must not hold up the others.
void ObjectPool::GiveBack(const Ref<SceneObject>& object) {
  Guarded("Returning to the pool", [&] { DestroyImmediate(object); });
}

void ObjectPool::Process() {
  CheckNotDisposed();
  std::erase_if(_instances, [](const auto& entry) { return !entry.second.object; });
  // Comes before the deactivation queue, so a copy that is due can start to lose its colliders in
  // the same call.
  ProcessTimeouts();
  ProcessRestarts();
  ProcessColliders(_deactivationQueue, false);
  ProcessColliders(_activationQueue, true);
}

void ObjectPool::ProcessTimeouts() {
  // Collected first, as `DestroyImmediate` erases from `_objectsToDestroy` and would upset a loop
  // over it.
  std::vector<Ref<SceneObject>> due;
  for (Timeout& timeout : _objectsToDestroy) {
    if ((timeout.secondsLeft -= Time::DeltaTime()) <= 0) due.push_back(timeout.object);
  }
  std::erase_if(_objectsToDestroy, [](const Timeout& timeout) { return timeout.secondsLeft <= 0; });
  for (const Ref<SceneObject>& object : due) {
    // Copies with colliders go through the queue and are given back once those are off; others go
    // back now.
    if (object && !(_useCollidersQueues && Enqueue(_deactivationQueue, *object))) GiveBack(object);
  }
}

void ObjectPool::ProcessRestarts() {
  // Taken out first, so nodes that a restart adds wait for the next call.
  for (const Ref<SceneObject>& node : std::exchange(_objectsToRestart, {})) {
    if (!node) continue;
    for (Component* component : node->GetComponents<Component>()) component->Restart();
  }
}

bool ObjectPool::Enqueue(ColliderQueue& queue, SceneObject& object) {
  const std::vector<Collider*> colliders = CollidersOf(object);
  if (!colliders.empty()) queue.push_back({&object, {colliders.begin(), colliders.end()}});
  return !colliders.empty();
}

void ObjectPool::ProcessColliders(ColliderQueue& queue, bool enable) {
  // Finishing an entry costs nothing. For a lone copy with 3 colliders, the first call switches 2;
  // the second switches the last and, when disabling, gives the copy back.
  for (int switched = 0; !queue.empty() && switched < kCollidersPerFrame;) {
    auto& [object, colliders] = queue.front();
    if (colliders.empty()) {
      // Copied, because the pop destroys the entry it refers to.
      const Ref<SceneObject> done = object;
      queue.pop_front();
      if (!enable) GiveBack(done);
      continue;
    }
    if (colliders.front()) colliders.front()->SetEnabled(enable);
    colliders.pop_front();
    ++switched;
  }
}

void ObjectPool::Clear() {
  CheckNotDisposed();
  // Covers idle copies; lent ones stay as they are.
  for (const auto& [id, stack] : std::exchange(_pool, {})) {
    for (const Copy& copy : stack) SceneObjectManager::Default().DestroyImmediate(copy.object);
  }
}

void ObjectPool::Dispose() {
  if (_isDisposed) return;
  ProcessRestarts();
  Clear();
  // Set after `Clear`, which throws once disposed, and before the `Destroy` calls, which then
  // destroy for good instead of queueing.
  _isDisposed = true;
  for (const Timeout& timeout : std::exchange(_objectsToDestroy, {})) Destroy(timeout.object, 0);
  for (const ColliderQueueEntry& entry : std::exchange(_deactivationQueue, {}))
    Destroy(entry.Go, 0);
  while (!_activationQueue.empty()) ProcessColliders(_activationQueue, true);
  // The other lent copies live on, with their queued colliders already switched on.
  _instances.clear();
}

void ObjectPool::DebugDumpLog() const {
  Log::Info("Begin of Framework.ObjectPool");
  Log::Info("Pools");
  size_t total = 0;
  for (const auto& [id, stack] : _pool) {
    Log::Info("  Pool {}", NameOf(stack.front().original));
    for (const Copy& copy : stack) Log::Info("    {}", NameOf(copy.object));
    Log::Info("   Sub Total: {}", stack.size());
    total += stack.size();
  }
  Log::Info(" Total: {}", total);
  Log::Info("Instanced Objects");
  for (const auto& [id, copy] : _instances) Log::Info("  {}", NameOf(copy.object));
  Log::Info(" Total: {}", _instances.size());
  Log::Info("End of Framework.ObjectPool");
}

}  // namespace Framework
