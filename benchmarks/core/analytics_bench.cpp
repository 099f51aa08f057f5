/*
 * Times several event reports through one loop that calls them by pointer, a million times an
 * iteration. The bare twin only uses up its argument, and so shows what the loop and the call cost
 * by themselves.
 */
#include <benchmark/benchmark.h>

#include "core/analytics/events/connection.h"
#include "core/analytics/events/progression.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {

constexpr int kEvents = 1'000'000;
constexpr UniqueId kTank = "2a618d89-1fa2-240a-7a4b-e574a6cb2c57"_id;

// Each reports a million events with the recorder off.
void Measure(benchmark::State& state, void (*report)(int)) {
  World world;
  // Hides which function the pointer holds, so the compiler cannot inline it and shorten the loop.
  benchmark::DoNotOptimize(report);
  for (auto _ : state) {
    for (int i = 0; i < kEvents; ++i) report(i);
  }
  state.SetItemsProcessed(state.iterations() * kEvents);
}

void Register(const char* name, void (*report)(int)) {
  benchmark::RegisterBenchmark(name, Measure, report)->Unit(benchmark::kMillisecond);
}

// Its initialiser registers the benchmarks, so they are known before `main` runs them.
const bool kRegistered = [] {
  Register("AnalyticsEvents", [](int cost) { UpgradeAuxiliaryWeapon(cost, "MachineGun", kTank); });
  Register("AnalyticsEvents/Bare", [](int cost) { benchmark::DoNotOptimize(cost); });
  Register("AnalyticsEvents/WithRule",
           [](int amount) { SendTankTokenChangeThinkingLogEvent("AddForShop", amount); });
  Register("AnalyticsEvents/SpentStep", [](int) { OnConnectionAttempt(); });
  return true;
}();

}  // namespace
}  // namespace Analytics
