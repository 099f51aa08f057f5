/*
 * Sorts a tank's child objects by their tags: some are left alone, tracks vanish, and the others
 * become rigid bodies that are thrown from the centre. Until the component switches itself off
 * after five seconds, the main camera is turned to the reference point in each late frame.
 */
#include "tutorial/onboarding/onboarding_tank_explosion.h"

#include "battle/layers.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigidbody.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(OnboardingTankExplosion);

void OnboardingTankExplosion::Watch(SceneObject& first, SceneObject& second) {
  _referenceTransform1 = Ref(&first);
  _referenceTransform2 = Ref(&second);
}

void OnboardingTankExplosion::Explode() {
  constexpr float kWatchingSeconds = 5;
  exploded = true;
  for (SceneObject* part : Object().Children()) {
    if (part->tag == "IgnoreExplosion") continue;
    if (part->tag == "TankTrack") {
      if (auto* tracks = part->GetComponent<Renderer>()) tracks->SetEnabled(false);
    } else {
      Throw(*part);
    }
  }
  Invoke("Disable", kWatchingSeconds, [this] { SetEnabled(false); });
}

void OnboardingTankExplosion::Throw(SceneObject& part) const {
  part.layer = Layers::ExplodingTank;
  auto& box = part.GetOrAddComponent<BoxCollider>();
  for (Collider* collider : part.GetComponents<Collider>()) collider->SetEnabled(true);
  auto& body = part.GetOrAddComponent<Rigidbody>();
  const Vector3 size = box.WorldBounds().Size();
  // A part of 2 by 1 by 1 units weighs 0.7 at a density of 0.35. The lower limit keeps flat or
  // tiny parts from having almost no mass. The impulse below grows with the mass, so a heavy part
  // is not thrown more slowly for its weight.
  body.mass = std::max(size.x * size.y * size.z * _materialDensity, 0.1f);
  body.isKinematic = false;
  body.useGravity = true;
  body.drag = _drag;
  body.angularDrag = _angularDrag;
  if (glm::distance(part.Position(), Center()) <= _radius)
    body.AddExplosionImpulse(_force * body.mass, Center(), 1);
}

void OnboardingTankExplosion::OnLateFrame() {
  if (!exploded) return;
  referencePoint =
      _referenceTransform1 && _referenceTransform2
          ? Lerp(_referenceTransform1->Position(), _referenceTransform2->Position(), 0.5f)
          : Center();
  if (Camera* camera = Camera::Main()) camera->Object().LookAt(referencePoint);
}
