// What is seen and felt of shots, on the shooter and on the target.
#include "battle/cameras/game_camera.h"
#include "battle/hud.h"
#include "battle/tank/tank_controller.h"
#include "core/device/haptic_feedback.h"
#include "data/tanks/tank_item.h"

namespace {

// The machine gun of this tank does most damage from the front.
constexpr UniqueId kFrontalGunTank = "27f19cad-c3db-4e24-cbb5-826f3d7a2f5d"_id;

// Lifts the effect half a unit off the surface that was hit, along its normal.
Vector3 OffSurface(Vector3 point, Vector3 normal) { return point + 0.5f * normal; }

}  // namespace

// For the player's own tank this only raises _fired, because FireEffectLocal draws the shot
// itself.
void TankController::FireEffect(const Ammo& ammo, Vector3 point, Vector3 normal) {
  _fired.Raise(ammo);
  if (!IsOwnTank()) TankVisual().Shoot(ammo, point, normal);
}

void TankController::SubWeaponFireEffect(const Ammo& ammo, Vector3 point, Vector3 normal) {
  _fired.Raise(ammo);
  if (!IsOwnTank()) TankVisual().SubWeaponShoot(ammo, point, normal);
}

// The player's own tracer is shown at once. It follows the ray that his client has cast, and does
// not wait for the server's answer.
void TankController::FireEffectLocal(const Ammo& ammo) {
  // The zero vectors do not matter for the own tank, as FireEffect draws nothing for it. The real
  // point comes from the ray cast below.
  FireEffect(ammo, Vector3(0), Vector3(0));
  if (!IsOwnTank()) return;
  const Shot shot = Fire();
  if (_camera) _camera->ShotCamAnim(ammo);
  HapticFeedback::GenerateFeedback(HapticFeedback::FeedbackType::HEAVY);
  TankVisual().Shoot(ammo, shot.hitPosition, shot.hitNormal);
}

// Works like FireEffectLocal, but without the vibration.
void TankController::SubWeaponFireEffectLocal(const Ammo& ammo) {
  SubWeaponFireEffect(ammo, Vector3(0), Vector3(0));
  if (!IsOwnTank()) return;
  const Shot shot = Fire();
  if (_camera) _camera->ShotCamAnim(ammo);
  TankVisual().SubWeaponShoot(ammo, shot.hitPosition, shot.hitNormal);
}

void TankController::ClientFired(const Ammo& ammo, Vector3 point, Vector3 normal,
                                 bool doHitEffect) {
  // The local player is left out, since ApplyFireInput has already played his effect when he
  // fired. The hit effect and _hit below still apply to him.
  if (!IsLocalPlayer()) FireEffect(ammo, point, normal);
  if (doHitEffect) TankVisual().Hit(ammo, OffSurface(point, normal), normal, false);
  _hit.Raise(ammo, point, normal);
}

void TankController::ClientSubWeaponFired(const Ammo& ammo, Vector3 point, Vector3 normal,
                                          bool doHitEffect) {
  if (!IsLocalPlayer()) SubWeaponFireEffect(ammo, point, normal);
  if (doHitEffect) TankVisual().SubWeaponHit(ammo, OffSurface(point, normal), normal);
  _hit.Raise(ammo, point, normal);
}

void TankController::ClientReceiveShot(TankController& who, const Ammo& ammo, int damage,
                                       Vector3 point, Vector3 normal, TankArea hitArea) {
  // Reset even if the shot did no damage, whereas ApplyHit does so only when energy was taken.
  _currentTimeWithoutDamage = 0;
  ++_timesHit;
  _lastHitArea = hitArea;
  _lastHitDistance = DistanceTo(who);
  EventShotReceived.Raise(who, hitArea);
  EventShotReceivedDetailDiretor.Raise(who, ammo, damage, point, normal);
  // There is no hit effect when the shooter is the target himself, or when the target is no longer
  // alive.
  who.ClientFired(ammo, point, normal, who.UserId() != UserId() && IsAlive());

  if (IsOwnTank()) {
    ShowHitDirection(who);
    Hud().CheckPowerUpCardTips(damage);
    // The share of full energy that was lost sets the strength of the shake. A quarter gives
    // 0.5625 and RoundToInt(3.75) = 4; a loss of everything gives 0.75 and 6.
    const float share = InverseLerp(0, static_cast<float>(MaxEnergy()), static_cast<float>(damage));
    if (_camera) _camera->Shake(0.1f, 0.5f + 0.25f * share, RoundToInt(3 + 3 * share), false);
  } else if (IsClient() && hitArea == TankArea::Back && damage >= 1) {
    PlayCritical(*this);
  }
  _hitReceived.Raise(ammo, point, normal);
}

// Leaves _timesHit and the data of the last hit untouched, and does not shake the camera. The
// critical mark is shown for frontal hits by one tank only, not for hits in the back as with the
// main gun.
void TankController::ClientReceiveSubWeaponShot(TankController& who, const Ammo& ammo, int damage,
                                                Vector3 point, Vector3 normal, TankArea hitArea) {
  EventSubWeaponShotReceived.Raise(who, ammo, hitArea);
  who.EventSubWeaponShotHitteded.Raise(*this, ammo, hitArea);
  who.ClientSubWeaponFired(ammo, point, normal, who.UserId() != UserId() && IsAlive());

  if (IsOwnTank()) {
    ShowHitDirection(who);
  } else if (IsClient() && hitArea == TankArea::Front && damage >= 1 && who._tank &&
             IdOf(who._tank->Data()) == kFrontalGunTank) {
    PlayCritical(*this);
  }
  _hitReceived.Raise(ammo, point, normal);
}

void TankController::ClientReceiveDroneShot(const TankController* attacker) {
  // The attacker may be null, in which case no direction is shown.
  if (attacker && IsAlive()) ShowHitDirection(*attacker);
}

void TankController::HitMeDirEffect(const TankController& who) {
  if (IsOwnTank()) ShowHitDirection(who);
}

// Positive for an attacker on the left of the aim.
void TankController::ShowHitDirection(const TankController& attacker) const {
  // Measured from the rotation the turret is turning towards, not from where it points at the
  // moment. An attacker straight ahead on that line gives 0.
  const Vector3 aim = Yaw(_motion.turretTargetRotation) * kForward;
  Hud().HitMe(SignedAngle(attacker.Position() - Position(), aim, kUp));
}

void TankController::PlayCritical(const TankController& target) {
  Hud().PlayCritical(target.UserId());
}

void TankController::PlayMissAttack() {
  // The HUD is left alone on the server.
  if (!IsServer()) Hud().PlayMissAttack(UserId());
}

void TankController::PlaySelfExplosionCountDown(float time) {
  if (!IsServer()) Hud().PlaySelfExplosionCountDown(UserId(), time, IsOwnTank());
}
