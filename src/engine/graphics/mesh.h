#pragma once

#include <span>
#include <vector>

#include "engine/graphics/color32.h"
#include "engine/math/bounds.h"
#include "engine/storage/resources.h"

namespace engine {

struct Vertex {
  Vector3 position{0}, normal = kUp;
  Vector2 uv{0};
  Color32 color;
};

// Triangles, whose corners run clockwise when seen from the front. It may change in every frame.
// Its stored form is a list of simple shapes: see shapes.h.
class Mesh : public Resource, public Tracked {
 public:
  static constexpr std::array kExtensions{".json"};
  static Expected<std::shared_ptr<Mesh>> Decode(std::string_view bytes, std::string_view file);

  std::span<const Vertex> Vertices() const { return _vertices; }
  std::span<const uint32_t> Indices() const { return _indices; }
  const Bounds& LocalBounds() const { return _bounds; }
  // Grows with every change.
  uint32_t Revision() const { return _revision; }

  // Three indices a triangle; one that names no vertex raises a range error.
  void Set(std::span<const Vertex> vertices, std::span<const uint32_t> indices);
  void Clear();
  void Discard() override { Clear(); }
  // A flat convex face.
  void AddPolygon(std::span<const Vertex> corners);
  void Append(const Mesh& other, const Matrix4& placement, Color tint = {});

 private:
  std::vector<Vertex> _vertices;
  std::vector<uint32_t> _indices;
  Bounds _bounds;
  uint32_t _revision = 0;
};

// Whether a placement turns triangles inside out.
bool IsMirrored(const Matrix4& placement);
// What a placement does to the direction of normals.
glm::mat3 NormalMatrix(const Matrix4& placement);

}  // namespace engine
