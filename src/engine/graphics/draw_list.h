// What is drawn flat over all cameras: layers of triangles in screen pixels, from the lower left.
// Layers are retained, so one that does not change costs nothing until it is drawn.
#pragma once

#include <optional>
#include <vector>

#include "engine/graphics/material.h"
#include "engine/math/rect.h"
#include "engine/world/event.h"

namespace engine {

struct Vertex2D {
  Vector2 position{0}, uv{0};
  Color32 color;
};

// Triangles, facing either way, that are blended over what came before.
struct DrawBatch {
  std::vector<Vertex2D> vertices;
  std::vector<uint32_t> indices;       // Three for each triangle.
  std::shared_ptr<Texture> texture;    // Null for plain colour.
  std::shared_ptr<Material> material;  // Null as a rule. "_Color", "UI/Grey" and "Additive" show.
  std::optional<Rect> clip;
  bool grey = false;  // The same as a material with "UI/Grey".

  // The corners in their order around the edge.
  void AddQuad(const Vertex2D& a, const Vertex2D& b, const Vertex2D& c, const Vertex2D& d);
  void AddRect(const Rect& area, Color32 color, const Rect& uv = {0, 0, 1, 1});
};

class DrawLayer : public Tracked {
 public:
  // Higher ones lie on top; among equals, the one made later.
  int order = 0;
  bool visible = true;

  const std::vector<DrawBatch>& Batches() const { return _batches; }
  // Each call counts as a change.
  std::vector<DrawBatch>& Edit() {
    ++_revision;
    return _batches;
  }
  uint32_t Revision() const { return _revision; }

 private:
  std::vector<DrawBatch> _batches;
  uint32_t _revision = 0;
};

// A service.
class DrawList {
 public:
  // Raised by `VisibleLayers`, for those who fill their layers only when somebody looks.
  Event<> Wanted;

  // It is drawn for as long as the caller holds it.
  std::shared_ptr<DrawLayer> AddLayer(int order = 0);
  // From the bottom up.
  std::vector<DrawLayer*> VisibleLayers() const;

 private:
  std::vector<Ref<DrawLayer>> _layers;
};

}  // namespace engine
