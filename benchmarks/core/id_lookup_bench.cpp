/*
 * Compares finding by id in the project's list with a plain `std::unordered_map`, on the same
 * definitions; an iteration is a thousand look-ups.
 */
#include <benchmark/benchmark.h>

#include "core/types/uniquely_identified_list.h"

namespace {

struct Definition {
  ::UniqueId UniqueId = ::UniqueId::Generate();
};

const std::vector<Definition>& Definitions() {
  // Each element draws its own id when it is made, so the list is built once and shared; otherwise
  // the ids sought would not be those stored.
  static const std::vector<Definition> definitions(1'000);
  return definitions;
}

// Both look up every id once.
void IdLookUp(benchmark::State& state) {
  const UniquelyIdentifiedList<Definition> list = Definitions();
  for (auto _ : state) {
    for (const Definition& wanted : Definitions())
      benchmark::DoNotOptimize(list.Find(wanted.UniqueId));
  }
}
BENCHMARK(IdLookUp);

void IdLookUpBare(benchmark::State& state) {
  std::unordered_map<UniqueId, Definition> map;
  for (const Definition& definition : Definitions()) map.emplace(definition.UniqueId, definition);
  for (auto _ : state) {
    for (const Definition& wanted : Definitions())
      benchmark::DoNotOptimize(map.find(wanted.UniqueId));
  }
}
BENCHMARK(IdLookUpBare)->Name("IdLookUp/Bare");

}  // namespace
