/*
 * Gives a bot aims that fit its mode by overriding choices that AIController leaves open. In a
 * flag battle the state of both flags decides where it drives and whom it prefers. In a battle for
 * an area it compares itself with its mates in each step to see whether it is needed there.
 * Offline it adapts its level to the player's results and works the tank's controls directly
 * instead of registering network input.
 */
#include "battle/bots/ai_variants.h"

#include "battle/modes/capture_the_flag_controller.h"
#include "battle/modes/conquest_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/base/enum_names.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(AIControllerClient);

namespace {

using enum FlagController::FlagState;

const TankController* CarrierOf(const Ref<FlagController>& flag) {
  return flag && flag->State() == Stolen ? flag->CapturedBy().Get() : nullptr;
}

}  // namespace

void AIControllerCTF::Begin() {
  if (const auto* mode =
          World::Current().FindFirst<CaptureTheFlagController>(Search::IncludeInactive)) {
    _teamFlag = mode->FlagA();
    _enemyFlag = mode->FlagB();
    if (Tank().Team() != GameTeam::A) std::swap(_teamFlag, _enemyFlag);
    for (const auto& flag : {_teamFlag, _enemyFlag})
      flag->EventStateChanged.Bind(this, [this] { NewWanderTarget(); });
  }
  // Runs last, as it already asks FindRandomTarget for a destination, which needs both flags.
  AIController::Begin();
}

bool AIControllerCTF::CarriesFlag() const { return CarrierOf(_enemyFlag) == &Tank(); }

void AIControllerCTF::OnReceiveShot(TankController& attacker, TankArea area) {
  if (!CarriesFlag()) AIController::OnReceiveShot(attacker, area);
}

// The enemy who carries the team's flag is the best target, at any distance.
bool AIControllerCTF::IsBetterTarget(const TankController& candidate, float distance,
                                     const TankController* best, float smallest) const {
  const TankController* thief = CarrierOf(_teamFlag);
  if (thief && best == thief) return false;
  // Distance doesn't count for the thief, but FindBestTarget still wants him ahead of the bot and
  // open to a shot.
  return &candidate == thief || AIController::IsBetterTarget(candidate, distance, best, smallest);
}

// The bot drives on towards a flag, unless an enemy is nearer than the flag.
bool AIControllerCTF::StopsForTankTarget(float toEnemy, float toGoal) const {
  // With a stop distance of 20, the bot stops for an enemy at 10 when the flag is at 15, but
  // drives on when the flag is at 30.
  return toGoal <= Params().StopDistance() && toEnemy < toGoal;
}

Vector3 AIControllerCTF::FindRandomTarget() const {
  const Vector3 here = Tank().Position();
  if (!_teamFlag || !_enemyFlag) return here;
  if (CarriesFlag()) return _enemyFlag->Objective()->Position();

  const Vector3 own = _teamFlag->Object().Position(), enemy = _enemyFlag->Object().Position();
  const bool ownIsNearer = glm::distance(here, own) < glm::distance(here, enemy);
  const bool mateHasFlag = _enemyFlag->State() == Stolen;
  // If its own flag is away from home, the bot goes there when a mate has the enemy's flag or when
  // its own is nearer, and otherwise to the enemy's. With its own flag at home and the enemy's in
  // a mate's hands, it drives to a spawn point of the team whose flag is nearer.
  if (_teamFlag->State() != InSpawn) return mateHasFlag || ownIsNearer ? own : enemy;
  return mateHasFlag ? SpawnPointOf((ownIsNearer ? _teamFlag : _enemyFlag)->Team()) : enemy;
}

void AIControllerConquest::Begin() {
  _area = World::Current().FindFirst<ConquestController>();
  AIController::Begin();
}

void AIControllerConquest::Process() {
  if (const bool needed = IsNeededThere(); needed != _goesThere) {
    // Only a change asks for a new target; otherwise the bot would plan its route again in each
    // step.
    _goesThere = needed;
    NewWanderTarget();
  }
  AIController::Process();
}

// A team sends the bots that are nearest to the area, and only as many as it takes to outnumber the
// enemies inside. With all its tanks in the area it would hold that for good. A player counts only
// while he is inside.
bool AIControllerConquest::IsNeededThere() const {
  const auto distance = [this](const TankController& tank) {
    return glm::distance(tank.Position(), _area->Object().Position());
  };
  // Becomes the number of mates nearer to the area minus the enemies inside. With two enemies
  // inside, the nearest bot gets -2, the next -1 and the third 0, so three go, while the fourth
  // gets 1 and stays away. With nobody inside, one goes.
  int lead = 0;
  for (const auto& client : Session().ValidClients()) {
    const TankController& other = *client->TankController;
    const bool inside = _area->IsInsideArea(other);
    if (other.Team() != Tank().Team())
      lead -= inside;
    else if (inside || (other.IsBot() && other.IsAlive()))
      lead += distance(other) < distance(Tank());
  }
  return lead < 1;
}

// Otherwise a single shot from afar would draw a bot out of the area.
void AIControllerConquest::OnReceiveShot(TankController& attacker, TankArea area) {
  _goesThere ? AimAt(attacker) : AIController::OnReceiveShot(attacker, area);
}

bool AIControllerConquest::StopsForTankTarget(float toEnemy, float toGoal) const {
  return !_goesThere && AIController::StopsForTankTarget(toEnemy, toGoal);
}

Vector3 AIControllerConquest::FindRandomTarget() const {
  return _goesThere ? Session().GetConquestAreaRandomPos() : AIController::FindRandomTarget();
}

void AIControllerClient::Process() {
  FollowPlayersLuck();
  AIController::Process();
}

void AIControllerClient::FollowPlayersLuck() {
  const TankController* player = Session().LocalController();
  if (!player || !player->UserProfile()) return;
  const DifficultyLevel level = _luck.Follow(player->UserProfile()->Stats(), Difficulty());
  if (level == Difficulty()) return;
  SetDifficulty(level);
  Log::Debug("Auto updated bot difficulty to {}", EnumName(level));
}

void AIControllerClient::ApplyInputs(const Wish& wish) {
  Controllable& tank = Driven();
  tank.MoveDirection(wish.direction * wish.speed);
  // The controls take the turret's angle relative to the hull: an aim of 90 with the hull at 30
  // gives 60.
  tank.TurretAngle(wish.turretRotation - Tank().Motion().rotation);
  tank.FireButtonState(PaceMainGun(wish.fire));
  tank.SubWeaponFireButtonState(PaceSubWeapon(wish.fire));
}

void AIControllerClient::GetTankClients(std::vector<TankController*>& tanks) const {
  for (const Ref<TankController>& tank : Session().SpawnedOnClient()) {
    if (tank) tanks.push_back(tank.Get());
  }
}
