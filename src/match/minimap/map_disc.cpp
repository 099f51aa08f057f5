/*
 * Draws a round cut-out of a picture as textured quads, rebuilt only when the picture or the view
 * changes.
 */
#include "match/minimap/map_disc.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(MapDisc);

void MapDisc::SetPicture(std::shared_ptr<Sprite> picture) {
  _picture = std::move(picture);
  Invalidate();
}

void MapDisc::Show(const MapProjection& view) {
  // Only the fields that PointAt reads are compared; the others don't alter the mesh.
  if (view.centre == _view.centre && view.yaw == _view.yaw && view.zoom == _view.zoom) return;
  _view = view;
  Invalidate();
}

void MapDisc::BuildMesh(const Rect& area, CanvasMesh& mesh) {
  constexpr float kSlices = 40;
  if (!_picture || !mesh.TakeTexture(_picture)) return;
  const auto corner = [&](Vector2 place) {
    // PointAt counts from the picture's middle, so point 0 must become texture coordinate 0.5.
    return Vertex2D{area.Center() + place, _view.PointAt(place) / _picture->size + 0.5f,
                    GetColor()};
  };
  const auto rim = [&](float slice) {
    const float angle = glm::two_pi<float>() * slice / kSlices;
    return corner(Vector2(std::sin(angle), std::cos(angle)) * area.Size() / 2.f);
  };
  // Each quad covers two slices, so 20 of them close the circle. An odd kSlices would overlap.
  for (float slice = 0; slice < kSlices; slice += 2)
    mesh.quads.push_back({corner(Vector2(0)), rim(slice), rim(slice + 1), rim(slice + 2)});
}
