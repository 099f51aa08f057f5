/*
 * Times the loading of the shipped definitions into a catalogue, beside a twin that only parses
 * the same texts as JSON. The files are read once before the loop, so disk access is in neither
 * time.
 */
#include <benchmark/benchmark.h>

#include "data/catalogue_loader.h"
#include "engine/json/json.h"
#include "engine/storage/files.h"

namespace {

template <class Work>
void OverShippedFiles(benchmark::State& state, Work work) {
  const auto files = ReadDefinitionFiles(Folders().assets / "definitions");
  // Unreadable files end the run with their error.
  if (!files) return state.SkipWithError(files.error().c_str());
  for (auto _ : state) work(*files);
  // The sizes are summed after the loop, so the counter is the total of one load.
  for (const DefinitionFile& file : *files)
    state.counters["bytes"] += static_cast<double>(file.text.size());
}

// The start-up load of all definitions, from their texts to the catalogue.
void Definitions(benchmark::State& state) {
  OverShippedFiles(state,
                   [](const auto& files) { benchmark::DoNotOptimize(LoadCatalogue(files)); });
}
BENCHMARK(Definitions)->Unit(benchmark::kMillisecond);

void DefinitionsBare(benchmark::State& state) {
  OverShippedFiles(state, [](const auto& files) {
    for (const DefinitionFile& file : files) benchmark::DoNotOptimize(Json::Parse(file.text));
  });
}
BENCHMARK(DefinitionsBare)->Name("Definitions/Bare")->Unit(benchmark::kMillisecond);

}  // namespace
