// Components that keep objects turning. Speeds are degrees a second.
#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// Turns its object about one of its own axes from its first frame on.
class Rotator : public Component {
 public:
  // Goes back to the rotation that it started from.
  void Stop();

 protected:
  void OnStart() override;

  Vector3 _axis = kUp;
  float _rotationSpeed = 0;
  bool _running = false;
  Quaternion _orignalRotation;

 private:
  void OnFrame() override;

  FIELDS(_axis)
};

class SimpleRotator final : public Rotator {
 public:
  void SetRotationSpeed(float speed) { _rotationSpeed = speed; }
  // The poses of a preview's camera pivot.
  void InitDroneView();
  void InitTankView(Quaternion rotation);

  FIELDS_AND(Rotator, _rotationSpeed)
};

// Starts at an angle and with a speed that chance picks.
class EnhancedRotator final : public Rotator {
  void OnStart() override;

  Vector2 _speedRange{0};
  FIELDS_AND(Rotator, _speedRange)
};

// Lets objects circle about a target's forward axis without turning themselves.
class ManyRotator final : public Component {
  void OnFrame() override;

  std::vector<Ref<SceneObject>> _rotatorsGo;
  Ref<SceneObject> _targetTransform;
  float _speed = 3;
  FIELDS(_rotatorsGo, _targetTransform, _speed)
};
