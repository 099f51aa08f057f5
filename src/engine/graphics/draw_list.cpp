/*
 * Builds batches from indexed quads and hands out the layers to draw, dropping those whose owners
 * have let go.
 */
#include "engine/graphics/draw_list.h"

namespace engine {

void DrawBatch::AddQuad(const Vertex2D& a, const Vertex2D& b, const Vertex2D& c,
                        const Vertex2D& d) {
  // Taken before the insertion: with 4 vertices present, the triangles are 4, 5, 6 and 6, 7, 4.
  const uint32_t first = vertices.size();
  vertices.insert(vertices.end(), {a, b, c, d});
  indices.insert(indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void DrawBatch::AddRect(const Rect& area, Color32 color, const Rect& uv) {
  const auto corner = [&](Vector2 at) {
    return Vertex2D{area.Min() + at * area.Size(), uv.Min() + at * uv.Size(), color};
  };
  AddQuad(corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0}));
}

std::shared_ptr<DrawLayer> DrawList::AddLayer(int order) {
  std::erase_if(_layers, [](const Ref<DrawLayer>& layer) { return !layer; });
  auto layer = std::make_shared<DrawLayer>();
  layer->order = order;
  _layers.push_back(layer.get());
  return layer;
}

std::vector<DrawLayer*> DrawList::VisibleLayers() const {
  // Comes before the loop, so that layers added or changed by the handlers count in this very
  // call.
  Wanted.Raise();
  std::vector<DrawLayer*> visible;
  for (const Ref<DrawLayer>& layer : _layers) {
    if (layer && layer->visible) visible.push_back(layer.Get());
  }
  // Stability keeps equal orders in the sequence they were added.
  std::ranges::stable_sort(visible, {}, &DrawLayer::order);
  return visible;
}

}  // namespace engine
