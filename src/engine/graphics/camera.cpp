/*
 * Works out a camera's pixel area, matrices and point conversions from its fields and its object's
 * placement, afresh at each call. `HalfExtent` underlies the projection and both conversions
 * between world and viewport, while `PixelArea` underlies the aspect and the screen conversions.
 * Enabling and disabling keep the stage's list of cameras, which `Main` searches in the order of
 * enabling.
 */
#include "engine/graphics/camera.h"

#include <glm/ext/matrix_clip_space.hpp>

#include "engine/graphics/camera_effects.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"
#include "engine/world/component_class.h"

namespace engine {
namespace {

// Half of what the camera sees of a plane at this distance.
Vector2 HalfExtent(const Camera& camera, float distance) {
  // At 60 degrees and distance 10 this is 10 * tan(30°), about 5.77; an orthographic height
  // ignores the distance.
  const float height = camera.orthographic
                           ? camera.orthographicSize
                           : distance * std::tan(camera.fieldOfView * kDegToRad / 2);
  return {height * camera.Aspect(), height};
}

}  // namespace

REGISTER_COMPONENT(Camera);
REGISTER_COMPONENT(BlurEffect);
REGISTER_COMPONENT(BloomEffect);
REGISTER_COMPONENT(RadialBlur);
REGISTER_COMPONENT(MotionBlur);

Camera* Camera::Main() {
  for (Camera* camera : Service<Stage>().cameras) {
    if (camera->Object().tag == "MainCamera") return camera;
  }
  return nullptr;
}

Rect Camera::PixelArea() const {
  const auto target = targetTexture.Get();
  const Vector2 size = target ? target->Size() : Object().GetWorld().Service<Screen>().Size();
  // Corners are rounded, not sizes, so viewports that share an edge meet without a gap.
  const Rect inside = viewport.Intersection({0, 0, 1, 1});
  return Rect::FromCorners(glm::round(inside.Min() * size), glm::round(inside.Max() * size));
}

float Camera::Aspect() const {
  const Rect area = PixelArea();
  // An empty area has no ratio, and 1 avoids dividing by zero.
  return area.IsEmpty() ? 1 : area.width / area.height;
}

Matrix4 Camera::ViewMatrix() const { return _view ? *_view : OrdinaryViewMatrix(); }

Matrix4 Camera::OrdinaryViewMatrix() const {
  // The object faces +z but view space looks along -z, hence the flip: 5 in front becomes z = -5.
  return glm::inverse(Placement(Object().Position(), Object().Rotation(), {1, 1, -1}));
}

Matrix4 Camera::ProjectionMatrix() const {
  const Vector2 half = HalfExtent(*this, nearClip);
  return orthographic ? glm::ortho(-half.x, half.x, -half.y, half.y, nearClip, farClip)
                      : glm::frustum(-half.x, half.x, -half.y, half.y, nearClip, farClip);
}

Vector3 Camera::WorldToViewportPoint(Vector3 world) const {
  const Vector3 seen = ViewMatrix() * Vector4(world, 1);
  const Vector2 half = HalfExtent(*this, -seen.z);
  // With a half height of 5, a seen y of 2.5 gives 0.75. In perspective the extent is 0 at the
  // camera itself, so the middle is returned there.
  return {half.y == 0 ? Vector2(0) : Vector2(seen) / half / 2.f + 0.5f, -seen.z};
}

Vector3 Camera::ViewportToWorldPoint(Vector3 point) const {
  // Undoes `WorldToViewportPoint`, so z must hold the distance; in perspective, z = 0 puts every
  // point at the camera.
  const Vector2 seen = (Vector2(point) * 2.f - 1.f) * HalfExtent(*this, point.z);
  return glm::inverse(ViewMatrix()) * Vector4(seen, -point.z, 1);
}

Vector3 Camera::ViewportToScreenPoint(Vector3 point) const {
  const Rect area = PixelArea();
  return {area.Min() + Vector2(point) * area.Size(), point.z};
}

Vector3 Camera::ScreenToViewportPoint(Vector3 point) const {
  const Rect area = PixelArea();
  return {(Vector2(point) - area.Min()) / glm::max(area.Size(), 1.f), point.z};
}

Ray Camera::ViewportPointToRay(Vector2 point) const {
  const Vector3 origin = ViewportToWorldPoint({point, nearClip});
  // Joining the near and far points suits both projections; orthographic rays come out parallel.
  return {origin, Normalized(ViewportToWorldPoint({point, farClip}) - origin)};
}

void Camera::OnEnabled() { Stage::Of(*this).cameras.push_back(this); }
void Camera::OnDisabled() { std::erase(Stage::Of(*this).cameras, this); }

}  // namespace engine
