/*
 * Draws a model as flat, filled shapes. LayersOf splits it into single copies and sorts them along
 * x, SideView projects their z and y onto the picture, and Outline wraps the projected corners of
 * whatever is not round. Later shapes cover earlier ones, so the order of the layers stands in for
 * a depth test.
 */
#include "content_generator/models/side_view.h"

namespace ContentGenerator {
namespace {

struct Layer {
  Bounds bounds;
  std::vector<Vector3> corners;
  Color color;
  bool round;
};

// One for each copy of each shape, the farthest first.
std::vector<Layer> LayersOf(const Model& model) {
  std::vector<Layer> layers;
  for (Shape shape : model) {
    // Copies in a row along x hide behind one another from the side, so one is enough. This holds
    // for a slanted step too, such as -0.03, -0.03, 0.17.
    const int copies = shape.step.x != 0 ? 1 : shape.count;
    // The loop below moves the copies itself; with the old count, each mesh would hold the whole
    // row again.
    shape.count = 1;
    shape.bevel = 0;
    for (int copy = 0; copy < copies; ++copy, shape.position += shape.step) {
      const std::shared_ptr<Mesh> mesh = BuildMesh({shape});
      // Matches the roll that Wheel() sets. A wheel that is turned otherwise is drawn as a
      // polygon.
      const bool isWheel = shape.shape == Primitive::Cylinder && shape.rotation.z == 90;
      Layer layer{
          mesh->LocalBounds(), {}, shape.color, isWheel || shape.shape == Primitive::Sphere};
      for (const auto& vertex : mesh->Vertices()) layer.corners.push_back(vertex.position);
      layers.push_back(std::move(layer));
    }
  }
  // Rounded to steps of 5 mm, so that 1.501 and 1.502 count as equal and keep the order of the
  // model.
  std::ranges::stable_sort(
      layers, {}, [](const Layer& layer) { return std::lround(layer.bounds.max.x * 200); });
  return layers;
}

// The convex hull. Whole numbers keep it from hanging on the last bit of a float.
std::vector<glm::ivec2> Outline(std::vector<glm::ivec2> points) {
  std::ranges::sort(points, {}, [](glm::ivec2 point) { return std::pair(point.x, point.y); });
  std::vector<glm::ivec2> hull;
  for (int half = 0; half < 2; ++half) {
    // The second pass builds the other half and must not remove points of the first.
    const size_t start = hull.size();
    for (const glm::ivec2& point : points) {
      while (hull.size() >= start + 2) {
        const glm::ivec2 last = hull.back() - hull.end()[-2], next = point - hull.back();
        // Keeps left turns alone. Points on a straight line and duplicates give 0 and go: of
        // (0,0), (2,0), (4,0) the middle one is dropped.
        if (last.x * next.y > last.y * next.x) break;
        hull.pop_back();
      }
      hull.push_back(point);
    }
    // The last point of a half is the first of the next.
    hull.pop_back();
    std::ranges::reverse(points);
  }
  return hull;
}

}  // namespace

Json SideView(const Model& model, Vector2 size) {
  const Bounds whole = BuildMesh(model)->LocalBounds();
  // The tighter side decides, less a margin of 6%. A model 6 long and 2.5 high in 320 by 160 gets
  // 0.94 * min(53.3, 64), about 50 per metre. The height counts from y = 0, not from the lowest
  // point.
  const float scale = 0.94f * std::min(size.x / whole.Size().z, size.y / whole.max.y);
  const auto project = [&](Vector3 point) {
    return glm::ivec2(std::lround(size.x / 2 + (point.z - whole.Center().z) * scale),
                      std::lround(size.y / 2 + (whole.max.y / 2 - point.y) * scale));
  };

  Json shapes;
  for (const Layer& layer : LayersOf(model)) {
    Json shape;
    if (layer.round) {
      const glm::ivec2 centre = project(layer.bounds.Center());
      const Vector3 radius = layer.bounds.Size() * scale / 2.f;
      shape.Set("ellipse",
                Json::Array{centre.x, centre.y, std::ceil(radius.z), std::ceil(radius.y)});
    } else {
      std::vector<glm::ivec2> points;
      std::ranges::transform(layer.corners, std::back_inserter(points), project);
      for (const glm::ivec2& point : Outline(points))
        shape.Member("polygon").Add(Json::Array{point.x, point.y});
      // Seen edge-on, a flat shape shrinks to a line, whose hull has two points at most.
      if (shape["polygon"].Items().size() < 3) continue;
    }
    shape.Set("fill", Lighter(layer.color, 0.15f));
    shape.Set("fillTo", Darker(layer.color, 0.2f));
    shapes.Add(shape);
  }
  return Json::Object{{"size", Json::Array{size.x, size.y}}, {"shapes", shapes}};
}

}  // namespace ContentGenerator
