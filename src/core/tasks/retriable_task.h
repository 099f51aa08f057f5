#pragma once

#include "core/tasks/task.h"
#include "engine/math/random.h"
#include "engine/world/event.h"

// Tries an operation until its result is good, with a pause of 1 to 2 seconds after each failure,
// the last one too. It must outlive its runs: `StartTask(*this, request.Run())`.
template <class T>
class RetriableTask {
 public:
  explicit RetriableTask(int maxTries) : _maxTries(maxTries) {}
  virtual ~RetriableTask() = default;

  Event<> OnStart, OnRetry, OnFailure;
  Event<const T&> OnSuccess;

  Routine Run() {
    OnStart.Raise();
    for (int tries = 0; tries < _maxTries; ++tries) {
      const TaskPtr<T> attempt = Attempt();
      if (!attempt) break;
      co_await attempt;
      if (!attempt->IsFaulted() && IsValid(attempt->Result())) {
        OnSuccess.Raise(attempt->Result());
        co_return;
      }
      if (HandleError(*attempt)) co_return;
      OnRetry.Raise();
      co_await Seconds{1 + Random::Shared().Value()};
    }
    if (_maxTries > 0) OnFailure.Raise();
  }

 protected:
  // Null gives up at once.
  virtual TaskPtr<T> Attempt() = 0;
  virtual bool IsValid(const T& result) = 0;
  // For a fault or a bad result. True ends the run without a further event.
  virtual bool HandleError(Framework::Task<T>& attempt) { return false; }

 private:
  int _maxTries;
};
