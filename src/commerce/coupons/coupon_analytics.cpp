/*
 * Counts the cash coupons in the player's inventory by kind, and reports the counts that differ
 * from those kept in the settings since the last run. The count runs after a sync, through the
 * macro below. A separate lookup finds the coupon that leads to a given pack.
 */
#include "commerce/coupons/coupon_analytics.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "core/analytics/events/commerce/store.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "engine/fields/mapping.h"
#include "engine/storage/settings.h"
#include "platform/environment/app_environment.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"

REFRESH_AFTER_SYNC(CashCoupons, App::CashCouponAnalytics);

void App::CashCouponAnalytics() {
  using Counts = std::vector<CashCouponAnalyticsData>;
  Settings& settings = Service<Settings>();
  const std::string key = Env().PublicGUID() + "_CashCouponAnalytics";
  const Json stored = Json::Parse(settings.GetString(key, "[]")).value_or(Json());
  const Counts before = FromJson<Counts>(stored).value_or(Counts());

  Counts now;
  auto held = UserProfile().ConsumableInventory().ToDictionary();
  for (const auto& coupon : held[HandlerResponses::ConsumableType::CashCoupon]) {
    const auto kind = std::ranges::find(now, coupon.itemId, &CashCouponAnalyticsData::Element);
    if (kind == now.end())
      now.push_back({coupon.itemId, 1});
    else
      ++kind->Counter;
  }
  // Sends the new count and not the difference: with 2 stored and 3 held it sends 3. A kind
  // without a stored count is reported as well.
  for (const CashCouponAnalyticsData& kind : now) {
    const auto old = std::ranges::find(before, kind.Element, &CashCouponAnalyticsData::Element);
    if (old == before.end() || old->Counter != kind.Counter)
      Analytics::SendChangeCoupon(kind.Element.ToString(), kind.Counter);
  }
  // Replaces the whole list, so the next run compares with this one.
  settings.SetString(key, WriteJson(now).ToString());
}

// Searches the values of each coupon's map, which are the packs it leads to, and not the keys.
Def<PackCouponData> App::GetCashCouponData(const PackItem& pack) {
  for (const Def<PackCouponData>& coupon : IapDiscountCashCoupons()) {
    if (std::ranges::count(coupon->CouponerizingMap(), pack.UniqueId(),
                           &PackCouponData::UUID::value))
      return coupon;
  }
  return nullptr;
}
