/*
 * Breaks shaped text into lines, cuts what does not fit and places the glyphs, mostly in the
 * constructor. FindLineEnd picks where a line ends, AddLine measures and stacks it,
 * EndWithEllipsis shortens it, and Reorder comes last because the others need the glyphs in
 * reading order. Align must run before the caret methods, which build on the origin of each line.
 * The layout only refers to its ShapedText, which must outlive it.
 */
#include "engine/canvas/text/text_layout.h"

namespace engine {
namespace {

// In ems, and the same for all typefaces: a line keeps its place whatever script it holds, and
// capitals stand in its middle.
constexpr float kAscent = 0.96f, kDescent = 0.24f;
// So that a text fits a rectangle of just its preferred size.
constexpr float kTolerance = 0.01f;

float WidthOf(const std::vector<TextLayout::Glyph>& glyphs) {
  float width = 0;
  for (const TextLayout::Glyph& glyph : glyphs) width += glyph.width;
  return width;
}

}  // namespace

TextLayout::TextLayout(const ShapedText& text, const Options& options)
    : _text(text), _options(options) {
  const size_t count = text.Glyphs().size();
  bool whole = true;
  for (size_t start = 0, end; start < count && whole; start = end) {
    end = FindLineEnd(start);
    whole = AddLine(start, end);
  }
  // Without glyphs, or after a final line feed, an empty line is added. In the first case it also
  // keeps _lines from being empty, which Size and the caret methods rely on.
  if (whole && (count == 0 || text.Characters().ends_with(U'\n'))) AddLine(count, count);
  for (Line& line : _lines) {
    const bool last = !whole && &line == &_lines.back();
    if (options.ellipsisWidth &&
        (last || WidthOf(line.glyphs) > *options.ellipsisWidth + kTolerance)) {
      EndWithEllipsis(line);
    }
    Reorder(line);
  }
}

TextLayout::Glyph TextLayout::Sized(const ShapedText::Glyph& glyph) const {
  const int own = _text.StyleOf(glyph).size;
  const float size = own > 0 ? own : _options.fontSize;
  return {glyph, size, 0, glyph.advance * size};
}

bool TextLayout::IsBlank(const ShapedText::Glyph& glyph) const {
  return !glyph.typeface || _text.CharacterOf(glyph) == U' ';
}

// Blanks never make a line too long: they hang over its end.
size_t TextLayout::FindLineEnd(size_t start) {
  const std::vector<ShapedText::Glyph>& glyphs = _text.Glyphs();
  float width = 0;
  for (size_t i = start; i < glyphs.size(); ++i) {
    if (_text.CharacterOf(glyphs[i]) == U'\n') return i + 1;
    width += Sized(glyphs[i]).width;
    if (width <= _options.wrapWidth + kTolerance || IsBlank(glyphs[i])) continue;

    // Looks back from the glyph that went too far for the best break: one between words, else the
    // latest allowed one, else one between two clusters. With a wrap width of 50 and glyphs 10
    // wide, "abc defg" overflows at "e" and breaks before "d" if a break is allowed there.
    std::optional<size_t> lastCluster, lastWord;
    for (size_t end = i; end > start; --end) {
      if (glyphs[end].cluster == glyphs[end - 1].cluster) continue;
      if (!lastCluster) lastCluster = end;
      if (!_text.MayBreakBefore(glyphs[end].cluster)) continue;
      if (!_text.BelongsToPreviousWord(glyphs[end].cluster)) return end;
      if (!lastWord) lastWord = end;
    }
    if (lastWord) return *lastWord;
    _splitsWords = true;
    // A first cluster that is too wide by itself stays whole: the loop goes on, so a line takes at
    // least one glyph and the constructor always advances.
    if (lastCluster) return *lastCluster;
  }
  return glyphs.size();
}

// False if there is no room for it.
bool TextLayout::AddLine(size_t start, size_t end) {
  const std::vector<ShapedText::Glyph>& glyphs = _text.Glyphs();
  auto characterAt = [&](size_t i) -> size_t {
    return i < glyphs.size() ? glyphs[i].cluster : _text.Characters().size();
  };
  const bool fed = end > start && _text.CharacterOf(glyphs[end - 1]) == U'\n';
  Line line{.firstCharacter = characterAt(start), .endCharacter = characterAt(fed ? end - 1 : end)};
  line.glyphs.reserve(end - start);
  for (size_t i = start; i < end; ++i)
    line.size = std::max(line.size, line.glyphs.emplace_back(Sized(glyphs[i])).size);
  if (line.glyphs.empty()) line.size = _options.fontSize;

  const bool wrapped = !fed && end < glyphs.size();
  // Trailing blanks take the level of the paragraph, so that Reorder moves them to the end of the
  // line in its direction. On a wrapped line they lose their width too, and alignment ignores
  // them.
  for (auto glyph = line.glyphs.rbegin(); glyph != line.glyphs.rend() && IsBlank(*glyph); ++glyph) {
    glyph->level = _text.ParagraphLevelOf(*glyph);
    if (wrapped) glyph->width = 0;
  }

  line.depth = line.size * kAscent;
  // At size 20 and spacing 1, the first baseline is 19.2 deep and the second 19.2 + 4.8 + 19.2 =
  // 43.2. Only later lines are held against the height, so the first is never refused.
  if (!_lines.empty()) {
    line.depth =
        _lines.back().depth + (_lines.back().size * kDescent + line.depth) * _options.lineSpacing;
    if (line.depth + line.size * kDescent > _options.maxHeight + kTolerance) return false;
  }
  _lines.push_back(std::move(line));
  return true;
}

void TextLayout::EndWithEllipsis(Line& line) const {
  if (line.glyphs.empty()) return;
  const Glyph ellipsis = Sized(_text.EllipsisFor(line.glyphs.back()));
  float width = WidthOf(line.glyphs) + ellipsis.width;
  // Drops glyphs from the end in reading order until the ellipsis fits, and blanks as well, so
  // that it directly follows a word. If nothing fits, the ellipsis stands alone.
  while (!line.glyphs.empty() && (width > *_options.ellipsisWidth || IsBlank(line.glyphs.back()))) {
    width -= line.glyphs.back().width;
    line.glyphs.pop_back();
  }
  line.glyphs.push_back(ellipsis);
}

// From the highest level down, each stretch of that level or above is turned around.
void TextLayout::Reorder(Line& line) {
  int highest = 0;
  for (const Glyph& glyph : line.glyphs) highest = std::max(highest, glyph.level);
  // With levels 0 1 1 2 2, "A b c 1 2" becomes "A b c 2 1" and then "A 1 2 c b": the digits turn
  // twice and read forwards again.
  for (int level = highest; level > 0; --level) {
    auto inside = [level](const Glyph& glyph) { return glyph.level >= level; };
    for (auto end = line.glyphs.begin(); end != line.glyphs.end();) {
      const auto start = std::find_if(end, line.glyphs.end(), inside);
      end = std::find_if_not(start, line.glyphs.end(), inside);
      std::reverse(start, end);
    }
  }
  for (Glyph& glyph : line.glyphs) glyph.x = std::exchange(line.width, line.width + glyph.width);
}

Vector2 TextLayout::Size() const {
  return {std::ranges::max_element(_lines, {}, &Line::width)->width,
          _lines.back().depth + _lines.back().size * kDescent};
}

void TextLayout::Align(const Rect& area, Alignment alignment) {
  const Vector2 share = PointOf(alignment);
  const float top = area.Max().y - (area.height - Size().y) * (1 - share.y);
  for (Line& line : _lines)
    line.origin = {area.x + (area.width - line.width) * share.x, top - line.depth};
}

// At the side where the character begins, or where the one before it ends.
float TextLayout::CaretX(const Line& line, size_t character) {
  const Glyph* before = nullptr;
  for (const Glyph& glyph : line.glyphs) {
    const bool backwards = glyph.level % 2;
    if (glyph.cluster == character && glyph.width > 0)
      return glyph.x + (backwards ? glyph.width : 0);
    // The nearest earlier cluster gives the place if no glyph with a width begins at the
    // character, so a caret inside a cluster of several characters stands at its end.
    if (glyph.cluster < character && (!before || glyph.cluster >= before->cluster)) before = &glyph;
  }
  return before ? before->x + (before->level % 2 ? 0 : before->width) : 0;
}

Rect TextLayout::CaretAt(size_t character) const {
  const Line& line =
      *std::prev(std::ranges::upper_bound(_lines, character, {}, &Line::firstCharacter));
  return {line.origin.x + CaretX(line, character), line.origin.y - line.size * kDescent, 0,
          line.size * (kAscent + kDescent)};
}

size_t TextLayout::CaretNearest(Vector2 point) const {
  const Line& line = *std::ranges::min_element(_lines, {}, [&](const Line& candidate) {
    return std::abs(candidate.origin.y + candidate.size * (kAscent - kDescent) / 2 - point.y);
  });
  auto distance = [&](size_t character) {
    return std::abs(line.origin.x + CaretX(line, character) - point.x);
  };
  size_t nearest = line.firstCharacter;
  for (size_t character = nearest + 1; character <= line.endCharacter; ++character) {
    if (distance(character) < distance(nearest)) nearest = character;
  }
  return nearest;
}

}  // namespace engine
