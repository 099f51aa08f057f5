/*
 * Moves a tank model's suspension, wheels, tracks, barrel and shadow each frame. Wheels and tracks
 * share a helper that turns the change of position since the last frame into signed travel. Tracks
 * and barrels look up their tank's body once at the start, and then read its material or recoil
 * time from it.
 */
#include "battle/visual/running_gear.h"

#include "battle/visual/tank_body.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankVisualSuspension);
REGISTER_COMPONENT(TankVisualWheel);
REGISTER_COMPONENT(TankVisualTrack);
REGISTER_COMPONENT(TankVisualBarrel);
REGISTER_COMPONENT(TankFakeShadow);

namespace {

// How far an object has moved along `forward` over the ground since it was at `last`, which is then
// updated.
float TakeTravel(const SceneObject& object, Vector3& last, Vector3 forward) {
  const Vector3 here = object.Position();
  // Height is left out, and driving backwards gives a negative result. A move of (3, 1, 4) with a
  // forward of (0, 0, 1) gives 4.
  return glm::dot((here - std::exchange(last, here)) * Vector3(1, 0, 1), forward);
}

}  // namespace

void TankVisualSuspension::OnCreated() {
  _originalLocalPos = Object().LocalPosition();
  for (const Ref<SceneObject>& child : _children)
    _childrenPosDiff.push_back(_originalLocalPos.y - child->LocalPosition().y);
}

void TankVisualSuspension::OnFrame() {
  constexpr float kSpeed = 1;
  // Taken from the parent and the stored offset, so the height set in the last frame does not feed
  // back into the ray.
  const Vector3 rest = Object().Parent()->TransformPoint(_originalLocalPos);
  // With both distances at 0.3, the ray covers 0.3 above to 0.3 below the rest point. Ground 0.1
  // below it gives a target 0.2 above it.
  const auto ground = Service<Physics>().Raycast(rest + _maxCompression * kUp, -kUp,
                                                 _groundDistance + _maxCompression, _hitMask);
  const Vector3 target = ground ? ground->point + _groundDistance * kUp : rest;
  const Vector3 here = MoveTowards(Object().Position(), target, kSpeed * Time::DeltaTime());
  Object().SetPosition(here);
  for (size_t i = 0; i < _children.size(); ++i) {
    const Vector3 child = _children[i]->Position();
    // Only the height is set. The stored difference is local, so the scale turns it into a world
    // distance.
    _children[i]->SetPosition(
        {child.x, here.y - _childrenPosDiff[i] * Object().Scale().y, child.z});
  }
}

void TankVisualWheel::OnFrame() {
  const float travel = TakeTravel(Object(), _lastPosition, Object().Parent()->Forward());
  // The travel is taken before this return, so the last position stays current. A zero radius
  // would break the division below.
  if (_wheelRadius <= 0 || travel == 0) return;
  // Travel over radius is in radians: 0.3 over 0.3 is 1, or about 57.3 degrees. Normalizing keeps
  // rounding errors from building up.
  Object().SetLocalRotation(glm::normalize(Object().LocalRotation() *
                                           AngleAxis(travel / _wheelRadius * kRadToDeg, kRight)));
}

void TankVisualTrack::OnStart() { _body = Object().GetComponentInParent<TankBody>(); }

void TankVisualTrack::OnFrame() {
  const float travel = TakeTravel(Object(), _lastPosition, Object().Forward());
  Material* tread =
      _body ? _body->GetMaterial(TankVisualCustoms::VisualPart::Track).get() : nullptr;
  if (!tread || !tread->HasProperty(_mainTexPropertyName)) return;
  // Wrapped to stay below 1, so the offset cannot grow and lose precision: 0.1 less 0.3 becomes
  // 0.8.
  _offset.y = Repeat(_offset.y - travel * _trackUVRatio, 1);
  tread->SetTextureOffset(_mainTexPropertyName, _offset);
}

void TankVisualBarrel::OnStart() {
  _body = Object().GetComponentInParent<TankBody>();
  _rest = Object().LocalPosition();
}

void TankVisualBarrel::OnFrame() {
  const float back = _body && _body->Shooting() ? _slide.Evaluate(_body->ShootElapsed()) : 0;
  Object().SetLocalPosition(_rest - kForward * back);
}

void TankFakeShadow::OnStart() {
  _startEulerAngles = Object().EulerAngles();
  _startPosition = Object().Position();
}

void TankFakeShadow::OnFrame() {
  const Vector3 angles = Object().EulerAngles(), here = Object().Position();
  Object().SetEulerAngles({_startEulerAngles.x, angles.y, angles.z});
  Object().SetPosition({here.x, _startPosition.y, here.z});
}
