#pragma once

#include "core/tasks/task.h"
#include "core/tasks/task_updater.h"
#include "engine/loading/async_operation.h"

namespace Framework {

// An operation of the engine as a task. It always ends by completion: a failed load has no product.
// Cancelling ends only the task; the operation runs on.
template <class T = AsyncOperation>
class AsyncOperationTask : public Task<>, public IUpdatableTask {
 public:
  explicit AsyncOperationTask(std::shared_ptr<T> operation) : _operation(std::move(operation)) {}

  T& Operation() const { return *_operation; }
  float Progress() const { return _operation->Progress(); }
  bool AllowSceneActivation() const { return _operation->allowSceneActivation; }
  void SetAllowSceneActivation(bool allow) { _operation->allowSceneActivation = allow; }
  int Priority() const { return _operation->priority; }
  void SetPriority(int priority) { _operation->priority = priority; }

  void Update() override {
    if (_operation->IsDone()) Finish(true);
  }
  bool IsDisposed() const override { return _disposed; }

 protected:
  void Begin() override { _operation->IsDone() ? Finish(true) : TaskUpdater::Register(Shared()); }
  void OnDisposed() override { _disposed = true; }

 private:
  std::shared_ptr<T> _operation;
  bool _disposed = false;
};

}  // namespace Framework
