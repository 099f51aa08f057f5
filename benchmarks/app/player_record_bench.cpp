/*
 * Times the way from a player record's text to a local profile, beside a twin that stops after the
 * JSON parse, so the gap between the two is the work that follows parsing.
 */
#include <benchmark/benchmark.h>

#include "app/requests/records/profile_builder.h"
#include "data/catalogue_loader.h"
#include "engine/world/world.h"
#include "support/game/veteran_record.h"

namespace {

template <class Work>
void OverVeteran(benchmark::State& state, Work work) {
  World world;
  // A failed install ends the run with its message before the timed loop starts.
  if (const Expected<> installed = InstallShippedCatalogue(); !installed)
    return state.SkipWithError(installed.error().c_str());
  // The text is written once, outside the loop, so neither benchmark pays for writing it.
  const std::string text = WriteUserProfile(VeteranRecord()).ToString();
  for (auto _ : state) work(text);
  state.counters["bytes"] = static_cast<double>(text.size());
}

// A login's work on the record of a player who owns everything, from its text to the profile.
void PlayerRecord(benchmark::State& state) {
  OverVeteran(state, [](const std::string& text) {
    HandlerResponses::UserProfile record;
    ReadUserProfile(record, Json::Parse(text).value()).value();
    CompleteDates(record);
    benchmark::DoNotOptimize(CreateLocal(record));
  });
}
BENCHMARK(PlayerRecord)->Unit(benchmark::kMicrosecond);

void PlayerRecordBare(benchmark::State& state) {
  OverVeteran(state, [](const std::string& text) { benchmark::DoNotOptimize(Json::Parse(text)); });
}
BENCHMARK(PlayerRecordBare)->Name("PlayerRecord/Bare")->Unit(benchmark::kMicrosecond);

}  // namespace
