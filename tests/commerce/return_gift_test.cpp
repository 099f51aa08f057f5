#include "commerce/offers/remote/special_remote_offer_manager.h"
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
  // This answer still has the gift, and comes after that has been collected.
  server->Next("metagame.eventHandler.getSpecialOffers", Mishap::Delay);
  App::SpecialRemoteOfferManager().RefreshRegressionActivities();
  Wait(0.5f);
  ui.PressBack();
  EXPECT_TRUE(PlayUntil([&] { return Profile().HardCurrency() >= gems + 50; }));
  server->ReleaseDelayed();
  Wait(3);
  EXPECT_EQ(server->Received(kRoute).size(), 1u);
  ExpectBothSidesAgree();
  EXPECT_FALSE(popup()->HasValue());
}

// On a slow line, each refusal's new connection would cut off the answer that has the new gift.
TEST_F(ClaimsTest, AReturnGiftThatWasRefusedComesAgainOnlyWithTheServersNextAnswer) {
  const auto popup = [] { return ui::Get<RegressionActivitiesRewardPopup>(); };
  Enter({.battles = 12});
  PassTime(TimeSpan::FromDays(8));
  Resync();
  Wait(3);
  ASSERT_TRUE(popup()->HasValue());
  Stack().AppendWindow(popup());
  ASSERT_TRUE(Shows(popup()));
  std::atomic<bool> refuses = true;
  server->SetMischief([&](const auto& request) {
    return refuses && request.route != "metagame.eventHandler.getEvents" &&
                   request.route.starts_with("metagame.eventHandler.")
               ? Mishap::Refuse
               : Mishap::None;
  });
  ui.PressBack();
  Wait(1);
  Settle();
  Wait(3);
  EXPECT_FALSE(popup()->HasValue());
  refuses = false;
  Resync();
  Wait(3);
  EXPECT_TRUE(popup()->HasValue());
  server->SetMischief({});
}

}  // namespace
