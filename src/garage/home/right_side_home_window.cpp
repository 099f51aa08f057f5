#include "garage/home/right_side_home_window.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/coupons/coupons_list_window.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "data/rewards/ads_placement_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/customs/decorate_window.h"
#include "garage/side_panel/garage_side_bar.h"
#include "profile/local_profile.h"
#include "social/profiles/profile_entries.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RightSideHomeWindow);

namespace {

void OpenDecorations(CustomsKind kind) {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  ui::Get<DecorateWindow>()->SelectTab(kind);
}

void OpenCoupons() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<CouponsListWindow>());
}

void OpenWeeksRanking() {
  ui::Sounds().PlayPopUpOpen();
  App::ShowLeaderboard(LeaderboardTabs::Weekly);
}

// Shows a chip until its time has run out. An unset date hides it.
void ShowUntil(DateTime end, Button& chip, ui::TimerChip& time) {
  const bool lasts = end > App::ServerTime();
  chip.SetActive(lasts);
  if (lasts) time.CountTo(end, {.ended = [&chip] { chip.SetActive(false); }});
}

Def<Ads::PlacementData> HomeAdPlacement() { return AdsManager::PlacementNamed("HomeGold"); }

}  // namespace

void RightSideHomeWindow::Wire(Wiring& w) {
  w.Click(_patternExpiration, [] { OpenDecorations(CustomsKind::Parrern); });
  w.Click(_decalExpiration, [] { OpenDecorations(CustomsKind::Decals); });
  w.Click(_discountCoupon, OpenCoupons);
  w.Click(_gemCoupon, OpenCoupons);
  w.Click(_weekMedal, OpenWeeksRanking);
  w.Click(_watchAdsOnlyButton, &RightSideHomeWindow::WatchAds);
}

void RightSideHomeWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  UnlockCamera::CloseMeanwhile(*this);
  App::AdsManager().AvailabilityChanged.Bind(this, &RightSideHomeWindow::UpdateWatchAds);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    for (Event<>* changed :
         {&profile.PatternChanged, &profile.DecalChanged, &profile.EquippedTankChanged})
      changed->Bind(this, &RightSideHomeWindow::UpdateCustomsInfo);
    for (Event<>* changed : {&profile.DiscountCouponChanged, &profile.HcRewardCouponChanged})
      changed->Bind(this, &RightSideHomeWindow::UpdateCoupons);
    profile.MedalsChanged.Bind(this, &RightSideHomeWindow::UpdateMedal);
    UpdateCustomsInfo();
    UpdateCoupons();
    UpdateMedal();
  });
}

void RightSideHomeWindow::OnEnabled() {
  Window::OnEnabled();
  UpdateWatchAds();
}

void RightSideHomeWindow::UpdateWatchAds() {
  if (!App::IsValid()) return;
  const auto placement = HomeAdPlacement().As<AdsPlacementData>();
  _watchAdsOnlyButton->SetActive(App::AdsManager().CanShowVideo(placement));
  if (placement)
    _videoReward->SetText(fmt::format("+{}", placement->CurrencyReward().HardCurrency()));
}

void RightSideHomeWindow::WatchAds() {
  ui::Sounds().PlayPopUpOpen();
  App::AdsManager().ShowVideo(HomeAdPlacement());
}

void RightSideHomeWindow::UpdateCustomsInfo() {
  const auto show = [](const TankCustomsItem* worn, Image& picture, Button& chip,
                       ui::TimerChip& time) {
    ShowUntil(worn ? worn->ExpireTime() : DateTime(), chip, time);
    if (worn) picture.SetSprite(worn->Thumb());
  };
  const User::LocalProfile& player = App::UserProfile();
  show(player.EquippedPattern().get(), *_pattern, *_patternExpiration, *_patternExpirationText);
  show(player.EquippedDecal().get(), *_decal, *_decalExpiration, *_decalExpirationText);
}

void RightSideHomeWindow::UpdateCoupons() {
  const auto& discount = App::UserProfile().DiscountCoupon();
  const auto& gems = App::UserProfile().HcRewardCoupon();
  ShowUntil(discount ? discount->ExpireTime() : DateTime(), *_discountCoupon, *_discountCouponTime);
  ShowUntil(gems ? gems->ExpireTime() : DateTime(), *_gemCoupon, *_gemCouponTime);
  if (gems) _couponGems->SetText(fmt::format("+{}", gems->Data()->HcReward()));
}

void RightSideHomeWindow::UpdateMedal() {
  const Def<MedalData> medal = GarageSideBar::LeagueMedal();
  ShowUntil(medal ? App::UserProfile().NextLeagueReset() : DateTime(), *_weekMedal,
            *_weekMedalTime);
  if (medal) _medal->SetSprite(medal->Sprite());
}
