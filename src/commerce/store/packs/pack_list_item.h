#pragma once

#include "commerce/store/cards/store_list_item.h"
#include "ui/kit/marks.h"

// The card of an offer pack. Its time starts when this device first shows it.
class PackListItem final : public StoreListItem {
 public:
  void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {}) override;
  // Buys without a question.
  void Buy() override;

  // Each with the pack's id.
  Event<UniqueId> EventPackExpired, EventPackBought;

 private:
  void ShowTank();
  void StartExpiry();

  Ref<Text> _tankTitle, _tankPower;
  Ref<Image> _rankImage;
  Ref<ui::TimerChip> _expirationTime;
  Ref<ui::DiscountRibbon> _offRibbon;
  FIELDS_AND(StoreListItem, _tankTitle, _tankPower, _rankImage, _expirationTime, _offRibbon)
};

// The card of a bundle of VIP days and gems.
class BundleListItem final : public StoreListItem {
 public:
  void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {}) override;
};
