// The moving parts of a drawn tank. They depend only on the model's own movement, and not on the
// simulation.
#pragma once

#include "battle/layers.h"
#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/world/component.h"

class TankBody;

// Keeps itself, and the parts that it carries, at their height above the ground.
class TankVisualSuspension final : public Component {
  void OnCreated() override;
  void OnFrame() override;

  float _groundDistance = 0.3f, _maxCompression = 0.3f;
  int _hitMask = Layers::Mask(Layers::Default);
  std::vector<Ref<SceneObject>> _children;
  std::vector<float> _childrenPosDiff;
  Vector3 _originalLocalPos{0};
  FIELDS(_groundDistance, _maxCompression, _hitMask, _children)
};

class TankVisualWheel final : public Component {
  void OnEnabled() override { _lastPosition = Object().Position(); }
  void OnFrame() override;

  float _wheelRadius = 0.3f;
  Vector3 _lastPosition{0};
  FIELDS(_wheelRadius)
};

// Scrolls the picture of the tank's track material.
class TankVisualTrack final : public Component {
  void OnStart() override;
  void OnEnabled() override { _lastPosition = Object().Position(); }
  void OnFrame() override;

  float _trackUVRatio = 1;
  std::string _mainTexPropertyName = "_MainMap";
  Ref<TankBody> _body;
  Vector3 _lastPosition{0};
  Vector2 _offset{0};
  FIELDS(_trackUVRatio, _mainTexPropertyName)
};

// Slides a barrel back while its tank recoils.
class TankVisualBarrel final : public Component {
  void OnStart() override;
  void OnFrame() override;

  Curve _slide;  // Over the seconds since the shot.
  Ref<TankBody> _body;
  Vector3 _rest{0};
  FIELDS(_slide)
};

// Turns and slides with its tank, but never pitches or rises.
class TankFakeShadow final : public Component {
  void OnStart() override;
  void OnFrame() override;

  Vector3 _startEulerAngles{0}, _startPosition{0};
};
