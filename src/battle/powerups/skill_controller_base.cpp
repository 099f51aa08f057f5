/*
 * Runs a skill's life on its tank and turns its activations into events. On a server
 * `NotifyActivation` hands them to the tank session, and `OnServerActivation` takes up the
 * session's news; offline the same events are raised directly. `SetUp` has to come first, because
 * `NotifyActivation` and `Heal` use the tank unchecked, and `Dispose` closes the skill for good.
 */
#include "battle/powerups/skill_controller_base.h"

#include "battle/drones/drone_controller.h"
#include "battle/hud.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(SkillControllerBase);

void SkillControllerBase::SetUp(TankController& tank, Def<SkillData> data) {
  // Tank and definition are set before the event and `OnReady`, since whoever reacts to these may
  // read both.
  _tank = &tank;
  _data = std::move(data);
  Log("Started skill");
  _readyEvent.Raise();
  Log("Ready");
  OnReady();
}

void SkillControllerBase::Log(std::string_view message) const {
  Log::Debug("{}: {}", _data ? _data->Name() : Object().name, message);
}

void SkillControllerBase::Dispose() {
  // A second call stops here, so `OnDisposed` runs at most once.
  if (std::exchange(_disposed, true)) return;
  Log("Dispose");
  UnlistenActivation();
  StopAll();
  CancelAllInvokes();
  SetEnabled(false);
  // `_listened` holds plain pointers to events of the tank. They may be followed only while the
  // tank exists.
  if (!_tank) return;
  for (EventBase* event : std::exchange(_listened, {})) event->RemoveAll(this);
  OnDisposed();
}

BattleHud* SkillControllerBase::OwnHud() const { return _tank->IsOwnTank() ? &Hud() : nullptr; }

BattleHud* SkillControllerBase::DroneIconHud() const {
  const auto& drone = _tank->Tank() ? _tank->Tank()->EquippedDrone() : nullptr;
  return drone && drone->Data()->DroneSkill() == Data() ? OwnHud() : nullptr;
}

void SkillControllerBase::Heal(float ratio) const {
  // Rounded up: a ratio of 0.3 with a full energy of 1005 is 301.5, which gives 302. The next line
  // caps the gain at the full energy, for ratios above 1.
  const int gain = CeilToInt(ratio * static_cast<float>(_tank->MaxEnergy()));
  _tank->SetEnergy(_tank->Energy() + std::min(gain, _tank->MaxEnergy()));
}

Ref<DroneController> SkillControllerBase::Drone() const {
  // The skill may belong to a drone that is leaving, which is no longer the tank's.
  if (auto* own = Object().GetComponentInParent<DroneController>()) return own;
  return _tank ? _tank->DroneController : nullptr;
}

// Does nothing on a client in an online battle, which has to wait for the server's news.
void SkillControllerBase::NotifyActivation(bool active, TankController* target) {
  if (_tank->IsServer()) {
    TankSession::Current().SkillActivation(*_tank, target, IdOf(_data), _number, active);
    Log(active ? "Notifying active status on server (True)"
               : "Notifying active status on server (False)");
  } else if (_tank->OfflinePlay()) {
    Log(active ? "Notifying active status offline (True)"
               : "Notifying active status offline (False)");
    InvokeEvents(active);
    if (target) TargetInvokeEvents(*target, active);
  }
}

void SkillControllerBase::ListenActivation() {
  Log("Listening activation from server");
  TankSession::Current().SkillActivationEvent.Bind(this, &SkillControllerBase::OnServerActivation);
}

void SkillControllerBase::UnlistenActivation() {
  Log("Unlistening activation from server");
  TankSession::Current().SkillActivationEvent.Remove(this,
                                                     &SkillControllerBase::OnServerActivation);
}

void SkillControllerBase::InvokeEvents(bool active) {
  (active ? _activationEvent : _deactivationEvent).Raise();
}

// Called for every activation of any skill by any tank, so it picks out those that concern this
// skill.
void SkillControllerBase::OnServerActivation(int16_t whoId, int16_t targetId, UniqueId skillId,
                                             int number, bool active) {
  // A skill without a definition has no id to compare. It reacts to any skill that its own tank
  // activates, but acts on no target.
  if (!_tank || (_data && skillId != _data->UniqueId())) return;
  if (whoId == _tank->UserId()) {
    // Taken over before the events, so that their listeners read the number that belongs to this
    // activation.
    _number = number;
    InvokeEvents(active);
  }
  TankController* target = TankSession::Current().TankControllerFromId(targetId);
  if (target && _data) TargetInvokeEvents(*target, active);
}
