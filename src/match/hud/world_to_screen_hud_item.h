#pragma once

#include "battle/fwd.h"
#include "battle/layers.h"
#include "match/hud/hud_panel.h"

namespace engine {
class Camera;
}

// Follows an object of the world on the screen, smaller with depth. It switches only its visual,
// never itself, so that it goes on looking while it is hidden: behind the camera or a wall, too far
// away, or cloaked.
class WorldToScreenHudItem : public HudPanel {
 public:
  static constexpr int IconIgnoreMask =
      ~Layers::Mask(Layers::IgnoreRaycast, Layers::UI, Layers::Tank, Layers::IgnoreTank,
                    Layers::Trigger, Layers::ShortWall);

  // With `delay` the item first appears two seconds later. The delay counts only until it has been
  // hidden once.
  void SetTarget(SceneObject& target, bool delay);
  SceneObject* Target() const { return _target.Get(); }
  // The object from which distance and line of sight are measured.
  void SetObserver(SceneObject* observer) { _observer = observer; }
  void SetOffset(Vector3 offset) { _offset = offset; }
  void Show() { _visible = true; }
  void Hide();

  SceneObject& Visual() const { return *_visual; }
  bool InView() const { return _visual->ActiveInHierarchy(); }
  float Distance() const { return _distance; }
  bool InCametaView(const SceneObject& target) const;
  virtual bool CanShow(float distance) { return distance <= _showDistance; }

  bool VisibleThroughWalls = true;

 protected:
  void OnLateFrame() override;
  // For marks outside the visual, which stay while it is behind a wall.
  virtual bool AlwaysVisible() const { return false; }
  virtual void RefreshSpecialVisible(bool visible) {}

  // Whether the item should be shown. Each frame then decides whether it can be seen.
  bool _visible = false;
  bool _interpolate = false;
  // An offset from the object's place on the screen.
  Vector2 _shift{0};

 private:
  bool IsBehindWall() const;
  bool IsCloaked() const;
  void Place(Vector2 screen, float depth);

  Ref<SceneObject> _visual;
  float _minScale = 0.1f, _maxScale = 1;
  float _minDistance = 10, _maxDistance = 1000, _showDistance = 1000;

  Ref<SceneObject> _target, _observer;
  Ref<TankController> _targetTank;
  Vector3 _offset{0};
  Vector2 _prevPos{0};
  float _distance = 0;
  bool _cancelShowDelay = false;
  FIELDS(_visual, _minScale, _maxScale, _minDistance, _maxDistance, _showDistance, _interpolate)
};
