/*
 * Draws each requested glyph once into a shared alpha texture and remembers where it lies. A
 * lookup that misses draws the glyph, reserves a place on a shelf of matching height and writes
 * the pixels there. When no place is left it gives null, and turning the page starts an empty
 * texture and forgets all places together.
 */
#include "engine/canvas/text/glyph_atlas.h"

namespace engine {
namespace {

constexpr int kPageSide = 1024;
// Larger glyphs are magnified.
constexpr float kLargestEm = 128;

}  // namespace

size_t GlyphAtlas::Hash::operator()(const Request& request) const {
  // Counted in eighths of a pixel, so 12.5 gives 100. Closer sizes merely share a hash, as
  // equality compares them exactly.
  const size_t size = RoundToInt(request.pixelsPerEm * 8);
  return std::hash<Typeface*>()(request.typeface) ^
         ((size << 16 | request.glyph) * 8 + request.phase * 2 + request.bold);
}

void GlyphAtlas::TurnPage() {
  _page = std::make_shared<Texture>(kPageSide, kPageSide, Texture::Format::Alpha);
  _shelves.clear();
  _entries.clear();
  _typefaces.clear();
}

const GlyphAtlas::Entry* GlyphAtlas::Find(const Request& request) {
  if (auto known = _entries.find(request); known != _entries.end()) return &known->second;
  const std::optional<Entry> drawn = Draw(request);
  if (!drawn) return nullptr;
  // Keeps the typeface alive while its address is a key; a new one at the same address would
  // otherwise be given these glyphs.
  _typefaces.insert(request.typeface->shared_from_this());
  return &(_entries[request] = *drawn);
}

std::optional<GlyphAtlas::Entry> GlyphAtlas::Draw(const Request& request) {
  const float em = std::min(request.pixelsPerEm, kLargestEm);
  const GlyphPicture picture =
      request.typeface->Draw(request.glyph, em, float(request.phase) / kPhases,
                             request.bold && !request.typeface->IsBold());
  // A glyph without pixels is remembered too, and takes no room.
  if (picture.coverage.empty()) return Entry{};

  // The clear pixel all around is part of the quad, so edges stay smooth when it is scaled or
  // turned.
  const glm::ivec2 framed = picture.size + 2;
  const std::optional<glm::ivec2> place = Reserve(framed);
  if (!place) return std::nullopt;
  _page->Write({place->x + 1, place->y + 1, picture.size.x, picture.size.y}, picture.coverage);
  auto rect = [framed](Vector2 min, float scale) {
    return Rect::FromCorners(min * scale, (min + Vector2(framed)) * scale);
  };
  // The quad grows by what the drawing was cut: at 256 pixels per em the glyph is drawn at 128 and
  // its area doubled.
  return Entry{rect(picture.corner - 1, request.pixelsPerEm / em), rect(*place, 1.f / kPageSide)};
}

std::optional<glm::ivec2> GlyphAtlas::Reserve(glm::ivec2 size) {
  // Rounded up to a multiple of four, so that glyphs of nearly the same height share a shelf: 13
  // becomes 16.
  const int height = (size.y + 3) / 4 * 4;
  auto shelf = std::ranges::find_if(
      _shelves, [&](const Shelf& s) { return s.height == height && s.used + size.x <= kPageSide; });
  if (shelf == _shelves.end()) {
    const int y = _shelves.empty() ? 0 : _shelves.back().y + _shelves.back().height;
    if (y + height > kPageSide || size.x > kPageSide) return std::nullopt;
    shelf = _shelves.insert(shelf, {y, height, 0});
  }
  return glm::ivec2(std::exchange(shelf->used, shelf->used + size.x), shelf->y);
}

}  // namespace engine
