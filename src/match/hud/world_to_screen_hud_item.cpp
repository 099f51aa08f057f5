/*
 * Keeps a HUD marker over an object in the world. Each late frame checks the target, the distance
 * and the line of sight, then turns the target's place into screen coordinates and sets the
 * marker's position and scale. The picture and the special part are switched apart, so an item
 * that is always visible can still be placed when a wall or a cloak hides its picture. `SetTarget`
 * has to come first.
 */
#include "match/hud/world_to_screen_hud_item.h"

#include "battle/tank/tank_controller.h"
#include "engine/canvas/rect_transform.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(WorldToScreenHudItem);

namespace {

constexpr float kShowDelay = 2;

// Converts a share of the way that is meant for a sixtieth of a second to the length of this frame.
float Glide(float share) { return 1 - std::pow(1 - share, Time::DeltaTime() * 60); }

}  // namespace

void WorldToScreenHudItem::SetTarget(SceneObject& target, bool delay) {
  _target = &target;
  _targetTank = target.GetComponent<TankController>();
  _prevPos = Vector2(target.Position());
  if (!delay) return Show();
  Invoke("ShowDelay", kShowDelay, [this] {
    // A `Hide` during the delay sets this flag, and the marker stays away.
    if (!_cancelShowDelay) Show();
  });
}

void WorldToScreenHudItem::Hide() {
  _visible = false;
  _cancelShowDelay = true;
  _visual->SetActive(false);
}

bool WorldToScreenHudItem::InCametaView(const SceneObject& target) const {
  const Camera* camera = Camera::Main();
  if (!camera) return false;
  const Vector3 point = camera->WorldToViewportPoint(target.Position());
  return point.x > 0 && point.x < 1 && point.y > 0 && point.y < 1 && point.z > camera->nearClip &&
         point.z < camera->farClip;
}

void WorldToScreenHudItem::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!_target || !_visible || !camera) return RefreshSpecialVisible(false);
  // Without an observer the last distance stands.
  if (_observer) _distance = glm::distance(_target->Position(), _observer->Position());
  if (!CanShow(_distance)) {
    _visual->SetActive(false);
    return RefreshSpecialVisible(false);
  }

  const Vector3 point = camera->WorldToScreenPoint(_target->Position() + _offset);
  // At 60 frames a second this covers 0.2 of the way that is left, and at 30 frames 1 - 0.8 * 0.8
  // = 0.36, so the speed looks alike.
  _prevPos = _interpolate ? glm::mix(_prevPos, Vector2(point), Glide(0.2f)) : Vector2(point);
  // A depth of 0 or less is not in front of the camera.
  const bool visible = point.z > 0 && !IsBehindWall() && !IsCloaked();
  _visual->SetActive(visible);
  if (!visible && !AlwaysVisible()) return;

  const bool marked = visible || InCametaView(*_target);
  if (marked) Place(_prevPos, point.z);
  RefreshSpecialVisible(marked);
}

bool WorldToScreenHudItem::IsBehindWall() const {
  if (VisibleThroughWalls || !_observer) return false;
  const Vector3 way = _target->Position() - _observer->Position();
  // Start and end are both raised by `kUp`, so the ray runs parallel to the line between the two
  // positions.
  return Service<Physics>()
      .Raycast(_observer->Position() + kUp, Normalized(way), glm::length(way), IconIgnoreMask)
      .has_value();
}

bool WorldToScreenHudItem::IsCloaked() const {
  return _targetTank && _targetTank->InCloak &&
         _targetTank->TankVisual().VisualMode() == TankVisualMode::Cloak;
}

void WorldToScreenHudItem::Place(Vector2 screen, float depth) {
  Object().SetPosition({screen + _shift, 0});
  // At `_minDistance` or nearer this is 1, which gives `_maxScale`.
  const float nearness =
      1 - (Clamp(depth, _minDistance, _maxDistance) - _minDistance) / _maxDistance;
  const float scale = Lerp(_minScale, _maxScale, nearness);
  Object().SetLocalScale(
      Vector3(_interpolate ? Lerp(Object().LocalScale().x, scale, Glide(0.05f)) : scale));
}
