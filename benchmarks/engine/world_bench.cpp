/*
 * Measures what the world's frame hooks, waiting routines and events cost, each beside a "Bare"
 * twin that does similar work with standard containers. Twins share their counts, 10,000 objects
 * or eight listeners, so the difference between their times is roughly the engine's share. Setting
 * up stays outside the timed loops.
 */
#include <benchmark/benchmark.h>

#include "engine/world/world.h"

namespace engine {
namespace {

constexpr int kCount = 10'000;
constexpr double kFrameSeconds = 1.0 / 60;

struct Counter : Component {
  void OnFrame() override { ++count; }
  void Add(int amount) { count += amount; }
  int count = 0;
};

void FrameHooks(benchmark::State& state) {
  World world;
  for (int i = 0; i < kCount; ++i) world.Create("Counter").AddComponent<Counter>();
  // Keeps the first step after creating all the components out of the timing.
  world.Step(kFrameSeconds * 2);
  for (auto _ : state) world.Step(kFrameSeconds);
}
BENCHMARK(FrameHooks);

void FrameHooksBare(benchmark::State& state) {
  std::vector<std::unique_ptr<Counter>> counters(kCount);
  for (auto& counter : counters) counter = std::make_unique<Counter>();
  for (auto _ : state) {
    for (const auto& counter : counters) counter->OnFrame();
  }
}
BENCHMARK(FrameHooksBare)->Name("FrameHooks/Bare");

// A billion seconds is over 31 years, so no routine wakes and the steps pay for waiting alone.
Routine WaitLong() { co_await Seconds{1e9}; }

void WaitingRoutines(benchmark::State& state) {
  World world;
  for (int i = 0; i < kCount; ++i)
    world.Create("Waiter").AddComponent<Component>().Start(WaitLong());
  for (auto _ : state) world.Step(kFrameSeconds);
}
BENCHMARK(WaitingRoutines);

void WaitingRoutinesBare(benchmark::State& state) {
  const std::vector<double> deadlines(kCount, 1e9);
  double now = 0;
  for (auto _ : state) {
    now += kFrameSeconds;
    // Nothing uses the result, so without DoNotOptimize the compiler could drop the comparison.
    for (double deadline : deadlines) benchmark::DoNotOptimize(now >= deadline);
  }
}
BENCHMARK(WaitingRoutinesBare)->Name("WaitingRoutines/Bare");

void EventRaise(benchmark::State& state) {
  // Declared before the event, so the listeners outlive it and its pointers to them. Raising 0
  // leaves their counts unchanged.
  std::array<Counter, 8> listeners;
  Event<int> event;
  for (Counter& listener : listeners) event.Bind(&listener, &Counter::Add);
  for (auto _ : state) event.Raise(0);
}
BENCHMARK(EventRaise);

void EventRaiseBare(benchmark::State& state) {
  std::array<Counter, 8> listeners;
  std::vector<std::function<void(int)>> handlers;
  for (Counter& listener : listeners) handlers.push_back([&](int amount) { listener.Add(amount); });
  for (auto _ : state) {
    for (const auto& handler : handlers) handler(0);
  }
}
BENCHMARK(EventRaiseBare)->Name("EventRaise/Bare");

}  // namespace
}  // namespace engine
