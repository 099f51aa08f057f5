#pragma once

#include "engine/canvas/canvas.h"
#include "engine/canvas/painter.h"
#include "engine/world/world.h"

namespace engine {

// Lays out the canvases at the end of each frame, and paints them when the draw list is read:
// without a display no glyph or sprite is ever rasterised. A service.
class CanvasSystem : public Tracked {
 public:
  CanvasSystem();

  void Add(Canvas& canvas) { _canvases.push_back(&canvas); }
  void Remove(Canvas& canvas) { std::erase(_canvases, &canvas); }
  // The running canvases that stand in no other, the oldest first.
  std::vector<Canvas*> Roots() const;

  void LayOut();

 private:
  void Paint();
  void CollectRoots(std::vector<Canvas*>& roots) const;

  World& _world = World::Current();
  std::vector<Canvas*> _canvases;
  std::vector<Canvas*> _spareRoots;  // Only its memory is kept, so that a frame allocates none.
  Painter _painter;
};

}  // namespace engine
