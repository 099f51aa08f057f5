/*
 * Gathers what there is to tell about one tank's upgrades: orders that have arrived or are under
 * way, and whether a part or a tech node can be bought now. Without a tank or a profile id, the
 * news keeps its initial values.
 */
#include "garage/troop/upgrade_news.h"

#include "app/session.h"
#include "commerce/store/store.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "profile/local_profile.h"

UpgradeNews UpgradeNews::Of(const std::shared_ptr<TankItem>& tank) {
  UpgradeNews news;
  const User::LocalProfile& profile = App::UserProfile();
  if (!tank || profile.Id().IsEmpty()) return news;
  for (const OrderPtr& order : profile.Orders()) {
    for (const auto& claimable : order->Buyable()->Claimables()) {
      const auto* upgrade = dynamic_cast<const BuyableTankUpgrade*>(claimable.get());
      // Orders can hold other goods, which the cast sorts out, and the id keeps upgrades of the
      // player's other tanks apart.
      if (!upgrade || upgrade->Tank()->UniqueId() != tank->UniqueId()) continue;
      // The flags add up over the orders, so one delivered and one pending upgrade set both.
      news.arrived |= order->State() == OrderState::Delivered;
      news.running |= order->State() == OrderState::PendingDelivery;
    }
  }

  const Store& store = App::Store();
  const TankPartLevels& levels = tank->PartsUpgrades();
  using enum TankPartName;
  for (TankPartName part : {Turret, Muzzle, Chassis, Engine, Track, AccessoryWeapon}) {
    // One affordable part settles the answer, so the store is not asked again. A part at its
    // highest level is skipped before its next upgrade is requested.
    if (news.partAffordable || levels[part] >= levels.GetMaxLevel(part)) continue;
    if (part == AccessoryWeapon && !tank->AccessoryWeaponUnlock()) continue;
    news.partAffordable = static_cast<bool>(store.CanBuy(*tank->GetBuyablePartUpgrade(part)));
  }
  news.techAffordable =
      std::ranges::any_of(tank->UpgradableTechTreeNodes(), [&](const TechTreeNode* node) {
        return !tank->TechTreeState().IsUpgraded(*node) &&
               store.CanBuy(*tank->GetBuyableTechTreeUpgrade(*node));
      });
  return news;
}
