/*
 * Takes a player through the first-pay offer and the bonus for a first payment. OpenOffer enters
 * with eight battles, waits for the button on the right panel and opens the window; the tests then
 * buy through the pay sheet and claim the gifts of days 0 to 2. Later days need PassTime and then
 * a Resync before they can be claimed. Edits of the server's record stand in for what happens
 * elsewhere, and both sides are compared after most of the payouts.
 */
#include "app/clock.h"
#include "app/hosts/hosts.h"
#include "commerce/first_pay/first_iap_bonus_popup.h"
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offers/personal/first_purchase.h"
#include "garage/customs/decorate_window.h"
#include "garage/home/first_pay_conditions.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "metagame/records/user/user_state.h"
#include "support/engine/hand.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"

namespace {

// The spelling is part of the route. Changed here alone, mishaps would strike no request and
// Received would count none.
constexpr char kFirstPayRoute[] = "metagame.userHandler.claimFirstPackRechaarge";

struct FirstPayTest : ClaimsTest {
  static void TapButton(ui::Driver& ui) { ui.Tap(ui::Get<GarageRightPanel>(), "FirstPayButton"); }

  // Uses EXPECT throughout, because ASSERT can't be used in a function that returns a value. After
  // a failure the test goes on with the window it gets.
  Ref<FirstPayWindow> OpenOffer() {
    Enter({.battles = 8});
    // The game may allow the offer before the panel shows its button, so both are awaited before
    // the tap.
    EXPECT_TRUE(PlayUntil([this] {
      return App::CanShowFirstPayWindow() &&
             ui.Visible(ui::Get<GarageRightPanel>(), "FirstPayButton");
    }));
    TapButton(ui);
    const Ref<FirstPayWindow> window = ui::Get<FirstPayWindow>();
    EXPECT_TRUE(Shows(window));
    return window;
  }
};

TEST_F(FirstPayTest, ThePackIsBoughtAndThreeDaysArePaidOnceEach) {
  const Ref<FirstPayWindow> window = OpenOffer();
  Wait(1);
  ui.Picture("first_pay_offer");
  EXPECT_EQ(ui.TextOf(window, "_days[2]/_tankTitleText"), "Tiger (168h)");
  EXPECT_FALSE(Profile().HasTank(Catalogue::Current().tanks.Get(FirstPayWindow::FirstPayTankId())));

  ui.Tap(window, "_buyButton");
  // The second tap must not start another purchase, as a single pay sheet is answered. The claim
  // button is tapped twice for the same reason, and there the number of requests is checked.
  ui.Tap(window, "_buyButton");
  AnswerPaySheet(*this);
  ASSERT_TRUE(PlayUntil([] { return App::isPaying(); }));
  EXPECT_FALSE(CollectRewards(*this).empty());
  Wait(1);
  EXPECT_TRUE(FirstPayWindow::HasFreeReward());
  ui.Picture("first_pay_ready");

  ui.Tap(window, "_claimButton");
  ui.Tap(window, "_claimButton");
  ASSERT_TRUE(PlayUntil([&] { return Profile().ClaimDays() == std::vector{0}; }));
  EXPECT_EQ(server->Received(kFirstPayRoute).size(), 1u);
  EXPECT_TRUE(Profile().HasTank(Catalogue::Current().tanks.Get(FirstPayWindow::FirstPayTankId())));
  Wait(3);
  ExpectBothSidesAgree();

  // The next days open at midnight. A refusal costs nothing, and a missed day is not lost.
  EXPECT_EQ(FirstPayItem::StateOf(1), FirstPayItem::State::Waiting);
  // Two days open both remaining gifts at once, so day 1 is the missed one and has to be paid
  // together with day 2.
  PassTime(TimeSpan::FromDays(2));
  Resync();  // Fetches the calendars of the new day.
  Wait(2);
  server->Next(kFirstPayRoute, Mishap::Refuse);
  window->ReceiveButton();
  Wait(2);
  Settle();
  EXPECT_EQ(Profile().ClaimDays(), std::vector{0});
  // The server pays, but its answer is lost.
  server->Next(kFirstPayRoute, Mishap::Withhold);
  window->ReceiveButton();
  // All three days must turn up in the game's profile although it got no answer to this claim.
  ASSERT_TRUE(PlayUntil([&] { return Profile().ClaimDays().size() == 3; }));
  Wait(2);
  EXPECT_EQ(FirstPayWindow::GetCurrnetDayIndex(), 0);
  EXPECT_FALSE(App::CanShowFirstPayWindow());
  ExpectBothSidesAgree();
}

TEST_F(FirstPayTest, WhatAnotherDeviceHasBoughtIsNotPaidForAgain) {
  const Ref<FirstPayWindow> window = OpenOffer();
  // No Resync follows on purpose: the game still offers the pack, while the server's record
  // already has it as bought. The gems must then stay as they are.
  EditPlayer([](Json& record) { record.Set("firstPackRechargeTime", "2026-06-14T17:30:00Z"); });
  const int gems = Profile().HardCurrency();
  ui.Tap(window, "_buyButton");
  AnswerPaySheet(*this);
  EXPECT_TRUE(PlayUntil([] { return App::isPaying(); }));
  EXPECT_EQ(Profile().HardCurrency(), gems);
  ExpectBothSidesAgree();
}

TEST_F(FirstPayTest, ItComesByItselfOnceADayAndAgainAfterALookAtItsPattern) {
  // Must be set before Enter, so that popups are free to come by themselves.
  holdsPopups = false;
  Enter({.battles = 8});
  const auto window = ui::Get<FirstPayWindow>();
  // Tries up to 20 times. The window is looked for before each press of back, so that it isn't
  // itself dismissed.
  const auto comes = [&] {
    for (int i = 0; i < 20 && !Stack().IsOnTop(window); ++i) {
      ui.PressBack();  // Other popups come first.
      Wait(1.5);
    }
    return Shows(window);
  };
  ASSERT_TRUE(comes());
  EXPECT_FALSE(App::ShowFirstPayCondition2());
  ui.Tap(window, "_days[2]/_seePattern");
  const auto page = ui::Get<DecorateWindow>();
  ASSERT_TRUE(Shows(page));
  EXPECT_EQ(page->GetCustomsWinowActive(), CustomsKind::Parrern);
  Wait(1);
  ui.Picture("first_pay_pattern");
  EXPECT_TRUE(comes());
  ui.Tap(window, "_days[0]/_seeTank");
  EXPECT_TRUE(Shows(ui::Get<TankPreviewListWindow>()));
  Wait(1);
  ui.Picture("first_pay_tank");
}

TEST_F(FirstPayTest, APaymentOfTheLastMinuteBringsTheGiftsOfAllDays) {
  const Ref<FirstPayWindow> window = OpenOffer();
  // Leaves 30 seconds of the offer: its trigger time plus three days, less the present time, less
  // 30 seconds.
  PassTime(Profile().firstPackRecharge()->tirggerTime.AddDays(3) - App::ServerTime() -
           TimeSpan::FromSeconds(30));
  ui.Tap(window, "_buyButton");
  // The sheet has to be open before the clock moves. The minute then ends the payment 30 seconds
  // after the offer has run out.
  ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }, 5));
  PassTime(TimeSpan::FromMinutes(1));
  AnswerPaySheet(*this);
  EXPECT_FALSE(CollectRewards(*this).empty());
  PressBackToHome();
  // The second visit comes after a Resync, so the paid offer must also survive a fresh load of the
  // profile.
  for (int visit = 0; visit < 2; ++visit) {
    EXPECT_TRUE(App::isPaying() && App::CanShowFirstPayWindow());
    EXPECT_TRUE(ui.Visible(ui::Get<GarageRightPanel>(), "FirstPayButton"));
    Resync();
  }
  PassTime(TimeSpan::FromDays(2));
  Resync();
  Wait(2);
  PressBackToHome();
  TapButton(ui);
  ASSERT_TRUE(Shows(window));
  ui.Tap(window, "_claimButton");
  // One tap must claim all three days, as two have passed since the purchase.
  EXPECT_TRUE(PlayUntil([&] { return Profile().ClaimDays().size() == 3; }));
  Wait(3);
  ExpectBothSidesAgree();
}

TEST_F(FirstPayTest, TheOfferEndsAfterThreeDays) {
  const Ref<FirstPayWindow> window = OpenOffer();
  PassTime(TimeSpan::FromDays(3));
  EXPECT_TRUE(PlayUntil([&] { return !window->Active(); }));
  EXPECT_FALSE(App::CanShowFirstPayWindow());
}

TEST_F(FirstPayTest, AnyFirstPaymentBringsABonusOnce) {
  Enter({.battles = 8});
  const auto popup = ui::Get<FirstIapBonusPopup>();
  Stack().AppendWindow(popup);
  ASSERT_TRUE(Shows(popup));
  Wait(1);
  ui.Picture("first_iap_story");
  // Nothing has been paid yet, so the popup tells its story but has nothing to collect.
  EXPECT_FALSE(ui.Visible(popup, "_collectButton"));
  Stack().Close(popup);
  ASSERT_TRUE(BackAt(1));

  // It comes by itself, also to a player who is busy at home.
  App::ProvideScreenHooks();
  Hand(world).Tap(Vector2(640, 700));
  EditPlayer([](Json& record) { record.Set("paying", true); });
  Resync();
  ASSERT_TRUE(PlayUntil(
      [&] {
        const bool isOnTop = Stack().IsOnTop(popup);
        // Back is pressed only if another window lies above home and none is moving, so home
        // itself stays open and no animation is cut short.
        if (!isOnTop && Stack().Count() > 1 && !ui.WindowsMove())
          Stack().Back();  // Another's turn.
        return isOnTop;
      },
      20));
  Wait(1);
  ui.Picture("first_iap_collect");
  const int gems = Profile().HardCurrency();
  ui.Tap(popup, "_collectButton");
  // A second tap may not pay again: the gems must rise by 40, not by 80.
  ui.Tap(popup, "_collectButton");
  EXPECT_THAT(CollectRewards(*this), testing::Contains("Gems x40"));
  EXPECT_EQ(Profile().HardCurrency(), gems + 40);
  EXPECT_FALSE(FirstIapBonusPopup::CanCollect());
  ExpectBothSidesAgree();
}

}  // namespace
