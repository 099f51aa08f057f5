// What is equipped, researched and being built.
#include "data/activity/activity.h"
#include "data/tanks/tech_tree.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/wares.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;
using SlotData = User::BuildFactoryData::BuildSolt;

UserTank& TankNamedIn(const Json& body, const Ledger& ledger) {
  UserTank* tank = ledger.Tank(IdIn(body["tankId"]));
  if (!tank) throw Refusal{"tank mismatch: not owned"};
  return *tank;
}

Json SelectTechUpgrade(Ledger& ledger, const Json& body) {
  const auto [tank, node] = FindNode(ledger, IdIn(body["upgradeId"]));
  if (!node.Skill() || !HasResearched(tank, node.UniqueId()))
    throw Refusal{"skill mismatch: not researched"};
  tank.techSkill = node.UniqueId();
  return {};
}

Json DeselectTechUpgrade(Ledger& ledger, const Json& body) {
  TankNamedIn(body, ledger).techSkill.reset();
  return {};
}

Json ConvertTechPoints(Ledger& ledger, const Json& body) {
  const int amount = body["amount"].AsInt();
  const float rate = Catalogue::Current().userProfileData->TechPointConversionCostInGems();
  Ledger::Take(TankNamedIn(body, ledger).techTreePoints, amount);
  Ledger::Take(ledger.user.hardCurrency, CeilToInt(rate * static_cast<float>(amount)));
  Ledger::Add(ledger.user.techTreePoints, amount);
  return {};
}

// A slot without a definition is built at once, and for nothing.
SlotData DataOf(const BuildSolt& slot) {
  const auto slots =
      User::Activity::Current().BuildFactoryData.value_or(User::BuildFactoryData()).equipTanks;
  const auto found = std::ranges::find(slots, slot.soltIndex, &SlotData::soltIndex);
  return found == slots.end() ? SlotData() : *found;
}

BuildSolt& UnclaimedSlotNamedIn(const Json& body, Ledger& ledger) {
  if (!ledger.user.buildFactory) ledger.user.buildFactory.emplace();
  std::vector<BuildSolt>& slots = ledger.user.buildFactory->equipTanks;
  const int index = body["soltIndex"].AsInt();
  const auto found = std::ranges::find(slots, index, &BuildSolt::soltIndex);
  if (found != slots.end() && found->isClaim) throw Refusal{"slot mismatch: built already"};
  return found == slots.end() ? slots.emplace_back(index) : *found;
}

Json BuildActive(Ledger& ledger, const Json& body) {
  BuildSolt& slot = UnclaimedSlotNamedIn(body, ledger);
  slot.buildTime = DataOf(slot).minute;
  slot.buildOverTime = slot.buildOverTime.value_or(ledger.now.AddMinutes(slot.buildTime));
  return WriteJson(slot);
}

Json ClaimBuildReward(Ledger& ledger, const Json& body) {
  BuildSolt& slot = UnclaimedSlotNamedIn(body, ledger);
  const SlotData data = DataOf(slot);
  if (body["buyUnlock"].AsBool()) {
    Ledger::Take(ledger.user.hardCurrency, data.unlockHardCurrency);
  } else if (!slot.buildOverTime || *slot.buildOverTime > ledger.now) {
    throw Refusal{"slot mismatch: not built yet"};
  }
  slot.isClaim = true;
  ledger.Grant(data.reward);
  return WriteJson(BuildFactoryReward{slot, ledger.receipt.chestRewards});
}

const Routes kGarageUserRoutes(
    "metagame.userHandler",
    {
        {"setActiveTank",
         Keep({{"equippedTankIndex", "equippedTankIndex"}, {"equippedTanksIds", "equippedTanks"}})},
        {"setActivePattern", Keep({{"equippedPatternsIds", "equippedPatterns"}})},
        {"setActiveDecal", Keep({{"equippedDecalsIds", "equippedDecals"}})},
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
