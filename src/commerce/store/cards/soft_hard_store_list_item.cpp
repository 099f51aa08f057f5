/*
 * Adapts the store card to packs of coins and gems. The base `Setup` fills the card and already
 * calls the `HasDiscount` and `Discount` overrides; this `Setup` then redoes the amount with the
 * promotion's bonus and adds the face colour, the coupon mark and the ribbon. The ribbon comes
 * last, because it reads the discount tag and may replace the face colour.
 */
#include "commerce/store/cards/soft_hard_store_list_item.h"

#include "app/catalogue.h"
#include "data/activity/activity.h"
#include "data/packs/coupon_data.h"
#include "data/store/iap_id.h"
#include "engine/world/component_class.h"
#include "ui/kit/rarity.h"
#include "ui/theme.h"

REGISTER_COMPONENT(SoftHardStoreListItem);

bool SoftHardStoreListItem::HasDiscount() const {
  // A coupon's copy is judged by its original's id and category.
  const PackItem& pack = ReferencePack();
  if (pack.Category() == PackCategory::SoftCurrency)
    return App::Activity().IsActiviteSoftPromotion(pack.UniqueId());
  return pack.Category() == PackCategory::HardCurrency &&
         App::Activity().IsActiviteHardPromotion(pack.UniqueId());
}

float SoftHardStoreListItem::Discount() const {
  // Turns a percentage into the added share: 200 gives 1, 150 gives 0.5. The type it asks for is
  // the one that `SetDiscountIcon` stored last.
  return (App::Activity().GetDoubleDiscount(doubleDisocuntType) - 100) / 100.0f;
}

void SoftHardStoreListItem::Setup(std::shared_ptr<PackItem> item,
                                  const LocalizationKey& headerKey) {
  StoreListItem::Setup(std::move(item), headerKey);
  const PackItem& pack = ReferencePack();
  const bool isSoft = pack.SoftCurrencyReward() > 0;
  // The base has shown the amount without a bonus; this second call adds it, and rewrites the
  // title too if the promotion is active.
  SetDiscountIcon(HasDiscount(), isSoft ? pack.SoftCurrencyReward() : pack.HardCurrencyReward(),
                  isSoft);
  _face->SetColor(ui::ColorOf(isSoft ? ui::Rarity::Legendary : ui::Rarity::Rare));
  SetCouponStatus();
  SetupRibbon(pack.StoreInfo());
}

// Only a card whose price a coupon has lowered is marked.
void SoftHardStoreListItem::SetCouponStatus() {
  const bool hasCashCoupon = IsCashCouponPack(_item->UniqueId());
  // `ReferencePack` returns `_item` itself unless the item is a discounted copy, so differing
  // addresses mean that a coupon applies.
  _couponMark->SetActive(&ReferencePack() != _item.get());
  _couponText->SetText(
      LocalizationKey(hasCashCoupon ? "store.cashCoupon" : "store.coupon").GetLocalized());
}

void SoftHardStoreListItem::SetupRibbon(const BuyableInfo& storeInfo) {
  // A pack without an `IapId` gets an empty name, which rules out every label below.
  const std::string product = storeInfo.IapId() ? storeInfo.IapId()->AssetName() : "";
  const bool isBest = product == "SoftPack06" || product == "HardPack06";
  const bool isPopular = product == "SoftPack03" || product == "HardPack03";
  if (_effectGo) _effectGo->SetActive(isBest);

  const auto show = [this](const LocalizationKey& key, ui::Rarity colour) {
    _ribbon->Show(key.GetLocalized(), ui::ColorOf(colour));
  };
  // The order sets the precedence: exclusivity wins even during a promotion, while the best and
  // popular labels give way to a discount or promotion. The last branch empties the ribbon, which
  // may still hold the text of the card's previous pack.
  if (!product.empty() && storeInfo.IsPrimeExclusive()) {
    _face->SetColor(ui::ColorOf(ui::Rarity::Epic));
    show("store.subscribersOnly", ui::Rarity::Epic);
  } else if ((isBest || isPopular) && !_discountTag->IsShown() && !HasDiscount()) {
    show(isBest ? "store.bestValue" : "store.mostPopular",
         isBest ? ui::Rarity::Mythic : ui::Rarity::Epic);
  } else {
    _ribbon->Show("");
  }
}
