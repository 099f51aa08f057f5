#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// Breaks a tank's model into its parts, and has the camera watch.
class OnboardingTankExplosion final : public Component {
 public:
  void Explode();
  // The camera looks between these two, and else at the explosion.
  void Watch(SceneObject& first, SceneObject& second);

  Vector3 referencePoint{0};
  bool exploded = false;

 private:
  void OnLateFrame() override;
  void Throw(SceneObject& part) const;
  Vector3 Center() const { return Object().Position() + _centerOffset; }

  float _force = 9, _radius = 8, _drag = 0.1f, _angularDrag = 0.4f;
  float _materialDensity = 0.35f;  // Mass for each unit of a part's box.
  Vector3 _centerOffset{0, 0.4f, 0};
  Link<SceneObject> _referenceTransform1, _referenceTransform2;
  FIELDS(_force, _radius, _drag, _angularDrag, _materialDensity, _centerOffset,
         _referenceTransform1, _referenceTransform2)
};
