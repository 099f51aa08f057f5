/*
 * Finds the part upgrade that a card would help and opens the upgrade screen on it. Both searches
 * walk the troop in slot order through OnFirstTank and differ only in how they choose a part
 * within one tank. A search that finds nothing still returns a usable place, so its result can go
 * straight to ShowPart.
 */
#include "garage/inventory/use/part_cards.h"

#include "app/session.h"
#include "commerce/store/store.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace {

// The fallback is the turret of the first slot.
constexpr PartPlace kNoPlace{0, TankPartName::Turret};

bool CanUpgradeNow(TankItem& tank, TankPartName part) {
  const int level = tank.PartsUpgrades()[part];
  if (level >= tank.PartsUpgrades().GetMaxLevel(part)) return false;
  const auto upgrade = tank.GetBuyablePartUpgrade(part);
  if (!upgrade || !App::Store().CanBuy(*upgrade)) return false;
  Log::Debug("Inventory:部件可升级/购买");
  return true;
}

// The part of this tank that an order upgrades, while it is under way.
std::shared_ptr<BuyablePartUpgrade> RunningUpgrade(const OrderPtr& order, const TankItem& tank) {
  // The cast gives null for orders of other goods, which are skipped in this way.
  const auto upgrade = std::dynamic_pointer_cast<BuyablePartUpgrade>(order->Buyable());
  return upgrade && order->State() == OrderState::PendingDelivery &&
                 upgrade->Tank()->UniqueId() == tank.UniqueId()
             ? upgrade
             : nullptr;
}

// Asks `find` for each tank of the troop until one has an answer.
PartPlace OnFirstTank(auto find) {
  // Empty slots are passed over but still counted, because ShowPart uses the number as an index
  // into the troop.
  const auto& tanks = App::UserProfile().EquippedTanks();
  for (int slot = 0; slot < std::ssize(tanks); ++slot) {
    if (const auto part = tanks[slot] ? find(*tanks[slot]) : std::nullopt) return {slot, *part};
  }
  return kNoPlace;
}

}  // namespace

PartPlace PlaceForDiscount() {
  return OnFirstTank([](TankItem& tank) {
    std::optional<TankPartName> best;
    for (const TankPartName part : kTankParts) {
      // The strict comparison keeps the earlier part on a tie: with upgradable levels 3, 5 and 5,
      // the second part wins.
      if (CanUpgradeNow(tank, part) &&
          (!best || tank.PartsUpgrades()[part] > tank.PartsUpgrades()[*best]))
        best = part;
    }
    return best;
  });
}

PartPlace PlaceOfRunningUpgrade() {
  return OnFirstTank([](TankItem& tank) {
    std::optional<TankPartName> last;
    DateTime end;
    for (const OrderPtr& order : App::UserProfile().Orders()) {
      const auto upgrade = RunningUpgrade(order, tank);
      // The first match is taken whatever its time; later ones must end later. Ends of 10:00,
      // 14:00 and 12:00 leave the 14:00 upgrade. An order without a delivery time counts as the
      // default DateTime.
      if (!upgrade || (last && order->DeliverTime().value_or(DateTime()) <= end)) continue;
      last = upgrade->PartName();
      end = order->DeliverTime().value_or(DateTime());
    }
    return last;
  });
}

void ShowPart(PartPlace place) {
  User::LocalProfile& profile = App::UserProfile();
  // The switch comes first because everything below reads the equipped tank. It stays in effect
  // even if the upgrades can't be opened.
  profile.ChangeEquippedTankByIndex(place.slot);
  if (!profile.EquippedTank() || !CustomsStoreWindow::IsAvailable()) return;
  ui::Get<CustomsStoreWindow>()->Inter(profile.EquippedTank()->Data());
  ui::Get<UpgradeListWindow>()->UpgradeSelectedOnClickForInventory(place.part);
  ui::Sounds().PlayBottomBarButtons();
}
