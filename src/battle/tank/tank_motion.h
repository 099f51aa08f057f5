// How a tank moves in one physics step, as functions of plain values. Prediction, replay and the
// server all come through here. Angles are in degrees.
#pragma once

#include <optional>
#include <string>

#include "data/fwd.h"
#include "engine/math/vectors.h"

struct TankMotion {
  float rotation = 0, turnVelocity = 0;
  float velocity = 0, verticalVelocity = 0;
  float turretRotation = 0, turretTargetRotation = 0, turretVelocity = 0;
  int stepsFree = 0;  // Since something last pushed the hull back.
};

inline Quaternion Yaw(float degrees) { return AngleAxis(degrees, kUp); }
Vector2 Rotate2D(Vector2 v, float radians);
// Rounds the angle to the nearest of `divisions` equal directions.
float ClampAngle(float currAngle, int divisions);
// Whether two sides' positions differ enough to be logged.
bool IsDiff(Vector3 one, Vector3 two);
std::string FormatVector(Vector3 v);

// The direction that is put into an input for this position of the stick, whose length is at most
// 1.
Vector2 ShapeStick(Vector2 stick, bool newMoveMode, float speedBonus, bool scoped);
// How the stick moves the hull: x turns it, y drives it.
Vector2 HullDemand(const TankMotion& motion, Vector2 stick, bool newMoveMode);
// Changes the hull's rotation and speed. Returns how far the hull would move if there were no
// obstacles.
Vector3 Drive(TankMotion& motion, Vector2 demand, const TankAttributes& attributes, float mass);
// A new collision stops the tank; while it slides along a wall, it drives on.
void StopAtCollision(TankMotion& motion, bool pushedBack);
// How far a tank at this height rises, or falls; none while it rests.
std::optional<float> DepenetrateFromGround(TankMotion& motion, float height, float gravity);
void TurnTurret(TankMotion& motion, float target, float turretSpeed);
