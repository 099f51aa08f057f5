#pragma once

#include <array>
#include <vector>

#include "engine/canvas/fwd.h"
#include "engine/graphics/draw_list.h"

namespace engine {

// Lower left, upper left, upper right, lower right. A triangle repeats its last corner.
using Quad = std::array<Vertex2D, 4>;

// What one graphic draws, in its object's own space. A text has one quad for each glyph, empty ones
// for blanks and line feeds, line by line from left to right.
struct CanvasMesh {
  std::vector<Quad> quads;
  std::shared_ptr<Texture> texture;  // Null for plain colour.
  // Set while another thread draws the texture; the mesh is then empty, and built anew afterwards.
  std::shared_ptr<const Sprite> awaited;
  // Drawn with its origin on a whole pixel, for quads that were cut to the pixels.
  bool pixelAligned = false;

  // Takes the sprite's texture. False if that is yet to be drawn.
  bool TakeTexture(const std::shared_ptr<const Sprite>& sprite);
  void AddRect(const Rect& area, Color32 color, const Rect& uv = {0, 0, 1, 1});
  Rect Bounds() const;
};

}  // namespace engine
