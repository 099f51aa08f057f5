// Pack contents that grant the item of another definition. One without a definition grants nothing.
#pragma once

#include "data/item.h"
#include "data/overridable.h"
#include "data/store/claimable_factory_data.h"
#include "data/tanks/tank_item.h"

// Declared ahead to keep their headers out of this one; the source file includes them. The getters
// below reuse these names, so `::` marks the class wherever it is meant.
class ChestData;
class HcRewardCouponData;
class PackCouponData;
class TankTrailData;
class TokenData;

class TokenFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  using TokenPack = ItemPack;

  ClaimableList GetClaimables() const override;
  const Def<::TokenData>& TokenData() const { return _tokenData; }
  void SetTokenData(Def<::TokenData> value) { _tokenData.Override(std::move(value)); }
  // Passed on to the TokenPack, which is a single content however large the number is.
  int Amount() const { return _amount; }
  void SetAmount(int value) { _amount.Override(value); }

 private:
  OverridableUnlessEmpty<Def<::TokenData>> _tokenData;
  Overridable<int> _amount;
  FIELDS(_tokenData, _amount)
};

class TankFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  ClaimableList GetClaimables() const override;
  // Holds the description from which GetClaimables creates a tank at each call, instead of a Def
  // to one definition.
  const TankFactoryInfo& Info() const { return _info; }
  void SetInfo(TankFactoryInfo value) { _info.Override(std::move(value)); }

 private:
  Overridable<TankFactoryInfo> _info;
  FIELDS(_info)
};

class TrailFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  ClaimableList GetClaimables() const override;
  const Def<TankTrailData>& TrailData() const { return _trailData; }
  void SetTrailData(Def<TankTrailData> value) { _trailData.Override(std::move(value)); }

 private:
  OverridableUnlessEmpty<Def<TankTrailData>> _trailData;
  FIELDS(_trailData)
};

// Only names the chest: what is inside comes with the server's answer to the purchase.
class ChestFactoryData final : public ClaimableFactoryData, public ITitled, public IOverridable {
 public:
  // As the list is empty, FirstClaimable on the pack's item cannot find the chest. To learn which
  // chest a pack holds, look for this factory with FirstFactory and read ChestData().
  ClaimableList GetClaimables() const override { return {}; }
  // The title of the chest, or an empty text if none is set.
  std::string Title() const override;
  const Def<::ChestData>& ChestData() const { return _chestData; }
  void SetChestData(Def<::ChestData> value) { _chestData.Override(std::move(value)); }

 private:
  OverridableUnlessEmpty<Def<::ChestData>> _chestData;
  FIELDS(_chestData)
};

class HcRewardCouponFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  // Creates a new coupon at each call. Its expiry time is not set here; that is left to
  // SetExpireTime.
  ClaimableList GetClaimables() const override;
  const Def<::HcRewardCouponData>& HcRewardCouponData() const { return _rewardCouponData; }
  void SetHcRewardCouponData(Def<::HcRewardCouponData> value) {
    _rewardCouponData.Override(std::move(value));
  }

 private:
  OverridableUnlessEmpty<Def<::HcRewardCouponData>> _rewardCouponData;
  FIELDS(_rewardCouponData)
};

class PackCouponFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  // Grants the coupon, not the cheaper pack: that one appears when the coupon's Couponfy is
  // applied to an original pack.
  ClaimableList GetClaimables() const override;
  const Def<::PackCouponData>& PackCouponData() const { return _packCouponData; }
  void SetPackCouponData(Def<::PackCouponData> value) {
    _packCouponData.Override(std::move(value));
  }

 private:
  OverridableUnlessEmpty<Def<::PackCouponData>> _packCouponData;
  FIELDS(_packCouponData)
};
