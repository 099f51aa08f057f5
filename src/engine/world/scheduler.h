// How routines run; nothing outside this folder needs it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/time/clock.h"
#include "engine/world/routine.h"

namespace engine {

// A started routine, with all the routines nested in it. Its component holds it while it runs.
class Fiber : public std::enable_shared_from_this<Fiber> {
 public:
  enum Kind { kRoutine = 1, kCall = 2, kRepeatingCall = 4 };

  Fiber(Component& owner, std::string_view name, int kind, Routine routine);

  const std::string name;
  const int kind;

  bool IsRunning() const { return !_stopped; }
  bool IsStepping() const { return _stepping; }

  // Whoever calls these two holds the fiber.
  void Resume();
  // A frame is never destroyed while it runs: then that is left to the end of the step.
  void Stop();

  void Park(std::coroutine_handle<> innermost, const Wait& wait);
  // Stopping is one way for a wait to be over.
  bool WaitIsOver(const Clock& clock);

 private:
  void End();

  Component& _owner;
  std::optional<Routine> _routine;
  std::coroutine_handle<> _innermost;
  Wait _wait;  // With the time at which it is over.
  int _parkedInFrame = 0;
  bool _stepping = false, _stopped = false;
};

class Scheduler {
 public:
  enum Queue { kFrame, kPhysicsStep, kEndOfFrame, kQueueCount };

  void Add(Queue queue, std::shared_ptr<Fiber> fiber) {
    _waiting[queue].push_back(std::move(fiber));
  }
  // Resumes those that are due, in the order in which they wait. Who waits anew, waits for the next
  // run.
  void Run(Queue queue, const Clock& clock);

 private:
  std::array<std::vector<std::shared_ptr<Fiber>>, kQueueCount> _waiting;
  std::vector<std::shared_ptr<Fiber>> _running;
};

}  // namespace engine
