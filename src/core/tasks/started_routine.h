#pragma once

#include "core/tasks/routine_task.h"
#include "engine/world/event.h"

namespace ZRV {

// A running routine as the platform's modules hold it. Unlike a task's result, its value raises the
// routine's own error, and nobody has to read that. Inside `ZRV` this name hides `engine::Routine`.
template <class T>
class Routine final : public Framework::RoutineTask<T> {
 public:
  using Framework::RoutineTask<T>::RoutineTask;

  // Raised once, however the routine ends; too early to hear for one that ends in its first step.
  Event<> Finished;

  bool HasValue() const { return this->IsFinished() && !this->IsFaulted(); }
  // Raises an invalid-operation error while the routine runs.
  const T& Value() const {
    if (this->IsFaulted()) this->Exception().Rethrow();
    return this->Result();
  }
  using Framework::RoutineTask<T>::InternalRoutine;

 private:
  void Begin() override {
    this->OnFinished([this](Framework::Task<>&) { Finished.Raise(); });
    Framework::RoutineTask<T>::Begin();
  }
  bool ShouldObserveException(const Fault&) const override { return false; }
};

// Runs the first step at once.
template <class T>
std::shared_ptr<Routine<T>> StartRoutine(Component& owner, RoutineOf<T> routine) {
  return Framework::MakeTask<Routine<T>>(owner, std::move(routine));
}

}  // namespace ZRV
