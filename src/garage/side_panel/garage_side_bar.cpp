#include "garage/side_panel/garage_side_bar.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/mission_entries.h"
#include "events/missions/missions_manager.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GarageSideBar);

bool GarageSideBar::ShouldShowVipPanel() { return App::UserProfile().Stats().Battles > 2; }

Def<MedalData> GarageSideBar::LeagueMedal() {
  const auto& medals = App::UserProfile().Medals();
  const auto medal = std::ranges::find_if(medals, &MedalData::ResetByLeague);
  return medal == medals.end() ? nullptr : *medal;
}

void GarageSideBar::Wire(Wiring& w) {
  w.Click(_vipInfoPanel, &GarageSideBar::PressedVip);
  w.Click(_hcRewardCouponButton, &GarageSideBar::PressedRewardCoupon);
  w.Click(_dailyMissionContentButton, [] { App::ShowMissionsScreen(); });
  w.StartsHidden(_hcRewardAnim);
}

void GarageSideBar::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) { Follow(profile); });
  // The player may have collected a mission in the window that has just closed.
  if (GameScreen::ScreenManager* screens = App::ScreenManager())
    screens->HideScreenEvent.Bind(this, [this] { OnDailyMissionUpdated(); });
}

void GarageSideBar::Follow(User::LocalProfile& profile) {
  profile.HcRewardCouponChanged.Bind(this, &GarageSideBar::OnSomeCouponChanged);
  profile.DiscountCouponChanged.Bind(this, &GarageSideBar::OnSomeCouponChanged);
  profile.VipLevelChanged.Bind(this, &GarageSideBar::OnVipLevelChanged);
  profile.VipPointsChanged.Bind(this, [this] { OnVipLevelChanged(); });
  profile.VipEndingDateChanged.Bind(this, &GarageSideBar::OnVipEndingDateChanged);
  profile.MedalsChanged.Bind(this, &GarageSideBar::ShowMedal);
  _vipInfoPanel->SetActive(ShouldShowVipPanel());
  _dailyMissionContentButton->SetActive(MissionsManager::IsAvailable() &&
                                        App::MissionsManager().DailyMissionEnabled());
  OnSomeCouponChanged();
  OnVipLevelChanged();
  OnVipEndingDateChanged();
  ShowMedal();
}

void GarageSideBar::Show() {
  Window::Show();
  OnDailyMissionUpdated();
}

void GarageSideBar::OnDailyMissionUpdated() {
  _newMissionWarning->SetActive(!App::MissionsManager().CollectedEveryMission());
}

void GarageSideBar::OnSomeCouponChanged() {
  const auto& discount = App::UserProfile().DiscountCoupon();
  const auto& gems = App::UserProfile().HcRewardCoupon();
  _discountCouponButton->SetActive(discount != nullptr);
  _hcRewardCouponButton->SetActive(gems != nullptr);
  if (discount) {
    _couponDiscountBenefit->SetText(discount->Data()->Discount());
    ui::StartCountdown(_couponDiscountTimeLeft, discount->ExpireTime());
  }
  if (gems) {
    _couponHcRewardBenefit->SetText(std::to_string(gems->Data()->HcReward()));
    ui::StartCountdown(_couponHcRewardTimeLeft, gems->ExpireTime());
  }
}

void GarageSideBar::OnVipLevelChanged() {
  const int points = std::max(App::UserProfile().VipPoints(), 0);
  const Def<VipLevelData> level = App::VipLevels().GetByVipPoints(points);
  const Def<VipLevelData> next = level ? App::VipLevels().GetNext(level) : nullptr;
  _vipProgress->SetActive(static_cast<bool>(next));
  _maxedOutUI->SetActive(level && !next);
  if (!next) return;
  _currentVipLevel->SetText(level->Title());
  _nextVipLevel->SetText(next->Title());
  const int span = std::max(next->VipPointsNeeded() - level->VipPointsNeeded(), 1);
  _vipLevelSlider->SetFillAmount(static_cast<float>(points - level->VipPointsNeeded()) /
                                 static_cast<float>(span));
}

void GarageSideBar::OnVipEndingDateChanged() {
  const bool hasVip = App::UserProfile().HasVip();
  const Color grey = Color::Rgb(0x70777F);
  _vipIcon->SetColor(hasVip ? Color::White() : grey);
  _vipLevelSlider->SetColor(hasVip ? ui::Theme::kGold : grey);
  _goToCouponsWindow->SetActive(!hasVip);
}

void GarageSideBar::ShowMedal() {
  const Def<MedalData> medal = LeagueMedal();
  _tournamentMedalPanel->SetActive(static_cast<bool>(medal));
  if (!medal) return;
  _tournamentMedal->SetSprite(medal->Sprite());
  _medalName->SetText(medal->Title());
  ui::StartCountdown(_timeLeftTournament, App::UserProfile().NextLeagueReset());
}

void GarageSideBar::PressedVip() {
  App::ScreenManager()->ShowScreen(Screens::VipLevelInfoScreen);
  const User::LocalProfile& profile = App::UserProfile();
  if ((profile.HcRewardCoupon() || profile.DiscountCoupon()) && !std::exchange(_viewdCoupons, true))
    App::ScreenManager()->AppendWindow(ui::Get<CouponsListWindow>());
}

void GarageSideBar::PressedRewardCoupon() {
  if (App::UserProfile().HasVip() && App::UserProfile().HcRewardCoupon())
    _hcRewardAnim->Activate(3);
}
