/*
 * Fills one window for three kinds of coupon and runs the action that fits the kind. A Setup
 * method passes the common parts to ShowCoupon and stores in `use` what the button will do.
 * UseDiscounts asks MayUse, closes the window and runs the stored action once. Meanwhile profile
 * events refresh the button's caption or close the window when its coupon is gone.
 */
#include "commerce/coupons/use_member_discounts.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/packs/coupon_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "garage/rewards/claims/reward_coupon_claimer.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UseMemberDiscounts);

namespace {

void ShowPacksOfGems() {
  ui::Sounds().PlayOpenStore();
  ui::Get<StoreWindow>()->ShowHard();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void CollectRewardCoupon() {
  App::Get<RewardCouponClaimer>().ClaimHcRewardCoupon();
  ui::Sounds().PlayRewardSound();
}

// A waiting coupon has no end yet. The empty result makes ShowCoupon show the full duration
// instead of a countdown.
std::optional<DateTime> EndIfActive(const CouponItem& coupon, bool active) {
  return active ? std::optional(coupon.ExpireTime()) : std::nullopt;
}

}  // namespace

void UseMemberDiscounts::Wire(Wiring& w) { w.Click(_useButton, &UseMemberDiscounts::UseDiscounts); }

void UseMemberDiscounts::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipEndingDateChanged.Bind(this, [this] { Buttonstate(); });
    profile.HcRewardCouponChanged.Bind(this, &UseMemberDiscounts::CloseIfGone);
    profile.DiscountCouponChanged.Bind(this, &UseMemberDiscounts::CloseIfGone);
  });
}

void UseMemberDiscounts::Show() {
  Window::Show();
  Buttonstate();
}

void UseMemberDiscounts::SetupHc(const HcRewardCouponItem& item, bool active) {
  const int gems = item.Data()->HcReward();
  ShowCoupon(Kind::HcReward, Format("{0:N0}", gems), EndIfActive(item, active), item.Duration());
  _titleText->SetText(_normalTitleKey.GetLocalized());
  _note1->SetText(_hcKey.GetLocalized(gems));
  use = CollectRewardCoupon;
}

void UseMemberDiscounts::SetupDiscount(const DiscountCouponItem& item, bool active) {
  ShowCoupon(Kind::Discount, item.Data()->Title(), EndIfActive(item, active), item.Duration());
  _titleText->SetText(_couponTitleKey.GetLocalized());
  _note1->SetText(_discounKey.GetLocalized(item.Data()->Discount()));
  use = ShowPacksOfGems;
}

void UseMemberDiscounts::SetupCashCoupon(const PackCouponItem& item,
                                         const HandlerResponses::UserInventoryItem& inventoryItem) {
  // The end comes from the inventory entry, not from the item, which gives only the duration.
  ShowCoupon(Kind::Cash, item.Discount(), inventoryItem.expiresAt, item.Duration());
  _titleText->SetText(_cashCouponTitleKey.GetLocalized());
  _note1->SetText(_cashCouponKey.GetLocalized(item.Data()->MinDiscount(), item.Discount()));
  // The id is captured by value, so the action does not need the inventory entry to live until the
  // click. It is set in the profile before the store opens.
  use = [id = inventoryItem.id] {
    App::UserProfile().SetDiscountCashCouponId(id);
    ShowPacksOfGems();
  };
}

void UseMemberDiscounts::ShowCoupon(Kind kind, std::string value, std::optional<DateTime> end,
                                    TimeSpan duration) {
  // Must be set before Buttonstate below, which picks the caption by the kind through MayUse.
  _kind = kind;
  _value->SetText(std::move(value));
  _picture->SetSprite(
      Asset<Sprite>(kind == Kind::HcReward ? "sprites/packs/gems2" : "sprites/packs/coupon"));
  _vipTipsContent->SetActive(kind != Kind::Cash);
  if (end)
    _timer->CountTo(*end, {.ended = [this] { App::ScreenManager()->Close(this); }});
  else
    _timer->Show(duration);
  Buttonstate();
}

// Both the caption and the click ask this, so the button does what it says.
bool UseMemberDiscounts::MayUse() const {
  return _kind == Kind::Cash || App::UserProfile().HasVip();
}

void UseMemberDiscounts::Buttonstate() {
  _buttonText->SetText((MayUse() ? _useKey : _notVipKey).GetLocalized());
}

void UseMemberDiscounts::CloseIfGone() {
  const User::LocalProfile& player = App::UserProfile();
  // A cash coupon matches neither test, so these events never close its window.
  const bool gone = (_kind == Kind::HcReward && !player.HcRewardCoupon()) ||
                    (_kind == Kind::Discount && !player.DiscountCoupon());
  if (gone && ActiveInHierarchy()) App::ScreenManager()->Close(this);
}

void UseMemberDiscounts::UseDiscounts() {
  // For a player who may not use the coupon, `use` is left in place, so the button still works
  // once he has VIP.
  if (!MayUse()) {
    ui::Sounds().PlayOpenStore();
    return App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  }
  App::ScreenManager()->Close(this);
  // Emptying `use` before the call makes a second click do nothing, and the action runs from a
  // local copy.
  if (const auto action = std::exchange(use, nullptr)) action();
}
