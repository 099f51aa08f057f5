// The handlers for shots, skills and pick-ups that a room reports. The player's own events have
// already come in separate messages, so they are skipped in the batch.
#include "battle/ammo/ammo_effect_controller.h"
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"

using namespace TankNetwork;
using Kind = WorldEvent::Type;

namespace {

// An unknown id falls back to the standard shell, so a shot is still shown.
Def<AmmoData> ShellOf(const WorldEvent& event) {
  return TankNetworkManager::Ammo().Get(event.ammo, TankNetworkManager::StandardAmmo());
}

// Any type other than `TankShot` is treated as a hit by the sub weapon, so callers must let only
// the two shot types through.
void ShowHit(TankController& who, TankController& target, const WorldEvent& event) {
  const auto receive = event.type == Kind::TankShot ? &TankController::ClientReceiveShot
                                                    : &TankController::ClientReceiveSubWeaponShot;
  (target.*receive)(who, ShellOf(event), event.hitDamage, event.hitPoint, event.hitNormal,
                    static_cast<TankArea>(event.hitArea));
}

// With `exceptOwn` the player's tank is left out and the other one still shows the miss. Without
// it both do.
void ShowMiss(TankController& who, TankController& target, bool exceptOwn) {
  for (TankController* tank : {&who, &target}) {
    if (!exceptOwn || !tank->IsLocalPlayer()) tank->MissedHitForItem(tank->UserId());
  }
}

bool CanDodge(const TankController& tank) { return tank.DodgeModifier.Current() >= 1; }

}  // namespace

void TankNetworkManager::OnWorldEvents(const NetworkMessageList<WorldEvent>& events) {
  for (const WorldEvent& event : events) OnWorldEvent(event);
}

// The shooter must exist for every kind of event. The target may be null, and each case decides
// what that means.
void TankNetworkManager::OnWorldEvent(const WorldEvent& event) {
  TankController* who = TankControllerFromId(event.whoId);
  TankController* target = TankControllerFromId(event.targetId);
  if (!who) return;
  switch (event.type) {
    case Kind::TankShot:
    case Kind::TankSubWeaponShot:
      // A hit on the player's own tank is shown by `OnShotReceived`, and showing it here too would
      // double it. The battle log below has no such exception, since `OnShotReceived` doesn't
      // write to it.
      if (target && !target->IsLocalPlayer()) ShowHit(*who, *target, event);
      if (target && event.type == Kind::TankShot)
        Hud().BattleLogHit(who->UserProfile()->Nickname(), target->UserProfile()->Nickname());
      return;
    case Kind::TankFired:
      // The last argument is false only if there is a target and it is already dead. A shot at
      // nothing counts as true.
      return who->ClientFired(ShellOf(event), event.hitPoint, event.hitNormal,
                              !target || target->IsAlive());
    case Kind::TankSubWeaponFired:
      return who->ClientSubWeaponFired(ShellOf(event), event.hitPoint, event.hitNormal,
                                       !target || target->IsAlive());
    case Kind::PowerUpHit:
      // This also comes in a message of its own for the player's own tank.
      return OnPowerUpHit(event);
    case Kind::SkillActivation:
      // The player's own skill arrives through `ServerSkillActivation`, which calls the same
      // handler directly.
      if (!who->IsLocalPlayer()) OnSkillActivation(event);
      return;
    case Kind::FiredMissed:
      // The player's own tank is skipped only if both tanks can dodge. If either can't, the miss
      // is shown on both.
      if (target) ShowMiss(*who, *target, CanDodge(*who) && CanDodge(*target));
      return;
    default:
      return;
  }
}

// Shows a hit from a message of its own, without the exception for the player's tank that the
// batch makes. The type is checked because `ShowHit` would take any other event for a hit by the
// sub weapon.
void TankNetworkManager::OnShotReceived(const WorldEvent& event) {
  TankController* who = TankControllerFromId(event.whoId);
  TankController* target = TankControllerFromId(event.targetId);
  if (who && target && (event.type == Kind::TankShot || event.type == Kind::TankSubWeaponShot))
    ShowHit(*who, *target, event);
}

void TankNetworkManager::OnShotFired(const WorldEvent& event) {
  TankController* who = TankControllerFromId(event.whoId);
  // Shots of the sub weapon are not handled here, so an event of that type is ignored.
  if (who && event.type == Kind::TankFired) who->ClientFiredShot(ShellOf(event));
}

// Serves the messages to the shooter and to the target. Unlike the batch it never leaves out the
// player's own tank.
void TankNetworkManager::DroneFiredMiss(const WorldEvent& event) {
  TankController* who = TankControllerFromId(event.whoId);
  TankController* target = TankControllerFromId(event.targetId);
  if (who && target && event.type == Kind::FiredMissed) ShowMiss(*who, *target, false);
}

// Both tanks must exist, though listeners get only the target and the area.
void TankNetworkManager::OnPowerUpHit(const WorldEvent& event) {
  if (TankControllerFromId(event.whoId) && TankControllerFromId(event.targetId))
    PowerUpHitEvent.Raise(event.targetId, event.hitArea);
}

// Only a hit on the player's own tank has an effect here.
void TankNetworkManager::OnDronePowerUpHit(const WorldEvent& event) {
  const TankController* who = TankControllerFromId(event.whoId);
  TankController* target = TankControllerFromId(event.targetId);
  if (who && target && target->IsLocalPlayer()) target->ClientReceiveDroneShot(who);
}

// The target isn't checked, so listeners may get the id of a tank that this client doesn't have.
void TankNetworkManager::OnSkillActivation(const WorldEvent& event) {
  if (TankControllerFromId(event.whoId))
    HandleSkillActivation(event.whoId, event.targetId, event.skillId, event.number, event.active);
}

void TankNetworkManager::OnTankLoot(const PowerUpEvent& event) {
  if (TankController* who = TankControllerFromId(event.whoId))
    who->CollectedLoot(event.type, event.integral);
}

void TankNetworkManager::OnUpdateSpecialIntegral(const UpdateSpecialIntegralEvent& event) {
  if (TankController* who = TankControllerFromId(event.whoId))
    who->CollectedSpecialIntegralLoot(event.integral);
}

// Stops only the burning that `FlameController` stands for. The electromagnetic kind has its own
// message and is left as it is.
void TankNetworkManager::RemoveTankFlames(const UserMessage& message) {
  if (const TankController* tank = TankControllerFromId(message.userId))
    StopBurningOn<FlameController>(tank->Object());
}

void TankNetworkManager::RemoveTankElectroMagnetic(const UserMessage& message) {
  if (const TankController* tank = TankControllerFromId(message.userId))
    StopBurningOn<ElectroMagneticController>(tank->Object());
}
