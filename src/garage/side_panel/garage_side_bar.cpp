/*
 * Keeps the side bar in step with the player's profile. Wire sets up the presses, then OnCreated
 * subscribes Follow's handlers to the profile's change events and runs them once to fill the
 * panel. The handlers read the profile afresh instead of relying on what an event carries, so they
 * can run at any time and in any order. Show refreshes the VIP state and the mission mark again
 * each time the window appears. Presses lead on to the VIP page, the coupon windows, the weekly
 * ranking, the missions or the claim of a reward.
 */
#include "garage/side_panel/garage_side_bar.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/coupons/coupons_window.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/mission_entries.h"
#include "events/missions/missions_manager.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/rewards/claims/reward_coupon_claimer.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "profile/local_profile.h"
#include "social/profiles/profile_entries.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GarageSideBar);

namespace {

void OpenCoupons() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<CouponsWindow>());
}

void OpenWeeksRanking() {
  ui::Sounds().PlayPopUpOpen();
  App::ShowLeaderboard(LeaderboardTabs::Weekly);
}

}  // namespace

// The panel appears from the third battle on: 2 battles still hide it, 3 show it.
bool GarageSideBar::ShouldShowVipPanel() { return App::UserProfile().Stats().Battles > 2; }

void GarageSideBar::Wire(Wiring& w) {
  w.Click(_vipInfoPanel, &GarageSideBar::PressedVip);
  w.Click(_goToCouponsWindow, OpenCoupons);
  w.Click(_discountCouponButton, OpenCoupons);
  w.Click(_hcRewardCouponButton, &GarageSideBar::PressedRewardCoupon);
  w.Click(_tournamentMedalPanel, OpenWeeksRanking);
  w.Click(_dailyMissionContentButton, [] { App::ShowMissionsScreen(); });
  w.StartsHidden(_hcRewardAnim);
}

void GarageSideBar::OnCreated() {
  Window::OnCreated();
  UnlockCamera::CloseMeanwhile(*this);
  // Without a running app there is no profile to follow, so nothing is subscribed or filled in.
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) { Follow(profile); });
  // The player may have collected a mission in the window that has just closed.
  if (GameScreen::ScreenManager* screens = App::ScreenManager())
    screens->HideScreenEvent.Bind(this, [this] { OnDailyMissionUpdated(); });
}

void GarageSideBar::Follow(User::LocalProfile& profile) {
  profile.HcRewardCouponChanged.Bind(this, &GarageSideBar::OnSomeCouponChanged);
  profile.DiscountCouponChanged.Bind(this, &GarageSideBar::OnSomeCouponChanged);
  profile.VipLevelChanged.Bind(this, &GarageSideBar::OnVipLevelChanged);
  // The slider depends on the points as well as on the level, so both events lead to the same
  // handler.
  profile.VipPointsChanged.Bind(this, [this] { OnVipLevelChanged(); });
  profile.VipEndingDateChanged.Bind(this, &GarageSideBar::OnVipEndingDateChanged);
  profile.MedalsChanged.Bind(this, &GarageSideBar::ShowMedal);
  // The missions button is optional, so it is tested before use, unlike the Ref fields around it.
  if (_dailyMissionContentButton)
    _dailyMissionContentButton->SetActive(App::MissionsManager().DailyMissionEnabled());
  // The events report only later changes, so each handler runs once here to show the present
  // state.
  OnSomeCouponChanged();
  OnVipLevelChanged();
  OnVipEndingDateChanged();
  ShowMedal();
}

void GarageSideBar::Show() {
  Window::Show();
  if (!App::IsValid()) return;
  OnVipEndingDateChanged();
  OnDailyMissionUpdated();
}

// Lights the warning while at least one mission is uncollected. Runs on Show and whenever a screen
// is hidden.
void GarageSideBar::OnDailyMissionUpdated() {
  if (_newMissionWarning)
    _newMissionWarning->SetActive(!App::MissionsManager().CollectedEveryMission());
}

// Serves both coupons, whichever of them changed. Texts and countdowns are touched only for a
// coupon that exists, because they read from it; the button of a missing one is hidden.
void GarageSideBar::OnSomeCouponChanged() {
  const auto& discount = App::UserProfile().DiscountCoupon();
  const auto& gems = App::UserProfile().HcRewardCoupon();
  _discountCouponButton->SetActive(discount != nullptr);
  _hcRewardCouponButton->SetActive(gems != nullptr);
  if (discount) {
    _couponDiscountBenefit->SetText(ShortBenefitOf(*discount));
    _couponDiscountTimeLeft->CountTo(discount->ExpireTime());
  }
  if (gems) {
    _couponHcRewardBenefit->SetText(ShortBenefitOf(*gems));
    _couponHcRewardTimeLeft->CountTo(gems->ExpireTime());
  }
}

void GarageSideBar::OnVipLevelChanged() {
  // Negative points count as 0, so the level is never looked up below zero.
  const int points = std::max(App::UserProfile().VipPoints(), 0);
  const Def<VipLevelData> level = App::VipLevels().GetByVipPoints(points);
  const Def<VipLevelData> next = level ? App::VipLevels().GetNext(level) : nullptr;
  // A level with a successor shows the progress, the last level shows the maxed-out view, and no
  // level at all shows neither.
  _vipProgress->SetActive(static_cast<bool>(next));
  _maxedOutUI->SetActive(level && !next);
  // A next level is only looked up from a current one, so past this line both are set and can be
  // read.
  if (!next) return;
  _currentVipLevel->SetText(level->Title());
  _nextVipLevel->SetText(next->Title());
  // The slider shows the share of the way between two levels. With levels at 100 and 300 points
  // and a player at 150, the span is 200 and the fill 50 / 200 = 0.25. The minimum of 1 prevents a
  // division by zero when two levels need the same points.
  const int span = std::max(next->VipPointsNeeded() - level->VipPointsNeeded(), 1);
  _vipLevelSlider->SetFillAmount(static_cast<float>(points - level->VipPointsNeeded()) /
                                 static_cast<float>(span));
}

void GarageSideBar::OnVipEndingDateChanged() {
  const bool hasVip = App::UserProfile().HasVip();
  const Color grey = Color::Rgb(0x70777F);
  _vipIcon->SetColor(hasVip ? Color::White() : grey);
  // Without VIP the slider keeps its fill and only loses its gold.
  _vipLevelSlider->SetColor(hasVip ? ui::Theme::kGold : grey);
  _vipInfoPanel->SetActive(ShouldShowVipPanel());
  // The shortcut to the coupons needs the panel as well: after 3 battles a player without VIP sees
  // both, and a member only the panel.
  _goToCouponsWindow->SetActive(!hasVip && ShouldShowVipPanel());
}

void GarageSideBar::ShowMedal() {
  const auto& medals = App::UserProfile().Medals();
  // Only the first medal that the league resets is shown, even if the player holds several.
  const auto medal = std::ranges::find_if(medals, &MedalData::ResetByLeague);
  _tournamentMedalPanel->SetActive(medal != medals.end());
  if (medal == medals.end()) return;
  _tournamentMedal->SetSprite((*medal)->Sprite());
  _medalName->SetText((*medal)->Title());
  _timeLeftTournament->CountTo(App::UserProfile().NextLeagueReset());
}

void GarageSideBar::PressedVip() {
  App::ScreenManager()->ShowScreen(Screens::VipLevelInfoScreen);
  const User::LocalProfile& profile = App::UserProfile();
  // The flag is exchanged only if a coupon exists, because && stops earlier otherwise. A visit
  // without coupons therefore doesn't use up the one time that this object shows the list.
  if ((profile.HcRewardCoupon() || profile.DiscountCoupon()) && !std::exchange(_viewdCoupons, true))
    App::ScreenManager()->AppendWindow(ui::Get<CouponsListWindow>());
}

void GarageSideBar::PressedRewardCoupon() {
  // Leaves before the sound and the claim, so the coupon stays uncollected.
  if (!App::UserProfile().HasVip()) return OpenCoupons();
  ui::Sounds().PlayRewardSound();
  App::Get<RewardCouponClaimer>().ClaimHcRewardCoupon(_hcRewardAnim);
}
