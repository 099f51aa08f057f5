// The memory is that of the process, the local server's included: it tells the truth only when no
// other benchmark has run before.
#include <benchmark/benchmark.h>

#include <fstream>
#include <numeric>

#include "allocations.h"
#include "battle/session/tank_network_manager.h"
#include "match/measured_client.h"

namespace {

constexpr int kFrames = 60 * MeasuredClient::kFramesASecond;

double ResidentMegabytes() {
  size_t pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return static_cast<double>(resident * getpagesize()) / 1e6;
}

void BattleFrame(benchmark::State& state) {
  MeasuredClient client;
  state.counters["garage_MB"] = ResidentMegabytes();
  client.EnterBattle();
  const size_t before = AllocationCount();
  for (auto _ : state) client.Frame();
  if (Session().IsMatchOver()) state.SkipWithError("The battle has ended early");
  state.counters["allocations/frame"] = benchmark::Counter(
      static_cast<double>(AllocationCount() - before), benchmark::Counter::kAvgIterations);
  state.counters["battle_MB"] = ResidentMegabytes();
}
BENCHMARK(BattleFrame)->Unit(benchmark::kMicrosecond)->Iterations(kFrames);

// The veteran's home screen, with nobody touching it. It must cost less than `BattleFrame`. A frame
// may only allocate when a timer's text changes, so "idle_allocations" counts in the median frame.
void GarageFrame(benchmark::State& state) {
  MeasuredClient client(true);
  client.RestAtHome();
  std::vector<size_t> counts;
  counts.reserve(kFrames);
  for (auto _ : state) {
    const size_t before = AllocationCount();
    client.Frame();
    counts.push_back(AllocationCount() - before);
  }
  state.counters["allocations/frame"] = benchmark::Counter(
      std::accumulate(counts.begin(), counts.end(), 0.0), benchmark::Counter::kAvgIterations);
  std::ranges::sort(counts);
  state.counters["idle_allocations"] = static_cast<double>(counts[counts.size() / 2]);
}
BENCHMARK(GarageFrame)->Unit(benchmark::kMicrosecond)->Iterations(kFrames);

}  // namespace
