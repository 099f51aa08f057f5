#pragma once

#include <chrono>
#include <optional>

namespace MetagameLink::Client {

// Tells when a heartbeat is due, and when the server has been silent for too long. It goes by the
// machine's monotonic clock and runs beside the socket: a world's clock stands still with its
// thread, and a blocked or paused main thread must not look like a dead peer to either side.
class HeartBeatService {
 public:
  using Clock = std::chrono::steady_clock;
  enum class Verdict { Wait, Beat, TimedOut };

  HeartBeatService(Clock::duration interval, Clock::time_point now)
      : _interval(interval), _lastTime(now), _nextTick(now + interval) {}

  Clock::duration Interval() const { return _interval; }
  Clock::duration Silence(Clock::time_point now) const { return now - _lastTime; }
  Clock::time_point NextTick() const { return _nextTick; }

  void resetTimeout(Clock::time_point now) { _lastTime = now; }
  void Pause(bool paused, Clock::time_point now) {
    if (!paused) resetTimeout(now);
    _paused = paused;
  }

  Verdict Tick(Clock::time_point now) {
    if (now < _nextTick) return Verdict::Wait;
    _nextTick = now + _interval;
    return !_paused && Silence(now) > 4 * _interval ? Verdict::TimedOut : Verdict::Beat;
  }

 private:
  Clock::duration _interval;
  Clock::time_point _lastTime, _nextTick;
  bool _paused = false;
};

}  // namespace MetagameLink::Client
