// What is there to be seen, and what a camera sees of it. None of this needs a display.
#pragma once

#include "engine/graphics/camera.h"
#include "engine/graphics/lighting.h"
#include "engine/graphics/renderer.h"

namespace engine {

struct DrawItem {
  std::shared_ptr<Mesh> mesh;
  std::shared_ptr<Material> material;
  Matrix4 placement;
  float distance;
};

// Each list is in the order of drawing.
struct CameraView {
  Atmosphere atmosphere;
  std::vector<DrawItem> opaque, shadowCasters, transparent;
};

// A service. Components are listed here while they run, in the order of their enabling.
struct Stage {
  std::vector<Camera*> cameras;
  std::vector<Renderer*> renderers;
  std::vector<Lighting*> lightings;
  const std::shared_ptr<Material> plainMaterial = std::make_shared<Material>();

  static Stage& Of(const Component& component) {
    return component.Object().GetWorld().Service<Stage>();
  }

  // Those with a target come first, since the others may show it.
  std::vector<Camera*> CamerasInOrder() const;
  Atmosphere AtmosphereFor(const Camera& camera) const;
  CameraView ViewOf(const Camera& camera) const;
};

// Lays what stands above the ground flat upon it, along the sun's rays.
Matrix4 ShadowProjection(const Atmosphere& atmosphere);

}  // namespace engine
