// The battle drone as a client sees it.
#include "battle/drones/drone_bullet.h"
#include "battle/drones/drone_controller.h"
#include "battle/drones/drone_visual.h"
#include "battle/effects/effect_behaviours.h"
#include "battle/powerups/state_wire.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/load_template.h"

namespace {

// The server sends two states within this time before a shot, so that one of them may be lost.
constexpr float kFiringWindow = 0.2f;
constexpr float kTunedFrame = 1.0f / 60;

}  // namespace

void DroneController::Deserialize(NetworkReader& reader, bool initial) {
  StateWire wire(reader);
  if (initial) {
    UniqueId droneId;  // Not needed: the spawn message has named the drone already.
    wire(_time, _casterId, droneId);
    if (_time <= 0) reader.Fail("A drone has no time");
  }
  // The state is read into a local first, so that a message that fails to parse leaves the
  // previous one in place.
  State state;
  state.Wire(wire);
  if (reader.Failed()) return;
  _state = std::move(state);
  _timer = _state.timer;
  _target = Session().TankControllerFromId(_state.targetId);
  // Glide takes its speed from the distance between this point and the new position. Without a
  // model there is nothing to move yet, so the two coincide.
  _startPosition = _droneVisual ? _droneVisual->Object().Position() : Position();
}

Routine DroneController::LoadModel() {
  const auto stored =
      co_await LoadTemplate(AssetSystem::ObjectTemplateId(_state.modelGuid, _state.modelFileId));
  if (!stored) co_return;
  // The id comes from the network, and may name any template.
  if (stored->Root().GetComponentInChildren<NetworkObject>(Search::IncludeInactive))
    co_return Log::Warning("'{}' is no drone's model", _state.modelGuid);
  SceneObject& model = Instantiate(stored->Root(), _droneTransform.Get());
  // The state may have changed while the template was loading, so the model starts where the drone
  // is now.
  model.SetPosition(Position());
  model.GetOrAddComponent<ShrinksNearCamera>();
  _droneVisual = &model.GetOrAddComponent<::DroneVisual>();
}

// Counts the timer on between the server's states, then either flies the model in with its caster
// or glides it towards the latest position. The arrival returns early, so no shot is shown during
// it.
void DroneController::OnFrame() {
  if (!IsClient()) return;
  _timer += Time::DeltaTime();
  FollowCaster();
  if (!_droneVisual) return;

  SceneObject& model = _droneVisual->Object();
  if (_caster && _timer < _flight._delay && !_state.leaveing) {
    // Setting both leaves Glide no distance to cover until the next state arrives.
    _state.position = _startPosition = _flight.Arriving(*_caster, _timer, Swing());
    model.SetPosition(Position());
    model.SetRotation(_caster->Object().Rotation());
    return;
  }
  Glide(model);
  DroneFlight::Turn(model, _target.Get(), _caster.Get());
  // With a firing interval of 1 second, a shoot timer above 0.8 allows one shot, and _shot keeps
  // later frames of the same window from repeating it. The exchange comes last, so a missing or
  // dead target doesn't use the shot up.
  if (_state.shootTimer <= _state.firingInterval - kFiringWindow)
    _shot = false;
  else if (_target && _target->IsAlive() && !std::exchange(_shot, true))
    ShowShot();
}

// The drone of a new life may arrive before the news of the respawn.
void DroneController::FollowCaster() {
  if (_caster && _caster->IsDead()) return Detach();
  if (!_caster) {
    TankController* found = Session().TankControllerFromId(_casterId);
    if (!found || found->IsDead()) return;
    Attach(*found);
  }
  // The caster and the model may come in either order. Once the caster holds this visual, later
  // frames end here, so cloak and skills are not applied again.
  if (!_droneVisual || _caster->DroneVisual == _droneVisual) return;
  _caster->DroneVisual = _droneVisual;
  if (_caster->InCloak) _droneVisual->ApplyCloak();
  AddDroneSkills();
}

void DroneController::Glide(SceneObject& model) const {
  // With a move speed of 6 and a distance of 10, the share is 0.6 per second and the model covers
  // 6 metres a second. The distance is the whole way and not the rest of it, so the speed stays
  // even.
  const float sharePerSecond = _state.moveSpeed * _state.moveSpeed * kTunedFrame;
  const float step = glm::distance(Position(), _startPosition) * sharePerSecond * Time::DeltaTime();
  model.SetPosition(MoveTowards(model.Position(), Position(), step));
}

// Needs a model and a target, which OnFrame has checked; the caster may be gone. A missile in
// MissileExt goes before the drone's own.
void DroneController::ShowShot() {
  if (_caster) _caster->DroneHitCheck();
  _droneVisual->Shoot((MissileExt ? MissileExt : _missile).Get(),
                      DroneFlight::LandingPoint(_droneVisual->Object().Position(),
                                                DroneFlight::AimPoint(*_target), *_target));
}
