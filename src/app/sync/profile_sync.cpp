/*
 * Binds handlers to the profile's events and turns changes into requests to the server. All
 * bindings hang on one owner object, kept per world, so replacing or resetting it ends them
 * together. The update functions read what is equipped from the current profile and not from the
 * event, which is why they can also be called directly. Some changes are passed on to the party,
 * the team and the crash report as well.
 */
#include "app/sync/profile_sync.h"

#include "app/per_world.h"
#include "app/requests/parties.h"
#include "app/services.h"
#include "commerce/coupons/coupon_analytics.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "core/analytics/crash_report.h"
#include "core/analytics/events/match.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tech_tree.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/left_panel/garage_left_panel.h"
#include "metagame/records/parties/friendly_party.h"
#include "metagame/records/parties/team_party.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"
#include "tutorial/finished_lessons.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screens/keys.h"

namespace App {
namespace {

constexpr int kFirstReportedClanLevel = 5;

// Owns all subscriptions to the profile.
std::unique_ptr<Tracked>& Listener() { return PerWorld<Listener>(); }

MetagameHandlerClient& Client() { return GetMetagameHandlerClient(); }

// The server knows gear by the id of the piece, and all else by that of its definition.
template <class Item>
UniqueId ServerId(const std::shared_ptr<Item>& item) {
  // An empty slot is sent as the empty id, so that the place in a list of ids stays the number of
  // the slot: tank, nothing, tank gives three ids with the empty one in the middle.
  if (!item) return UniqueId::Empty;
  // Decided at compile time by the declared type of the pointer, not by the object it points to.
  // Gear held through a more general type would be sent by its definition.
  if constexpr (std::derived_from<Item, TimedGearItem>)
    return item->Id();
  else
    return item->UniqueId();
}

std::vector<UniqueId> ServerIds(const auto& slots) {
  std::vector<UniqueId> ids;
  for (const auto& item : slots) ids.push_back(ServerId(item));
  return ids;
}

// Looks up the party at the moment of the call. This runs when an answer arrives, and the player
// may have joined or left a party since the request.
void TryUpdatePartyPowerUps() {
  if (const auto& party = UserProfile().CurrentParty()) UpdatePartyEquippedPowerUps(party->party);
}

void UpdateEquippedTank() {
  const User::LocalProfile& profile = UserProfile();
  if (!profile.EquippedTank()) return;
  Client()
      .EquipTank(ServerId(profile.EquippedTank()), profile.EquippedTankIndex(),
                 ServerIds(profile.EquippedTanks()))
      ->OnFinished(&GetInstance(), [](auto& request) {
        // A request that brings no result is reported as false. The steps after this one run
        // whatever the answer was.
        EquippedTankCallBack().Raise(request.ResultOr(false));
        UpdateCrashReportTank();
        TryUpdatePartyPowerUps();
        TryUpdateEquippedTanks();
      });
}

// Each tank carries its slot's drone, and an empty slot has none.
void CheckEquippedTank() {
  const auto& tanks = UserProfile().EquippedTanks();
  auto& drones = UserProfile().EquippedDrones();
  bool changed = false;
  // The two lists may differ in length; slots beyond the shorter one are left alone.
  for (size_t slot = 0; slot < std::min(tanks.size(), drones.size()); ++slot) {
    const std::shared_ptr<TankItem>& tank = tanks[slot];
    // Has to be judged before the assignment below, which makes tank and slot agree. A slot with a
    // drone counts as changed if its tank carries another one or if there is no tank. In a slot
    // without a drone the tank loses the one it had, but that alone sends nothing.
    changed |= drones[slot] && (!tank || tank->EquippedDrone() != drones[slot]);
    if (tank)
      tank->SetEquippedDrone(drones[slot]);
    else
      drones[slot] = nullptr;
  }
  // One request is enough for several changed slots, because it carries the drones of all of them.
  if (changed) UpdateEquippedDrone();
}

void UpdateEquippedAmmo(UniqueId ammoId) {
  Client().EquipAmmo(ammoId, ServerIds(UserProfile().EquippedAmmos()));
}

void OnTankSkillNodeChanged(const std::shared_ptr<TankItem>& tank, const TechTreeNode* node) {
  // No node means that the choice was undone, and then the server gets the id of the tank instead
  // of a node's.
  node ? Client().SelectTechUpgrade(node->UniqueId())
       : Client().DeselectTechUpgrade(ServerId(tank));
}

// False when no tank wore the piece.
bool TakeOff(const TimedGearItem& piece) {
  User::LocalProfile& profile = UserProfile();
  const bool isDrone = dynamic_cast<const DroneItem*>(&piece),
             isTrail = dynamic_cast<const TankTrailItem*>(&piece),
             isDecal = dynamic_cast<const TankDecalItem*>(&piece);
  // What is neither a drone nor a trail is looked for among the customs, decals and patterns
  // alike. The result is the slot that wore the piece, or a negative number if none did.
  const int slot = isDrone   ? profile.UnequipDronesById(piece.Id())
                   : isTrail ? profile.UnequipTrailsById(piece.Id())
                             : profile.UnequipCustomsById(piece.Id());
  if (slot < 0) return false;
  // The profile raises its event for the active slot only.
  if (slot != profile.EquippedTankIndex()) {
    // So for another slot the request is sent from here, and it must be the one for the piece's
    // own kind. A custom that is not a decal goes out as a pattern.
    isDrone   ? UpdateEquippedDrone()
    : isTrail ? UpdateEquipTrail()
    : isDecal ? UpdateEquipDecal()
              : UpdateEquipPattern();
  }
  // The tank shown for that slot is spawned again, so that it appears without the piece.
  if (GarageControllers())
    Get<GarageTankSelectControllerList>()
        .GetGarageTankSelectControllerForIndex(slot)
        ->SpawnCurrent();
  return true;
}

void OnItemExpired(IExpirable& item) {
  if (const auto* piece = dynamic_cast<const TimedGearItem*>(&item)) {
    Log::Info("{} expired id:{}", piece->Name(), piece->Id());
    const bool isCustom = dynamic_cast<const TankCustomsItem*>(piece);
    // TakeOff has to stand first in this condition, because it does the removal; with the test for
    // customs in front, an expired custom would stay on the tank. Gear that no tank wore ends
    // here, except customs, which go on to the panel.
    if (!TakeOff(*piece) && !isCustom) return;
  }
  if (auto panel = ui::Find<GarageLeftPanel>()) panel->ShowInventoryExpiredItems();
}

void WatchEquipment(User::LocalProfile& profile, Tracked* owner) {
  // One event, two tasks: the first handler tells the server and the second brings tanks and
  // drones into line, which may cause a request for the drones.
  profile.EquippedTankChanged.Bind(owner, UpdateEquippedTank);
  profile.EquippedTankChanged.Bind(owner, CheckEquippedTank);
  profile.EquippedPowerUpSlotChanged.Bind(owner, UpdatePowerUpCardSlot);
  profile.DecalChanged.Bind(owner, UpdateEquipDecal);
  profile.PatternChanged.Bind(owner, UpdateEquipPattern);
  profile.DroneChanged.Bind(owner, UpdateEquippedDrone);
  profile.TrailChanged.Bind(owner, UpdateEquipTrail);
  profile.AmmoChanged.Bind(owner, UpdateEquippedAmmo);
  profile.TankSkillNodeChanged.Bind(owner, OnTankSkillNodeChanged);
  profile.ItemExpired.Bind(owner, OnItemExpired);
  profile.ConsumableInventory().InventoryChanged.Bind(owner, CashCouponAnalytics);
}

void WatchProgress(User::LocalProfile& profile, Tracked* owner) {
  profile.BattleStatsChanged.Bind(owner, Analytics::BattleStatsChanged);
  profile.RankChanged.Bind(owner, RefreshTankOffers);
  profile.PlayerLevelChanged.Bind(owner, RefreshTankOffers);
  profile.PlayerLevelChanged.Bind(owner, RefreshGashaponMetadata);
  profile.PlayerLevelChanged.Bind(owner, RefreshIntegralMetadata);
  profile.PlayerLevelChanged.Bind(owner, RefreshRechargeRebateOffers);
}

// The server records these steps by itself. The profile lists them before the next connect, too.
void WatchServersSteps(User::LocalProfile& profile, Tracked* owner) {
  // The lambda keeps the stats of its previous call, starting with those at the time of binding,
  // because a win shows only in the difference between the two.
  profile.BattleStatsChanged.Bind(owner, [before = profile.Stats()]() mutable {
    constexpr int kTeachingBattle = 7;
    // Exchanged before the checks below, so that the next call compares with this one even when
    // nothing is listed.
    const User::BattleStats now = UserProfile().Stats(), last = std::exchange(before, now);
    // Only the arrival at 7 battles matters; a further change of stats at 7 lists nothing. From 6
    // battles with 4 wins, 7 with 5 is the victory and 7 with 4 the defeat.
    if (now.Battles != kTeachingBattle || last.Battles == now.Battles) return;
    now.Wins > last.Wins ? ListTutorialStep(TutorialType::SeventhBattleVictory, 3)
                         : ListTutorialStep(TutorialType::SeventhBattleFailed, 2);
  });
  const auto listFirstLook = [] {
    // The event may also come from taking a piece off, so something must still be worn.
    if (UserProfile().EquippedPattern() || UserProfile().EquippedDecal())
      ListTutorialStep(TutorialType::PatternSecondEffectDisplay, 1);
  };
  profile.PatternChanged.Bind(owner, listFirstLook);
  profile.DecalChanged.Bind(owner, listFirstLook);
}

void WatchTutorial(User::LocalProfile& profile, Tracked* owner) {
// The included list expands this once for each of its flags. The flag is read again when the event
// comes, so one that is no longer done sends nothing. The parameters key and route are not used in
// this expansion.
#define TUTORIAL_FLAG(Name, key, Report, route)        \
  profile.Name##DoneChanged.Bind(owner, [] {           \
    if (UserProfile().Name##Done()) Client().Report(); \
  });
#include "metagame/session/tutorial_flags.def"
  profile.TankPurchased.Bind(owner, FinishLessons);
  profile.ViewPurchaseRewardChanged.Bind(owner, [] {
    if (UserProfile().ViewPurchaseRewardDone()) Client().ViewPurchaseReward();
  });
  profile.LastLevelClanTutorialDoneChanged.Bind(owner, [] {
    // A last level of 4 sends nothing, and from 5 on each change sends a request.
    if (UserProfile().LastLevelClanTutorialDone() >= kFirstReportedClanLevel)
      Client().UpdateLevelClanTutorialDone();
  });
}

}  // namespace

void SendChangesOf(User::LocalProfile& profile) {
  // Comes before the bindings, which need the new owner. Replacing the old one ends the
  // subscriptions to the profile that was listened to before, so changes are not sent twice.
  Listener() = std::make_unique<Tracked>();
  profile.FlagChanged.Bind(Listener().get(), UpdateUserFlagServer);
  WatchEquipment(profile, Listener().get());
  WatchProgress(profile, Listener().get());
  WatchTutorial(profile, Listener().get());
  WatchServersSteps(profile, Listener().get());
}

void StopSendingChanges() { Listener().reset(); }

void UpdateUserFlagServer() {
  if (const Def<FlagData>& flag = UserProfile().CountryFlag()) Client().SetUserFlag(IdOf(flag));
}

void UpdatePowerUpCardSlot() {
  // The party hears of the new deck only after the server has answered, while the crash report
  // below does not wait.
  Client().BuildDeck(UserProfile().BattleDeck())->OnFinished(&GetInstance(), [](auto&) {
    TryUpdatePartyPowerUps();
  });
  UpdateCrashReportTank();
}

void UpdateEquipDecal() {
  // Sends the current decal and also those of all slots, so a change in a slot that is not active
  // reaches the server too. TakeOff relies on this.
  Client().EquipDecal(ServerId(UserProfile().EquippedDecal()),
                      ServerIds(UserProfile().EquippedDecals()));
  UpdateCrashReportTank();
  TryUpdateEquippedTanks();
}

void UpdateEquipPattern() {
  Client().EquipPattern(ServerId(UserProfile().EquippedPattern()),
                        ServerIds(UserProfile().EquippedPatterns()));
  UpdateCrashReportTank();
  TryUpdateEquippedTanks();
}

void UpdateEquippedDrone() {
  // Unlike decals and patterns, drones and trails are not passed on to the team or the crash
  // report from here.
  Client().EquipDrone(ServerId(UserProfile().EquippedDrone()),
                      ServerIds(UserProfile().EquippedDrones()));
}

void UpdateEquipTrail() { Client().EquipTrail(ServerIds(UserProfile().EquippedTrails())); }

void TryUpdateEquippedTanks() {
  // The order matters: the profile is read only once IsValid() holds, since this is also called
  // from an answer that may come late.
  if (IsValid() && UserProfile().HasTeam())
    UpdateEquippedTanks(UserProfile().CurrentTeam()->teamId);
}

void UpdateCrashReportTank() {
  const std::shared_ptr<TankItem>& tank = UserProfile().EquippedTank();
  // Without a tank the key is overwritten with an empty text, so that a report does not name the
  // tank from before.
  CrashlyticsWrapper::SetKeyValue("EquippedTank", tank ? tank->ToString() : "");
}

Event<bool>& EquippedTankCallBack() { return PerWorld<EquippedTankCallBack>(); }

}  // namespace App
