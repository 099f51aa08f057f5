/*
 * Turns the state of the battle session into drags and key presses. Aim takes its error from
 * MissedBy, which measures to the tank that Enemy picks at that moment, so a nearer enemy is taken
 * up at the next call.
 */
#include "support/game/newcomer/gunner.h"

#include "battle/session/tank_network_manager.h"
#include "engine/math/vectors.h"

TankController* Gunner::Enemy() {
  const TankController* own = Session().LocalController();
  TankController* nearest = nullptr;
  if (!own) return nullptr;
  const auto distance = [&](const TankController& tank) {
    return glm::distance(tank.Position(), own->Position());
  };
  for (const auto& tank : Session().SpawnedOnClient()) {
    if (!tank || tank->IsOwnTank() || !tank->IsAlive() || tank->IsAllyOf(*own)) continue;
    if (!nearest || distance(*tank) < distance(*nearest)) nearest = tank.Get();
  }
  return nearest;
}

float Gunner::MissedBy() {
  const TankController *own = Session().LocalController(), *enemy = Enemy();
  // Zero also means no tank or no enemy, and Aim then leaves the gun alone.
  if (!own || !enemy) return 0;
  return SignedAngle(own->Turret().Forward(), enemy->Position() - own->Position(), kUp);
}

void Gunner::Aim() {
  const float missedBy = MissedBy();
  if (std::abs(missedBy) < 1) return;
  _finger.Press({900, 360});
  // Four pixels for each degree, up to 60: 10 degrees off drags by 40, and -30 by -60, so a large
  // error takes several calls.
  _finger.MoveBy({Clamp(missedBy * 4, -60, 60), 0}, 4);
  _finger.Release();
}

void Gunner::Drive() {
  Input& input = _world.Service<Input>();
  const TankController* own = Session().LocalController();
  // Read before W is fed below, so a tank that has not been driven yet does not count as stuck.
  const bool isStuck = input.Held(Key::W) && own && std::abs(own->Velocity()) < 0.5f;
  input.FeedKey(Key::W, true);
  input.FeedKey(Key::D, isStuck);
}

void Gunner::Fire() { _finger.Stroke(Key::Space); }

void Gunner::LetGo() {
  for (const Key key : {Key::W, Key::D}) _world.Service<Input>().FeedKey(key, false);
}
