// What the buttons of the left panel do.
#include <algorithm>

#include "app/catalogue.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/vip/vip_level_info_window.h"
#include "core/analytics/events/progression.h"
#include "data/gear/ammo_data.h"
#include "data/progress/vip_level_data.h"
#include "data/rewards/ads_placement_data.h"
#include "engine/canvas/controls/button.h"
#include "events/check_in/check_in_popup.h"
#include "events/check_in/check_in_rewards_manager.h"
#include "events/missions/mission_entries.h"
#include "events/social_follow/follow_fackbook_popup.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/inventory/inventory_entries.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace {

// A video's button is disabled for this long after a tap, or until shortly after the video's end.
constexpr float kLongestVideoSeconds = 20, kSecondsAfterVideo = 1;

void Toast(const std::string& text) { App::GameEventsController().PlainTextPrompt(text); }

// A second tap that comes while the first one's popup is opening does nothing.
void AppendOnce(const AnyRef& window) {
  if (!App::ScreenManager()->IsOnTop(window)) App::ScreenManager()->AppendWindow(window);
}

}  // namespace

// The level is handed over together with the one after it, so the window can show both.
void GarageLeftPanel::PressedVip() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->ShowScreen(Screens::VipLevelInfoScreen);
  const Def<VipLevelData> level = App::UserProfile().VipLevel();
  ui::Get<VipLevelInfoWindow>()->ShowCurrentVipLevel(level, App::VipLevels().GetNext(level));
  // Opening this screen counts as today's look at the coupons. The gate is closed only if there
  // was an alert, so a visit without one does not use up the day for a coupon that arrives later.
  if (HasCouponAlert()) App::Gate("ViewedCoupons").CloseForToday();
}

void GarageLeftPanel::ShowCheckInRewards() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->ShowScreen(Screens::CheckInRewards);
}

void GarageLeftPanel::ShowDailyLoginPopUp() {
  App::Gate("CheckIn").CloseForToday();
  // The popup may already be waiting in the queue. It is taken out before it is appended, or the
  // player could meet it a second time after closing it.
  App::ScreenManager()->DequeueWindow(ui::Get<CheckInPopup>());
  AppendOnce(ui::Get<CheckInPopup>());
}

void GarageLeftPanel::ShowMissionWindow() {
  ui::Sounds().PlayPopUpOpen();
  App::ShowMissionsScreen();
}

void GarageLeftPanel::ShowInventory() {
  Analytics::InventoryOpened();
  ui::Sounds().PlayBottomBarButtons();
  App::ShowInventoryScreen();
}

void GarageLeftPanel::ShowSupplyBoxes() {
  ui::Sounds().PlayTabsAndJoinButtons();
  ui::Get<SupplyBoxesScreen>()->Overview();
}

void GarageLeftPanel::WatchAds() {
  const auto placement = AdsManager::PlacementNamed("LeftPanelGold");
  // A missing placement gets the same message as one that has no videos left, so the tap is always
  // answered.
  if (!placement || App::AdsManager().CanShowNoTimesTip(placement))
    return Toast(_AdKey.GetLocalized());
  WatchAdsGetReward(placement, _watchAdButton);
}

void GarageLeftPanel::WatchAdsAmmo() {
  using Verdict = AdsManager::AmmoAdVerdict;
  const auto placement = AdsManager::PlacementNamed("LeftPanelAmmo");
  // A missing placement counts as having no views left. The last branch can therefore read the
  // placement's data without a check of its own, since it is reached only with a placement that
  // exists.
  const Verdict verdict =
      placement ? App::AdsManager().CanShowAmmosAd(placement) : Verdict::NoViewsLeft;
  if (verdict == Verdict::Allowed) return WatchAdsGetReward(placement, _watchAdButtonAmmo);
  if (verdict == Verdict::NoViewsLeft) return Toast(_AdKey.GetLocalized());
  const auto& drawn = placement.As<AdsPlacementData>()->Ammos()[App::AdsManager().ammoindex];
  Toast(_AmmoAdKey.GetLocalized(drawn.data->Title()));
}

// The waits are delayed calls, because a routine would end when the panel is hidden.
void GarageLeftPanel::WatchAdsGetReward(const Def<Ads::PlacementData>& placement,
                                        const Ref<Button>& pressed) {
  ui::Sounds().PlayPopUpOpen();
  // The button is disabled before the video is asked for, so a quick second tap cannot start
  // another one.
  pressed->SetInteractable(false);
  // Each call replaces the pending one for the same button. A video that ends after 15 seconds
  // enables its button at 16, not at 20. One that ends at 19.5 cancels the call due at 20 and
  // enables the button at 20.5. The button's name is part of the call's name, so the two video
  // buttons do not cancel each other's waits.
  const auto enableAfter = [this, pressed](float seconds) {
    const std::string name = "Enable" + pressed->Object().name;
    CancelInvoke(name);
    Invoke(name, seconds, [pressed] { pressed->SetInteractable(true); });
  };
  // The long wait starts before the video does, so the button comes back even if the end of the
  // video is never reported.
  enableAfter(kLongestVideoSeconds);
  App::AdsManager().ShowVideo(placement)->OnFinished(
      this, [enableAfter](auto&) { enableAfter(kSecondsAfterVideo); });
}

void GarageLeftPanel::ShowFackBookPopup() { AppendOnce(ui::Get<FollowFackbookPopup>()); }

void GarageLeftPanel::RefreshFackBookLeftButtonState() {
  const User::LocalProfile& profile = App::UserProfile();
  // All three conditions must hold for the reward to be waiting. Once the popup exists it is told
  // of a false result too, so it does not keep showing a reward that has gone.
  const bool waits =
      FBUnlocked() && !profile.ConcernFb() && profile.ConcernFbRewardEndDate().IsSet();
  // The popup is only built for a player who may open it.
  if (waits || ui::Find<FollowFackbookPopup>()) ui::Get<FollowFackbookPopup>()->UpdateReward(waits);
  CollectFackBookRewardState();
}

void GarageLeftPanel::CollectFackBookRewardState() {
  // Nothing happens while the right panel has not been built. This lookup does not build it,
  // unlike `ui::Get`.
  if (auto panel = ui::Find<GarageRightPanel>()) panel->RefreshButton(RightBarRow::SocialFollow);
}
