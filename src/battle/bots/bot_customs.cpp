/*
 * Chooses decals, patterns and drones for bot tanks. In ordinary matches a decal or pattern first
 * has to pass its chance, then comes from the mode's table or, failing that, from the catalogue
 * under the rules of the fallback. PvE stages instead draw by weight from their own lists. For a
 * beginner's battles the tank is swapped for a fixed one, which discards earlier decorations.
 */
#include "battle/bots/bot_customs.h"

#include "battle/battle_random.h"
#include "battle/session/tank_network_manager.h"
#include "core/random/random_picks.h"
#include "data/bots/bot_customs_datas.h"
#include "data/bots/bot_drone_datas.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"

namespace BotCustoms {
namespace {

// The small addition makes sure that a chance of 0 never passes.
bool Passes(float chance) { return BattleRandom::Current().Value() + 0.0001 <= chance; }

auto WearableEntries(const auto& area, int tier, std::span<const UniqueId> activity,
                     std::string_view list) {
  const std::vector<std::string_view> ids = Split(list, ',');
  const std::vector<std::string> allowed(ids.begin(), ids.end());
  auto entries = area.RandomDatas(tier);
  std::erase_if(entries, [&](const auto& entry) { return !entry.IsEnable(activity, allowed); });
  return entries;
}

template <class Custom>
Def<Custom> FromCatalogue(const DefinitionList<Custom>& all, std::span<const UniqueId> activity,
                          std::string_view list, Fallback fallback) {
  std::vector<Def<Custom>> candidates = all.Items();
  std::erase_if(candidates, [&](const Def<Custom>& custom) {
    const bool obtainable =
        custom->AvailableInChests() || std::ranges::count(activity, IdOf(custom));
    // An item must be valid and affected by VIP, and must come from chests or belong to the
    // activity; with `listedOnly` the list has to name it too.
    return !custom->IsValid() || !obtainable || !custom->AffectedByVIP() ||
           (fallback.listedOnly && !ListsId(list, IdOf(custom)));
  });
  // The skewed pick below relies on this order: low ranks first, and within a rank the lowest
  // price in hard currency.
  std::ranges::stable_sort(candidates, {}, [](const Def<Custom>& custom) {
    return std::pair(Catalogue::Current().ranks.IndexOf(custom->UnlockedRank()),
                     custom->BaseStoreInfo().HardCurrency().Value());
  });
  BattleRandom& random = BattleRandom::Current();
  // An empty list has to leave here, because `size() - 1` would wrap around below.
  if (fallback.evenly || candidates.empty()) return RandomElementUsing(candidates, random);
  // The fifth power pushes draws towards the cheap end. With 101 candidates a draw of 0.5 gives
  // 0.03125 * 100, so index 3, and even 0.9 only reaches index 59.
  return candidates[RoundToInt(std::pow(random.Value(), 5) *
                               static_cast<double>(candidates.size() - 1))];
}

template <class T>
Def<T> Pick(const DefinitionList<T>& all, std::span<const BotWeight> weights,
            std::span<const UniqueId> activity = {}) {
  const auto entry = PveBotWeight(weights, activity);
  return entry ? all.Get(entry->id) : nullptr;
}

UniqueId BeginnersEnemy(int battles) {
  using Ids = TankNetworkManager;
  // Counts below 3 need no draw. Count 3 splits evenly between two tanks and higher counts split
  // by thirds, so a draw of 0.5 gives `chaffeeId` at 3 but `is7TankId` at 4.
  if (battles < 3) return Ids::chaffeeId;
  const float draw = BattleRandom::Current().Value();
  if (battles == 3) return draw > 0.5f ? Ids::is7TankId : Ids::chaffeeId;
  return draw < 1.f / 3 ? Ids::chaffeeId : draw < 2.f / 3 ? Ids::is7TankId : Ids::t26TankId;
}

UniqueId BeginnersEnemyDecal(int battles) {
  if (battles < 2) return "a62fc7d6-cdf8-8dc4-9817-d102ce4b2fd1"_id;
  if (battles < 5) return "2d42f8ea-ba80-e5a4-3b3a-e3a1de429ac0"_id;
  return battles == 5 ? "5e2b09be-a11b-cd34-490a-1ad9a8b50bd3"_id
                      : "50c458f1-fb39-f374-59ce-363117ffdd30"_id;
}

}  // namespace

Fallback Fallback::For(const BotSetting& setting, bool shouldEquip) {
  const TankNetwork::MatchConfig& config = setting.config;
  // A restriction to the list also makes the pick even. A championship of tier 5 without
  // `shouldEquip` is even too, yet not restricted, since the restriction by tier starts at 6.
  const bool listedOnly = shouldEquip || (setting.IsContest() && config.botsTier >= 6);
  return {listedOnly, listedOnly || (config.isChampionship && config.botsTier > 0)};
}

void AddBotDecalRules(TankItem& tank, const BotSetting& setting, Fallback fallback) {
  if (!Passes(setting.config.botsDecalChance)) return;
  const Catalogue& catalogue = Catalogue::Current();
  const std::string& list = setting.config.botsDecalList;
  const auto& table = catalogue.botDecalData;
  // Once the table has an area for the mode, the catalogue is not consulted, even if no entry of
  // that area passes the filter.
  if (const auto* area =
          table ? table->GetRandomAreaDatas(setting.mode, setting.ModeId()) : nullptr) {
    tank.SetEquippedDecal(
        area->GetRandomDecal(WearableEntries(*area, tank.Tier(), setting.activityDecals, list),
                             BattleRandom::Current()));
  } else if (const auto decal =
                 FromCatalogue(catalogue.tankDecals, setting.activityDecals, list, fallback)) {
    tank.SetEquippedDecal(decal->CreateDecalItem());
  }
}

void AddBotPatternRules(TankItem& tank, const BotSetting& setting, Fallback fallback) {
  if (!Passes(setting.config.botsPatternChance)) return;
  const Catalogue& catalogue = Catalogue::Current();
  const std::string& list = setting.config.botsPatternList;
  const auto& table = catalogue.botPatternData;
  if (const auto* area =
          table ? table->GetRandomAreaDatas(setting.mode, setting.ModeId()) : nullptr) {
    tank.SetEquippedPattern(
        area->GetRandomPattern(WearableEntries(*area, tank.Tier(), setting.activityPatterns, list),
                               BattleRandom::Current()));
  } else if (const auto pattern =
                 FromCatalogue(catalogue.tankPatterns, setting.activityPatterns, list, fallback)) {
    tank.SetEquippedPattern(pattern->CreatePatternItem());
  }
}

void AddBotDroneRules(TankItem& tank, GameMode mode) {
  const Def<BotDroneDatas>& table = Catalogue::Current().botDroneData;
  const auto* area = table ? table->GetRandomAreaDatas(mode) : nullptr;
  if (const auto* row = area ? area->GetDroneProbability(tank.Tier()) : nullptr)
    tank.SetEquippedDrone(row->GetRandomDrone(BattleRandom::Current()));
}

std::optional<BotWeight> PveBotWeight(std::span<const BotWeight> weights,
                                      std::span<const UniqueId> activity) {
  BattleRandom& random = BattleRandom::Current();
  double total = 0;
  for (const BotWeight& entry : weights) total += entry.weight;
  // If the draw is 0, the first entry is taken, even when its weight is 0.
  int64_t left = random.Range(0, std::max(TruncateToInt(total), 0));
  for (const BotWeight& entry : weights) {
    // Each weight is taken off the draw until nothing is left. With weights 10, 30 and 60 a draw
    // of 35 leaves 25, then -5, so the second entry wins.
    if ((left -= entry.weight) > 0) continue;
    if (!entry.activity) return entry;
    // An activity entry without ids ends the search with no result; the entries after it get no
    // turn.
    if (activity.empty()) break;
    // Only the id is filled in, so the levels of the drawn entry are not carried over.
    return BotWeight{.id = RandomElementUsing(activity, random)};
  }
  return std::nullopt;
}

void PveDecorate(TankItem& tank, const TankNetwork::MatchBotConfig::BotDecorate& decorate) {
  const Catalogue& catalogue = Catalogue::Current();
  if (const auto decal = Pick(catalogue.tankDecals, decorate.decal.weight, decorate.decal.activity))
    tank.SetEquippedDecal(decal->CreateDecalItem());
  if (const auto pattern =
          Pick(catalogue.tankPatterns, decorate.pattern.weight, decorate.pattern.activity))
    tank.SetEquippedPattern(pattern->CreatePatternItem());
  // No activity ids are passed for drones, so an activity entry yields none.
  if (const auto drone = Pick(catalogue.dronePowerUps, decorate.drone))
    tank.SetEquippedDrone(drone->CreateItem());
}

std::shared_ptr<TankItem> PreBattle7BotInfo(std::shared_ptr<TankItem> tank, int playerBattles) {
  if (playerBattles >= BotSetting::kBeginnersBattles) return tank;
  const Catalogue& catalogue = Catalogue::Current();
  const Def<TankData> fixed = catalogue.tanks.Get(BeginnersEnemy(playerBattles));
  if (!fixed) return tank;
  // The new item replaces the given tank along with its part levels and decorations; only the
  // fixed decal is put on.
  tank = fixed->CreateItem();
  if (const auto decal = catalogue.tankDecals.Get(BeginnersEnemyDecal(playerBattles)))
    tank->SetEquippedDecal(decal->CreateDecalItem());
  return tank;
}

}  // namespace BotCustoms
