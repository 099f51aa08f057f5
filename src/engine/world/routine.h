// Work that takes several frames is a coroutine returning `Routine`, or `RoutineOf<T>` for a value.
//
// It does nothing until a component starts it or another routine awaits it. Take parameters by
// value, and never make a capturing lambda a routine. A routine can `co_await`:
//   NextFrame{}  EndOfFrame{}  PhysicsStep{}  Seconds{s}  RealSeconds{s}
//   WaitUntil{test}  WaitWhile{test}   asked at once, then once a frame
//   a pointer to `Steps`               a task, a lock's ticket, a load; gives the pointer back
//   a `RoutineHandle`                  until that routine has ended, in whatever way
//   another routine                    runs it inside this one; gives its value or raises its error
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/fwd.h"

namespace engine {

class Fiber;

// Something that takes several frames, and that a routine can wait for.
class Steps {
 public:
  virtual ~Steps() = default;
  // True while more steps follow.
  virtual bool Step() = 0;
};

// A handle to a started routine. Dropping the handle does not stop the routine.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::weak_ptr<Fiber> fiber) : _fiber(std::move(fiber)) {}

  bool IsRunning() const;
  // If the routine stops itself, it runs on to its next `co_await` and ends there.
  void Stop() const;

 private:
  std::weak_ptr<Fiber> _fiber;
};

// What the scheduler is told when a routine suspends.
struct Wait {
  enum class For { Frame, EndOfFrame, PhysicsStep, GameSeconds, RealSeconds, Steps };
  For what = For::Frame;
  double seconds = 0;
  Steps* steps = nullptr;
};

struct RoutinePromise {
  Fiber* fiber = nullptr;
  std::coroutine_handle<> outer;  // The routine that awaits this one.
  std::exception_ptr error;

  struct ReturnToOuter : std::suspend_always {
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> self) noexcept {
      return self.promise().outer ? self.promise().outer : std::noop_coroutine();
    }
  };
  std::suspend_always initial_suspend() { return {}; }
  ReturnToOuter final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }
};

// The base of everything that makes a routine wait.
struct Waiter : std::suspend_always {
  explicit Waiter(Wait wait) : wait(wait) {}
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> routine) {
    Park(*routine.promise().fiber, routine);
  }
  void Park(Fiber& fiber, std::coroutine_handle<> routine) const;

  Wait wait;
};

// clang-format off
struct NextFrame : Waiter { NextFrame() : Waiter({Wait::For::Frame}) {} };
struct EndOfFrame : Waiter { EndOfFrame() : Waiter({Wait::For::EndOfFrame}) {} };
struct PhysicsStep : Waiter { PhysicsStep() : Waiter({Wait::For::PhysicsStep}) {} };
// Both wait for at least one frame.
struct Seconds : Waiter { explicit Seconds(double s) : Waiter({Wait::For::GameSeconds, s}) {} };
struct RealSeconds : Waiter { explicit RealSeconds(double s) : Waiter({Wait::For::RealSeconds, s}) {} };
// clang-format on

class WaitWhile : public Waiter, private Steps {
 public:
  explicit WaitWhile(std::function<bool()> test)
      : Waiter({Wait::For::Steps}), _test(std::move(test)) {}
  bool await_ready() {
    wait.steps = this;
    return !Step();
  }

 private:
  bool Step() override { return _test(); }
  std::function<bool()> _test;
};

struct WaitUntil : WaitWhile {
  template <class Test>
  explicit WaitUntil(Test test) : WaitWhile([test = std::move(test)] { return !test(); }) {}
};

inline WaitWhile operator co_await(RoutineHandle routine) {
  return WaitWhile([routine] { return routine.IsRunning(); });
}

template <class T>
struct StepsWaiter : Waiter {
  explicit StepsWaiter(std::shared_ptr<T> held)
      : Waiter({Wait::For::Steps, 0, held.get()}), held(std::move(held)) {}
  bool await_ready() const { return !wait.steps || !wait.steps->Step(); }
  std::shared_ptr<T> await_resume() { return std::move(held); }

  std::shared_ptr<T> held;
};

template <std::derived_from<Steps> T>
StepsWaiter<T> operator co_await(std::shared_ptr<T> steps) {
  return StepsWaiter<T>(std::move(steps));
}

template <class T>
struct RoutineResult {
  template <class Value = T>
  void return_value(Value&& value) {
    result.emplace(std::forward<Value>(value));
  }
  T Take() { return std::move(*result); }
  std::optional<T> result;
};
template <>
struct RoutineResult<void> {
  void return_void() {}
  void Take() {}
};

template <class T>
class [[nodiscard("a routine runs only when it is started or awaited")]] RoutineOf {
 public:
  struct promise_type : RoutinePromise, RoutineResult<T> {
    RoutineOf get_return_object() { return RoutineOf(Frame::from_promise(*this)); }
  };

  RoutineOf(RoutineOf && other) noexcept : _frame(std::exchange(other._frame, {})) {}
  RoutineOf& operator=(RoutineOf other) noexcept {
    std::swap(_frame, other._frame);
    return *this;
  }
  ~RoutineOf() {
    if (_frame) _frame.destroy();
  }

  bool await_ready() const { return false; }
  template <class Promise>
  std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> outer) {
    _frame.promise().fiber = outer.promise().fiber;
    _frame.promise().outer = outer;
    return _frame;
  }
  T await_resume() {
    if (_frame.promise().error) std::rethrow_exception(_frame.promise().error);
    return _frame.promise().Take();
  }

 private:
  friend class Fiber;
  using Frame = std::coroutine_handle<promise_type>;
  explicit RoutineOf(Frame frame) : _frame(frame) {}

  Frame _frame;
};

}  // namespace engine
