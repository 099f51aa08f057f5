/*
 * Decides which popups are due in the menus and queues them on the screen manager. OnStart follows
 * the profile; Follow then binds checks to its rank, medal and level events and runs some of them
 * at once, while others wait for a caller. Daily popups test a named gate before they are queued.
 * The two flags last as long as this object, whereas the settings hold the shortage count and the
 * last announced level.
 */
#include "garage/home/daily_popups.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "commerce/first_pay/first_iap_bonus_popup.h"
#include "commerce/offers/pack_offer_prompt.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/rating/app_rater.h"
#include "commerce/store/packs/packages_window.h"
#include "commerce/vip/vip_level_info_window.h"
#include "commerce/vip/vip_notices.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "data/store/coupons.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "events/social_follow/follow_fackbook_popup.h"
#include "events/tower_of_fortune/tower_popups.h"
#include "garage/home/first_pay_conditions.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/records/events/check_in.h"
#include "metagame/records/user/email.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/ab_tests/ab_tests.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "social/mail/notice_board.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(DailyPopups);

namespace {

using GameScreen::WindowPriority;

constexpr int kBattlesForOfferPrompt = 6;

int BattlesFought() { return App::UserProfile().Stats().Battles; }

auto ClosingGate(std::string_view name) {
  // The gate is captured by value, since the callback can run long after this function has
  // returned. Closing it there, and not when the window is queued, leaves a popup that never had
  // its turn due.
  return [gate = App::Gate(name)](GameScreen::UIScreen&) { gate.CloseForToday(); };
}

// `window` is only called when the gate is open, so that a popup that is not due is not built.
void QueueDaily(std::string_view gate, WindowPriority priority, auto window) {
  if (!App::Gate(gate).IsOpen()) return;
  // A null window leaves the gate open, so a later call on the same day tries again.
  if (const AnyRef popup = window())
    App::ScreenManager()->EnqueueWindow(popup, priority, ClosingGate(gate));
}

bool MayFollowPage() { return !App::UserProfile().ConcernFb() && GarageLeftPanel::FBUnlocked(); }

// The video offers are unlocked when the player runs short of gems for the second time.
void CountShortageForVideos() {
  if (!GarageLeftPanel::WatchAdUnlockedCondition1() ||
      App::GetTutorialsDate(TutorialType::WatchAd, 1))
    return;
  Settings& settings = Service<Settings>();
  const std::string key = "WatchAd_CurrencyAlertPopupOpen_Count_" + App::Env().PublicGUID();
  // The count is kept per player. The first shortage stores 1 and ends there; the second stores 2
  // and records the step. Should that record not arrive, the third tries again, because the test
  // is for more than 1.
  const int count = settings.GetInt(key) + 1;
  settings.SetInt(key, count);
  if (count > 1) App::RecordTutorialStepDateResponse(TutorialType::WatchAd, 1);
}

}  // namespace

void DailyPopups::OnStart() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) { Follow(profile); });
  // The event does not say which screen was shown, so the handler checks whether the currency
  // alert is on top.
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    if (App::ScreenManager()->IsOnTop(Windows::CurrencyAlertPopup))
      CurrencyAlertPopupOpenTransitionFinished(*Windows::CurrencyAlertPopup);
  });
  App::CheckShouldReshowOffer();
  HasNewOffer();
}

void DailyPopups::Follow(User::LocalProfile& profile) {
  if (profile.Id().IsEmpty()) return;
  profile.RankChanged.Bind(this, &DailyPopups::HasNewOffer);
  profile.MedalsChanged.Bind(this, &DailyPopups::HasNewOffer);
  profile.PlayerLevelChanged.Bind(this, &DailyPopups::ShowFackBookPopup);
  profile.PlayerLevelChanged.Bind(this, &DailyPopups::ShowFirstIapBonus);
  AppRater::AskForRating(BattlesFought());
  ShowVipRewardExpireWindow();
  ShowFirstIapBonus();
  SyncNotice();
}

void DailyPopups::ShowVipRewardExpireWindow() {
  const User::LocalProfile& profile = App::UserProfile();
  // One coupon of either kind, active or pending, is enough to go on. With none, the window is not
  // even created.
  if (!profile.DiscountCoupon() && profile.PendingDiscountCoupons().Count() == 0 &&
      !profile.HcRewardCoupon() && profile.PendingHcRewardCoupons().Count() == 0) {
    return;
  }
  QueueDaily("VipRewardExpireWindow", WindowPriority::High, [] {
    const auto window = ui::Get<VipRewardExpireWindow>();
    // FiltrateCoupon has the last word: if it returns false, nothing is queued and the gate stays
    // open.
    return window->FiltrateCoupon() ? window : nullptr;
  });
}

void DailyPopups::VipWindowShow() {
  const User::LocalProfile& profile = App::UserProfile();
  constexpr std::string_view kGate = VipLevelInfoWindow::VipWindowdailyShow;
  if (profile.DailyCheckInTutorialDone() && profile.VipClubTutorialDone() && profile.Level() > 2 &&
      App::Gate(kGate).IsOpen())
    App::ScreenManager()->EnqueueScreen(Screens::VipLevelInfoScreen, WindowPriority::VipEveryday,
                                        ClosingGate(kGate));
}

void DailyPopups::ShowFackBookPopup() {
  // The end date must lie ahead of the server's time; one that equals it is already too late.
  if (!MayFollowPage() || App::UserProfile().ConcernFbRewardEndDate() <= App::ServerTime()) return;
  QueueDaily("FackBookPopup", WindowPriority::FollowFackbook, ui::Get<FollowFackbookPopup>);
}

void DailyPopups::UpdateFackBookEndTime() {
  // An end date that is already set is left alone, so a later shortage of gems does not ask for
  // the period again.
  if (MayFollowPage() && !App::UserProfile().ConcernFbRewardEndDate().IsSet())
    App::GetMetagameHandlerClient().UpdateConcernFbRewardEndDate();
}

// The bonus is announced when the player's level has changed. Levels are reached in battle, so it
// is enough to check at each visit to the garage. A bonus that can be collected is shown at every
// visit.
void DailyPopups::ShowFirstIapBonus() {
  if (FirstIapBonusPopup::CanCollect()) {
    // The first call sets the flag and queues the popup. Later ones, such as after a level change,
    // find it set and add no second copy.
    if (!std::exchange(_broughtBonus, true))
      App::ScreenManager()->EnqueueWindow(ui::Get<FirstIapBonusPopup>(),
                                          WindowPriority::FirstIapBonus);
    return;
  }
  const int level = App::UserProfile().Level();
  const std::string key = fmt::format("{}_FirstIapBonusLevel", App::UserProfile().PublicId());
  const App::Gate today("FirstIapBonus");
  // On a new device the level has not changed.
  const bool isNew = level > Service<Settings>().GetInt(key, level);
  GameScreen::Window* popup = isNew && today.IsOpen() ? App::FirstIapBonusWindow() : nullptr;
  // Without a popup the level is stored at once, so a level gained while today's gate is closed is
  // not announced tomorrow. With a popup it is stored only in the callback, and the bonus stays
  // due until then.
  if (!popup) return Service<Settings>().SetInt(key, level);
  App::ScreenManager()->EnqueueWindow(popup, WindowPriority::FirstIapBonus, [=](auto&) {
    today.CloseForToday();
    Service<Settings>().SetInt(key, level);
  });
}

void DailyPopups::ShowLuckyDraw() {
  if (BattlesFought() > 4)
    QueueDaily("ShowLuckyDraw", WindowPriority::LuckyDraw, App::TowerOfFortuneEntryPopup);
}

void DailyPopups::TowerOfFortuneDailyPop() {
  if (App::UserProfile().VipInitialDate().IsSet() || !App::TowerOfFortuneCostsEntry()) return;
  // This gate is passed before the window is queued, so no closing callback is given.
  if (App::Gate("TowerOfFortuneDailyVipPopup").PassOnceADay())
    App::ScreenManager()->AppendWindow(App::TowerOfFortuneDailyVipPopup());
}

void DailyPopups::HasNewOffer() {
  // Finding no offer leaves the flag unset, and the next change of rank or medals looks again.
  if (_showedOffer || BattlesFought() < kBattlesForOfferPrompt) return;
  const std::string type =
      ABTestManager::GetConfig<ABTestManager::OffersConfig>(ABTestManager::Test::Offers)
          .ActiveOffersType;
  if (type == "TierOffers") return;
  const std::vector<Def<PackItemData>> offers = PackagesWindow::CheckNewOffer();
  if (offers.empty()) return;
  // From here on no other offer is sought, even if one of the checks below drops this one.
  _showedOffer = true;

  const auto scoreOf = [](const Def<PackItemData>& pack) {
    return pack->UnlockedRank() ? pack->UnlockedRank()->ScoreNeeded() : 0;
  };
  // If several packs belong to the same rank, the last one is offered.
  const Def<PackItemData> newest = std::ranges::max(offers | std::views::reverse, {}, scoreOf);
  if (type == "TierOffersWithPrivatePack" && newest->Name() != "PrivatePack") return;
  if (App::HasOfferPoppedUp(newest)) return;
  // The callback marks every pack that was found, not just the one on display, so those passed
  // over count as popped up too.
  App::ScreenManager()->EnqueueWindow(
      App::PackOfferPopupFor(newest), WindowPriority::Medium,
      [offers](GameScreen::UIScreen&) { std::ranges::for_each(offers, App::SetOfferPoppedUp); });
}

bool DailyPopups::NoticeStart() { return App::UserProfile().Level() > 3; }

void DailyPopups::SyncNotice() {
  if (!NoticeStart()) {
    App::IsLogin() = false;
  } else if (App::IsNoticeBoardAvailable()) {
    _noticeCheck.Stop();
    _noticeCheck = Start(GetNoticeData());
  }
}

Routine DailyPopups::GetNoticeData() {
  const auto notices = App::GetMetagameHandlerClient().GetNoticeEmails();
  co_await notices;
  // A failed request returns before the login flag is cleared, so the next successful one may
  // still open the board.
  if (notices->Exception() || !notices->Result()) co_return;
  App::SetUpNotices(*notices->Result());
  if (App::IsLogin() && App::HasUnseenNotice()) App::QueueNoticeBoard(WindowPriority::Notice);
  ui::Get<TopBar>()->CheckHasNotification();
  // Cleared even when there was nothing unseen, so later fetches only refresh the notices and the
  // top bar.
  App::IsLogin() = false;
}

void DailyPopups::CurrencyAlertPopupOpenTransitionFinished(AlertPopupWindow& popup) {
  if (popup.Currency() == Currency::Hard) {
    UpdateFackBookEndTime();
    CountShortageForVideos();
  }
  if (popup.Currency() == Currency::Hard || popup.Currency() == Currency::Soft)
    App::UpdateFirstPayCondition1State();
}

bool DailyPopups::CanReceiveDailyCheckInRewards() {
  const auto days = App::DailyCheckInResult();
  // With 7 rewards, days 0 and 1 collected and 2 as the current number, a reward is waiting. Once
  // 2 is in the list, it is not.
  return days && days->currentNumber >= 0 && days->collectedList.size() < days->rewards.size() &&
         !std::ranges::count(days->collectedList, days->currentNumber);
}

// The player's time zone shifts both dates alike, so it is left out.
bool DailyPopups::OnFirstDay() {
  const auto days = App::DailyCheckInResult();
  if (!days || days->checkinCycleNum != 0) return false;
  const auto start = DateTime::Parse(days->startDate);
  // This measures 24 hours from the start, not the calendar day: a start at 18:00 counts until
  // 18:00 on the next day.
  return start && (App::ServerTime() - *start).TotalDays() < 1;
}
