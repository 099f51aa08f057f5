// The lucky wheel, played by taps against the local server.
#include "local_server/features/lucky_wheel/lucky_wheel.h"

#include <gmock/gmock.h>

#include "app/clock.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/window/store_window.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "events/gashapon/gashapon_chest_node.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/gashapon/gashapon_prizes.h"
#include "events/gashapon/gashapon_window.h"
#include "events/gashapon/get_lottery_tickets_popup.h"
#include "events/gashapon/spin_plan.h"
#include "garage/customs/decorate_window.h"
#include "garage/rewards/popups/new_item_popup.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "ui/popups/popup_builder.h"

namespace {

// Tries each start and stop on a wheel of ten cells, with no full round and with three. The last
// step must rest on the prize for as long as the last entry of slowing says, 28 frames, even when
// the way is shorter than that table.
TEST(SpinPlanTest, EveryWayAroundTheWheelEndsOnThePrize) {
  const std::vector<int> slowing{6, 10, 15, 21, 28};
  for (const int rounds : {0, 3}) {
    for (int start = 0; start < 10; ++start) {
      for (int stop = 0; stop < 10; ++stop) {
        const auto steps = SpinPlan(10, start, stop, {rounds, 3, slowing});
        // The path includes the starting cell, hence the + 1. From 8 to 3 with three rounds it has
        // 30 + 5 + 1 = 36 steps. The + 10 keeps the remainder from being negative when stop is
        // below start, and equal cells without a round give one step.
        ASSERT_EQ(steps.size(), rounds * 10 + (stop - start + 10) % 10 + 1);
        ASSERT_EQ(steps.front().cell, start);
        ASSERT_EQ(steps.back().cell, stop);
        ASSERT_EQ(steps.back().frames, 28);
      }
    }
  }
  // Cell 12 is not on a wheel of ten, and the plan then stays on its start, 4. A wheel without
  // cells has an empty plan.
  EXPECT_EQ(SpinPlan(10, 4, 12, {0, 3, slowing}).back().cell, 4);
  EXPECT_TRUE(SpinPlan(0, 0, 0, {}).empty());
}

// Two views of one wheel meet here: Wheel() and Player() read what the client knows, while
// EditWheel changes what the server keeps. After an edit the client must be synchronized before
// either is compared.
struct LuckyWheel : ClaimsTest {
  static GashaponManager& Wheel() { return App::GashaponManager(); }
  static const HandlerResponses::GashaponCounters& Player() { return Wheel().Metadata()->gashapon; }

  void Open() {
    Enter();
    Wait(8);  // The toasts of the day's first visit have gone then.
    ASSERT_TRUE(PlayUntil([] { return Wheel().IsEnable(); }));
    Wheel().Show();
    ASSERT_TRUE(Shows(Page()));
    Wait(1.5);
  }
  // Changes what the server keeps of the player's wheel.
  void EditWheel(const std::function<void(LocalServer::WheelPlayer&)>& edit) {
    // The state is changed within one transaction, and the Resync afterwards replaces the client's
    // counters.
    server->Transact([&](LocalServer::Transaction& transaction) {
      edit(transaction.State<LocalServer::WheelPlayer>(kPlayer));
    });
    Resync();
    Wait(1);
  }
  static Ref<GashaponWindow> Page() { return ui::Get<GashaponWindow>(); }
  // Until the wheel can be turned again, with what has come out of chests collected.
  void AwaitStop() {
    // The page refuses to be dismissed while the wheel turns, so this tells when it has stopped.
    // Rewards may then lie over the page and have to be collected before the next tap.
    ASSERT_TRUE(PlayUntil([] { return Stack().CanDismissExternal(); }, 30));
    Wait(0.3);
    while (ObtainItemPopupView::IsOnScreen()) {  // Each chest has a page.
      CollectRewards(*this);
      Wait(1);
    }
  }
  // Closes what is announced before the new tickets.
  const NewItemPopup* AwaitNewTickets() {
    holdsPopups = false;
    // The popup is searched for among inactive ones, too, since it may already be waiting behind
    // other announcements. If there is none, the loop is skipped and the caller gets nullptr.
    const auto* popup = world.FindFirst<NewItemPopup>(Search::IncludeInactive);
    for (int others = 0; popup && others < 8 && !popup->ActiveInHierarchy(); ++others) {
      // ASSERT would return without a value, which a function with a result can't do, so a failure
      // is noted here and the loop goes on, through eight others at most.
      EXPECT_TRUE(PlayUntil([] { return Stack().Count() > 1 && Stack().CanDismiss(); }));
      Wait(0.5);
      // Asked again after the wait, because the tickets may have come up meanwhile and the back
      // key would close them.
      if (!popup->ActiveInHierarchy()) Stack().Back();
    }
    Wait(1);
    return popup;
  }
};

TEST_F(LuckyWheel, AFreeSpinThenTicketsThenGemsAndBothSidesAgree) {
  Open();
  ui.Picture("wheel");
  ui.Tap(Page(), "_playGashaponOnceButton");
  // The second tap falls into the running spin and must not count. If it did, the counter would
  // pass 13, which is why it is checked once more after the stop.
  ui.Tap(Page(), "_playGashaponOnceButton");
  ASSERT_TRUE(PlayUntil([] { return Player().num == 13; }));
  Wait(1);
  ui.Picture("wheel_turns");
  // A prize's own button must not lead away from the page while the wheel turns.
  ui.Tap(Page()->Object().GetComponentsInChildren<GashaponTurntableItem>().at(0), "_seeButton");
  ASSERT_TRUE(Shows(Page()));
  AwaitStop();
  ui.Picture("wheel_prize");
  EXPECT_EQ(Player().num, 13);
  EXPECT_EQ(Wheel().RaffleTickets(), 14);
  ExpectBothSidesAgree();

  ui.Tap(Page(), "_playGashaponMultipleButton");
  // Ten spins in one request take the counter from 13 to 23.
  ASSERT_TRUE(PlayUntil([] { return Player().num == 23; }));
  AwaitStop();
  ui.Picture("wheel_ten_prizes");
  ExpectBothSidesAgree();
}

TEST_F(LuckyWheel, TheLuckyRoundComesWithItsSpinsAndIsPaidForOnce) {
  Open();
  // 25 points are close enough for the next ten spins to bring the lucky round. The test need not
  // play its way there.
  EditWheel([](LocalServer::WheelPlayer& wheel) { wheel.point = 25; });
  ui.Tap(Page(), "_skipButton");
  ui.Tap(Page(), "_playGashaponMultipleButton");
  ASSERT_TRUE(PlayUntil([] { return Wheel().Metadata()->isLuck; }));
  AwaitStop();
  const auto notice = ui::Get<GashaponTipsPopup>();
  ASSERT_TRUE(Shows(notice));
  ui.Picture("wheel_lucky_notice");
  ui.Tap(notice, "Start");
  Wait(1);
  ui.Picture("wheel_lucky_comes");
  AwaitStop();
  ASSERT_TRUE(Shows(Page()));
  ui.Picture("wheel_lucky");
  EXPECT_TRUE(Page()->EnableLucky());
  Page()->ShowRule();
  Wait(0.5);
  ui.Picture("wheel_lucky_rule");
  ui.Tap(Page(), "CloseRule");

  // With money, and the line lost before the spin: it waits for the player.
  server->Next("metagame.gashaponHandler.gashapon", LocalServer::Mishap::Refuse);
  ui.Tap(Page(), "_buyButton");
  AnswerPaySheet(*this);
  Settle();
  AwaitStop();
  // The payment went through but the spin did not. The order must be kept on the player's side,
  // with no lucky spin counted, and the next tap uses it without another pay sheet.
  ASSERT_TRUE(PlayUntil([] { return Wheel().IsEnable() && Wheel().Metadata()->isHasOrder; }));
  EXPECT_EQ(Player().luckNum, 0);
  ui.Tap(Page(), "_buyButton");
  ASSERT_TRUE(PlayUntil([] { return Player().luckNum == 1; }));
  AwaitStop();
  ui.Picture("wheel_lucky_prize");
  ExpectBothSidesAgree();

  // With points.
  ui.Tap(Page(), "_buyModeUiController/_modeButton");
  // Switches the button from money to points. Points are taken after a question, whose second
  // button agrees.
  ui.Tap(Page(), "_buyButton");
  Wait(0.5);
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  ASSERT_TRUE(PlayUntil([] { return Player().luckNum == 2; }));
  AwaitStop();
  ExpectBothSidesAgree();

  PassTime(TimeSpan::FromHours(3));
  ASSERT_TRUE(PlayUntil([] { return Wheel().IsEnable() && !Wheel().Metadata()->isLuck; }));
  // The round is over for the client, but the page still shows it until the player taps. That tap
  // buys nothing and brings the ordinary wheel back.
  EXPECT_TRUE(Page()->EnableLucky());
  ui.Picture("wheel_no_luck_left");
  ui.Tap(Page(), "_buyButton");
  EXPECT_FALSE(Page()->EnableLucky());
  ui.Picture("wheel_luck_over");
}

// The round may end while the player pays, and the page still shows its prizes.
TEST_F(LuckyWheel, ALuckySpinThatHasBeenPaidForKeepsItsPrizes) {
  Open();
  for (int round = 0; round < 8; ++round) {
    server->Transact([&](LocalServer::Transaction& transaction) {
      auto& wheel = transaction.State<LocalServer::WheelPlayer>(kPlayer);
      // Three hours are past the end of a lucky round, as in the test above, while one paid spin
      // is still open. The server must honour it as a lucky one.
      wheel.luckTurnTime = transaction.now.AddHours(-3);
      wheel.paidSpins = 1;
      // Alternates between 0 and 1, so that an answer with a fixed index would fail. It has to
      // match the prizes the player saw when he paid.
      wheel.randIndex = round % 2;
    });
    const auto spin = Await(App::GetMetagameHandlerClient().GetGashapon(GashaponManager::kOnce));
    ASSERT_EQ(spin->Result()->gashaponType, HandlerResponses::GashaponResultType::luck);
    EXPECT_EQ(spin->Result()->randIndex, round % 2);
  }
}

TEST_F(LuckyWheel, ChestsPayOnceAndTheTrackBeginsAnew) {
  Open();
  // Looks the node up at each call, so nothing is kept while the page is filled again after an
  // edit.
  const auto node = [](int place) {
    return Page()->Object().GetComponentsInChildren<GashaponChestNode>().at(place);
  };
  ui.Tap(node(1), "_previewButton");
  Wait(0.5);
  ui.Picture("wheel_chest");
  ui.Tap(Page(), "ClosePreview");
  ui.Tap(node(0), "_claimButton");
  ui.Tap(node(0), "_claimButton");
  // Two rewards are what one claim of this chest gives, so the double tap has paid once.
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(2));
  EXPECT_EQ(Wheel().RaffleTickets(), 15);
  ExpectBothSidesAgree();

  EditWheel([](LocalServer::WheelPlayer& wheel) { wheel.num = 64; });
  for (const int place : {1, 2, 3}) {
    EXPECT_TRUE(Wheel().HasCanClaimChest());
    ui.Tap(node(place), "_claimButton");
    Wait(1);
    CollectRewards(*this);
  }
  // The last chest closes a track of 60 spins. The surplus is carried into the new one: 64 - 60 =
  // 4.
  EXPECT_EQ(Player().num, 4);
  EXPECT_FALSE(Wheel().HasCanClaimChest());
  ExpectBothSidesAgree();
}

TEST_F(LuckyWheel, NewTicketsAreAnnouncedUnlessTheyAreWonAtTheWheelAndLeadThere) {
  Open();
  ui.Tap(Page()->Object().GetComponentsInChildren<GashaponChestNode>().at(0), "_claimButton");
  CollectRewards(*this);
  Wait(1);
  ui.PressBack();
  ASSERT_TRUE(BackAt(1));
  ui::Get<GarageRightPanel>()->Object().GetComponentInChildren<ScrollView>()->SetNormalizedPosition(
      {0, 0.55f});
  Wait(0.3);
  ui.Picture("wheel_home");
  // The chest has just given tickets at the wheel, so no announcement may exist, not even a hidden
  // one waiting its turn.
  EXPECT_FALSE(world.FindFirst<NewItemPopup>(Search::IncludeInactive));

  const auto tickets = Catalogue::Current().Find<RaffleTicketsData>("RaffleTicket");
  // These tickets come from elsewhere, straight into the inventory, and therefore have to be
  // announced. The button of the popup must then open the wheel.
  App::UserProfile().Inventory().Add(tickets->CreateItem(), 2);
  const auto* popup = AwaitNewTickets();
  ASSERT_TRUE(popup);
  ui.Picture("wheel_new_tickets");
  ui.Tap(popup, "_useButton");
  EXPECT_TRUE(Shows(Page()));
}

TEST_F(LuckyWheel, TicketsAreAnnouncedEvenBeforeTheWheelOpens) {
  Enter({.battles = 5});
  Wait(8);
  // The test makes sense only while the wheel is closed, which is the case for a player with five
  // battles.
  ASSERT_FALSE(Wheel().IsEnable());
  const auto tickets = Catalogue::Current().Find<RaffleTicketsData>("RaffleTicket");
  App::UserProfile().Inventory().Add(tickets->CreateItem(), 2);
  const auto* popup = AwaitNewTickets();
  ASSERT_TRUE(popup);
  ui.Tap(popup, "_useButton");
  EXPECT_TRUE(BackAt(1));  // A toast tells that the wheel is closed.
}

TEST_F(LuckyWheel, TheTopPrizeCanBeTriedOn) {
  Open();
  ui.Tap(Page(), "_hasPrize");
  ASSERT_TRUE(Shows(ui::Get<DecorateWindow>()));
  Wait(1);
  ui.Picture("wheel_prize_tried");
  ui.PressBack();
  EXPECT_TRUE(Shows(Page()));
}

TEST_F(LuckyWheel, TheThemeChangesAndAnOpenPageMakesWayForIt) {
  Open();
  Page()->ShowRule();
  Wait(0.5);
  ui.Picture("wheel_odds");
  // Back closes the odds and leaves the page itself open.
  ui.PressBack();
  ASSERT_TRUE(Shows(Page()));
  ui.Tap(ui::Get<TopBar>(), "_raffleTicketsObj");
  ASSERT_TRUE(Shows(ui::Get<GetLotteryTicketsPopup>()));
  ui.Picture("wheel_tickets");
  ui.Tap(ui::Get<GetLotteryTicketsPopup>(), "_storeButton");
  ASSERT_TRUE(Shows(ui::Get<StoreWindow>()));
  Wait(1);
  ui.Picture("wheel_tickets_store");
  ui.PressBack();
  ASSERT_TRUE(Shows(Page()));
  // A copy, to be compared with the page's and the manager's themes after they change.
  const UniqueId theme = Page()->GetCurTheme();
  const auto next = DateTime::Parse(Wheel().Metadata()->gashaponConfig.events[0].startDate);
  ui.Tap(Page(), "_playGashaponOnceButton");
  ASSERT_TRUE(PlayUntil([] { return Player().num == 13; }));
  // The next theme begins while the wheel is still turning. The client takes over the new theme,
  // yet the page has to keep the old one, whose prize is on its way.
  PassTime(*next - App::ServerTime() + TimeSpan::FromMinutes(1));
  AwaitStop();
  ASSERT_NE(Wheel().Metadata()->gashaponConfig.themeId, theme);
  EXPECT_EQ(Page()->GetCurTheme(), theme) << "The wheel still shows its prizes";
  const Ref chest = Page()->Object().GetComponentsInChildren<GashaponChestNode>().at(0);
  ui.Tap(chest, "_claimButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_FALSE(ui.Visible(chest, "_claimButton"));  // The old page must not offer it again.
  // With the theme outdated, this tap doesn't spin but leads back to the home. Show may be called
  // again once the manager is enabled with the new theme.
  ui.Tap(Page(), "_playGashaponOnceButton");
  ASSERT_TRUE(BackAt(1));
  ASSERT_TRUE(PlayUntil(
      [&] { return Wheel().IsEnable() && Wheel().Metadata()->gashaponConfig.themeId != theme; }));
  Wheel().Show();
  ASSERT_TRUE(Shows(Page()));
  Wait(8);
  ui.Picture("wheel_night");
}

TEST_F(LuckyWheel, ManySpinsStayBookedAlikeOnBothSides) {
  Open();
  EditPlayer([](Json& user) { user.Set("hardCurrency", 9000); });
  // Far below zero, so that a hundred spins can't bring a lucky round in between and change what a
  // spin costs.
  EditWheel([](LocalServer::WheelPlayer& wheel) { wheel.point = -1000; });
  ui.Tap(Page(), "_skipButton");
  for (int round = 0; round < 10; ++round) {
    const int spins = Player().num;
    ui.Tap(Page(), "_playGashaponMultipleButton");
    if (round > 0) {  // The tickets are used up, and gems are not taken without a question.
      Wait(0.5);
      // Without an answer to the question the counter must stand still. After the yes it rises by
      // ten.
      EXPECT_EQ(Player().num, spins);
      ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
    }
    ASSERT_TRUE(PlayUntil([&] { return Player().num == spins + 10; }));
    AwaitStop();
    Settle();
    // Compared after each round and not just at the end, so that a difference is found with the
    // spin that caused it. A failed check doesn't end the loop by itself, hence the return.
    ExpectHoldings(Holdings(server->Player(kPlayer)));
    if (HasFailure()) return;
  }
}

}  // namespace
