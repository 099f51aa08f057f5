// Driving and dying.
#include "battle/visual/tank_body.h"

#include "battle/effects/tank_shot_effects.h"
#include "battle/effects/tank_sub_weapon_shoot_effect.h"
#include "battle/visual/load_template.h"
#include "battle/visual/running_gear.h"
#include "battle/visual/skidmarks.h"
#include "core/behaviours/render_switches.h"
#include "data/catalogue.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particle_system.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigidbody.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankBody);

namespace {

constexpr int kPuff = 12;

void SetSolid(const SceneObject& part, bool solid) {
  for (Collider* collider : part.GetComponents<Collider>()) collider->SetEnabled(solid);
}

}  // namespace

void TankBody::OnCreated() {
  CreateSkidMarks();
  for (auto* unit : Object().GetComponentsInChildren<TankVisualSuspension>())
    _runningGear.push_back(unit);
  for (auto* wheel : Object().GetComponentsInChildren<TankVisualWheel>())
    _runningGear.push_back(wheel);
  for (const Ref<SceneObject>& blob : _shadowBlobs) blob->SetActive(true);
  // Three is the largest number of bursts that `SetEngineState` assigns.
  for (const Ref<ParticleSystem>& smoke : _smokes) smoke->bursts.reserve(3);
  if (_renderers.empty()) GatherAllRenderers();
  // Fills the caches early, so the first standard shot or hit need not create its effect in the
  // middle of a battle.
  LoadHitEffect(Catalogue::Current().StandardAmmo());
  LoadShootEffect(Catalogue::Current().StandardAmmo());
}

void TankBody::OnEnabled() { Start(CheckCameraDistance()); }

void TankBody::OnDestroyed() {
  // Hit effects have no parent, so destroying the tank would leave them in the world. An entry can
  // be null if its template yielded no effect.
  for (const auto& [path, effect] : _hitEffects) {
    if (effect) effect->Object().Destroy();
  }
}

void TankBody::GatherAllRenderers() {
  const auto all = Object().GetComponentsInChildren<Renderer>(Search::IncludeInactive);
  _renderers.assign(all.begin(), all.end());
}

void TankBody::Render(bool active) {
  _rendered = active;
  for (const Ref<Renderer>& renderer : _renderers) {
    if (renderer) renderer->SetEnabled(active);
  }
}

Routine TankBody::CheckCameraDistance() {
  for (;;) {
    const Camera* camera = Camera::Main();
    // Without a camera the tank counts as close. Measuring ten times a second is enough for a
    // switch between levels of detail.
    _closeEnough = !camera || glm::distance(camera->Object().Position(), Object().Position()) <=
                                  _maxDistanceToCamera;
    co_await Seconds{0.1};
  }
}

void TankBody::Animate(const ILogicSync& sync) {
  // A dead or distant tank stops its running gear and leaves no marks. The tilt depends only on
  // being alive, and a recoil that has begun runs on in either case.
  const bool inDetail = sync.IsAlive() && _closeEnough;
  SwitchRunningGear(inDetail);
  if (sync.IsAlive()) TiltChassis(sync);
  if (_shooting) Recoil();
  if (inDetail && _skidMarks) LaySkidMarks();
}

void TankBody::SwitchRunningGear(bool on) {
  // Components are touched only when the state changes. Enabling a wheel again resets its last
  // position, so it does not roll off the whole way covered while it was off.
  if (std::exchange(_visualEffectsState, on) == on) return;
  for (const Ref<Component>& gear : _runningGear) gear->SetEnabled(on);
}

void TankBody::TiltChassis(const ILogicSync& sync) {
  constexpr float kChassisAngleLerpFactor = 5;
  // The check avoids a division by zero. At half the maximum speed and a `_maxAngle` of 3, the
  // chassis heads for -1.5 degrees; in reverse, for 1.5.
  const float speed = sync.MaxSpeed() > 0 ? Clamp(sync.Velocity() / sync.MaxSpeed(), -1, 1) : 0;
  // Closes a share of the gap that grows with the frame time: at 60 frames a second, about 8
  // percent in each frame.
  _lastChassisAngle =
      LerpAngle(_lastChassisAngle, -speed * _maxAngle, Time::DeltaTime() * kChassisAngleLerpFactor);
  _body->SetLocalEulerAngles({_lastChassisAngle, 0, 0});
}

void TankBody::Recoil() {
  _timer += Time::DeltaTime();
  const Vector3 angles = _tank->LocalEulerAngles();
  // Only the pitch is replaced. The curve is read before the end is checked, so the last pose is
  // the one at or just after `_shotTime`.
  _tank->SetLocalEulerAngles({_shotCurve.Evaluate(_timer), angles.y, angles.z});
  if (_timer < _shotTime) return;
  // The next shot must start its curve at zero.
  _timer = 0;
  _shooting = false;
}

void TankBody::CreateSkidMarks() {
  const int quality = Service<QualityLevel>().CurrentLevelNumber();
  // At quality 0 no marks are created, and the null pointer then keeps `Animate` from laying them.
  if (quality > 0) _skidMarks = InstantiateAs<Skidmarks>(_skidmarksTemplate.Get());
  if (!_skidMarks) return;
  _skidMarks->markWidth = _skidWidth;
  _skidMarks->maxMarksPerTrack = quality == 1 ? 100 : 200;
  // Kept as the base height, because `LaySkidMarks` overwrites the field for each mark.
  _groundOffset = _skidMarks->leftGroundOffset;
}

float TankBody::GroundOffsetAt(Vector3 point) const {
  // The ray begins 10 above the point and ends 90 below it, so it also finds ground that lies
  // somewhat higher than the point.
  const auto ground = Service<Physics>().Raycast(point + 10.f * kUp, -kUp, 100, _layerMask);
  return _groundOffset + (ground ? std::abs(point.y - ground->point.y) : 0);
}

void TankBody::LaySkidMarks() {
  // A standing tank would fill the ring with marks of no length. Since `_lastPos` changes only
  // past this check, slow creeping adds up until it exceeds 0.01.
  if (!_leftSkidMark || !_rightSkidMark || glm::distance(Object().Position(), _lastPos) <= 0.01f)
    return;
  const Vector3 left = _leftSkidMark->Position(), right = _rightSkidMark->Position();
  // The exchange stores the new position and yields the old one, so each delta spans the way since
  // the last update. It comes before the check for hidden tracks, so those positions stay current
  // too.
  const Vector3 leftDelta = left - std::exchange(_lastLeftSkidPos, left),
                rightDelta = right - std::exchange(_lastRightSkidPos, right);
  _lastPos = Object().Position();
  if (!_leftSkidMark->ActiveInHierarchy() || !_rightSkidMark->ActiveInHierarchy()) return;
  _skidMarks->leftGroundOffset = GroundOffsetAt(left);
  _skidMarks->rightGroundOffset = GroundOffsetAt(right);
  _skidMarks->AddSkidMark(left, right, leftDelta, rightDelta, kUp);
}

void TankBody::SetEngineState(EngineState state) {
  const EngineState before = std::exchange(_currentState, state);
  // Repeating a state must not restart the smoke.
  if (state == before) return;
  for (const Ref<ParticleSystem>& smoke : _smokes) {
    if (!smoke) continue;
    if (state == EngineState::Stopped) {
      smoke->Stop();
      // Stopping alone ends new smoke; clearing also removes the particles already in the air.
      smoke->Clear();
      continue;
    }
    // Played only on leaving `Stopped`, since the smoke already runs in the other states.
    if (before == EngineState::Stopped) smoke->Play();
    if (state == EngineState::Accelerating)
      smoke->bursts = {{0, kPuff, kPuff}, {0.11f, kPuff, kPuff}, {0.22f, kPuff, kPuff}};
    else
      std::ranges::fill(smoke->bursts, ParticleSystem::Burst{0, kPuff, kPuff});
  }
}

void TankBody::SetSmokeState(bool active) {
  for (const Ref<ParticleSystem>& smoke : _smokes) {
    if (smoke) smoke->SetActive(active);
  }
}

void TankBody::Active(bool active) {
  _lastChassisAngle = 0;
  if (active && _explodedVisual) _explodedVisual->SetActive(false);
  for (const Ref<SceneObject>& blob : _shadowBlobs) blob->SetActive(active);
  if (active) Customs().ResetMaterial();
  // Activate the object first, since smoke starts only on an active one.
  SetActive(active);
  // Passing through `Stopped` makes the change to `Idle` count even if the engine was idling
  // before, so the smoke is played again.
  SetEngineState(EngineState::Stopped);
  if (active) SetEngineState(EngineState::Idle);
  Customs().HideBodyRenderMesh(true);
  Customs().HideAllAddEffect(true);
}

void TankBody::ApplyTrail(const std::shared_ptr<TankTrailItem>& trail) {
  _trail = trail;
  Customs().ApplyTrail(trail);
}

void TankBody::SetCloakCharge(float charge) {
  if (TankCloakSettings* cloak = Customs().CloakSettings()) cloak->SetLockCharge(charge);
}

void TankBody::Explode() {
  if (_explodedVisual) _explodedVisual->SetActive(true);
  Customs().BurnOutMaterial();
  // End the recoil, which would otherwise change the way in which the wreck's parts fly.
  _timer = _shotTime;
  // With the timer at its end, this one call sets the final pitch and clears `_shooting`.
  Recoil();
  SetEngineState(EngineState::Stopped);
  // Only once: a second call would store the wreck's parts as those of the whole tank.
  if (!onboardingExplosion && _childParts.empty()) FlyApart();
  Customs().ApplyTrail(nullptr);
  if (_effectGo) _effectGo->Destroy();
}

void TankBody::FlyApart() {
  constexpr float kUpwards = 2, kLeastAngularDrag = 2;
  const Vector3 center = Object().Position() + 0.5f * kForward;
  for (SceneObject* part : Object().Children()) {
    if (part->name == "Exploded") continue;
    // Saved before the part is hidden or thrown, so `Respawn` gets its original pose and active
    // state.
    _childParts.push_back({part, part->LocalPosition(), part->LocalRotation(), part->ActiveSelf()});
    auto* body = part->GetComponent<Rigidbody>();
    if (!body) {
      part->SetActive(false);
      continue;
    }
    part->layer = Layers::ExplodingTank;
    // Colliders go on and the body stops being kinematic before the impulse, which would not move
    // a kinematic body.
    SetSolid(*part, true);
    body->isKinematic = false;
    body->drag = 0;
    // Raises a low value and leaves a higher one: 0.05 becomes 2, but 3 stays 3.
    body->angularDrag = std::max(body->angularDrag, kLeastAngularDrag);
    body->AddExplosionImpulse(_explosionForce, center, kUpwards);
  }
}

void TankBody::Respawn() {
  Customs().ApplyTrail(_trail);
  // Emptying the list lets `Explode` throw the parts again and `Shoot` start a recoil. If nothing
  // flew apart, only the trail is put back.
  for (const SavedTransform& saved : std::exchange(_childParts, {})) {
    if (!saved.part) continue;
    saved.part->SetLocalPosition(saved.localPosition);
    saved.part->SetLocalRotation(saved.localRotation);
    saved.part->SetActive(saved.active);
    SetSolid(*saved.part, false);
    if (auto* body = saved.part->GetComponent<Rigidbody>()) {
      // Kinematic again, the part follows its parent and not the physics. Clearing the velocities
      // removes what is left of its flight.
      body->isKinematic = true;
      body->velocity = body->angularVelocity = Vector3(0);
    }
  }
}
