#include "client/main_loop.h"

#include <thread>

#include "engine/canvas/graphics/drawn_sprite.h"
#include "engine/display/display.h"
#include "engine/graphics/screen.h"
#include "engine/time/clock.h"

namespace {

class FramePacer {
 public:
  // Sleeps until the next frame is due, and tells the seconds since the last one.
  double AwaitFrame(int framesPerSecond) {
    const auto period = framesPerSecond > 0
                            ? Timer::duration(std::chrono::seconds(1)) / framesPerSecond
                            : Timer::duration();
    // Counting from the moment when a frame was due keeps the rate exact. Time that a slow frame
    // has cost is not made up for.
    _due = std::max(_due + period, Timer::now());
    std::this_thread::sleep_until(_due);
    // The steady clock leaves out the time for which the machine has slept.
    const DateTime now = SystemUtcNow();
    return (now - std::exchange(_last, now)).TotalSeconds();
  }

 private:
  using Timer = std::chrono::steady_clock;
  Timer::time_point _due = Timer::now();
  DateTime _last = SystemUtcNow();
};

}  // namespace

void RunMainLoop(World& world, Display& display, std::optional<int> frames) {
  constexpr double kPausedNap = 0.25;
  // If the caller wants a fixed number of frames, each of them must be complete.
  world.Service<PictureDrawing>().inBackground = !frames;
  FramePacer pacer;
  while (!frames || world.clock.FrameCount() < *frames) {
    while (world.IsPaused() && !world.IsQuitting()) display.PumpEvents(kPausedNap);
    const double seconds = pacer.AwaitFrame(world.Service<Screen>().targetFrameRate);
    display.PumpEvents();
    if (world.IsQuitting()) return;
    world.Step(seconds);
  }
}
