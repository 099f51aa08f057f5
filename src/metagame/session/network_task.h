#pragma once

#include "core/tasks/routine_task.h"

struct TimeoutError : Error {
  using Error::Error;
};

// A time-out or an object-disposed error only means that the line is gone; this logs it as that.
bool LogIfDisconnection(const Fault& error);

// Adds to a task class that a lost connection is never an unobserved fault.
template <class Base>
class NetworkTask : public Base {
 public:
  using Base::Base;

 protected:
  bool ShouldObserveException(const Fault& error) const override {
    return !LogIfDisconnection(error) && Base::ShouldObserveException(error);
  }
};

template <class T = void>
using NetworkRoutineTask = NetworkTask<Framework::RoutineTask<T>>;

template <class T>
TaskPtr<T> StartNetworkTask(Component& owner, RoutineOf<T> routine) {
  return Framework::MakeTask<NetworkRoutineTask<T>>(owner, std::move(routine));
}
