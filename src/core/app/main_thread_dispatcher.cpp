/*
 * Carries actions from any thread to the world's thread through a queue that both sides share
 * under a lock. At the start of a frame RunBatch swaps the queued actions out and runs them.
 * Delayed actions take the same way first, and then wait in a routine on a lasting object.
 */
#include "core/app/main_thread_dispatcher.h"

#include "core/analytics/module.h"
#include "engine/world/world.h"

namespace ZRV::Modules {
namespace {

void InvokeAction(MainThreadQueue::Action& action) {
  try {
    action();
  } catch (...) {
    const std::string text =
        "[MainThreadDispatcher][InvokeAction] error: " + Fault::Current().ToString();
    Log::Error("{}", text);
    Guarded("Reporting a dispatched action's error", [&] { Analytics::LogEvent(text); });
  }
}

Routine InvokeAfter(float seconds, MainThreadQueue::Action action) {
  co_await Seconds{seconds};
  InvokeAction(action);
}

}  // namespace

void MainThreadQueue::Dispatch(Action action) {
  std::lock_guard lock(_mutex);
  if (!action || _closed) return;
  _actions.push_back(std::move(action));
  // Set under the lock, so the flag cannot contradict the list when RunBatch swaps it at the same
  // moment.
  _actionsEmpty.store(false, std::memory_order_release);
}

void MainThreadQueue::DispatchAfter(float seconds, Action action) {
  if (!action) return;
  // The timer needs the world, so it is started by a queued action. The delay therefore counts
  // from the batch that runs it, not from this call.
  Dispatch([seconds, action = std::move(action)] mutable {
    Service<MainThreadDispatcher>().StartWaiting(seconds, std::move(action));
  });
}

MainThreadDispatcher::MainThreadDispatcher() {
  World::Current().On(Phase::Begin).Bind(this, &MainThreadDispatcher::RunBatch);
}

// What the actions hold is let go here, on the world's thread, and outside the lock.
MainThreadDispatcher::~MainThreadDispatcher() {
  std::lock_guard lock(_queue->_mutex);
  // Workers may hold the queue for longer than this object lives; from here on Dispatch drops what
  // they bring.
  _queue->_closed = true;
  _actionsCopy.swap(_queue->_actions);
}

std::shared_ptr<MainThreadQueue> MainThreadDispatcher::Queue() {
  return Service<MainThreadDispatcher>()._queue;
}

void MainThreadDispatcher::Dispatch(Action action) { Queue()->Dispatch(std::move(action)); }

void MainThreadDispatcher::DispatchAfter(float seconds, Action action) {
  Queue()->DispatchAfter(seconds, std::move(action));
}

void MainThreadDispatcher::RunBatch() {
  if (_queue->_actionsEmpty.load(std::memory_order_acquire)) return;
  {
    std::lock_guard lock(_queue->_mutex);
    _actionsCopy.swap(_queue->_actions);
    _queue->_actionsEmpty.store(true, std::memory_order_release);
  }
  // The lock is already released, so an action may call Dispatch without a deadlock; its new
  // action lands in the other list.
  for (Action& action : _actionsCopy) InvokeAction(action);
  _actionsCopy.clear();
}

void MainThreadDispatcher::StartWaiting(float seconds, Action action) {
  if (!_waiter) {
    SceneObject& object = World::Current().Create("ZRV.Modules.MainThreadDispatcher");
    object.KeepAcrossScenes();
    _waiter = &object.AddComponent<Component>();
  }
  _waiter->Start(InvokeAfter(seconds, std::move(action)));
}

}  // namespace ZRV::Modules
