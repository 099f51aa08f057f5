// What the VIP club gives: the day's points, the daily box, and the coupons.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/requests/rewards.h"
#include "app/services.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "commerce/vip/vip_level_info_window.h"
#include "core/analytics/events/commerce/payments.h"
#include "data/chests/chest_data.h"
#include "data/progress/vip_level_data.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/claims/vip_login_points_manager.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/store/vip.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

// Notes that a new VIP level has brought coupons, also while the club's window is closed.
class VipCouponWatcher final : public Component {
  void OnCreated() override;
};

LIVES_WITH_APPLICATION(VipCouponWatcher);

namespace {

using VipBoxPtr = std::shared_ptr<HandlerResponses::Metagame::VipChestRewardsContent>;

bool AreLoginPointsDue() {
  const User::LocalProfile& profile = App::UserProfile();
  // Members and others are judged by different dates, so the day's points of a member depend on
  // the last VIP login and not on the last login of any kind.
  return IsNewLocalDaySince(profile.HasVip() ? profile.LastVipLoginDate()
                                             : profile.LastLoginDate());
}

bool IsAtLastVipLevel() { return !App::VipLevels().GetNext(App::UserProfile().VipLevel()); }

void TellVipPointsAreFull() {
  // The gate lets the message through once a day, so both callers may ask for it each time.
  if (App::Gate(VipLevelInfoWindow::MaxVipPointTips).PassOnceADay())
    App::GameEventsController().UnlockTankSlot(LocalizationKey("vip.pointsFull").GetLocalized());
}

void PayVipBox(const VipBoxPtr& box) {
  constexpr char kReason[] = "ClaimVipDailyBox";
  User::LocalProfile& profile = App::UserProfile();
  // Rewards every chest in the answer, whereas RevealVipBox shows the first one.
  for (const auto& rewards : box->chestRewards.chestRewards) profile.Reward(rewards, kReason);
  Analytics::ChangeCurrencyAnalytics(Currency::GlobalTechPoints, box->techTreePoints, kReason);
  profile.ApplyTechPointsChange(TechPointsChange(box->techTreePoints));
  profile.ApplyScoreChange(ScoreChange(box->score));
  App::GetMetagameHandlerClient().GetInventory();
}

void RevealVipBox(const HandlerResponses::Metagame::VipChestRewardsContent& box) {
  // An answer without chests has nothing to open. Its tech points and score do not depend on this,
  // as PayVipBox applies them.
  if (box.chestRewards.chestRewards.empty()) return;
  const HandlerResponses::ChestRewards& first = box.chestRewards.chestRewards.front();
  App::GameEventsController().OnDailyBox();
  const auto view = ui::Get<ChestOpeningView>();
  // A chest id that the catalogue does not know falls back to the first chest, so the opening
  // still has one to show.
  view->ShowChestView(App::Chests().Get(first.chestId, App::Chests()[0]));
  // The score goes in by this separate path before the rewards are shown, while the tech points
  // are passed to ShowRewards.
  ui::Get<ObtainItemPopupView>()->ObtainData.AddPositive(ItemType::Integral, box.score);
  view->ShowRewards(first, box.techTreePoints);
}

}  // namespace

void VipCouponWatcher::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipLevelChanged.Bind(this, [] {
      // A change to level 1 marks no coupons as new; reaching level 2 or higher does.
      if (App::UserProfile().VipLevel()->VipLevel() != 1) CouponsListWindow::MarkNewCoupons();
    });
  });
}

bool VipLevelInfoWindow::HasDiscount() { return CouponsListWindow::HasUnseenCoupons(); }

bool VipLevelInfoWindow::OnReceive() {
  // Just a check, despite the name: true if the box was last claimed before the player's current
  // local day, or never. ClaimBox relies on it.
  return IsNewLocalDaySince(App::UserProfile().LastVipChestClaimDate());
}

void VipLevelInfoWindow::DailyboxOpen() {
  // At the last level points have no further use, so the button is hidden there even on a day when
  // they are due.
  _loginPointsButton->SetActive(AreLoginPointsDue() && !IsAtLastVipLevel() &&
                                VipLoginPointsManager::ShouldAskForLoginPoints());
}

void VipLevelInfoWindow::VipPointUp() {
  // The last level is checked before the date, so a tap there is answered even if nothing is due.
  // AutomaticReceive checks the other way round and stays silent until the points are due.
  if (IsAtLastVipLevel()) return TellVipPointsAreFull();
  if (!AreLoginPointsDue()) return;
  // Set before the request, and not by AutomaticReceive, so it tells a claim by the player from an
  // automatic one.
  App::isClainVipPoint() = true;
  App::Get<VipLoginPointsManager>().VippointReceive();
}

void VipLevelInfoWindow::AutomaticReceive() {
  if (!AreLoginPointsDue()) return;
  if (IsAtLastVipLevel()) return TellVipPointsAreFull();
  App::GameEventsController().OnDailyBox();
  App::Get<VipLoginPointsManager>().VippointReceive();
}

void VipLevelInfoWindow::ClaimBox() {
  if (!App::UserProfile().HasVip()) {
    ui::Sounds().PlayOpenStore();
    return App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  }
  // The window can show other levels than the player's, but only the box of the player's own level
  // can be claimed.
  if (_shownLevel != App::UserProfile().VipLevel()) return;
  // A box already claimed today sends no request.
  if (!OnReceive()) return App::GameEventsController().OffDailyBox();
  App::Claim<VipBoxPtr>(this, {.id = "VIP box",
                               .button = _claimButton,
                               .request = [] { return App::GetVipChestClaim(); },
                               .pay = PayVipBox,
                               .reveal =
                                   [this](const VipBoxPtr& box) {
                                     ShowBox();
                                     RevealVipBox(*box);
                                   },
                               // The server may have paid the box although its answer was lost.
                               .failed = [] { App::ResyncServer(); }});
}

void VipLevelInfoWindow::ShowActiveCouponsWindows() {
  // From here on ShowDiscountWindow no longer queues the coupon list by itself, as the player has
  // opened it.
  _isDailyOnClick = true;
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<CouponsListWindow>());
}

void VipLevelInfoWindow::ShowDiscountWindow() {
  // The gate is asked last, so a day on which another condition fails does not use up its pass.
  // The player's level has to be 3 or higher.
  if (!_isDailyOnClick && _lessThanADay->ActiveSelf() && App::UserProfile().Level() > 2 &&
      App::Gate(DiscountWindow).PassOnceADay())
    App::ScreenManager()->EnqueueWindow(ui::Get<CouponsListWindow>(),
                                        GameScreen::WindowPriority::Low);
}
