#include "engine/canvas/graphics/image.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Image);

namespace {

using Polygon = std::vector<Vertex2D>;

Rect FitInto(const Rect& area, Vector2 shape, Vector2 pivot) {
  const Vector2 ratio = area.Size() / shape;
  // The tighter axis decides: a 100 x 50 shape in a 200 x 200 area has ratios 2 and 4, so it
  // becomes 200 x 100, and the pivot shares out the 100 that are left in height.
  const Vector2 size = shape * std::min(ratio.x, ratio.y);
  const Vector2 min = area.Min() + (area.Size() - size) * pivot;
  return Rect::FromCorners(min, min + size);
}

// In an area too small for them the borders shrink on both axes alike, so round corners stay round.
void AddSlices(CanvasMesh& mesh, const Rect& area, const Sprite& sprite, Color32 color) {
  const Vector2 low(sprite.border.left, sprite.border.bottom),
      high(sprite.border.right, sprite.border.top);
  // The 0.001 avoids a division by zero where an axis has no borders. Borders of 20 and 20 in a
  // width of 30 give a scale of 0.75: each takes 15, and nothing is left between them.
  const Vector2 room = area.Size() / glm::max(low + high, 0.001f);
  const float scale = std::min({1.f, room.x, room.y});
  const Vector2 at[] = {area.Min(), area.Min() + low * scale, area.Max() - high * scale,
                        area.Max()};
  // Not scaled like `at`, so a shrunken border still shows its whole strip of the picture.
  const Vector2 uv[] = {Vector2(0), low / sprite.size, 1.f - high / sprite.size, Vector2(1)};
  for (int y = 0; y < 3; ++y) {
    for (int x = 0; x < 3; ++x) {
      auto slice = [&](const Vector2* lines) {
        return Rect::FromCorners({lines[x].x, lines[y].y}, {lines[x + 1].x, lines[y + 1].y});
      };
      // An axis without borders has empty outer rows or columns; with only left and right borders,
      // three slices remain.
      if (!slice(at).IsEmpty()) mesh.AddRect(slice(at), color, slice(uv));
    }
  }
}

// The share of the unit square that a straight fill covers.
Rect FilledShare(Image::Fill direction, float amount) {
  switch (direction) {
    case Image::Fill::Leftward:
      return {1 - amount, 0, amount, 1};
    case Image::Fill::Upward:
      return {0, 0, 1, amount};
    case Image::Fill::Downward:
      return {0, 1 - amount, 1, amount};
    default:
      return {0, 0, amount, 1};
  }
}

// What lies to the right of the line from `origin` along `direction`.
Polygon KeepRightOf(const Polygon& polygon, Vector2 origin, Vector2 direction) {
  const Vector2 right(direction.y, -direction.x);
  Polygon kept;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vertex2D &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
    const float sideA = glm::dot(a.position - origin, right),
                sideB = glm::dot(b.position - origin, right);
    if (sideA >= 0) kept.push_back(a);
    // Zero means that a corner lies on the line. The test above keeps that corner itself, so a cut
    // would only double it.
    if (sideA * sideB >= 0) continue;
    // Sides of 3 and -1 cut the edge at 0.75 of the way from `a` to `b`.
    const float t = sideA / (sideA - sideB);
    kept.push_back({Lerp(a.position, b.position, t), Lerp(a.uv, b.uv, t), a.color});
  }
  return kept;
}

// Between two angles, in degrees clockwise from the top; cut in quarters, which are convex.
void KeepSector(CanvasMesh& mesh, const Rect& area, float from, float sweep) {
  auto towards = [&](float degrees) {
    // Scaled by the area, so 45 degrees points at its corner even when it is not square.
    return Vector2(std::sin(degrees * kDegToRad), std::cos(degrees * kDegToRad)) * area.Size();
  };
  // The old quads are moved out first, since the loop appends the cut ones to the same list.
  for (const Quad& quad : std::exchange(mesh.quads, {})) {
    // A sweep of 200 gives wedges of 90, 90 and 20 degrees. Two half planes can only cut out a
    // convex wedge, so a wider one would come out wrong.
    for (float done = 0; done < sweep; done += 90) {
      Polygon part = KeepRightOf({quad.begin(), quad.end()}, area.Center(), towards(from + done));
      part = KeepRightOf(part, area.Center(), -towards(from + std::min(done + 90, sweep)));
      // A fan of triangles around the first corner, each stored as a quad with its last corner
      // doubled. Fewer than three corners add nothing.
      for (size_t i = 2; i < part.size(); ++i)
        mesh.quads.push_back({part[0], part[i - 1], part[i], part[i]});
    }
  }
}

}  // namespace

std::shared_ptr<Sprite> Image::Shown() const {
  std::shared_ptr<Sprite> sprite = _sprite.Get();
  // Null comes back only if no sprite is set.
  return sprite || !_sprite ? sprite : Sprite::LoadOrStandIn(_sprite.Path());
}

void Image::SetNativeSize() {
  if (const auto sprite = Shown()) Rectangle().SetFixedSize(sprite->size);
}

float Image::PreferredSize(Axis::Index axis) const {
  const auto sprite = Shown();
  if (!sprite) return 0;
  // A sliced sprite asks for its borders alone, as its middle can shrink to nothing.
  return (sprite->IsSliced() ? sprite->border.Total() : sprite->size)[axis];
}

void Image::BuildMesh(const Rect& rectangle, CanvasMesh& mesh) {
  if (rectangle.IsEmpty() || _fillAmount <= 0 || Alpha() <= 0) return;
  const auto sprite = Shown();
  const Rect area =
      sprite && _preserveAspect ? FitInto(rectangle, sprite->size, Rectangle().Pivot()) : rectangle;
  const bool round = _fillDirection == Fill::Clockwise || _fillDirection == Fill::CounterClockwise;
  // A radial fill starts from the whole area and is cut at the end. For a plain rectangle the
  // share also serves as its uv, so the picture is cut off and not squeezed.
  const Rect share = FilledShare(_fillDirection, round ? 1 : Clamp01(_fillAmount));
  const Rect filled = Rect::FromCorners(area.Min() + area.Size() * share.Min(),
                                        area.Min() + area.Size() * share.Max());

  if (sprite && !mesh.TakeTexture(sprite)) return;
  // A sliced bar is shortened instead of cut, so it keeps both its ends.
  if (sprite && sprite->IsSliced())
    AddSlices(mesh, filled, *sprite, GetColor());
  else
    mesh.AddRect(filled, GetColor(), share);

  if (!round || _fillAmount >= 1) return;
  const float sweep = 360 * _fillAmount;
  // The sector runs clockwise from its start, so a counterclockwise quarter from origin 0 begins
  // at -90 and ends at the origin.
  KeepSector(mesh, area, _fillDirection == Fill::Clockwise ? _fillOrigin : _fillOrigin - sweep,
             sweep);
}

}  // namespace engine
