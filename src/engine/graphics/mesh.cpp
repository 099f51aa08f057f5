/*
 * Keeps triangles together with the bounds of their corners and a revision that tells users of a
 * change. Set checks its indices and then replaces everything, while AddPolygon and Append add at
 * the end, so their indices are shifted by the number of vertices already there. The two matrix
 * helpers let Append keep front sides and normals right under mirroring and uneven scale.
 */
#include "engine/graphics/mesh.h"

namespace engine {

void Mesh::Set(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
  if (indices.size() % 3 != 0 ||
      std::ranges::any_of(indices, [&](uint32_t i) { return i >= vertices.size(); })) {
    throw RangeError(fmt::format("{} indices make no triangles of {} vertices", indices.size(),
                                 vertices.size()));
  }
  // A span may start at this mesh's own data, which assign must not read from; then the resize
  // below just cuts to its length.
  if (vertices.data() != _vertices.data()) _vertices.assign(vertices.begin(), vertices.end());
  if (indices.data() != _indices.data()) _indices.assign(indices.begin(), indices.end());
  _vertices.resize(vertices.size());
  _indices.resize(indices.size());
  _bounds = {};
  for (const Vertex& vertex : _vertices) _bounds.Encapsulate(vertex.position);
  ++_revision;
}

void Mesh::Clear() { Set({}, {}); }

void Mesh::AddPolygon(std::span<const Vertex> corners) {
  const uint32_t first = _vertices.size();
  for (const Vertex& corner : corners) {
    _vertices.push_back(corner);
    _bounds.Encapsulate(corner.position);
  }
  // A fan around the first corner: four corners give 0 1 2 and 0 2 3.
  for (uint32_t i = 2; i < corners.size(); ++i)
    _indices.insert(_indices.end(), {first, first + i - 1, first + i});
  ++_revision;
}

void Mesh::Append(const Mesh& other, const Matrix4& placement, Color tint) {
  const uint32_t first = _vertices.size();
  const glm::mat3 turnNormals = NormalMatrix(placement);
  for (const Vertex& vertex : other._vertices) {
    _vertices.push_back({placement * Vector4(vertex.position, 1),
                         Normalized(turnNormals * vertex.normal), vertex.uv,
                         vertex.color.ToColor() * tint});
    _bounds.Encapsulate(_vertices.back().position);
  }
  // Mirroring reverses the turn of each triangle, so two corners trade places below.
  const bool mirrored = IsMirrored(placement);
  for (size_t i = 0; i < other._indices.size(); i += 3) {
    const uint32_t* corner = &other._indices[i];
    _indices.insert(_indices.end(), {first + corner[0], first + corner[mirrored ? 2 : 1],
                                     first + corner[mirrored ? 1 : 2]});
  }
  ++_revision;
}

bool IsMirrored(const Matrix4& placement) { return glm::determinant(glm::mat3(placement)) < 0; }

glm::mat3 NormalMatrix(const Matrix4& placement) {
  // Unlike the inverse, the cofactors exist for a placement that flattens an axis.
  const Vector3 x = placement[0], y = placement[1], z = placement[2];
  // A scale of (2, 1, 1) gives the diagonal (1, 2, 2).
  const glm::mat3 cofactors(glm::cross(y, z), glm::cross(z, x), glm::cross(x, y));
  const float size =
      glm::length(cofactors[0]) + glm::length(cofactors[1]) + glm::length(cofactors[2]);
  // Mirroring flips the cofactors' sign, which -size undoes.
  return size == 0 ? glm::mat3(1) : cofactors / (IsMirrored(placement) ? -size : size);
}

}  // namespace engine
