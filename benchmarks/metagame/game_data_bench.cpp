/*
 * Times the reading of game data text into records, beside a twin that only parses the same kind
 * of text with simdjson. The difference is the cost of the records. Both get their input from
 * MakeText, which fills a document, writes it as JSON and strips the empty members. Ids are new in
 * each run, while the amount of data stays the same.
 */
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "metagame/game_data/game_data_store.h"
#include "metagame/records/game_data/document.h"
#include "metagame/records/mapping.h"

namespace {

using namespace HandlerResponses::Metagame;

// Grows in step with the level: level 10 costs 30 hard or 12,500 soft and takes 6,000 to deliver.
// Level 0 gives zeros, as for the first decal.
PurchaseInfo Price(int level) {
  return {
      .hard = 3 * level, .soft = 1250 * level, .deliverTime = 600 * level, .currencyType = "soft"};
}

// Most of real game data is the tanks' upgrades.
Tank MakeTank(int tier) {
  Tank tank{.tier = tier,
            .force = 1800.5f,
            .purchaseInfo = Price(tier),
            .rankUnlocked = UniqueId::Generate()};
  // Binds by reference, so what is pushed lands in the tank. The names must match the members of
  // upgrades in number. 25 levels of 6 parts make 150 upgrades a tank.
  auto& [muzzle, turret, chassis, engine, track, accessoryWeapon] = tank.upgrades;
  for (int level = 1; level <= 25; ++level) {
    for (auto* part : {&muzzle, &turret, &chassis, &engine, &track, &accessoryWeapon}) {
      part->push_back({UniqueId::Generate(), level, 0.015f * level, 0.02f * level, 0.25f, 0.1f,
                       12.5f * level, 6, 2.4f, 0.35f, Price(level)});
    }
    tank.techTree.push_back(
        {"armor", UniqueId::Generate(), level, UniqueId::Generate(), Price(level)});
  }
  return tank;
}

// The server leaves out what it has no value for.
void DropEmpty(Json& json) {
  // Array elements are searched but never removed, so their positions hold. Only object members
  // that are null or "" go; zeros stay, and so does an object that ends up empty.
  if (json.IsArray()) std::ranges::for_each(json.MakeArray(), DropEmpty);
  if (!json.IsObject()) return;
  std::erase_if(json.MakeObject(), [](const JsonMember& member) {
    return member.value.IsNull() || member.value == Json("");
  });
  for (JsonMember& member : json.MakeObject()) DropEmpty(member.value);
}

// About 3 MB.
std::string MakeText() {
  Document document;
  // Tiers run from 1 to 10 and start over.
  for (int i = 0; i < 52; ++i) document.store.tank[UniqueId::Generate()] = MakeTank(1 + i % 10);
  for (int i = 0; i < 200; ++i)
    document.store.decal[UniqueId::Generate()] = {.purchaseInfo = Price(i), .rarity = "Rare"};
  Json json = HandlerResponses::WriteGameData(document);
  DropEmpty(json);
  return json.ToString();
}

void GameDataRecords(benchmark::State& state) {
  const std::string text = MakeText();
  for (auto _ : state) {
    if (!GameData::Parse(text, "hash")) return state.SkipWithError("Bad game data");
  }
  state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(GameDataRecords)->Name("GameData")->Unit(benchmark::kMillisecond);

void GameDataBare(benchmark::State& state) {
  const std::string text = MakeText();
  for (auto _ : state) {
    // Made anew for each pass, so the allocation of its buffers counts too.
    simdjson::dom::parser parser;
    if (parser.parse(text).error()) return state.SkipWithError("Bad JSON");
  }
  state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(GameDataBare)->Name("GameData/Bare")->Unit(benchmark::kMillisecond);

}  // namespace
