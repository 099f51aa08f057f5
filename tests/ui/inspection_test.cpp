/*
 * Tests the inspection that looks for visual flaws on the screen. The fixture builds a small panel
 * without faults, and the main test plants one fault at a time and expects that finding and no
 * other. Inspect looks at the screen as it stands, while InspectEveryView also goes through other
 * languages and screen shapes and must put everything back. The remaining tests cover what shows
 * up in one language or shape only, and a window built without a layout.
 */
#include "support/ui/inspection.h"

#include "engine/base/enum_names.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/graphics/touch_area.h"
#include "engine/canvas/mask.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/screen.h"
#include "engine/world/component_class.h"
#include "platform/localization/text_table.h"
#include "support/ui/ui_test.h"
#include "ui/build/dressing.h"
#include "ui/window.h"

namespace {

using testing::HasSubstr;

// A sound screen: a panel of 600 x 400 in the middle, with a label and a button.
struct InspectionTest : UiTest {
  using enum ui::Flaw;

  // The Russian text for "test.fuel" is far longer than the English one, so a label can fit in one
  // language and overflow in the other. "test.untranslated" has no Russian text on purpose.
  InspectionTest() {
    TextTable& texts = Service<TextTable>();
    texts.Set("en", "test.buy", "Buy {0}");
    texts.Set("ru", "test.buy", "Купить {0}");
    texts.Set("en", "test.fuel", "fuel");
    texts.Set("ru", "test.fuel", "горюче-смазочные материалы про запас");
    texts.Set("en", "test.untranslated", "Soon");
  }

  void Rebuild() {
    // The label, the button and the planted parts hang below the panel and go with it. It must
    // happen at once, or the next inspection would see the old panel under the new one.
    if (panel) panel->DestroyNow();
    panel = &Put<Image>(ui.Root(), {0, 0}, {600, 400}).Object();
    ui::Paint(*panel, ui::Theme::Surface::Panel);
    // Covers x from -160 to 160 and y from 85 to 115 on the panel, well clear of the button. The
    // planted faults count on these places.
    label = &Put<Text>(*panel, {0, 100}, {320, 30});
    label->SetText("Two words");
    button = &PutButton(*panel, {0, -100});
  }
  template <class T>
  T& Put(SceneObject& parent, Vector2 position, Vector2 size) {
    T& part = AddPart<T>(parent, "Part");
    RectOf(part).Place(Alignment::MiddleCenter, position, size);
    return part;
  }
  // 44 is a height the inspection accepts; the case "low control" takes it down to 40 and is
  // reported.
  Button& PutButton(SceneObject& parent, Vector2 position) {
    return Put<TouchArea>(parent, position, {120, 44}).Object().AddComponent<Button>();
  }

  Ref<SceneObject> panel;
  Ref<Text> label;
  Ref<Button> button;
};

TEST_F(InspectionTest, EachPlantedFaultIsFoundAndNothingElse) {
  struct Case {
    std::string_view what;
    // Empty when the case must pass without findings. Such cases stand beside similar faults and
    // mark where the rule ends.
    std::optional<ui::Flaw> flaw;
    // Run after Rebuild. The lambdas reach panel, label and button through the fixture, so they
    // get the new objects and not those of the case before.
    std::function<void()> plant;
  };
  // At x from 180 to 220 the picture touches neither label nor button, so it cannot add an overlap
  // to the findings.
  const auto picture = [&](Asset<Sprite> sprite) {
    Put<Image>(*panel, {200, 0}, {40, 40}).SetSprite(std::move(sprite));
  };
  const auto say = [&](LocalizationKey key) { label->SetText(key.GetLocalized()); };
  // At a width of 80 the text "Two words" no longer fits on one line; the overflow mode and the
  // wrapping decide how it is cut.
  const auto shorten = [&](Text::Overflow overflow, bool wrap) {
    label->SetWrap(wrap);
    label->SetOverflow(overflow);
    label->Rectangle().SetWidth(80);
  };
  // The light is a child of the card and therefore drawn over it, reaching 20 beyond each side.
  // With the halo sprite the card still shows through; without a sprite the plain rectangle hides
  // it.
  const auto frame = [&](Asset<Sprite> light) {
    SceneObject& card = Put<Image>(*panel, {-200, 0}, {120, 90}).Object();
    Put<Image>(card, {0, 0}, {160, 130}).SetSprite(std::move(light));
  };
  // Lies on the centre of the button and is added after it, so it takes the touches meant for the
  // button.
  const auto cover = [&](Vector2 size) -> SceneObject& {
    return Put<TouchArea>(*panel, {0, -100}, size).Object();
  };
  // clang-format off
  const Case cases[] = {
      {"nothing", {}, [] {}},
      {"guessed picture", StandIn, [&] { picture(ui::StandInSprite("_chestIcon")); }},
      {"missing picture", StandIn, [&] { picture("ui/icons/nothing"); }},
      {"caption from a name", StandIn, [&] { button->Object().name = "_buyNowButton"; ui::DressStock(button->Object()); }},
      {"unknown key", MissingText, [&] { say("test.nothing"); }},
      {"no Russian", MissingText, [&] { say("test.untranslated"); }},
      {"too many lines", Overflow, [&] { label->Rectangle().SetWidth(80); }},
      {"over the panel's edge", Overflow, [&] { label->Rectangle().SetAnchoredX(290); }},
      {"ellipsis", CutOff, [&] { shorten(Text::Overflow::Ellipsis, false); }},
      {"lost line", CutOff, [&] { shorten(Text::Overflow::Truncate, true); }},
      {"split word", CutOff, [&] { label->Rectangle().SetSize({50, 120}); }},
      {"masked", CutOff, [&] { label->Object().SetParent(&Put<Mask>(*panel, {0, 100}, {60, 30}).Object()); label->Rectangle().SetAnchoredPosition({0, 0}); }},
      {"a player's long name", {}, [&] { shorten(Text::Overflow::Ellipsis, false); label->SetRichText(false); }},
      {"small", SmallText, [&] { label->SetFontSize(12); }},
      {"small by a tag", SmallText, [&] { label->SetText("a <size=9>b</size>"); }},
      {"dark on dark", FaintText, [&] { label->SetColor(ui::Theme::kSteel); }},
      {"nearly clear", FaintText, [&] { label->SetAlpha(0.2f); }},
      {"white on white", FaintText, [&] { panel->GetComponent<Image>()->SetSprite({}); }},
      {"the same with an outline", {}, [&] { panel->GetComponent<Image>()->SetSprite({}); label->Object().AddComponent<Outline>().SetEffectColor(Color::Black()); }},
      {"two texts", Overlap, [&] { Put<Text>(*panel, {20, 104}, {200, 30}).SetText("More"); }},
      {"a badge on letters", Overlap, [&] { Put<Image>(*panel, {20, 104}, {24, 24}); }},
      {"two controls", Overlap, [&] { PutButton(*panel, {100, -100}); }},
      {"a control in a control", {}, [&] { PutButton(button->Object(), {0, 0}); }},
      {"low control", SmallControl, [&] { button->Rectangle().SetHeight(40); }},
      {"control over the edge", OffScreen, [&] { button->Rectangle().SetAnchoredY(-350); }},
      {"scrolled away", {}, [&] { PutButton(Put<ScrollView>(*panel, {0, 0}, {200, 60}).Content().Object(), {0, -900}); }},
      {"a light around a card", {}, [&] { frame("ui/surfaces/halo"); }},
      {"a light that hides its card", Filled, [&] { frame({}); }},
      {"covered", Covered, [&] { cover({60, 60}); }},
      {"behind a dialog", {}, [&] { cover({3000, 3000}); PutButton(*panel, {10, -100}); }},
      {"covered on purpose", {}, [&] { cover({60, 60}).AddComponent<ui::Intended>().flaws = {Covered}; }},
  };
  // clang-format on
  for (const Case& planted : cases) {
    // A fresh panel for each case, so that no fault is carried into the next.
    Rebuild();
    planted.plant();
    const std::vector<ui::Finding> findings = ui::InspectEveryView(world);
    // ElementsAre with one entry also fails on a second finding, so a planted fault must not cause
    // side effects.
    if (planted.flaw)
      EXPECT_THAT(findings, testing::ElementsAre(testing::Field(&ui::Finding::flaw, *planted.flaw)))
          << planted.what;
    else
      EXPECT_THAT(findings, testing::IsEmpty()) << planted.what;
  }
}

TEST_F(InspectionTest, WhatCodeHasWrittenIsSeenInRussianAndPutBack) {
  Rebuild();
  // A size of its own, so that the check at the end can tell a restored screen from one left at
  // some size of the inspection.
  Service<Screen>().SetSize(800, 600);
  // The text is put together by code from tags, a translated pattern, a translated argument and a
  // plain ending. The inspection has to recognise the translated pieces inside it to show it in
  // another language.
  label->SetText("<b>" + LocalizationKey("test.buy").GetLocalized(LocalizationKey("test.fuel")) +
                 "</b> x2");
  // In English the text fits, so the finding below can come only from the other views.
  EXPECT_THAT(ui::Inspect(world), testing::IsEmpty());

  const std::vector<ui::Finding> findings = ui::InspectEveryView(world);
  ASSERT_EQ(findings.size(), 1u);
  // Both the pattern and its argument must appear in Russian, with the tag still in front.
  EXPECT_THAT(findings[0].ToString(), HasSubstr("<b>Купить горюче-смазочные материалы про запас"));
  EXPECT_EQ(label->GetText(), "<b>Buy fuel</b> x2");
  EXPECT_EQ(Service<Screen>().Size(), Vector2(800, 600));
}

TEST_F(InspectionTest, AFaultOfOneScreenShapeIsFound) {
  Rebuild();
  RectTransform& stretched = Put<RectTransform>(ui.Root(), {}, {});
  stretched.Stretch();
  // This button keeps its distance from the lower edge, the one on the panel its distance from the
  // middle. How far apart they are therefore depends on the height of the canvas, and in one shape
  // they meet.
  PutButton(stretched.Object(), {}).Rectangle().Place(Alignment::LowerCenter, {0, 360}, {120, 44});
  EXPECT_THAT(ui::Inspect(world), testing::IsEmpty());
  const std::vector<ui::Finding> findings = ui::InspectEveryView(world);
  ASSERT_EQ(findings.size(), 1u);
  EXPECT_THAT(findings[0].ToString(), HasSubstr("4x3"));
}

// One field for each of several kinds of part. No test gives this class a layout, so what it shows
// is made up from the field names.
struct UndesignedWindow : GameScreen::Window {
  Ref<Text> _timeLeft;
  Ref<Image> _goldIcon;
  Ref<SceneObject> _newMark;
  Ref<Button> _laterButton;
  FIELDS_AND(GameScreen::Window, _timeLeft, _goldIcon, _newMark, _laterButton)
};
REGISTER_COMPONENT(UndesignedWindow);

TEST_F(InspectionTest, AWindowWithoutALayoutIsAllStandIns) {
  ui.Build<UndesignedWindow>().Show();
  ui.Settle();
  std::string report;
  for (const ui::Finding& finding : ui::Inspect(world)) {
    if (finding.flaw == StandIn) report += finding.ToString();
  }
  // "Header/Title" is no field of the window but comes with its frame, and "Later" is the caption
  // derived from _laterButton.
  for (const char* part : {"Header/Title", "_timeLeft", "_goldIcon", "_newMark", "Later"})
    EXPECT_THAT(report, HasSubstr(part));
}

}  // namespace
