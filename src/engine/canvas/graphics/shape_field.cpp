/*
 * Measures, for any point of a picture, its distance from a shape's edge and its fill colour. The
 * constructor reduces every form to a kind, a centre and half its extent; stars and arcs become
 * lists of points, like polygons and lines. `Distance` turns the point back instead of turning the
 * shape, so the formulas know no rotation. The field refers to the shape without copying it, so
 * the shape must outlive it.
 */
#include "engine/canvas/graphics/shape_field.h"

namespace engine {
namespace {

Vector2 OnCircle(Vector2 center, float radius, float degrees) {
  // With y pointing down, the minus puts 0 degrees at the top and 90 at the right.
  return center + radius * Vector2(std::sin(degrees * kDegToRad), -std::cos(degrees * kDegToRad));
}

std::vector<Vector2> StarPoints(const std::vector<float>& star) {
  const int corners = 2 * Clamp(RoundToInt(star[4]), 2, 64);
  std::vector<Vector2> points;
  for (int i = 0; i < corners; ++i) {
    // Outer and inner radius take turns: five tips make ten corners, 36 degrees apart.
    points.push_back(OnCircle({star[0], star[1]}, star[2 + i % 2], 360.f * i / corners));
  }
  return points;
}

std::vector<Vector2> ArcPoints(const std::vector<float>& arc) {
  constexpr float kDegreesPerStep = 7.5f;
  // Negative if the arc ends before it starts; it then runs counterclockwise.
  const float sweep = Clamp(arc[4] - arc[3], -360, 360);
  // 90 degrees take 12 steps. At least one is needed, as `PathDistance` measures segments: an arc
  // without sweep gives two equal points and shows as a dot.
  const int steps = std::max(CeilToInt(std::abs(sweep) / kDegreesPerStep), 1);
  std::vector<Vector2> points;
  for (int i = 0; i <= steps; ++i)
    points.push_back(OnCircle({arc[0], arc[1]}, arc[2], arc[3] + sweep * i / steps));
  return points;
}

// How far along the way from `from` to `to` the point lies, 0 to 1.
float ShareAlong(Vector2 from, Vector2 to, Vector2 point) {
  // The lower bound lets a segment of no length give 0 instead of dividing by zero.
  return Clamp01(glm::dot(point - from, to - from) / std::max(SquaredLength(to - from), 1e-6f));
}

}  // namespace

ShapeField::ShapeField(const VectorShape& shape)
    : _shape(shape), _turn(std::cos(shape.rotate * kDegToRad), std::sin(shape.rotate * kDegToRad)) {
  if (!shape.box.empty()) {
    _kind = Kind::Box;
    _half = Vector2(shape.box[2], shape.box[3]) / 2.f;
    _center = Vector2(shape.box[0], shape.box[1]) + _half;
  } else if (const auto& round = shape.circle.empty() ? shape.ellipse : shape.circle;
             !round.empty()) {
    _kind = Kind::Ellipse;
    _center = {round[0], round[1]};
    // A circle's last number is its radius again, so both halves are equal and `IsExact` holds.
    _half = glm::max(Vector2(round[2], round.back()), 0.001f);
  } else if (const auto& ring = shape.star.empty() ? shape.arc : shape.star; !ring.empty()) {
    _kind = shape.star.empty() ? Kind::Line : Kind::Polygon;
    // `IsLine` reads `_kind`, which must be set before.
    _points = IsLine() ? ArcPoints(ring) : StarPoints(ring);
    _center = {ring[0], ring[1]};
    _half = Vector2(IsLine() ? ring[2] : std::max(ring[2], ring[3]));
  } else {
    _kind = shape.line.empty() ? Kind::Polygon : Kind::Line;
    _points = IsLine() ? shape.line : shape.polygon;
    Vector2 min = _points[0], max = min;
    for (Vector2 point : _points) min = glm::min(min, point), max = glm::max(max, point);
    _center = (min + max) / 2.f;
    _half = (max - min) / 2.f;
  }
}

Rect ShapeField::Reach() const {
  const float margin =
      _shape.width + _shape.blur + (_kind == Kind::Polygon ? _shape.radius : 0) + 2;
  // Half the diagonal holds the shape at any angle: halves of 30 and 40 reach 50 both ways.
  const Vector2 reach = (_shape.rotate == 0 ? _half : Vector2(glm::length(_half))) + margin;
  return Rect::FromCorners(_center - reach, _center + reach);
}

Vector2 ShapeField::Unturned(Vector2 point) const {
  const Vector2 offset = point - _center;
  // The inverse rotation: for a shape turned by 90 degrees, a point below the centre is measured
  // as one to its right.
  return {offset.x * _turn.x + offset.y * _turn.y, offset.y * _turn.x - offset.x * _turn.y};
}

float ShapeField::Distance(Vector2 point) const {
  const Vector2 offset = Unturned(point);
  switch (_kind) {
    case Kind::Box:
      return BoxDistance(offset);
    case Kind::Ellipse:
      return EllipseDistance(offset);
    case Kind::Polygon:
      // Taking off the radius moves the edge outwards, which also rounds the outer corners.
      return PathDistance(_center + offset) - _shape.radius;
    case Kind::Line:
      return PathDistance(_center + offset) - _shape.width / 2;
  }
  std::unreachable();
}

float ShapeField::BoxDistance(Vector2 offset) const {
  const float radius = std::min({_shape.radius, _half.x, _half.y});
  const Vector2 beyond = glm::abs(offset) - _half + radius;
  // The first term counts outside the inner box, the second inside it. With halves of 10 and no
  // radius, an offset of (7, 0) gives -3.
  return glm::length(glm::max(beyond, 0.f)) + std::min(std::max(beyond.x, beyond.y), 0.f) - radius;
}

// Exact for a circle, and near the edge of an ellipse.
float ShapeField::EllipseDistance(Vector2 offset) const {
  // `level` is 1 on the edge, and dividing by the slope turns it into a length: for a radius of
  // 10, an offset of 15 gives 1.5 * 0.5 / 0.15 = 5. The centre has no slope and needs its own
  // answer.
  const float level = glm::length(offset / _half), slope = glm::length(offset / (_half * _half));
  return slope > 0 ? level * (level - 1) / slope : -std::min(_half.x, _half.y);
}

float ShapeField::PathDistance(Vector2 point) const {
  float nearest = std::numeric_limits<float>::max();
  bool inside = false;
  // A polygon starts with the edge from its last point to its first; a line stays open.
  for (size_t i = IsLine() ? 1 : 0; i < _points.size(); ++i) {
    const Vector2 a = _points[(i == 0 ? _points.size() : i) - 1], b = _points[i];
    nearest =
        std::min(nearest, SquaredLength(point - LerpUnclamped(a, b, ShareAlong(a, b, point))));
    // Only edges that cross the point's height count, so level ones never reach the division
    // below. Each crossing to the right flips `inside`.
    if ((a.y > point.y) == (b.y > point.y)) continue;
    inside ^= point.x < LerpUnclamped(a.x, b.x, (point.y - a.y) / (b.y - a.y));
  }
  return inside && !IsLine() ? -std::sqrt(nearest) : std::sqrt(nearest);
}

std::optional<Color> ShapeField::FillAt(Vector2 point) const {
  // A line passes, since its own colour may be given as a stroke.
  if (!_shape.fill && _shape.stroke && !IsLine()) return std::nullopt;
  const Color start = _shape.fill.value_or(_shape.stroke.value_or(Color::White()));
  if (!_shape.fillTo) return start;

  float share;
  // These points belong to the picture and do not turn with the shape; the gradients without them
  // do.
  if (const std::optional<Vector4>& along = _shape.along) {
    const Vector2 from(along->x, along->y), to(along->z, along->w);
    share = _shape.radial ? InverseLerp(0, glm::distance(from, to), glm::distance(from, point))
                          : ShareAlong(from, to, point);
  } else {
    share = _shape.radial ? glm::length(Unturned(point) / glm::max(_half, 0.001f))
                          : InverseLerp(-_half.y, _half.y, Unturned(point).y);
  }
  return Lerp(start, *_shape.fillTo, share);
}

}  // namespace engine
