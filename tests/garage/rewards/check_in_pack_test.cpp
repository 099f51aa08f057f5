/*
 * Follows the check-in pack through one cycle: a daily check-in lowers its price, the pack's
 * window shows the fall, and the purchase is first cancelled and then made. The windows lie on one
 * stack, with the calendar below the pack, so each step first makes sure which one is on top. In
 * the end the pack must be gone from both windows.
 */
#include <gmock/gmock.h>

#include "app/requests/check_in.h"
#include "events/check_in/check_in_popup.h"
#include "events/event_state.h"
#include "garage/rewards/daily/check_in_pack_popup.h"
#include "metagame/records/events/check_in.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"

namespace {

using CheckInPackTest = ClaimsTest;

TEST_F(CheckInPackTest, ThePriceFallsAfterACheckInAndThePackIsSoldOnceInACycle) {
  Enter();
  // A day has to pass and be synced, so that a check-in is due.
  PassTime(TimeSpan::FromDays(1));
  Resync();
  Await(App::GetCheckinInfo(false));
  const auto calendar = ui::Get<CheckInPopup>();
  const auto pack = ui::Get<CheckInPackPopup>();
  Stack().AppendWindow(calendar);
  ASSERT_TRUE(Shows(calendar));
  ui.Tap(calendar, "_buyButton");
  CollectRewards(*this);

  ASSERT_TRUE(Shows(pack)) << "It shows by itself how the price falls";
  // Until the fall has been shown, the window still has the old price and its button is locked.
  const std::string yesterday = ui.TextOf(pack, "_exclusivePriceText");
  EXPECT_FALSE(ui.Get<Button>(pack, "_purchaseButton").Interactable());
  // The back key must not close the window during the fall, which is why the pack is expected on
  // top afterwards.
  ui.PressBack();
  Wait(2.5);
  ASSERT_TRUE(Stack().IsOnTop(pack));
  EXPECT_NE(ui.TextOf(pack, "_exclusivePriceText"), yesterday);
  EXPECT_THAT(ui.TextOf(pack, "_percentageText"), testing::MatchesRegex("-7 ?%"));
  ui.Picture("check_in_pack");
  ui.Tap(pack, "Help");
  Wait(0.5);
  ui.Picture("check_in_pack_tips");
  ui.Tap(pack, "CloseTips");

  const int gems = Profile().HardCurrency();
  ui.Tap(pack, "_purchaseButton");
  AnswerPaySheet(*this, LocalBilling::Choice::Cancel);
  Wait(0.5);
  // Closes whatever the cancelled payment has left above the pack. Garage, calendar and pack make
  // three, so the loop never goes below them.
  while (!Stack().IsOnTop(pack) && Stack().Count() > 3) {
    ui.PressBack();
    ui.Settle();
  }
  EXPECT_EQ(Profile().HardCurrency(), gems);
  ui.Tap(pack, "_purchaseButton");
  // The second tap must not start another purchase.
  ui.Tap(pack, "_purchaseButton");
  AnswerPaySheet(*this);
  const std::vector<std::string> cards = CollectRewards(*this);
  // The gain counts the gems of the pack and of anything that came with it, and one card must show
  // all of them.
  const int gained = Profile().HardCurrency() - gems;
  EXPECT_GE(gained, 600);
  EXPECT_THAT(cards, testing::Contains(fmt::format("Gems x{}", gained)));
  EXPECT_TRUE(ui.Visible(pack, "_purchasedButton"));
  EXPECT_FALSE(ui.Visible(pack, "_purchaseButton"));
  ASSERT_TRUE(Shows(pack));
  ui.PressBack();
  ASSERT_TRUE(Shows(calendar));
  EXPECT_FALSE(ui.Visible(calendar, "_packPanel"));
  ui.Picture("check_in_without_pack");
  // Opening the window once more must not offer the pack again, not even after a second.
  Stack().AppendWindow(pack);
  ASSERT_TRUE(Shows(pack));
  ExpectBothSidesAgree();
  Wait(1);
  EXPECT_FALSE(ui.Visible(pack, "_purchaseButton"));
}

}  // namespace
