/*
 * Lets a player stay away for eight days, then collects the gift that waits in a popup by going
 * back from it. The server's answers are delayed or refused around that moment, to see that the
 * gift is neither paid twice nor offered again too early.
 */
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/return_gift/regression_activities_reward_popup.h"
#include "support/game/claims_test.h"

namespace {

struct ReturnGiftTest : ClaimsTest {
  static auto Popup() { return ui::Get<RegressionActivitiesRewardPopup>(); }

  void ComeBackAfterAWeek() {
    Enter({.battles = 12});
    // No gift may be there before the absence, or the check after it would prove nothing.
    EXPECT_FALSE(Popup()->HasValue());
    PassTime(TimeSpan::FromDays(8));
    Resync();
    Wait(3);
    ASSERT_TRUE(Popup()->HasValue());
    Stack().AppendWindow(Popup());
    ASSERT_TRUE(Shows(Popup()));
  }
};

TEST_F(ReturnGiftTest, WhoeverComesBackAfterAWeekGetsAGiftOnce) {
  constexpr char kRoute[] = "metagame.eventHandler.claimOfferReward";
  ComeBackAfterAWeek();
  Wait(1);
  ui.Picture("return_gift");
  const int gems = Profile().HardCurrency();
  // This answer still has the gift, and comes after that has been collected.
  server->Next("metagame.eventHandler.getSpecialOffers", Mishap::Delay);
  App::SpecialRemoteOfferManager().RefreshRegressionActivities();
  Wait(0.5f);
  ui.PressBack();
  EXPECT_TRUE(PlayUntil([&] { return Profile().HardCurrency() >= gems + 50; }));
  // The old answer arrives only now. It must neither bring the gift back nor cause a second claim.
  server->ReleaseDelayed();
  Wait(3);
  EXPECT_EQ(server->Received(kRoute).size(), 1u);
  ExpectBothSidesAgree();
  EXPECT_FALSE(Popup()->HasValue());
}

// On a slow line, each refusal's new connection would cut off the answer that has the new gift.
TEST_F(ReturnGiftTest, AReturnGiftThatWasRefusedComesAgainOnlyWithTheServersNextAnswer) {
  ComeBackAfterAWeek();
  std::atomic<bool> refuses = true;
  // Refuses the event routes, with getEvents let through, for as long as the flag is set. The flag
  // is captured by reference, so the mischief is taken away again before the test returns.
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
  EXPECT_FALSE(Popup()->HasValue());
  refuses = false;
  Resync();
  Wait(3);
  EXPECT_TRUE(Popup()->HasValue());
  server->SetMischief({});
}

}  // namespace
