#pragma once

#include <optional>

#include "engine/graphics/texture.h"
#include "engine/math/bounds.h"
#include "engine/math/rect.h"
#include "engine/storage/asset.h"

namespace engine {

// Draws the world while it is active and enabled. Points come in three spaces: the world; the
// viewport, 0 to 1; and the screen, in pixels. The last two start at the lower left, and their z is
// the distance in front of the camera.
class Camera : public Component {
 public:
  // What lies behind everything. `Keep` draws over the cameras before.
  enum class Clear { Sky, Color, Keep };

  bool orthographic = false;
  float fieldOfView = 60;      // Vertical.
  float orthographicSize = 5;  // Half the height.
  float nearClip = 0.3f, farClip = 1000;
  Rect viewport{0, 0, 1, 1};  // Its share of the screen or the target.
  float depth = 0;            // Lower ones draw first.
  int cullingMask = -1;       // A bit for each layer that it sees.
  Clear clear = Clear::Sky;
  Color backgroundColor = Color::Black();
  // A render target to draw into, in place of the screen.
  Asset<Texture> targetTexture;

  // The first running camera whose object has the tag "MainCamera"; null without one.
  static Camera* Main();

  Rect PixelArea() const;
  float Aspect() const;

  // From the world to view space, which looks along -z. It follows the object until one is set.
  Matrix4 ViewMatrix() const;
  void SetViewMatrix(const Matrix4& view) { _view = view; }
  void ResetViewMatrix() { _view.reset(); }
  // S(1, 1, -1) x world-to-local: what a shifted view is built upon.
  Matrix4 OrdinaryViewMatrix() const;
  Matrix4 ProjectionMatrix() const;

  Vector3 WorldToViewportPoint(Vector3 world) const;
  Vector3 ViewportToWorldPoint(Vector3 point) const;
  Vector3 ViewportToScreenPoint(Vector3 point) const;
  Vector3 ScreenToViewportPoint(Vector3 point) const;
  Vector3 WorldToScreenPoint(Vector3 world) const {
    return ViewportToScreenPoint(WorldToViewportPoint(world));
  }
  Vector3 ScreenToWorldPoint(Vector3 point) const {
    return ViewportToWorldPoint(ScreenToViewportPoint(point));
  }
  // Both start on the near plane.
  Ray ViewportPointToRay(Vector2 point) const;
  Ray ScreenPointToRay(Vector2 point) const {
    return ViewportPointToRay(ScreenToViewportPoint({point, 0}));
  }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::optional<Matrix4> _view;
  FIELDS(orthographic, fieldOfView, orthographicSize, nearClip, farClip, viewport, depth,
         cullingMask, clear, backgroundColor, targetTexture)
};

}  // namespace engine
