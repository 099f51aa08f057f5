/*
 * Turns objects by steps scaled to the frame's time, so the speed doesn't depend on the frame
 * rate. `Rotator` records a rotation when it starts and puts it back in `Stop`; its subclasses set
 * speed and pose around that, while `ManyRotator` moves positions instead.
 */
#include "core/behaviours/rotators.h"

#include "engine/math/random.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Rotator).Operation("Stop", &Rotator::Stop);
REGISTER_COMPONENT(SimpleRotator);
REGISTER_COMPONENT(EnhancedRotator);
REGISTER_COMPONENT(ManyRotator);

void Rotator::Stop() {
  if (std::exchange(_running, false)) Object().SetLocalRotation(_orignalRotation);
}

void Rotator::OnStart() {
  if (!std::exchange(_running, true)) _orignalRotation = Object().LocalRotation();
}

void Rotator::OnFrame() {
  if (!_running) return;
  // Multiplying on the right makes the axis the object's own. Normalising keeps rounding errors
  // from piling up over the frames.
  Object().SetLocalRotation(glm::normalize(Object().LocalRotation() *
                                           AngleAxis(_rotationSpeed * Time::DeltaTime(), _axis)));
}

void SimpleRotator::InitDroneView() {
  Object().SetLocalEulerAngles({20, 158, -2});
  Object().SetLocalPosition({0.4f, -3.4f, 0});
}

void SimpleRotator::InitTankView(Quaternion rotation) {
  _orignalRotation = rotation;
  Object().SetRotation(rotation);
}

void EnhancedRotator::OnStart() {
  if (_running) return;
  _rotationSpeed = Random::Shared().Range(_speedRange.x, _speedRange.y);
  // The random angle must be set before the base's start records the rotation, so `Stop` returns
  // to this angle.
  Object().SetLocalRotation(AngleAxis(Random::Shared().Range(0, 360), _axis));
  Rotator::OnStart();
}

void ManyRotator::OnFrame() {
  if (!_targetTransform) return;
  const Vector3 centre = _targetTransform->Position();
  const Quaternion turn = AngleAxis(_speed * Time::DeltaTime(), _targetTransform->Forward());
  for (const Ref<SceneObject>& object : _rotatorsGo) {
    if (!object) continue;
    object->SetPosition(centre + turn * (object->Position() - centre));
    object->SetRotation({});
  }
}
