/*
 * Fills and measures the quads that a graphic draws, and takes their texture from a sprite, or
 * notes the sprite as awaited if its picture is not there yet.
 */
#include "engine/canvas/graphics/canvas_mesh.h"

#include "engine/canvas/graphics/drawn_sprite.h"

namespace engine {

bool CanvasMesh::TakeTexture(const std::shared_ptr<const Sprite>& sprite) {
  // Only the painter can be put off. Anyone else goes on to GetTexture, which for a DrawnSprite
  // draws the picture on the spot or waits for it.
  if (Service<PictureDrawing>().isPainting && !DrawnSprite::IsReady(*sprite)) {
    awaited = sprite;
    return false;
  }
  texture = sprite->GetTexture();
  return true;
}

void CanvasMesh::AddRect(const Rect& area, Color32 color, const Rect& uv) {
  auto corner = [&](Vector2 share) {
    return Vertex2D{area.Min() + area.Size() * share, uv.Min() + uv.Size() * share, color};
  };
  quads.push_back({corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0})});
}

Rect CanvasMesh::Bounds() const {
  if (quads.empty()) return {};
  // Starting from a real corner keeps the origin out of the bounds of a mesh that lies away from
  // it.
  Vector2 min = quads[0][0].position, max = min;
  for (const Quad& quad : quads) {
    for (const Vertex2D& corner : quad) {
      min = glm::min(min, corner.position);
      max = glm::max(max, corner.position);
    }
  }
  return Rect::FromCorners(min, max);
}

}  // namespace engine
