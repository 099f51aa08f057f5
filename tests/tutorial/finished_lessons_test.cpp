/*
 * Checks the flags that the server keeps for finished lessons, and that hints about research don't
 * repeat. A test sets up recorded steps, lets the game run and waits for the flag in the server's
 * record, since the flag follows the steps without further action by the test.
 */
#include "app/overlays.h"
#include "app/requests/tutorial_records.h"
#include "data/tanks/tech_tree.h"
#include "garage/tech_tree/research/buy_tech_window.h"
#include "garage/tech_tree/research/tank_tech_window.h"
#include "tests/tutorial/tutorial_fixture.h"

namespace {

struct FinishedLessonsTest : TutorialTest {
  // Reads the server's record and not the profile, so a true value means that the report has
  // arrived.
  bool OnRecord(const char* flag) { return server->Player(kPlayer)[flag].AsBool(); }
};

TEST_F(FinishedLessonsTest, AFlagFollowsTheLastStepOfItsLesson) {
  Begin(9, {{"VIPTutorial", Json::Array{1, 2}}, {"AmmoSlot1", Json::Array{1}}});
  // He had finished these before there were flags.
  EXPECT_TRUE(PlayUntil([&] { return OnRecord("finishedVipClubTutorial"); }, 5));
  // One step finishes the ammo lesson, two were recorded for the club, and Legion has its flag
  // only after step 3.
  EXPECT_TRUE(PlayUntil([&] { return OnRecord("finishedAmmoTutorial"); }, 5));
  EXPECT_FALSE(OnRecord("finishedLegionTutorial"));
  App::RecordTutorialStepDateResponse(TutorialType::Legion, 3);
  EXPECT_TRUE(PlayUntil([&] { return OnRecord("finishedLegionTutorial"); }, 5));
}

TEST_F(FinishedLessonsTest, ARefusedFlagIsNotReportedForEver) {
  static constexpr char kRoute[] = "metagame.userHandler.finishAmmoTutorial";
  Begin(9);
  server->SetMischief(
      [](const auto& request) { return request.route == kRoute ? Mishap::Refuse : Mishap::None; });
  App::RecordTutorialStepDateResponse(TutorialType::AmmoSlot1, 1);
  // The refusal shows as a reconnect. After that, 20 seconds must pass without a second request on
  // the route.
  ASSERT_TRUE(PlayUntil([] { return App::Connecting() != 0; }, 10));
  EXPECT_FALSE(PlayUntil([&] { return server->Received(kRoute).size() > 1; }, 20));
  // The client counts the lesson as done although the server has refused the flag.
  EXPECT_TRUE(Profile().AmmoTutorialDone());
}

// The results of his second battle were the only ones that could teach it.
TEST_F(FinishedLessonsTest, WhoClosedTheGameAtTheHintAboutVipStillGetsTheClubsDailyWindow) {
  Begin(3, {{"VIPTutorial", Json::Array{1}}});
  EXPECT_TRUE(PlayUntil([&] { return OnRecord("finishedVipClubTutorial"); }, 5));
}

TEST_F(FinishedLessonsTest, EachHintAboutResearchComesOnce) {
  Begin(9);
  // Shows the window for a tank and a leaf of its tech tree, reports whether either tip was
  // visible, and destroys the window so that the next call starts with a new one.
  const auto hintsAt = [&](auto& panel) {
    const auto tank = Profile().EquippedTank();
    panel.Setup(tank, *tank->Data()->TechTreeInfo().AllNodes()[0]->Leafs().front());
    panel.Show();
    panel.FinishedOpening();
    Frames(5);
    const bool isShown = ui.Visible(panel, "_textTip") || ui.Visible(panel, "_clickTip");
    panel.Object().Destroy();
    return isShown;
  };
  EXPECT_TRUE(hintsAt(ui.Build<TankTechWindow>()));
  EXPECT_FALSE(hintsAt(ui.Build<TankTechWindow>()));
  // The two windows keep separate hints: seeing the first one's doesn't use up the second's.
  EXPECT_TRUE(hintsAt(ui.Build<BuyTechWindow>()));
  EXPECT_FALSE(hintsAt(ui.Build<BuyTechWindow>()));
  EXPECT_TRUE(PlayUntil([&] { return OnRecord("finishedTechTreeTutorial"); }, 5));
}

}  // namespace
