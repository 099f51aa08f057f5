// Pictures made of simple shapes: how icons and panels are stored.
//
//   {"size": [48, 48], "border": 12, "shapes": [
//     {"box": [0, 0, 48, 48], "radius": 10, "fill": "#2E3B4E", "fillTo": "#1B2430"},
//     {"circle": [24, 24, 14], "stroke": "#FFC83D", "width": 3},
//     {"line": [[17, 24], [22, 30], [32, 18]], "width": 4}]}
//
// Here, as in drawing programs, (0, 0) is the upper left and y points down. "size" is in canvas
// units. "border" makes a nine-slice: one number, or [left, right, top, bottom]. Later shapes lie
// on earlier ones. Each has exactly one of
//   "box": [x, y, width, height]
//   "circle": [x, y, radius]
//   "ellipse": [x, y, radiusX, radiusY]
//   "polygon": [[x, y], ...]
//   "star": [x, y, outerRadius, innerRadius, points]   a tip points up
//   "line": [[x, y], ...]                              with round ends and joints
//   "arc": [x, y, radius, from, to]                    a line; degrees, clockwise from the top
// and any of
//   "fill": colour       white, unless the shape has a "stroke" instead; an image tints white
//   "fillTo": colour     makes the fill a gradient, from the top of the shape to its bottom,
//   "along": [x1, y1, x2, y2]    or between these points,
//   "radial": true               or from the centre (or the first point) outwards
//   "stroke": colour     a line centred on the edge
//   "width": 2           of a stroke, a line or an arc
//   "radius": 0          rounds the corners of a box; a polygon or a star grows by it
//   "rotate": 0          degrees, clockwise around the shape's centre
//   "blur": 0            softens the edge over this distance, for shadows and glows
//   "erase": true        cuts the shape out of what lies below
#pragma once

#include <optional>
#include <vector>

#include "engine/base/expected.h"
#include "engine/canvas/fwd.h"
#include "engine/canvas/geometry.h"
#include "engine/fields/fields.h"
#include "engine/math/color.h"

namespace engine {

struct VectorShape {
  std::vector<float> box, circle, ellipse, star, arc;
  std::vector<Vector2> polygon, line;
  std::optional<Color> fill, fillTo, stroke;
  std::optional<Vector4> along;
  float width = 2, radius = 0, rotate = 0, blur = 0;
  bool radial = false, erase = false;
  FIELDS(box, circle, ellipse, star, arc, polygon, line, fill, fillTo, stroke, along, width, radius,
         rotate, blur, radial, erase)
};

struct VectorArt {
  Vector2 size{64};
  Padding border;
  std::vector<VectorShape> shapes;

  // A failure names file, line and path.
  static Expected<VectorArt> Parse(std::string_view text, std::string_view file);

  // With smooth edges, `density` pixels for a unit.
  std::shared_ptr<Texture> Rasterize(float density) const;
  std::shared_ptr<Sprite> ToSprite() const;
  FIELDS(size, border, shapes)
};

}  // namespace engine
