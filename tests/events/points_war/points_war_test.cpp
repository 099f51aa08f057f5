// The points war: a battle for its points, and the shop that takes them.
#include <gmock/gmock.h>

#include <numeric>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/scenes.h"
#include "battle/modes/game_status.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/services/services.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "events/integral_shop/integral_shop_card_item.h"
#include "events/integral_shop/integral_shop_lottery_window.h"
#include "events/integral_shop/integral_shop_store_window.h"
#include "events/integral_shop/integral_shop_window.h"
#include "events/integral_shop/light_sequence.h"
#include "events/integral_shop/points_popups.h"
#include "events/integral_war/integral_war_join_match_window.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/passport/passport_access_to_points_popup.h"
#include "events/passport/passport_manager.h"
#include "garage/customs/customs_list_window.h"
#include "garage/customs/customs_sources.h"
#include "garage/customs/decorate_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/right_panel/right_panel_popups.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/ledger.h"
#include "match/hud/game_hud.h"
#include "match/start_battle_controller.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "ui/popups/popup_builder.h"

namespace {

using testing::SizeIs;

TEST(LightSequenceTest, TheLightPassesEachPrizeOnceAndStopsOnTheLast) {
  // The fixed seed makes the 3000 rounds the same in each run, so a failure can be repeated.
  Random random(7);
  for (int round = 0; round < 3000; ++round) {
    std::vector<int> candidates(random.Range(1, 16));
    std::iota(candidates.begin(), candidates.end(), 1);
    std::vector<int> left = candidates, drawn;
    // About a third of the rounds draw ten prizes and the others one. With fewer than ten
    // candidates the loop ends when none is left, so a full clearance is covered too.
    for (int i = random.Range(0, 3) == 0 ? 10 : 1; i > 0 && !left.empty(); --i) {
      // A drawn prize is taken out of the rest, so no id can be drawn twice in a round.
      const auto next = left.begin() + random.Range(0, static_cast<int>(left.size()));
      drawn.push_back(*next);
      left.erase(next);
    }
    const std::vector<LightStep> steps = LightSequence({}, candidates, drawn, random);
    std::vector<int> shown;
    for (size_t i = 0; i < steps.size(); ++i) {
      ASSERT_THAT(candidates, testing::Contains(steps[i].id));
      // The wait must grow strictly from step to step. Two equal values in a row already fail.
      if (i > 0) ASSERT_GT(steps[i].waitTime, steps[i - 1].waitTime);
      if (steps[i].isReward) shown.push_back(steps[i].id);
    }
    // The light may stop at the prizes in another order than they were drawn, but none may be
    // missing or repeated, and the last stop has to be the last one drawn.
    ASSERT_THAT(shown, testing::UnorderedElementsAreArray(drawn));
    ASSERT_EQ(shown.back(), drawn.back());
  }
}

// Opens the shop from home and finds its parts for the tests. Open has to run before Tab or
// Lottery are used, since these work on the shop's window.
struct PointsShop : ClaimsTest {
  static IntegralShopManager& Shop() { return App::IntegralShopManager(); }

  void Open() {
    Enter();
    Wait(8);  // The toasts of the day's first visit have gone then.
    // The shop is not ready at once after entering, so its window is requested only when CanShow
    // agrees.
    ASSERT_TRUE(PlayUntil([] { return Shop().CanShow(); }));
    Shop().ShowIntegralWindow();
    ASSERT_TRUE(Shows(ui::Get<IntegralShopWindow>()));
    Wait(1);
  }
  void Tab(const char* button) {
    ui.Tap(ui::Get<IntegralShopWindow>(), button);
    Wait(1);
  }
  Ref<IntegralShopLotteryWindow> Lottery() {
    return ui::Get<IntegralShopWindow>()->LotteryWindow();
  }
  // Passes over inactive tiles, even if they hold the pack. A missing pack throws, which ends the
  // test with a clear message where a null result would fail later.
  IntegralShopStoreItem& Item(const IntegralShopStoreWindow& store, std::string_view pack) {
    for (const auto& item : store.Items()) {
      if (item->ActiveSelf() && item->Pack()->AssetName() == pack) return *item;
    }
    throw std::runtime_error("no such pack");
  }
  void GivePoints(int amount) {
    EditPlayer([=](Json& user) {
      user.Member("tokenCollection").Set("b9b3c3cf-335f-8839-b0b9-1ea30edf1b40", amount);
    });
    Resync();
    Wait(0.5);
  }
};

TEST_F(PointsShop, ItComesHomeWithTheBattleThatReachesItsLevel) {
  Enter({.battles = 44});
  Wait(1);
  // Asks the customs sources and not the shop, to show that the trails appear and disappear
  // together with it.
  const auto sellsTrails = [] {
    return std::ranges::count(RunningSources(CustomsKind::Trail),
                              ActityCustomsType::IntegralWarStore, &CustomsSource::type) > 0;
  };
  EXPECT_FALSE(Shop().CanShow() || sellsTrails());
  // The battle that reaches the level is settled on the server. As the client did not play it, its
  // own count is raised by hand below, and that has to be enough to bring the shop without a new
  // sign-in.
  server->Transact([](LocalServer::Transaction& transaction) {
    const auto play = Catalogue::Current().Find<PlayData>("FreeForAllSaltpan");
    LocalServer::EndBattle(transaction.LedgerOf(kPlayer), {*play->Mode(), Json::Object{}, play});
  });
  User::BattleStats stats = Profile().Stats();
  ++stats.Battles;
  Profile().SetStats(stats);
  EXPECT_TRUE(PlayUntil([] { return Shop().CanShow(); }, 5));
  EXPECT_TRUE(sellsTrails());
}

TEST_F(PointsShop, TheLotteryTakesPointsAndGreysWhatIsWon) {
  Open();
  EXPECT_EQ(Shop().CurrentAmount(), 640);
  ui.Picture("points_lottery");
  ui::Get<IntegralShopWindow>()->ShowRule();
  Wait(0.5);
  ui.Picture("points_odds");
  ui.Tap(ui::Get<IntegralShopWindow>(), "CloseRule");

  ui.Tap(Lottery(), "_playOnce");
  // The second tap must not start another draw. One draw costs 30 points, so 640 becomes 610.
  ui.Tap(Lottery(), "_playOnce");
  ASSERT_TRUE(PlayUntil([] { return Shop().HistoryRewards.size() == 1; }));
  EXPECT_EQ(Shop().CurrentAmount(), 610);
  // Looks for a lit tile anywhere in the lottery, because the light moves and the test cannot know
  // where it is.
  const auto light = [&] {
    const auto tiles = Lottery()->Object().GetComponentsInChildren<IntegralShopCardItem>();
    return std::ranges::any_of(tiles, [&](auto* tile) { return ui.Visible(tile, "_light1"); });
  };
  ASSERT_TRUE(PlayUntil(light, 2));
  ui.Picture("points_draw_runs");
  Tab("_btn_shop");  // Only a toast.
  EXPECT_TRUE(Lottery()->ActiveInHierarchy());
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  ExpectBothSidesAgree();

  ui.Tap(Lottery(), "_skipButton");
  ui.Tap(Lottery(), "_playTenth");
  // Ten draws join the first, so the history holds 11. They cost 300 points, which leaves 310 of
  // the 610.
  ASSERT_TRUE(PlayUntil([] { return Shop().HistoryRewards.size() == 11; }));
  Wait(1);
  ui.Picture("points_ten_won");
  const auto popup = ui::Get<ObtainItemPopupView>();
  for (int page = 0; popup->IsRevealing(); ++page) {  // All, and then what is in each chest.
    EXPECT_FALSE(CollectRewards(*this).empty());
    if (popup->IsRevealing()) ui.Picture(fmt::format("points_ten_page_{}", page));
  }
  while (Stack().Count() > 2) {
    ui.PressBack();
    Wait(1);
  }
  Wait(0.5);
  ui.Picture("points_lottery_later");
  EXPECT_EQ(Shop().CurrentAmount(), 310);
  // Chance decides whether the grand prize is among the eleven. If it is not, the lucky count must
  // have risen with each draw.
  EXPECT_TRUE(Shop().IsDrawn(Shop().FinialRewardId()) || Shop().CurrentLucky == 11);
  ExpectBothSidesAgree();

  ui::Get<IntegralShopWindow>()->ShowRule();
  Wait(0.5);
  ui.Picture("points_odds_later");
  const auto rows =
      ui::Get<IntegralShopWindow>()->Object().GetComponentsInChildren<IntegralShopRuleCardItem>();
  const auto oddsOf = [&](auto* row) { return ui.TextOf(*row, "_percent"); };
  // Without the grand prize in eleven draws, it is certain.
  const bool isSure = !Shop().IsDrawn(Shop().FinialRewardId());
  // There are fifteen prizes. If the grand one is won, the eleven drawn ones show zero. If not, it
  // takes the whole chance and the other fourteen show zero.
  EXPECT_EQ(std::ranges::count(rows, "0.00%", oddsOf), isSure ? 14 : 11);
  ui.Tap(ui::Get<IntegralShopWindow>(), "CloseRule");

  // Four prizes are left, which is too few for ten draws. A refill brings all back.
  ui.Tap(Lottery(), "_playTenth");
  EXPECT_THAT(Shop().HistoryRewards, SizeIs(11));
  // Read before the refill, which is paid in gems and must cost exactly the price in the lottery's
  // data.
  const int gems = Profile().HardCurrency();
  ui.Tap(Lottery(), "_resetButton");
  Wait(0.5);
  ui.Picture("points_refill");
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  ASSERT_TRUE(PlayUntil([] { return Shop().HistoryRewards.empty(); }));
  EXPECT_EQ(Profile().HardCurrency(), gems - Shop().Lottery()->resetPoolHardCost);
  ExpectBothSidesAgree();
}

TEST_F(PointsShop, BothStoresSellUpToTheirLimits) {
  Open();
  Tab("_btn_shop");
  ui.Picture("points_store");
  const IntegralShopStoreWindow& store = *ui::Get<IntegralShopWindow>()->NormalStoreWindow();
  EXPECT_TRUE(Shop().CanFreeStore());
  // The money price is kept as shown, so the test can switch to points and back without knowing
  // the currency or the sum.
  const std::string money = ui.TextOf(Item(store, "WarBundle"), "_buyButton");
  ui.Tap(ui::Get<IntegralShopWindow>(), "_buyModeUiController/_modeButton");
  EXPECT_EQ(ui.TextOf(Item(store, "WarBundle"), "_buyButton"), "500");
  ui.Picture("points_store_points");
  ui.Tap(ui::Get<IntegralShopWindow>(), "_buyModeUiController/_modeButton");
  EXPECT_EQ(ui.TextOf(Item(store, "WarBundle"), "_buyButton"), money);
  ui.Tap(Item(store, "WarDaily"), "_buyButton");
  // The free pack may be taken once. The second tap must not add its 10 points again, so 640
  // becomes 650 and not 660.
  ui.Tap(Item(store, "WarDaily"), "_buyButton");
  EXPECT_THAT(CollectRewards(*this), SizeIs(2));
  EXPECT_EQ(Shop().CurrentAmount(), 650);
  EXPECT_FALSE(Shop().CanFreeStore());
  EXPECT_FALSE(ui.Visible(Item(store, "WarDaily"), "_buyButton"));
  ui.Tap(Item(store, "WarPurse"), "_buyButton");
  CollectRewards(*this);
  // The purse brings 60 points, from 650 to 710. The banner paint then costs 450 and leaves 260.
  EXPECT_EQ(Shop().CurrentAmount(), 710);
  ExpectBothSidesAgree();

  Tab("_btn_tokenShop");
  ui.Picture("points_exchange");
  const IntegralShopStoreWindow& exchange = *ui::Get<IntegralShopWindow>()->TokenStoreWindow();
  ui.Tap(Item(exchange, "WarBannerPaint"), "_buyButton");
  Wait(1);
  ui.Picture("points_paint_bought");
  EXPECT_THAT(CollectRewards(*this), SizeIs(1));
  EXPECT_EQ(Shop().CurrentAmount(), 260);
  EXPECT_FALSE(ui.Visible(Item(exchange, "WarBannerPaint"), "_buyButton"));
  EXPECT_EQ(exchange.Items()[0]->Pack()->AssetName(), "WarStarDecal");  // What is left goes first.

  // The first tap spends the points, and the second one must not speak of a shortage.
  ui.Tap(Item(exchange, "WarChest"), "_buyButton");
  ui.Tap(Item(exchange, "WarChest"), "_buyButton");
  EXPECT_FALSE(ui::Get<IntegralTokenAcquisitionPopup>()->ActiveInHierarchy());
  CollectRewards(*this);
  // One chest costs 220, so 260 becomes 40. A second one could not be paid from that, which is why
  // the second tap might otherwise raise the popup about missing points.
  EXPECT_EQ(Shop().CurrentAmount(), 40);
  ExpectBothSidesAgree();

  // Too dear now: the popup tells where points come from.
  ui.Tap(Item(exchange, "WarStarDecal"), "_buyButton");
  ASSERT_TRUE(Shows(ui::Get<IntegralTokenAcquisitionPopup>()));
  ui.Picture("points_sources");
  EXPECT_EQ(Shop().CurrentAmount(), 40);
  // The popup's way to the war leads through the choice of modes to the choice of levels, and each
  // window must be shown before the next tap.
  ui.Tap(ui::Get<IntegralTokenAcquisitionPopup>(), "_btnGoWar");
  const auto modes = ui::Get<ModeSelectWindow>();
  ASSERT_TRUE(Shows(modes));
  Wait(1);
  ui.Tap(*modes->GetModeItem(ModeCardType::IntegralWar), "_button");
  ASSERT_TRUE(Shows(ui::Get<LevelSelectController>()));
  Wait(1);
  ui.Picture("points_war_choice");
}

TEST_F(PointsShop, AnEyeShowsThePieceOnTheTankAndWhereItComesFrom) {
  Open();
  Tab("_btn_tokenShop");
  const auto shop = ui::Get<IntegralShopWindow>();
  // Only this store has the trail.
  for (const auto& [pack, kind] : {std::pair("WarBannerPaint", CustomsKind::Parrern),
                                   std::pair("WarConfetti", CustomsKind::Trail)}) {
    const auto tile = Item(*shop->TokenStoreWindow(), pack)
                          .Object()
                          .GetComponentsInChildren<IntegralShopCardItem>()
                          .at(0);
    // The id is read while the shop is still in front, and later compared with what the garage
    // says about the piece.
    const UniqueId piece = IdOf(tile->Data().Data());
    ui.Tap(tile, "_seeButton");
    // The shop has to be covered and the windows at rest before the picture, or it would show them
    // halfway.
    ASSERT_TRUE(PlayUntil([&] { return !Stack().IsOnTop(shop) && !ui.WindowsMove(); }));
    Wait(1);
    ui.Picture(fmt::format("points_tried_{}", pack));
    EXPECT_EQ(SourceOf(kind, piece), ActityCustomsType::IntegralWarStore);
    // Selecting by id works only if the list of this kind really holds the piece, so this also
    // proves that the right list is filled.
    EXPECT_TRUE(ui::Get<DecorateWindow>()->ListOf(kind).Select(piece));
    ui.PressBack();
    ASSERT_TRUE(Shows(shop));
    Wait(1);
  }
}

TEST_F(PointsShop, ThePassIsATabWithMissionsOfItsOwn) {
  Open();
  Tab("_btn_pass");
  Wait(1);
  ui.Picture("points_pass");
  ui.Tap(ui::Get<IntegralShopWindow>()->IntegralPassPortWindow(), "_accessToPointsButton");
  ASSERT_TRUE(Shows(ui::Get<PassportAccessToPointsPopup>()));
  ui.Picture("points_missions");
  // Coming here was the first of them.
  ASSERT_THAT(Shop().Missions()->missions, SizeIs(7));
  EXPECT_TRUE(Shop().Missions()->missions[0].isClaim);

  // At its end the tab stays, and shows the next one.
  ui.PressBack();
  Settle();
  // Despite its name this holds the start date, which tells the old pass from the new one when
  // both are in category 2.
  const DateTime ended = PassportManager::RunningPass(2)->startDate;
  PassTime(TimeSpan::FromDays(14));
  // The pass may be missing for a moment during the change, so null is tested before the dates are
  // compared.
  ASSERT_TRUE(PlayUntil([&] {
    const auto* pass = PassportManager::RunningPass(2);
    return pass && pass->startDate != ended;
  }));
  EXPECT_TRUE(ui::Get<IntegralShopWindow>()->IntegralPassPortWindow()->ActiveInHierarchy());
  Wait(2);
  ui.Picture("points_pass_next");
}

TEST_F(PointsShop, ProgressThatGotLostWithTheLineIsCountedOnce) {
  Enter();
  ASSERT_TRUE(PlayUntil([] { return Shop().CanShow(); }));
  // Looks the mission up anew at each call, so it follows the list when a Resync replaces it. The
  // mission has to exist, as the result of the search is used without a check.
  const auto kills = [] {
    const auto& missions = Shop().Missions()->missions;
    const std::string name(EnumName(IntegralShopManager::MissionType::integralWarKillTank));
    return std::ranges::find(missions, name, &HandlerResponses::IntegralMission::type)->currVal;
  };
  int expected = kills();
  for (const Mishap mishap : {Mishap::Lose, Mishap::Drop}) {
    // The mishap is set for the next mission request and so has to come before the progress. Two
    // steps of 1 follow at once, and the count must rise by exactly 2 whichever mishap strikes.
    server->Next("metagame.integralStoreHandler.setPassMission", mishap);
    Shop().RefreshMission(IntegralShopManager::MissionType::integralWarKillTank, 1);
    Shop().RefreshMission(IntegralShopManager::MissionType::integralWarKillTank, 1);
    expected += 2;
    EXPECT_TRUE(PlayUntil([&] { return kills() == expected; })) << EnumName(mishap);
    Settle();
    // The first check sees the client's count. After the Resync it has to be the same, which would
    // show progress that the server lost or counted twice.
    Resync();
    Wait(0.5);
    EXPECT_EQ(kills(), expected) << EnumName(mishap);
  }
}

TEST_F(PointsShop, ASeasonEndsWithTheShopOpen) {
  Open();
  ui.Tap(Lottery(), "_playOnce");
  CollectRewards(*this);
  const std::string season = Shop().Metadata()->eventId;
  // Read after the first draw and before the delayed one, so the end of the season may not leave
  // more points than this.
  const int points = Shop().CurrentAmount();
  // Holds back the second draw until the season has ended. The test waits for request number 2, as
  // the first draw was number 1, and only then moves the clock.
  server->Next("metagame.integralStoreHandler.lottery", LocalServer::Mishap::Delay);
  ui.Tap(Lottery(), "_playOnce");
  AwaitRequest("metagame.integralStoreHandler.lottery", 2);
  PassTime(TimeSpan::FromDays(14));
  server->ReleaseDelayed();
  // The late answer belongs to the old season. The shop must still arrive at metadata with another
  // event id.
  ASSERT_TRUE(PlayUntil([&] { return Shop().Metadata()->eventId != season; }));
  Settle();
  Resync();  // The passes pay what their ended seasons owe.
  ExpectBothSidesAgree();
  EXPECT_LE(Shop().CurrentAmount(), points);
  // The count is taken when the new season has settled. In the following minute at most one more
  // request may come, so the shop cannot be asking in a loop.
  const size_t asked = server->Received("metagame.integralStoreHandler.getMetadata").size();
  Wait(60);
  EXPECT_LE(server->Received("metagame.integralStoreHandler.getMetadata").size(), asked + 1);
}

TEST_F(PointsShop, TheAnnouncementComesOnceADay) {
  // Set before Enter, because the popups of the visit are decided from there on.
  holdsPopups = false;
  Enter();
  const auto tip = ui::Get<IntegralShopTipPopup>();
  Stack().AppendWindow(tip);
  ASSERT_TRUE(Shows(tip));
  ui.Picture("points_announcement");
  ui.Tap(tip, "_seeButton");
  EXPECT_TRUE(Shows(ui::Get<IntegralShopWindow>()));
}

TEST_F(PointsShop, ALinkLeadsToTheAnnouncementAndLeavesTheDaysOwnToCome) {
  // Hands over a link as soon as someone listens for one, as if the app had been opened by it. It
  // has to be provided before Enter, or the app would start with the other service.
  struct Links : Analytics::CrashService {
    bool Listens() const override { return true; }
    void Start(std::function<void(Expected<>)> done) override { done({}); }
    void OnLink(std::function<void(std::string_view)> received) override {
      received("https://brakmor/play?1");
    }
  };
  world.Provide<Analytics::CrashService>(std::make_shared<Links>());
  Enter();
  ASSERT_TRUE(PlayUntil([] { return ui::Get<IntegralShopTipPopup>()->Object().ActiveSelf(); }));
  // The announcement came by the link, so the gate for the day's own one must still be open.
  EXPECT_TRUE(App::Gate(RightPanelPopups::kIntegralWarGate).IsOpen());
}

struct PointsBattle : AppWithRoomsTest {
  ui::Driver ui{world};
};

TEST_F(PointsBattle, ABattleIsFoughtForPointsAndCounts) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  IntegralWarManager& war = App::IntegralWarManager();
  IntegralShopManager& shop = App::IntegralShopManager();
  ASSERT_TRUE(PlayUntil([&] { return war.BattleNum() > 0 && shop.CanShow(); }));
  EXPECT_TRUE(war.IntegralWarActive());
  EXPECT_EQ(war.BattleNum(), 5);
  const int points = shop.CurrentAmount();

  ui.Present<IntegralWarJoinMatchWindow>("points_war_wait");
  App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("PointsWar"));
  // Waits until all eight tanks are there and input is accepted, since the player's tank is used
  // next.
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  // The points and the clock are set inside the room, where the match is decided. With 1 left on
  // the clock the match ends without being fought out.
  InRoom([&] {
    TankController& player = *Session().ValidPlayerControllers().front();
    player.SetIntegral(24);
    Session().Status()->SetGameTime(1);
  });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  PlayFor(3);
  GameHud::Find()->ShowRewardWindow();
  PlayFor(5);
  ui.Picture("points_war_result");
  // The 24 points of the tank must arrive in the shop's balance, and the battle takes one of the
  // five.
  EXPECT_EQ(shop.CurrentAmount(), points + 24);
  EXPECT_EQ(war.BattleNum(), 4);

  App::GoToMenus();
  ASSERT_TRUE(
      PlayWithRooms([] { return App::State() == App::AppState::Menus && !App::ChangingScene(); }));
  Settle();
  // What the client holds after the battle must not change when the server's state comes in. A
  // difference would mean that a reward was counted on one side alone.
  const auto held = Holdings(Profile());
  Resync();
  EXPECT_EQ(Holdings(Profile()), held);
  PlayFor(1);
  EXPECT_EQ(war.BattleNum(), 4);
  EXPECT_EQ(shop.Missions()->missions[1].currVal, 1);

  const int gems = Profile().HardCurrency();
  war.BuyIntegralWarBattleCount();
  // The second request follows at once and must buy nothing. The count goes from 4 to 5, and the
  // gems fall by one price and not by two.
  war.BuyIntegralWarBattleCount();
  ASSERT_TRUE(PlayUntil([&] { return war.BattleNum() == 5; }));
  EXPECT_EQ(Profile().HardCurrency(), gems - war.integralWarConfig.buyBattleNumPrice);
}

}  // namespace
