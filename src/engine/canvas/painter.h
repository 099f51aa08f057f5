#pragma once

#include <map>
#include <span>

#include "engine/canvas/canvas_element.h"
#include "engine/graphics/draw_list.h"

namespace engine {

// Keeps the draw list in step with the canvases. It mirrors their trees, and each node holds its
// graphic's vertices in screen pixels. A branch is entered only if its revision or its surroundings
// have changed, and the layers are joined anew only if some branch was. While other threads draw
// pictures that are new on the screen, the draw list stays as it was, so that nobody sees gaps.
class Painter {
 public:
  void Paint(std::span<Canvas* const> roots, DrawList& drawList);

 private:
  struct Node {
    int objectId = -1;
    uint32_t revision = 0;
    Surroundings outer;

    int order = 0;
    DrawBatch quads;  // Four vertices each, and no indices.
    std::vector<Node> children;
  };
  struct Layer {
    std::shared_ptr<DrawLayer> drawn;
    std::vector<DrawBatch> batches;  // Kept from frame to frame for their memory.
    size_t used = 0;

    void Append(const DrawBatch& quads);
  };

  // A graphic whose picture another thread is drawing.
  struct Awaited {
    Ref<Graphic> graphic;
    std::shared_ptr<const Sprite> sprite;
  };

  // Tells whether anything had to be looked at.
  bool Update(Node& node, SceneObject& object, const Surroundings& outer);
  bool UpdateAll(std::span<Canvas* const> roots);
  void PaintGraphic(Graphic& graphic, const Surroundings& around, DrawBatch& quads);
  void FetchAwaited();
  bool AwaitsPictures() const;
  void Collect(const Node& node);
  void Publish(DrawList& drawList);

  std::vector<Node> _roots;
  std::map<int, Layer> _layers;  // By sorting order.
  std::vector<Awaited> _awaited;
  RealTime _waitingSince;
  bool _changed = false;  // Since the layers were last joined.
};

}  // namespace engine
