#pragma once

#include "metagame/records/user/inventory_item.h"
#include "ui/kit/marks.h"
#include "ui/window.h"

class DiscountCouponItem;
class HcRewardCouponItem;
class PackCouponItem;

// Shows one coupon and lets the player use it. A cash coupon is for everybody; with the other two
// kinds, a player who is no VIP is led to the membership.
class UseMemberDiscounts final : public GameScreen::Window {
 public:
  // `active` tells the running coupon from one that waits for its turn.
  void SetupHc(const HcRewardCouponItem& item, bool active);
  void SetupDiscount(const DiscountCouponItem& item, bool active);
  void SetupCashCoupon(const PackCouponItem& item,
                       const HandlerResponses::UserInventoryItem& inventoryItem);
  void UseDiscounts();

  void Show() override;

 private:
  enum class Kind { HcReward, Discount, Cash };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowCoupon(Kind kind, std::string value, std::optional<DateTime> end, TimeSpan duration);
  bool MayUse() const;
  void Buttonstate();
  void CloseIfGone();

  Kind _kind = Kind::Discount;
  std::function<void()> use;

  Ref<Text> _titleText, _note1, _buttonText, _value;
  Ref<Image> _picture;
  Ref<ui::TimerChip> _timer;
  Ref<SceneObject> _vipTipsContent;
  Ref<Button> _useButton;
  LocalizationKey _hcKey = "useCoupon.gemsText", _discounKey = "useCoupon.discountText",
                  _cashCouponKey = "useCoupon.cashText";
  LocalizationKey _useKey = "useCoupon.use", _notVipKey = "useCoupon.becomeVip";
  LocalizationKey _normalTitleKey = "useCoupon.gems", _couponTitleKey = "useCoupon.discount",
                  _cashCouponTitleKey = "useCoupon.cash";
  FIELDS_AND(GameScreen::Window, _titleText, _note1, _buttonText, _value, _picture, _timer,
             _vipTipsContent, _useButton, _hcKey, _discounKey, _cashCouponKey, _useKey, _notVipKey,
             _normalTitleKey, _couponTitleKey, _cashCouponTitleKey)
};
