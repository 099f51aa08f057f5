/*
 * Tests the popup and its builder: the ready-made sets of buttons, the ways to close it, labels
 * that change while it is open, and the purchase question. A popup is configured through With
 * calls, shown, left to settle and then tapped; each answer appends a short text to the shared
 * string "done", so both the choice and the number of calls can be read from it. The count of open
 * screens tells whether the popup is gone: 1 without it, 2 with it.
 */
#include "support/engine/hand.h"
#include "support/ui/ui_test.h"
#include "ui/popups/popup.h"

namespace {

struct PopupsTest : UiTest {
  PopUpBuilder& Shown(PopUpBuilder& popup) {
    popup.Show();
    ui.Settle();
    return popup;
  }
  // Appends instead of assigning, so an action that runs twice shows up as "yy".
  PopUpAction Note(std::string what) {
    return [this, what] { done += what; };
  }

  // Started while the fixture is made, so a popup shown in any of these tests finds a screen
  // manager.
  GameScreen::ScreenManager& screens = StartScreens();
  Hand hand{world};
  std::string done;
};

TEST_F(PopupsTest, EachPresetHasItsButtons) {
  struct Case {
    std::function<void(PopUpBuilder&)> preset;
    std::string labels, actions;  // Of the two slots; the actions also of the cross.
  };
  const PopUpAction yes = Note("y"), no = Note("n");
  // A comma ends each slot, and "-" stands for a hidden button. "OK,-," with "y,,y," means: one
  // button labelled OK, no second, and both OK and the cross run the action.
  const Case cases[] = {
      {[&](PopUpBuilder& p) { p.WithOk("T", "C", yes); }, "OK,-,", "y,,y,"},
      {[&](PopUpBuilder& p) { p.WithOk("T", "C", "", yes); }, "OK,-,", "y,,,"},
      {[&](PopUpBuilder& p) { p.WithConfirmation("T", "C", yes, no); }, "Cancel,OK,", "n,y,n,"},
      {[&](PopUpBuilder& p) { p.WithYesNo("T", "C", yes, no); }, "Yes,No,", "y,n,n,"},
      {[&](PopUpBuilder& p) { p.WithNoYes("T", "C", yes, no); }, "No,Yes,", "n,y,n,"},
      {[&](PopUpBuilder& p) { p.WithGreenBtn("T", "C", "Go", no); }, "-,Go,", ",n,,"},
  };
  for (const Case& test : cases) {
    std::string labels;
    done.clear();
    for (const std::string part : {"_buttons[0]", "_buttons[1]", "_closeButton"}) {
      // A new popup for each part, since the one before has been closed by its answer.
      PopUpBuilder& popup = PopUp::Build();
      test.preset(popup);
      Shown(popup);
      const bool visible = ui.Visible(popup, part);
      if (part != "_closeButton") labels += visible ? ui.TextOf(popup, part) + "," : "-,";
      ui.Tap(popup, part);
      // The second tap must have no effect: the popup was already answered by the first.
      ui.Tap(popup, part);
      done += ',';
      // Tapping a hidden part answers nothing, so the popup is still open then and is closed by
      // the Hide below.
      EXPECT_EQ(screens.Count(), visible ? 1 : 2);
      popup.Hide();
      ui.Settle();
    }
    EXPECT_EQ(labels, test.labels);
    EXPECT_EQ(done, test.actions) << labels;
  }
  RunFor(1.1);
  // Inactive objects are searched too, so closed popups must really be destroyed and not just
  // hidden.
  EXPECT_FALSE(world.FindFirst<PopUpBuilder>(Search::IncludeInactive));
}

TEST_F(PopupsTest, OneAnsweredWhileNothingMayCloseGoesLater) {
  auto busy = screens.ForbidDismiss(screens);
  const PopUpBuilder& popup = Shown(PopUp::Build().WithYesNo("T", "C", Note("y"), Note("n")));
  // Three answers while the popup cannot close. Only the first may count, so "done" holds a single
  // "y" at the end.
  for (const char* button : {"_buttons[0]", "_buttons[1]", "_closeButton"})
    hand.Tap(ui.Part(popup, button));
  RunFor(1);
  EXPECT_EQ(screens.Count(), 2);
  // The answer was remembered: letting go of the lock is enough for the popup to close, with no
  // further tap.
  busy.Release();
  RunFor(1);
  EXPECT_EQ(screens.Count(), 1);
  EXPECT_EQ(done, "y");
}

TEST_F(PopupsTest, ATapBesideItClosesItUnlessForbidden) {
  PopUpBuilder& popup = PopUp::Build().WithOk("T", "C", Note("ok")).WithAllowBackgroundClick(true);
  popup.Show();
  // Much too short for the popup to settle, so the tap that follows comes right after the opening
  // and must be ignored.
  RunFor(0.05);
  hand.Tap({20, 20});  // The second tap of a double one.
  ui.Settle();
  EXPECT_EQ(screens.Count(), 2);
  popup.WithAllowBackgroundClick(false);
  hand.Tap({20, 20});
  // Allowed again before the content is tapped, so that only the place of the tap can be what
  // keeps the popup open.
  popup.WithAllowBackgroundClick(true);
  hand.Tap(ui.Part(popup, "_content"));
  EXPECT_EQ(screens.Count(), 2);
  hand.Tap({20, 20});
  EXPECT_EQ(screens.Count(), 1);
  // Closing it from beside is no answer, so the OK action has not run.
  EXPECT_EQ(done, "");
}

TEST_F(PopupsTest, LabelsStayCurrentAndTheCheckBoxTells) {
  int left = 9;
  const PopUpDynamicLabel countdown([&] { return fmt::format("The offer ends in {} s", left); });
  PopUpButtonData buy{.elements = {"1,200", PopUpImgElement{Currency::Hard}}};
  PopUpBuilder& popup =
      Shown(PopUp::Build()
                .WithConfirmation("Last chance", countdown, buy.WithCaption("Buy now"))
                .WithToggle({[&](bool on) { done += on ? "on" : "off"; }}));
  // Nothing tells the popup of the change; the label calls its function again and picks up the 8
  // by itself.
  left = 8;
  hand.Tap(ui.Part(popup, "_showTipToggle"));
  EXPECT_EQ(ui.TextOf(popup, "_content"), "The offer ends in 8 s");
  EXPECT_TRUE(popup.IsToggleOn());
  EXPECT_EQ(done, "on");
  ui.Picture("question");

  // The caption now equals the text on the button, so showing it would say the same thing twice
  // and its panel is hidden.
  popup.WithButtons({buy.WithCaption("1,200")});
  EXPECT_FALSE(ui.Visible(popup, "_buttons[0]/_captionPanel"));
  // The label and the toggle refer to locals of this test, so the popup must be gone before they
  // are.
  popup.Object().DestroyNow();
}

TEST_F(PopupsTest, APurchaseShowsItsCost) {
  PopUp::PurchaseConfirmationPop(12'500, Note("bought"));
  // The call above shows the popup itself and returns nothing used here, so it is looked up in the
  // world.
  ui.Settle();
  const PopUpBuilder& popup = *world.FindFirst<PopUpBuilder>();
  EXPECT_EQ(ui.TextOf(popup, "_buttons[1]"), "12,500");
  hand.Tap(ui.Part(popup, "_buttons[1]"));
  EXPECT_EQ(done, "bought");
}

// Uses the plain fixture, which never calls StartScreens; the popup has to open, answer and hide
// without a manager.
TEST_F(UiTest, APopupNeedsNoScreenManager) {
  const Ref popup = &PopUp::Build().WithOk("T", "C");
  popup->Show();
  Frames();
  Hand(world).Tap(ui.Part(popup, "_buttons[0]"));
  EXPECT_FALSE(popup->ActiveSelf());
}

}  // namespace
