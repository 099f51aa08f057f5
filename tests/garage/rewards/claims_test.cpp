/*
 * Plays reward claims through the client against a test server and checks that they pay once,
 * whatever befalls the request. A test signs in, sets the player's state or a mishap for one
 * route, claims by a button or a controller call, and reads what was shown with CollectRewards or
 * WatchBadge. The balance is then compared with the one read before, and in several tests with the
 * server's own. A mishap has to be set before the claim it should hit, and the starting balance
 * has to be read once sign-in and resync have paid. The last test looks only at popups and cards.
 */
#include <gmock/gmock.h>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/services.h"
#include "commerce/ads/ads_manager.h"
#include "data/activity/activity.h"
#include "data/packs/coupon_data.h"
#include "data/rewards/ads_placement_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/event_state.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "garage/rewards/claims/reward_badges.h"
#include "garage/rewards/claims/reward_coupon_claimer.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/claims/vip_login_points_manager.h"
#include "garage/rewards/daily/daily_login.h"
#include "garage/rewards/daily/daily_login_window.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "garage/rewards/popups/new_item_popup.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/game_test.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

using testing::ElementsAre;

constexpr const char* kLoginRoute = "metagame.metagameHandler.getDailyCheckinResponse";
constexpr const char* kStepRoute = "metagame.userHandler.claimNoviceReward";

struct RewardClaimsTest : AppTest {
  std::pair<int, int> Money() { return {Profile().SoftCurrency(), Profile().HardCurrency()}; }
  // The balance is saved before Resync brings in the server's figures, so an amount that only one
  // side has booked shows up as a difference.
  void ExpectServerAgrees() {
    const auto booked = Money();
    Resync();
    EXPECT_EQ(Money(), booked);
  }
  // The client also fetches the calendar on that route, at any moment after a connect.
  void NextLoginClaim(Mishap mishap) {
    // The mishap strikes one request: the first on the login route whose claimTodayReward is true.
    // A plain calendar fetch passes and does not use it up. The flag lives in the mutable lambda,
    // so a later claim goes through until SetMischief is called again.
    server->SetMischief([mishap, isDone = false](const auto& request) mutable {
      if (isDone || request.route != kLoginRoute || !request.body["claimTodayReward"].AsBool())
        return Mishap::None;
      isDone = true;
      return mishap;
    });
  }
  // DailyCheckInResult is null until the calendar arrives, and the tests read its fields without a
  // check of their own, so this wait has to come first.
  void AwaitCalendar() {
    ASSERT_TRUE(PlayUntil([] { return App::DailyCheckInResult() != nullptr; }));
  }
  // Closes whatever has popped up, and opens the calendar by its button.
  template <class Window>
  Ref<Window> OpenCalendar() {
    AwaitCalendar();
    const Ref<Window> window = ui::Get<Window>();
    // One more popup may come up at the moment of the tap, and a button that has just moved takes
    // none.
    const auto isAlone = [&] {
      // Two screens are the home screen and the calendar. A third would be a popup that could take
      // the next tap.
      return App::ScreenManager()->IsOnTop(window) && App::ScreenManager()->Count() == 2;
    };
    // Each round starts from the home screen again, which also closes the popup that spoiled the
    // last one. After 20 rounds the loop gives up, and the check below names the screen in the
    // way.
    for (int taps = 0; taps < 20 && !isAlone(); ++taps) {
      GoHome();
      RunFor(1);
      ui.Tap(App::ScreenManager(), "DailyLoginButton");
      ui.Settle();
    }
    EXPECT_TRUE(isAlone()) << App::ScreenManager()->Top()->Object().name << " is on top";
    return window;
  }
  void GoHome() {
    // The condition does the work itself: each time it is asked it goes back one step, until the
    // home screen alone is left.
    EXPECT_TRUE(PlayUntil([] {
      App::ScreenManager()->Back();
      return App::ScreenManager()->Count() == 1;
    }));
    ui.Settle();
  }
  // Lets a request without an answer run out of time.
  void WaitOutRequest(const std::function<bool()>& ended) {
    // Each check also steps the world by 0.25, because the request runs out in game time, which
    // would stand still if only the peer were awaited.
    EXPECT_TRUE(AwaitPeer([&] {
      world.Step(0.25);
      return ended();
    }));
    Settle();
  }

  // The member has the same name as the namespace. Before :: the compiler looks only for
  // namespaces, types and templates, so ui::Get still finds the namespace, while ui.Tap uses this
  // driver.
  ui::Driver ui{world};
};

TEST_F(RewardClaimsTest, TheFirstWeekIsCollectedInOrderAndThenTheMonthBegins) {
  SignInAs({.battles = 2});
  // The visit number is also the number of days collected so far: 0 on the first visit, 6 on the
  // last.
  for (int visit = 0; visit < 7; ++visit) {
    SCOPED_TRACE(visit);
    const auto window = OpenCalendar<NewPersonDailyLoginWindow>();
    EXPECT_EQ(std::ssize(App::DailyCheckInResult()->collectedList), visit);
    if (visit == 2) ui.Picture("daily_login_week");
    // The second tap comes before the first claim is known to have ended. It must not pay again,
    // which the single card on visit 2 and the comparison with the server would show.
    ui.Tap(window, "_receiveButton");
    ui.Tap(window, "_receiveButton");
    ASSERT_TRUE(PlayUntil([&] { return !ui.Visible(window, "_receiveButton"); }));
    const auto cards = CollectRewards(*this);
    if (visit == 2) EXPECT_THAT(cards, ElementsAre("Gems x15"));
    EXPECT_TRUE(ui.Visible(window, "_nextDayText"));
    ExpectServerAgrees();
    // After visit 1 two days pass, and visit 2 must still find exactly two days collected, neither
    // a gap nor a fresh start.
    PassTime(
        TimeSpan::FromDays(visit == 1 ? 2 : 1));  // A day away loses nothing in the first week.
    Resync();                                     // A sign-in also pays the league's week.
  }
  OpenCalendar<DailyLoginWindow>();
  // The month starts with no day taken, so the seven days of the first week do not count towards
  // it.
  EXPECT_EQ(App::DailyCheckInResult()->currentNumber, 0);
}

TEST_F(RewardClaimsTest, ADayIsPaidOnceWhateverHappensToTheClaim) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const auto window = OpenCalendar<DailyLoginWindow>();
  ui.Picture("daily_login_month");
  const auto claiming = [] { return App::IsClaiming(TypeName<DailyLogin>()); };

  NextLoginClaim(Mishap::Refuse);
  ui.Tap(window, "_receiveButton");
  // A refused claim must give the button back, or the day could not be claimed without opening the
  // window again. It is checked once when it becomes usable and once more after everything has
  // settled.
  ASSERT_TRUE(PlayUntil([&] { return ui.Get<Button>(window, "_receiveButton").Interactable(); }));
  Settle();
  EXPECT_TRUE(PlayUntil([&] { return ui.Visible(window, "_receiveButton"); }));

  // The window is closed before the answer comes.
  ui.Tap(window, "_receiveButton");
  // The claim outlives its window: the cards must come although the window that asked for them is
  // gone.
  ui.PressBack();
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Shield x3"));

  // At midnight the open window moves on by itself. That day's answer is then lost with the line.
  OpenCalendar<DailyLoginWindow>();
  ui.Picture("daily_login_month_collected");
  PassTime(TimeSpan::FromDays(1));
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(window, "_receiveButton"); }));
  Resync();  // The other calendars pay for the new day.
  AwaitCalendar();
  // The condition is never true, so this just plays on for a while and expects the wait to give
  // up. Popups and payments still under way can finish before the coins are read.
  EXPECT_FALSE(PlayUntil([] { return false; }, 2));
  // Read after the resync, so that the pay of the other calendars is not taken for part of the
  // 1250 coins below.
  const int coins = Profile().SoftCurrency();
  NextLoginClaim(Mishap::Withhold);
  // Calendar fetches use the same route, so the requests are counted just before the tap. Waiting
  // for one more than that catches a request sent after it.
  const size_t sent = server->Received(kLoginRoute).size();
  ui.Tap(window, "_receiveButton");
  AwaitRequest(kLoginRoute, sent + 1);
  // The resync comes while the claim still has no answer. The client then has to learn from the
  // server's state that the day was paid, and must neither drop the reward nor book it twice.
  Resync();
  WaitOutRequest([&] { return !claiming(); });
  AwaitCalendar();
  // The prefix leaves the exact amount to the next check, which wants 1250 coins more, once.
  EXPECT_THAT(CollectRewards(*this), ElementsAre(testing::StartsWith("Coins x1")));
  EXPECT_EQ(Profile().SoftCurrency(), coins + 1250);
  EXPECT_FALSE(ui.Visible(window, "_receiveButton"));
  ExpectServerAgrees();
}

TEST_F(RewardClaimsTest, TheVictoryGiftPaysEachStepOnceWhicheverRequestFails) {
  SignIn();
  auto& claims = App::Get<GarageHomeClaimRewardController>();
  // A call with -1 pays no step: the balance checks below span several of these calls and count
  // only the claims.
  const auto fetch = [&] { Await(App::GetMetagameHandlerClient().ClaimNoviceReward(-1)); };
  const auto finish = [&] {
    ASSERT_TRUE(PlayUntil([&] { return !claims.ReceivingNoviceReward(); }));
    Settle();
  };
  fetch();
  // The kills are changed behind the client's back, so it needs the resync and another fetch
  // before the steps can be claimed.
  EditPlayer([](Json& user) { user.Set("totalKills", 50); });
  Resync();
  fetch();
  const auto [coins, gems] = Money();

  for (const bool claimAll : {false, true}) {
    // Both ways of claiming meet a refusal first. The controller must come out of its receiving
    // state with the balance untouched, or the real claims below could not start.
    server->Next(kStepRoute, Mishap::Refuse);
    claims.TryClaimNoviceReward(claimAll);
    EXPECT_TRUE(claims.ReceivingNoviceReward());
    finish();
    EXPECT_EQ(Money(), std::pair(coins, gems));
    fetch();
  }
  // The second call comes while the first is still under way and must be ignored; otherwise a
  // second step would be paid and more than 500 coins shown.
  claims.TryClaimNoviceReward(false);
  claims.TryClaimNoviceReward(false);
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x500"));
  claims.TryClaimNoviceReward(true);
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Gems x50", "Coins x2,000"));
  finish();
  // The single step gave 500 coins and the claim of all the rest 2,000 coins and 50 gems, which
  // makes 2500 and 50.
  EXPECT_EQ(Money(), std::pair(coins + 2500, gems + 50));
  ExpectServerAgrees();
}

TEST_F(RewardClaimsTest, TheKillTaskShowsItsNewConditionsAndThenEachChest) {
  namespace Records = HandlerResponses::Metagame;
  SignIn();
  const UniqueId eventId = UniqueId::GenerateName({}, "task");
  // The offer and the event share one id, which ties the task's conditions to the event whose
  // chest is paid afterwards.
  Records::OfferData offer{.eventId = eventId};
  // The shift gives the conditions 100, 200 and 400 coins for the ids 0, 1 and 2.
  for (const uint16_t id : {0, 1, 2})
    offer.winAndKill.conditions.emplace_back(Records::NoviceActivityReward{.id = id})
        .reward.softCurrency = 100 << id;
  App::UserProfileData().SetOfferDatas(std::vector{offer});
  // The list at the end marks condition 0 as collected already, so only 200 + 400 = 600 coins are
  // new.
  Records::EventData event{.eid = eventId,
                           .info = {App::ServerTime(), App::ServerTime().AddDays(1), 0, 0, {0}}};
  App::SetEventContent(std::make_shared<Records::EventContent>(std::vector{event}));
  // The client's content was built from a copy, so this change reaches only the server's answer:
  // there all three conditions are collected and the chest holds 7 gems.
  event.info.rewardCollected = {0, 1, 2};
  server->Answer("metagame.eventHandler.claimEventReward",
                 WriteJson(Records::EventResult{event, {{.hardCurrency = 7}}}));

  const auto [coins, gems] = Money();
  auto& claims = App::Get<GarageHomeClaimRewardController>();
  claims.TryClaimKillReward();
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x600"));
  // Closing the coins does not end the claim, because the chest is still to come. The flag has to
  // stay up until then to keep a new claim out.
  EXPECT_TRUE(claims.ReceivingNoviceReward());
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Gems x7"));
  claims.TryClaimKillReward();
  EXPECT_FALSE(claims.ReceivingNoviceReward());
  EXPECT_EQ(Money(), std::pair(coins + 600, gems + 7));
}

TEST_F(RewardClaimsTest, AVipsCouponAndLoginPointsArePaidOnce) {
  SignInAs({.battles = 3});
  const Def<HcRewardCouponData> coupon = App::HcRewardCoupons()[0];
  // Both dates lie three days ahead, so the VIP time and the coupon still run after the one day
  // that passes below.
  EditPlayer([&, end = App::ServerTime().AddDays(3)](Json& user) {
    user.Set("vipEndingDate", end);
    user.Set("activeVipHcRewardExpiringDate", end);
    user.Set("activeVipHcRewardId", IdOf(coupon));
  });
  PassTime(TimeSpan::FromDays(1));
  Resync();
  GoHome();
  // Read only after the day has changed and the popups are closed, so that their pay is not
  // counted as the coupon's.
  const int gems = Profile().HardCurrency();
  // Both claims are sent twice without a pause, and the second round must pay nothing.
  for (int tap = 0; tap < 2; ++tap) {
    App::Get<RewardCouponClaimer>().ClaimHcRewardCoupon();
    App::Get<VipLoginPointsManager>().VippointReceive();
  }
  EXPECT_THAT(WatchBadge(*this), ElementsAre(std::to_string(coupon->HcReward())));
  EXPECT_EQ(Profile().HardCurrency(), gems + coupon->HcReward());
  // ExpectServerAgrees compares coins and gems only, so the points are compared by hand around its
  // resync.
  const int points = Profile().VipPoints();
  EXPECT_GT(points, 0);
  ExpectServerAgrees();
  EXPECT_EQ(Profile().VipPoints(), points);
}

TEST_F(RewardClaimsTest, OnlyAVideoWithoutAnAnswerIsReportedAgain) {
  constexpr const char* kRoute = "metagame.userHandler.watchedAd";
  SignIn();
  server->Answer(kRoute, Json::Object{});
  const Def<Ads::PlacementData> video = MakeDefinition<AdsPlacementData>();
  const UniqueId shell = UniqueId::GenerateName({}, "shell");
  App::AdsManager().adsAmmoId = shell;
  // A refusal is an answer too. The report must not be kept for another try, not even after the
  // resync.
  server->Next(kRoute, Mishap::Refuse);
  Await(App::GetMetagameHandlerClient().WatchedAd(*video, App::ServerTime(), shell));
  Settle();
  Resync();
  EXPECT_EQ(server->Received(kRoute).size(), 1u);

  server->Next(kRoute, Mishap::Lose);
  // The event makes the client send the report, and this time no answer comes back.
  App::AdsManager().WatchedAd.Raise(video);
  // The id is cleared at once, so the repeated report can carry the shell only if the client kept
  // the id from the moment of the video.
  App::AdsManager().adsAmmoId = {};
  // Three requests are the refused one, the lost one and its repetition.
  WaitOutRequest([&] { return server->Received(kRoute).size() >= 3; });
  EXPECT_EQ(server->Received(kRoute).back()["ammoid"], Json(shell));
}

TEST_F(RewardClaimsTest, TheSmallPopupsAndCardsShowTheirItems) {
  SignIn();
  const auto window = ui::Get<DailyMissionRewardWindow>();
  App::ScreenManager()->AppendWindow(window);
  std::vector<std::string> shown;
  window->ShowReward.Bind(window.Get(),
                          [&] { shown.push_back(ui.Get<Text>(window, "_NumText").GetText()); });
  // All three amounts are given before a frame runs. The expected texts show that the label has
  // moved on by the time of the event: 2 after the first, 30 after the second, and still 30 after
  // the last, which has no follower.
  for (const int amount : {1, 2, 30}) window->Activate(amount);
  RunFor(1);
  ui.Picture("reward_badge");
  ASSERT_TRUE(PlayUntil([&] { return !window->Active(); }));
  EXPECT_THAT(shown, ElementsAre("2", "30", "30"));

  // The parts of one reward show one after another, and a chest or a thing goes to the popup.
  LocalAnnex reward;
  reward.softCurrency = 400;
  reward.score = 40;
  App::ShowCollected(reward, {}, {});
  EXPECT_THAT(WatchBadge(*this), ElementsAre("400", "40"));
  // With a pattern in it the same reward leaves the badges and comes as three cards: coins, score
  // and pattern.
  reward.patterns = {Catalogue::Current().tankPatterns[0]};
  App::ShowCollected(reward, {}, {});
  EXPECT_EQ(CollectRewards(*this).size(), 3);
  // ShowOneByOne keeps to the badges even with a pattern, which goes first with its hours.
  App::ShowOneByOne(reward, {}, {});
  EXPECT_THAT(WatchBadge(*this), ElementsAre(testing::EndsWith("h"), "400", "40"));

  ui.Present<NewItemPopup>(
      "new_coupon", [](NewItemPopup& popup) { popup.Setup(App::IapDiscountCashCoupons()[0]); });
  ui.Present<NewTankWindow>("new_tank_card",
                            [](NewTankWindow& card) { card.Init(Catalogue::Current().tanks[5]); });
  for (const Def<TokenData>& token : App::TankTokenDatas()) {
    // The cast gives null for other kinds of token, so only raffle tickets are shown.
    if (const auto tickets = token.As<RaffleTicketsData>())
      ui.Present<NewItemPopup>("new_tickets", [&](NewItemPopup& popup) { popup.Setup(tickets); });
  }
}

}  // namespace
