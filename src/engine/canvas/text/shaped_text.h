#pragma once

#include "engine/canvas/text/markup.h"
#include "engine/canvas/text/typeface.h"

namespace engine {

// A text as glyphs in reading order, before it has a size or lines:
//   1. FriBidi gives each character its level; odd ones run from right to left
//   2. each character gets a typeface that has it
//   3. each run of one level, typeface, script and size is shaped
class ShapedText {
 public:
  struct Glyph : ShapedGlyph {
    Typeface* typeface = nullptr;  // Null for a line feed and other controls, which draw nothing.
    int level = 0;
  };

  ShapedText(StyledText text, std::shared_ptr<Font> font);

  const std::u32string& Characters() const { return _text.characters; }
  const std::vector<Glyph>& Glyphs() const { return _glyphs; }
  char32_t CharacterOf(const Glyph& glyph) const { return _text.characters[glyph.cluster]; }
  const CharacterStyle& StyleOf(const Glyph& glyph) const { return _text.styles[glyph.cluster]; }
  // 1 in a paragraph that runs from right to left, else 0.
  int ParagraphLevelOf(const Glyph& glyph) const { return _paragraphLevels[glyph.cluster]; }

  // Whether Unicode's rules let a line begin with this character.
  bool MayBreakBefore(size_t character) const;
  // Russian lines neither end with a word of one letter nor begin with a dash, if it can be helped.
  bool BelongsToPreviousWord(size_t character) const;
  // To end a line that was cut at `glyph`.
  Glyph EllipsisFor(const Glyph& glyph) const;

 private:
  std::vector<int8_t> FindLevels();
  Typeface* TypefaceFor(char32_t character, bool bold) const;
  std::vector<Typeface*> ChooseTypefaces() const;
  void ShapeRun(size_t start, size_t end, Typeface* typeface, int level);

  StyledText _text;
  std::shared_ptr<Font> _font;
  std::vector<int8_t> _paragraphLevels;
  std::vector<Glyph> _glyphs;
  mutable std::vector<bool> _breaks;  // Found when a line first runs over.
};

}  // namespace engine
