// Pictures to look at: BRAKMOR_PICTURES=/tmp/pictures ./test engine 'CanvasGallery*'
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/controls/stock_controls.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/graphics/vector_art.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/draw_list.h"
#include "engine/graphics/screen.h"
#include "support/engine/canvas_test.h"

namespace engine {
namespace {

// Fixture whose tests fill a grid cell by cell and save the outcome as pictures. Besides a log
// without warnings and a screen that is not empty, nothing is asserted; the rest is for the eye.
class CanvasGallery : public CanvasTest {
 public:
  // The grid is a member and exists before this body runs, so the ground is added after it and
  // would cover it. Moving the grid to the end puts it back in front.
  CanvasGallery() {
    Image& ground = AddPart<Image>(root, "Ground");
    ground.Rectangle().Stretch();
    ground.SetColor(Color::Rgb(0x1B2330));
    grid.Object().SetAsLastSibling();
    grid.SetSpacing({24, 20});
  }
  // Runs before the base class is torn down, so the log is still there to check after each test.
  ~CanvasGallery() override { EXPECT_THAT(log.Lines(Log::Level::Warning), testing::IsEmpty()); }

  // Adds one more child to the grid, so the order of calls is the order of places in the picture.
  SceneObject& Cell() { return AddPart(grid.Object(), "Cell").Object(); }
  // Returns the text component, so that a test can restyle a single label without affecting the
  // others.
  Text& Label(std::string text, int size = 24) {
    Text& label = Cell().AddComponent<Text>();
    label.SetText(std::move(text));
    label.SetFontSize(size);
    label.SetAlignment(Alignment::UpperLeft);
    return label;
  }
  // Takes the bare list of shapes and wraps it into a drawing of 48 by 48. The shapes must be
  // valid, as the parsed result is used directly. The doubled braces are how fmt writes a literal
  // one.
  Image& Icon(std::string_view shapes) {
    Image& image = AddPart<Image>(Cell(), "Icon");
    image.Rectangle().Stretch();
    image.SetSprite(
        VectorArt::Parse(fmt::format(R"({{"size": [48, 48], "shapes": [{}]}})", shapes), "icon")
            ->ToSprite());
    image.SetPreserveAspect(true);
    return image;
  }
  // The frames let layout and drawing catch up before the check and the picture.
  void Show(std::string_view name) {
    Frames();
    EXPECT_THAT(Service<DrawList>().VisibleLayers(), testing::Not(testing::IsEmpty()));
    photographer.Save(name);
  }

  // Margins of 30 around 1220 by 660 make 1280 by 720 in total.
  GridLayout& grid = Put<GridLayout>({30, 30, 1220, 660});
};

TEST_F(CanvasGallery, Scripts) {
  // Three columns fit, as 3 * 390 plus two gaps of 24 is 1218 of 1220. The ten labels take four
  // rows.
  grid.SetCellSize({390, 110});
  Label(
      "Your <b>heavy tank</b> has earned <color=#FFC83D>1,250 gold</color> in its <i>first</i> "
      "<size=36>three</size> battles.");
  Label("Ваш <b>тяжёлый танк</b> заработал <color=#FFC83D>1250 золота</color> в первых трёх боях.");
  Label(
      "您的<b>重型坦克</b>在前三场战斗中获得了<color=#FFC83D>1250 "
      "金币</color>。继续前进，指挥官！");
  Label("حصلت <b>دبابتك الثقيلة</b> (T-34) على <color=#FFC83D>1250 ذهب</color> في أول ثلاث معارك.")
      .SetAlignment(Alignment::UpperRight);
  // Many scripts in one line, including right-to-left words amid left-to-right ones, to show
  // fallback glyphs and ordering side by side.
  Label("Player مُحَمَّد joined [战队] 전차 戦車です รถถัง टैंक שלום ★");
  Label(
      "Small print stays sharp: the quick brown fox jumps over the lazy dog. AVATAR, office, "
      "0123456789.",
      13);
  Text& title = Label("<b>VICTORY</b>", 72);
  title.Object().AddComponent<GradientEffect>().SetColors(Color::Rgb(0xFFF2A8),
                                                          Color::Rgb(0xF08A1D));
  title.Object().AddComponent<Outline>().SetEffectDistance({2, 2});
  Label("Best fit finds the largest size that holds all of this").SetBestFit(true);
  Label(
      "What is far too long for its room is cut at the last line that fits, and ends in three dots",
      36)
      .SetOverflow(Text::Overflow::Ellipsis);
  Label("Turned").Object().SetLocalEulerAngles({0, 0, 8});
  Show("canvas_scripts");
  // The same tree is shown again at another screen size, so that text and layout can be compared
  // at both.
  Service<Screen>().SetSize(1920, 1080);
  Show("canvas_scripts_large");
}

TEST_F(CanvasGallery, ControlsAndShapes) {
  const Stock::Look look;
  // Four columns fit, as 4 * 286 plus three gaps of 24 is 1216 of 1220. The eight controls fill
  // the first two rows.
  grid.SetCellSize({286, 56});
  Stock::MakeButton(Cell(), look, "Battle");
  Stock::MakeButton(Cell(), look, "Locked").SetInteractable(false);
  Stock::MakeToggle(Cell(), look, "Music").SetIsOn(true);
  Stock::MakeToggle(Cell(), look, "Voices");
  Stock::MakeSlider(Cell(), look).SetValue(0.6f);
  Stock::MakeInputField(Cell(), look, "Team name");
  InputField& field = Stock::MakeInputField(Cell(), look, "");
  Dropdown& dropdown = Stock::MakeDropdown(Cell(), look);
  for (int tier = 1; tier <= 10; ++tier) dropdown.AddOption(fmt::format("Tier {}", tier));
  // Values count from 0, so this selects "Tier 3".
  dropdown.SetValue(2);

  Icon(R"({"star": [24, 25, 20, 9, 5], "radius": 2, "fill": "#FFE27A", "fillTo": "#F08A1D"})");
  Icon(R"({"arc": [24, 26, 16, 40, 320], "width": 4}, {"line": [[24, 5], [24, 24]], "width": 4})");
  Icon(
      R"({"circle": [24, 24, 16], "blur": 14, "fill": "#2F80ED"}, {"ellipse": [24, 24, 20, 9], "rotate": -30, "stroke": "#FFFFFF"})");
  // An empty twelfth cell, right below the dropdown in the eighth, leaves a gap where its open
  // list can show.
  Cell();
  Image& clock = Icon(
      R"({"circle": [24, 24, 23], "fill": "#9BE7A0", "fillTo": "#1E9E4A", "radial": true}, {"circle": [24, 24, 9], "erase": true})");
  clock.SetFillDirection(Image::Fill::Clockwise);
  // Clockwise from the top, 0.65 covers 234 of 360 degrees of the ring.
  clock.SetFillAmount(0.65f);
  Icon(
      R"({"polygon": [[24, 4], [41, 10], [38, 32], [24, 44], [10, 32], [7, 10]], "fill": "#E5484D", "stroke": "#FFFFFF"})")
      .SetMaterial(std::make_shared<Material>("UI/Grey"));

  field.SetText("Iron Wolves");
  field.Focus();
  // Selects the whole text, so the picture shows a selection as well as a focused field.
  hand.Stroke(Key::Home, Key::Shift);
  // Opened by call and not by a tap, since a tap outside the field would take its focus away.
  dropdown.Open();
  Show("canvas_controls");
}

}  // namespace
}  // namespace engine
