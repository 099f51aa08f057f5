/*
 * Answers the questions behind the collection's marks, from the settings and the player's orders.
 * A weapon mark counts as seen once `MarkWeaponSeen` has stored text under the key that
 * `HasNewWeapon` reads. For upgrades, one function picks the pending order to count down, and the
 * other tells whether that countdown matters.
 */
#include "garage/collection/collection_marks.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/storage/settings.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"

namespace {

// The key holds the weapon's version, so a new version brings the mark back without clearing old
// entries. `Item` keeps the card's mark apart from the tier's.
std::string WeaponKey(const TankData& tank, WeaponMark mark) {
  return fmt::format("{}_newAccessoryWeaponForGarage{}_{}_{}", App::Env().PublicGUID(),
                     mark == WeaponMark::Card ? "Item" : "",
                     tank.VersionAdditionForAccessoryWeapon(), tank.UniqueId());
}

}  // namespace

bool HasNewWeapon(const TankData& tank, WeaponMark mark) {
  return tank.HasNewRedPointForAccessoryWeapon() &&
         Service<Settings>().GetString(WeaponKey(tank, mark)).empty();
}

void MarkWeaponSeen(const TankData& tank, WeaponMark mark) {
  if (tank.HasNewRedPointForAccessoryWeapon())
    Service<Settings>().SetString(WeaponKey(tank, mark), tank.VersionAdditionForAccessoryWeapon());
}

OrderPtr NextUpgradeOf(const std::shared_ptr<TankItem>& tank) {
  OrderPtr next;
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    const auto* upgrade = dynamic_cast<const BuyableTankUpgrade*>(order->Buyable().get());
    if (!upgrade || upgrade->Tank()->UniqueId() != tank->UniqueId() ||
        order->State() != OrderState::PendingDelivery) {
      continue;
    }
    const Store& store = App::Store();
    // The strict comparison keeps the earlier order in the list when two have the same time. With
    // 40, 25 and 25 minutes left, the second is returned.
    if (!next || store.GetOrderRemainingTime(*order) < store.GetOrderRemainingTime(*next))
      next = order;
  }
  if (next) {
    const bool isPart = dynamic_cast<const BuyablePartUpgrade*>(next->Buyable().get()) != nullptr;
    Log::Debug("<color=#00ff00>tankItem_Title:{},pTankUpgrading:{},tTankUpgrading:{}</color>",
               tank->Title(), isPart ? 1 : 0, isPart ? 0 : 1);
  }
  return next;
}

bool CanFinishForFree(const StoreOrder& order) {
  const Store& store = App::Store();
  const auto* part = dynamic_cast<const BuyablePartUpgrade*>(order.Buyable().get());
  const bool isFreePart =
      part && App::UserProfileData().IsTankFreeUpgradePart(part->PartUpgrade().UniqueId());
  // A free part falls through to the checks below even if its claim cost is 0.
  if (!isFreePart && store.GetOrderClaimCost(order) == 0) return true;
  if (!order.Vip()) return false;
  // For a VIP order, a player without VIP gets true; one with VIP gets it only for a free part
  // whose VIP time has run out.
  return !App::UserProfile().HasVip() ||
         (isFreePart && store.GetOrderRemainingTimeVip(order) <= TimeSpan::Zero());
}
