// Where other threads hand work to a world. A worker has no world of its own, so it takes the queue
// along:
//
//   std::jthread([queue = MainThreadDispatcher::Queue()] { queue->Dispatch([] { ... }); });
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "core/fwd.h"
#include "engine/world/ref.h"

namespace ZRV::Modules {

// Safe on any thread. It may outlive its world; what is queued then never runs.
class MainThreadQueue {
 public:
  using Action = std::move_only_function<void()>;

  // Both ignore an empty action.
  void Dispatch(Action action);
  void DispatchAfter(float seconds, Action action);

 private:
  friend class MainThreadDispatcher;

  std::mutex _mutex;
  std::vector<Action> _actions;
  std::atomic<bool> _actionsEmpty = true;
  bool _closed = false;
};

// A service. It runs the queued actions in their order when a frame begins, before any component's
// hook; what they queue waits for the next frame. An error in one is reported, and the rest still
// run.
class MainThreadDispatcher final : public Tracked {
 public:
  using Action = MainThreadQueue::Action;

  MainThreadDispatcher();
  ~MainThreadDispatcher() override;

  // These three are for the world's own thread. The delay is in game time.
  static std::shared_ptr<MainThreadQueue> Queue();
  static void Dispatch(Action action);
  static void DispatchAfter(float seconds, Action action);

 private:
  friend class MainThreadQueue;

  void RunBatch();
  void StartWaiting(float seconds, Action action);

  std::shared_ptr<MainThreadQueue> _queue = std::make_shared<MainThreadQueue>();
  std::vector<Action> _actionsCopy;
  Ref<Component> _waiter;
};

}  // namespace ZRV::Modules
