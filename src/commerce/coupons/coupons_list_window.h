// The list of the coupons that VIP levels bring. See docs/vip.md.
#pragma once

#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "ui/window.h"

class CouponItem;
class DiscountCouponData;

// What a discount coupon does: "480 gems for $7.99 instead of $9.99".
std::string BenefitTextOf(const DiscountCouponData& coupon);
// The same for a coupon of either kind.
std::string BenefitTextOf(const CouponItem& coupon);
// The new price or the number of gems alone, for a place without room.
std::string ShortBenefitOf(const CouponItem& coupon);
// What the coupon that comes with this VIP level does; empty without one.
std::string CouponTextOf(const VipLevelData& level);
Asset<Sprite> PictureOf(const CouponItem& coupon);
// The running coupon if it ends within a day, or null. Free gems come before a discount.
std::shared_ptr<CouponItem> CouponOnItsLastDay();

// One coupon. Only the running coupon of each kind has a button; the others wait for their turn.
class CouponListItem final : public ui::Widget {
 public:
  void Setup(std::shared_ptr<CouponItem> coupon, bool running);
  // Opens the coupon for a member, and tells any other player that it is for members.
  void ButtonPress();
  bool IsForGems() const;

 private:
  void Wire(Wiring& w) override;
  // An unset date hides it.
  void ShowTime(DateTime end);

  std::shared_ptr<CouponItem> _coupon;
  Ref<Image> _picture;
  Ref<Text> _title, _benefit, _buttonText, _timeLeft;
  Ref<SceneObject> _time;
  Ref<Button> _button;
  FIELDS(_picture, _title, _benefit, _buttonText, _time, _timeLeft, _button)
};

// Lists the player's coupons below `content`: the running ones, and those that wait for their turn.
// The items are made from the original, and are used again. Returns the number of coupons.
size_t ListCoupons(std::vector<Ref<CouponListItem>>& items, const Ref<CouponListItem>& original,
                   SceneObject& content);

class CouponsListWindow final : public GameScreen::Window {
 public:
  // Whether there are coupons that the player has not looked at, or not yet today.
  static bool HasUnseenCoupons();
  // Notes that a new VIP level has brought coupons.
  static void MarkNewCoupons();

  void Show() override;
  // Builds the list anew.
  void UpdateDiscountCoupons();
  // Each acts like the button of the first coupon of its kind.
  void ReceiveOnclik();
  void UseOnclik();
  void OpenRulePopup();
  void CloseRulePopup();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  // Null without such a coupon.
  CouponListItem* FirstItem(bool forGems) const;

  std::vector<Ref<CouponListItem>> _items;
  Template<CouponListItem> _listItem;
  Ref<SceneObject> _content, _noCoupons, _couponInfo;
  Ref<Button> _becomeVipButton, _receiveButton, _useButton, _ruleButton, _closeRuleButton;
  Ref<Button> _dayButton;  // On the last day of a coupon.
  Ref<Text> _vipNumber;
  FIELDS_AND(GameScreen::Window, _listItem, _content, _noCoupons, _couponInfo, _becomeVipButton,
             _receiveButton, _useButton, _ruleButton, _closeRuleButton, _dayButton, _vipNumber)
};
