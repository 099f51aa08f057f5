/*
 * Plays the tutorial's guidance in a garage fixture and checks what the player would see and be
 * able to press. The tests call the shared tutorial controller or open a window directly, let
 * frames pass, then look at window state, texts and callback counts. Frames have to run between a
 * request and its check, because windows and masks come and go over time. Several tests also save
 * a picture at the moment of interest.
 */
#include "engine/canvas/canvas.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "tests/tutorial/tutorial_fixture.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/windows/hostess_window.h"
#include "tutorial/windows/tutorial_window.h"
#include "tutorial/windows/unlock_function_effects.h"
#include "ui/build.h"

namespace {

struct GuidanceTest : GarageTest {
  ui::Driver ui{world};
  TutorialController& tutorial = App::Get<TutorialController>();
};

// The tips name parts of other windows, which are free to rename them.
TEST_F(GuidanceTest, EveryTipHasItsControlAndItsText) {
  // Tips must be listed in the order of their enum values, from 0 and without gaps: the fourth
  // entry has to carry the value 3.
  int place = 0;
  for (const GuideTipLook& look : GuideTipLooks()) {
    EXPECT_EQ(static_cast<int>(look.tip), place++);
    if (!look.text.empty()) {
      const LocalizationKey key{std::string(look.text)};
      // A text that comes back equal to its own key counts as missing.
      EXPECT_NE(key.GetLocalized(), look.text);
    }
    if (look.control.window.empty()) continue;
    // Called only for its effect, ahead of the search for the control inside that window.
    ui::GetByName(std::string(look.control.window));
    EXPECT_TRUE(look.control.Find())
        << look.control.window << "_tutorialMaskPanel" << look.control.part;
  }
  for (const auto& entry : ui::Get<UnlockFunctionEffects>()->TransformTypes()) {
    // An unlock type may have no button, shown by an empty window name. One that names a window
    // must lead to a real control.
    const GuideControl button = ButtonOf(entry.type);
    EXPECT_TRUE(button.window.empty() || button.Find()) << EnumName(entry.type);
  }
}

TEST_F(GuidanceTest, OnlyALiftedControlCanBePressedAndItGoesBackToItsLayer) {
  SceneObject& battle = *LookOf(GuideTip::_nextButtonTapToBattle).control.Find();
  // The button must start without a Canvas of its own, or the check for its absence at the end
  // would prove nothing about the clean-up.
  ASSERT_FALSE(battle.GetComponent<Canvas>());
  tutorial.SetTutorialMaskPanel(true, 60);
  // A null in the list must do no harm, and lifting the same button twice must still be undone by
  // a single cancel.
  tutorial.SetObjectTop({&battle, nullptr});
  tutorial.SetObjectTop({&battle});
  tutorial.Point(GuideTip::_nextButtonTapToBattle);
  EXPECT_TRUE(tutorial.isTutorialRunning());
  EXPECT_TRUE(tutorial.GarageHomeTutorialRunning());
  Frames(3);
  ui.Picture("tutorial_first_battle");

  tutorial.CancelObjectsTop();
  tutorial.SetTutorialMaskPanel(false, 60);
  tutorial.DeactivateHighlights();
  EXPECT_FALSE(battle.GetComponent<Canvas>());
  EXPECT_FALSE(tutorial.isTutorialRunning());
  EXPECT_FALSE(tutorial.GarageHomeTutorialRunning());
}

TEST_F(GuidanceTest, AMaskWithNothingToPressFallsByItself) {
  tutorial.SetTutorialMaskPanel(true, 60);
  // Nothing was lifted, so no press could ever end this mask; it has to be gone within 12 seconds.
  EXPECT_TRUE(PlayUntil([&] { return !tutorial.isTutorialRunning(); }, 12));
}

TEST_F(GuidanceTest, TheHostessSpeaksEachMessageAndRunsTheCallbackOnce) {
  tutorial.ShowHostessWindow(TutorialPhase::FirstBattle, 0);
  const auto hostess = ui::Get<HostessWindow>();
  ui.Settle();
  EXPECT_TRUE(ui.Visible(hostess, "_nextMessageButton"));
  EXPECT_FALSE(ui.Visible(hostess, "_okButton"));
  ui.Picture("tutorial_hostess");
  const std::string first = ui.TextOf(hostess, "_message");
  ui.Tap(hostess, "_nextMessageButton");
  EXPECT_NE(ui.TextOf(hostess, "_message"), first);

  int calls = 0;
  // Set while the window is already open, and it must still be used when the speech ends.
  tutorial.SetHostessWindowCallBack([&] { ++calls; });
  ui.Tap(hostess, "_okButton");
  EXPECT_TRUE(hostess->Active());
  ui.Tap(hostess, "_okButton");
  // One tap more than is needed, to show that closing does not run the callback again.
  ui.Tap(hostess, "_okButton");
  ui.Settle();
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(hostess->Active());
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::GarageHome));
}

TEST_F(GuidanceTest, TheHostessSpeaksFromEitherSide) {
  const auto popup = ui::Get<HostessPopup>();
  for (const auto side : {HostessOrientation::Left, HostessOrientation::Right}) {
    popup->ShowHostessPopup(side, {0, 0}, TutorialPhase::FirstBattle, true);
    ui.Settle();
    ui.Picture(fmt::format("tutorial_hostess_{}", EnumName(side)));
    ui.Tap(popup, "_nextMessageButton");
    ui.Tap(popup, "_okButton");
    ui.Tap(popup, "_okButton");
    // Both sides share one popup, so it must have closed before the next pass shows it again.
    EXPECT_TRUE(PlayUntil([&] { return !popup->Active(); }, 5));
  }
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::GarageHome));
}

TEST_F(GuidanceTest, AnImpatientPlayerCanCloseTheHostessBeforeSheAppears) {
  tutorial.ShowHostessWindow(TutorialPhase::BuildFactory, 2);
  // Back is pressed after 5, 10 and 15 frames, with no settling first, so the presses land while
  // the window is still on its way.
  for (int key = 0; key < 3; ++key) {
    Frames(5);
    ui.PressBack();
  }
  EXPECT_TRUE(PlayUntil([] { return !ui::Get<HostessWindow>()->Active(); }, 1.5));
}

TEST_F(GuidanceTest, APhaseWithoutATextEndsAtOnceWithItsCallback) {
  int calls = 0;
  // The callback goes in first here, since a phase without text may end before a later line could
  // set it.
  tutorial.SetHostessWindowCallBack([&] { ++calls; });
  tutorial.ShowHostessWindow(TutorialPhase::ClanTutorial, 0);
  EXPECT_TRUE(PlayUntil([] { return !ui::Get<HostessWindow>()->Active(); }, 5));
  EXPECT_EQ(calls, 1);
}

TEST_F(GuidanceTest, AnAnnouncementFliesToItsButtonAndRunsItsActionOnce) {
  int actions = 0;
  const auto announce = [&] {
    tutorial.Start(tutorial.UnlockWindowAnim(UnlockType::Commander, [&] { ++actions; }, false, {}));
  };
  announce();
  Frames(30);
  const auto window = ui::Get<UnlockFunctionEffects>();
  ASSERT_TRUE(window->Active());
  EXPECT_FALSE(App::ScreenManager()->CanDismiss());
  ui.Picture("tutorial_unlock");
  EXPECT_TRUE(PlayUntil([&] { return actions == 1 && !window->Active(); }, 5));
  EXPECT_TRUE(App::ScreenManager()->CanDismiss());
  // The pause also gives a stray second run of the first action time to show up: the total would
  // then pass 2.
  Frames(120);
  announce();  // It has been shown, so only the action runs.
  Frames(5);
  EXPECT_EQ(actions, 2);
  EXPECT_FALSE(window->Active());
}

TEST_F(GuidanceTest, TheResultsPromiseWhatComesNext) {
  for (const auto phase : {TutroialWindowPhase::GetSupplyBox, TutroialWindowPhase::GetNewTank,
                           TutroialWindowPhase::GetGiftPack}) {
    ui.Present<TutorialWindow>(fmt::format("tutorial_promise_{}", EnumName(phase)),
                               [&](TutorialWindow& card) {
                                 card.SetUpPhase(phase);
                                 RectOf(card).SetAnchoredPosition({388, -406});
                               });
  }
  ui.Present<TutorialRewardWindow>("tutorial_end",
                                   [](TutorialRewardWindow& window) { window.Show(); });
  // The stats come before the card is set up. Two tanks open at this score, yet the title is still
  // expected to speak of one.
  Profile().SetStats({.Score = 60});  // Opens two tanks.
  auto& card = ui.Build<TutorialWindow>();
  card.SetUpPhase(TutroialWindowPhase::GetNewTank);
  EXPECT_EQ(ui.TextOf(card, "_title"), "A new tank is open");
}

}  // namespace
