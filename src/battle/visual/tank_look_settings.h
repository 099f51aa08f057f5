// How the special looks of a tank are drawn. Each model holds its own copy, so that the charge at
// which one tank's cloak is locked is nobody else's.
#pragma once

#include "core/fwd.h"
#include "engine/graphics/material.h"

struct TankOutlineSettings {
  float FadeInTime() const { return _fadeInTime; }
  // Thickness per second.
  float FadeInSpeed() const { return _targetThickness / _fadeInTime; }
  float TargetThickness() const { return _targetThickness; }
  float ThicknessLimit() const { return _thicknessLimit; }
  float DistanceStrength() const { return _distanceStrength; }
  Color EnemyColor() const { return _enemyColor; }
  Color FriendlyColor() const { return _friendlyColor; }
  const std::string& Shader() const { return _shader; }

  float _fadeInTime = 0.25f, _targetThickness = 0.1f, _thicknessLimit = 0.2f, _distanceStrength = 2;
  Color _enemyColor{0.741f, 0.024f, 0.114f}, _friendlyColor{0.024f, 0.114f, 0.741f};
  std::string _shader = "Paint/Outline";
  FIELDS(_fadeInTime, _targetThickness, _thicknessLimit, _distanceStrength, _enemyColor,
         _friendlyColor, _shader)
};

struct TankXRaySettings {
  Color EnemyColor() const { return _enemyColor; }
  Color FriendlyColor() const { return _friendlyColor; }
  const std::string& Shader() const { return _shader; }

  Color _enemyColor{0.741f, 0.024f, 0.114f}, _friendlyColor{0.024f, 0.114f, 0.741f};
  std::string _shader = "Paint/XRay";
  FIELDS(_enemyColor, _friendlyColor, _shader)
};

struct TankCloakSettings {
  engine::Color Color() const { return _color; }
  // The material from which the cloaked materials take their shader and values.
  const Asset<engine::Material>& Material() const { return _material; }
  float TransitionTime() const { return _transitionTime; }
  // The lowest value of the body's "_Charge" under the cloak: 0 is invisible, 1 fully visible.
  float LockCharge() const { return _lockCharge; }
  void SetLockCharge(float charge) { _lockCharge = charge; }

  engine::Color _color;
  Asset<engine::Material> _material = "effects/materials/cloak";
  float _transitionTime = 1, _lockCharge = 0;
  FIELDS(_color, _material, _transitionTime, _lockCharge)
};

struct TankUIShaderSettings {
  const std::string& Shader() const { return _shader; }

  std::string _shader = "Paint";
  FIELDS(_shader)
};

// A copy of `base` that looks cloaked.
std::shared_ptr<Material> CloakCopy(const Material& base, const Material& cloak);
