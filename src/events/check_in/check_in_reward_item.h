/*
 * Declares the cell for one check-in day: the layout of `RewardItemBase` plus a day label, a tip,
 * a coupon amount and the marks for collected and available. `Setup` comes first; the coupon, day
 * and state setters then adjust the cell, and `Play` marks it as received.
 */
#pragma once

#include "garage/rewards/cells/reward_item_base.h"

class PackCouponData;

// One day of the seven-day check-in.
class CheckInRewardItem final : public RewardItemBase {
 public:
  // How long `Play` takes.
  static constexpr float kClaimSeconds = 0.7f;

  using RewardItemBase::Setup;
  // An override alone would hide the base overloads that the `Set...Info` methods call, hence the
  // using-declaration.
  void Setup(const RewardItemData& data) override;
  void SetChestInfo(const RewardItemData& data);
  void SetCashCouponsInfo(const PackCouponData& coupon);
  void SetDay(int day);
  void SetReceived(bool received) { _received->SetActive(received); }
  void SetAvailable(bool available) { _effectObj->SetActive(available); }
  // Stamps the day as collected.
  void Play();

 private:
  void SetCommonInfo(const RewardItemData& data) override;
  void SetFuelInfiniteInfo(const RewardItemData& data) override;
  void SetCustomsInfo(const RewardItemData& data) override;
  void SetAmmoInfo(const RewardItemData& data) override;
  static std::string TipOf(const RewardItemData& data);

  Ref<Text> _dayText, _tipText, _cashAmountText;
  Ref<SceneObject> _received, _stamp, _effectObj, _cashContent;
  FIELDS_AND(RewardItemBase, _dayText, _tipText, _cashAmountText, _received, _stamp, _effectObj,
             _cashContent)
};
