#pragma once

#include "engine/canvas/graphics/vector_art.h"

namespace engine {

// A vector shape as a function of the plane: how far each point is from its edge, and its colour
// there.
class ShapeField {
 public:
  // The shape has passed `VectorArt::Parse`.
  explicit ShapeField(const VectorShape& shape);

  // Holds all that the shape can touch.
  Rect Reach() const;
  // Negative inside.
  float Distance(Vector2 point) const;
  // None for a shape that only has a stroke.
  std::optional<Color> FillAt(Vector2 point) const;
  bool IsLine() const { return _kind == Kind::Line; }
  // The distance from an ellipse is only an estimate.
  bool IsExact() const { return _kind != Kind::Ellipse || _half.x == _half.y; }

 private:
  enum class Kind { Box, Ellipse, Polygon, Line };

  Vector2 Unturned(Vector2 point) const;
  float BoxDistance(Vector2 offset) const;
  float EllipseDistance(Vector2 offset) const;
  float PathDistance(Vector2 point) const;

  const VectorShape& _shape;
  Kind _kind = Kind::Polygon;
  std::vector<Vector2> _points;
  Vector2 _center{0}, _half{0};
  Vector2 _turn{1, 0};  // Cosine and sine.
};

}  // namespace engine
