#pragma once

#include <unordered_map>
#include <unordered_set>

#include "engine/canvas/text/typeface.h"
#include "engine/graphics/texture.h"
#include "engine/math/rect.h"

namespace engine {

// The drawn glyphs of all texts, on one texture; a service. When that page is full a new one
// begins, and the old one lives for as long as a mesh holds it.
class GlyphAtlas {
 public:
  // A glyph is drawn in this many places within a pixel.
  static constexpr int kPhases = 3;

  struct Request {
    Typeface* typeface;
    uint32_t glyph;
    float pixelsPerEm;
    int phase;
    bool bold;
    bool operator==(const Request&) const = default;
  };
  struct Entry {
    Rect area;  // In pixels, from the pen.
    Rect uv;
  };

  GlyphAtlas() { TurnPage(); }

  const std::shared_ptr<Texture>& Page() const { return _page; }
  // Null when the page has no room for it.
  const Entry* Find(const Request& request);
  void TurnPage();

 private:
  struct Hash {
    size_t operator()(const Request& request) const;
  };
  struct Shelf {
    int y, height, used;
  };

  std::optional<Entry> Draw(const Request& request);
  std::optional<glm::ivec2> Reserve(glm::ivec2 size);

  std::shared_ptr<Texture> _page;
  std::vector<Shelf> _shelves;
  std::unordered_map<Request, Entry, Hash> _entries;
  std::unordered_set<std::shared_ptr<Typeface>> _typefaces;  // Their addresses are keys.
};

}  // namespace engine
