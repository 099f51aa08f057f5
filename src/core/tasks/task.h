// A task is one operation that ends exactly once: completed, faulted or cancelled.
//
//   TaskPtr<int> task = co_await Fetch();   // Never raises: the fault stays in the task.
//   if (task->IsFaulted()) co_return;
//   Use(task->Result());
//
// Tasks are shared, made by `MakeTask`, and used on the main thread only.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "core/fwd.h"
#include "core/tasks/exception_dispatch_info.h"
#include "engine/base/error.h"
#include "engine/world/ref.h"
#include "engine/world/routine.h"

namespace Framework {

template <>
class Task<void> : public Steps, public std::enable_shared_from_this<Task<>> {
 public:
  Task(const Task&) = delete;
  // Logs a fault that nobody has read.
  ~Task() override;

  bool IsFinished() const { return _finished; }
  bool IsCancelled() const { return _finished && _exception.Is<CancelledError>(); }
  // True for a cancelled task too.
  bool IsFaulted() const { return static_cast<bool>(_exception); }
  // Reading the fault marks it as handled.
  const Fault& Exception() const;
  // Throws the task's fault. Does nothing after a plain cancellation.
  void Rethrow(std::source_location where = std::source_location::current()) const;

  void Cancel();
  // Cancels a running task. Raises "Unobserved exception" for a fault that nobody has read.
  void Dispose();

  // On a finished task the callback runs at once.
  Task& OnFinished(std::function<void(Task&)> callback);
  // Like the above, but the callback gets the task as a T.
  template <class T>
  T& OnFinished(std::function<void(T&)> callback) {
    T* self = dynamic_cast<T*>(this);
    if (!self) throw InvalidConversionError("The task is not of the class that its callback takes");
    OnFinished([self, callback = std::move(callback)](Task&) { callback(*self); });
    return *self;
  }
  // The callback is skipped if `owner` has been destroyed. It gets the task by its static type.
  template <class Self, class Callback>
  Self& OnFinished(this Self& self, const Tracked* owner, Callback callback) {
    static_cast<Task&>(self).OnFinished([&self, owner = AnyRef(owner), callback](Task&) mutable {
      if (owner) callback(self);
    });
    return self;
  }

  bool Step() override { return !_finished; }

 protected:
  Task() = default;

  // Starts the task's work. Unlike the constructor, it can use shared pointers and virtual methods.
  virtual void Begin() {}
  // The single point where a task ends.
  virtual void Finish(bool ranToCompletion);
  virtual void Throw(Fault error);
  virtual bool ShouldObserveException(const Fault& error) const;
  // Called by the first `Dispose`, not by the destructor.
  virtual void OnDisposed() {}

  template <class Self>
  std::shared_ptr<Self> Shared(this Self& self) {
    return std::static_pointer_cast<Self>(self.shared_from_this());
  }

 private:
  template <class T, class... Args>
  friend std::shared_ptr<T> MakeTask(Args&&...);

  std::vector<std::function<void(Task&)>> _onFinished;
  Fault _exception;
  std::optional<ExceptionDispatchInfo> _exceptionDispatchInfo;
  bool _finished = false, _disposed = false, _mustBeObserved = false;
  mutable bool _exceptionObserved = false;
};

template <class T>
class Task : public Task<> {
 public:
  // Raises "No result" when there is none.
  const T& Result() const {
    if (!_result) throw InvalidOperationError("No result", IsFaulted() ? Exception() : Fault());
    return *_result;
  }
  T& Result() { return const_cast<T&>(std::as_const(*this).Result()); }
  // Returns the result, or the fallback if there is none. A fault is marked as handled.
  T ResultOr(T failure) const { return !Exception() && _result ? *_result : std::move(failure); }
  // True if the task is not faulted and its result differs from T's default value.
  bool Valid() const { return !IsFaulted() && _result && !(*_result == T{}); }

 protected:
  void SetResult(T result) {
    if (_result) throw InvalidOperationError("Result already set");
    _result.emplace(std::move(result));
  }

 private:
  std::optional<T> _result;
};

// Constructs a task, then lets it begin.
template <class T, class... Args>
std::shared_ptr<T> MakeTask(Args&&... args) {
  auto task = std::make_shared<T>(std::forward<Args>(args)...);
  static_cast<Task<>&>(*task).Begin();
  return task;
}

// A task that its creator finishes by hand, usually from a callback.
template <class T = void>
class ActionTask : public Task<T> {
 public:
  void Complete(T result) {
    if (this->IsFinished()) return;
    this->SetResult(std::move(result));
    this->Finish(true);
  }
  using Task<T>::Throw;
};

template <>
class ActionTask<void> : public Task<> {
 public:
  void Complete() { Finish(true); }
  using Task<>::Throw;
};

// Factories of tasks that have already finished.
TaskPtr<> CompletedTask();
template <class T>
TaskPtr<T> CompletedTask(T result) {
  auto task = MakeTask<ActionTask<T>>();
  task->Complete(std::move(result));
  return task;
}
template <class T = void>
TaskPtr<T> FaultedTask(Fault error) {
  auto task = MakeTask<ActionTask<T>>();
  task->Throw(std::move(error));
  return task;
}

}  // namespace Framework

// Lets `co_await` find tasks from any namespace.
using engine::operator co_await;
