/*
 * Samples a cubic Hermite curve through control points and builds a ribbon mesh from a row of
 * points. `GenerateSplinePoints` makes a `Segment` per pair of control points with tangents from
 * `TangentAt`; neighbouring segments share a tangent, so they join smoothly. `GenerateGeometry` is
 * independent of it and takes other points as well.
 */
#include "core/paths/spline_utils.h"

#include "engine/graphics/mesh.h"

namespace SplineUtils {
namespace {

struct Segment {
  Vector3 from, leaving, to, arriving;

  Vector3 At(float t) const {
    const float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * leaving + (-2 * t3 + 3 * t2) * to +
           (t3 - t2) * arriving;
  }
  // The length of the derivative of `At`, so distance per unit of `t`.
  float SpeedAt(float t) const {
    const float t2 = t * t;
    return glm::length((6 * t2 - 6 * t) * (from - to) + (3 * t2 - 4 * t + 1) * leaving +
                       (3 * t2 - 2 * t) * arriving);
  }
};

Vector3 TangentAt(std::span<const Vector3> points, size_t i) {
  const size_t before = i == 0 ? 0 : i - 1, after = std::min(i + 1, points.size() - 1);
  // Needs two points, or it divides by 0.
  return (points[after] - points[before]) / static_cast<float>(after - before);
}

}  // namespace

std::vector<Vector3> GenerateSplinePoints(std::span<const Vector3> controlPoints, float step,
                                          bool uniform) {
  if (controlPoints.size() < 2) return {};
  if (controlPoints.size() == 2) return {controlPoints[0], controlPoints[1]};
  if (step <= 0) step = 0.01f;

  std::vector<Vector3> points;
  float t = 0;
  // The surplus of `t` carries over: leaving at 1.03, the next segment starts at 0.03.
  for (size_t i = 0; i + 1 < controlPoints.size(); ++i, t -= 1) {
    const Segment segment{controlPoints[i], TangentAt(controlPoints, i), controlPoints[i + 1],
                          TangentAt(controlPoints, i + 1)};
    while (t < 1) {
      points.push_back(segment.At(t));
      // Where the curve stands still, one step ends the segment and no more.
      const float speed = uniform ? segment.SpeedAt(t) : 1;
      // At a speed of 4, a distance of 0.1 is 0.025 of `t`.
      t += speed > 0 ? step / speed : 1;
    }
  }
  points.push_back(controlPoints.back());
  return points;
}

void GenerateGeometry(std::span<const Vector3> points, Mesh& mesh, Vector3 normalDirection,
                      float width) {
  if (points.size() < 2) return mesh.Clear();
  const auto count = static_cast<uint32_t>(points.size());
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  for (uint32_t j = 0; j < count; ++j) {
    // The last point has no successor and takes the direction before it.
    const uint32_t from = std::min(j, count - 2);
    const Vector3 direction = points[from + 1] - points[from];
    const Vector3 side = Normalized(glm::cross(direction, normalDirection));
    const Vector3 normal = Normalized(glm::cross(direction, side));
    const float u = static_cast<float>(j) / count;
    vertices.push_back({points[j] + side * (width / 2), normal, {u, 0}});
    vertices.push_back({points[j] - side * (width / 2), normal, {u, 1}});
    // Vertices come in pairs, so the first quad is 0, 1, 3 and 0, 3, 2.
    if (j + 1 < count)
      indices.insert(indices.end(), {2 * j, 2 * j + 1, 2 * j + 3, 2 * j, 2 * j + 3, 2 * j + 2});
  }
  mesh.Set(vertices, indices);
}

}  // namespace SplineUtils
