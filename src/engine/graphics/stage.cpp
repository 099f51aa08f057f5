/*
 * Works out what a camera shows, without drawing it. A view begins with its atmosphere; each
 * renderer then passes tests for layer and empty mesh before the frustum decides whether it joins
 * the opaque or transparent list. Shadow casters are tested apart, by where their flattened shadow
 * falls. Sorting comes last, as it needs the distances stored in the items.
 */
#include "engine/graphics/stage.h"

namespace engine {
namespace {

// Shadows lie this far above the ground, and so cover roads and marks on it.
constexpr float kShadowLift = 0.04f;

class Frustum {
 public:
  // Inside, clip space has -w <= x <= w, and likewise for y and z. Row 3 plus or minus another row
  // is thus a plane whose dot product with a world point is negative outside.
  explicit Frustum(const Matrix4& worldToClip) {
    const Matrix4 rows = glm::transpose(worldToClip);
    for (int axis = 0; axis < 3; ++axis) {
      _planes[2 * axis] = rows[3] + rows[axis];
      _planes[2 * axis + 1] = rows[3] - rows[axis];
    }
  }

  // Tests the box's farthest reach along each plane's normal. A box beyond a corner of the frustum
  // may still pass, which costs a draw but loses nothing.
  bool Touches(const Bounds& bounds) const {
    const Vector4 center(bounds.Center(), 1), half(bounds.Size() / 2.f, 0);
    return std::ranges::all_of(_planes, [&](Vector4 plane) {
      return glm::dot(plane, center) + glm::dot(glm::abs(plane), half) >= 0;
    });
  }

 private:
  std::array<Vector4, 6> _planes;
};

bool SeesLayer(const Camera& camera, int layer) {
  return layer >= 0 && layer < 32 && (camera.cullingMask >> layer & 1);
}

}  // namespace

std::vector<Camera*> Stage::CamerasInOrder() const {
  std::vector<Camera*> ordered = cameras;
  std::ranges::stable_sort(ordered, {}, [](const Camera* camera) {
    return std::pair(!camera->targetTexture, camera->depth);
  });
  return ordered;
}

Atmosphere Stage::AtmosphereFor(const Camera& camera) const {
  // After the camera's own enabled lighting comes the one enabled last among those not beside a
  // camera.
  if (const auto* own = camera.GetComponent<Lighting>(); own && own->Enabled()) return own->Air();
  const auto general =
      std::find_if(lightings.rbegin(), lightings.rend(),
                   [](const Lighting* lighting) { return !lighting->GetComponent<Camera>(); });
  return general == lightings.rend() ? Atmosphere() : (*general)->Air();
}

CameraView Stage::ViewOf(const Camera& camera) const {
  CameraView view{AtmosphereFor(camera)};
  const Frustum frustum(camera.ProjectionMatrix() * camera.ViewMatrix());
  const Vector3 eye = camera.Object().Position();
  const Matrix4 flatten = ShadowProjection(view.atmosphere);
  // The flattened box is tested, not the caster's: something out of view can still throw its
  // shadow into it.
  const auto shadowShows = [&](const Bounds& bounds) {
    return view.atmosphere.shadowStrength > 0 &&
           bounds.max.y > view.atmosphere.groundHeight + kShadowLift &&
           frustum.Touches(bounds.Transformed(flatten));
  };

  for (Renderer* renderer : renderers) {
    if (!SeesLayer(camera, renderer->Object().layer)) continue;
    auto [mesh, placement] = renderer->GeometryFor(camera);
    if (!mesh || mesh->Indices().empty()) continue;
    const Bounds bounds = mesh->LocalBounds().Transformed(placement);
    const DrawItem item{std::move(mesh), renderer->SharedMaterial(), placement,
                        glm::distance(eye, bounds.Center())};
    if (frustum.Touches(bounds)) {
      (item.material->RenderQueue() < Material::kTransparentQueue ? view.opaque : view.transparent)
          .push_back(item);
    }
    if (renderer->castShadows && !item.material->IsBlended() && shadowShows(bounds))
      view.shadowCasters.push_back(item);
  }

  // Near things first spare the pixels behind them; what shines through needs the opposite. Going
  // by their far ends leaves the ground, which lies all around the eye, to the last.
  std::ranges::stable_sort(view.opaque, {}, [](const DrawItem& item) {
    return std::pair(item.material->RenderQueue(),
                     item.distance + glm::length(item.mesh->LocalBounds().Size()) / 2);
  });
  std::ranges::stable_sort(view.transparent, {}, [](const DrawItem& item) {
    return std::pair(item.material->RenderQueue(), -item.distance);
  });
  return view;
}

Matrix4 ShadowProjection(const Atmosphere& atmosphere) {
  constexpr float kLowestSun = 0.2f;
  const Vector3 sun = atmosphere.SunDirection();
  // A sun at y = -0.8 and x = 0.6 gives a slant of 0.75, so a point 2 above the ground shifts by
  // 1.5. The lower limit avoids a division by zero and endless shadows when the sun is at or below
  // the horizon.
  const Vector2 slant = Vector2(sun.x, sun.z) / std::max(-sun.y, kLowestSun);
  const float ground = atmosphere.groundHeight;
  Matrix4 flatten(1);
  flatten[1] = {slant.x, 0, slant.y, 0};
  flatten[3] = {-slant.x * ground, ground + kShadowLift, -slant.y * ground, 1};
  return flatten;
}

}  // namespace engine
