#include "commerce/return_gift/regression_activities_reward_popup.h"
#include "support/game/claims_test.h"

namespace {

TEST_F(ClaimsTest, WhoeverComesBackAfterAWeekGetsAGiftOnce) {
  constexpr char kRoute[] = "metagame.eventHandler.claimOfferReward";
  const auto popup = [] { return ui::Get<RegressionActivitiesRewardPopup>(); };
  Enter({.battles = 12});
  EXPECT_FALSE(popup()->HasValue());
  PassTime(TimeSpan::FromDays(8));
  Resync();
  Wait(3);
  ASSERT_TRUE(popup()->HasValue());
  Stack().AppendWindow(popup());
  ASSERT_TRUE(Shows(popup()));
  Wait(1);
  ui.Picture("return_gift");
  const int gems = Profile().HardCurrency();
  ui.PressBack();
  EXPECT_TRUE(PlayUntil([&] { return Profile().HardCurrency() >= gems + 50; }));
  Wait(3);
  EXPECT_EQ(server->Received(kRoute).size(), 1u);
  ExpectBothSidesAgree();
  EXPECT_FALSE(popup()->HasValue());
}

}  // namespace
