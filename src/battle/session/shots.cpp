// What shots, power-ups and skills do, and how the clients are told: the players who are concerned
// at once, and everybody with the next batch.
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/damage_rules.h"
#include "battle/tank/tank_controller.h"

using TankNetwork::WorldEvent;
using Kind = WorldEvent::Type;

namespace {

// Settles what a shot, power-up or skill does on the side with authority, and queues the news in
// `_worldEventMessageList`. Both weapons go through `ResolveShot`, which ends in a miss, a dodge,
// a spared team mate or a hit. `Announce` queues an event and also sends it directly to one tank's
// owner. `SendWorldEvents` adds up physics steps and empties the queue once more than this many
// seconds have passed.
constexpr float kSendEventsRate = 0.1f;

// Differing teams are not enough: a tank with team `None` is nobody's opponent.
bool AreOpponents(GameTeam a, GameTeam b) {
  return a != b && a != GameTeam::None && b != GameTeam::None;
}

}  // namespace

// Repeats a missed shot against earlier poses of all the other tanks, while the shooter stays
// where he is. The present pose isn't tried again, since `ResolveShot` has already fired at it.
Shot TankNetworkManager::LatencyCompensation(TankController& who) {
  const auto forOthers = [&](void (TankController::*action)()) {
    for (const ClientPtr& client : ValidClients()) {
      if (client->TankController.Get() != &who) std::invoke(action, *client->TankController);
    }
  };
  forOthers(&TankController::SaveSnaphot);
  Shot shot;
  // There is one rewind for each try, and the first hit ends the search: a hit at the third try
  // means three rewinds.
  for (int tries = 0; tries < PoseHistory::kPoses && shot.Missed(); ++tries) {
    forOthers(&TankController::Rewind);
    shot = who.Fire();
  }
  // This must run after a hit and a miss alike, or the other tanks would stay in their old poses.
  forOthers(&TankController::Resume);
  return shot;
}

void TankNetworkManager::TankFired(TankController& who, const Def<AmmoData>& ammo) {
  who.UserProfile()->Stats().AddShot(IdOf(ammo));
  ResolveShot(who, ammo, false);
  who.ClientFiredShot(ammo);
  who.SendToOwner(TankNetworkEvents::ServerShotFired,
                  WorldEvent{.type = Kind::TankFired, .whoId = who.UserId(), .ammo = IdOf(ammo)});
}

// Unlike `TankFired`, this neither adds to the shot statistics nor calls `ClientFiredShot`.
void TankNetworkManager::TankSubWeaponFired(TankController& who, const Def<AmmoData>& ammo) {
  ResolveShot(who, ammo, true);
  who.SendToOwner(
      TankNetworkEvents::ServerShotFired,
      WorldEvent{.type = Kind::TankSubWeaponFired, .whoId = who.UserId(), .ammo = IdOf(ammo)});
}

void TankNetworkManager::ResolveShot(TankController& who, const Def<AmmoData>& ammo,
                                     bool subWeapon) {
  Shot shot = who.Fire();
  // An offline match has no connection delay to make up for, so its first result stands.
  if (shot.Missed() && !_offlineMode) shot = LatencyCompensation(who);
  const auto miss = [&] { subWeapon ? who.SubWeaponMissedHit() : who.MissedHit(); };
  WorldEvent event{.whoId = who.UserId(),
                   .targetId = -1,
                   .hitPoint = shot.hitPosition,
                   .hitNormal = shot.hitNormal,
                   .ammo = IdOf(ammo)};

  if (shot.Missed()) {
    event.type = subWeapon ? Kind::TankSubWeaponFired : Kind::TankFired;
    // A miss is only queued here; the shooter's owner gets a direct message from the calling
    // method.
    _worldEventMessageList.Add(event);
    const auto show =
        subWeapon ? &TankController::ClientSubWeaponFired : &TankController::ClientFired;
    (who.*show)(ammo, shot.hitPosition, shot.hitNormal, true);
    return miss();
  }
  TankController& target = *shot.target;
  // A dodge turns a hit into a miss for the shooter's record, and is queued as an event that names
  // both tanks but gives no hit point.
  if (Dodges(target.DodgeModifier.Current())) {
    miss();
    return _worldEventMessageList.Add(
        {.type = Kind::FiredMissed, .whoId = who.UserId(), .targetId = target.UserId()});
  }
  // In a team mode, a hit on a team mate counts as a miss: it does no damage and queues no event.
  if (IsTeams() && !AreOpponents(who.Team(), target.Team())) return miss();

  const auto strike = subWeapon ? &TankController::ServerRegisterUserSubWeaponShot
                                : &TankController::ServerRegisterUserShot;
  // The damage is inflicted before the announcement, because the event carries the amount that
  // this call returns.
  event.hitDamage =
      (target.*strike)(who, ammo, shot.hitPosition, shot.hitNormal, shot.hitArea).Damage;
  event.type = subWeapon ? Kind::TankSubWeaponShot : Kind::TankShot;
  event.targetId = target.UserId();
  event.hitArea = std::to_underlying(shot.hitArea);
  Announce(event, TankNetworkEvents::ServerShotReceived, target);
}

void TankNetworkManager::PowerUpHit(TankController* who, TankController* target,
                                    float damageMultiplier, int id, bool max) {
  if (!who || !target) return;
  // The hit is queued before the damage is inflicted, so events that the damage adds come after it
  // in the batch. `hitArea` carries the power-up's number here.
  Announce({.type = Kind::PowerUpHit,
            .whoId = who->UserId(),
            .targetId = target->UserId(),
            .hitNormal = kUp,
            .hitArea = static_cast<int16_t>(id)},
           TankNetworkEvents::ServerPowerUpHit, *target);
  // Fractions are rounded up: a base damage of 25 with a multiplier of 1.5 gives 37.5, hence 38.
  const int damage =
      max ? std::numeric_limits<int>::max()
          : CeilToInt(static_cast<float>(who->CurrentAttributes().BaseDamage()) * damageMultiplier);
  // For a certain kill the target's energy is counted instead of the largest `int`, which would
  // swamp the statistics. It must be read before `InflictDamage` lowers it.
  who->UserProfile()->Stats().AddDamage(max ? target->Energy() : damage);
  target->InflictDamage(damage, *who);
}

void TankNetworkManager::DronePowerUpHit(TankController* who, TankController* target, int damage) {
  if (!who || !target) return;
  Announce({.type = Kind::DronePowerUpHit,
            .whoId = who->UserId(),
            .targetId = target->UserId(),
            .hitNormal = kUp},
           TankNetworkEvents::ServerDronePowerUpHit, *target);
  who->UserProfile()->Stats().AddDamage(damage);
  target->InflictDamage(damage, *who, {}, /*isDrone=*/true);
}

void TankNetworkManager::SkillActivation(TankController& who, TankController* target,
                                         UniqueId skillId, int number, bool active) {
  // The direct message goes to the owner of `who`, not of the target. An absent target is sent as
  // 0, whereas `ResolveShot` uses -1.
  Announce({.type = Kind::SkillActivation,
            .whoId = who.UserId(),
            .targetId = target ? target->UserId() : int16_t{0},
            .active = active,
            .skillId = skillId,
            .number = number},
           TankNetworkEvents::ServerSkillActivation, who);
}

// The event stays in the queue too, so the owner of `to` meets it again in the next batch.
void TankNetworkManager::Announce(const WorldEvent& event, int16_t messageId, TankController& to) {
  _worldEventMessageList.Add(event);
  to.SendToOwner(messageId, event);
}

void TankNetworkManager::SendWorldEvents() {
  _sendElapsedTime += Clock::kPhysicsStep;
  // With a step of 0.03 seconds, for example, the sum passes 0.1 at the fourth step, at 0.12. It
  // then restarts from 0, and the extra 0.02 isn't carried over.
  if (_sendElapsedTime <= kSendEventsRate) return;
  _sendElapsedTime = 0;
  if (_worldEventMessageList.Count() > 0)
    SendToAll(TankNetworkEvents::ServerWorldEvents, _worldEventMessageList);
  _worldEventMessageList.Clear();
}
