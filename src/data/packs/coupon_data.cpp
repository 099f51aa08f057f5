/*
 * Creates coupon items and exchanges a pack for its discount pack by way of the coupon's map.
 * Couponfy searches the map by key, the original pack; IsCashCouponPack searches by value, the
 * discount pack, in the catalogue's cash coupons.
 */
#include "data/packs/coupon_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/definition_host.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"

REGISTER_DEFINITION(DiscountCouponData);
REGISTER_DEFINITION(PackCouponData);
REGISTER_DEFINITION(HcRewardCouponData);

std::shared_ptr<PackCouponItem> PackCouponData::CreateItem() {
  return std::make_shared<PackCouponItem>(this);
}

std::string PackCouponData::PriceOf(const Def<IapId>& product) const {
  // Falls back to the localized `_getIt` text both when there is no product and when the host has
  // no price for it.
  const auto price = product ? DefinitionHost::Current().ProductPrice(*product) : std::nullopt;
  return price ? *price : _getIt.GetLocalized();
}

std::shared_ptr<HcRewardCouponItem> HcRewardCouponData::CreateItem() {
  return std::make_shared<HcRewardCouponItem>(this);
}

std::shared_ptr<IBuyable> PackCouponItem::Couponfy(const IBuyable& original) const {
  const auto* pack = dynamic_cast<const PackItem*>(&original);
  if (!pack) return nullptr;
  const auto& map = Data()->CouponerizingMap();
  const auto entry = std::ranges::find(map, pack->UniqueId(), &PackCouponData::UUID::key);
  const auto cheaper = entry == map.end() ? nullptr : Catalogue::Current().packs.Get(entry->value);
  if (!cheaper) return nullptr;
  // shared_from_this throws std::bad_weak_ptr unless a shared_ptr owns the pack, so `original`
  // must not be a local object.
  return cheaper->CreateDiscountItem(
      std::static_pointer_cast<const PackItem>(pack->shared_from_this()));
}

bool IsCashCouponPack(UniqueId pack) {
  return std::ranges::any_of(Catalogue::Current().iapDiscountCashCoupons, [&](const auto& coupon) {
    return std::ranges::count(coupon->CouponerizingMap(), pack, &PackCouponData::UUID::value) > 0;
  });
}
