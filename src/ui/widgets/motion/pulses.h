// Motion that goes on in every frame while its component is enabled. Curves run over seconds.
#pragma once

#include "engine/animation/curve.h"
#include "ui/widget.h"

class LerpPositionNoTransform final : public ui::Widget {
  void OnFrame() override;

  Curve _curve;
  Vector3 _startPosition{0}, _endPosition{0};
  float _timer = 0;
  FIELDS(_curve, _startPosition, _endPosition)
};

// Breathes between two sizes, starting halfway. Without a target it scales its own object.
class LoopLerpScale final : public ui::Widget {
  void OnFrame() override;

  float _minScale = 0.5f, _maxScale = 1.5f, _duration = 1, _now = 0;
  Link<SceneObject> _target;
  FIELDS(_minScale, _maxScale, _duration, _target)
};

// Pulses in step with all others of its frequency.
class ScaleTween final : public ui::Widget {
  void OnFrame() override;

  float baseScale = 1, deltaScale = 0.2f, frequency = 1;
  FIELDS(baseScale, deltaScale, frequency)
};

class RotateLerpAnimator final : public ui::Widget {
  void OnEnabled() override { _startEulerAngles = Object().EulerAngles(); }
  void OnDisabled() override { Object().SetEulerAngles(_startEulerAngles); }
  void OnFrame() override;

  Curve _curve;
  float _angle = 0, _elapsed = 0;
  Vector3 _startEulerAngles{0};
  FIELDS(_curve, _angle)
};

// Tints its own image; with `_resetWhenFinished` to and fro.
class ColorLerpAnim final : public ui::Widget {
 public:
  void SwapColors() { std::swap(_from, _to); }

 private:
  void OnFrame() override;

  Color _from, _to;
  Curve _curve = Curve::Linear(0, 0, 1, 1);
  bool _resetWhenFinished = false;
  float _time = 0;
  FIELDS(_from, _to, _curve, _resetWhenFinished)
};

// Goes to its stations one after another.
class UiMoveAnim final : public ui::Widget {
 public:
  struct MoveInfo {
    float waitTime = 0, moveTime = 0.5f;
    Link<SceneObject> endTransform;
    FIELDS(waitTime, moveTime, endTransform)
  };

  void StartUp();

  std::vector<MoveInfo> _moveInfos;
  // The object relative to which the stations are given. Without one, it is this object's parent.
  Link<SceneObject> _parentObject;

 private:
  void OnEnabled() override { Object().SetLocalPosition(Vector3(0)); }
  Routine Travel();
  FIELDS(_moveInfos, _parentObject)
};

// Stays over a point of the scene, as the main camera shows it.
class UIFollow3DObject final : public ui::Widget {
 public:
  Link<SceneObject> _followPoint;
  Vector3 _offset{0};

 private:
  void OnLateFrame() override;
  FIELDS(_followPoint, _offset)
};
