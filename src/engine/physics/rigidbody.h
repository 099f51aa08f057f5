#pragma once

#include "engine/world/component.h"

namespace engine {

// Carries its object along after each physics step's hooks, unless it is kinematic.
class Rigidbody : public Component {
 public:
  Vector3 velocity{0};
  bool isKinematic = false;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Move();

  FIELDS(isKinematic)
};

}  // namespace engine
