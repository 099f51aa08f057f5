/*
 * Takes the player to the rating prompt by way of a number of battles and then answers it in both
 * ways. The stars of the untouched prompt lead to the store's page and a reward, while a lower
 * choice opens a second panel for feedback. What has been answered decides whether a later prompt
 * comes and whether it promises anything.
 */
#include "commerce/rating/app_rater.h"
#include "commerce/rating/rating_pop_up_screen.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "support/game/claims_test.h"

namespace {

class RatingTest : public ClaimsTest {
 public:
  void AwaitPrompt() {
    holdsPopups = false;
    const auto popup = ui::Get<RatingPopUpScreen>();
    // Waits up to 20 rounds of 1.5 seconds. Other windows are closed on the way, but only while
    // more than one is on the stack, so that the last one stays.
    for (int i = 0; i < 20 && !Stack().IsOnTop(popup); ++i) {
      Wait(1.5);
      if (!Stack().IsOnTop(popup) && Stack().Count() > 1) Stack().Back();
    }
    ASSERT_TRUE(Shows(popup));
  }
};

TEST_F(RatingTest, FiveStarsLeadToTheStoreAndArePaidOnceAlsoIfTheLineBreaks) {
  Enter({.battles = 13});
  std::string opened;
  Service<Device>().UrlOpened.Bind(&App::GetInstance(),
                                   [&](const std::string& url) { opened = url; });
  AwaitPrompt();
  ui.Picture("rating_stars");
  const auto popup = ui::Get<RatingPopUpScreen>();
  EXPECT_TRUE(ui.Visible(popup, "_rewardsPanel"));
  const int gems = Profile().HardCurrency();
  // The answer to the reward request gets lost, and still the player must end up with 30 gems
  // more, neither 0 nor 60.
  server->Next("metagame.metagameHandler.giveReviewReward", Mishap::Lose);
  ui.Tap(popup, "_okButton");
  ASSERT_TRUE(PlayUntil([&] { return Profile().HardCurrency() == gems + 30; }, 20));
  EXPECT_TRUE(opened.ends_with("/links/rate.html")) << opened;
  EXPECT_TRUE(AppRater::AcceptedToRate());

  // A prompt that comes in spite of that promises nothing, and is not paid again.
  AppRater::UnlockOnePrompt();
  EXPECT_TRUE(AppRater::AskForRating(0));
  AwaitPrompt();
  EXPECT_FALSE(ui.Visible(popup, "_rewardsPanel"));
  ui.Tap(popup, "_okButton");
  // Time for a second reward to arrive, if one had been asked for.
  Wait(3);
  EXPECT_EQ(Profile().HardCurrency(), gems + 30);
  ExpectBothSidesAgree();
}

TEST_F(RatingTest, FewerStarsAskWhatIsMissing) {
  Enter({.battles = 13});
  EXPECT_TRUE(AppRater::ShouldAskForRating(14)) << "It has only been queued";
  AwaitPrompt();
  const auto popup = ui::Get<RatingPopUpScreen>();
  popup->ChooseRating(3);
  ui.Tap(popup, "_okButton");
  ASSERT_TRUE(ui.Visible(popup, "_secondPanel"));
  ui.Type(popup, "_inputField", "More maps, please!");
  ui.Picture("rating_feedback");
  ui.Tap(popup, "_sendButton");
  ASSERT_TRUE(BackAt(1));
  Wait(0.5);
  EXPECT_TRUE(AppRater::DidNotRate());

  // The next question comes at the next milestone, and each comes once.
  const struct {
    int battles;
    bool asks;
  } cases[] = {{12, false}, {13, false}, {14, false}, {30, true}, {79, false}, {1000, true}};
  // The rows share one saved state, so their order counts: 30 asks, 79 does not ask again, and
  // 1000 does.
  for (const auto& [battles, asks] : cases)
    EXPECT_EQ(AppRater::ShouldAskForRating(battles), asks) << battles;
}

}  // namespace
