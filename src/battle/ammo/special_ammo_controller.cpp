/*
 * Runs a special shell's life on both sides of the network. `Fire` with its two tanks and
 * `Deserialize` with their ids both lead to `AttachTarget`, where a kind of shell begins its work.
 * From then on `OnPhysics` advances the clock and decides the end, except on clients, whose clock
 * is overwritten by the states they receive.
 */
#include "battle/ammo/special_ammo_controller.h"

#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "engine/netplay/network_manager.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"

void SpecialAmmoController::Launch(const Asset<ObjectTemplate>& ammo, TankController& owner,
                                   TankController& target) {
  const auto stored = ammo.Get();
  const auto* original = stored ? stored->Root().GetComponent<SpecialAmmoController>() : nullptr;
  if (!original) return Log::Warning("There is no special ammunition in \"{}\"", ammo.Path());

  SpecialAmmoController& shell = Instantiate(*original, target.Position(), Quaternion());
  shell.Fire(owner, target);
  NetworkManager* network = NetworkManager::Find();
  // A shell that finished inside `Fire` is already marked for destruction, so it is not spawned
  // for the clients.
  if (network && !shell._ended) network->Spawn(shell, ammo.Path());
}

void SpecialAmmoController::Fire(TankController& owner, TankController& target) {
  _owner = &owner;
  _ownerId = owner.UserId();
  _targetId = target.UserId();
  AttachTarget(target);
}

void SpecialAmmoController::AttachTarget(TankController& target) { _target = &target; }

void SpecialAmmoController::RaiseStart() {
  if (!_target->IsServer()) _startEvent.Raise(*_target, Duration());
}

void SpecialAmmoController::Finish() {
  if (!std::exchange(_ended, true)) Object().Destroy();
}

bool SpecialAmmoController::RunSimulation() const { return _target && _target->HasAuthority(); }

void SpecialAmmoController::OnPhysics() {
  if (IsClient() || _ended) return;
  _timer += Clock::kPhysicsStep;
  if (SendsTime()) MarkDirty();
  // The test for a null `_target` must stand before `IsDead`. A shell also ends early when either
  // of its tanks is gone.
  if (Finished() || !_owner || !_target || (_target->IsDead() && EndsWithTarget())) Finish();
}

// `Deserialize` must read in this same order: both ids, the duration and the time in the first
// state, and only the time in later ones. A kind that sends no time writes just the ids, once.
void SpecialAmmoController::Serialize(NetworkWriter& writer, bool initial) {
  if (initial) writer(_ownerId, _targetId);
  if (!SendsTime()) return;
  if (initial) writer(_duration);
  writer(_timer);
}

void SpecialAmmoController::Deserialize(NetworkReader& reader, bool initial) {
  if (initial) reader(_ownerId, _targetId);
  if (initial && SendsTime()) reader(_duration);
  // Zero is allowed: `Finished` is then true at once, and `Progress` returns 1 before it could
  // divide by zero.
  if (_duration < 0) reader.Fail("A shell's effect has no length");
  const float timer = SendsTime() ? reader.Read<float>() : 0;
  // A failed read leaves the clock and the tanks as they were.
  if (reader.Failed()) return;
  _timer = timer;

  const TankSession& session = TankSession::Current();
  if (!_owner) _owner = session.TankControllerFromId(_ownerId);
  // While `_target` is held the lookup is skipped, so later states do not attach the shell again.
  if (TankController* target = _target ? nullptr : session.TankControllerFromId(_targetId))
    AttachTarget(*target);
}
