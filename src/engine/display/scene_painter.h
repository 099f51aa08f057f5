#pragma once

#include "engine/display/gpu_cache.h"
#include "engine/display/shaders.h"
#include "engine/graphics/stage.h"

namespace engine {

// Draws what a camera sees onto the bound surface:
//   1. the opaque things, marking their pixels in the stencil
//   2. the sky, where nothing is
//   3. shadows: the casters flattened onto the ground, each marked pixel darkened at most once
//   4. the transparent things
class ScenePainter {
 public:
  explicit ScenePainter(GpuCache& cache) : _cache(cache) {}

  void Paint(const Camera& camera, const CameraView& view);

 private:
  // What stays the same for one camera.
  struct Shot {
    const Atmosphere& air;
    Matrix4 worldToClip;
    Vector3 eye;
    Vector4 fogPlane;  // Its product with a point is how much the fog hides it.
    const gl::Program* inUse = nullptr;
  };

  void PaintItem(Shot& shot, const DrawItem& item);
  void PaintShadows(Shot& shot, const std::vector<DrawItem>& casters);
  void PaintSky(Shot& shot);
  void DrawMesh(gl::Program& program, const DrawItem& item);
  static gl::Program& Use(gl::Program& program, Shot& shot);

  GpuCache& _cache;
  gl::Program _unlit{shaders::kSurface}, _unlitTextured{shaders::kSurface, "#define TEXTURED\n"};
  gl::Program _lit{shaders::kSurface, "#define LIT\n"},
      _litTextured{shaders::kSurface, "#define LIT\n#define TEXTURED\n"};
  gl::Program _shadow{shaders::kShadow}, _sky{shaders::kSky};
};

}  // namespace engine
