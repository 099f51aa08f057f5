#include "engine/time/clock.h"

#include <chrono>
#include <ctime>

#include "engine/world/world.h"

namespace engine {

// Setting the machine's date changes nothing while the program runs, or all countdowns to a date of
// the server would jump.
DateTime SystemUtcNow() {
  using std::chrono::nanoseconds;
  // Unlike the steady clock, this one also counts while the machine sleeps.
  const auto sinceBoot = [] {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::chrono::seconds(time.tv_sec) + nanoseconds(time.tv_nsec);
  };
  static const nanoseconds boot = std::chrono::system_clock::now().time_since_epoch() - sinceBoot();
  return DateTime::UnixEpoch() + TimeSpan::FromTicks((boot + sinceBoot()).count() / 100);
}

DeviceTime Clock::Device() const {
  return DeviceTime(_deviceAtStart ? _deviceAtStart->AddSeconds(_realTime.seconds)
                                   : SystemUtcNow());
}

void Clock::BeginFrame(double seconds) {
  ++_frameCount;
  _realTime.seconds += seconds;
  _unscaledDelta = static_cast<float>(seconds);
  _delta = std::min(_unscaledDelta, kLongestFrame) * timeScale;
  _gameTime.seconds += _delta;
}

bool Clock::BeginPhysicsStep() {
  _inPhysicsStep = _physicsTime + kPhysicsStep <= _gameTime;
  if (_inPhysicsStep) _physicsTime.seconds += kPhysicsStep;
  return _inPhysicsStep;
}

namespace Time {
float DeltaTime() { return World::Current().clock.DeltaTime(); }
float UnscaledDeltaTime() { return World::Current().clock.UnscaledDeltaTime(); }
GameTime Now() { return World::Current().clock.Now(); }
GameTime PhysicsTime() { return World::Current().clock.PhysicsTime(); }
RealTime Real() { return World::Current().clock.Real(); }
DeviceTime Device() { return World::Current().clock.Device(); }
int FrameCount() { return World::Current().clock.FrameCount(); }
float Scale() { return World::Current().clock.timeScale; }
void SetScale(float scale) { World::Current().clock.timeScale = std::max(scale, 0.f); }
}  // namespace Time

}  // namespace engine
