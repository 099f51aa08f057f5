#pragma once

#include <memory>

#include "core/fwd.h"
#include "engine/world/routine.h"

namespace Framework {

// Lets routines take turns, in the order in which they drew their tickets:
//
//   auto turn = co_await lock.GetWaitTask();   // Held until `turn` goes, however the routine ends.
//
// It is no lock between threads.
class Lock {
  struct State;

 public:
  // A ticket. It may outlive its lock.
  class Task final : public Steps {
   public:
    explicit Task(std::shared_ptr<State> lock);
    Task(const Task&) = delete;
    ~Task() override { Dispose(); }

    bool Step() override;
    // Frees the lock if this ticket holds it, else gives up the place in the queue.
    void Dispose();

   private:
    std::shared_ptr<State> _lock;
  };

  Lock();

  std::shared_ptr<Task> GetWaitTask() { return std::make_shared<Task>(_state); }
  bool IsLocked() const;
  // Takes the lock from its holder; those that wait go on in their order.
  void Dispose();

 private:
  std::shared_ptr<State> _state;
};

}  // namespace Framework
