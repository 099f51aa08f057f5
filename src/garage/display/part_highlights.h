// What makes a part of the garage's tank stand out, and the light that paints it.
#pragma once

#include <functional>
#include <vector>

#include "data/tanks/tank_parts.h"
#include "engine/animation/curve.h"
#include "engine/graphics/renderer.h"

// A veil of light over one part, or several if the part has several pieces. It is off until it
// blinks.
class TankPartHighlight final : public Component {
 public:
  // Blends from one colour to the other by the curve, for that many seconds.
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
  // Only this part; none if the tank has no highlight for it.
  void HightlightPart(TankPartName partName, float time);

 private:
  // Brighter than white, because the veils are as dark as the parts below them.
  Color _from = Color(0.1f, 0.4f, 0.9f, 1), _to = Color(0.2f, 0.9f, 1.9f, 1);
  // One cycle, which repeats.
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
