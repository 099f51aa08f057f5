/*
 * Exercises the canvas controls through simulated touches, mouse events and keystrokes, and checks
 * what they report. A test places controls under the canvas root, binds handlers that count clicks
 * or collect text, then acts through the hand and compares the results. The buttons share one
 * default area, so a later one lies over an earlier one and the order of creation decides which
 * takes a tap. Several tests depend on elapsed time, since the time between two taps decides
 * whether the second counts.
 */
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/controls/stock_controls.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/events/deliberate.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/mask.h"
#include "engine/canvas/text/text.h"
#include "engine/world/instantiate.h"
#include "support/engine/canvas_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class CanvasControls : public CanvasTest {
 public:
  // The default area spans x 100 to 300 and y 100 to 200, so its middle is the (200, 150) that the
  // tests tap. Buttons made with it overlap exactly, and the one made last is on top.
  Button& CountingButton(Rect area = {100, 100, 200, 100}) {
    Button& button = Stock::MakeButton(Put(area).Object(), look, "Go");
    button.Clicked.Bind(&canvas, [this] { ++clicks; });
    return button;
  }
  // The tap gives the field the focus, so a test can type straight away.
  InputField& FocusedField() {
    InputField& field = Stock::MakeInputField(Put().Object(), look, "Name");
    hand.Tap(field);
    return field;
  }

  Stock::Look look;
  int clicks = 0;
  std::vector<std::string> heard;
};

TEST_F(CanvasControls, ATapReachesOnlyAButtonThatIsFreeAndOnTop) {
  using Prepare = std::function<void(SceneObject & parent, Button & button)>;
  // Each case alters a fresh parent and button, then names how many clicks one tap should bring.
  // The parent covers only 50 by 50 at the origin while the button starts at (100, 100), which is
  // why a mask on the parent hides the button entirely.
  const struct {
    const char* name;
    Prepare prepare;
    int clicks;
  } cases[] = {
      {"free", [](auto&, auto&) {}, 1},
      {"locked", [](auto&, Button& b) { b.SetInteractable(false); }, 0},
      {"disabled", [](auto&, Button& b) { b.SetEnabled(false); }, 0},
      {"locked group",
       [](SceneObject& p, auto&) { p.AddComponent<CanvasGroup>().SetInteractable(false); }, 0},
      {"open group",
       [](SceneObject& p, auto&) { p.AddComponent<CanvasGroup>().SetBlocksTouches(false); }, 0},
      {"masked", [](SceneObject& p, auto&) { p.AddComponent<Mask>(); }, 0},
      {"flattened", [](SceneObject& p, auto&) { p.SetLocalScale({0, 1, 1}); }, 0},
      {"covered",
       [](SceneObject& p, auto&) { AddPart<Image>(p, "Cover").Rectangle().SetSize({999, 999}); },
       0},
      {"above its cover",
       [](SceneObject& p, Button& b) {
         // The cover is added after the button, so as the later sibling it would take the tap. The
         // button's own canvas with sorting order 1 lifts it above regardless of sibling order.
         AddPart<Image>(p, "Cover").Rectangle().SetSize({999, 999});
         b.Object().AddComponent<Canvas>().SetSortingOrder(1);
       },
       1}};
  for (const auto& c : cases) {
    SceneObject& parent = Put({0, 0, 50, 50}).Object();
    Button& button = CountingButton();
    button.Object().SetParent(&parent);
    c.prepare(parent, button);
    clicks = 0;
    Frames(30);  // So that it isn't the second half of a double tap.
    hand.Tap({200, 150});
    EXPECT_EQ(clicks, c.clicks) << c.name;
    // The button goes with its parent, so the next case does not find it under its own tap.
    parent.DestroyNow();
  }
}

TEST_F(CanvasControls, APressThatEndsElsewhereOrIsCancelledIsNoClick) {
  Button& button = CountingButton();
  // The drag starts at the button's middle, x 200, and ends at x 500, beyond its right edge at
  // 300.
  hand.Drag(button, {300, 0});
  hand.Press(button);
  EXPECT_TRUE(button.IsPressed());
  // Switching the event system off drops a press in progress. The release that follows the switch
  // back on must not complete it.
  Service<EventSystem>().SetEnabled(false);
  EXPECT_FALSE(button.IsPressed());
  Service<EventSystem>().SetEnabled(true);
  hand.Release();
  hand.Press(button);
  // The button is gone while the finger is still down, so the release has to cope with a missing
  // target without logging an error.
  button.Object().DestroyNow();
  hand.Release();
  EXPECT_EQ(clicks, 0);
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(CanvasControls, ADoubleTapNeverClicksWhatItsFirstTapHasBrought) {
  Button& choose = CountingButton();
  Button& takeOut = CountingButton();
  takeOut.SetActive(false);
  // Bind adds a handler beside the counting one, so a click on this button both counts and brings
  // up the other, which lies on top.
  choose.Clicked.Bind(&canvas, [&] { takeOut.SetActive(true); });
  hand.Tap({200, 150});
  // It lands 3 pixels right and 1 up of the first tap, near enough to be its second half, so the
  // button that has just appeared must ignore it.
  hand.Tap({203, 151});
  EXPECT_EQ(clicks, 1);
  hand.Tap({120, 110});  // Another place, on purpose.
  EXPECT_EQ(clicks, 2);
  hand.Tap({120, 110});  // The same button again.
  EXPECT_EQ(clicks, 3);
  // The first button now lies on top again. After the pause its tap counts like any single one.
  choose.Object().SetAsLastSibling();
  Frames(30);
  hand.Tap({120, 110});
  EXPECT_EQ(clicks, 4);
}

TEST_F(CanvasControls, ASlowDoubleTapIsOneClickAroundADeliberateControl) {
  Button& buy = CountingButton();
  buy.Object().AddComponent<Deliberate>();
  Button& below = CountingButton();
  below.SetActive(false);
  // Lets the given time pass, taps, and returns the clicks since the previous call. The exchange
  // resets the counter, so each expectation stands alone.
  const auto tapAfter = [&](double seconds) {
    RunFor(seconds);
    hand.Tap({200, 150});
    return std::exchange(clicks, 0);
  };
  EXPECT_EQ(tapAfter(1), 1);
  // The wait runs from the last click that counted, not from the last tap. Taps at 0.15 and 0.35
  // seconds are refused, yet the one at 0.55 counts, though a refused tap came only 0.2 seconds
  // before it.
  EXPECT_EQ(tapAfter(0.15), 0);
  EXPECT_EQ(tapAfter(0.2), 0);
  EXPECT_EQ(tapAfter(0.2), 1);
  below.SetActive(true);  // What a purchase brings up.
  // The button on top is not deliberate itself, but it has appeared just after a deliberate click,
  // so it refuses a tap for a while too: 0.4 seconds is too soon, 0.6 is enough.
  EXPECT_EQ(tapAfter(0.4), 0);
  EXPECT_EQ(tapAfter(0.2), 1);
  below.SetActive(false);  // Nothing but a tip lay over the button.
  EXPECT_EQ(tapAfter(0.4), 1);
  below.SetActive(true);
  EXPECT_EQ(tapAfter(1), 1);
  // Going inactive and active again starts the wait anew, although the last click on this button
  // is a second old. That sets it apart from the button that was merely covered above.
  buy.SetActive(false);
  buy.SetActive(true);  // It has only just come up.
  below.SetActive(false);
  EXPECT_EQ(tapAfter(0.4), 0);
  EXPECT_EQ(tapAfter(0.2), 1);
}

// An impatient player taps on, while an answer turns the button into one that costs gems.
TEST_F(CanvasControls, ADearerControlIsNotClickedBeforeItCouldBeRead) {
  Button& upgrade = CountingButton();
  Button& finishNow = CountingButton();
  // The costs are compared when one control takes the place of another: the step from 1 to 2 asks
  // for a longer wait than the step back.
  upgrade.Object().AddComponent<Deliberate>().cost = 1;
  finishNow.Object().AddComponent<Deliberate>().cost = 2;
  finishNow.SetActive(false);
  const auto tapAfter = [&](double seconds, Vector2 place = {200, 150}) {
    RunFor(seconds);
    hand.Tap(place);
    return std::exchange(clicks, 0);
  };
  EXPECT_EQ(tapAfter(1), 1);
  RunFor(2);  // The answer takes long.
  upgrade.SetActive(false);
  finishNow.SetActive(true);
  // Taps at 0.4 and 0.8 seconds after the dearer button has appeared are refused, and the one at
  // 1.2 counts. The wait starts when the button comes up, so the two quiet seconds before that do
  // not help.
  EXPECT_EQ(tapAfter(0.4), 0);
  EXPECT_EQ(tapAfter(0.4, {120, 110}), 0);  // Another place, but still the same button.
  EXPECT_EQ(tapAfter(0.4), 1);
  finishNow.SetActive(false);
  upgrade.SetActive(true);  // The next level is cheaper, and no surprise.
  EXPECT_EQ(tapAfter(0.6), 1);
  RunFor(2);
  // The button stays active here, so nothing but Renew tells it that its price has changed. After
  // that a tap at 0.8 seconds is refused again, and one at 1.2 counts.
  upgrade.GetComponent<Deliberate>()->cost = 2;
  upgrade.GetComponent<Deliberate>()->Renew();
  EXPECT_EQ(tapAfter(0.8), 0);
  EXPECT_EQ(tapAfter(0.4), 1);
}

TEST_F(CanvasControls, ADoubleTapIsOneClickAlsoWhenTheScreenStandsStillMeanwhile) {
  Button& open = CountingButton();
  Button& buy = CountingButton();
  buy.Object().AddComponent<Deliberate>();
  buy.SetActive(false);
  open.Clicked.Bind(&canvas, [&] { buy.SetActive(true); });
  hand.Tap({200, 150});
  // Two long steps add up to 1.9 seconds, yet the player has seen hardly a frame of the new
  // button. The tap after them is still refused, whereas 0.7 seconds of ordinary frames are
  // enough.
  for (const double hitch : {0.4, 1.5}) world.Step(hitch);  // What it has opened is being built.
  hand.Tap({200, 150});
  EXPECT_EQ(clicks, 1);
  RunFor(0.7);
  hand.Tap({200, 150});
  EXPECT_EQ(clicks, 2);
}

TEST_F(CanvasControls, FingersAndTheMouseWorkSideBySide) {
  Button &held = CountingButton(), &other = CountingButton({500, 100, 100, 100});
  hand.Press(held);
  // Move, press and release are all fed before a frame runs, so a complete mouse click must
  // survive arriving at once while a finger holds the other button.
  Service<Input>().FeedMouseMove(Spot(other).pixel);
  Service<Input>().FeedKey(Key::MouseLeft, true);
  Service<Input>().FeedKey(Key::MouseLeft, false);
  Frames(3);
  EXPECT_EQ(clicks, 1);
  hand.Release();
  // Tap on the button itself clicks it without a pointer. With the mouse click and the released
  // finger that makes three.
  other.Tap();
  EXPECT_EQ(clicks, 3);
}

TEST_F(CanvasControls, AGroupKeepsOneToggleOn) {
  ToggleGroup& group = root.AddComponent<ToggleGroup>();
  Toggle& a = Stock::MakeToggle(Put().Object(), look, "A");
  a.SetGroup(&group);
  a.SetIsOn(true);
  // The copy takes over the group, and the group already has a toggle on, so the copy ends up off.
  // The handlers are bound afterwards and hear nothing of this.
  Toggle& b = Instantiate(a, &root);
  b.Rectangle().SetAnchoredX(500);
  a.Changed.Bind(&canvas, [&](bool on) { heard.push_back(on ? "a on" : "a off"); });
  b.Changed.Bind(&canvas, [&](bool on) { heard.push_back(on ? "b on" : "b off"); });

  // A tap on the toggle that is on changes nothing, because taps cannot leave the group empty.
  // SetAllOff below can.
  hand.Tap(a);
  hand.Tap(b);
  EXPECT_EQ(group.ActiveToggle(), &b);
  EXPECT_FALSE(a.Checkmark()->ActiveSelf());
  group.SetAllOff();
  EXPECT_THAT(heard, ElementsAre("a off", "b on", "b off"));
}

TEST_F(CanvasControls, ASliderFollowsTheFingerWithinItsRange) {
  Slider& slider = Stock::MakeSlider(Put({86, 100, 228, 40}).Object(), look);
  slider.SetRange(0, 10);
  slider.SetWholeNumbers(true);
  slider.Changed.Bind(&canvas, [&](float value) { heard.push_back(fmt::format("{}", value)); });
  // The numbers fit a handle whose middle travels from x 100 to 300, 20 pixels a step: 162 stands
  // for 3.1, which rounds to 3 and puts the handle at 160.
  hand.Press({162, 120});
  EXPECT_FLOAT_EQ(Spot(*slider.HandleRect()).pixel.x, 160);
  // The finger leaves the slider far to the right and above, but still holds it, so the value
  // stops at 10. Lowering the maximum then pulls it to 4 and reports that as a change.
  hand.MoveBy({900, 300}, 2);
  slider.SetMaxValue(4);
  EXPECT_THAT(heard, ElementsAre("3", "10", "4"));
}

TEST_F(CanvasControls, AFieldIsEditedByCharacters) {
  InputField& field = FocusedField();
  field.Submitted.Bind(&canvas, [&](const std::string& text) { heard.push_back(text); });
  // Left steps back over the k, and one Backspace removes the whole 坦, several bytes in UTF-8.
  // Shift with Home selects "Тан", which is cut and pasted behind the k, giving "kТан".
  hand.Type("Тан坦k");
  hand.Stroke(Key::Left);
  hand.Stroke(Key::Backspace);
  hand.Stroke(Key::Home, Key::Shift);
  hand.Stroke(Key::X, Key::Control);
  hand.Stroke(Key::End);
  hand.Stroke(Key::V, Key::Control);
  EXPECT_TRUE(Service<Input>().typing);
  hand.Stroke(Key::Enter);
  // Enter has ended the editing, so these characters must go nowhere.
  hand.Type("late");
  EXPECT_THAT(heard, ElementsAre("kТан"));
  EXPECT_EQ(field.Label()->GetText(), "kТан");
  EXPECT_FALSE(Service<Input>().typing);

  field.keepsFocus = true;  // As in a chat.
  // This handler joins the first one, which still records the text before it is cleared. So "all"
  // arrives without the "hi" sent before it.
  field.Submitted.Bind(&canvas, [&](const std::string&) { field.SetText(""); });
  hand.Tap(field);
  for (const char* said : {"hi", "all"}) {
    hand.Type(said);
    hand.Stroke(Key::Enter);
  }
  EXPECT_THAT(heard, ElementsAre("kТан", "kТанhi", "all"));
}

TEST_F(CanvasControls, AFieldAdmitsOnlyWhatSuitsIt) {
  using enum InputField::Content;
  // A limit of 0 means none. The limit of 3 fits a count in UTF-16 units: "a" takes one and an
  // emoji two, so the second emoji is left out whole. A line break becomes a space, other control
  // characters vanish, and a minus is kept only in front. A password shows one dot per character,
  // not per byte.
  const struct {
    InputField::Content content;
    int limit;
    const char *typed, *kept, *shown;
  } cases[] = {{Any, 3, "a😀😀", "a😀", "a😀"},
               {Any, 0, "a\n\x01z", "a z", "a z"},
               {Integer, 0, "-1-x2", "-12", "-12"},
               {Alphanumeric, 0, "я 1!", "я1", "я1"},
               {Password, 0, "aя", "aя", "••"}};
  InputField& field = FocusedField();
  for (const auto& c : cases) {
    field.SetText("");
    field.content = c.content;
    field.characterLimit = c.limit;
    hand.Type(c.typed);
    EXPECT_EQ(field.GetText(), c.kept);
    EXPECT_EQ(field.Label()->GetText(), c.shown);
  }
}

TEST_F(CanvasControls, AFieldKeepsItsCaretInViewAndLetsTheKeysGo) {
  InputField& field = FocusedField();
  hand.Type(std::string(60, 'w'));
  // Sixty wide letters outgrow the field, so the text has to shift for the caret at its end to
  // stay inside.
  const Vector2 caret = Spot(*field.Label()->Object().Find("Caret")).pixel;
  EXPECT_TRUE(field.Rectangle().ContainsScreenPoint(caret));
  hand.Tap({900, 600});
  EXPECT_FALSE(field.IsFocused());
  field.Focus();
  // Destroying a focused field must clear the typing flag too, or the input would go on believing
  // that a field takes the keys.
  field.Object().DestroyNow();
  EXPECT_FALSE(Service<Input>().typing);
}

TEST_F(CanvasControls, ADropdownOpensOverAllElseAndOnTheScreen) {
  Dropdown& dropdown = Stock::MakeDropdown(Put({100, 20, 200, 50}).Object(), look);
  // This button is a later sibling and covers the area above the dropdown, where the list needs
  // room: only 20 pixels lie below.
  CountingButton({0, 80, 900, 300});
  dropdown.SetOptions({"I", "II", "III"});
  dropdown.Changed.Bind(&canvas, [&](int index) { heard.push_back(dropdown.Options()[index]); });
  hand.Tap(dropdown);
  // Items are numbered from 0, so this is the third option.
  hand.Tap(*dropdown.Object().Find("Open list/List(Clone)/Content/Item 2"));
  EXPECT_EQ(dropdown.Caption()->GetText(), "III");
  hand.Tap(dropdown);
  // The point lies outside the list but on the big button. The tap closes the list and is used up
  // by that, so no click is counted.
  hand.Tap({800, 200});
  EXPECT_FALSE(dropdown.IsOpen());
  EXPECT_EQ(clicks, 0);
  EXPECT_THAT(heard, ElementsAre("III"));

  dropdown.SetOptions(std::vector<std::string>(40, "Tier"));
  // With 40 options the list must open scrolled near the chosen one, or item 29 would be out of
  // reach of the tap.
  dropdown.SetValue(30);
  hand.Tap(dropdown);
  hand.Tap(*dropdown.Object().Find("Open list/List(Clone)/Content/Item 29"));
  EXPECT_EQ(dropdown.Value(), 29);

  hand.Tap(dropdown);
  // It returns whether there was an open list to close, hence false the second time.
  EXPECT_TRUE(Dropdown::CloseOpenList());
  EXPECT_FALSE(dropdown.IsOpen());
  EXPECT_FALSE(Dropdown::CloseOpenList());
}

}  // namespace
}  // namespace engine
