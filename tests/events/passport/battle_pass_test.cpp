/*
 * These tests play the passes through the app's own windows against a local server. Record reads
 * the client's running pass of a category: 0 is the pass that OpenPass shows, 1 the one in
 * MilitaryMeritWindow, and 2 the one of the points war. A test enters, sets up the player or the
 * clock, taps its way through, and then compares scores, claimed levels and currencies with what
 * it noted before. Many end with ExpectBothSidesAgree, so a change must hold on the client and on
 * the server. WarPassTest adds the start just before a pause and counts the letters that pay a
 * season.
 */
#include "app/clock.h"
#include "app/managers.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/activity/feature_records.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_shop/integral_shop_window.h"
#include "events/passport/passport_access_to_points_popup.h"
#include "events/passport/passport_description_popup.h"
#include "events/passport/passport_list_item.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_obtain_item_popup.h"
#include "events/passport/passport_purchase_popup.h"
#include "events/passport/passport_rewards_area.h"
#include "events/passport/passport_util.h"
#include "events/passport/passport_window.h"
#include "events/passport/unlock_extra_tips.h"
#include "events/tower_of_fortune/tower_popups.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/top_bar/top_bar.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/passport/pass_score.h"
#include "local_server/world/pauses.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/mail/mail.h"
#include "support/game/buyer_test.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "ui/popups/popup_builder.h"

namespace {

struct BattlePassTest : ClaimsTest {
  static Ref<PassportWindow> Pass() { return ui::Get<PassportWindow>(); }
  // RunningPass gives null when no pass of the category runs, and this dereferences it without a
  // check. Call it only while a pass runs, and compare the pointer itself around a change of
  // season.
  static const HandlerResponses::MilitaryMerit& Record(int category = 0) {
    return *PassportManager::RunningPass(category);
  }
  // Takes the highest target that the score has reached and returns what lies above it. With
  // targets at 10, 20 and 30, a score of 25 gives 5. Below the first target nothing is reached, so
  // the whole score comes back.
  static int PointsIntoLevel(int score) {
    int reached = 0;
    for (const auto& level : PassportUtil::SeasonOf(&Record())->contents)
      if (level.target <= score) reached = std::max(reached, level.target);
    return score - reached;
  }
  // A failed ASSERT in here ends this helper but not the test that called it, so the test goes on
  // and its later taps fail too.
  void OpenPass() {
    Wait(6);  // The day's first toast goes.
    ui.Tap(ui::Get<GarageLeftPanel>(), "_passPortContentGo");
    ASSERT_TRUE(Shows(Pass()));
    Wait(2);  // The level moves to its new place.
  }
};

TEST_F(BattlePassTest, TheTrackShowsWhatWaitsAndPaysItOnce) {
  Enter();
  ui.Picture("home_with_pass");
  OpenPass();
  ui.Picture("pass");
  ui.Tap(Pass(), "_tips/_extraButton");
  Wait(1);
  ui.Picture("pass_reward");
  for (PassportListItem* level : Pass()->Object().GetComponentsInChildren<PassportListItem>())
    if (ui.TextOf(level, "_levelText") == "9") ui.Tap(level, "_normalButton");
  Wait(1);
  ui.Picture("pass_reward_chosen");
  ui.Tap(Pass(), "_premiumSide");
  EXPECT_TRUE(ui.Visible(Pass(), "_rewardArea/_introducePanel"));

  // Before any scrolling neither arrow shows. The jump to 25 leaves the right one hidden, and the
  // tap on the left one must bring the list back until 6 is its first visible entry and the arrow
  // goes.
  EXPECT_FALSE(ui.Visible(Pass(), "_leftArrow") || ui.Visible(Pass(), "_rightArrow"));
  ui.Get<ListView>(Pass(), "_scroller").JumpTo(25);
  Wait(0.2);
  EXPECT_FALSE(ui.Visible(Pass(), "_rightArrow"));
  ui.Picture("pass_far");
  ui.Tap(Pass(), "_leftArrow");
  Wait(1);
  EXPECT_FALSE(ui.Visible(Pass(), "_leftArrow"));
  EXPECT_EQ(ui.Get<ListView>(Pass(), "_scroller").FirstVisible(), 6);

  // Noted before the claim. The later check allows an equal sum, as it asks just that claiming
  // takes no coins away.
  const int coins = Profile().SoftCurrency();
  ui.Tap(Pass(), "_collectAllButton");
  // The second tap comes before the first claim can have been shown. It must not claim the levels
  // again: receivedRewards is a list, and a second claim could leave more than the nine entries
  // expected below.
  ui.Tap(Pass(), "_collectAllButton");
  ASSERT_TRUE(PlayUntil([&] { return Stack().Count() > 2; }));
  Wait(2);
  ui.Picture("pass_claimed");
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  EXPECT_GE(Profile().SoftCurrency(), coins);
  // Two windows on the stack are home and the pass above it. Home alone counts as one.
  ASSERT_TRUE(BackAt(2));
  EXPECT_EQ(Record().receivedRewards.size(), 9u);
  ExpectBothSidesAgree();
}

TEST_F(BattlePassTest, LevelsAreSoldForGems) {
  Enter();
  // The gems are written into the player's data by the edit, and the Resync after it brings them
  // to the client before the pass opens.
  EditPlayer([](Json& user) { user.Set("hardCurrency", 100'000); });
  Resync();
  OpenPass();
  const auto popup = ui::Get<PassportPurchasePopup>();
  ui.Tap(Pass(), "_purchaseLevelButton");
  ASSERT_TRUE(Shows(popup));
  ui.Tap(popup, "_plusButton");
  ui.Picture("pass_levels");
  // Both values must be read before the purchase, because the price is checked against the score
  // that was really added and not against a fixed sum.
  const int score = Record().totalScores, gems = Profile().HardCurrency();
  ui.Tap(popup, "_buyButton");
  Settle();
  Wait(1);
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  ASSERT_TRUE(BackAt(2));
  EXPECT_GT(Record().totalScores, score);
  // A point costs a quarter of a gem, and the cast drops the fraction: 250 points cost 62 gems,
  // not 62.5.
  EXPECT_EQ(gems - Profile().HardCurrency(),
            static_cast<int>(0.25f * static_cast<float>(Record().totalScores - score)));
  ExpectBothSidesAgree();

  // The last level can be bought too, and then the button only tells why there are no more.
  EXPECT_FALSE(ui.Visible(Pass(), "_cantBuyLevelButton"));
  ui.Tap(Pass(), "_purchaseLevelButton");
  ASSERT_TRUE(Shows(popup));
  // OnPlus is called directly, more often than there should be levels left. The choice must stop
  // at the last level, or the purchase button would not give way to the other one below.
  for (int level = 0; level < 30; ++level) popup->OnPlus();
  ui.Tap(popup, "_buyButton");
  Settle();
  Wait(1);
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  ASSERT_TRUE(BackAt(2));
  Wait(3);
  EXPECT_FALSE(ui.Visible(Pass(), "_purchaseLevelButton"));
  ui.Tap(Pass(), "_cantBuyLevelButton");
  Wait(0.5);
  ui.Picture("pass_complete");
}

TEST_F(BattlePassTest, AQuestionThatOutlastsTheSeasonSellsNothing) {
  Enter();
  EditPlayer([](Json& user) { user.Set("hardCurrency", 100'000); });
  Resync();
  OpenPass();
  ui.Tap(Pass(), "_purchaseLevelButton");
  const auto popup = ui::Get<PassportPurchasePopup>();
  ASSERT_TRUE(Shows(popup));
  ui.Tap(popup, "_buyButton");
  Settle();
  Wait(1);
  // The round must be noted while the old season runs, since Record shows the new one as soon as
  // the client has it.
  const int round = Record().round;
  // One second past the end is enough to close the season while the question about the purchase is
  // still open.
  PassTime(Record().endDate - App::ServerTime() + TimeSpan::FromSeconds(1));
  // Between two seasons there may be no running pass, so the pointer is tested before its round is
  // read.
  ASSERT_TRUE(PlayUntil([&] {
    const auto* pass = PassportManager::RunningPass(0);
    return pass && pass->round == round + 1;
  }));
  // This says yes to a question that was asked in the old season. The new one must stay at zero
  // points, so the answer may not be carried over to it.
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  Wait(2);
  EXPECT_EQ(Record().totalScores, 0);
  ExpectBothSidesAgree();
}

TEST_F(BattlePassTest, BeforeTheFirstLevelOneLevelBuysTheFirst) {
  Enter({.battles = 8});
  EditPlayer([](Json& user) { user.Set("hardCurrency", 1000); });
  Resync();
  App::ScreenManager()->ShowScreen(Screens::MilitaryMerit);
  const Ref<PassportWindow> road = MilitaryMeritWindow.Get();
  ASSERT_TRUE(Shows(road));
  // The test needs a score below the first target, and the assertion after this stops it if eight
  // battles have already brought more.
  const int first = PassportUtil::SeasonOf(&Record(1))->contents.front().target;
  ASSERT_LT(Record(1).totalScores, first);
  ui.Tap(road, "_purchaseLevelButton");
  const auto popup = ui::Get<PassportPurchasePopup>();
  ASSERT_TRUE(Shows(popup));
  // Four taps try to go below one level. The choice must stay at one, so that the purchase still
  // buys something.
  for (int i = 0; i < 4; ++i) ui.Tap(popup, "_reduceButton");
  ui.Tap(popup, "_buyButton");
  // The score must land exactly on the first target. A purchase before the first level thus adds
  // what is missing: with a target of 10 and a score of 4 it would add 6.
  EXPECT_TRUE(PlayUntil([&] { return Record(1).totalScores == first; }));
}

TEST_F(BattlePassTest, TheDeluxePackOpensTheExtraTrackAndAddsLevels) {
  Enter();
  OpenPass();
  const int score = Record().totalScores;
  ui.Tap(Pass(), "_rewardArea/_unlockExtraButton");
  const auto popup = ui::Get<PassportPurchaseExtraPopup>();
  ASSERT_TRUE(Shows(popup));
  ui.Picture("pass_editions");
  ui.Tap(popup, "_purchaseDeluxeEditionButton");
  AnswerPaySheet(*this);
  // The rewards of the pack itself come first, and the tips about the opened track appear after
  // they are collected.
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(3));
  ASSERT_TRUE(Shows(ui::Get<UnlockExtraTips>()));
  ui.Picture("pass_unlocked");
  ui.PressBack();
  ASSERT_TRUE(BackAt(2));
  EXPECT_TRUE(Record().hasExtraRewards);
  EXPECT_GT(Record().totalScores, score);
  // The added levels move the score on without touching the progress inside a level. With targets
  // at 100, 200 and 300, a score of 130 may become 230, which is again 30 points in.
  EXPECT_EQ(PointsIntoLevel(Record().totalScores), PointsIntoLevel(score));
  Wait(3);
  ui.Picture("pass_premium");
  ui.Tap(Pass(), "_collectAllButton");
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  ExpectBothSidesAgree();
}

TEST_F(BattlePassTest, APremiumRoadBoughtWithItsDiscountPaysWhatWaitsAtOnce) {
  Enter({.battles = 8});
  // Waits for the answer about category 1, so the lines after a call can rely on the new record.
  const auto refresh = [&] { Await(App::Get<PassportManager>().Refresh(1)); };
  refresh();
  // Leaves two days of the season, the time in which the discount is pictured below. The first
  // refresh is needed because the end date is read from the record.
  PassTime(Record(1).endDate - App::ServerTime() - TimeSpan::FromDays(2));
  const Json::Object battle{{"kills", 3},
                            {"win", true},
                            {"maxComboMultiplier", 3},
                            {"commonPowerupsUsed", 6},
                            {"hitsAtEnemyRear", 10}};
  // The battle is reported through the client's own handler with a fresh id. The Resync and the
  // refresh after it bring its points into the record before the road opens.
  Await(App::GetMetagameHandlerClient().OfflineMatchEnd(
      Json::Object{{"reportId", UniqueId::Generate()}, {"results", Json(battle)}}));
  Resync();
  refresh();
  const Ref<PassportWindow> road = MilitaryMeritWindow.Get();
  App::ScreenManager()->ShowScreen(Screens::MilitaryMerit);
  ASSERT_TRUE(Shows(road));
  Wait(3);
  ui.Picture("pass_honour_discount");
  ui.Tap(road, "_collectAllButton");
  const auto claimed = ui::Get<PassportObtainItemPopup>();
  // The purchase button is on the popup that reveals the claimed rewards, so the test waits until
  // the popup is still revealing but may already be closed.
  ASSERT_TRUE(PlayUntil([&] { return claimed->IsRevealing() && claimed->CanClose(); }));
  Wait(1);
  ui.Picture("pass_honour_claimed");
  ui.Tap(claimed, "_buyExtraPassButton");
  AnswerPaySheet(*this);
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(1));
  ASSERT_TRUE(Shows(ui::Get<UnlockExtraTips>()));
  ui.Picture("pass_honour_unlocked");
  ui.PressBack();
  // Closing the tips brings a second set of rewards without another tap on the collect button.
  // These are the extra ones of levels already reached, which the check of receivedExtraRewards
  // confirms.
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  EXPECT_FALSE(Record(1).receivedExtraRewards.empty());
  ExpectBothSidesAgree();
}

TEST_F(BattlePassTest, PointsBuyTheExtraTrackToo) {
  Enter();
  EditPlayer([](Json& user) { user.Set("pointCurrency", 1500); });
  Resync();
  OpenPass();
  ui.Tap(Pass(), "_rewardArea/_unlockExtraButton");
  const auto popup = ui::Get<PassportPurchaseExtraPopup>();
  ASSERT_TRUE(Shows(popup));
  // Switches the popup from money to points, so that the purchase is answered by a question in the
  // app and not by a pay sheet.
  ui.Tap(popup, "_buyModeUiController/_modeButton");
  ui.Settle();
  ui.Picture("pass_editions_points");
  ui.Tap(popup, "_purchaseButton");
  ui.Settle();
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  ASSERT_TRUE(Shows(ui::Get<UnlockExtraTips>()));
  // The track costs 1000 points: 1500 were given and 500 must be left.
  EXPECT_EQ(Profile().PointCurrency(), 500);
  EXPECT_TRUE(Record().hasExtraRewards);
  ui.PressBack();
  ASSERT_TRUE(BackAt(2));
  // The opened track must leave a level to claim, so the search for the first one has to find an
  // index.
  EXPECT_GE(Pass()->GetFirstActivateIndex(), 0);
  ExpectBothSidesAgree();
}

TEST_F(BattlePassTest, TheRulesAndTheWaysToEarnPointsAreExplained) {
  Enter();
  OpenPass();
  ui.Tap(Pass(), "_accessToPointsButton");
  ASSERT_TRUE(Shows(ui::Get<PassportAccessToPointsPopup>()));
  ui.Picture("pass_points");
  ui.PressBack();
  ASSERT_TRUE(Shows(Pass()));
  // While the tower is closed, its row has a lock.
  App::TowerOfFortuneEntryPopup()->Object().Destroy();
  Wait(0.1);
  ui.Tap(Pass(), "_accessToPointsButton");
  ASSERT_TRUE(Shows(ui::Get<PassportAccessToPointsPopup>()));
  ui.Picture("pass_points_locked");
  ui.PressBack();
  ASSERT_TRUE(Shows(Pass()));
  Pass()->OpenDescriptionPopup();
  ASSERT_TRUE(Shows(ui::Get<PassportDescriptionPopup>()));
  // The rules borrow the top bar, which has to show a way back and the title of the pass while
  // they are open.
  EXPECT_TRUE(ui.Visible(ui::Get<TopBar>(), "_backButton"));
  EXPECT_EQ(ui.TextOf(ui::Get<TopBar>(), "_backTitleText"),
            LocalizationKey("pass.title").GetLocalized());
  ui.Picture("pass_rules");
  ui.PressBack();
  ASSERT_TRUE(Shows(Pass()));
  ui.Tap(Pass(), "_vipButton");
  ASSERT_TRUE(Shows(ui::Get<SubscriptionOfferPopUp>()));
  ui.PressBack();
  ASSERT_TRUE(Shows(Pass()));
  ui.PressBack();
  ASSERT_TRUE(BackAt(1));

  ui.Tap(ui::Get<GarageRightPanel>(), "PassportButton");
  ASSERT_TRUE(Shows(MilitaryMeritWindow.Get()));
  Wait(2);
  ui.Picture("pass_honour");
  ui.Tap(MilitaryMeritWindow.Get(), "_accessToPointsButton");
  ASSERT_TRUE(Shows(ui::Get<PassportAccessToPointsPopup>()));
  ui.Picture("pass_honour_points");
}

// What a battle brings, and the day's limits. The first pass counts kills and victories, and the
// second has missions.
TEST_F(BattlePassTest, BattlesMoveThePassesUpToTheDaysLimits) {
  Enter({.battles = 8});
  struct Case {
    Json::Object results;
    int season, honour;  // What the battle adds.
  };
  // The cases share one player and one day, so their order matters. A kill gives 5 season points:
  // the second and third cases use 15 and 5 of the daily 200, which leaves 180 for the 90 kills,
  // though they would be worth 450. The last case finds the limit used up and adds just the 10 of
  // the battle. Each battle also brings 2 honour points, and completed missions add the rest.
  const Case cases[] = {
      {{{"kills", 0}, {"win", false}}, 10, 2},
      {{{"kills", 3}, {"win", true}}, 10 + 15 + 20, 2 + 25},
      {{{"kills", 1}, {"win", true}, {"maxComboMultiplier", 3}}, 10 + 5 + 20, 2 + 25},
      {{{"kills", 0}, {"commonPowerupsUsed", 4}, {"hitsAtEnemyRear", 10}}, 10, 2 + 25},
      {{{"kills", 0}, {"commonPowerupsUsed", 1}, {"rarePowerupsUsed", 1}}, 10, 2 + 20},
      {{{"kills", 90}, {"win", false}}, 10 + 180, 2},  // 200 a day for kills.
      {{{"kills", 5}, {"win", false}}, 10, 2},
  };
  // The battles are settled on the server alone, so the client learns its new scores from these
  // two requests.
  const auto refresh = [&] {
    for (int category : {0, 1}) Await(App::Get<PassportManager>().Refresh(category));
  };
  refresh();
  int number = 0;
  for (const Case& each : cases) {
    // The trace stores the number when it is made, so raising the counter below does not change
    // the message. The first case is 0.
    SCOPED_TRACE(number);
    const int season = Record(0).totalScores, honour = Record(1).totalScores;
    ++number;
    const Json results = each.results;
    server->Transact([&results](LocalServer::Transaction& transaction) {
      const Def<PlayData> play = Catalogue::Current().playDatas[0];
      LocalServer::EndBattle(transaction.LedgerOf(kPlayer), {*play->Mode(), results, play});
    });
    refresh();
    EXPECT_EQ(Record(0).totalScores - season, each.season);
    EXPECT_EQ(Record(1).totalScores - honour, each.honour);
  }
}

TEST_F(BattlePassTest, ThePointsWarsPassOutlivesANewConnection) {
  Enter();
  // The war's pass is asked for once. After the Resync the test does not ask again, so the client
  // itself has to bring the pass back.
  App::Get<PassportManager>().Refresh(2);
  ASSERT_TRUE(PlayUntil([] { return PassportManager::RunningPass(2) != nullptr; }));
  Resync();
  EXPECT_TRUE(PlayUntil([] { return PassportManager::RunningPass(2) != nullptr; }));
}

// The rewards of the old season come by mail at once.
TEST_F(BattlePassTest, ASeasonsEndClosesTheWindowAndLosesNothing) {
  Enter();
  OpenPass();
  const int round = Record().round;
  PassTime(Record().endDate - App::ServerTime() + TimeSpan::FromSeconds(1));
  // Nothing is tapped here: the window must close by itself when its season ends.
  ASSERT_TRUE(PlayUntil([] { return !ui::Get<PassportWindow>()->Active(); }));
  Wait(1);
  PressBackToHome();  // The reconnect may show a reward of the new day.
  ASSERT_TRUE(PlayUntil([] { return PassportManager::RunningPass(0) != nullptr; }));
  EXPECT_EQ(Record().round, round + 1);
  EXPECT_EQ(Record().totalScores, 0);
  // The letters are fetched before they are counted, because the season was closed on the server.
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  // A letter may lack its data or its annex, so both are tested before the coins are read. Exactly
  // one match is wanted: none would mean lost rewards, and two would mean a double payment.
  const auto holdsTheRest = [](const App::NewEmailData& mail) {
    const auto& letter = mail.UserEmailData;
    return mail.Title() == "Honour road: your rewards" && letter && letter->annex &&
           letter->annex->softCurrency > 0;
  };
  EXPECT_EQ(std::ranges::count_if(App::MailboxDatas(), holdsTheRest), 1);
  ExpectBothSidesAgree();
  OpenPass();
  ui.Picture("pass_new_season");
}

// On the last evening of a points war, after which its pass pauses for two weeks.
struct WarPassTest : BattlePassTest {
  static constexpr int kWar = 2;

  void EnterBeforeThePause() {
    // Switches the pauses on. This has to come before the clock moves, or the next season could
    // follow without a gap.
    server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = false; });
    const LocalServer::Schedule ends{.every = LocalServer::Days(28)};
    const DateTime now = Time::Device().Utc();
    // Stops twenty minutes before the next start in the 28-day schedule, where the war ends. The
    // tests then pass thirty minutes, which puts them ten minutes into the pause.
    PassTime(ends.Next(now).start - now - TimeSpan::FromMinutes(20));
    Enter();
    Earn(600);
  }
  // Adds points on the server without a battle. The client's record does not show them until
  // Refreshed has asked for it.
  void Earn(int score) {
    server->Transact([=](LocalServer::Transaction& transaction) {
      LocalServer::AddPassScore(transaction.LedgerOf(kPlayer), score, kWar);
    });
  }
  // The record of the season that runs, or of the next one.
  const HandlerResponses::MilitaryMerit& Refreshed() {
    // Reads from the profile and not from RunningPass, which is null during the pause.
    Await(App::Get<PassportManager>().Refresh(kWar));
    return *Profile().GetMilitaryMeritData(kWar);
  }
  // Stops at the open pay sheet. The test decides whether AnswerPaySheet comes before or after the
  // end of the war.
  void BeginToBuyTheTrack() {
    App::Store().Buy(BuyerTest::NewPack("WarPass"));
    EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
  }
};

constexpr int kCoins = 900, kExtraCoins = 3000;  // Of the levels that wait.

TEST_F(WarPassTest, ItsSeasonPaysAtOnceAndOnceAndThePauseEarnsNothing) {
  EnterBeforeThePause();
  BeginToBuyTheTrack();
  AnswerPaySheet(*this);
  // The payment was confirmed in time, so one letter must hold the normal and the extra coins
  // together, 900 + 3000 = 3900.
  PassTime(TimeSpan::FromMinutes(30));
  // The visits fall at about ten minutes, six days and twelve days into the pause of fourteen. The
  // last step leads past it, so the check after the loop sees the next season, where the old
  // purchase no longer counts.
  for (int visit = 0; visit < 3; ++visit) {
    EXPECT_EQ(LettersWithCoins(kCoins + kExtraCoins), 1);
    Earn(500);
    EXPECT_EQ(Refreshed().totalScores, 0);
    PassTime(TimeSpan::FromDays(6));
  }
  EXPECT_FALSE(Refreshed().hasExtraRewards);
  ExpectBothSidesAgree();
}

TEST_F(WarPassTest, APaymentThatIsConfirmedInThePauseOpensTheNextSeason) {
  EnterBeforeThePause();
  // Noted before the war ends, to show later that the payment opened the track of the following
  // round.
  const int round = Refreshed().round;
  BeginToBuyTheTrack();
  PassTime(TimeSpan::FromMinutes(30));
  AnswerPaySheet(*this);
  // The payment came too late for the old season, so its letter holds the normal coins alone. It
  // must stay the one letter of that sum when the next season begins.
  EXPECT_EQ(LettersWithCoins(kCoins), 1);
  EXPECT_FALSE(PassportManager::RunningPass(kWar));
  PassTime(TimeSpan::FromDays(14));
  EXPECT_EQ(LettersWithCoins(kCoins), 1);
  EXPECT_EQ(Refreshed().round, round + 1);
  ASSERT_TRUE(PassportManager::RunningPass(kWar));
  EXPECT_TRUE(Refreshed().hasExtraRewards);
  Earn(100);
  // A hundred points must be enough for something to be claimable, and the notification shows that
  // the new season accepts them.
  EXPECT_TRUE(PassportUtil::Notification(&Refreshed()));
}

// The popup about claimed rewards outlasts the war, and offers the extra rewards of its season.
TEST_F(WarPassTest, ItsTabClosesAndNothingIsSoldInThePause) {
  EnterBeforeThePause();
  const auto shop = ui::Get<IntegralShopWindow>();
  const auto tab = shop->IntegralPassPortWindow();
  App::IntegralShopManager().ShowIntegralWindow(tab);
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(tab, "_collectAllButton"); }));
  Wait(2);
  ui.Tap(tab, "_collectAllButton");
  const auto popup = ui::Get<PassportObtainItemPopup>();
  ASSERT_TRUE(Shows(popup));
  Wait(2);
  PassTime(TimeSpan::FromMinutes(30));
  // The popup was opened during the war, but its offer is tapped after the end. No pay sheet may
  // appear, and the shop has to close.
  ui.Tap(popup, "_buyExtraPassButton");
  Wait(2);
  EXPECT_FALSE(TestBilling().Sheet());
  EXPECT_TRUE(PlayUntil([&] { return !shop->Active(); }));
  PressBackToHome();
  // Opening the tab in the pause must end with home alone on the stack. After fourteen more days
  // the same call has to keep the shop open.
  App::IntegralShopManager().ShowIntegralWindow(tab);
  EXPECT_TRUE(PlayUntil([&] { return !shop->Active() && Stack().Count() == 1; }));
  PassTime(TimeSpan::FromDays(14));
  PressBackToHome();
  App::IntegralShopManager().ShowIntegralWindow(tab);
  Wait(2);
  EXPECT_TRUE(shop->Active());
}

}  // namespace
