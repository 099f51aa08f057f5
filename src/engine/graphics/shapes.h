// Models are lists of coloured simple shapes. A stored mesh:
//
//   {"shapes": [
//     {"shape": "Box", "position": [0, 0.6, 0], "size": [2, 0.7, 4], "color": "#5B7040",
//      "taper": [0.85, 0.8], "bevel": 0.08},
//     {"shape": "Cylinder", "position": [1.1, 0.4, -1.5], "rotation": [0, 0, 90],
//      "size": [0.7, 0.3, 0.7], "count": 5, "step": [0, 0, 0.75], "mirror": true}]}
//
// The keys are the fields of `Shape`. Every shape fills a box of its `size` around its `position`.
// Make the ground of planes: they cost no time in the shadow pass.
#pragma once

#include "engine/graphics/mesh.h"

namespace engine {

enum class Primitive {
  Box,
  Cylinder,  // Stands along y.
  Sphere,
  Cone,   // Its tip points up.
  Wedge,  // A ramp: full height at the back, none at the front (+z).
  Plane,  // Lies in x and z, and faces up.
};

struct Shape {
  Primitive shape = Primitive::Box;
  Vector3 position{0}, rotation{0}, size{1};  // The rotation is (pitch, yaw, roll).
  Color color;
  // The size of the top in x and z as a share of the bottom's, and how far the top is pushed aside.
  Vector2 taper{1}, lean{0};
  // Cuts the edges of a box or cylinder, which lets them catch the light.
  float bevel = 0;
  // Of round shapes, 3 to 64. With 8 or fewer they have facets: rocks, tents, fir trees.
  int sides = 16;
  // A row of copies, each `step` further on; `mirror` adds the image of all on the other side of x
  // = 0.
  int count = 1;
  Vector3 step{0};
  bool mirror = false;

  FIELDS(shape, position, rotation, size, color, taper, lean, bevel, sides, count, step, mirror)
};

void AddShape(Mesh& mesh, const Shape& shape);
std::shared_ptr<Mesh> BuildMesh(const std::vector<Shape>& shapes);

}  // namespace engine
