/*
 * Fills the small VIP notices and leads from them to other screens. The notices for expiry, a new
 * level and expiring coupons read the profile when shown, and the coupon notice also follows
 * profile events, choosing its coupon again or closing when none is left. The notice of obtained
 * VIP gets its text from the pack handed to TakeAdvise. The popup of arriving points runs as a
 * timed routine that ends by closing itself. Buttons that open another screen close their notice
 * first.
 */
#include "commerce/vip/vip_notices.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/activity/activity.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/world/component_class.h"
#include "garage/home/garage_home.h"
#include "garage/inventory/inventory_entries.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/right_panel/garage_right_panel.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(VipExpireWindow);
REGISTER_COMPONENT(VipLevelUpWindow);
REGISTER_COMPONENT(VipRewardExpireWindow);
REGISTER_COMPONENT(VipPointAnimPopup);
REGISTER_COMPONENT(ObtainVIPWindow);

namespace {

void ReplaceByScreen(GameScreen::Window& notice, const ui::ScreenKey& screen) {
  App::ScreenManager()->Close(&notice);
  App::ScreenManager()->ShowScreen(screen);
}

std::string OwnVipLevelTitle() {
  const Def<VipLevelData> level = App::UserProfile().VipLevel();
  // A profile without a level gives an empty title, so the callers need no check of their own.
  return level ? level->Title() : "";
}

// Of two coupons that end together, the one for gems comes first.
const CouponItem* FirstCouponToExpire() {
  constexpr int kWarningDays = 3;
  const User::LocalProfile& profile = App::UserProfile();
  const CouponItem* first = nullptr;
  const auto consider = [&](const IExpirableCoupon* coupon) {
    if (!coupon || !coupon->ExpireTime().IsSet()) return;
    const TimeSpan left = coupon->ExpireTime() - App::ServerTime();
    // Coupons that have already ended are skipped, as are those with three days or more left. One
    // with 2 days and 23 hours left still counts.
    if (left <= TimeSpan::Zero() || left.Days() >= kWarningDays) return;
    // The strict comparison keeps the earlier candidate when two end at the same moment. The order
    // of the calls below therefore decides such ties.
    if (!first || coupon->ExpireTime() < first->ExpireTime())
      first = dynamic_cast<const CouponItem*>(coupon);
  };
  consider(profile.HcRewardCoupon().get());
  for (const auto& coupon : profile.PendingHcRewardCoupons()) consider(coupon.get());
  consider(profile.DiscountCoupon().get());
  for (const auto& coupon : profile.PendingDiscountCoupons()) consider(coupon.get());
  return first;
}

}  // namespace

void VipExpireWindow::Wire(Wiring& w) { w.Control("Renew", &VipExpireWindow::OnClick); }

void VipExpireWindow::Show() {
  Window::Show();
  const User::LocalProfile& profile = App::UserProfile();
  _freeTrialMark->SetActive(profile.HasVipFreeTrial());
  _levelText->SetText(OwnVipLevelTitle());

  const auto* record = profile.ExtendRecordData();
  // Without a renewal bonus in the activity an empty annex is used instead.
  const auto looks =
      Rewards::LooksOf(App::Activity().RenewSubscriptionBonus.value_or(LocalAnnex()));
  // The bonus is offered only until the record says that it was used for a renewal. A missing
  // record counts as not renewed.
  _renewal->SetActive(!looks.empty() && !(record && record->isRenewSubscription));
  // The loop runs over the tiles, not the rewards. With three tiles, two rewards fill the first
  // two and hide the third, while of five rewards the last two are not shown.
  for (size_t i = 0; i < _renewalRewards.size(); ++i) {
    _renewalRewards[i]->SetActive(i < looks.size());
    if (i < looks.size()) _renewalRewards[i]->Show(looks[i]);
  }
}

void VipExpireWindow::OnClick() { ReplaceByScreen(*this, Screens::PremiumScreen); }

void VipLevelUpWindow::Wire(Wiring& w) {
  w.Control("Later", &VipLevelUpWindow::Back);
  w.Control("Club", &VipLevelUpWindow::GoToVipClubScreen);
}

void VipLevelUpWindow::Show() {
  Window::Show();
  _levelText->SetText(OwnVipLevelTitle());
}

void VipLevelUpWindow::GoToVipClubScreen() { ReplaceByScreen(*this, Screens::VipLevelInfoScreen); }

void VipRewardExpireWindow::Wire(Wiring& w) {
  w.Control("Later", &VipRewardExpireWindow::Back);
  w.Click(_inventoryButton, &VipRewardExpireWindow::GoToWarehouse);
  w.Click(_activateButton, &VipRewardExpireWindow::GoToActiceVip);
}

void VipRewardExpireWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  // Each of these changes can alter which coupon ends first, so the handler chooses again instead
  // of updating the one on show.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    for (Event<>* changed : {&profile.VipEndingDateChanged, &profile.DiscountCouponChanged,
                             &profile.HcRewardCouponChanged, &profile.VipLevelChanged})
      changed->Bind(this, &VipRewardExpireWindow::Refresh);
    Refresh();
  });
}

bool VipRewardExpireWindow::FiltrateCoupon() {
  const CouponItem* coupon = FirstCouponToExpire();
  if (!coupon) return false;
  _couponTitle->SetText(BenefitTextOf(*coupon));
  _couponPicture->SetSprite(PictureOf(*coupon));
  // When the countdown ends, this coupon no longer qualifies, so Refresh moves on to the next one
  // or closes the window.
  _timeLeft->CountTo(coupon->ExpireTime(), {.ended = [this] { Refresh(); }});
  return true;
}

void VipRewardExpireWindow::Refresh() {
  if (!FiltrateCoupon() && App::ScreenManager()) App::ScreenManager()->Close(this);
}

void VipRewardExpireWindow::Show() {
  Window::Show();
  // Refresh may close the window here already, if no coupon is about to end.
  Refresh();
  const bool isMember = App::UserProfile().HasVip();
  _inventoryButton->SetActive(isMember);
  _activateButton->SetActive(!isMember);
}

// The inventory is opened on its coupon tab, which ReplaceByScreen cannot express, so the notice
// is closed by hand.
void VipRewardExpireWindow::GoToWarehouse() {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->Close(this);
  App::ShowInventoryScreen(InventoryTab::VipCoupons);
}

void VipRewardExpireWindow::GoToActiceVip() {
  ui::Sounds().PlayOpenStore();
  ReplaceByScreen(*this, Screens::PremiumScreen);
}

void VipPointAnimPopup::Show() {
  Window::Show();
  _arrival->SetActive(false);
  Start(OpenAnim());
}

Routine VipPointAnimPopup::OpenAnim() {
  constexpr float kArrivalSeconds = 1.2f;
  co_await Seconds(waitTime);
  _arrival->SetActive(true);
  co_await Seconds(kArrivalSeconds);
  isGoldPointAnimPopup ? StartPiggyBankAnim() : StartVipIconAnim();
  _arrival->SetActive(false);
  GameScreen::ScreenManager* screens = App::ScreenManager();
  if (screens) screens->Close(this);
  // Without a screen manager nothing has closed the popup yet, so it is dismissed directly.
  if (!screens || !screens->IsOnTop(this)) Dismiss();
}

void VipPointAnimPopup::StartVipIconAnim() {
  const auto panel = ui::Find<GarageLeftPanel>();
  // The panel may be absent or its icon hidden. The bump is then left out, and the routine still
  // goes on to close the popup.
  if (panel && panel->VipIcon().ActiveInHierarchy()) ui::Animate(panel->VipIcon().Object(), "bump");
}

void VipPointAnimPopup::StartPiggyBankAnim() {
  const auto panel = ui::Find<GarageRightPanel>();
  const RightBarButton* button = panel ? panel->ButtonOf(RightBarRow::PiggyBank) : nullptr;
  if (button && button->ActiveInHierarchy()) ui::Animate(button->Object(), "bump");
}

void ObtainVIPWindow::Wire(Wiring& w) { w.Control("Home", &ObtainVIPWindow::GotoMainSc); }

// Adds up the hours of all VIP items in the pack and skips the other items: 24 and 12 hours give
// 36. The window has no Show of its own to fill the text, so whoever opens it must call this.
void ObtainVIPWindow::TakeAdvise(const PackItemData& pack) {
  double hours = 0;
  for (const auto& factory : pack.ClaimablesFactories()) {
    if (const auto vip = factory.As<VipFactoryData>())
      hours += vip->VipChange().Duration().TotalHours();
  }
  _message->SetText(LocalizationKey("vip.obtained").GetLocalized(hours));
}

void ObtainVIPWindow::GotoMainSc() { ReplaceByScreen(*this, Screens::GarageHome); }
