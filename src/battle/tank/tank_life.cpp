// Alive > killed > waiting > respawned. The authority decides; a client only counts down for the
// HUD.
#include "battle/battle_random.h"
#include "battle/cameras/game_camera.h"
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/session/server_logger.h"
#include "battle/skills/blindness_debuff_controller.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "core/device/haptic_feedback.h"

namespace {

constexpr uint16_t kRpcRespawn = 1;

}  // namespace

// Fills energy and shells for a new life, but leaves _reloadPercent at 0. Respawn() sets it to 1
// afterwards, so callers run Reset() first; in the other order the new tank would start at 0.
void TankController::Reset() {
  SetEnergy(MaxEnergy());
  SetShells(MaxShells());
  _reloadPercent = 0;
  InitNormalSubWeaponAmmo();
  ResetSubWeaponReload();
  _fireDelay = _subWeaponFireDelay = _currentTimeWithoutDamage = 0;
  _idle.Force(0);
}

void TankController::Empty() {
  SetEnergy(0);
  _currentShells = _currentSubWeaponShells = 0;
}

// Marks the death on the authority. _isKilled stays set until Respawn() clears it.
void TankController::ServerRegisterUserKilled(TankController& who, bool resetComboMultiplier) {
  Empty();
  ResetReload();
  ResetSecondEnergy();
  _isKilled = true;
  // Offline, `ClientKilled` is called by the session's client side, which also gets the kill.
  if (!_offlinePlay) ClientKilled(&who, false, resetComboMultiplier);
}

void TankController::ClientKilled(TankController* who, bool isKillCam, bool resetComboMultiplier) {
  constexpr float kWindowDelay = 0.8f;
  // Without a killer nothing happens at all, not even the emptying of the tank. A client also
  // ignores the kill-cam call.
  if (!who || (isKillCam && IsClient())) return;
  if (resetComboMultiplier) SetComboMultiplier(0);
  _whoKilledMe = who->UserId();
  // The victim's multiplier is reset before this, and a tank that killed itself earns no combo
  // step.
  if (who != this) who->SetComboMultiplier(who->ComboMultiplier() + 1);
  if (HasAuthority()) HandleAssist(*who);
  Empty();
  _userInput.subWeaponFire = false;
  if (!_skipKillFeedback) Explode();
  KilledLocal(0, kWindowDelay);
  if (IsOwnTank()) HapticFeedback::GenerateFeedback(HapticFeedback::FeedbackType::FAILURE);
  _killed.Raise();
}

// Starts the wait at currentRespawnTime, which counts up towards _respawnTime. With _dontRespawn
// set, _waitingToRespawn is not raised here, so RespawnCountDown() does not bring the tank back.
void TankController::KilledLocal(float currentRespawnTime, float showDelay) {
  if (!IsServer()) {
    Hud().HideEnergyBar(UserId());
    DroneController = nullptr;
  }
  if (!_dontRespawn) {
    _waitingToRespawn = true;
    _currentRespawnTime = currentRespawnTime;
  }
  if (IsOwnTank()) ShowOwnDeath(showDelay);
  DeactivateRelatedPowerUps();
}

void TankController::Explode() {
  if (_camera) _camera->LetTargetGo();  // The turret will be blown off.
  TankVisual().Explode();
  _explode.Raise();
  Start(DisableVisual());
}

// Only fills the counter. The respawn itself still happens in the next RespawnCountDown() on the
// authority, and only if the tank is waiting.
void TankController::InstantRespawnTime() {
  if (!_dontRespawn) _currentRespawnTime = _respawnTime;
}

void TankController::RespawnCountDown() {
  if (!_waitingToRespawn || _dontRespawn || _skipHideTankVisual) return;
  _currentRespawnTime += Clock::kPhysicsStep;
  // A client waits until the room respawns the tank.
  if (_currentRespawnTime < _respawnTime || !HasAuthority()) return;
  _waitingToRespawn = false;
  if (IsServer() && _isBot) {
    // The index after the last tank keeps the present one.
    const auto tanks = static_cast<int>(_profile->Profile().EquippedTanks().size());
    TankSession::Current().SendServerChangeEquippedTankFotBot(
        UserId(), BattleRandom::Current().Range(0, tanks + 1));
  }
  RespawnAtSpawnPoint();
}

// The authority's half of a respawn. It refills and places the tank, then either finishes locally
// when offline or tells the clients, who repeat the same steps in RpcRespawn().
void TankController::RespawnAtSpawnPoint() {
  const SceneObject* point = TankSession::Current().SelectSpawnPoint(Team(), false);
  if (!point) {
    return ServerLogger::LogError("Could not find spawn point to respawn player {}",
                                  _profile->PublicId());
  }
  Reset();
  ResetReload();
  Respawn(point->Position(), point->Rotation());
  _lastPosition = Position();
  if (_offlinePlay) return RespawnLocal(_userInput.tick);
  // Must follow Respawn(), because Pose() has to give the spawn point and not the place of death.
  _stateBuffer.Reset(Pose());
  // The tick is that of the last input the server applied. Clients keep it as _lastRespawnTick and
  // use it to tell states of the old life from those of the new one.
  CallClients(kRpcRespawn, UserId(), _currentServerState.tick, point->Position(),
              point->Rotation());
}

void TankController::OnRemoteCall(uint16_t call, NetworkReader& arguments) {
  int16_t userId;
  int32_t tick;
  Vector3 position;
  Quaternion rotation;
  // All arguments are read before the call is looked at, and a failed read drops the message. The
  // rotation is normalized because a received quaternion need not have unit length.
  arguments(userId, tick, position, rotation);
  if (call == kRpcRespawn && !arguments.Failed())
    RpcRespawn(userId, tick, position, glm::normalize(rotation));
}

void TankController::RpcRespawn(int16_t userId, int tick, Vector3 spawnPos, Quaternion spawnRot) {
  if (!_initialized || userId != UserId() || _dontRespawn) return;
  Reset();
  UpdateEnergyBar();
  Respawn(spawnPos, spawnRot);
  RespawnLocal(tick);
}

void TankController::Respawn(Vector3 spawnPos, Quaternion spawnRot) {
  if (_dontRespawn) return;
  const float yaw = EulerAngles(spawnRot).y;
  // Only the yaw of the spawn rotation counts. The fields not named here become 0, so speeds from
  // the old life are gone, and hull and turret face the same way.
  _motion = {.rotation = yaw, .turretRotation = yaw, .turretTargetRotation = yaw};
  Place({spawnPos, yaw});
  _turretPivot->SetRotation(Yaw(yaw));
  _reloadPercent = 1;
  _subWeaponReloadPercent = _subWeaponFireDelay = 0;
  if (!IsServer()) {
    if (IsOwnTank()) Hud().ResetAim();
    Hud().ResetAttributeGain(UserId(), *_tank);
  }

  // Has to come before the two Starts. A DisableVisual() still in its two seconds would otherwise
  // hide the new tank.
  StopAll();
  CancelAllInvokes();
  Start(BecomeSolid());
  Start(EnableVisual());
  _timesHit = 0;
  ResetSecondEnergy();
  EventRespawn.Raise();
  _isKilled = _waitingToRespawn = false;
  if (IsServer()) {
    TankSession::Current().ActivateRespawnShield(*this);
    SpawnCurrentDrone();
  }
}

void TankController::RespawnLocal(int tick) {
  if (IsLocalPlayer() || (_offlineLocalPlayer && !_dontRespawn)) {
    _currentRespawnTime = _respawnTime;
    // Commands from the old life must not be replayed from the spawn point. With the list empty,
    // Reconciliate() finds no match until a state answers a command given after the respawn.
    _userCommandLocal.clear();
    ShowOwnRespawn();
  }
  _lastRespawnTick = tick;
  DeactivateRelatedPowerUps();
  if (auto* blindness =
          dynamic_cast<BlindnessDebuffController*>(GetSkill(BlindnessDebuffController::kSkillId)))
    blindness->RespawnDisEffect();
}

void TankController::SetSolid(bool solid) {
  _boxCollider->Object().layer = solid ? Layers::Tank : Layers::IgnoreTank;
  // With an empty contact mask nothing stops the hull, and the IgnoreTank layer sets it apart from
  // solid tanks.
  _boxCollider->contactMask = solid ? Layers::StopsTanks | Layers::Mask(Layers::Trigger) : 0;
}

// This waits for physics steps and not for frames, so that a match goes the same way at any frame
// rate.
Routine TankController::BecomeSolid() {
  co_await PhysicsStep{};
  co_await PhysicsStep{};
  SetSolid(true);
}

// The wreck stops being solid two seconds before it disappears. _skipHideTankVisual is read after
// the wait, so a change during it still counts.
Routine TankController::DisableVisual() {
  SetSolid(false);
  co_await Seconds{2};
  if (!_skipHideTankVisual) TankVisual().Active(false);
}

// The new tank appears in the same frame in which the player's camera jumps to it.
Routine TankController::EnableVisual() {
  TankVisual().Respawn();
  TankVisual().InstantSync();
  TankVisual().Active(true);
  co_await NextFrame{};
  if (!IsServer() && !IsOwnTank()) Hud().ShowEnergyBar(UserId());
}
