/*
 * Checks how a component class becomes a tree of scene objects, with or without a JSON layout. The
 * sample widgets declare their parts through FIELDS and their bindings in Wire; a build makes the
 * parts and fills the fields, and the tests read them back. A layout must be added with GiveLayout
 * before the build that is to use it. Open builds, shows and settles a window, while tests of bare
 * structure use the still inactive result of ui.Build. Layout mistakes end up in the log, where
 * the tests expect either nothing or a single error.
 */
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "support/engine/hand.h"
#include "support/ui/ui_test.h"
#include "ui/theme.h"
#include "ui/window.h"
#include "ui/wiring.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct SampleWindow;

struct SampleCard : ui::Widget {
  void Wire(Wiring& w) override {
    // The lambda holds the card itself, so each copy needs a binding of its own; one shared with
    // the source card would raise the wrong counter.
    w.Click(_useButton, [this] { ++uses; });
  }

  int uses = 0;
  Ref<Image> _chestIcon;
  Ref<Text> _amount;
  Ref<Button> _useButton;
  // Not a part of the card but a pointer up to the window around it, which the build finds by
  // type.
  Link<SampleWindow> _owner;
  FIELDS(_chestIcon, _amount, _useButton, _owner)
};

struct SampleRow : ui::Cell {
  Ref<Image> _rankIcon;
  Ref<Text> _name, _score;
  Ref<Button> _kickButton;
  FIELDS_AND(ui::Cell, _rankIcon, _name, _score, _kickButton)
};

struct SampleWindow : GameScreen::Window {
  struct Step {
    Ref<Text> label;
    LocalizationKey key;
    FIELDS(label, key)
  };

  // Gives the vector its length before the parts are made, so that _steps[0].label and
  // _steps[1].label exist as names for layouts and tests.
  void Defaults() override { _steps.resize(2); }
  void Wire(Wiring& w) override {
    // The handler receives the text of the field, so typing "Rex" adds the note "Rex".
    w.Changed(_nameField, &SampleWindow::Note);
    w.Control("Help", [this] { Note("help"); });
    w.AnimationEnd("Open", [this] { Note("opened"); });
    w.StartsHidden(_newMark);
  }
  void Note(const std::string& what) { notes.push_back(what); }

  std::vector<std::string> notes;
  Ref<Text> _title;
  Ref<InputField> _nameField;
  Optional<SceneObject> _newMark;
  std::vector<Ref<SampleCard>> _cards;
  Template<SampleCard> _spare;
  std::vector<Step> _steps;
  // One key with a value and one without: a build must keep the first and give the second the name
  // of its field.
  LocalizationKey _givenKey = "given", _tierKey;
  Asset<Sprite> _lockSprite;
  int _limit = 4;
  FIELDS_AND(GameScreen::Window, _title, _nameField, _newMark, _cards, _spare, _steps, _givenKey,
             _tierKey, _lockSprite, _limit)
};

// Adds nothing, so that a build of it shows whether a layout written for the base class also
// serves a derived one.
struct SampleHeir : SampleWindow {};

struct SampleList : GameScreen::Window, IListSource {
  int GetNumberOfCells(ListView&) override { return 10'000; }
  // The height comes from the template, so a layout that changes the row also changes the spacing
  // of the list.
  float GetCellViewSize(ListView&, int) override { return RectOf(_row).Height(); }
  // GetCell may hand back a row that showed another index before, so both texts are written on
  // each call.
  ListCell* GetCellView(ListView& list, int index, int) override {
    SampleRow* row = list.GetCell(_row);
    row->_name->SetText("Player");
    row->_score->SetText(std::to_string(index));
    return row;
  }
  void OnStart() override { _list->SetSource(this); }

  Ref<ListView> _list;
  Template<SampleRow> _row;
  FIELDS_AND(GameScreen::Window, _list, _row)
};

REGISTER_COMPONENT(SampleCard);
REGISTER_COMPONENT(SampleRow);
REGISTER_COMPONENT(SampleWindow);
REGISTER_COMPONENT(SampleHeir);
REGISTER_COMPONENT(SampleList);

struct BuildTest : UiTest {
  // Calling it again with the same name replaces the text, which the loops below depend on. The
  // default name is that of the class most tests build.
  void GiveLayout(std::string text, std::string name = "SampleWindow") {
    Service<Resources>().AddFile("layouts/" + name + ".json", std::move(text));
  }
  // Settling lets the opening animation end, so window.notes already begins with "opened" when
  // this returns.
  template <class T = SampleWindow>
  T& Open() {
    T& window = ui.Build<T>();
    window.Show();
    ui.Settle();
    return window;
  }
};

TEST_F(BuildTest, FillsWhatTheTableLeavesEmpty) {
  const SampleWindow& window = ui.Build<SampleWindow>();
  EXPECT_FALSE(window.Active());
  // Nothing in SampleWindow sizes _cards; three is what a build puts into an empty list of parts.
  EXPECT_EQ(window._cards.size(), 3u);
  EXPECT_EQ(window._cards[2]->_owner.Get(), &window);
  // The template stays inactive, yet it must have a real height, because lists and copies take
  // their size from it.
  EXPECT_FALSE(window._spare->ActiveSelf());
  EXPECT_GT(RectOf(window._spare).Height(), 100);
  EXPECT_FALSE(window._newMark->ActiveSelf());
  EXPECT_TRUE(window._newMark->Child(0).GetComponentInChildren<Text>());
  // Parts are named by their path from the window, index included, and that path is also how a
  // layout addresses them.
  EXPECT_EQ(window._steps.at(1).label->Object().name, "_steps[1].label");
  EXPECT_EQ(window._tierKey.Name(), "_tierKey");
  EXPECT_EQ(window._givenKey.Name(), "given");
  EXPECT_EQ(window._lockSprite.Get()->name, "_lockSprite");
}

TEST_F(BuildTest, ACardReadsFromPictureToButton) {
  const SampleCard& card = ui.Build<SampleCard>();
  Frames();
  // The y axis points up, so the greater value is the higher part: picture, then amount, then
  // button.
  EXPECT_GT(card._chestIcon->Object().Position().y, card._amount->Object().Position().y);
  EXPECT_GT(card._amount->Object().Position().y, card._useButton->Object().Position().y);
}

TEST_F(BuildTest, BareLeavesOutOnlyWhatIsOptional) {
  SampleWindow& window = ui.Build<SampleWindow>(ui::Parts::Bare);
  EXPECT_FALSE(window._newMark);
  EXPECT_THAT(ui::MissingParts(window), IsEmpty());
  // Destroyed at once, not at the end of the frame, because MissingParts looks right afterwards.
  // The expected entry names the card as well as the part, as three cards have an _amount.
  window._cards[0]->_amount->Object().DestroyNow();
  EXPECT_THAT(ui::MissingParts(window), ElementsAre(HasSubstr("_cards[0]: _amount")));
}

TEST_F(BuildTest, BindingsAnswerAFingerAndBelongToEachCopy) {
  SampleWindow& window = Open();
  Hand hand(world);
  hand.Tap(ui.Part(window, "Help"));
  ui.Type(window, "_nameField", "Rex");
  EXPECT_THAT(window.notes, ElementsAre("opened", "help", "Rex"));

  // Copied after the window was wired. The tap must count on the copy alone: 1 there and 0 on the
  // card it came from.
  SampleCard& copy = Instantiate(window._cards[0], &window.Object());
  ui.Tap(copy, "_useButton");
  EXPECT_EQ(copy.uses, 1);
  EXPECT_EQ(window._cards[0]->uses, 0);
  // SampleWindow::Wire does not mention this button; its closing action comes with the window.
  hand.Tap(ui.Part(window, "CloseWindow"));
  EXPECT_TRUE(window.Dismissing());
}

TEST_F(BuildTest, ADialogWithTooMuchInItStaysOnTheScreenAndScrolls) {
  SampleWindow& window = Open();
  // The first test wants the template higher than 100, so twelve copies need more than 1200.
  // Copies of an inactive template are inactive too and must be switched on.
  for (int i = 0; i < 12; ++i)
    Instantiate(window._spare, window._spare->Object().Parent()).SetActive(true);
  Frames();
  const Rect frame = RectOf(ui.Part(window, "Frame")).ScreenRect();
  EXPECT_GE(frame.Min().y, 0);
  // Help begins below the lower edge of the screen, which proves that the scrolling further down
  // has something to do.
  const float before = RectOf(ui.Part(window, "Help")).ScreenRect().Min().y;
  EXPECT_LT(before, 0);
  ui.Get<ScrollView>(window, "View").ScrollToBottom();
  // The frame was measured before the scrolling and still serves, since the content moves and the
  // frame stays.
  EXPECT_TRUE(frame.Contains(RectOf(ui.Part(window, "Help")).ScreenRect().Min()));
}

TEST_F(BuildTest, ADefaultRowServesALongList) {
  SampleList& window = Open<SampleList>();
  window._list->JumpTo(9'000);
  Frames();
  EXPECT_EQ(ui.TextOf(window._list->CellAt(9'000), "_score"), "9000");
  // Inactive rows are counted as well, so rows laid aside cannot hide that the list makes too
  // many.
  EXPECT_LT(window.Object().GetComponentsInChildren<SampleRow>(Search::IncludeInactive).size(),
            12u);
}

TEST_F(BuildTest, ALayoutPlacesDressesAndSets) {
  // Covers in one layout a plain field, an optional part left out, a row with a growing title, a
  // placed list, and a rule for the parts not named.
  GiveLayout(R"({"frame": "page", "_limit": 9, "rest": "hide", "_newMark": null,
    "Line": {"row": 10, "_title": {"grow": 1, "color": "#FF0000"}, "Help": {"size": [90, 50]}},
    "_cards": {"at": "lowerLeft", "offset": [5, 7], "size": [700, 300], "each": {"set": {"_owner": "."}}}})");
  const SampleHeir& window = Open<SampleHeir>();
  EXPECT_THAT(log.Errors(), IsEmpty());
  EXPECT_EQ(window._limit, 9);
  EXPECT_FALSE(window._newMark);
  EXPECT_EQ(window._title->GetColor(), Color::Rgb(0xFF0000));
  // The title takes what is left of the width: 1280 less 24 on both sides, the gap of 10 and the
  // 90 of Help, which makes 1132.
  EXPECT_EQ(window._title->Rectangle().Width(), 1280 - 2 * 24 - 10 - 90);
  EXPECT_EQ(RectOf(ui.Part(window, "_cards")).ScreenRect().Min(), Vector2(5, 7));
  // The layout does not name _nameField, so "rest": "hide" hides it and the tap must not give it
  // focus.
  Hand(world).Tap(window._nameField);
  EXPECT_FALSE(window._nameField->IsFocused());
}

TEST_F(BuildTest, AnInstanceHasItsOwnLayoutOverTheClasss) {
  // Both layouts apply, the one of the class first: _limit goes from 9 to 2, while _givenKey keeps
  // "shared" because the second does not mention it.
  GiveLayout(R"({"_limit": 9, "_givenKey": "shared"})");
  GiveLayout(R"({"_limit": 2})", "Second");
  const auto& window =
      static_cast<SampleWindow&>(ui::Build("SampleWindow", &ui.Root(), {.name = "Second"}));
  EXPECT_EQ(window._limit, 2);
  EXPECT_EQ(window._givenKey.Name(), "shared");
}

TEST_F(BuildTest, APieceTakesParametersPartsAndChanges) {
  // "line" has red as its default colour and no icon; "goldLine" builds on it, changes the colour
  // and drops the note. Each use then renames "Name" to a real field, and "Second" goes on to
  // address that part by its new name.
  GiveLayout(R"({"pieces": {
      "line": {"params": {"$color": "red", "$icon": null}, "row": "l",
        "Icon": {"if": "$icon", "icon": "$icon", "size": "iconS"},
        "Texts": {"Name": {"style": "tag", "color": "$color/50"}, "Note": {"style": "caption"}}},
      "goldLine": {"piece": "line", "$color": "gold", "Note": null}},
    "First": {"piece": "line", "$icon": "coin", "Name": "_steps[0].label", "Note": {"color": "blue"}},
    "Second": {"piece": "goldLine", "Name": "_steps[1].label", "_steps[1].label": {"width": 70}}})");
  const SampleWindow& window = Open();
  EXPECT_THAT(log.Errors(), IsEmpty());
  // "$color/50" becomes "red/50", that is red at half alpha.
  EXPECT_EQ(window._steps[0].label->GetColor(), ui::Theme::kRed.WithAlpha(0.5f));
  EXPECT_EQ(ui.Get<Text>(window, "First/Note").GetColor(), ui::Theme::kBlue);
  EXPECT_EQ(RectOf(ui.Part(window, "First/Icon")).Size(), Vector2(28));
  EXPECT_EQ(window._steps[1].label->GetColor(), ui::Theme::kGold.WithAlpha(0.5f));
  EXPECT_EQ(window._steps[1].label->Rectangle().Width(), 70);
  // Nobody gave $icon here, so it is still null and the "if" leaves the node out. First did give
  // it and has its icon.
  EXPECT_FALSE(ui::FindPart(ui.Part(window, "Second"), "Icon"));
  EXPECT_FALSE(ui::FindPart(ui.Part(window, "Second"), "Note"));
}

// The widgets put parts in the places of most nodes; a layout may also leave them as they are.
TEST_F(BuildTest, EveryPieceOfTheKitWorksAsItIs) {
  // Gathers the pieces of four files into one list, so that a new piece in them is tested without
  // a change here.
  Json::Object pieces;
  for (const char* file : {"basics", "goods", "lists", "marks"}) {
    const auto bytes = Service<Resources>().ReadBytes(fmt::format("ui/pieces/{}.json", file));
    std::ranges::copy(Json::Parse(*bytes)->Members(), std::back_inserter(pieces));
  }
  for (const auto& [name, piece] : pieces) {
    if (name == "sliderMeter") continue;  // It needs a slider, which the gallery gives it.
    // A piece has to sit on a node that suits it: buttons on _useButton, the struck text on
    // _amount, the others on a node without a field.
    const char* node = name.ends_with("Button") ? "_useButton"
                       : name == "struck"       ? "_amount"
                                                : "Node";
    // Doubled braces come out as single ones: for "struck" the layout reads {"_amount": {"piece":
    // "struck"}}.
    GiveLayout(fmt::format(R"({{"{}": {{"piece": "{}"}}}})", node, name), "SampleCard");
    ui.Destroy(ui.Build<SampleCard>());
    EXPECT_THAT(log.Errors(), IsEmpty()) << name;
    // Keeps the errors of one piece from being blamed on the next.
    log.Clear();
  }
}

TEST_F(BuildTest, TheFooterStaysOnTheScreenWhileTheBodyScrolls) {
  for (const char* frame : {"dialog", "page"}) {
    // A body 2000 high would push Help off the screen if the footer scrolled along, and the tap
    // would miss it.
    GiveLayout(fmt::format(
        R"({{"frame": "{}", "Tall": {{"height": 2000}}, "Footer": {{"Help": {{}}}}}})", frame));
    SampleWindow& window = Open();
    Hand(world).Tap(ui.Part(window, "Help"));
    EXPECT_THAT(window.notes, ElementsAre("opened", "help")) << frame;
    // Without this the first window would still stand on the screen while the second is tapped.
    ui.Destroy(window);
  }
}

TEST_F(BuildTest, AnyNodeCanBeADialog) {
  // The card is no window, yet the frame sorts its parts: those named as title and close go to the
  // header, the remaining one to the body.
  GiveLayout(R"({"Box": {"frame": "dialog", "width": "narrow", "title": "_amount",
    "close": "_useButton", "_chestIcon": {}}})",
             "SampleCard");
  const SampleCard& card = ui.Build<SampleCard>();
  Frames();
  EXPECT_EQ(RectOf(ui.Part(card, "Box")).Width(), 540);
  EXPECT_EQ(card._amount->Object().Parent()->name, "Header");
  EXPECT_EQ(card._useButton->Object().Parent()->name, "Header");
  EXPECT_EQ(card._chestIcon->Object().Parent()->name, "Body");
}

TEST_F(BuildTest, ANamedAnimationPlaysEachTimeItsNodeIsShown) {
  GiveLayout(
      R"({"Mark": {"size": 40, "at": "middleCenter", "offset": [0, 5], "animate": "rise"}})");
  SceneObject& mark = ui.Part(Open(), "Mark");
  for (int round = 0; round < 2; ++round) {
    // Hiding and showing starts the animation anew. It begins 40 below its resting place: 5 - 40 =
    // -35.
    mark.SetActive(false);
    mark.SetActive(true);
    EXPECT_NEAR(RectOf(mark).AnchoredY(), -35, 0.01);
    // The first round stops after 0.1 s, in the middle of the movement, so the second proves that
    // a restart begins at -35 and not where the node was left. The full second then brings it to
    // 5.
    RunFor(round == 0 ? 0.1 : 1);
  }
  EXPECT_NEAR(RectOf(mark).AnchoredY(), 5, 0.01);
}

// The parameter is a faulty entry of a layout and a text that its error must contain.
struct RefusalTest : BuildTest, testing::WithParamInterface<std::pair<const char*, const char*>> {};

TEST_P(RefusalTest, NamesFileAndLineOnceAndFallsBack) {
  GiveLayout(fmt::format("{{\"_givenKey\": \"changed\",\n\n{}}}", GetParam().first));
  // Built here and again by Open, so that an error logged per build would show up twice.
  ui.Build<SampleWindow>();
  EXPECT_EQ(Open()._givenKey.Name(), "given");
  EXPECT_THAT(log.Errors(), ElementsAre(testing::AllOf(HasSubstr("layouts/SampleWindow.json"),
                                                       testing::ContainsRegex("(json:|line )3"),
                                                       HasSubstr(GetParam().second))));
}

// Most entries are valid JSON with a wrong meaning: unknown names, values out of range, pieces
// that contain themselves, null for a part that is not optional. The last one is broken JSON; its
// expected text is empty and matches anything, so only file and line count there.
INSTANTIATE_TEST_SUITE_P(
    All, RefusalTest,
    testing::Values(
        std::pair(R"("_tilte": {})", "_tilte: unknown field"),
        std::pair(R"("_limit": "many")", "_limit"),
        std::pair(R"("_title": {"colour": "red"})", "_title.colour"),
        std::pair(R"("_title": {"color": "pink"})", "_title.color"),
        std::pair(R"("_title": {"style": "primary"})", "_title.style"),
        std::pair(R"("_title": {"icon": "coin"})", "Image"),
        std::pair(R"("Mark": {"icon": "nothing"})", "no picture"),
        std::pair(R"("_title": {"color": "red/150"})", "_title.color"),
        std::pair(R"("Mark": {"row": "huge"})", "no gap"),
        std::pair(R"("Mark": {"piece": "nothing"})", "no piece"),
        std::pair(R"("Mark": {"piece": "statRow", "$ikon": "coin"})", "$ikon"),
        std::pair(R"("pieces": {"a": {"piece": "a"}}, "piece": "a")", "contains itself"),
        std::pair(R"("_title": null)", "optional"),
        std::pair(R"("_title": {"_title": {}})", "inside itself"),
        std::pair(R"("_cards[0]": {"set": {"_owner": "_title"}})", "has no SampleWindow"),
        std::pair(R"("components": [{"type": "Nothing"}])", "components[0]"),
        std::pair(R"("width": 3 3)", "")));

}  // namespace
