// A world's clocks. They move only when the world is stepped, so a test decides what time it is.
#pragma once

#include <optional>

#include "engine/time/date_time.h"

namespace engine {

// A moment on one clock, in seconds since the world began. Moments of different clocks do not mix.
template <class Tag>
struct Moment {
  double seconds = 0;

  Moment operator+(double later) const { return {seconds + later}; }
  Moment operator-(double earlier) const { return {seconds - earlier}; }
  double operator-(Moment other) const { return seconds - other.seconds; }
  auto operator<=>(const Moment&) const = default;
};
// Slowed and stopped by the time scale.
using GameTime = Moment<struct GameTimeTag>;
// Never scaled, never set back, and running while the application is paused.
using RealTime = Moment<struct RealTimeTag>;

// What the device believes. Its owner can set it, so it proves nothing and measures no interval.
class DeviceTime {
 public:
  explicit DeviceTime(DateTime utc) : _utc(utc) {}
  DateTime Utc() const { return _utc; }
  DateTime Local() const { return _utc.ToLocal(); }

 private:
  DateTime _utc;
};

// The system's date, for code that runs outside a world.
DateTime SystemUtcNow();

class Clock {
 public:
  // The battle server budgets exactly this much for each input.
  static constexpr float kPhysicsStep = 1.0f / 30;
  // After a hitch the game slows down instead of jumping.
  static constexpr float kLongestFrame = 1.0f / 3;

  float timeScale = 1;

  // Inside a physics step these two tell that step's length and time.
  float DeltaTime() const { return _inPhysicsStep ? kPhysicsStep : _delta; }
  GameTime Now() const { return _inPhysicsStep ? _physicsTime : _gameTime; }
  float UnscaledDeltaTime() const { return _unscaledDelta; }
  GameTime PhysicsTime() const { return _physicsTime; }
  RealTime Real() const { return _realTime; }
  int FrameCount() const { return _frameCount; }

  DeviceTime Device() const;
  // From now on the device's date starts at `utc` and moves with real time.
  void SetDevice(DateTime utc) { _deviceAtStart = utc.AddSeconds(-_realTime.seconds); }

 private:
  friend class World;

  void BeginFrame(double seconds);
  // False when the frame holds no further step.
  bool BeginPhysicsStep();

  GameTime _gameTime, _physicsTime;
  RealTime _realTime;
  float _delta = 0, _unscaledDelta = 0;
  int _frameCount = 0;
  bool _inPhysicsStep = false;
  std::optional<DateTime> _deviceAtStart;
};

// The clocks of the current world.
namespace Time {
float DeltaTime();
float UnscaledDeltaTime();
GameTime Now();
GameTime PhysicsTime();
RealTime Real();
DeviceTime Device();
int FrameCount();
float Scale();
void SetScale(float scale);
}  // namespace Time

}  // namespace engine
