/*
 * Turns changes of the profile into events about what can be bought or claimed. Changes of money,
 * tech points, reminders, orders or the equipped tank set `_stale`, and the next `OnFrame` then
 * runs the checks once, however many changes came in between. The checks read the profile afresh
 * and raise their results even if nothing differs, so listeners must cope with hearing the same
 * thing again. Clan help takes a separate path: its events call `CheckHelp` at once.
 */
#include "garage/upgrades/store_warnings_controller.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_help_manager.h"

LIVES_WITH_GARAGE(StoreWarningsController);

namespace {

bool CanBuy(const std::shared_ptr<IBuyable>& item) {
  // A null item counts as not buyable, so callers can pass on a getter's result without a test of
  // their own.
  return item && static_cast<bool>(App::Store().CanBuy(*item));
}

// A node whose research waits to be claimed, or that can be paid for now.
bool HasTechToDo(TankItem& tank) {
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    const auto* tech = dynamic_cast<const BuyableTechTreeUpgrade*>(order->Buyable().get());
    // The tank is compared by address: the order must belong to this very item.
    if (tech && tech->Tank().get() == &tank && order->State() == OrderState::Delivered) return true;
  }
  return std::ranges::any_of(tank.UpgradableTechTreeNodes(), [&](const TechTreeNode* node) {
    return !tank.TechTreeState().IsUpgraded(*node) && CanBuy(tank.GetBuyableTechTreeUpgrade(*node));
  });
}

}  // namespace

void StoreWarningsController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // Marking is cheap, so a purchase that changes several of these values at once still costs one
    // run of the checks.
    const auto later = [this] { _stale = true; };
    profile.SoftCurrencyChanged.Bind(this, later);
    profile.HardCurrencyChanged.Bind(this, later);
    profile.TechPointsChanged.Bind(this, later);
    profile.UpdateRemindersAction.Bind(this, later);
    profile.EquippedTankChanged.Bind(this, [this] {
      // Raised at once, so the rows drop the old tank's delivered marks now; the checks of the
      // next frame raise those of the new tank.
      EquippedTankChanged.Raise();
      _stale = true;
    });
    // An order without delivery time passes all its states and is gone in one frame.
    profile.Orders().StateChanged.Bind(this, [this](const OrderPtr& order) {
      const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(order->Buyable().get());
      const bool claimed = order->State() == OrderState::Claimed;
      // Reported here and not in the next frame, when the order may be gone. An order that is
      // delivered and claimed in a row thus turns its mark on and then off.
      if (order->State() == OrderState::Delivered) DeliveredUpgarde();
      if (claimed && upgrade && upgrade->Tank() == App::UserProfile().EquippedTank())
        UpgradeClaimed.Raise(upgrade->PartName());
      _stale = true;
    });
    _stale = true;
  });
  App::ClanHelpManager().ClanHelpChanged.Bind(this, &StoreWarningsController::CheckHelp);
  App::ClanHelpManager().ClanHelpsLoaded.Bind(this, &StoreWarningsController::CheckHelp);
  App::ClanHelpManager().ClanHelpSeenUpdated.Bind(this, &StoreWarningsController::CheckHelp);
}

void StoreWarningsController::OnFrame() {
  // The flag is cleared before the checks run, so a change made by a listener during them is kept
  // for the next frame.
  if (std::exchange(_stale, false)) UpdateReminders();
}

void StoreWarningsController::UpdateReminders() {
  if (App::UserProfile().Stats().Battles < 1) return;
  CheckUpgrades();
  CheckTanks();
  CheckTechs();
  DeliveredUpgarde();
}

void StoreWarningsController::CheckUpgrades() {
  const std::shared_ptr<TankItem> tank = App::UserProfile().EquippedTank();
  bool any = false;
  // Without a tank the span is empty: no part is reported, but `CantBuyAnyUpgrade` still goes out.
  for (const TankPartName part :
       tank ? std::span<const TankPartName>(kTankParts) : std::span<const TankPartName>()) {
    // A part at level 3 is asked about level 4. The store comes last, so it is not asked about
    // parts that cannot go higher or are still locked.
    const bool can = tank->PartsUpgrades().CanUpgrade(part, tank->PartsUpgrades()[part] + 1) &&
                     (part != TankPartName::AccessoryWeapon || tank->AccessoryWeaponUnlock()) &&
                     CanBuy(tank->GetBuyablePartUpgrade(part));
    any |= can;
    (can ? CanBuyUpgrade : CantBuyUpgrade).Raise(part);
  }
  if (!any) CantBuyAnyUpgrade.Raise();
}

void StoreWarningsController::CheckTanks() {
  // An item is created just to ask the store about it; testing ownership first spares that for
  // tanks the player has.
  const bool any = std::ranges::any_of(Catalogue::Current().tanks, [](const Def<TankData>& tank) {
    return !App::UserProfile().HasTank(tank) && CanBuy(tank->CreateItem());
  });
  (any ? CanBuyTank : CantBuyTank).Raise();
}

void StoreWarningsController::CheckTechs() {
  const auto tanks = App::UserProfile().Inventory().Items<TankItem>();
  const bool any = std::ranges::any_of(tanks, [](const auto& tank) { return HasTechToDo(*tank); });
  (any ? CanBuyTech : CantBuyTech).Raise();
}

void StoreWarningsController::DeliveredUpgarde() {
  const std::shared_ptr<TankItem>& equipped = App::UserProfile().EquippedTank();
  int upgrades = 0, tanks = 0, customs = 0, techs = 0;
  // The loop walks a copy of the orders, because a listener of `UpgradeDelivered` may change the
  // collection.
  for (const OrderPtr& order : auto(App::UserProfile().Orders().Items())) {
    if (order->State() != OrderState::Delivered) continue;
    for (const std::shared_ptr<IClaimable>& claimable : order->Buyable()->Claimables()) {
      // Each test adds 0 or 1 for one claimable, so an order that holds two tanks adds 2. Tanks
      // and customs count for the whole profile, techs and upgrades just for the equipped tank.
      tanks += dynamic_cast<const TankItem*>(claimable.get()) != nullptr;
      customs += dynamic_cast<const TankCustomsItem*>(claimable.get()) != nullptr;
      const auto* tech = dynamic_cast<const BuyableTechTreeUpgrade*>(claimable.get());
      techs += tech && tech->Tank() == equipped;
      const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(claimable.get());
      if (!upgrade || upgrade->Tank() != equipped) continue;
      ++upgrades;
      UpgradeDelivered.Raise(upgrade->PartName());
    }
  }
  UpgradesArrived.Raise(upgrades);
  TanksArrived.Raise(tanks);
  CustomsArrived.Raise(customs);
  TechsArrived.Raise(techs);
}

void StoreWarningsController::CheckHelp() {
  (App::ClanHelpManager().HasNewRequests() ? HasNewHelpRequests : NoNewHelpRequests).Raise();
}
