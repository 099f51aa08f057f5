// Coupons that expire: those that make a pack cheaper, and those that give hard currency.
#pragma once

#include "data/changes.h"
#include "data/item.h"
#include "data/overridable.h"
#include "data/store/coupons.h"
#include "platform/localization/localization_key.h"

class DiscountCouponItem;
class HcRewardCouponItem;
class IapId;
class PackCouponItem;

class DiscountCouponData : public IdentifiedDefinition, public ITitled, public IOverridable {
 public:
  using Item = DiscountCouponItem;

  std::string Title() const override { return _title.GetLocalized(); }
  // A finished text, not a number to calculate with: PackCouponData returns a store price or,
  // without one, a localized phrase.
  virtual std::string Discount() const = 0;
  virtual std::string MinDiscount() const = 0;
  // In hours, while the warning time below is in seconds: 2 here spans as long as 7200 there.
  int ExpirationHours() const { return _expirationHours; }
  void SetExpirationHours(int value) { _expirationHours.Override(value); }
  // How long before its end the garage warns.
  int InventoryExpirationSecond() const { return _inventoryExpirationSecond; }
  void SetInventoryExpirationSecond(int value) { _inventoryExpirationSecond.Override(value); }

 private:
  LocalizationKey _title;
  Overridable<int> _expirationHours, _inventoryExpirationSecond;
  FIELDS_AND(IdentifiedDefinition, _title, _expirationHours, _inventoryExpirationSecond)
};

class PackCouponData final : public DiscountCouponData, public IThumbnail {
 public:
  using Item = PackCouponItem;

  // A pack that the coupon is for, and the discount pack that is sold instead.
  struct UUID {
    ::UniqueId key, value;
    FIELDS(key, value)
  };

  std::shared_ptr<PackCouponItem> CreateItem();

  // The price of a product, as the platform's store writes it.
  std::string Discount() const override { return PriceOf(_iapId); }
  std::string MinDiscount() const override { return PriceOf(_minIapId); }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }
  // Searched from the front, so the first entry for a key wins: with 1 to 7 and then 1 to 8, pack
  // 1 is exchanged for 7.
  const std::vector<UUID>& CouponerizingMap() const { return _couponerizingMap; }
  void SetCouponerizingMap(std::optional<std::vector<UUID>> value) {
    _couponerizingMap.Override(std::move(value));
  }

 private:
  std::string PriceOf(const Def<IapId>& product) const;

  Def<IapId> _iapId, _minIapId;
  LocalizationKey _getIt;
  Asset<Sprite> _thumbnail;
  Overridable<std::vector<UUID>> _couponerizingMap;
  FIELDS_AND(DiscountCouponData, _iapId, _minIapId, _getIt, _thumbnail, _couponerizingMap)
};

class HcRewardCouponData final : public IdentifiedDefinition, public IOverridable {
 public:
  using Item = HcRewardCouponItem;

  std::shared_ptr<HcRewardCouponItem> CreateItem();
  int HcReward() const { return _hcReward; }
  void SetHcReward(int value) { _hcReward.Override(value); }
  // Declared again because this class does not derive from DiscountCouponData. In hours here too.
  int ExpirationHours() const { return _expirationHours; }
  void SetExpirationHours(int value) { _expirationHours.Override(value); }

 private:
  Overridable<int> _hcReward, _expirationHours;
  FIELDS_AND(IdentifiedDefinition, _hcReward, _expirationHours)
};

// A coupon is both the item and the thing granted. The definition gives its duration; the moment
// it ends is kept in the item itself.
class CouponItem : public DataItem, public IClaimable, public IExpirableCoupon {
 public:
  // The list holds this very coupon, not a copy. A shared_ptr must already own it, as after
  // CreateItem; the call would throw from a constructor or on a local object.
  ClaimableList Claimables() { return {shared_from_this()}; }
  DateTime ExpireTime() const override { return _expireTime; }
  // Has to be called by whoever starts the coupon: nothing in this class derives the end from
  // Duration(), and until then ExpireTime() returns a default DateTime.
  void SetExpireTime(DateTime time) override { _expireTime = time; }

 protected:
  using DataItem::DataItem;

 private:
  DateTime _expireTime;
};

class DiscountCouponItem : public CouponItem, public ICouponizer {
 public:
  Def<DiscountCouponData> Data() const { return DataAs<DiscountCouponData>(); }
  // Calculated from the definition at each call, so a changed ExpirationHours shows here at once,
  // while an ExpireTime already set stays as it is.
  TimeSpan Duration() const override { return TimeSpan::FromHours(Data()->ExpirationHours()); }

 protected:
  explicit DiscountCouponItem(Def<DiscountCouponData> data) : CouponItem(std::move(data)) {}
};

class PackCouponItem final : public DiscountCouponItem {
 public:
  explicit PackCouponItem(Def<PackCouponData> data) : DiscountCouponItem(std::move(data)) {}

  // Hides the base version rather than overriding it: through a DiscountCouponItem the same
  // definition comes back as the wider type.
  Def<PackCouponData> Data() const { return DataAs<PackCouponData>(); }
  std::string Discount() const { return Data()->Discount(); }
  // Returns null if `original` is not a PackItem, has no entry in the map, or its discount pack is
  // not in the catalogue. Callers have to check for that.
  std::shared_ptr<IBuyable> Couponfy(const IBuyable& original) const override;
};

class HcRewardCouponItem final : public CouponItem {
 public:
  explicit HcRewardCouponItem(Def<HcRewardCouponData> data) : CouponItem(std::move(data)) {}

  Def<HcRewardCouponData> Data() const { return DataAs<HcRewardCouponData>(); }
  TimeSpan Duration() const override { return TimeSpan::FromHours(Data()->ExpirationHours()); }
  // The reward goes in second place, after a zero: an HcReward of 50 gives CurrencyChange(0, 50).
  CurrencyChange Reward() const { return CurrencyChange(0, Data()->HcReward()); }
};

// Whether a cash coupon sells this discount pack.
bool IsCashCouponPack(UniqueId pack);

// How many cash coupons of one kind the player held when it was last reported.
struct CashCouponAnalyticsData {
  UniqueId Element;
  int Counter = 0;
  FIELDS(Element, Counter)
};
