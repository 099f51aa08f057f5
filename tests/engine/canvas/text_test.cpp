/*
 * Lays out short strings in a label and checks what comes out at three depths: the characters of
 * each line, the glyphs with their font indices, and the coloured quads of the mesh. Seen and
 * Glyphs both set new text on the fixture's one label before they read its lines, while width,
 * wrapping and font stay as the test last set them. GoogleTest builds a new fixture for each test,
 * so nothing carries over between tests.
 */
#include "engine/canvas/text/text.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/text/text_layout.h"
#include "engine/canvas/text/unicode.h"
#include "support/engine/canvas_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class CanvasText : public CanvasTest {
 public:
  // The characters of each line as they stand from left to right.
  std::vector<std::string> Seen(std::string text) {
    label.SetText(std::move(text));
    std::vector<std::string> seen;
    for (const TextLayout::Line& line : label.Lines().Lines()) {
      std::u32string characters;
      for (const TextLayout::Glyph& glyph : line.glyphs) {
        // Glyphs without width are skipped, so a character that takes no room on its line is
        // missing from the result.
        if (glyph.width > 0) characters += label.Lines().Shaped().CharacterOf(glyph);
      }
      seen.push_back(EncodeUtf8(characters));
    }
    return seen;
  }
  // Gives the glyphs of the first line only. The reference points into the label's own layout, so
  // copy out what you need before the text changes again.
  const std::vector<TextLayout::Glyph>& Glyphs(std::string text) {
    label.SetText(std::move(text));
    return label.Lines().Lines()[0].glyphs;
  }

  Text& label = Put<Text>({0, 0, 1000, 100});
};

TEST_F(CanvasText, ScriptsStandInTheirOrder) {
  // Arabic runs from right to left, so its letters come out reversed here. The first strong letter
  // sets the direction of the line: after Latin "go" only the Arabic word turns, while in the
  // fourth case the whole line does, though "120" and "T-34" keep their inner order. A tag inside
  // a word must not split the run, and a byte that is not UTF-8 becomes U+FFFD.
  const std::pair<const char*, const char*> cases[] = {
      {"Танк 坦克 ok", "Танк 坦克 ok"},
      {"\u0627\u0628\u062A", "\u062A\u0628\u0627"},
      {"go \u0627\u0628 now", "go \u0628\u0627 now"},
      {"\u0627\u0628 120 T-34!", "!T-34 120 \u0628\u0627"},
      {"\u0627<color=red>\u0628</color>\u062A", "\u062A\u0628\u0627"},
      {"a\xFFz", "a\uFFFDz"}};
  for (const auto& [text, seen] : cases) EXPECT_THAT(Seen(text), ElementsAre(seen));
}

TEST_F(CanvasText, EveryScriptFindsAFontAndArabicLettersJoin) {
  // Index 0 is the glyph a font shows for a character it lacks.
  for (const TextLayout::Glyph& glyph : Glyphs("aЖ坦\u0628한ก★"))
    EXPECT_NE(glyph.index, 0) << glyph.cluster;
  const uint32_t alone = Glyphs("\u0633")[0].index;
  // Glyphs stand from left to right, so the first one here is the second, red letter. It must take
  // its joined form although a tag parts it from its neighbour.
  EXPECT_NE(Glyphs("\u0633<color=red>\u0633</color>")[0].index, alone);
}

TEST_F(CanvasText, OnlyKnownTagsVanish) {
  // Names count in either case and a colour may be quoted. A tag with an unknown name, a bad value
  // or no opening partner stays in the text as it was written.
  const std::pair<const char*, const char*> cases[] = {
      {"<b>a</b><i>b</i><size=30>c</size>", "abc"},
      {"<color=#FF000080>a</color><COLOR=\"#0f0\">b", "ab"},
      {"1 < 2 <<b>x</b>>", "1 < 2 <x>"},
      {"<u>a</b><color=no><size=><", "<u>a</b><color=no><size=><"}};
  for (const auto& [text, seen] : cases) EXPECT_THAT(Seen(text), ElementsAre(seen));
  label.SetRichText(false);
  EXPECT_THAT(Seen("<b>a</b>"), ElementsAre("<b>a</b>"));
}

TEST_F(CanvasText, AColourTagFadesWithTheLabelAndEachCharacterHasAQuad) {
  label.SetText("fi <color=#FF0000>b</color>\nc");
  label.SetColor({0, 0, 1, 0.5f});
  const std::vector<Quad>& quads = label.GetMesh().quads;
  // Six characters, six quads: f, i, space, b, line break, c. The space and the break count too
  // and "fi" is not merged, so b is quad 3 and c is quad 5.
  ASSERT_EQ(quads.size(), 6);
  // The tag replaces the label's blue but not its fading: 255 * 0.5 gives the alpha of 128.
  EXPECT_EQ(quads[3][0].color, Color32(255, 0, 0, 128));
  EXPECT_EQ(quads[5][0].color, Color32(0, 0, 255, 128));
}

TEST_F(CanvasText, LinesBreakWhereTheLanguageAllows) {
  label.Rectangle().SetWidth(65);
  // Five digits fit into 65, so a longer word is cut after the fifth. A line break at the end
  // opens one more, empty line.
  EXPECT_THAT(Seen("one two\n\n0000000\n"), ElementsAre("one", "two", "", "00000", "00", ""));
  // The full stop may not begin a line, so the character before it moves down as well.
  EXPECT_THAT(Seen("坦克大战斗场。"), ElementsAre("坦克大", "战斗", "场。"));
  // A one-letter word goes down with the word after it, and a dash stays with the word before it.
  EXPECT_THAT(Seen("бой и тыл"), ElementsAre("бой", "и тыл"));
  EXPECT_THAT(Seen("мы тут — да"), ElementsAre("мы", "тут —", "да"));
  EXPECT_THAT(Seen("о настоящем"), ElementsAre("о", "насто", "ящем"));
  label.Rectangle().SetWidth(0);
  // Even without any width each line takes one character, or the layout could not advance.
  EXPECT_THAT(Seen("ab"), ElementsAre("a", "b"));
}

TEST_F(CanvasText, ItFitsItsPreferredSizeAndShrinksOrIsCutInLess) {
  label.SetText("Heavy tank destroyer");
  label.Rectangle().SetWidth(label.PreferredWidth());
  EXPECT_EQ(label.PreferredHeight(), 24);
  label.Rectangle().SetSize({label.PreferredWidth() / 2, 20});
  label.SetBestFit(true);
  label.SetBestFitRange(5, 40);
  EXPECT_EQ(label.FittedSize(), 10);

  label.SetBestFit(false);
  label.SetOverflow(Text::Overflow::Ellipsis);
  // The box is still half the preferred width, so the text must be cut both with and without
  // wrapping.
  for (const bool wrap : {true, false}) {
    label.SetWrap(wrap);
    EXPECT_EQ(label.Lines().Lines().size(), 1);
    EXPECT_LE(label.Lines().Size().x, label.Rectangle().Width());
  }
}

TEST_F(CanvasText, AFullAtlasTurnsThePageAndOldMeshesKeepTheirs) {
  label.SetText("old");
  const auto first = label.GetMesh().texture;
  Text& big = Put<Text>();
  big.SetText("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
  // Each size needs 26 new glyphs, which fills the page until the label moves to another texture.
  // The loop ends only when that happens.
  for (int size = 100; big.GetMesh().texture == first; ++size) big.SetFontSize(size);
  for (const Quad& quad : big.GetMesh().quads) EXPECT_NE(quad[0].position, quad[2].position);
  EXPECT_EQ(label.GetMesh().texture, first);
}

TEST_F(CanvasText, AMissingFontIsReplacedAndLoggedOnce) {
  label.SetFont("fonts/none");
  EXPECT_NE(Glyphs("a")[0].index, 0);
  EXPECT_NE(Glyphs("b")[0].index, 0);
  // Two texts were laid out with the lost font, but it is reported once.
  EXPECT_EQ(log.Count("fonts/none"), 1);
  EXPECT_FALSE(Font::Decode("no font", "x.ttf"));
}

}  // namespace
}  // namespace engine
