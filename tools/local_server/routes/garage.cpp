// What is equipped, researched and being built.
#include "data/activity/activity.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tech_tree.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/wares.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;
using SlotData = User::BuildFactoryData::BuildSolt;

// Tells a tank the player does not own apart from one he does, by refusing when the ledger finds
// none. The reference leads into the ledger's own record, so callers change the tank through it
// directly.
UserTank& TankNamedIn(const Json& body, const Ledger& ledger) {
  UserTank* tank = ledger.Tank(IdIn(body["tankId"]));
  if (!tank) throw Refusal{"tank mismatch: not owned"};
  return *tank;
}

// The request names only the upgrade, and FindNode also yields the tank it belongs to. A node
// without a skill is refused even if researched. The tank holds one skill, so a new choice
// replaces the last.
Json SelectTechUpgrade(Ledger& ledger, const Json& body) {
  const auto [tank, node] = FindNode(ledger, IdIn(body["upgradeId"]));
  if (!node.Skill() || !HasResearched(tank, node.UniqueId()))
    throw Refusal{"skill mismatch: not researched"};
  tank.techSkill = node.UniqueId();
  return {};
}

// Succeeds also when no skill was selected, so a repeated request does no harm.
Json DeselectTechUpgrade(Ledger& ledger, const Json& body) {
  TankNamedIn(body, ledger).techSkill.reset();
  return {};
}

// Moves points from one tank to the player's common stock, for gems.
Json ConvertTechPoints(Ledger& ledger, const Json& body) {
  const int amount = body["amount"].AsInt();
  const float rate = Catalogue::Current().userProfileData->TechPointConversionCostInGems();
  Ledger::Take(TankNamedIn(body, ledger).techTreePoints, amount);
  // The price is rounded up, so a part of a gem costs a whole one: at a rate of 0.1, 25 points
  // come to 2.5 and cost 3 gems.
  Ledger::Take(ledger.user.hardCurrency, CeilToInt(rate * static_cast<float>(amount)));
  Ledger::Add(ledger.user.techTreePoints, amount);
  return {};
}

// Null for a slot that needs no building.
const SlotData* DataOf(int slot) {
  const auto& factory = User::Activity::Current().BuildFactoryData;
  // Without a factory activity no slot needs building: IsUsable then accepts each slot, and
  // BuildActive refuses each.
  if (!factory) return nullptr;
  const auto found = std::ranges::find(factory->equipTanks, slot, &SlotData::soltIndex);
  return found == factory->equipTanks.end() ? nullptr : &*found;
}

// Null for a slot whose building has not been started.
BuildSolt* RecordOf(Ledger& ledger, int slot) {
  // Creates the empty factory on first use, even for a mere lookup. BuildActive relies on this
  // when it appends without a check of its own. The returned pointer leads into the vector, so it
  // must not be used after an append.
  if (!ledger.user.buildFactory) ledger.user.buildFactory.emplace();
  std::vector<BuildSolt>& records = ledger.user.buildFactory->equipTanks;
  const auto found = std::ranges::find(records, slot, &BuildSolt::soltIndex);
  return found == records.end() ? nullptr : &*found;
}

bool IsUsable(Ledger& ledger, int slot) {
  const auto& tanks = ledger.user.equippedTanks;
  const BuildSolt* record = RecordOf(ledger, slot);
  // The first test also settles the slot before the first: for slot 0, BuildActive asks about -1,
  // which passes if the data does not list it. A slot that already holds a tank counts as usable
  // even without a claimed record.
  return !DataOf(slot) || (record && record->isClaim) ||
         (slot < std::ssize(tanks) && !tanks[slot].IsEmpty());
}

Json BuildActive(Ledger& ledger, const Json& body) {
  const int slot = body["soltIndex"].AsInt();
  const SlotData* data = DataOf(slot);
  if (!data) throw Refusal{"slot mismatch: it needs no building"};
  // A repeated request gets the running record back unchanged, so the wait does not start again
  // and no second record appears.
  if (const BuildSolt* record = RecordOf(ledger, slot)) {
    if (record->isClaim) throw Refusal{"slot mismatch: built already"};
    return WriteJson(*record);
  }
  if (data->rank && ledger.user.totalScore < data->rank->ScoreNeeded())
    throw Refusal{"slot mismatch: the rank is too low"};
  if (ledger.user.totalBattles < data->battleTotal) throw Refusal{"slot mismatch: too few battles"};
  if (!IsUsable(ledger, slot - 1)) throw Refusal{"slot mismatch: the one before it comes first"};
  // All refusals come before this, so a refused slot leaves no record. The end is set by the
  // ledger's time: 30 minutes started at 12:00 end at 12:30.
  return WriteJson(ledger.user.buildFactory->equipTanks.emplace_back(
      BuildSolt{.soltIndex = slot,
                .buildTime = data->minute,
                .buildOverTime = ledger.now.AddMinutes(data->minute)}));
}

Json ClaimBuildReward(Ledger& ledger, const Json& body) {
  const int slot = body["soltIndex"].AsInt();
  const SlotData* data = DataOf(slot);
  BuildSolt* record = RecordOf(ledger, slot);
  if (!data || !record) throw Refusal{"slot mismatch: not being built"};
  if (record->isClaim) throw Refusal{"slot mismatch: built already"};
  // Buying skips the time check and costs the same however much of the wait is left. A price of 0
  // or less means that the slot can only be waited for.
  if (body["buyUnlock"].AsBool()) {
    if (data->unlockHardCurrency <= 0) throw Refusal{"slot mismatch: it cannot be hurried"};
    Ledger::Take(ledger.user.hardCurrency, data->unlockHardCurrency);
  } else if (!record->buildOverTime || *record->buildOverTime > ledger.now) {
    throw Refusal{"slot mismatch: not built yet"};
  }
  // Marked as claimed, the slot refuses a second claim and opens the next one to BuildActive.
  record->isClaim = true;
  ledger.Grant(data->reward);
  // Built after the grant, because the rewards in the answer are read from the ledger's receipt.
  return WriteJson(BuildFactoryReward{*record, ledger.receipt.chestRewards});
}

// In each pair the first name is the request's and the second the player record's, so
// equippedTanksIds is kept as equippedTanks.
const Routes kGarageUserRoutes(
    "metagame.userHandler", {
                                {"setActiveTank", Keep({{"equippedTankIndex", "equippedTankIndex"},
                                                        {"equippedTanksIds", "equippedTanks"}})},
                                {"setActiveTrail", Keep({{"equippedTrailsIds", "equippedTrails"}})},
                                {"setActiveDrone", Keep({{"equippedDronesIds", "equippedDrones"}})},
                                {"setEquippedAmmos", Keep({{"equippedAmmosIds", "equippedAmmos"}})},
                                {"buildActive", Booked(BuildActive)},
                                {"claimBuildReward", Booked(ClaimBuildReward)},
                            });
const Routes kStoreRoutes("metagame.storeHandler",
                          {
                              {"selectTechUpgrade", Booked(SelectTechUpgrade)},
                              {"deselectTechUpgrade", Booked(DeselectTechUpgrade)},
                              {"convertTechPoints", Booked(ConvertTechPoints)},
                          });
const Routes kGarageRoutes("metagame.metagameHandler",
                           {{"buildDeck", Keep({{"battleDeck", "battleDeck"}})}});

}  // namespace
}  // namespace LocalServer
