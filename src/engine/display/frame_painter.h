#pragma once

#include "engine/display/effect_painter.h"
#include "engine/display/flat_painter.h"
#include "engine/display/scene_painter.h"

namespace engine {

// Draws a whole frame: the cameras in their order, each with its effects, and then the draw list.
class FramePainter {
 public:
  // With several samples a pixel, the edges of meshes are smooth.
  explicit FramePainter(int samples) : _samples(samples) {}

  // The surface has the size of the world's screen.
  const gl::Surface& Paint(World& world);

 private:
  void PaintCamera(const Camera& camera, const Stage& stage);

  int _samples;
  GpuCache _cache;
  ScenePainter _scene{_cache};
  EffectPainter _effects;
  FlatPainter _flat{_cache};
  std::optional<gl::Surface> _frame;
  Companions<std::optional<gl::Surface>> _multisampled;
};

}  // namespace engine
