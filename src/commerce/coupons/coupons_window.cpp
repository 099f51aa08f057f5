/*
 * Shows the running coupon of two kinds, each with the coupons that wait behind it, and lets a
 * player with VIP use them. The window reads the profile afresh on each Setup and hands both
 * panels their coupon and queue. A panel keeps no coupon itself; it only raises Pressed, and the
 * window decides what a press does. Setup runs when the window is shown and after each of four
 * profile events.
 */
#include "commerce/coupons/coupons_window.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/store/window/store_window.h"
#include "data/packs/coupon_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/rewards/claims/reward_coupon_claimer.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CouponQueueListItem);
REGISTER_COMPONENT(RunningCouponPanel);
REGISTER_COMPONENT(CouponsWindow);

void RunningCouponPanel::Wire(Wiring& w) {
  w.Click(_button, [this] { Pressed.Raise(); });
}

void RunningCouponPanel::Setup(const std::shared_ptr<CouponItem>& coupon,
                               const ExpirableCouponQueue& waiting) {
  // A coupon without VIP still shows its text, timer and button, but with a faded picture and the
  // secondary button. The button stays because a press then leads to the membership.
  const bool usable = coupon && App::UserProfile().HasVip();
  _picture->SetColor(Color::White().WithAlpha(usable ? 1 : 0.4f));
  _benefit->SetText(coupon ? ShortBenefitOf(*coupon) : "");
  _description->SetText(coupon ? BenefitTextOf(*coupon)
                               : LocalizationKey("vip.coupons.noneRuns").GetLocalized());
  _time->SetActive(coupon != nullptr);
  if (coupon) _time->CountTo(coupon->ExpireTime());
  _button->SetActive(coupon != nullptr);
  _button->GetComponent<Image>()->SetSprite(usable ? "ui/buttons/primary" : "ui/buttons/secondary");

  size_t used = 0;
  for (const auto& held : waiting) {
    // Entries that are no CouponItem are passed over, so `used` counts the rows filled, not the
    // place in the queue.
    const auto* next = dynamic_cast<const CouponItem*>(held.get());
    if (!next) continue;
    // Rows are made only when the queue outgrows them. With 2 rows and 3 coupons, `used` reaches 2
    // and a third row is added; if 1 coupon is left later, the other two rows are hidden below and
    // kept for reuse.
    if (used == _queue.size()) _queue.push_back(&Instantiate(_queueItem, _queueContent.Get()));
    _queue[used]->SetActive(true);
    _queue[used++]->Setup(ShortBenefitOf(*next));
  }
  for (size_t i = used; i < _queue.size(); ++i) _queue[i]->SetActive(false);
  _queuePanel->SetActive(used > 0);
}

void CouponsWindow::Wire(Wiring& w) {
  w.On(_discountCoupon->Pressed, &CouponsWindow::PressedDiscountCoupon);
  w.On(_hcRewardCoupon->Pressed, &CouponsWindow::PressedRewardCoupon);
  w.Click(_storeButton, [] { ShowMembership(); });
  w.StartsHidden(_hcRewardAnim);
}

void CouponsWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    for (Event<>* changed : {&profile.VipEndingDateChanged, &profile.DiscountCouponChanged,
                             &profile.HcRewardCouponChanged, &profile.VipLevelChanged})
      changed->Bind(this, &CouponsWindow::Setup);
    // The events tell only of later changes, so the current state is drawn once here.
    Setup();
  });
}

void CouponsWindow::Show() {
  Window::Show();
  if (App::IsValid()) Setup();
}

void CouponsWindow::Setup() {
  const User::LocalProfile& player = App::UserProfile();
  _discountCoupon->Setup(player.DiscountCoupon(), player.PendingDiscountCoupons());
  _hcRewardCoupon->Setup(player.HcRewardCoupon(), player.PendingHcRewardCoupons());
  _storePanel->SetActive(!player.HasVip());
}

void CouponsWindow::ShowMembership() {
  ui::Sounds().PlayOpenStore();
  ui::Get<StoreWindow>()->ShowSubscriptions();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void CouponsWindow::PressedDiscountCoupon() {
  // The profile is asked again at the press. Without a coupon nothing happens, and the membership
  // is not offered either.
  if (!App::UserProfile().DiscountCoupon()) return;
  if (!App::UserProfile().HasVip()) return ShowMembership();
  ui::Sounds().PlayOpenStore();
  ui::Get<StoreWindow>()->ShowHard();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void CouponsWindow::PressedRewardCoupon() {
  if (!App::UserProfile().HcRewardCoupon()) return;
  if (!App::UserProfile().HasVip()) return ShowMembership();
  App::Get<RewardCouponClaimer>().ClaimHcRewardCoupon(_hcRewardAnim);
  ui::Sounds().PlayRewardSound();
}
