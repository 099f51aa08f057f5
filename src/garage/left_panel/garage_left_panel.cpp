/*
 * Keeps the left column of the garage in step with the profile, the missions, the check-ins and
 * the server. `OnCreated` binds the events that last as long as the panel, `OnEnabled` and `Show`
 * bring everything up to date when it appears, and `OnFrame` handles the marks that have no event.
 * Server requests go out after a sync, or from `OnFrame` if no sync came, with one flag shared by
 * both paths. Most refreshing methods can run at any time and in any order, because they read the
 * current state anew. Without the menus around it, the panel skips this work.
 */
#include "garage/left_panel/garage_left_panel.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/overlays.h"
#include "app/requests/check_in.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/share_window.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/vip/vip_level_info_window.h"
#include "commerce/vip/vip_notices.h"
#include "data/activity/activity.h"
#include "data/competitions/tournament_data.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "events/check_in/check_in_popup.h"
#include "events/check_in/check_in_rewards_manager.h"
#include "events/event_state.h"
#include "events/missions/mission_entries.h"
#include "events/missions/missions_manager.h"
#include "events/passport/passport_manager.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/home/garage_home.h"
#include "garage/left_panel/expiry.h"
#include "garage/left_panel/left_panel_pass_card.h"
#include "metagame/records/events/missions.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/clans/clan_recruit.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GarageLeftPanel);

namespace {

constexpr double kSecondsBetweenMailRequests = 180;
// The repeating call is started and cancelled by this name, so both places must use the same one.
constexpr std::string_view kExpiredAlertCheck = "CheckinventoryExpiredAlert";

// The player's id leads the key, so that accounts on the same device keep separate records.
std::string WarehouseKey(std::string_view name) {
  return fmt::format("{}{}", App::UserProfile().PublicId().ToString(), name);
}

// The panel may also be built on its own, without the menus around it.
bool IsInGarage() { return App::IsValid() && App::ScreenManager(); }

// These requests store their own answers. After a failure the panel shows what it had.
void LogFailureOf(const TaskPtr<>& request) {
  request->OnFinished([](Framework::Task<>& ended) {
    if (const Fault& fault = ended.Exception())
      Log::Warning("A request of the left panel failed: {}", fault.ToString());
  });
}

void ReportChallengeMedals() {
  for (const auto& medal : App::UserProfile().Medals()) {
    const auto tournament =
        std::ranges::find(App::Tournaments(), medal, [](const auto& one) { return one->Medal(); });
    // The medal is tested for null as well, because an empty one would match a tournament that has
    // no medal. A medal that belongs to no tournament is not reported.
    if (medal && tournament != App::Tournaments().end())
      App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWGETCHALLENGE,
                                                      (*tournament)->Tier());
  }
}

}  // namespace

void GarageLeftPanel::Wire(Wiring& w) {
  w.Click(_vipButton, &GarageLeftPanel::PressedVip);
  w.Click(_dailyRewardsButton, &GarageLeftPanel::ShowCheckInRewards);
  w.Click(_dailyLoginButton, &GarageLeftPanel::ShowDailyLoginPopUp);
  w.Click(_missionsButton, &GarageLeftPanel::ShowMissionWindow);
  w.Click(_inventoryButton, &GarageLeftPanel::ShowInventory);
  w.Click(_suppliesButton, &GarageLeftPanel::ShowSupplyBoxes);
  w.Click(_shareFriendButton, [] { App::ScreenManager()->AppendWindow(ui::Get<ShareWindow>()); });
  w.Click(_watchAdButton, &GarageLeftPanel::WatchAds);
  w.Click(_watchAdButtonAmmo, &GarageLeftPanel::WatchAdsAmmo);
  // The marks and the glow stay hidden until a refresh finds a reason to show them.
  w.StartsHidden(_passPortContentGo, _vipBoxAlert, _dailyAlert, _suppliesAlert, _missionsAlert,
                 _inventoryAlert, _inventoryExpiredAlert, _warehouseEffect);
}

void GarageLeftPanel::OnCreated() {
  Window::OnCreated();
  // Everything below needs the services of the menus, so a panel built on its own binds nothing.
  if (!IsInGarage()) return;
  UnlockCamera::CloseMeanwhile(*this);
  App::CheckInResultUpdated().Bind(this, &GarageLeftPanel::RefreshCheckInButtonState);
  App::CheckInResultUpdated().Bind(this, &GarageLeftPanel::RefreshInventoryActivityExpired);
  // This event comes after each connect, and at midnight.
  App::CheckInResultUpdated().Bind(this, &GarageLeftPanel::ClaimVipPoints);
  App::Get<CheckInRewardsManager>().Changed.Bind(this, &GarageLeftPanel::Refresh);
  const auto showPass = [this](int category) {
    if (category == User::Activity::MilitaryMeritCategory_0)
      // While the data of the pass is being fetched, its card stays visible, so that no button
      // moves under the player's finger.
      UpdatePassPortInfo(PassportManager::RunningPass(category) ||
                         App::Get<PassportManager>().AwaitsPass(category));
  };
  App::Get<PassportManager>().Changed.Bind(this, showPass);
  // The event only tells of later changes, so the card's first state is set by hand.
  showPass(User::Activity::MilitaryMeritCategory_0);
  App::MissionsManager().MissionsUpdated.Bind(this, &GarageLeftPanel::SetUpAssistant);
  App::MissionsManager().MainMissionsUpdated.Bind(this, &GarageLeftPanel::SetUpAssistant);
  App::ScreenManager()->ShowScreenEvent.Bind(this, &GarageLeftPanel::ShowWindowHideEffect);
  App::ScreenManager()->HideScreenEvent.Bind(this, &GarageLeftPanel::ShowWindowHideEffect);
  EventOnOpenTransitionFinished.Bind(this, &GarageLeftPanel::ShowWindowHideEffect);
  EventOnOpenTransitionFinished.Bind(this, &GarageLeftPanel::SetUpAssistant);
  // These bindings belong to a profile, not to the panel, so they are made for the profile that is
  // passed in. `SetVipInfo` is called at once because that profile may already differ from what
  // the badge shows.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipStatusChanged.Bind(this, &GarageLeftPanel::SetVipInfo);
    profile.VipStatusChanged.Bind(this, &GarageLeftPanel::ClaimVipPoints);  // VIPs get more points.
    profile.VipStatusChanged.Bind(this, &GarageLeftPanel::RefreshData);
    profile.VipLevelChanged.Bind(this, &GarageLeftPanel::SetVipInfo);
    profile.VipExpireChanged.Bind(this, &GarageLeftPanel::ExpireTime);
    SetVipInfo();
  });
  App::ServerSyncDone().Bind(this, &GarageLeftPanel::OnServerSyncDone);
}

// After a battle the menus load without a connect, so no `ServerSyncDone` follows. The panel waits
// for the end of the change of scene, because a forced connect would cut its requests off.
void GarageLeftPanel::AskServerOnce() {
  // This runs in every frame. `AskServer` sets the flag, also when a sync calls it, so the
  // requests are not repeated from here.
  if (_hasAskedServer || App::ChangingScene()) return;
  // While a connect is under way nothing is sent. The flag stays unset, so a later frame tries
  // again.
  if (!App::IsMetagameConnected() || App::Connecting() != 0) return;
  AskServer();
}

void GarageLeftPanel::OnEnabled() {
  if (!IsInGarage()) return;
  // The animation of arriving VIP points plays on this icon, and hiding the panel midway could
  // leave it at another size.
  _vipIcon->Object().SetLocalScale(Vector3(1));
  Refresh();
  // The first repeat comes after a second, so the check is also made directly below. `Refresh` has
  // to run before it, because the check looks at whether the inventory's button is active.
  InvokeRepeating(kExpiredAlertCheck, 1, 1, [this] { CheckInventoryExpiredAlert(); });
  CheckInventoryExpiredAlert();
}

void GarageLeftPanel::OnDisabled() {
  Window::OnDisabled();
  // The check would otherwise go on every second behind a hidden panel.
  CancelInvoke(kExpiredAlertCheck);
}

void GarageLeftPanel::OnFrame() {
  if (!IsInGarage()) return;
  AskServerOnce();
  _vipBoxAlert->SetActive(HasVipBoxAlert());
  const bool hasNewItems = _inventoryButton->ActiveSelf() && HasInventoryAlert();
  _inventoryAlert->SetActive(hasNewItems);
  // New items take precedence over expiring ones, so only one of the two marks shows on the
  // button. `CheckInventoryExpiredAlert` keeps to this by leaving its mark alone while the other
  // is active. Once nothing is new, the expiry mark can return with the next check, about a second
  // later.
  if (hasNewItems) _inventoryExpiredAlert->SetActive(false);
  const Color tint = App::UserProfile().HasVip() ? _vipActiveColor : Color::White();
  _vipFace->SetColor(tint);
  _vipIcon->SetColor(tint);
}

void GarageLeftPanel::CheckInventoryExpiredAlert() {
  if (_inventoryButton->ActiveSelf() && !_inventoryAlert->ActiveSelf())
    _inventoryExpiredAlert->SetActive(HasInventoryActivityExpiredAlert());
}

void GarageLeftPanel::Show() {
  Window::Show();
  for (const auto& effect : _hideEffects) effect->SetActive(true);
  if (!IsInGarage()) return;
  ReportChallengeMedals();
  App::MissionsManager().ReportStanding();
  RequestMails();
  App::MissionsManager().UpgateDoneMission();
  App::MissionsManager().AskForClan9PalaceMissionData();
  // The dot is set after the calls that report and update missions, so it can take in what they
  // change at once.
  OnDailyMissionUpdated();
  RefreshCheckInButtonState();
  SetVipInfo();
  // This is bound on each showing and removed in `Dismiss`, so a dismissed panel does not react to
  // news of recruiting clans. News that came in between is picked up by the direct call below.
  App::RecruitClansUpdated().Bind(this, &GarageLeftPanel::ShowRecruitClans);
  ClaimVipPoints();
  SetUpAssistant();

  RefreshData();  // Hiding the panel has stopped the routine that waits for VIP to end.
  SetCheckCashCouponExpireTimer();
  CheckCashCouponExpire();
  ShowRecruitClans();
  // Expired things are noted in the profile before the reminder looks for something to tell. In
  // the other order, whatever ran out since the last check would be left for a later showing.
  Expiry::CheckInventoryActivityItem(App::UserProfile());
  ShowInventoryExpiredItems();
}

void GarageLeftPanel::Dismiss() {
  // The effects go before the window's own dismissal, so they do not linger while it closes.
  for (const auto& effect : _hideEffects) effect->SetActive(false);
  Window::Dismiss();
  App::RecruitClansUpdated().RemoveAll(this);
}

void GarageLeftPanel::OnServerSyncDone() {
  // Popups made from the coupons as they were before the sync are cleared first.
  // `CheckCashCouponExpire` at the end then works from the new data.
  ClearCouponPopups();
  SetCheckCashCouponExpireTimer();
  AskServer();
  Refresh();
  RefreshData();
  // A hidden panel stops here, because `Show` asks for the mails and checks the coupons itself.
  if (!ActiveInHierarchy()) return;
  // The first connect may end after the panel has been shown.
  RequestMails();
  CheckCashCouponExpire();
}

void GarageLeftPanel::AskServer() {
  // The flag is set before the answers arrive and whatever they are, so a failed request is not
  // sent again in every frame.
  _hasAskedServer = true;
  LogFailureOf(App::GetMetagameHandlerClient().GetIsNotSubscriptionOrder());
  if (CheckInUnlocked()) LogFailureOf(App::GetCheckinInfo(false));
}

void GarageLeftPanel::ClaimVipPoints() {
  if (!ActiveInHierarchy()) return;
  // Several events can ask for this almost together, and each one restarts the wait. A call at 0
  // seconds and another at 0.4 lead to a single claim at 1.4.
  CancelInvoke("VipPointUp");
  Invoke("VipPointUp", 1, VipLevelInfoWindow::VipPointUp);
}

void GarageLeftPanel::RequestMails() {
  if (!App::IsMetagameConnected()) return;
  // After a request at 100 seconds, the next can go out at 280. The time is stored only when a
  // request is sent, so a try without a connection does not use up the wait, while a request that
  // fails does.
  if (_lastRequestTime && Time::Real() - *_lastRequestTime < kSecondsBetweenMailRequests) return;
  _lastRequestTime = Time::Real();
  LogFailureOf(App::GetMetagameHandlerClient().GetUserEmails());
}

void GarageLeftPanel::Refresh() {
  // The button needs more than five battles: with 5 it is hidden, and with 6 it can show.
  _dailyRewardsButton->SetActive(App::Get<CheckInRewardsManager>().IsValid() &&
                                 App::UserProfile().Stats().Battles > 5);
  for (const auto& button : {_watchAdButton, _watchAdButtonAmmo})
    button->SetActive(AdsManager::IsAvailable() && WatchAdUnlocked());
  OnVipButtonUpdate();
  _missionsButton->SetActive(MissionsManager::IsAvailable());
  ShowWarehouse();
  _suppliesButton->SetActive(ShouldShowSupplies());
  RefreshCheckInButtonState();
  _shareFriendButton->SetActive(ShareFriendEnable());
}

// Coming back from the missions is one of these changes of screen, so their dot is set here too.
void GarageLeftPanel::ShowWindowHideEffect() {
  // Changes of any screen lead here, but the marks matter only while the garage's home is the
  // active one.
  if (!App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) return;
  RefreshCheckInButtonState();
  ShowWarehouse();
  OnDailyMissionUpdated();
}

void GarageLeftPanel::RefreshCheckInButtonState() {
  _dailyAlert->SetActive(CheckInPopup::HasReward());
  _suppliesAlert->SetActive(App::Get<CheckInRewardsManager>().HasUnseenReward());
  _dailyLoginButton->SetActive(CheckInRunning());
}

int GarageLeftPanel::WarehouseAwakeFrequency() {
  return Service<Settings>().GetInt(WarehouseKey("WarehouseAwakeFrequency"), -1);
}

// The entry glows for a new player until the inventory has been opened, for two battles at most.
void GarageLeftPanel::ShowWarehouse() {
  _inventoryButton->SetActive(ShouldShowInventory());
  if (!ShouldShowInventory()) return;
  Settings& settings = Service<Settings>();
  const int battles = App::UserProfile().Stats().Battles;
  // The count is stored once, when the entry is first seen with at most nine battles, and has to
  // be stored before it is read below. If first seen at 4, the entry glows at 4 and 5, and stops
  // at 6 because 6 - 4 is 2. A player first seen with 10 battles has no record, so 10 - (-1) gives
  // 11 and nothing glows.
  if (battles <= 9 && WarehouseAwakeFrequency() < 0)
    settings.SetInt(WarehouseKey("WarehouseAwakeFrequency"), battles);
  _warehouseEffect->SetActive(battles - WarehouseAwakeFrequency() <= 1 &&
                              !settings.HasKey(WarehouseKey("SeeWarehouse")));
}

void GarageLeftPanel::HideWarehouseEffect() {
  // Only the presence of this key counts, not its value. It is stored in the settings, so the next
  // `ShowWarehouse` does not bring the glow back.
  Service<Settings>().SetString(WarehouseKey("SeeWarehouse"), "SeeWarehouse");
  _warehouseEffect->SetActive(false);
}

void GarageLeftPanel::SetUpAssistant() {
  // Without any missions there is nothing to set up. The missions' update events call this again,
  // so a list that arrives late is still handled.
  if (!App::MissionsManager().AllNewMission().empty()) App::SetUpMissionAssistant(Object());
}

void GarageLeftPanel::OnDailyMissionUpdated() {
  _missionsAlert->SetActive(App::MissionsManager().HasNewMissionToCollect());
}

void GarageLeftPanel::OnVipButtonUpdate() { _vipButton->SetActive(ShouldShowVipPanel()); }

void GarageLeftPanel::SetVipInfo() {
  const User::LocalProfile& profile = App::UserProfile();
  const bool hasVip = profile.HasVip();
  const Def<VipLevelData> level = profile.VipLevel();
  // Just one of the two labels is visible, and only that one gets the text. A level of 3 reads
  // "VIP 3", and a player without a level sees "VIP 0".
  _vipLevel->SetActive(hasVip);
  _noVip->SetActive(!hasVip);
  (hasVip ? _vipLevel : _noVip)->SetText(fmt::format("VIP {}", level ? level->VipLevel() : 0));
  // The popup about the end of VIP may still be queued although the player has renewed it.
  if (hasVip) App::ScreenManager()->DequeueWindow(ui::Find<VipExpireWindow>());
}

void GarageLeftPanel::UpdatePassPortInfo(bool isStart) {
  // The card itself decides how to show or hide. It gets the effect call in both cases, after its
  // state has been updated.
  _passPortContentGo->UpdateGarageLeftPassPortInfo(isStart);
  _passPortContentGo->PassPortEffectShow();
}
