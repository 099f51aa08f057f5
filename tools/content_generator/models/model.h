// What tanks, maps and the hall are put together with.
#pragma once

#include "content_generator/output.h"
#include "engine/graphics/shapes.h"

namespace ContentGenerator {

using Model = std::vector<Shape>;

// A shape that reads as a sentence: `Box(at, size, paint).Bevel(0.1).Mirror()`.
struct Piece : Shape {
  Piece Bevel(float edge) const { return With(&Shape::bevel, edge); }
  Piece Taper(float x, float z) const { return With(&Shape::taper, {x, z}); }
  Piece Lean(float x, float z) const { return With(&Shape::lean, {x, z}); }
  Piece Turn(float pitch, float yaw, float roll) const {
    return With(&Shape::rotation, {pitch, yaw, roll});
  }
  Piece Sides(int number) const { return With(&Shape::sides, number); }
  Piece Mirror() const { return With(&Shape::mirror, true); }
  Piece Row(int copies, Vector3 offset) const {
    return With(&Shape::count, copies).With(&Shape::step, offset);
  }

 private:
  template <class T>
  Piece With(T Shape::*field, T value) const {
    Piece changed = *this;
    changed.*field = value;
    return changed;
  }
};

inline Piece Solid(Primitive kind, Vector3 at, Vector3 size, Color color) {
  return {{.shape = kind, .position = at, .size = size, .color = color}};
}
inline Piece Box(Vector3 at, Vector3 size, Color color) {
  return Solid(Primitive::Box, at, size, color);
}
inline Piece Ball(Vector3 at, Vector3 size, Color color) {
  return Solid(Primitive::Sphere, at, size, color);
}
inline Piece Cone(Vector3 at, float across, float height, Color color) {
  return Solid(Primitive::Cone, at, {across, height, across}, color);
}
inline Piece Sheet(Vector3 at, float x, float z, Color color) {
  return Solid(Primitive::Plane, at, {x, 1, z}, color);
}
// Cylinders along y, x and z.
inline Piece Post(Vector3 at, float across, float height, Color color) {
  return Solid(Primitive::Cylinder, at, {across, height, across}, color).Sides(12);
}
inline Piece Wheel(Vector3 at, float across, float width, Color color) {
  return Post(at, across, width, color).Turn(0, 0, 90);
}
inline Piece Tube(Vector3 at, float across, float length, Color color) {
  return Post(at, across, length, color).Turn(90, 0, 0);
}

inline void Append(Model& model, const Model& more) {
  model.insert(model.end(), more.begin(), more.end());
}
constexpr Color Rgb(uint32_t rgb) { return Color::Rgb(rgb); }
constexpr Color Darker(Color color, float share) { return Lerp(color, Rgb(0x0C0E14), share); }
constexpr Color Lighter(Color color, float share) { return Lerp(color, Color::White(), share); }

Json Triple(Vector3 vector);
// Writes the mesh, and answers with the component that draws it.
Json AddMesh(Output& output, const std::string& path, const Model& model);
// An object of a template or a scene; what is zero or empty is left out.
Json Node(std::string name, Vector3 position, Json::Array components = {},
          Json::Array children = {});

}  // namespace ContentGenerator
