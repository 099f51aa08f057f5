#pragma once

#include "engine/math/bounds.h"
#include "engine/world/component.h"

namespace engine {

// Carries its object along after each physics step's hooks, unless it is kinematic.
//
// With gravity it is debris instead, which only shows: it moves in every frame, and tumbles as the
// box collider on its object (or a unit cube) over the ground at y = 0. It meets nothing else.
class Rigidbody : public Component {
 public:
  Vector3 velocity{0}, angularVelocity{0};  // The second in radians a second.
  bool isKinematic = false, useGravity = false;
  float mass = 1, drag = 0, angularDrag = 0.05f;

  // Places are in the world. A force acts for one physics step.
  void AddImpulseAtPosition(Vector3 impulse, Vector3 position);
  void AddForceAtPosition(Vector3 force, Vector3 position) {
    AddImpulseAtPosition(force * Clock::kPhysicsStep, position);
  }
  // Away from a point that lies `upwards` below `center`, with the same strength at any distance.
  void AddExplosionImpulse(float impulse, Vector3 center, float upwards);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Move();
  void Tumble();
  void MeetGround(const Bounds& box);
  Bounds LocalBox() const;
  float Inertia(const Bounds& box) const;

  FIELDS(isKinematic, useGravity, mass, drag, angularDrag)
};

}  // namespace engine
