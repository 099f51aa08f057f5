/*
 * Runs the server's half of a battle drone, from its creation out of a template to its
 * destruction. OnPhysics drives it: each step moves the timer on and then hands over to the
 * arrival path, to Follow and Aim, or to Depart once the tank is dead or gone. What clients need
 * to know gathers in `_state`, which Serialize writes out. Attach and Detach tie the drone to its
 * tank and free it again, and the steps in between rely on `_caster` being set.
 */
#include "battle/drones/drone_controller.h"

#include "battle/drones/drone_bullet.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/powerups/state_wire.h"
#include "battle/records/message_ids.h"
#include "battle/session/tank_network_manager.h"
#include "battle/skills/instantiate_skill.h"
#include "battle/tank/damage_rules.h"
#include "battle/tank/tank_controller.h"
#include "core/assets/asset_manager.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(DroneController);

namespace {

constexpr float kStep = Clock::kPhysicsStep;
// The gun stops charging when it needs only this many more seconds, and waits for a target. The
// very first shot comes a little sooner.
constexpr float kReadyMargin = 0.1f, kFirstShotDelay = 0.09f;

}  // namespace

DroneController::DroneController()
    : SkillAttributeModifiers(Modifiers::AdditionCumulativeCalculator(DroneAttributesChange::One)) {
}

// The server's InitDronePowerUp and the clients' spawn handlers both build the drone here.
// `_droneData` has to be set before Attach, which reads the base attributes from it.
DroneController* DroneController::Make(const Def<DronePowerUpData>& data) {
  const auto stored = data->Template().Get();
  const auto* original = stored ? stored->Root().GetComponent<DroneController>() : nullptr;
  if (!original) {
    Log::Error("The drone {} has no template with a controller", data.ToString());
    return nullptr;
  }
  DroneController& drone = Instantiate(*original, Vector3(0), Quaternion());
  // The same id under which RegisterSpawnHandlers registers this definition, so the two must
  // change together.
  drone.SetAssetId(IdOf(data).ToWire());
  drone._droneData = data;
  return &drone;
}

DroneController* DroneController::InitDronePowerUp(const Def<DronePowerUpData>& data,
                                                   TankController& caster) {
  DroneController* drone = Make(data);
  if (!drone) return nullptr;
  // A room that loads no models assumes that all of them are available.
  const bool available = !AssetSystem::AssetManager::Instance() ||
                         AssetSystem::AssetManager::AreAssetIdsAvailable({data->GarageTemplate()});
  // Only the model falls back to that of the first drone in the catalogue; the attributes still
  // come from `data`. Activation precedes Spawn so that the caster and the state are filled in by
  // then.
  drone->Activate(caster,
                  (available ? data : Catalogue::Current().dronePowerUps[0])->GarageTemplate());
  Session().Spawn(*drone);
  return drone;
}

void DroneController::RegisterSpawnHandlers(NetworkManager& client) {
  // The handler outlives the loop, so it captures its own copy of the definition.
  for (const Def<DronePowerUpData>& data : Catalogue::Current().dronePowerUps)
    client.RegisterSpawnHandler(IdOf(data).ToWire(), [data](Vector3) { return Make(data); });
}

void DroneController::Activate(TankController& caster, const AssetSystem::AssetId& modeId) {
  _casterId = caster.UserId();
  Attach(caster);
  // After an instant respawn, the tank may live again before a step of this drone has seen it dead.
  caster.EventRespawn.Bind(this, &DroneController::Depart);
  // Needs the attributes that Attach has just worked out. With a reload time of 5 s the charge
  // starts at 4.91, so the first shot falls about 0.09 s after a target is found. The skills are
  // added afterwards, so their changes no longer reach the interval and speed stored here.
  _state = {.firingInterval = _currentAttributes.ReloadTime(),
            .moveSpeed = _currentAttributes.MoveSpeed(),
            .position = _flight.Arriving(caster, 0, 0),
            .shootTimer = _currentAttributes.ReloadTime() - kFirstShotDelay,
            .modelGuid = modeId.Guid().value_or(""),
            .modelFileId = modeId.FileId()};
  AddDroneSkills();
}

void DroneController::Attach(TankController& caster) {
  // Detach the old drone first: the skills of both drones use the same keys in the tank's
  // modifiers.
  if (caster.DroneController) caster.DroneController->Detach();
  _caster = &caster;
  caster.DroneController = this;
  _baseAttributes = _droneData->BaseAttributesChange();
  // The tank's rate of fire replaces the definition's, and must do so before CacheAttributes
  // multiplies the base.
  _baseAttributes._roundsPerMinute = caster.BaseAttributes().RoundsPerMinute();
  SkillAttributeModifiers.OnRecalculated.Bind(this, &DroneController::CacheAttributes);
  CacheAttributes();
}

// Runs twice for a drone that departs: from Depart, and again from OnDestroyed, when `_caster` is
// already null. The comparisons with the tank's links keep it from clearing one that belongs to
// another drone.
void DroneController::Detach() {
  // Goes first, while the drone still knows its tank.
  ClearSkill();
  if (_caster && _caster->DroneController.Get() == this) _caster->DroneController = nullptr;
  if (_caster && _caster->DroneVisual == _droneVisual) _caster->DroneVisual = nullptr;
  _caster = nullptr;
  _casterId = -1;
  SetTarget(nullptr);
}

void DroneController::OnDestroyed() {
  if (!Object().GetWorld().IsQuitting()) Detach();
}

// Starts from the untouched base each time, so repeated recalculation does not compound. The
// changes of the skills and the commander are added up before the one multiplication.
void DroneController::CacheAttributes() {
  ChangeCalculator<DroneAttributesChange> changes;
  changes.Additive(SkillAttributeModifiers.Current());
  if (_caster) changes.Additive(_caster->Tank()->CommanderDroneAttribute());
  _currentAttributes = _baseAttributes * changes.Calculate();
}

void DroneController::OnPhysics() {
  if (!IsServer()) return;
  // Read before the timer moves on: the step that crosses `_delay` still uses the arrival path,
  // and Follow takes over one step later from where that ended.
  const bool arriving = _timer < _flight._delay;
  _state.timer = _timer += kStep;
  // Depart clears `_caster`, so this test also brings each later step back to it until the drone
  // is destroyed.
  if (!_caster || _caster->IsDead()) return Depart();
  // Kept up to date because Departing needs it when the tank can no longer be asked.
  _right = _caster->Object().Rotation() * kRight;
  if (arriving)
    _state.position = _flight.Arriving(*_caster, _timer, Swing());
  else
    Follow();
}

void DroneController::Follow() {
  // Covers a share of the remaining way, not a fixed distance: a speed of 5 and a step of 0.02 s
  // would close a tenth of the gap, so the drone eases in.
  _state.position =
      Lerp(_state.position, _flight.Goal(*_caster, Swing()), _state.moveSpeed * kStep);
  Aim();
  MarkDirty();
}

// A chosen target is kept until the shot, even if it cloaks or leaves the radius; death and
// anti-radar end it sooner. With an interval of 5 s and no target, the charge climbs to at most
// 4.9 and waits there. Anti-radar on the target throws the charge away.
void DroneController::Aim() {
  float& shootTimer = _state.shootTimer;
  if (!_target || _target->IsDead()) SetTarget(FindTarget());
  if (!_target) {
    _state.targetId = DroneFlight::kNobodyInReach;
    if (shootTimer + kStep <= _state.firingInterval - kReadyMargin) shootTimer += kStep;
  } else if (_target->IsAntiRadar) {
    SetTarget(nullptr);
    shootTimer = kStep;
  } else if ((shootTimer += kStep) >= _state.firingInterval) {
    ShootTarget();
    // Only after ShootTarget, which still reads `_target`. A dodged shot costs the full reload
    // too.
    SetTarget(nullptr);
    shootTimer = 0;
  }
}

void DroneController::SetTarget(TankController* target) {
  _target = target;
  _state.targetId = target ? target->UserId() : -1;
}

TankController* DroneController::FindTarget() const {
  TankController* nearest = nullptr;
  float shortest = std::numeric_limits<float>::max();
  for (const auto& client : Session().ValidClients()) {
    TankController& tank = *client->TankController;
    if (tank.IsDead() || _caster->IsAllyOf(tank) || tank.InCloak || tank.IsAntiRadar) continue;
    const float distance = DroneFlight::Distance(Position(), tank);
    // The ray is cast last, and only for a tank nearer than the best so far. At equal distance the
    // earlier client stays chosen.
    if (distance <= VisualAreaRadius() && distance < shortest &&
        DroneFlight::HitsTank(Position(), DroneFlight::AimPoint(tank))) {
      nearest = &tank;
      shortest = distance;
    }
  }
  return nearest;
}

DroneHit DroneController::CalculateDamage(TankController& who, TankController& target) {
  const auto baseDamage = static_cast<float>(who.Tank()->UpgradedAttributes().BaseDamage());
  // An attack increase of 1.25 and a base damage of 90 give 0.25 * 90 = 22.5, rounded up to 23.
  DroneHit hit{CeilToInt(DamageMultiplier() * baseDamage), who, target};
  // Listeners may change the hit or add area hits. They may also count it, as
  // PoisedSkillController does, so call this once per shot.
  EventPostCalculateDamageInterceptor.Raise(hit);
  return hit;
}

void DroneController::ShootTarget() {
  // Decided before the damage is calculated, so a dodged shot does not reach the skills that
  // listen for hits.
  if (Dodges(_target->DodgeModifier.Current())) {
    const TankNetwork::WorldEvent miss{.type = TankNetwork::WorldEvent::Type::FiredMissed,
                                       .whoId = _casterId,
                                       .targetId = _target->UserId()};
    _target->SendToOwner(TankNetworkEvents::ServerMissedReceivedForTarget, miss);
    _caster->SendToOwner(TankNetworkEvents::ServerMissedReceivedForWho, miss);
    return;
  }
  const DroneHit hit = CalculateDamage(*_caster, *_target);
  Session().DronePowerUpHit(&hit.Attacker, &hit.Target, hit.Damage);
  for (const DroneAreaHit::Hit& more : hit.AreaHit.Hits)
    Session().DronePowerUpHit(&more.Attacker, &more.Taragt, more.Damage);
}

void DroneController::Depart() {
  // The first call notes where the flight begins and unties the drone; later calls only carry the
  // flight on.
  if (!std::exchange(_departing, true)) {
    _leaveStartPos = Position();
    _state.leaveing = _timer < _flight._delay;
    Detach();
  }
  if (_leaveTimer >= _flight._delay) return Object().Destroy();
  _leaveTimer += kStep;
  _state.position = _flight.Departing(_leaveStartPos, _right, _leaveTimer, Swing());
  MarkDirty();
}

std::vector<SkillControllerBase*> DroneController::CurrentSkills() const {
  return Object().GetComponentsInChildren<SkillControllerBase>(Search::IncludeInactive);
}

bool DroneController::HasSkill(const SkillData& skill) const {
  return std::ranges::any_of(
      CurrentSkills(), [&](const auto* held) { return IdOf(held->Data()) == skill.UniqueId(); });
}

void DroneController::AddDroneSkills() {
  for (const Def<SkillData>& skill : _caster->GetAllSkillDatas()) {
    if (skill->IsDroneSkill()) AddSkill(skill);
  }
}

// Does nothing for a null skill, for a skill already held, or once the drone is detached.
void DroneController::AddSkill(const Def<SkillData>& skill) {
  if (skill && _caster && !HasSkill(*skill)) InstantiateSkill(skill, *_caster, Object());
}

void DroneController::ClearSkill() {
  // The loop runs over a separate list, so destroying the skills does not disturb it. Dispose
  // comes first, while the skill's object still exists.
  for (SkillControllerBase* skill : CurrentSkills()) {
    skill->Dispose();
    skill->Object().Destroy();
  }
}

void DroneController::State::Wire(StateWire& wire) {
  // The order of the fields is the wire format, so reader and writer must agree on it.
  wire(firingInterval, moveSpeed, position, targetId, shootTimer, timer, leaveing, modelGuid,
       modelFileId);
}

void DroneController::Serialize(NetworkWriter& writer, bool initial) {
  if (initial) writer.Write(_time, _casterId, IdOf(_droneData));
  StateWire wire(writer);
  _state.Wire(wire);
}
