// Highlights parts of the garage's tank, and plays the light effect of a new paint.
#pragma once

#include <functional>
#include <vector>

#include "data/tanks/tank_parts.h"
#include "engine/animation/curve.h"
#include "engine/graphics/renderer.h"

// A coloured overlay on one part of the tank, which may have several pieces. It is hidden unless it
// blinks.
class TankPartHighlight final : public Component {
 public:
  // Blends between the two colours along the curve, for `time` seconds.
  void Blink(Color from, Color to, Curve curve, float time);
  void Stop();

 private:
  Routine Pulse(Color from, Color to, Curve curve, float time);
  void SetVeils(bool shown, Color color = {});

  RoutineHandle _pulse;
};

// The highlights of one tank. They are the children of its object, by the names of the parts.
class PartHightlightController final : public Component {
 public:
  static constexpr float kForever = std::numeric_limits<float>::max();

  void HideAll();
  void HighlightAll(float time);
  // Highlights only this part. Does nothing if the tank has no overlay for it.
  void HightlightPart(TankPartName partName, float time);

 private:
  // The values above 1 make up for the dark colours of the parts.
  Color _from = Color(0.1f, 0.4f, 0.9f, 1), _to = Color(0.2f, 0.9f, 1.9f, 1);
  // One blink, which repeats.
  Curve _blinkCurve{{0, 0}, {0.7f, 1}, {1.4f, 0}};
  FIELDS(_from, _to, _blinkCurve)
};

// A curtain of light that passes along the tank while its paint changes.
class PaintEffect final : public Component {
 public:
  void OnComplete(std::function<void()> complete) { _completeAction = std::move(complete); }
  void SetTargetProjectorState(bool state);
  void PlayAnim(float seconds);

 private:
  Routine Animate(float seconds);

  RoutineHandle _run;
  std::function<void()> _completeAction;
  Link<SceneObject> _target;
  Curve _slideCurve = Curve::EaseInOut(0, 0, 1, 1);
  Vector3 _from{0, 1.4f, 5}, _to{0, 1.4f, -5};
  FIELDS(_target, _slideCurve, _from, _to)
};
