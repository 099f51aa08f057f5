// Every solid is a stack of level rings, from the bottom up, with a skin around them and two lids.
#include "engine/graphics/shapes.h"

#include "engine/fields/own_file.h"

namespace engine {
namespace {

// Round solids with more sides than this are shaded smoothly; the others show flat faces.
constexpr int kMostFacetedSides = 8;
// Limits how much a single shape can add, whatever count it asks for.
constexpr int kMostCopies = 1000;

// Clockwise when seen from above.
using Ring = std::vector<Vector3>;

Ring Rectangle(Vector2 half, float y, float cut = 0) {
  const float x = half.x, z = half.y;
  // A cut replaces each corner by two points: with halves of 2 and a cut of 0.5, the first edge
  // runs from x -1.5 to 1.5. Both forms keep the same direction round.
  if (cut == 0) return {{-x, y, z}, {x, y, z}, {x, y, -z}, {-x, y, -z}};
  return {{cut - x, y, z},  {x - cut, y, z},  {x, y, z - cut},  {x, y, cut - z},
          {x - cut, y, -z}, {cut - x, y, -z}, {-x, y, cut - z}, {-x, y, z - cut}};
}

Ring Ellipse(Vector2 half, float y, int sides) {
  Ring ring;
  for (int i = 0; i < sides; ++i) {
    const float angle = 2 * kPi * i / sides;
    // Starts at +z and turns towards +x, the same way round as Rectangle.
    ring.emplace_back(half.x * std::sin(angle), y, half.y * std::cos(angle));
  }
  return ring;
}

std::vector<Ring> Globe(Vector2 half, float top, int sides) {
  // Sixteen sides give 8 bands and so 9 rings, the first and last of which are the poles.
  const int bands = std::max(2, sides / 2);
  std::vector<Ring> rings;
  for (int i = 0; i <= bands; ++i) {
    const float angle = kPi * i / bands;
    // In floats the sine of pi is not quite 0, so the upper pole is set to 0 by hand; its points
    // then coincide and AddLid finds no area there.
    rings.push_back(
        Ellipse(half * (i == bands ? 0 : std::sin(angle)), -top * std::cos(angle), sides));
  }
  return rings;
}

std::vector<Ring> RingsOf(const Shape& shape) {
  // Absolute sizes keep a negative one from turning the solid inside out.
  const Vector2 half = glm::abs(Vector2(shape.size.x, shape.size.z)) / 2.f;
  const float top = std::abs(shape.size.y) / 2;
  // Staying below half keeps the rings in order and the cut corners of a box apart. A box of 2 by
  // 1 by 2 allows 0.49: its middle rings lie at -0.01 and 0.01, and the shortened edges of its
  // lids keep a length of 0.04.
  const float bevel = Clamp(shape.bevel, 0, 0.49f * std::min({half.x, half.y, 2 * top}));
  const int sides = Clamp(shape.sides, 3, 64);
  const auto stack = [&](auto ring) -> std::vector<Ring> {
    if (bevel == 0) return {ring(half, -top), ring(half, top)};
    return {ring(half - bevel, -top), ring(half, bevel - top), ring(half, top - bevel),
            ring(half - bevel, top)};
  };
  switch (shape.shape) {
    case Primitive::Box:
      return stack([&](Vector2 size, float y) { return Rectangle(size, y, bevel); });
    case Primitive::Cylinder:
      return stack([&](Vector2 size, float y) { return Ellipse(size, y, sides); });
    case Primitive::Sphere:
      return Globe(half, top, sides);
    case Primitive::Cone:
      // The tip is a full ring of equal points, because Skin pairs the points of neighbouring
      // rings by number.
      return {Ellipse(half, -top, sides), Ellipse(Vector2(0), top, sides)};
    case Primitive::Wedge: {
      const Vector3 left(-half.x, top, -half.y), right(half.x, top, -half.y);
      // The upper ring is the rear edge with each end named twice, which matches the four corners
      // below.
      return {Rectangle(half, -top), {left, right, right, left}};
    }
    case Primitive::Plane:
      break;
  }
  // A single ring has no bands, so a plane consists of one lid that faces up.
  return {Rectangle(half, 0)};
}

void Deform(std::vector<Ring>& rings, const Shape& shape) {
  // Rings are level, so the first point gives the height of them all.
  const float bottom = rings.front()[0].y, top = rings.back()[0].y;
  for (Ring& ring : rings) {
    const float height = InverseLerp(bottom, top, ring[0].y);
    // Halfway up, a taper of 0.5 scales by 0.75 and a lean of 1 shifts by 0.5. The shift comes
    // after the scale and is not shrunk by it.
    const Vector2 scale = Lerp(Vector2(1), shape.taper, height), shift = shape.lean * height;
    for (Vector3& point : ring)
      point = {point.x * scale.x + shift.x, point.y, point.z * scale.y + shift.y};
  }
}

// Zero for a face without an area.
Vector3 FaceNormal(std::span<const Vector3> corners) {
  // Summing over the fan still gives a normal when some corners coincide, as at the tip of a cone.
  Vector3 sum(0);
  for (size_t i = 2; i < corners.size(); ++i)
    sum += glm::cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
  return SquaredLength(sum) < 1e-16f ? Vector3(0) : glm::normalize(sum);
}

void AddLid(Mesh& mesh, const Ring& ring) {
  const Vector3 normal = FaceNormal(ring);
  // Tips and the edge of a wedge end here, as they need no lid.
  if (normal == Vector3(0)) return;
  Bounds bounds;
  for (Vector3 point : ring) bounds.Encapsulate(point);
  std::vector<Vertex> corners;
  for (Vector3 point : ring) {
    corners.push_back({point,
                       normal,
                       {InverseLerp(bounds.min.x, bounds.max.x, point.x),
                        InverseLerp(bounds.min.z, bounds.max.z, point.z)}});
  }
  mesh.AddPolygon(corners);
}

// The faces between the rings. Band 0 is the lowest; sides count round and round.
struct Skin {
  const std::vector<Ring>& rings;
  // All rings must have as many points as the first.
  int bands = rings.size() - 1, sides = rings[0].size();

  // Wraps at both ends: side -1 is the last one and side `sides` the first.
  Vector3 Point(int ring, int side) const { return rings[ring][(side + sides) % sides]; }
  std::array<Vector3, 4> Face(int band, int side) const {
    return {Point(band, side), Point(band, side + 1), Point(band + 1, side + 1),
            Point(band + 1, side)};
  }
  // Along the upright edge at which a side begins.
  Vector3 EdgeNormal(int band, int side) const {
    // Beyond the poles there is no face to ask. An upright vector as long as two face normals
    // takes its place and pulls the normals at a pole towards the axis.
    if (band < 0 || band == bands) return {0, band < 0 ? -2 : 2, 0};
    return FaceNormal(Face(band, side - 1)) + FaceNormal(Face(band, side));
  }
};

void AddFacets(Mesh& mesh, const Skin& skin) {
  for (int band = 0; band < skin.bands; ++band) {
    for (int side = 0; side < skin.sides; ++side) {
      const auto face = skin.Face(band, side);
      const Vector3 normal = FaceNormal(face);
      if (normal == Vector3(0)) continue;
      // Every face has its own four vertices, so neighbours share no normal and the edges stay
      // sharp.
      mesh.AddPolygon(std::array<Vertex, 4>{{{face[0], normal, {1, 0}},
                                             {face[1], normal, {0, 0}},
                                             {face[2], normal, {0, 1}},
                                             {face[3], normal, {1, 1}}}});
    }
  }
}

// Smooth all round; a globe also from band to band.
void AddSmoothSkin(Mesh& mesh, const Skin& skin, bool globe) {
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  for (int band = 0; band < skin.bands; ++band) {
    // One column more than there are sides: the last repeats the first points with u at 0 instead
    // of 1. Without it the whole picture would be squeezed backwards into the last side.
    for (int side = 0; side <= skin.sides; ++side) {
      const uint32_t low = vertices.size();
      // Each column adds a low and a high vertex, so low + 2 and low + 3 belong to the next one.
      // They do not exist yet, but Set checks the indices only at the end.
      if (side < skin.sides)
        indices.insert(indices.end(), {low, low + 2, low + 3, low, low + 3, low + 1});
      for (int ring : {band, band + 1}) {
        // A globe averages the four faces that meet at a point. Other solids use only their own
        // band, which keeps the rims of a bevel visible.
        const Vector3 normal = globe ? skin.EdgeNormal(ring - 1, side) + skin.EdgeNormal(ring, side)
                                     : skin.EdgeNormal(band, side);
        vertices.push_back({skin.Point(ring, side), Normalized(normal),
                            Vector2(skin.sides - side, ring) / Vector2(skin.sides, skin.bands)});
      }
    }
  }
  mesh.Set(vertices, indices);
}

Mesh SolidOf(const Shape& shape) {
  std::vector<Ring> rings = RingsOf(shape);
  Deform(rings, shape);
  const bool round = shape.shape == Primitive::Cylinder || shape.shape == Primitive::Sphere ||
                     shape.shape == Primitive::Cone;
  Mesh solid;
  if (round && shape.sides > kMostFacetedSides)
    AddSmoothSkin(solid, {rings}, shape.shape == Primitive::Sphere);
  else
    AddFacets(solid, {rings});
  // The lids must follow the skin, since AddSmoothSkin replaces all that the mesh holds.
  AddLid(solid, rings.back());
  // Reversing the ring turns the lower lid's front downwards. A plane's only ring already has its
  // lid.
  if (rings.size() > 1) AddLid(solid, Ring(rings[0].rbegin(), rings[0].rend()));
  return solid;
}

struct StoredMesh {
  std::vector<Shape> shapes;
  FIELDS(shapes)
};

}  // namespace

void AddShape(Mesh& mesh, const Shape& shape) {
  // Built once at the origin and appended for each copy, which differ only in placement.
  const Mesh solid = SolidOf(shape);
  // Flips x about the middle of the whole mesh, not of the shape.
  const Matrix4 mirror = Placement(Vector3(0), {}, {-1, 1, 1});
  // A count of 0 or less adds nothing.
  for (int copy = 0; copy < std::min(shape.count, kMostCopies); ++copy) {
    const Matrix4 placement = Placement(shape.position + shape.step * static_cast<float>(copy),
                                        Euler(shape.rotation), Vector3(1));
    mesh.Append(solid, placement, shape.color);
    // The mirror applies after the placement, so a copy at x 3 gets its twin at x -3; Append puts
    // the twin's triangles the right way round.
    if (shape.mirror) mesh.Append(solid, mirror * placement, shape.color);
  }
}

std::shared_ptr<Mesh> BuildMesh(const std::vector<Shape>& shapes) {
  auto mesh = std::make_shared<Mesh>();
  for (const Shape& shape : shapes) AddShape(*mesh, shape);
  return mesh;
}

Expected<std::shared_ptr<Mesh>> Mesh::Decode(std::string_view bytes, std::string_view file) {
  const auto stored = DecodeOwnFile<StoredMesh>(bytes, file);
  // A file that cannot be decoded passes on its error before any mesh is built.
  if (!stored) return std::unexpected(stored.error());
  return BuildMesh(stored->shapes);
}

}  // namespace engine
