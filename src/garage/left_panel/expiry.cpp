/*
 * Compares end times in the player's profile with the server's clock, to find what the left panel
 * should remind the player of. One check writes expired gear and tokens into the profile's expired
 * inventory, while the other two only read the profile and return their answer. Coupons also pass
 * a gate of their own, which keeps one that was already reported from being returned again while
 * it is closed.
 */
#include "garage/left_panel/expiry.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "data/customs/timed_gear.h"
#include "data/packs/coupon_data.h"
#include "data/tokens/token_kinds.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace Expiry {
namespace {

using HandlerResponses::ConsumableType;
using HandlerResponses::UserInventoryItem;

// Empty for anything but the gear of an activity.
Def<TimedGearData> ActivityGearOf(const UserInventoryItem& item) {
  return item.IsActivityItem() ? User::ConsumableInventory::GetGear(item) : nullptr;
}

}  // namespace

void CheckInventoryActivityItem(User::LocalProfile& profile) {
  const DateTime now = App::ServerTime();
  User::ExpiredInventory& expired = profile.Expiredinventory();
  for (const auto& [id, item] : profile.ConsumableInventory().All()) {
    if (const auto gear = ActivityGearOf(item); gear && item.expiresAt <= now)
      expired.AddInventoryItem(id, gear);
  }

  // All tokens share one end date. Without a date, or until it has passed, no token is noted.
  const auto tokensEnd = App::IntegralShopManager().TokenExpireDate();
  if (!tokensEnd || *tokensEnd >= now) return;
  for (const auto& token : profile.Inventory().Items<TankTokenData::Item>()) {
    // Only tokens whose data has a reset time expire with that date. The amount is noted along
    // with the token.
    if (!token->Data()->ResetTimestr().empty())
      expired.AddInventoryItem(token->UniqueId(), token->Data(),
                               profile.Inventory().GetAmount(*token));
  }
}

bool HasEndingActivityItem(const User::LocalProfile& profile) {
  return std::ranges::any_of(profile.ConsumableInventory().All(), [](const auto& entry) {
    const UserInventoryItem& item = entry.second;
    const double hours = (item.expiresAt - App::ServerTime()).TotalHours();
    return ActivityGearOf(item) && hours > 0 && hours < 24;
  });
}

std::vector<UserInventoryItem> CouponsToWarnOf(const User::LocalProfile& profile) {
  std::vector<UserInventoryItem> coupons =
      profile.ConsumableInventory().ToDictionary()[ConsumableType::CashCoupon];
  std::erase_if(coupons, [](const UserInventoryItem& item) {
    const auto coupon = App::IapDiscountCashCoupons().Get(item.itemId);
    // Without its catalogue entry a coupon has no warning period, so it is dropped.
    if (!coupon) return true;
    // Warnings begin at the midnight after the period starts. A coupon that ends on the 10th at
    // 15:00 with a period of 172800 seconds gives the 8th at 15:00, so it is first returned on the
    // 9th at 0:00.
    const DateTime warningStart = item.expiresAt.AddSeconds(-coupon->InventoryExpirationSecond());
    return App::ServerTime() < warningStart.Date().AddDays(1) ||
           !App::Gate(item.id.ToString()).IsOpen();
  });
  // Coupons that end at the same moment keep their order from the inventory.
  std::ranges::stable_sort(coupons, {}, &UserInventoryItem::expiresAt);
  return coupons;
}

}  // namespace Expiry
