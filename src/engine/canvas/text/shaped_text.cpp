/*
 * Shapes a styled text once, in the constructor, and answers questions about the result. Levels
 * and typefaces are found for each character first, because they decide where the runs end that
 * are then shaped. A glyph's cluster is an index into the characters, and through it styles and
 * paragraph levels are looked up. Line breaks are worked out on the first question and kept.
 */
#include "engine/canvas/text/shaped_text.h"

#include <fribidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>
#include <unicode/utf16.h>

#include "engine/canvas/text/system_fonts.h"

namespace engine {
namespace {

constexpr char32_t kFirstRightToLeft = 0x590;

// Returns the level of the paragraph itself. `levels` gets one for each character, unless the
// whole text runs from left to right.
int8_t FindParagraphLevels(std::u32string_view paragraph, int8_t* levels) {
  // `levels` is left untouched here, so the caller has to pass zeros.
  if (std::ranges::all_of(paragraph, [](char32_t c) { return c < kFirstRightToLeft; })) return 0;
  const auto* characters = reinterpret_cast<const FriBidiChar*>(paragraph.data());
  const int length = paragraph.size();
  std::vector<FriBidiCharType> types(length);
  std::vector<FriBidiBracketType> brackets(length);
  fribidi_get_bidi_types(characters, length, types.data());
  fribidi_get_bracket_types(characters, length, types.data(), brackets.data());
  // Lets the first character with a clear direction decide; the call below writes the outcome
  // back.
  FriBidiParType direction = FRIBIDI_PAR_ON;
  if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction,
                                           levels))
    return 0;
  return FRIBIDI_IS_RTL(direction) ? 1 : 0;
}

// Blanks, digits, punctuation and marks have none of their own, and go with their neighbours.
std::optional<UScriptCode> ScriptOf(char32_t character) {
  UErrorCode error = U_ZERO_ERROR;
  const UScriptCode script = uscript_getScript(character, &error);
  // The common script is 0, the inherited one 1 and a failure -1, so whatever is greater is a real
  // script.
  return script > USCRIPT_INHERITED ? std::optional(script) : std::nullopt;
}

bool ClingsToPrevious(char32_t character) {
  // U+0300 is the first combining mark; the comparison spares plain Latin text the lookup of its
  // category.
  return character >= 0x300 && (U_GET_GC_MASK(character) & (U_GC_M_MASK | U_GC_CF_MASK));
}

std::vector<bool> FindBreaks(std::u32string_view text) {
  std::u16string units;
  // ICU counts UTF-16 units, and this leads back to characters: for a letter, an emoji and a
  // letter it holds 0, 1, 1, 2.
  std::vector<size_t> characterAt;
  for (size_t i = 0; i < text.size(); ++i) {
    if (U_IS_BMP(text[i]))
      units += text[i];
    else
      units += {U16_LEAD(text[i]), U16_TRAIL(text[i])};
    characterAt.resize(units.size(), i);
  }
  std::vector<bool> breaks(text.size());
  UErrorCode error = U_ZERO_ERROR;
  const icu::LocalUBreakIteratorPointer rules(
      ubrk_open(UBRK_LINE, "", units.data(), units.size(), &error));
  while (U_SUCCESS(error)) {
    const int at = ubrk_next(rules.getAlias());
    // The end of the text counts as a boundary too, but has no character and so no place in
    // `breaks`.
    if (at == UBRK_DONE || at >= std::ssize(units)) break;
    breaks[characterAt[at]] = true;
  }
  return breaks;
}

}  // namespace

ShapedText::ShapedText(StyledText text, std::shared_ptr<Font> font)
    : _text(std::move(text)), _font(std::move(font)) {
  // One for one, so the styles still match their characters.
  std::ranges::replace(_text.characters, U'\t', U' ');
  const std::vector<int8_t> levels = FindLevels();
  const std::vector<Typeface*> typefaces = ChooseTypefaces();
  const size_t length = Characters().size();
  // A run takes the script of its first character that has one. In "a, б" the comma and the blank
  // join the Latin letter, and the Cyrillic one begins a new run. Its first character always
  // passes the checks, so no run is empty.
  for (size_t start = 0, end = 0; start < length; start = end) {
    std::optional<UScriptCode> script;
    for (; end < length; ++end) {
      const std::optional<UScriptCode> own = ScriptOf(Characters()[end]);
      if (levels[end] != levels[start] || typefaces[end] != typefaces[start] ||
          _text.styles[end].size != _text.styles[start].size || (own && script && own != script)) {
        break;
      }
      if (own) script = own;
    }
    ShapeRun(start, end, typefaces[start], levels[start]);
  }
}

std::vector<int8_t> ShapedText::FindLevels() {
  const std::u32string_view all = Characters();
  std::vector<int8_t> levels(all.size());
  for (size_t start = 0, end; start < all.size(); start = end) {
    // A line feed belongs to the paragraph that it ends: "ab\ncd" gives the ends 3 and 5. Without
    // another one, npos is cut to the last index.
    end = std::min(all.find(U'\n', start), all.size() - 1) + 1;
    _paragraphLevels.resize(end,
                            FindParagraphLevels(all.substr(start, end - start), &levels[start]));
  }
  return levels;
}

Typeface* ShapedText::TypefaceFor(char32_t character, bool bold) const {
  Typeface* own = _font ? _font->OwnTypeface() : nullptr;
  return own && own->Has(character) ? own : &Service<SystemFonts>().For(character, bold);
}

std::vector<Typeface*> ShapedText::ChooseTypefaces() const {
  std::vector<Typeface*> typefaces(Characters().size());
  for (size_t i = 0; i < typefaces.size(); ++i) {
    const char32_t character = Characters()[i];
    // The typeface stays null, which also sets controls apart in runs of their own.
    if (u_charType(character) == U_CONTROL_CHAR) continue;
    Typeface* previous = i > 0 ? typefaces[i - 1] : nullptr;
    // A mark must share its letter's typeface to be shaped in the same run. Invisible characters
    // such as joiners may cling even where the typeface lacks them.
    const bool clings = previous && ClingsToPrevious(character) &&
                        (previous->Has(character) ||
                         u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT));
    typefaces[i] = clings ? previous : TypefaceFor(character, _text.styles[i].bold);
  }
  return typefaces;
}

void ShapedText::ShapeRun(size_t start, size_t end, Typeface* typeface, int level) {
  if (!typeface) {
    for (uint32_t i = start; i < end; ++i) _glyphs.push_back({{.cluster = i}, nullptr, level});
    return;
  }
  // The whole text goes along with the range, and clusters have to be indices into it, not into
  // the run.
  for (const ShapedGlyph& glyph : typeface->Shape(Characters(), start, end - start, level % 2)) {
    _glyphs.push_back({glyph, typeface, level});
  }
}

bool ShapedText::MayBreakBefore(size_t character) const {
  if (_breaks.empty()) _breaks = FindBreaks(Characters());
  // `character` must lie within the text.
  return _breaks[character];
}

bool ShapedText::BelongsToPreviousWord(size_t character) const {
  constexpr std::u32string_view kOneLetterWords = U"авикосуяАВИКОСУЯ";
  const std::u32string& text = Characters();
  if (character < 2 || text[character - 1] != U' ') return false;
  // In "дом и сад" this holds for the "с", since a blank stands before the "и"; in "они сад" the
  // "и" ends a longer word. At index 2 the letter opens the text and needs no blank before it.
  return text[character] == U'—' || (kOneLetterWords.contains(text[character - 2]) &&
                                     (character == 2 || text[character - 3] == U' '));
}

ShapedText::Glyph ShapedText::EllipsisFor(const Glyph& glyph) const {
  constexpr std::u32string_view kEllipsis = U"…";
  Typeface* typeface = TypefaceFor(kEllipsis[0], StyleOf(glyph).bold);
  Glyph ellipsis{typeface->Shape(kEllipsis, 0, 1, false).at(0), typeface, ParagraphLevelOf(glyph)};
  // Shaping counted from the ellipsis's own string; the cluster of `glyph` gives it the style of
  // the place where the line was cut.
  ellipsis.cluster = glyph.cluster;
  return ellipsis;
}

}  // namespace engine
