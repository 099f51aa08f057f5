#include <benchmark/benchmark.h>

#include "app/services.h"
#include "app/session.h"
#include "engine/graphics/draw_list.h"
#include "match/measured_client.h"
#include "metagame/session/metagame_handler_client.h"
#include "ui/screen_manager.h"

namespace {

constexpr int kFramesToLeave = 2 * MeasuredClient::kFramesASecond;

// This thread's own work, which other programs on the machine hardly change.
double WorkSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

double WorkSecondsOf(auto action) {
  const double start = WorkSeconds();
  action();
  return WorkSeconds() - start;
}

// The longest frame while the screen opens for the first time and gets its data from the server.
double LongestFrameOf(MeasuredClient& client, const ui::ScreenKey& screen) {
  const auto frame = [&] {
    client.PatientFrame();
    benchmark::DoNotOptimize(Service<DrawList>().VisibleLayers());
  };
  double longest = WorkSecondsOf([&] {
    App::ScreenManager()->ShowScreen(screen);
    frame();
  });
  for (const GameTime end = Time::Now() + 1.0f; Time::Now() < end;)
    longest = std::max(longest, WorkSecondsOf(frame));
  return longest;
}

// All screens of the menus with the veteran's data, each for the first time, up to the finished
// draw list. The time is that of the slowest one, which the label names.
void OpenWindow(benchmark::State& state) {
  for (auto _ : state) {
    MeasuredClient client(true);
    client.RestAtHome();
    benchmark::DoNotOptimize(Service<DrawList>().VisibleLayers());  // The home has been on show.
    double slowest = 0;
    for (const ui::ScreenKey* screen : ui::ScreenKey::All()) {
      const double seconds = LongestFrameOf(client, *screen);
      if (seconds > slowest) state.SetLabel(screen->Name());
      slowest = std::max(slowest, seconds);
      // Some can only be left by their own buttons; the next screen lies over them.
      for (int frame = 0; App::ScreenManager()->Count() > 1 && frame < kFramesToLeave; ++frame) {
        App::ScreenManager()->Back();
        client.PatientFrame();
      }
    }
    state.SetIterationTime(slowest);
  }
}
BENCHMARK(OpenWindow)->Unit(benchmark::kMillisecond)->Iterations(1)->UseManualTime();

}  // namespace
