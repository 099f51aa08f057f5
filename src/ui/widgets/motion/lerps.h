// Moves that run once, along a curve over their share of time.
#pragma once

#include "engine/animation/curve.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/world/hook.h"
#include "ui/widget.h"

class TimedMotion : public ui::Widget {
 public:
  float _time = 1;
  Hook<> _OnFinish;  // Raised in the frame after the last step.

 protected:
  static Curve Straight() { return Curve::Linear(0, 0, 1, 1); }
  // Stops a motion that is running, and starts this one. `step` gets the progress, whose last value
  // is a little above 1.
  void Run(std::function<void(float)> step);
  virtual void OnFinished() {}
  SceneObject& OwnOr(const Ref<SceneObject>& target) const { return target ? *target : Object(); }

 private:
  Routine Steps(std::function<void(float)> step);
  FIELDS(_time, _OnFinish)
};

// The two ends are taken at the start. Without a target, these three move their own object.
class LerpPosition final : public TimedMotion {
 public:
  void StartLerp();

  Curve _curve = Straight();
  Link<SceneObject> _from, _to, _target;
  FIELDS_AND(TimedMotion, _curve, _from, _to, _target)
};

class LerpPositionAndScale final : public TimedMotion {
 public:
  void StartLerp();

  Curve _positionCurve = Straight(), _scaleCurve = Straight();
  Link<SceneObject> _positionFrom, _positionTo, _target;
  Vector3 _scaleFrom{1}, _scaleTo{1};
  FIELDS_AND(TimedMotion, _positionCurve, _scaleCurve, _positionFrom, _positionTo, _scaleFrom,
             _scaleTo, _target)
};

class LerpScale final : public TimedMotion {
 public:
  void StartLerp();

  bool _lerpOnStart = false;
  Curve _scaleCurve = Straight();
  Vector3 _scaleFrom{1}, _scaleTo{1};
  Link<SceneObject> _target;

 private:
  void OnStart() override;
  FIELDS_AND(TimedMotion, _lerpOnStart, _scaleCurve, _scaleFrom, _scaleTo, _target)
};

class ScaleLerpAnim final : public TimedMotion {
 public:
  void StartLerp();

  Vector3 _from{1}, _to{1};
  Curve _curve = Straight();
  bool _autoStart = false, _loop = false;

 private:
  void OnEnabled() override;
  void OnFinished() override;
  FIELDS_AND(TimedMotion, _from, _to, _curve, _autoStart, _loop)
};

// Fades an image or a group in whenever it is enabled; its own, if it is given neither.
class FadeInOnEnable final : public TimedMotion {
 public:
  void FadeIn() { Fade(0, 1); }
  void FadeOut() { Fade(1, 0); }

 private:
  void OnEnabled() override;
  void Fade(float from, float to);
  void Show(float share);

  Curve _curve = Straight();
  Color _original;
  Optional<Image> _image;
  Optional<CanvasGroup> _group;
  FIELDS_AND(TimedMotion, _curve, _original, _image, _group)
};

// Lets an outline swell and shrink for a while when it is enabled, and then disables itself.
class OutlineBlink final : public TimedMotion {
  void OnEnabled() override;
  void OnFinished() override { SetEnabled(false); }

  float _blinkingTime = 1, _minEffectDistance = 1, _maxEffectDistance = 4, _blinkFrequencyHz = 1;
  Ref<Outline> _outline;
  FIELDS_AND(TimedMotion, _blinkingTime, _minEffectDistance, _maxEffectDistance, _blinkFrequencyHz,
             _outline)
};
