#pragma once

#include "data/changes.h"
#include "data/packs/buyable_pack_data.h"
#include "data/store/coupons.h"
#include "engine/math/color.h"

class ClaimableFactoryInjectableData;
class PackDiscountItem;
class PackDynamicItem;
class PackItem;
class TankItem;

enum class PackCategory {
  HardCurrency,
  SoftCurrency,
  Packages,
  Offers,
  Premium,
  Bundle,
  Subscription,
  SubscriptionFreeTrial,
  SubscriptionOffer,
  ChestPack,
  PiggyBank,
  Coupon,
  Ammo,
  ResetCD,
  Revenge,
  SmallRankOffers,
  ChristmasTreasureChest,
  NoviceWelfareHardPack,
  NoviceWelfareSoftPack,
  NoviceWelfareHardPackFree,
  NoviceWelfareSoftPackFree,
  WarAid,
  FullLevelTank,
  CheckInPack,
  TankOffer,
  OtherFullLevelTank,
  WinAndKill,
  PointCurrency,
  IntegralShop
};

enum class PackAnalyticsCategory { Other, EnergyPack, StarterPack };

// Whether the player may buy several packs with this id at a time.
bool CanBuyMultiple(UniqueId id);

// A pack of the store's own catalogue.
class PackItemData : public BuyablePackData {
 public:
  using Item = PackItem;
  using DiscountItem = PackDiscountItem;
  using PackCategory = ::PackCategory;
  using PackAnalyticsCategory = ::PackAnalyticsCategory;

  std::shared_ptr<BuyablePackItem> CreateItem() final;
  virtual std::shared_ptr<PackItem> CreatePackItem();
  // `original`, sold as this pack.
  virtual std::shared_ptr<PackDiscountItem> CreateDiscountItem(
      std::shared_ptr<const PackItem> original);

  PackCategory Category() const { return _category; }
  void SetCategory(PackCategory value) { _category = value; }
  PackAnalyticsCategory AnalyticsCategory() const { return _analyticsCategory; }
  const Asset<engine::Sprite>& Sprite() const { return _spritePath; }
  const Asset<engine::Sprite>& SecondarySprite() const { return _secondarySpritePath; }
  const Asset<engine::Sprite>& MainMenuFullLevelTankSprite() const {
    return _mainMenuFullLevelTankSprite;
  }
  int PercentageOff() const { return _percentageOff; }
  // Whether it is sold inside a battle.
  bool InGamePurchase() const { return _inGamePurchase; }
  bool IsSoldInNumbers() const { return _isSoldInNumbers; }

 private:
  PackCategory _category = PackCategory::HardCurrency;
  PackAnalyticsCategory _analyticsCategory = PackAnalyticsCategory::Other;
  Asset<engine::Sprite> _spritePath, _secondarySpritePath, _mainMenuFullLevelTankSprite;
  int _percentageOff = 0;
  bool _inGamePurchase = false, _isSoldInNumbers = false;
  FIELDS_AND(BuyablePackData, _category, _analyticsCategory, _spritePath, _secondarySpritePath,
             _mainMenuFullLevelTankSprite, _percentageOff, _inGamePurchase, _isSoldInNumbers)
};

class PackItem : public BuyablePackItem {
 public:
  explicit PackItem(const Def<PackItemData>& data) : BuyablePackItem(data) {}

  Def<PackItemData> Data() const { return DataAs<PackItemData>(); }
  Asset<engine::Sprite> Sprite() const { return Data()->Sprite(); }
  Asset<engine::Sprite> SecondarySprite() const { return Data()->SecondarySprite(); }
  PackCategory Category() const { return Data()->Category(); }
  bool InGamePurchase() const { return Data()->InGamePurchase(); }
  PackAnalyticsCategory AnalyticsCategory() const { return Data()->AnalyticsCategory(); }
  Color ButtonBgColor() const { return {61 / 255.0f, 66 / 255.0f, 90 / 255.0f, 1}; }
  Asset<engine::Sprite> OfferButtonIcon() const;

  // If the pack has several contents of the same kind, only the first counts.
  int HardCurrencyReward() const;
  int SoftCurrencyReward() const;
  // If the pack has no shreds of its own, this is the number of the original pack. Timed shreds
  // count only while their shop is open.
  int TankShredCurrencyReward() const;
  int VipPointsReward() const;
  int VipDays() const;
  int TechPointsReward() const;
  std::shared_ptr<TankItem> FirstTankReward() const;
};

// The contents of the original pack, at the price and with the VIP points of the discount pack.
class PackDiscountItem final : public PackItem, public ICouponifiable {
 public:
  PackDiscountItem(const Def<PackItemData>& data, std::shared_ptr<const PackItem> original);

  const std::shared_ptr<const PackItem>& OriginalPackItem() const { return _original; }
  std::string Title() const override { return _original->Data()->Title(); }

  bool Couponified() const override { return _couponified; }
  void SetCouponified(bool couponified) { _couponified = couponified; }
  ::UniqueId CashCouponId() const override { return _cashCouponId; }
  void SetCashCouponId(::UniqueId id) override { _cashCouponId = id; }

 private:
  std::shared_ptr<const PackItem> _original;
  bool _couponified;
  ::UniqueId _cashCouponId;
};

// A pack with contents that are only known at the moment of sale, as the piggy bank's.
class PackDynamicItemData final : public PackItemData {
 public:
  using DynamicItem = PackDynamicItem;

  // Takes one change for each dynamic factory. They stay in the factories until the next sale.
  std::shared_ptr<PackDynamicItem> CreateDynamicItem(const ProfileChanges& changes);
  // These, and `CreateItem`, raise a not-supported error.
  std::shared_ptr<PackItem> CreatePackItem() override;
  std::shared_ptr<PackDiscountItem> CreateDiscountItem(
      std::shared_ptr<const PackItem> original) override;

  const std::vector<Def<ClaimableFactoryInjectableData>>& DynamicClaimablesFactories() const {
    return _dynamicClaimablesFactories;
  }

 private:
  std::vector<Def<ClaimableFactoryInjectableData>> _dynamicClaimablesFactories;
  FIELDS_AND(PackItemData, _dynamicClaimablesFactories)
};

class PackDynamicItem final : public PackItem, public IAckable {
 public:
  explicit PackDynamicItem(const Def<PackDynamicItemData>& data);

  Def<PackDynamicItemData> Data() const { return DataAs<PackDynamicItemData>(); }
  bool Acked() const override { return _acked; }
  void SetAcked(bool acked) override { _acked = acked; }

 private:
  bool _acked = false;
};
