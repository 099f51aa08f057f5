#pragma once

#include "engine/display/gpu_cache.h"
#include "engine/display/shaders.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"

namespace engine {

// Applies a camera's effects to the area that it has just drawn. The blurs work on smaller copies.
class EffectPainter {
 public:
  void Paint(const Camera& camera, const gl::Surface& surface, PixelRect area);
  void DropOrphans() { _scratch.DropOrphans(); }

 private:
  struct Scratch {
    std::optional<gl::Surface> half, halfSpare, quarter, quarterSpare, previous;
  };
  struct Picture {
    const gl::Surface& surface;
    PixelRect area;
    Scratch& scratch;
  };

  void Bloom(const Picture& picture, const BloomEffect& effect);
  void Blur(const Picture& picture, const BlurEffect& effect);
  void Smear(const Picture& picture, const RadialBlur& effect);
  void Linger(const Picture& picture, const MotionBlur& effect);
  // Blurs the small copy `quarter`, and returns the surface that holds the result.
  const gl::Surface& Spread(const Picture& picture, float passes, float blurSpread);
  // Mixes a share of `source` into the picture.
  void MixIn(const Picture& picture, const gl::Surface& source, float share);

  Companions<Scratch> _scratch;
  gl::Program _copy{shaders::kCopy}, _blur{shaders::kBlur}, _radialBlur{shaders::kRadialBlur};
  gl::Program _brightParts{shaders::kBrightParts};
};

}  // namespace engine
