/*
 * Measures two kinds of time: TimerHandler lowers its rest by one physics step after another until
 * nothing is left, while TimeoutHandler compares real time before and after a pause.
 */
#include "core/timers/timer_handlers.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(TimerHandler)
    .Operation("Restart", &TimerHandler::Restart)
    .Operation("Stop", &TimerHandler::Stop);
REGISTER_COMPONENT(TimeoutHandler);

void TimerHandler::Restart() {
  _currentTime = _time;
  _finished = false;
}

void TimerHandler::Stop() {
  _currentTime = 0;
  _finished = true;
}

void TimerHandler::OnPhysics() {
  // The flag comes first, so a finished timer does not count on.
  if (_finished || (_currentTime -= Clock::kPhysicsStep) > 0) return;
  Guarded("A timer", [&] { _timer.Raise(); });
  Stop();
}

void TimeoutHandler::OnPause(bool paused) {
  if (paused) {
    _pausedTime = Time::Real();
  } else if (const auto since = std::exchange(_pausedTime, std::nullopt)) {
    // Only a frame brings the pause onto the world's clock.
    Invoke("Resumed", 0, [this, since] {
      // A pause of exactly `_timeOut` raises nothing.
      if (Time::Real() - *since > _timeOut) _timedOut.Raise();
    });
  }
}
