// Small components that the templates of effects carry.
#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/storage/asset.h"

namespace engine {
class ObjectTemplate;
}

// Destroys its object a fixed time after it was switched on.
class AutoDestroySelf final : public Component {
  void OnEnabled() override;

  float _delay = 0;
  FIELDS(_delay)
};

// Detaches its object from the parent, and then follows the parent, pitched by a quarter turn.
class FollowDetachedParent final : public Component {
  void OnStart() override;
  void OnFrame() override;

  Ref<SceneObject> parent;
};

// Keeps the local position of another object, as a rule on the canvas.
class FollowTargetPosition final : public Component {
  void OnFrame() override;

  Link<SceneObject> _target;
  FIELDS(_target)
};

// Grows, fades and turns the mesh on its object, from the moment it is switched on.
class EffectPulse final : public Component {
  void OnCreated() override { _fullScale = Object().LocalScale(); }
  void OnEnabled() override { Show(0); }
  void OnLateFrame() override { Show(_time + Time::DeltaTime()); }
  void Show(float time);

  // Both run over the duration, from 0 to 1.
  Curve _scale{{0, 1}}, _brightness{{0, 1}};
  float _duration = 1, _spin = 0;  // The spin in degrees a second, about y.
  bool _loop = false;
  Vector3 _fullScale{1};
  float _time = 0;
  FIELDS(_scale, _brightness, _duration, _spin, _loop)
};

// Shrinks as the main camera comes near, or it would fill the picture. Distances are on the ground.
class ShrinksNearCamera final : public Component {
  void OnCreated() override { _fullScale = Object().LocalScale(); }
  void OnLateFrame() override;

  float _goneAt = 2, _wholeAt = 5;
  Vector3 _fullScale{1};
  FIELDS(_goneAt, _wholeAt)
};

// Shows an effect from another file. The effect is a child of this object or, if `_leftBehind` is
// set, stays in the world at the place where the object stands.
class EffectPlace final : public Component {
  void OnCreated() override;
  void OnEnabled() override;

  Asset<ObjectTemplate> _effect;
  bool _leftBehind = false;
  FIELDS(_effect, _leftBehind)
};
