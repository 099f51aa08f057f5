/*
 * Holds the benefits of a VIP level as values that can be overridden, and an ordered list of such
 * levels. A getter reads the overridable field, and its setter lays an override on it. Levels
 * compare by the points they need, which is also the key by which the collection sorts itself when
 * it is built from a list. Elements added later through the vector's own methods stay where they
 * were put until Sort is called again.
 */
#pragma once

#include "data/interfaces.h"
#include "data/overridable.h"
#include "metagame/records/game_data/progress.h"
#include "platform/localization/localization_key.h"

// A step of the VIP club, with the benefits that the rest of the game multiplies by.
class VipLevelData final : public DefinitionAsset, public ITitled, public IOverridable {
 public:
  enum class CouponReward { None, IapDiscount, HardCurrencyReward };

  // Without a coupon the type stays None and the text empty. Otherwise the type tells how to read
  // the text: as a discount, or as an amount of hard currency in decimal digits.
  struct CouponBenefit {
    CouponReward type = CouponReward::None;
    std::string text;
  };

  struct IUnlockable {
    virtual ~IUnlockable() = default;
    virtual Def<VipLevelData> UnlockedLevel() const = 0;
  };

  std::string Title() const override { return _title.GetLocalized(VipLevel()); }
  int VipLevel() const { return _vipLevel; }
  void SetVipLevel(int value) { _vipLevel.Override(value); }
  int VipPointsNeeded() const { return _vipPointsNeeded; }
  // For a level in a sorted collection, this changes which level GetByVipPoints finds, but not the
  // positions that GetNext and GetPrev go by.
  void SetVipPointsNeeded(int value) { _vipPointsNeeded.Override(value); }
  int EnergyDiscountPerBattle() const { return _energyDiscountPerBattle; }
  void SetEnergyDiscountPerBattle(int value) { _energyDiscountPerBattle.Override(value); }
  float BattleRewardMultiplier() const { return _battleRewardMultiplier; }
  void SetBattleRewardMultiplier(float value) { _battleRewardMultiplier.Override(value); }
  float UpgradeSpeedMultiplier() const { return _upgradeSpeedMultiplier; }
  void SetUpgradeSpeedMultiplier(float value) { _upgradeSpeedMultiplier.Override(value); }
  float ChestSpeedMultiplier() const { return _chestSpeedMultiplier; }
  void SetChestSpeedMultiplier(float value) { _chestSpeedMultiplier.Override(value); }
  float CustomBonusTime() const { return _customBonusTime; }
  void SetCustomBonusTime(float value) { _customBonusTime.Override(value); }
  float PassportRewardsMultiplier() const { return _passportRewardsMultiplier; }
  void SetPassportRewardsMultiplier(float value) { _passportRewardsMultiplier.Override(value); }
  float PurchaseVipDiscount() const { return _purchaseVipDiscount; }
  void SetPurchaseVipDiscount(float value) { _purchaseVipDiscount.Override(value); }
  UniqueId PackReward() const { return _packReward; }
  void SetPackReward(UniqueId value) { _packReward.Override(value); }
  const HandlerResponses::Metagame::VipChestDailyReward& DailyReward() const {
    return _dailyReward;
  }
  void SetDailyReward(HandlerResponses::Metagame::VipChestDailyReward value) {
    _dailyReward.Override(std::move(value));
  }

  // The coupon in the reward pack; a discount wins over hard currency.
  CouponBenefit GetCouponBenefit() const;

  // Levels that need the same points are equivalent without being the same level, hence the weak
  // ordering.
  std::weak_ordering operator<=>(const VipLevelData& other) const {
    return VipPointsNeeded() <=> other.VipPointsNeeded();
  }
  // The right-hand comparison turns from bool into 0 or 1. Against a level of 200 points, one of
  // 100 gives -1, one of 200 gives 0 and one of 300 gives 1.
  int CompareTo(const VipLevelData& other) const { return *this < other ? -1 : *this > other; }

  void Check(ContentCheck& check) const override;

 private:
  LocalizationKey _title;
  Overridable<int> _vipLevel, _vipPointsNeeded, _energyDiscountPerBattle;
  // The floats start at 1, which leaves a product unchanged when a level authors no value of its
  // own.
  Overridable<float> _battleRewardMultiplier = 1.0f, _upgradeSpeedMultiplier = 1.0f;
  Overridable<float> _chestSpeedMultiplier = 1.0f, _customBonusTime = 1.0f;
  Overridable<float> _passportRewardsMultiplier = 1.0f, _purchaseVipDiscount = 1.0f;
  OverridableUnlessEmpty<UniqueId> _packReward;
  CouponReward _couponReward = CouponReward::None;
  Overridable<HandlerResponses::Metagame::VipChestDailyReward> _dailyReward;
  FIELDS(_title, _vipLevel, _vipPointsNeeded, _energyDiscountPerBattle, _battleRewardMultiplier,
         _upgradeSpeedMultiplier, _chestSpeedMultiplier, _customBonusTime,
         _passportRewardsMultiplier, _purchaseVipDiscount, _packReward, _couponReward, _dailyReward)
};

// The levels by the points that they needed when it was sorted; overrides do not reorder it.
class VipLevelDataCollection : public std::vector<Def<VipLevelData>> {
 public:
  VipLevelDataCollection() = default;
  // Sorting also drops empty handles, so the collection may end up shorter than `levels`.
  explicit VipLevelDataCollection(std::vector<Def<VipLevelData>> levels)
      : vector(std::move(levels)) {
    Sort();
  }

  void Sort();
  // Signed, as the indexes in Beside are: compared with the unsigned size(), an index of -1 would
  // turn into a huge number.
  int Count() const { return static_cast<int>(size()); }

  // None when even the first level needs more.
  Def<VipLevelData> GetByVipPoints(int points) const;
  Def<VipLevelData> GetNext(const Def<VipLevelData>& level) const { return Beside(level, 1); }
  Def<VipLevelData> GetPrev(const Def<VipLevelData>& level) const { return Beside(level, -1); }

 private:
  Def<VipLevelData> Beside(const Def<VipLevelData>& level, int step) const;
};
