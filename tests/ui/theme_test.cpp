/*
 * Checks how themed controls look, sound and fit by working them with a Hand and reading back
 * vertices, quads, fitted text sizes, sprite paths and recorded sounds. Layout and scrolling are
 * brought up to date by frames, so tests let some pass between a change and a reading. A
 * SoundRecorder hears only what is played after it is made, so it is created just before the
 * sounds that count.
 */
#include "ui/theme.h"

#include "engine/audio/audio_source.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/stock_controls.h"
#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "support/engine/hand.h"
#include "support/engine/sound_recorder.h"
#include "support/ui/ui_test.h"
#include "ui/build/arrange.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/widgets/input/button_helpers.h"
#include "ui/widgets/scrolling/scroll_companions.h"

namespace {

using testing::ElementsAre;

struct ThemeTest : UiTest {
  // The left edge of all that is drawn.
  float DrawnLeft() {
    // Starts far to the right of anything on the screen; this value comes back if nothing is
    // drawn.
    float left = 1e6f;
    for (const DrawLayer* layer : Service<DrawList>().VisibleLayers()) {
      for (const DrawBatch& batch : layer->Batches()) {
        for (const Vertex2D& vertex : batch.vertices) left = std::min(left, vertex.position.x);
      }
    }
    return left;
  }

  Hand hand{world};
};

TEST_F(ThemeTest, AButtonSinksUnderTheFingerAndStillClicksAtItsEdge) {
  Button& button = ui.Build<ButtonExt>();
  int clicks = 0;
  button.Clicked.Bind(&button, [&] { ++clicks; });
  const Rect box = button.Rectangle().ScreenRect();
  // The finger lands 1 inside the left edge and the face draws in by more than 2. It is then
  // outside what is drawn, yet letting go must still click.
  hand.Press({box.x + 1, box.Center().y});
  EXPECT_GT(DrawnLeft(), box.x + 2);
  hand.Release();
  EXPECT_EQ(DrawnLeft(), box.x);
  EXPECT_EQ(clicks, 1);
}

TEST_F(ThemeTest, ATapSoundsOnceUnlessTheButtonIsLocked) {
  Button& button = ui.Build<ButtonExt>();
  const SoundRecorder sounds;
  hand.Tap(button);
  // Both handlers ask for the same sound, but it is heard once, and in place of the plain tap.
  for (int handler = 0; handler < 2; ++handler)
    button.Clicked.Bind(&button, [] { ui::Sounds().PlayOpenStore(); });
  hand.Tap(button);
  AudioSource& hud = world.Create("Hud").AddComponent<AudioSource>();
  button.Clicked.Clear();
  // A sound that a handler plays through its own source also replaces the tap.
  button.Clicked.Bind(&button, [&] { hud.PlayOneShot("audio/ui/close"); });
  hand.Tap(button);
  button.SetInteractable(false);
  hand.Tap(button);
  EXPECT_THAT(sounds.played, ElementsAre("tap", "store", "close"));
}

TEST_F(ThemeTest, AViewShadesTheEdgesBehindWhichThereIsMore) {
  SceneObject& view = AddPart(ui.Root(), "View").Object();
  SceneObject& content = ui::MakeScrolled(view);
  const auto shapesAt = [&](float height, float position) -> size_t {
    ui::Want(content, {0, height});
    Frames();
    view.GetComponent<ScrollView>()->SetNormalizedPosition(Axis::Vertical, position);
    Frames(2);
    SceneObject* more = view.Find("More");
    // Position 1 is the top. Content of 80 fits and draws nothing; content of 400 draws the bar
    // and one shade at the top, or a shade at both ends when halfway.
    return more ? more->GetComponent<Graphic>()->GetMesh().quads.size() : 0;
  };
  EXPECT_EQ(shapesAt(80, 1), 0u);
  EXPECT_EQ(shapesAt(400, 1), 2u);  // The bar, and a shade below.
  EXPECT_EQ(shapesAt(400, 0.5f), 3u);
  EXPECT_EQ(shapesAt(80, 1), 0u);
}

TEST_F(ThemeTest, ARowClicksForEachItemThatThePlayerScrollsBy) {
  struct Row : ListView, IListSource {
    int GetNumberOfCells(ListView&) override { return 40; }
    float GetCellViewSize(ListView&, int) override { return 100; }
    ListCell* GetCellView(ListView& list, int, int) override { return list.GetCell(cell); }
    Ref<ListCell> cell;
  };
  const Ref<Row> row = &AddPart<Row>(ui.Root(), "Row");
  row->cell = &ui.Root().AddChild("Cell", false).AddComponent<ListCell>();
  RectOf(row->cell).SetSize(Axis::Horizontal, 100);
  row->Object().AddComponent<ScrollerSound>();
  row->Object().AddComponent<TouchArea>();
  RectOf(row).SetSizeDelta({400, 100});
  row->horizontal = true;
  const SoundRecorder sounds;
  row->SetSource(row.Get());
  Frames(2);
  // Jumps made by code stay silent, whether they happen at once or glide.
  row->JumpTo(20);
  Frames(2);
  row->JumpTo(10, {.ease = Ease::OutCubic, .time = 0.3f});
  RunFor(0.5);
  EXPECT_THAT(sounds.played, ElementsAre());

  // Dragging 250 across items of 100 passes two whole ones, hence two ticks.
  hand.Drag(row, {-250, 0});
  EXPECT_THAT(sounds.played, ElementsAre("tick", "tick"));
  hand.Wheel(row, 2);
  Frames(2);
  EXPECT_THAT(sounds.played, ElementsAre("tick", "tick", "tick"));
}

TEST_F(ThemeTest, LabelsInARowShrinkTogetherAndStayReadable) {
  SceneObject& row = AddPart(ui.Root(), "Row").Object();
  ui::MakeRow(row, 0);
  const auto add = [&](std::string caption) -> Text& {
    SceneObject& object = AddPart(row, "Button").Object();
    Stock::MakeButton(object, ui::Theme::Controls(), std::move(caption));
    ui::Want(object, {140, 30});
    return *object.GetComponentInChildren<Text>();
  };
  // The longer caption does not fit into 140 at size 20, so it shrinks and takes the short one
  // with it.
  Text &yes = add("Yes"), &other = add("Unthinkable");
  Frames();
  EXPECT_LT(yes.FittedSize(), 20);
  EXPECT_EQ(yes.FittedSize(), other.FittedSize());
  // This caption would need to be smaller still, but shrinking stops at kSmallestText.
  other.SetText("Not even for all the gold in the world");
  EXPECT_EQ(yes.FittedSize(), ui::Theme::kSmallestText);
  // Shrinking is not permanent: once both captions fit, the row returns to 20.
  other.SetText("No");
  EXPECT_EQ(yes.FittedSize(), 20);
}

TEST_F(ThemeTest, ADestructiveYesIsRedInEitherPlace) {
  const auto faces = [&](PopUpBuilder& popup) {
    return ui.Get<Image>(popup, "_buttons[0]").GetSprite().Path() + ' ' +
           ui.Get<Image>(popup, "_buttons[1]").GetSprite().Path();
  };
  // The red face follows the yes and not the index: yes is button 1 here and button 0 below.
  EXPECT_EQ(faces(PopUp::Build().WithNoYes("T", "C", {}).Destructive()),
            "ui/buttons/secondary ui/buttons/danger");
  EXPECT_EQ(faces(PopUp::Build().WithYesNo("T", "C", {}).Destructive()),
            "ui/buttons/danger ui/buttons/secondary");
}

}  // namespace
