/*
 * Puts small widgets on a bare canvas, lets time pass or moves the hand, and checks positions,
 * texts, pixels and events. Beside() makes a widget next to the graphic or view it works on,
 * FillRow() gives a scroll view items at known places, and Note() writes events into notes in the
 * order they come. Screen positions are worked out from the areas passed to Beside(), so changing
 * an area changes the expected numbers too.
 */
#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/layout/linear_layout.h"
#include "engine/storage/object_template.h"
#include "support/engine/canvas_test.h"
#include "ui/build.h"
#include "ui/texts/vip_name.h"
#include "ui/widgets/counters/counters.h"
#include "ui/widgets/input/button_helpers.h"
#include "ui/widgets/input/ui_disable_input.h"
#include "ui/widgets/motion/lerps.h"
#include "ui/widgets/pictures/badge.h"
#include "ui/widgets/pictures/mesh_effects.h"
#include "ui/widgets/pictures/pictures.h"
#include "ui/widgets/scrolling/scroll_companions.h"
#include "ui/widgets/scrolling/scroll_glides.h"
#include "ui/widgets/scrolling/scroll_rect_ex.h"
#include "ui/widgets/scrolling/scroll_view_selection.h"
#include "ui/widgets/tweens/currencies_to_target.h"
#include "ui/widgets/tweens/flip_book.h"
#include "ui/widgets/tweens/tween_players.h"

namespace {

using testing::ElementsAre;

struct Widgets : CanvasTest, Tracked {
  // On an object with a T that covers the area, wired as a template would be.
  template <class Widget, class T = Image>
  Widget& Beside(Rect area = {100, 100, 200, 100}) {
    // The word template is needed because the type of Put<T>() depends on T. Assemble() comes
    // after the widget is added, so that it is wired together with the rest.
    Widget& widget = Put<T>(area).Object().template GetOrAddComponent<Widget>();
    Assemble(widget.Object());
    return widget;
  }
  template <class... Args>
  void Note(Event<Args...>& event, std::string what) {
    // The text is captured by copy, since the handler outlives this call.
    event.Bind(this, [this, what] { notes.push_back(what); });
  }
  // A row of items of 100 x 100 in a view that scrolls sideways.
  std::vector<Ref<RectTransform>> FillRow(ScrollView& view, int count) {
    view.horizontal = true;
    view.vertical = false;
    view.Content().Place(Alignment::MiddleLeft, {0, 0}, {count * 100, 100});
    std::vector<Ref<RectTransform>> items;
    for (int i = 0; i < count; ++i) {
      items.push_back(&AddPart(view.Content().Object(), "Item"));
      items.back()->SetAnchors({0, 0.5f}, {0, 0.5f});
      // Item i is centred at 50 + 100 * i from the left of the content, so item 5 stands at 550.
      items.back()->SetAnchoredPosition({50 + i * 100, 0});
    }
    return items;
  }

  std::vector<std::string> notes;
};

TEST_F(Widgets, ActionWaitsPlaysBackwardsAndStaysOnItsLastFrame) {
  Service<Resources>().AddFile("grow.json", R"({"Scale": true, "ScaleCurve_X": [[0, 1], [1, 3]],
      "Recolor": true, "RecolorBlend": "AlphaOnly", "RecolorGradient": [[0, "#00000000"], [1, "#000000FF"]]})");
  auto& player = Beside<UITween_ActionPlayer>();
  // Revert runs the effect from its end: the scale goes from 3 to 1 and the alpha from 1 to 0.
  UITween_Action& action = player.Actions.emplace_back(
      UITween_Action{.Name = "In", .Delay = 0.5f, .Duration = 1, .Revert = true, .Effect = "grow"});
  Note(action.OnDelay, "delay");
  Note(action.OnClipFinish, "finish");
  player.PlayActionByName("In");
  RunFor(0.4);
  // The delay of 0.5 seconds is not over, yet the first frame to be played, scale 3, already
  // shows.
  EXPECT_EQ(player.Object().LocalScale().x, 3);
  RunFor(2);
  EXPECT_EQ(player.Object().LocalScale().x, 1);
  EXPECT_EQ(player.GetComponent<Image>()->GetColor(), Color::White().WithAlpha(0));
  EXPECT_THAT(notes, ElementsAre("delay", "finish"));
  // There is one action, so index 1 is out of range.
  EXPECT_THROW(player.PlayActionByID(1), RangeError);
}

TEST_F(Widgets, PointerHandlerHearsAWholeTap) {
  auto& handler = Beside<UITween_PointerHandler>();
  Note(handler.OnMouseEnter, "enter");
  Note(handler.OnMouseExit, "exit");
  Note(handler.OnClick, "click");
  Frames();
  hand.Tap(handler);
  // Lifting the finger also takes the pointer away, so the exit follows the click.
  EXPECT_THAT(notes, ElementsAre("enter", "click", "exit"));
}

TEST_F(Widgets, IconsFlyToTheirTargetAndReportFirstAndLastOnce) {
  auto& fly = Beside<UITween_CurrenciesToTarget>();
  fly._Target = &Put({900, 600, 10, 10}).Object();
  // A count of 2.5 comes out as 3 icons, so two bursts make the 6 expected below.
  fly._Bursts = {{.time = 0.1f, .count = 2.5f, .repete = 2, .interval = 0.2f}};
  // Checks the moment of the first hit itself: all icons exist by then, and the first is within 5
  // of the target.
  fly._OnFirstHit.Bind(this, [&] {
    EXPECT_EQ(fly.Pool.size(), 6u);
    EXPECT_LT(glm::distance(fly.Pool.front()->Object().Position(), fly._Target->Position()), 5);
  });
  Note(fly._OnFirstHit, "first");
  Note(fly._OnLasttHit, "last");
  fly.Play();
  RunFor(3);
  EXPECT_THAT(notes, ElementsAre("first", "last"));
  EXPECT_FALSE(fly.IsPlaying);
  EXPECT_EQ(fly.Object().ChildCount(), 0);
}

TEST_F(Widgets, FlipBookShowsItsCellsFromTheTopRow) {
  auto& book = Beside<UITween_FlipBook>();
  book.Tiles = {4, 2};
  book.Play();
  RunFor(0.7);
  // Cell (1, 1) is number 5 of the 8, counted along the rows. Its column starts at 1/4 of the
  // width, and as the lower of two rows it starts at 0 in height.
  EXPECT_EQ(book.Cell(), glm::ivec2(1, 1));
  EXPECT_EQ(book.GetComponent<Image>()->GetMesh().quads[0][0].uv, Vector2(0.25f, 0));
}

TEST_F(Widgets, CountersEndOnTheirAmount) {
  auto& counter = ui::Build<NumberCounter>(&root);
  counter.StartCounting(0, 100'000);
  RunFor(1);
  EXPECT_EQ(counter.Text().GetText(), "100K");
  // A running counter shortens its amount; finishing it writes the amount in full.
  counter.FinishCounting();
  EXPECT_EQ(counter.Text().GetText(), "100,000");
  counter.StartCounting(0, 5000);
  // Switching the counter off in the middle of a count must not leave a half-way number.
  counter.SetActive(false);
  EXPECT_EQ(counter.Text().GetText(), "5,000");

  auto& adder = Beside<UITween_Add_Currency, Text>();
  adder.FromCurrent = true;
  adder.GetComponent<Text>()->SetText("100");
  for (int i = 0; i < 2; ++i) {
    Frames();
    // Each round starts from the text on show: 100 becomes 150, then 200.
    adder.PlayAdd(50);
    RunFor(1.1);
  }
  EXPECT_EQ(adder.GetComponent<Text>()->GetText(), "200");

  auto& jump = ui::Build<DigitalJump>(&root);
  // This is 2^24 + 1, the first whole number that a float cannot hold. Counting in floats would
  // end on 16777216.
  jump.SetUp(16'777'217);
  jump.ChangeValueButton(5);
  jump.ChangeValue();
  RunFor(1.5);
  EXPECT_EQ(jump.Object().GetComponentInChildren<Text>()->GetText(), "16777217");
}

TEST_F(Widgets, HeldButtonRepeatsAndGivesNoShortClick) {
  auto& button = Beside<ButtonExt>();
  Note(button._onClickExt, "click");
  Note(button._onPressClick, "repeat");
  Frames();
  hand.Tap(button);
  EXPECT_THAT(notes, ElementsAre("click"));
  notes.clear();
  hand.Press(button);
  RunFor(3);
  hand.Release();
  EXPECT_THAT(notes, testing::Each("repeat"));
  // Three seconds of holding leave half a second for the repeats to begin, so 2.5 seconds' worth
  // must have come.
  EXPECT_GT(notes.size(), 2.5 / button._pressIntervalTime);
}

TEST_F(Widgets, SecondTapAndBlockedInputAreIgnored) {
  auto& button = Beside<Button>();
  button.Object().AddComponent<UniqueSimultaneousTouch>().NotifyAssembled();
  Note(button.Clicked, "click");
  hand.Tap(button);
  // Moving the device's clock must not let the second tap through: the pause between taps does not
  // depend on it.
  world.clock.SetDevice(DateTime(2020, 1, 1));
  hand.Tap(button);
  EXPECT_EQ(notes.size(), 1u);

  RunFor(0.6);
  // An Enable() with nothing disabled is not saved up. The two Disable() calls then need two
  // Enable() calls, so the tap after the first is still blocked.
  UIDisableInput::Enable();
  UIDisableInput::Disable();
  UIDisableInput::Disable();
  UIDisableInput::Enable();
  hand.Tap(button);
  EXPECT_EQ(notes.size(), 1u);
  UIDisableInput::Enable();
  hand.Tap(button);
  EXPECT_EQ(notes.size(), 2u);
}

TEST_F(Widgets, LerpKeepsTheEndsThatItStartedWith) {
  auto& lerp = Beside<LerpPosition>();
  lerp._from = &Put({0, 0, 0, 0}).Object();
  lerp._to = &Put({500, 0, 0, 0}).Object();
  Note(lerp._OnFinish, "finish");
  Frames();
  lerp.StartLerp();
  // The target moves after the start, but the lerp still ends at 500, where it was when the lerp
  // began.
  lerp._to->SetPosition({0, 0, 0});
  RunFor(1.2);
  EXPECT_NEAR(lerp.Object().Position().x, 500, 0.01);
  EXPECT_THAT(notes, ElementsAre("finish"));
}

struct Shelves : Component, IScrollRectExDelegate {
  int GetNumber() override { return 900; }
  // Every sixth entry is a title across the full width of 300, followed by five cells in rows of
  // three and two. A group is thus 20 + 100 + 100 = 220 high, and 900 entries make 150 groups.
  Vector2 GetCellSize(int index, bool& isTitle) override {
    isTitle = index % 6 == 0;
    return isTitle ? Vector2(300, 20) : Vector2(100, 100);
  }
  ScrollRectItemEx* GetScrollRectItemEx(ScrollRectEx& list, int) override {
    return &list.GetScrollRectItemEx(cell);
  }
  ::ScrollRectItemEx& cell =
      World::Current().CreateTemplate("Cell").AddComponent<::ScrollRectItemEx>();
};

TEST_F(Widgets, GridKeepsCellsOnlyForWhatIsInView) {
  auto& list = Beside<ScrollRectEx, ScrollView>({0, 0, 300, 230});
  ScrollView& view = *list.GetComponent<ScrollView>();
  list.Delegate = &Add<Shelves>();
  list.SetCount(3);
  Frames();
  list.LoadData();
  EXPECT_EQ(view.Content().Size(), Vector2(300, 150 * 220));
  // The view is 230 high: one group of six fills 220, and the next title shows in the remaining
  // 10.
  ASSERT_EQ(list.ActiveItems.size(), 7u);
  // Entry 5 is second in the lower row, so it starts at 100 across. Its bottom is 220 below the
  // top of the view, which is 10 on the screen.
  EXPECT_EQ(RectOf(list.ActiveItems[5]).ScreenRect(), (Rect{100, 10, 100, 100}));
  for (float place : {0.9f, 0.5f, 0.f}) {
    view.SetNormalizedPosition(Axis::Vertical, place);
    Frames(2);
    EXPECT_GE(list.ActiveItems.size(), 6u);
  }
  // Cells are used again as the view moves, so their number stays small however far it scrolls.
  EXPECT_LE(view.Content().Object().ChildCount(), 10);
}

TEST_F(Widgets, SelectionFollowsClicksAndDrags) {
  auto& selection = Beside<ScrollViewSelection, ScrollView>({0, 0, 300, 100});
  const auto items = FillRow(*selection.GetComponent<ScrollView>(), 10);
  std::vector<int> chosen;
  selection.EventTankSelected.Bind(this, [&](int index) { chosen.push_back(index); });
  // The last index is 9, so 10 is past the end and the selection starts on 0.
  selection.SetUp(items, 10);
  Frames(3);
  selection.SelectedOnClick(5);
  RunFor(1);
  EXPECT_NEAR(items[5]->Object().Position().x, 150, 0.1);
  // Item 5 is in the centre, and 220 further on lies 7.2, so the view settles on item 7.
  hand.Drag({250, 50}, {-220, 0});
  RunFor(1);
  EXPECT_NEAR(items[7]->Object().Position().x, 150, 0.1);
  selection.SetUp(items, 3);
  EXPECT_NEAR(items[3]->Object().Position().x, 150, 0.1);
  RunFor(1);
  EXPECT_THAT(chosen, ElementsAre(0, 0, 5, 5, 7, 3));

  selection._dragChooses = false;
  hand.Drag({250, 50}, {-220, 0});
  RunFor(1);
  // Without choosing by drag nothing pulls the view back: item 3 moves from 150 to well left of
  // the edge, and no selection is reported.
  EXPECT_LT(items[3]->Object().Position().x, 0);
  EXPECT_EQ(chosen.size(), 6u);
}

TEST_F(Widgets, ATouchLeavesARippleThatCatchesNoTouches) {
  Button& button = Put<Button>({100, 100, 200, 100});
  button.Object().AddComponent<Image>();
  Note(button.Clicked, "click");
  auto& marker = ui::Build<ScreenClickController>(button.Object().Parent());
  Image& ring = *ui::FindPart(marker.Object(), "_imageTwo")->GetComponent<Image>();
  Frames();
  EXPECT_FALSE(ring.IsActiveAndEnabled());
  hand.Tap({150, 150});
  RunFor(0.1);
  EXPECT_TRUE(ring.IsActiveAndEnabled());
  EXPECT_EQ(
      std::ranges::count_if(marker.Object().GetComponentsInChildren<Graphic>(), &Graphic::Enabled),
      2);
  EXPECT_LT(glm::distance(ring.Rectangle().ScreenRect().Center(), Vector2(150)), 0.1);
  // The ripple of the first tap may still lie over the button, but the tap must reach it.
  hand.Tap({150, 150});
  RunFor(0.5);
  EXPECT_FALSE(ring.IsActiveAndEnabled());
  EXPECT_THAT(notes, ElementsAre("click", "click"));
}

TEST_F(Widgets, OnlyAVipsNameIsGildedAndGetsAnOutline) {
  for (const bool isVip : {true, false}) {
    auto& name = Beside<GradientEffect, Text>();
    Utils::ShowVipName(isVip, &name, Color::White());
    EXPECT_EQ(name.BottomColor(), isVip ? Color::Rgb(0xE7B252) : Color::White());
    EXPECT_EQ(name.GetComponent<Outline>()->Enabled(), isVip);
  }
}

TEST_F(Widgets, GlidesSnapToEvenAndCentreTheirTarget) {
  auto& snap = Beside<SnapScroll, ScrollView>({0, 0, 200, 100});
  ScrollView& view = *snap.GetComponent<ScrollView>();
  const auto items = FillRow(view, 10);
  snap.itemCount = 5;
  // Five items stop at 0, 0.25, 0.5, 0.75 and 1. The start is exactly between the third and the
  // fourth, index 2.5, which goes to the even 2 and so to 0.5.
  view.SetNormalizedPosition(Axis::Horizontal, 0.625f);
  snap.Snap();
  RunFor(1);
  EXPECT_NEAR(view.NormalizedPosition().x, 0.5, 1e-4);

  snap.Object().AddComponent<ScrollAnimator>().AnimateTo(*items[7]);
  RunFor(2);
  EXPECT_NEAR(items[7]->Object().Position().x, 100, 0.1);
}

TEST_F(Widgets, SpacingMovesLettersAwayFromTheAlignment) {
  Text& text = Put<Text>();
  text.SetText("abc");
  text.SetAlignment(Alignment::MiddleLeft);
  const std::vector<Quad> plain = text.GetMesh().quads;
  text.Object().AddComponent<TextSpaching>().SetSpacing(2);
  EXPECT_EQ(text.GetMesh().quads[0][0].position.x, plain[0][0].position.x);
  // The first letter stays put and each later one moves by 2 more, so the third moves by 4.
  EXPECT_FLOAT_EQ(text.GetMesh().quads[2][0].position.x, plain[2][0].position.x + 4);
}

TEST_F(Widgets, BadgeIsPutTogetherFromItsLayers) {
  auto& badge = Put<UI::Badge>();
  badge.SetShapeColor(Color::Rgb(0xFF0000));
  EXPECT_EQ(badge.mainTexture()->GetPixel(128, 128), Color32(255, 0, 0));
  EXPECT_EQ(badge.mainTexture()->GetPixel(2, 128), Color32(0, 0, 0));
  badge.SetSymbolSprite("ui/icons/star");
  // The symbol lies over the middle of the shape, so the red is no longer seen there.
  EXPECT_EQ(badge.mainTexture()->GetPixel(128, 128), Color32());
}

}  // namespace
