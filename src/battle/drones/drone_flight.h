#pragma once

#include "battle/layers.h"
#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/fields/fields.h"
#include "engine/math/vectors.h"

class TankController;

// How a drone keeps to its tank: the battle drone and the card's share it.
struct DroneFlight {
  // Unlike a shell, its fire is stopped by short walls.
  static constexpr int FireIgnoreMask =
      ~Layers::Mask(Layers::IgnoreRaycast, Layers::UI, Layers::IgnoreTank);
  static constexpr float kRayLength = 1000, kBulletSeconds = 0.3f;
  // Sent in a state when the drone has looked for a target and found none.
  static constexpr int16_t kNobodyInReach = -99;

  // The point that the drone flies to. `swing` runs from 0 to 1 over the drone's time.
  Vector3 Goal(const TankController& tank, float swing) const;
  Vector3 Arriving(const TankController& tank, float seconds, float swing) const;
  Vector3 Departing(Vector3 from, Vector3 right, float seconds, float swing) const;

  // Over the ground: the height does not count.
  static float Distance(Vector3 drone, const TankController& tank);
  // At the height at which shells fly.
  static Vector3 AimPoint(const TankController& tank);
  // Whether the first thing on the way is a tank, whichever it is.
  static bool HitsTank(Vector3 from, Vector3 towards);
  // Where a bullet is seen to land.
  static Vector3 LandingPoint(Vector3 from, Vector3 towards, const TankController& target);
  // One frame's turn: towards the target, or else the way its tank looks.
  static void Turn(SceneObject& drone, const TankController* target, const TankController* caster);

  Vector3 _startOffset{-12, 24, -12}, _finalOffset{0, 5, 0};
  // How long the arrival lasts, and the departure.
  float _delay = 3;
  Curve _droneCurve;
  FIELDS(_startOffset, _finalOffset, _delay, _droneCurve)
};
