/*
 * Turns a laid-out text into textured quads, one for each glyph. Printer walks the lines, looks up
 * each picture in the shared GlyphAtlas by its size in pixels, and converts the corners back to
 * canvas units.
 */
#include "engine/canvas/text/text_mesh.h"

#include "engine/canvas/text/glyph_atlas.h"

namespace engine {
namespace {

constexpr float kSlant = 0.2f;

struct Printer {
  const TextLayout& layout;
  Color color;
  float density;
  CanvasMesh& mesh;
  GlyphAtlas& atlas = Service<GlyphAtlas>();

  // Returns false if the atlas had no room for a glyph, whose quad is then empty.
  bool PrintAll() {
    mesh.quads.clear();
    mesh.texture = atlas.Page();
    bool whole = true;
    for (const TextLayout::Line& line : layout.Lines()) {
      for (const TextLayout::Glyph& glyph : line.glyphs) whole &= Print(line, glyph);
    }
    return whole;
  }

  bool Print(const TextLayout::Line& line, const TextLayout::Glyph& glyph) {
    const CharacterStyle& style = layout.Shaped().StyleOf(glyph);
    const Vector2 exact = (line.origin + Vector2(glyph.x, 0) + glyph.offset * glyph.size) * density;
    // Splits x into a whole pixel and a phase within it. With four phases, 10.4 rounds to 42
    // steps: pen 10, phase 2. Rounding down keeps the phase from being negative left of zero.
    const float steps = std::round(exact.x * GlyphAtlas::kPhases);
    const Vector2 pen(std::floor(steps / GlyphAtlas::kPhases), std::round(exact.y));
    const int phase = TruncateToInt(steps - pen.x * GlyphAtlas::kPhases);

    const GlyphAtlas::Entry blank;
    const GlyphAtlas::Entry* found =
        glyph.typeface
            ? atlas.Find({glyph.typeface, glyph.index, glyph.size * density, phase, style.bold})
            : &blank;
    const GlyphAtlas::Entry& entry = found ? *found : blank;
    mesh.AddRect(entry.area, style.color ? style.color->WithAlpha(style.color->a * color.a) : color,
                 entry.uv);
    for (Vertex2D& corner : mesh.quads.back()) {
      // Comes before the pen is added, while y still counts from the baseline, so that italics
      // lean around it.
      if (style.italic) corner.position.x += corner.position.y * kSlant;
      corner.position = (corner.position + pen) / density;
    }
    return found;
  }
};

}  // namespace

void BuildTextMesh(const TextLayout& layout, Color color, float density, CanvasMesh& mesh) {
  mesh.pixelAligned = true;
  Printer printer{layout, color, density, mesh};
  if (printer.PrintAll()) return;
  // Everything is printed again, since the quads made so far refer to the old page. Glyphs that
  // still find no room stay empty.
  printer.atlas.TurnPage();
  printer.PrintAll();
}

}  // namespace engine
