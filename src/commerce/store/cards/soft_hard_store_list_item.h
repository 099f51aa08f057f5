#pragma once

#include "commerce/store/cards/store_list_item.h"
#include "ui/kit/marks.h"

// The card of a pack of coins or gems.
class SoftHardStoreListItem final : public StoreListItem {
 public:
  void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {}) override;
  // For a coupon's cheaper copy, which also shows the full price.
  void SetupDiscounts(std::shared_ptr<PackDiscountItem> item) { Setup(std::move(item)); }

 private:
  bool HasDiscount() const override;
  float Discount() const override;
  void SetupRibbon(const BuyableInfo& storeInfo);
  void SetCouponStatus();

  Ref<ui::DiscountRibbon> _ribbon;
  Ref<SceneObject> _couponMark;
  Ref<Text> _couponText;
  FIELDS_AND(StoreListItem, _ribbon, _couponMark, _couponText)
};
