#pragma once

#include "engine/display/gpu_cache.h"
#include "engine/display/shaders.h"
#include "engine/graphics/draw_list.h"

namespace engine {

// Draws the draw list. A layer is uploaded only when it has changed.
class FlatPainter {
 public:
  explicit FlatPainter(GpuCache& cache) : _cache(cache) {}

  void Paint(const DrawList& list, const gl::Surface& surface);

 private:
  struct LayerCopy {
    gl::Triangles triangles;
    std::optional<uint32_t> revision;
  };

  const gl::Triangles& TrianglesOf(const DrawLayer& layer);
  void Prepare(const DrawBatch& batch, Vector2 screenSize);

  GpuCache& _cache;
  Companions<LayerCopy> _layers;
  gl::Program _plain{shaders::kFlat}, _textured{shaders::kFlat, "#define TEXTURED\n"};
};

}  // namespace engine
