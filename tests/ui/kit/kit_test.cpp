/*
 * Tests ready-made widgets and the pages of the gallery. The widget tests show several states in
 * turn on one and the same object, so that anything left from the state before is caught, and
 * compare the visible texts and fill amounts. The gallery tests go through the home page to a page
 * behind one of its doors and compare pictures; they share a fixture that opens the gallery and
 * closes its greeting first.
 */
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "support/engine/hand.h"
#include "support/ui/ui_test.h"
#include "ui/gallery/gallery.h"
#include "ui/gallery/gallery_windows.h"
#include "ui/gallery/ranking_page.h"
#include "ui/gallery/reward_popup.h"
#include "ui/gallery/store_page.h"
#include "ui/gallery/tree_page.h"

namespace {

using KitTest = UiTest;

// Inactive objects are not searched, so a text that should have been hidden but was not appears as
// an extra word. The order is that of the objects in the widget.
std::string ShownTexts(const Component& widget) {
  std::vector<std::string> texts;
  for (const Text* text : widget.Object().GetComponentsInChildren<Text>())
    texts.push_back(text->GetText());
  return fmt::format("{}", fmt::join(texts, " "));
}

TEST_F(KitTest, APriceButtonKeepsNothingOfThePriceBefore) {
  // The first price fills every slot and the later ones leave slots empty, so the order matters.
  // An old amount equal to the new one is not shown: 80 and 80 read just "80". A price without any
  // amount reads "Free".
  const std::pair<ui::PriceLook, std::string> cases[] = {
      {{.amount = 80,
        .oldAmount = 100,
        .secondCurrency = Currency::Hard,
        .secondAmount = 5,
        .caption = "Buy"},
       "Buy 100 80 5"},
      {{.money = "$1.99", .oldMoney = "$3.99"}, "$3.99 $1.99"},
      {{.amount = 80, .oldAmount = 80}, "80"},
      {{.secondCurrency = Currency::Hard, .secondAmount = 5}, "5"},
      {{}, "Free"}};
  auto& button = ui.Build<ui::PriceButton>();
  for (const auto& [price, texts] : cases) {
    button.Show(price);
    EXPECT_EQ(ShownTexts(button), texts);
  }
}

TEST_F(KitTest, ATrackFillsEachStretchByItsOwnGoals) {
  auto& track = ui.Build<ui::ProgressTrack>();
  // Four steps first and three afterwards: the surplus step must disappear, or the list of fills
  // below would have four entries.
  track.Show(0, {{1}, {2}, {3}, {4}});
  // Each stretch runs from the goal before it to its own. 150 is past 100, so the first is full;
  // the second has (150 - 100) / (300 - 100) = 0.25; the third has not begun.
  track.Show(150, {{100}, {300}, {1000}});
  Frames();
  auto steps = track.Object().GetComponentsInChildren<ui::TrackStep>();
  // The search gives no promise about places, so the steps are put in order from left to right.
  std::ranges::sort(steps, {}, [](auto* step) { return step->Object().Position().x; });
  std::vector<float> fills;
  for (auto* step : steps) fills.push_back(ui.Get<Image>(step, "_fill").FillAmount());
  EXPECT_THAT(fills, testing::ElementsAre(1, 0.25f, 0));

  int tapped = -1;
  track.Tapped.Bind(&track, [&](int index) { tapped = index; });
  Hand(world).Tap(steps[1]->Tile().Object());
  EXPECT_EQ(tapped, 1);
}

TEST_F(KitTest, ABarThatBeginsAtTheGoalBeforeReadsWhatIsMissing) {
  const struct {
    int value, from, goal;
    float fill;
    std::string text;
  } cases[] = {{12, 10, 25, 2 / 15.f, "13 to go"},
               {12, 25, 50, 0, "38 to go"},
               {25, 10, 25, 1, "25 / 25"},
               {80, 25, 50, 1, "50 / 50"}};
  auto& meter = ui.Build<ui::Meter>();
  for (const auto& [value, from, goal, fill, text] : cases) {
    meter.ShowStretch(value, from, goal);
    EXPECT_FLOAT_EQ(ui.Get<Image>(&meter, "_fill").FillAmount(), fill);
    EXPECT_EQ(ShownTexts(meter), text);
  }
}

struct GalleryModelTest : UiTest {
  void SetUp() override {
    OpenGallery(world);
    // The greeting has to be up before back is pressed, or the press would find nothing to close
    // and the dialog would cover the doors.
    RunFor(3);
    ui.PressBack();  // The gallery greets with its dialog.
    ui.Settle();
  }
  // The wait lets the new page finish its entrance; a picture taken earlier would catch it in
  // motion.
  void Open(std::string_view door, std::string_view picture) {
    Hand(world).Tap(ui.Part(ui::Get<Gallery::Home>(), door));
    RunFor(2);
    ui.Picture(picture);
  }
};

TEST_F(GalleryModelTest, Store) {
  ui.Picture("gallery_home");
  Open("OpenStore", "gallery_store");
  // The tab is both the name of the part to tap and the end of the picture's name, as in
  // "gallery_store_Chests".
  for (const std::string tab : {"Chests", "Gems"}) {
    ui.Tap(ui::Get<Gallery::StorePage>(), tab);
    ui.Picture("gallery_store_" + tab);
  }
}

TEST_F(GalleryModelTest, Tree) { Open("OpenTree", "gallery_tree"); }
TEST_F(GalleryModelTest, Ranking) { Open("OpenRanking", "gallery_ranking"); }
TEST_F(GalleryModelTest, Reward) { Open("OpenReward", "gallery_reward"); }
TEST_F(GalleryModelTest, Dialog) { Open("QueuePopups", "gallery_dialog"); }

TEST_F(GalleryModelTest, Samples) {
  Open("OpenSamples", "gallery_widgets");
  ui.Tap(ui::Get<Gallery::Samples>(), "Icons");
  ui.Picture("gallery_icons");
}

}  // namespace
