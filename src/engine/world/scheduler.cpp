/*
 * Runs started coroutines step by step. A routine suspends by parking its fiber, which notes what
 * it waits for and joins one of the scheduler's queues. When that queue is run, fibers whose wait
 * is over are resumed and the others join it again. The component and the queue share the fiber,
 * and `End` destroys the coroutine, which is put off while a step of it is running.
 */
#include "engine/world/scheduler.h"

#include "engine/world/world.h"

namespace engine {

bool RoutineHandle::IsRunning() const {
  const auto fiber = _fiber.lock();
  return fiber && fiber->IsRunning();
}

void RoutineHandle::Stop() const {
  if (const auto fiber = _fiber.lock()) fiber->Stop();
}

void Waiter::Park(Fiber& fiber, std::coroutine_handle<> routine) const {
  fiber.Park(routine, wait);
}

Fiber::Fiber(Component& owner, std::string_view name, int kind, Routine routine)
    : name(name),
      kind(kind),
      _owner(owner),
      _routine(std::move(routine)),
      _innermost(_routine->_frame) {
  _routine->_frame.promise().fiber = this;
}

void Fiber::Resume() {
  if (_stopped) return;
  _stepping = true;
  // The outer routines are suspended until this one ends; its final suspend then passes control to
  // the next one out, within the same call.
  _innermost.resume();
  _stepping = false;
  if (_routine->_frame.done()) {
    try {
      _routine->await_resume();
    } catch (...) {
      _owner.LogFault(Fault::Current());
    }
    _stopped = true;
  }
  if (_stopped) End();
}

void Fiber::Stop() {
  if (!std::exchange(_stopped, true) && !_stepping) End();
}

void Fiber::End() {
  std::erase_if(_owner._fibers, [&](const auto& fiber) { return fiber.get() == this; });
  _routine.reset();
}

void Fiber::Park(std::coroutine_handle<> innermost, const Wait& wait) {
  World& world = _owner.Object().GetWorld();
  _innermost = innermost;
  _wait = wait;
  _parkedInFrame = world.clock.FrameCount();
  // A length becomes a point in time: 2 seconds parked at 10 are over at 12.
  if (wait.what == Wait::For::GameSeconds) _wait.seconds += world.clock.Now().seconds;
  if (wait.what == Wait::For::RealSeconds) _wait.seconds += world.clock.Real().seconds;
  const auto queue = wait.what == Wait::For::PhysicsStep  ? Scheduler::kPhysicsStep
                     : wait.what == Wait::For::EndOfFrame ? Scheduler::kEndOfFrame
                                                          : Scheduler::kFrame;
  world.Routines().Add(queue, shared_from_this());
}

bool Fiber::WaitIsOver(const Clock& clock) {
  if (_stopped || _wait.what == Wait::For::PhysicsStep || _wait.what == Wait::For::EndOfFrame)
    return true;
  // A routine parked earlier in this frame, say by a physics hook, would otherwise go on in the
  // same frame.
  if (_parkedInFrame == clock.FrameCount()) return false;
  if (_wait.what == Wait::For::GameSeconds) return clock.Now().seconds >= _wait.seconds;
  if (_wait.what == Wait::For::RealSeconds) return clock.Real().seconds >= _wait.seconds;
  if (!_wait.steps) return true;

  // What is asked lives in the routine's frame, and may stop the routine or raise.
  bool more = false;
  // Makes a `Stop` from inside the test only set the flag, since ending now would destroy the test
  // while it runs.
  _stepping = true;
  try {
    more = _wait.steps->Step();
  } catch (...) {
    _owner.LogFault(Fault::Current());
    _stopped = true;
  }
  _stepping = false;
  if (_stopped) End();
  return _stopped || !more;
}

void Scheduler::Run(Queue queue, const Clock& clock) {
  // The queue is empty from here on, so fibers added during the run wait for the next one.
  _running.swap(_waiting[queue]);
  for (std::shared_ptr<Fiber>& fiber : _running) {
    if (fiber->WaitIsOver(clock)) {
      fiber->Resume();
    } else {
      Add(queue, std::move(fiber));
    }
  }
  _running.clear();
}

}  // namespace engine
