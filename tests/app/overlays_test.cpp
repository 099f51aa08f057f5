/*
 * Builds the application's overlays in the garage and checks their texts, bars and visibility as
 * time passes. The tests on late answers withhold one answer at the local server and watch the
 * sign that tells of it. They first let the open requests finish, since another unanswered one
 * could raise the sign as well.
 */
#include "app/overlays.h"

#include "app/menus/claim.h"
#include "app/overlays/awaited_answer.h"
#include "app/overlays/connecting.h"
#include "app/overlays/find_log_error_active_controller.h"
#include "app/overlays/processing.h"
#include "app/overlays/waiting.h"
#include "app/session.h"
#include "engine/canvas/controls/slider.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/game_test.h"
#include "support/ui/smoke.h"
#include "support/ui/ui_driver.h"

namespace {

using testing::HasSubstr;

struct Overlays : GarageTest {
  ui::Driver ui{world};
};

TEST_F(Overlays, TheConnectingBarJumpsAheadAndNeverBackForANewStep) {
  auto& screen = ui.Build<Connecting>();
  Slider& bar = ui.Get<Slider>(screen, "_slider");
  screen.Show(1, true, false);
  RunFor(8);
  screen.Show(2, true, false);
  // After eight seconds of the first step the bar stands at 0.8, beyond the start of the second,
  // so the new step leaves it there. Showing the same step again puts it at that start, 0.5.
  EXPECT_NEAR(bar.Value(), 0.8, 0.01);
  screen.Show(2, true, false);
  EXPECT_EQ(bar.Value(), 0.5);
  RunFor(8.1);
  EXPECT_EQ(ui.TextOf(screen, "_progressText"), "100");
  EXPECT_THAT(ui.TextOf(screen, "_messageLabel"), HasSubstr("Almost"));
  EXPECT_EQ(ui.TextOf(screen, "_idText"), "ID:" + Profile().PublicId().ToString());

  screen.Hide();
  screen.Show(5, true, true);
  EXPECT_EQ(bar.Value(), 1);
  EXPECT_FALSE(screen.ActiveSelf());
}

TEST_F(Overlays, AWaitingIndicatorGoesOnWhereTheLastOneWas) {
  auto& first = ui.Build<Waiting>();
  RunFor(1.2);
  ui.Destroy(first);
  auto& second = ui.Build<Waiting>();
  RunFor(0.21);
  // The indicator goes on from the 1.2 s of the one before: 1.41 s of two seconds are about 70 %.
  // Starting anew it would show about 10 %.
  EXPECT_THAT(ui.TextOf(second, "_progressText"), testing::ContainsRegex("7[01]%"));
}

TEST_F(Overlays, PleaseWaitKeepsItsFirstTextAndGoesASecondAfterItsLast) {
  App::ShowLoadingScreen("one");
  // The second call changes nothing in the text, and one call to hide is enough for both.
  App::ShowLoadingScreen("two");
  const Processing* shown = world.FindFirst<Processing>();
  EXPECT_EQ(ui.TextOf(shown, "_label"), "one");
  App::HideLoadingScreen("done");
  RunFor(0.9);
  EXPECT_EQ(ui.TextOf(shown, "_label"), "done");
  RunFor(0.2);
  EXPECT_FALSE(shown->ActiveSelf());
}

TEST_F(Overlays, ALateAnswerIsAnnounced) {
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
  // Applies to the next request of this route, so the repeated one gets its answer and the sign
  // can go.
  server->Next("metagame.storeHandler.getActiveFreeItem", LocalServer::Mishap::Withhold);
  App::GetMetagameHandlerClient().GetStoreFreeItem();
  const auto* sign = world.FindFirst<AwaitedAnswer>();
  RunFor(1);
  EXPECT_FALSE(ui.Visible(sign, "_sign"));
  RunFor(1.5);
  EXPECT_TRUE(ui.Visible(sign, "_sign"));
  ui.Picture("awaited_answer");
  RunFor(9);  // The request is sent again.
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
  RunFor(0.5);
  EXPECT_FALSE(ui.Visible(sign, "_sign"));
}

TEST_F(Overlays, AClaimWithoutAnAnswerIsAnnouncedThoughOtherAnswersCome) {
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
  server->Next("metagame.storeHandler.getActiveFreeItem", LocalServer::Mishap::Withhold);
  App::GetMetagameHandlerClient().GetStoreFreeItem();
  auto* sign = world.FindFirst<AwaitedAnswer>();
  // Five rounds in which another request is answered, each followed by half a second. Together
  // they last longer than the time after which the sign appears in the test above.
  const auto passes = [&] {
    for (int i = 0; i < 5; ++i) {
      const auto other = App::GetMetagameHandlerClient().GetMainMissionTask();
      EXPECT_TRUE(AwaitPeer([&] { return other->IsFinished(); }));
      RunFor(0.5);
    }
  };
  passes();
  EXPECT_FALSE(ui.Visible(sign, "_sign"));
  // The same request is still unanswered, but now a claim is open, and the other answers no longer
  // keep the sign away. The lock is held until the test ends.
  const auto claim = App::ClaimLock::Take(*sign, "gift", nullptr, false);
  passes();
  EXPECT_TRUE(ui.Visible(sign, "_sign"));
}

TEST_F(Overlays, TheErrorLogComesUpForErrorsOnly) {
  auto& errors = ui.Build<FindLogErrorActiveController>();
  errors.Open();
  Log::Warning("harmless");
  Frames();
  EXPECT_FALSE(ui.Visible(errors, "pop"));
  Log::Error("serious");
  Frames();
  EXPECT_THAT(ui.TextOf(errors, "_logErrorText"), HasSubstr("1--------------------\nserious"));
  // A line with an offset has to follow the message, so the entry carries a stack trace and not
  // just the text.
  EXPECT_THAT(ui.TextOf(errors, "_logErrorText"), testing::ContainsRegex("serious\n.+\\+0x"));
  ui.Picture("error_log");
  // Closing with true also ends the listening, so the next error does not bring the window up
  // again.
  errors.Close(true);
  Log::Error("unheard");
  Frames();
  EXPECT_FALSE(ui.Visible(errors, "pop"));
}

struct GameSmoke : GarageTest, testing::WithParamInterface<int> {};
TEST_P(GameSmoke, Lives) {
  // Each parameter runs one batch of the smoke run, which gets a callback that waits until the
  // server owes no answer.
  ui::RunSmoke(*this, GetParam(), [&] { EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); })); });
}
INSTANTIATE_TEST_SUITE_P(All, GameSmoke, testing::Range(0, ui::kSmokeBatches));

}  // namespace
