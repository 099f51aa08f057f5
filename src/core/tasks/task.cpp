/*
 * Implements the life of a task: Complete, Throw and Cancel all lead to Finish, which settles the
 * state once and then runs the callbacks. A fault that should be observed stays pending until
 * Exception is called; otherwise Dispose raises it or the destructor logs it.
 */
#include "core/tasks/task.h"

namespace Framework {
namespace {

Error Unobserved(const Fault& fault) { return Error("Unobserved exception", fault); }

}  // namespace

Task<>::~Task() {
  if (!_disposed && _mustBeObserved && !_exceptionObserved)
    Log::Error("{}", Fault(Unobserved(_exception)).ToString());
}

const Fault& Task<>::Exception() const {
  _exceptionObserved = true;
  return _exception;
}

void Task<>::Rethrow(std::source_location where) const {
  if (_exceptionDispatchInfo) _exceptionDispatchInfo->Throw(where);
}

void Task<>::Cancel() {
  if (!_finished) Finish(false);
}

void Task<>::Dispose() {
  // Callbacks run by Cancel may drop the last outside reference, and the members are still needed
  // below.
  const auto self = shared_from_this();
  Cancel();
  if (std::exchange(_disposed, true)) return;
  OnDisposed();
  // `_disposed` is already set, so the destructor does not report the same fault again.
  if (_mustBeObserved && !_exceptionObserved) throw Unobserved(_exception);
}

Task<>& Task<>::OnFinished(std::function<void(Task&)> callback) {
  _finished ? callback(*this) : _onFinished.push_back(std::move(callback));
  return *this;
}

void Task<>::Finish(bool ranToCompletion) {
  // The flag is set before the callbacks run, so one that cancels the task again changes nothing.
  if (std::exchange(_finished, true)) return;
  if (!_exception && !ranToCompletion) _exception = CancelledError();
  const auto self = weak_from_this().lock();  // A callback may let go of the task.
  // The list is emptied first; a callback added meanwhile runs at once, as the task already counts
  // as finished.
  for (const auto& callback : std::exchange(_onFinished, {})) callback(*this);
}

void Task<>::Throw(Fault error) {
  if (_finished) return;
  _exceptionDispatchInfo = ExceptionDispatchInfo::Capture(error);
  _mustBeObserved = ShouldObserveException(error);  // The destructor could not ask an override.
  // Must be set before Finish, which would otherwise record a cancellation in its place.
  _exception = std::move(error);
  Finish(false);
}

bool Task<>::ShouldObserveException(const Fault& error) const {
  return !error.Is<CancelledError>();
}

TaskPtr<> CompletedTask() {
  auto task = MakeTask<ActionTask<>>();
  task->Complete();
  return task;
}

}  // namespace Framework
