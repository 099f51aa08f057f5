/*
 * Chooses the enemy a bot fights, aims at him and holds the guns back to the pace of its level.
 * FindBestTarget weighs the candidates against the tank remembered in `_trackingTank`, React turns
 * the choice into an aim, an ammo type and a wish to fire, and the Pace methods let that wish
 * through once their delay is over. Shots and collisions change the route and the flags that the
 * next step reads.
 */
#include "battle/battle_random.h"
#include "battle/bots/ai_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"

namespace {

constexpr float kAimTolerance = 15;
// How long a bot waits after it has lost sight of an enemy, before it drives on.
constexpr float kLingerSeconds = 2;

// A server's tanks have no body that could look cloaked.
bool IsHidden(const TankController& tank) {
  return tank.InCloak || tank.TankVisual().VisualMode() == TankVisualMode::Cloak;
}

}  // namespace

// Callers clear the list first and use its pointers unchecked, so an override must add no null.
void AIController::GetTankClients(std::vector<TankController*>& tanks) const {
  for (const auto& client : Session().ValidClients()) tanks.push_back(client->TankController.Get());
}

bool AIController::IsEnemy(const TankController& other) const {
  return &other != &Tank() && !(Session().IsTeams() && other.Team() == Tank().Team());
}

bool AIController::CanHit(const TankController& other) const {
  return Tank().FireHitsTank(other.Position() - Tank().Position());
}

bool AIController::IsBetterTarget(const TankController&, float distance, const TankController*,
                                  float smallest) const {
  return distance < Params().VisibilityDistance && distance < smallest;
}

TankController* AIController::FindBestTarget() {
  _candidates.clear();
  GetTankClients(_candidates);
  const Vector3 ahead = Yaw(_wish.turretRotation) * kForward;
  TankController* best = nullptr;
  for (float smallest = std::numeric_limits<float>::infinity();
       TankController * other : _candidates) {
    if (other->IsDead() || !IsEnemy(*other) || IsHidden(*other)) continue;
    const Vector3 offset = other->Position() - Tank().Position();
    const float distance = glm::length(offset);
    // The dot product is the distance ahead in metres: an enemy 8 to the side and 1 ahead gives 1
    // and passes 0.5, while one straight beside the bot gives 0 and doesn't.
    if (IsBetterTarget(*other, distance, best, smallest) && glm::dot(offset, ahead) > _seeAngle &&
        CanHit(*other)) {
      best = other;
      smallest = distance;
    }
  }

  TankController* tracked = _trackingTank && _trackingTank->IsAlive() && !IsHidden(*_trackingTank)
                                ? _trackingTank.Get()
                                : nullptr;
  if (!best) return tracked && CanHit(*tracked) ? tracked : nullptr;
  // The weaker enemy wins: a tracked tank with 40 energy is kept against a new one with 70. On a
  // tie the bot changes to the new one.
  if (tracked && tracked->Energy() < best->Energy()) return tracked;
  _trackingTank = best;
  return best;
}

bool AIController::StopsForTankTarget(float toEnemy, float toGoal) const {
  return std::min(toEnemy, toGoal) <= Params().StopDistance();
}

void AIController::React(TankController& target) {
  _engaged = &target;
  const Vector3 offset = target.Position() - Tank().Position();
  const float toGoal = glm::distance(_route.Target(), Tank().Position());
  if (StopsForTankTarget(glm::length(offset), toGoal) && !IsOnErrand()) _route.Stop();
  // In a points war this sets 13 of 15 seconds. Each step with a target sets it back, so Wander's
  // time runs out only when the bot has reacted to nobody for 2 seconds.
  _elapsedTarget = WanderTime() - kLingerSeconds;

  const Def<AmmoData>& ammo = AmmoFor(target);
  Tank().SelectAmmo(ammo);
  _wish.turretRotation = YawOf(offset);
  _wish.fire =
      std::abs(DeltaAngle(Tank().Motion().turretRotation, _wish.turretRotation)) < kAimTolerance;
  // A hit in the back is the measure, and the shot is held back unless some energy would be left:
  // with a damage of 30 the bot fires at 31 energy, but not at 30.
  if (_wish.fire && Params().DontKill && (target.OfflineLocalPlayer() || _spared.Get() == &target))
    _wish.fire = target.Energy() > target.CalculateDamage(Tank(), ammo, TankArea::Back, 1);
}

// The choice is kept until the target changes. Standard ammo is the measure to beat: if it does
// 30, another with 30 is passed over and one with 45 is taken.
const Def<AmmoData>& AIController::AmmoFor(TankController& target) {
  if (_previousTarget.Get() == &target) return _previousBestAmmo;
  _previousTarget = &target;
  _previousBestAmmo = TankNetworkManager::StandardAmmo();
  int highest = target.CalculateHighestDamage(Tank(), _previousBestAmmo);
  for (const auto& [ammo, amount] : Tank().UserProfile()->Ammo()) {
    if (amount < 1 || ammo->WeaponType() != AccessoryWeapon::Null) continue;
    if (const int damage = target.CalculateHighestDamage(Tank(), ammo); damage > highest) {
      highest = damage;
      _previousBestAmmo = ammo;
    }
  }
  return _previousBestAmmo;
}

// In a points war, a bot that is hit stops collecting loot and drives towards the attacker.
void AIController::OnReceiveShot(TankController& attacker, TankArea) {
  _wandersToLoot = false;
  MoveToTarget(attacker.Position());
  _seeAngle = 0;
}

void AIController::AimAt(TankController& enemy) {
  if (IsEnemy(enemy)) _trackingTank = &enemy;
}

void AIController::OnCollided() {
  NewWanderTarget();
  _mayPush = Session().IsIntegralWarMode();
}

// A bot that collects points would push a parked enemy across the map, so it fights him instead. A
// collision is reported only once, and the enemy may have parked after it, so this looks again.
void AIController::FightWhomItPushes() {
  constexpr float kTouching = 7, kParkedSeconds = 0.3f;
  _mayPush = false;
  _candidates.clear();
  GetTankClients(_candidates);
  for (const TankController* other : _candidates) {
    if (other->IsDead() || !IsEnemy(*other) ||
        glm::distance(other->Position(), Tank().Position()) >= kTouching)
      continue;
    _mayPush = true;
    if (other->IdleTime() <= kParkedSeconds) continue;
    _wandersToLoot = false;
    return MoveToTarget(other->Position());
  }
}

bool AIController::PaceMainGun(bool wish) {
  // Step comes first so that time is counted even when the bot doesn't want to fire.
  if (!_mainGun.Step() || !wish || !Tank().CanFire()) return false;
  _mainGun = {.delay = Params().FireRateDelay.Draw(BattleRandom::Current()) *
                       Tank().CurrentAttributes().ReloadTime()};
  return true;
}

bool AIController::PaceSubWeapon(bool wish) {
  if (!_subWeapon.Step() || !wish || !Tank().CanFireBySubWeapon()) return false;
  _subWeapon.timer = 0;
  // A new delay is drawn only while the weapon reloads. Until the first time it is 0, so the shots
  // follow each other as fast as the tank allows.
  if (Tank().SubWeaponReloading())
    _subWeapon.delay = Params().FireRateDelay.Draw(BattleRandom::Current()) *
                       Tank().WeaponAttributes().BulletReplacementTime();
  return true;
}
