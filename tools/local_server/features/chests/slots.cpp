// The chest slots: battles fill them, and the player unlocks one chest at a time.
#include "data/chests/chest_data.h"
#include "data/chests/chest_rules.h"
#include "data/modes/mode_data.h"
#include "data/progress/vip_level_data.h"
#include "data/store/finish_early.h"
#include "data/tanks/tank_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using HandlerResponses::UserChestSlot;
using Slot = std::optional<UserChestSlot>;

// The client's idea of the server's time may be this far ahead.
constexpr TimeSpan kClockTolerance = TimeSpan::FromSeconds(5);

const UserLocalProfileData& ChestRules() { return *Catalogue::Current().userProfileData; }

UserChestSlot Waiting(const ChestData& chest) {
  return {.itemId = chest.UniqueId(), .rarity = std::string(EnumName(chest.ChestType()))};
}

Slot& OccupiedSlot(Ledger& ledger, const Json& body) {
  ledger.UpdateVipBenefits();
  const int index = body["slotIndex"].AsInt();
  std::vector<Slot>& slots = ledger.user.chestSlots;
  if (index < 0 || index >= std::ssize(slots) || !slots[index]) throw Refusal{"no chest there"};
  return slots[index];
}

const ChestData& ChestIn(const UserChestSlot& slot) {
  const Def<ChestData> chest = Catalogue::Current().chests.Get(slot.itemId);
  if (!chest) throw Refusal{"no such chest"};
  return *chest;
}

void StartUnlock(Ledger& ledger, UserChestSlot& slot, DateTime start) {
  int tier = 1;
  for (const HandlerResponses::UserTank& owned : ledger.user.tanks) {
    if (const auto tank = Catalogue::Current().tanks.Get(owned.tankId))
      tier = std::max(tier, tank->Tier());
  }
  slot.timeOpened = start;
  slot.deliverTime = slot.deliverTimeNoVip =
      start + UnlockDuration(ChestRules(), ChestIn(slot), tier);
  ledger.UpdateVipBenefits();
}

Json EmptySlot(Ledger& ledger, Slot& slot) {
  const ChestData& chest = ChestIn(*slot);
  slot.reset();
  return Json::Object{{"chestRewards", WriteJson(ledger.Open(chest))}};
}

Json GetUserSlots(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  ledger.UpdateVipBenefits();
  return WriteJson(HandlerResponses::ChestSlots{ledger.user.chestSlots});
}

// A chest that was started already answers with its dates, for a client that missed them.
Json StartOpeningChest(Ledger& ledger, const Json& body) {
  UserChestSlot& slot = *OccupiedSlot(ledger, body);
  if (!slot.timeOpened) {
    for (const Slot& other : ledger.user.chestSlots) {
      if (other && other->deliverTime > ledger.now + kClockTolerance)
        throw Refusal{"another chest is unlocking"};
    }
    StartUnlock(ledger, slot, ledger.now);
  }
  return Json::Object{{"chest", WriteJson(slot)}};
}

Json OpenChest(Ledger& ledger, const Json& body) {
  Slot& slot = OccupiedSlot(ledger, body);
  if (!slot->deliverTime || slot->deliverTime > ledger.now + kClockTolerance)
    throw Refusal{"the chest is still locked"};
  return EmptySlot(ledger, slot);
}

// The price falls by the second. The player pays the one that was shown, so that both sides agree,
// but never less than the rest of the wait costs now.
Json OpenChestEarlier(Ledger& ledger, const Json& body) {
  Slot& slot = OccupiedSlot(ledger, body);
  const TimeSpan rest = slot->deliverTime ? *slot->deliverTime - ledger.now - kClockTolerance
                                          : ChestIn(*slot).BaseStoreInfo().DeliveryTime();
  const int least = CostToFinishEarly(
      rest, ledger.Vip() ? ChestRules().VipFreeAccelerateTime() : TimeSpan::Zero());
  const int cost = body["cost"].AsInt(least);
  if (cost < least) return Refusal{"the price is higher"};
  Ledger::Take(ledger.user.hardCurrency, cost);
  return EmptySlot(ledger, slot);
}

// The same rule as the client's, which shows the chest on the results screen.
bool EarnsChest(const BattleEnd& battle) {
  using enum TankNetwork::GameMode;
  const TankNetwork::GameMode mode = battle.mode.GameMode();
  if (battle.IsOffline() || mode == BountyWarMatch || mode == IntegralWar || mode == PVEBattle ||
      mode == TeamMatch)
    return false;
  return battle.Won() || (!battle.mode.IsTeam() && battle.Place() >= 1 && battle.Place() <= 3);
}

void AwardBattleChest(Ledger& ledger, const BattleEnd& battle) {
  if (!EarnsChest(battle)) return;
  HandlerResponses::UserProfile& user = ledger.user;
  const Def<ChestData> chest = BattleChest(ChestRules(), user.numberReceivedChests + 1);
  const int usable = ChestRules().ChestSlots() - (ledger.Vip() ? 0 : 1);
  for (Slot& slot : user.chestSlots | std::views::take(std::max(usable, 0))) {
    if (slot || !chest) continue;
    slot = Waiting(*chest);
    ++user.numberReceivedChests;
    return;
  }
}

// One chest is ready, one unlocks, and the third slot is left for the next victory.
void GiveVeteranChests(Ledger& ledger) {
  std::vector<Slot>& slots = ledger.user.chestSlots;
  const Def<ChestData> ready = BattleChest(ChestRules(), 15), next = BattleChest(ChestRules(), 13);
  if (slots.size() < 2 || !ready || !next) return;
  ledger.user.numberReceivedChests = 15;
  StartUnlock(ledger, slots[0].emplace(Waiting(*ready)), ledger.now - Days(2));
  StartUnlock(ledger, slots[1].emplace(Waiting(*next)), ledger.now - Minutes(40));
}

const Routes kChestSlotRoutes("metagame.metagameHandler",
                              {{"getUserSlots", GetUserSlots},
                               {"startOpeningChest", Booked(StartOpeningChest)},
                               {"openChest", Booked(OpenChest)},
                               {"openChestEarlier", Booked(OpenChestEarlier)}});
const OnSignIn kHastenChests([](Ledger& ledger) { ledger.UpdateVipBenefits(); });
const OnBattleEnd kAwardBattleChest(AwardBattleChest);
const OnVeteran kVeteranChests(GiveVeteranChests);

}  // namespace
}  // namespace LocalServer
