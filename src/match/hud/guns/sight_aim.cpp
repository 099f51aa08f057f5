/*
 * Colours the crosshair by the damage bonus that a shot at the present target would have, and
 * writes distance and bonus beside it. SetHit stores the hit and its tank; OnFrame then picks the
 * friendly or the normal sight and passes the tank to UpdateSight, which works out the bonus for
 * colour and label. SetUp gives the tank and team that targets are compared with.
 */
#include "match/hud/guns/sight_aim.h"

#include "app/session.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/hud/guns/reload_rings.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(SightAim);

void SightAim::SetUp(TankController& tank) {
  _tank = &tank;
  _team = tank.Team();
}

void SightAim::SetHit(const RaycastHit* hit) {
  _hit = hit ? *hit : RaycastHit{};
  // The hit itself is already stored above, as its point changes while the gun sweeps over one
  // collider; only the search for the tank is saved.
  if (_hit.collider == _hitCollider.Get()) return;
  _hitCollider = _hit.collider;
  _hitTank = hit ? hit->collider->Object().GetComponentInParent<TankController>() : nullptr;
}

SceneObject* SightAim::HitObject() const {
  return _hitCollider ? &_hitCollider->Object() : nullptr;
}
ReloadRings& SightAim::Rings() const { return *_rings; }

void SightAim::SetAimToTarget() {
  if (ActiveInHierarchy()) Start(SetInterpolateOff());
}

Routine SightAim::SetInterpolateOff() {
  _interpolate = false;
  co_await NextFrame{};
  _interpolate = true;
}

bool SightAim::IsTeamMate(const TankController& tank) const {
  // Without teams nobody is a mate, even if both tanks carry None.
  return _team != GameTeam::None && tank.Team() == _team;
}

void SightAim::OnFrame() {
  const bool onHull = _hitCollider && _hitCollider->Object().layer == Layers::Tank;
  const TankController* target = onHull ? _hitTank.Get() : nullptr;
  const bool friendly = target && IsTeamMate(*target);
  _crosshairImage->SetActive(!friendly);
  _highlightImage->SetActive(!friendly);
  _friendlyImage->SetActive(friendly);
  UpdateSight(target);
}

void SightAim::UpdateSight(const TankController* target) {
  const bool onFoe =
      target && _tank && target->IsAlive() && target != _tank.Get() && !IsTeamMate(*target);
  const int distance = onFoe ? _tank->DistanceTo(*target) : 0;
  const float bonus = onFoe ? _tank->CalculateDamageMultiplier(*target, _hit, distance) : 0;
  const Color color = InterpolateSightColor(bonus, _tank && _tank->CanFire());
  _crosshairImage->SetColor(color);
  _highlightImage->SetColor(color);
  _distanceText->SetActive(onFoe && !target->IsInBlinding &&
                           App::UserProfile().PublicId() != UniqueId::Empty);
  if (_distanceText->ActiveSelf()) ShowDistance(distance, bonus);
}

void SightAim::ShowDistance(int distance, float bonus) {
  // The ammunition belongs to the key because the tip depends on its range: a switch must rewrite
  // the label even at the same distance and bonus.
  const decltype(_written) reading{distance, bonus, &*_tank->SelectedAmmo()};
  if (std::exchange(_written, reading) == reading) return;
  const std::string tip = GetCalculateDamageMultilierTips(bonus);
  _distanceText->SetText(LocalizationKey("hud.sight.metres").GetLocalized(distance) +
                         (tip.empty() ? "" : " " + tip));
}

Color SightAim::InterpolateSightColor(float bonus, bool canFire) const {
  const ColorEntry& end = bonus < _neutralDamage.modifier ? _lowestDamage : _highestDamage;
  // With a modifier of 0.5 at the end, a bonus of 0.25 gives the colour halfway. A negative bonus
  // over a negative modifier gives a positive share too.
  const float share = bonus == _neutralDamage.modifier ? 0 : Clamp01(bonus / end.modifier);
  return Lerp(_neutralDamage.color, end.color, share).WithAlpha(canFire ? 1 : 0.5f);
}

std::string SightAim::GetCalculateDamageMultilierTips(float bonus) {
  using enum AmmoData::DistanceBias::RangeType;
  if (bonus > 0) {
    _distanceText->SetColor(_highestDamage.color);
    return fmt::format("({})", _damageKey.GetLocalized(RoundToInt(bonus * 100)));
  }
  const auto range = _tank->SelectedAmmo()->DistanceMultiplier().range;
  _distanceText->SetColor(range == None ? _neutralDamage.color : _lowestDamage.color);
  if (range == None) return "";
  // Ammunition with a Long range blames a target that is too close, the other kind one that is too
  // far.
  return fmt::format("({})", (range == Long ? _tooCloseKey : _tooFarAwayKey).GetLocalized());
}
