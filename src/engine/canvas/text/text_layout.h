#pragma once

#include "engine/canvas/geometry.h"
#include "engine/canvas/text/shaped_text.h"

namespace engine {

// A shaped text, broken into lines at one size.
class TextLayout {
 public:
  static constexpr float kEndless = std::numeric_limits<float>::infinity();

  struct Options {
    float fontSize = 20, lineSpacing = 1;
    float wrapWidth = kEndless;
    // Lines below this height are dropped.
    float maxHeight = kEndless;
    // With it, a line that is wider, or is the last before dropped ones, ends in an ellipsis.
    std::optional<float> ellipsisWidth;
  };
  struct Glyph : ShapedText::Glyph {
    float size = 0;          // Of the em.
    float x = 0, width = 0;  // Within the line.
  };
  struct Line {
    std::vector<Glyph> glyphs;                    // From left to right.
    size_t firstCharacter = 0, endCharacter = 0;  // Without the line feed.
    float width = 0, size = 0;
    float depth = 0;    // Of the baseline, below the top of the text.
    Vector2 origin{0};  // The left end of the baseline, after `Align`.
  };

  TextLayout(const ShapedText& text, const Options& options);
  void Align(const Rect& area, Alignment alignment);

  const ShapedText& Shaped() const { return _text; }
  // There is always one.
  const std::vector<Line>& Lines() const { return _lines; }
  Vector2 Size() const;
  // Whether a word was too long for a line of its own.
  bool SplitsWords() const { return _splitsWords; }

  // A rectangle of no width, in front of a character or behind the last.
  Rect CaretAt(size_t character) const;
  size_t CaretNearest(Vector2 point) const;

 private:
  size_t FindLineEnd(size_t start);
  bool AddLine(size_t start, size_t end);
  void EndWithEllipsis(Line& line) const;
  Glyph Sized(const ShapedText::Glyph& glyph) const;
  bool IsBlank(const ShapedText::Glyph& glyph) const;
  static void Reorder(Line& line);
  static float CaretX(const Line& line, size_t character);

  const ShapedText& _text;
  Options _options;
  std::vector<Line> _lines;
  bool _splitsWords = false;
};

}  // namespace engine
