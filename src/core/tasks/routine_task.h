#pragma once

#include "core/tasks/task.h"
#include "engine/world/component.h"

namespace Framework {

// A routine as a task. Its `co_return` value is the result, and an error that leaves it the fault.
// The running routine keeps the task alive; when it is dropped with its owner, the task is
// cancelled. In every case the routine has cleaned up before the task's callbacks run.
template <class T = void>
class RoutineTask : public Task<T> {
 public:
  RoutineTask(Component& owner, RoutineOf<T> routine)
      : _owner(&owner), _waiting(std::move(routine)) {}

 protected:
  const RoutineHandle& InternalRoutine() const { return _running; }

  void Begin() override {
    RoutineOf<T> routine = *std::exchange(_waiting, std::nullopt);
    _running = _owner->Start(Run(Keeper(this->Shared()), std::move(routine)));
    if (this->IsFinished()) _running.Stop();  // It may have been cancelled in its first step.
  }

  void Finish(bool ranToCompletion) override {
    const auto self = this->Shared();
    _finishing = true;
    if (!ranToCompletion) _running.Stop();
    Task<T>::Finish(ranToCompletion);
  }

 private:
  // Lives in the routine's frame, also in one that never starts.
  struct Keeper {
    explicit Keeper(std::shared_ptr<RoutineTask> task) : task(std::move(task)) {}
    Keeper(Keeper&&) = default;
    ~Keeper() {
      if (task && !task->_finishing) Guarded("A dropped task", [&] { task->Cancel(); });
    }
    std::shared_ptr<RoutineTask> task;
  };

  static Routine Run(Keeper keeper, RoutineOf<T> routine) {
    RoutineTask& task = *keeper.task;
    Fault fault;
    try {
      if constexpr (std::is_void_v<T>) {
        co_await RoutineOf<T>(std::move(routine));
      } else {
        T result = co_await RoutineOf<T>(std::move(routine));
        if (!task.IsFinished()) task.SetResult(std::move(result));
      }
    } catch (...) {
      fault = Fault::Current();
    }
    fault ? task.Throw(fault) : task.Finish(true);
  }

  Ref<Component> _owner;
  std::optional<RoutineOf<T>> _waiting;
  RoutineHandle _running;
  bool _finishing = false;
};

// Runs the first step at once, so the task may be finished already.
template <class T>
TaskPtr<T> StartTask(Component& owner, RoutineOf<T> routine) {
  return MakeTask<RoutineTask<T>>(owner, std::move(routine));
}

}  // namespace Framework

using Framework::StartTask;
