#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"
#include "engine/world/hook.h"

// Raises its event once, `_time` seconds of physics steps after it was enabled or restarted.
class TimerHandler final : public Component {
 public:
  Hook<>& Timer() { return _timer; }
  void Restart();
  void Stop();

 private:
  void OnEnabled() override { Restart(); }
  void OnPhysics() override;

  Hook<> _timer;
  float _time = 0, _currentTime = 0;
  bool _finished = false;
  FIELDS(_timer, _time)
};

// Raises its event when the application comes back from a pause longer than `_timeOut` seconds.
class TimeoutHandler final : public Component {
 public:
  Hook<>& TimedOut() { return _timedOut; }

 private:
  void OnPause(bool paused) override;

  Hook<> _timedOut;
  float _timeOut = 5;
  std::optional<RealTime> _pausedTime;
  FIELDS(_timedOut, _timeOut)
};
