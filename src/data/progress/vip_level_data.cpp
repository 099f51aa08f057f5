/*
 * Reads the coupon out of a VIP level's reward pack, checks the authored numbers and finds levels
 * in a sorted list. Sort puts the levels in the order on which Beside, and through it the next and
 * the previous level, depends. The lookups give an empty handle where no level fits.
 */
#include "data/progress/vip_level_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/content_check.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"

REGISTER_DEFINITION(VipLevelData);

VipLevelData::CouponBenefit VipLevelData::GetCouponBenefit() const {
  const auto pack = Catalogue::Current().packs.Get(PackReward());
  if (!pack) return {};
  if (const auto factory = pack->FirstFactory<PackCouponFactoryData>();
      factory && factory->PackCouponData()) {
    return {CouponReward::IapDiscount, factory->PackCouponData()->Discount()};
  }
  if (const auto factory = pack->FirstFactory<HcRewardCouponFactoryData>();
      factory && factory->HcRewardCouponData()) {
    return {CouponReward::HardCurrencyReward,
            std::to_string(factory->HcRewardCouponData()->HcReward())};
  }
  return {};
}

void VipLevelData::Check(ContentCheck& check) const {
  check.AtLeast("_vipPointsNeeded", VipPointsNeeded(), 0);
  check.Above("_upgradeSpeedMultiplier", UpgradeSpeedMultiplier(), 0);
  check.Above("_chestSpeedMultiplier", ChestSpeedMultiplier(), 0);
  check.Within("_purchaseVipDiscount", PurchaseVipDiscount(), 0, 1);
}

void VipLevelDataCollection::Sort() {
  // Empty handles go first, because the projection below dereferences each element. The sort is
  // stable, so levels with equal points keep their order.
  std::erase(*this, nullptr);
  std::ranges::stable_sort(*this, {}, [](const auto& level) { return level->VipPointsNeeded(); });
}

Def<VipLevelData> VipLevelDataCollection::GetByVipPoints(int points) const {
  Def<VipLevelData> reached;
  // Goes through the whole list, since an override may have put the points out of order; the last
  // match by position wins. With 0, 100 and 300 needed, 150 points give the second level.
  for (const auto& level : *this) {
    if (level->VipPointsNeeded() <= points) reached = level;
  }
  return reached;
}

Def<VipLevelData> VipLevelDataCollection::Beside(const Def<VipLevelData>& level, int step) const {
  // For a level that is not in the list, `at` equals Count(), so it has no neighbour.
  const auto at = std::ranges::find(*this, level) - begin();
  return at < Count() && at + step >= 0 && at + step < Count() ? (*this)[at + step] : nullptr;
}
