#pragma once

#include <span>
#include <vector>

#include "core/fwd.h"
#include "engine/math/vectors.h"

namespace engine {
class Mesh;
}

namespace SplineUtils {

// Points on a smooth curve through the control points. `step` is a share of a segment, or with
// `uniform` a distance. Two control points are their own curve, and fewer have none.
std::vector<Vector3> GenerateSplinePoints(std::span<const Vector3> controlPoints, float step,
                                          bool uniform);

// Fills the mesh with a flat ribbon along the points.
void GenerateGeometry(std::span<const Vector3> points, Mesh& mesh, Vector3 normalDirection,
                      float width);

}  // namespace SplineUtils
