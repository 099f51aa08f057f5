#pragma once

#include "engine/display/gpu_cache.h"
#include "engine/display/shaders.h"
#include "engine/graphics/shader_globals.h"
#include "engine/graphics/stage.h"

namespace engine {

// Draws what a camera sees onto the bound surface:
//   1. the opaque things, marking their pixels in the stencil
//   2. the sky, where nothing is
//   3. shadows: the casters flattened onto the ground, each marked pixel darkened at most once
//   4. the transparent things
class ScenePainter {
 public:
  explicit ScenePainter(GpuCache& cache) : _cache(cache) { _white.Fill(Color32()); }

  void Paint(const Camera& camera, const CameraView& view);

 private:
  // The pictures of the `ShaderGlobals`. One that is not set is white.
  struct BakedLight {
    std::shared_ptr<Texture> shadowMap, planarMap;
    Matrix4 shadowView, planarView;
    Color planarTint;
  };
  // What stays the same for one camera.
  struct Shot {
    const Atmosphere& air;
    Matrix4 worldToClip;
    Vector3 eye;
    Vector4 fogPlane;  // Its product with a point is how much the fog hides it.
    float aspect;
    std::optional<BakedLight> baked;  // None keeps all that it needs out of the shaders.
    int maximumLod;
    const gl::Program* inUse = nullptr;
  };

  static std::optional<BakedLight> BakedLightOf(const ShaderGlobals& globals);
  void BindBakedLight(const BakedLight& baked);
  // Only what one of the pictures touches pays for them.
  static bool IsBaked(const Shot& shot, const DrawItem& item);
  void PaintItem(Shot& shot, const DrawItem& item);
  void PaintOpaque(Shot& shot, std::span<const DrawItem> items);
  void PaintShadows(Shot& shot, const std::vector<DrawItem>& casters);
  void PaintSky(Shot& shot);
  void DrawMesh(gl::Program& program, const DrawItem& item);
  static void SetLitValues(gl::Program& program, const DrawItem& item);
  static gl::Program& Use(gl::Program& program, Shot& shot);

  // The shaders of vehicles and their shields (vehicle_painting.cpp).
  void PaintVehicle(Shot& shot, const DrawItem& item);
  void PaintOutline(Shot& shot, const DrawItem& item);
  void PaintHiddenParts(Shot& shot, const DrawItem& item);
  void PaintBubble(Shot& shot, const DrawItem& item);
  gl::Program& PaintProgramFor(const DrawItem& item, const Shot& shot);
  void BindPicture(gl::Program& program, const Material& material, const char* name,
                   const char* sampler, int unit);

  GpuCache& _cache;
  Texture _white{1, 1};
  std::map<unsigned, gl::Program> _paints;  // By their features.
  gl::Program _silhouette{shaders::kSilhouette}, _bubble{shaders::kBubble};
  gl::Program _unlit{shaders::kSurface}, _unlitTextured{shaders::kSurface, "#define TEXTURED\n"};
  gl::Program _lit{shaders::kSurface, "#define LIT\n"},
      _litTextured{shaders::kSurface, "#define LIT\n#define TEXTURED\n"};
  gl::Program _baked{shaders::kSurface, "#define LIT\n#define BAKED\n"},
      _bakedTextured{shaders::kSurface, "#define LIT\n#define BAKED\n#define TEXTURED\n"};
  gl::Program _shadow{shaders::kShadow}, _sky{shaders::kSky};
};

}  // namespace engine
