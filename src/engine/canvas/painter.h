#pragma once

#include <map>
#include <span>

#include "engine/canvas/canvas_element.h"
#include "engine/graphics/draw_list.h"

namespace engine {

// Keeps the draw list in step with the canvases. It mirrors their trees, and each node holds its
// graphic's vertices in screen pixels. A branch is entered only if its revision or its surroundings
// have changed, and the layers are joined anew only if some branch was.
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

  // A graphic whose vertices are out of date.
  struct Job {
    Graphic* graphic;
    Surroundings around;
    DrawBatch* quads;
    bool isNew;
  };

  // Tells whether anything had to be looked at, and notes the jobs.
  bool Update(Node& node, SceneObject& object, const Surroundings& outer);
  void DrawNewSprites();
  void Collect(const Node& node);
  void Publish(DrawList& drawList);

  std::vector<Node> _roots;
  std::vector<Job> _jobs;
  std::map<int, Layer> _layers;  // By sorting order.
};

}  // namespace engine
