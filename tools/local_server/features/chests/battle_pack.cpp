// The battle pack. An opened pack is followed by one of the next level, and an expired one by one
// of the level below.
#include "data/chests/battle_pack_data.h"
#include "data/chests/crates.h"
#include "data/gear/unlimited_energy_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"
#include "metagame/records/mapping.h"

namespace LocalServer {
namespace {

constexpr int kBattlesBeforePack = 5;

struct HeldPack : HandlerResponses::BattlePack {
  static constexpr char kKey[] = "battlePack";
};

const BattlePackData& DefinitionOf(const HeldPack& pack) {
  const auto& packs = Catalogue::Current().battlePacks;
  // Levels count from 1 and the list from 0. The clamp keeps a level outside the list on its first
  // or last pack.
  return *packs[Clamp(pack.level, 1, packs.Count()) - 1];
}

// Replaces the whole pack, so the points and the time it became full are dropped along with the
// old id. The clamp holds the level at the ends: one below level 1 is still 1.
void StartPack(HeldPack& pack, int level, DateTime now) {
  pack = {{.id = UniqueId::Generate().ToString(),
           .level = Clamp(level, 1, Catalogue::Current().battlePacks.Count()),
           .startedAt = now}};
}

// Null if the content has no packs.
HeldPack* PackOf(Ledger& ledger) {
  if (Catalogue::Current().battlePacks.empty()) return nullptr;
  HeldPack& pack = ledger.State<HeldPack>();
  // The client counts whole seconds, so it gives the pack up as soon as less than one is left.
  const TimeSpan life = TimeSpan::FromSeconds(DefinitionOf(pack).ExpirationTime() - 1);
  // The time runs from the moment the pack became full, so a pack that is not full does not
  // expire. An empty id means that the player has had no pack yet.
  if (pack.id.empty() || (pack.fullAt && *pack.fullAt + life < ledger.now))
    StartPack(pack, pack.level - 1, ledger.now);
  return &pack;
}

Json GetBattlePack(Call& call) {
  const HeldPack* pack = PackOf(call.PlayerLedger());
  return pack ? Json::Object{{"battlePack", WriteJson(*pack)}} : Json();
}

Json OpenBattlePack(Ledger& ledger, const Json&) {
  HeldPack* pack = PackOf(ledger);
  // The half is rounded down: a pack of 25 points can be opened from 12.
  if (!pack || pack->pointsAccumulated < DefinitionOf(*pack).Points() / 2)
    throw Refusal{"the pack is less than half full"};
  const BattlePackData& data = DefinitionOf(*pack);
  HandlerResponses::UserProfile& user = ledger.user;
  Ledger::Take(user.hardCurrency, data.Cost());

  const Def<ChestData> chest = CrateOf(data.Prizes());
  HandlerResponses::ChestRewards rewards;
  if (chest) rewards = ledger.Open(*chest);
  // Only the pack's own gems depend on how full it is. With 750 of 1000 points and a prize of 40
  // gems, the player gets 30. The chest, the tech tree points and the energy pass come whole.
  const float fill = Clamp01(static_cast<float>(pack->pointsAccumulated) / data.Points());
  const int gems = static_cast<int>(fill * data.Prizes().hardCurrency);
  // The answer adds the gems to those reported for the chest, while the player is credited below
  // with the pack's share alone.
  rewards.hardCurrency += gems;
  rewards.techTreePoints = data.Prizes().techTreePoints;
  Ledger::Add(user.hardCurrency, gems);
  Ledger::Add(user.techTreePoints, rewards.techTreePoints);
  if (const auto pass =
          Catalogue::Current().unlimitedEnergyPacks.Get(data.Prizes().unlimitedEnergy)) {
    // A pass that still runs is extended, not replaced: with 2 hours left, a pass of 24 hours ends
    // 26 hours from now. One that has run out counts from now.
    user.freeEnergyEndingDate =
        std::max(user.freeEnergyEndingDate.value_or(ledger.now), ledger.now) + pass->Duration();
    rewards.specialPrizes.unlimitedEnergy.push_back(IdOf(pass));
  }

  // Comes last, because it overwrites the points and the level that the prizes were worked out
  // from.
  StartPack(*pack, pack->level + 1, ledger.now);
  return Json::Object{{"user", WriteUserProfile(user)},
                      {"battlePack", WriteJson(*pack)},
                      {"chestRewards", WriteJson(rewards)}};
}

void FillPack(Ledger& ledger, int points) {
  HeldPack* pack = PackOf(ledger);
  if (!pack || pack->fullAt) return;
  const int room = DefinitionOf(*pack).Points() - pack->pointsAccumulated;
  // Points beyond the room are lost and do not carry over to the next pack. With room for 30, a
  // score of 50 adds 30 and marks the pack as full.
  pack->pointsAccumulated += std::min(points, room);
  if (points >= room) pack->fullAt = ledger.now;
}

const Routes kBattlePackRoutes("metagame.metagameHandler",
                               {{"getBattlePack", GetBattlePack},
                                {"openBattlePack", Booked(OpenBattlePack)}});
const OnBattleEnd kFillBattlePack([](Ledger& ledger, const BattleEnd& battle) {
  if (ledger.user.totalBattles >= kBattlesBeforePack) FillPack(ledger, battle.score);
});
const OnVeteran kVeteranBattlePack([](Ledger& ledger) {
  HeldPack* pack = PackOf(ledger);
  if (!pack) return;
  StartPack(*pack, 3, ledger.now);
  // Seven tenths is enough to open the pack at once, yet leaves it short of full, so its expiry
  // has not begun.
  FillPack(ledger, DefinitionOf(*pack).Points() * 7 / 10);
});

}  // namespace
}  // namespace LocalServer
