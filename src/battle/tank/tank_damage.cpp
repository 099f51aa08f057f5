/*
 * Works out what a shot takes from a tank and books the result. A server registration method
 * calculates the damage, hands it to InflictDamage and passes the outcome on to the client
 * feedback. InflictDamage wraps the figure in a Hit, raises the events around it and ends in
 * ApplyHit, which lowers the energy and cuts the Hit down to what was really taken. ApplyHit also
 * keeps a total per attacker in _damagesReceived, from which HandleAssist later picks the assist.
 */
#include "battle/records/battle_profile.h"
#include "battle/tank/damage_rules.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_modifier.h"

namespace {

// The second operand is 64 bits wide, so the sum of two int values cannot overflow before
// TruncateToInt brings it back to int.
int SaturatingSum(int a, int64_t b) { return TruncateToInt(static_cast<double>(a + b)); }

TankAttributesChange CommandersChange(const TankController& shooter, const AmmoData& ammo) {
  const auto& commanders = shooter.Tank()->CommanderModifier();
  return commanders ? commanders->ShellChange(ammo) : TankAttributesChange::One;
}

}  // namespace

TankArea TankController::CalculateHitArea(Vector3 hitNormal) const {
  // A client measures against the rotation last received from the server, not against the one it
  // has simulated itself.
  return HitArea(IsClient() ? _receivedStateFromServer.rotation : _motion.rotation, hitNormal);
}

// Called on the target. The changes from ammo and commander are gathered in the attacker's
// calculator and applied to his base attributes in one step, whereas CalculateDamageBySubWeapon
// multiplies them one after the other.
int TankController::CalculateDamage(const TankController& attacker, const Ammo& ammo,
                                    TankArea hitArea, float distance) const {
  auto calculator = attacker.AttributeChangeCalculator();
  calculator.Additive(ammo->CalculateChanges(distance));
  calculator.Additive(CommandersChange(attacker, *ammo));
  return ShellDamage(attacker.BaseAttributes() * calculator.Calculate(), _currentAttributes,
                     hitArea, EnergyRatio());
}

int TankController::CalculateDamageBySubWeapon(TankController& attacker, const Ammo& ammo,
                                               TankArea hitArea, float distance) {
  const AccessoryAttributes weapon = attacker.WeaponAttributes() *
                                     ammo->CalculateChanges(distance) *
                                     CommandersChange(attacker, *ammo);
  // Listeners get the plain weapon for reference and the answer to work on. Only the answer is
  // read afterwards, and with no listener it equals the weapon.
  AccessoryAttributes answer = weapon;
  attacker.EventCalculateDamageBySubWeapon.Raise(attacker, *this, ammo, hitArea, weapon, answer);
  // Rounded up, so that 10.2 becomes 11 and a small positive fraction still does 1.
  return CeilToInt(answer.Damage());
}

int TankController::CalculateHighestDamage(const TankController& attacker, const Ammo& ammo) const {
  const auto at = [&](TankArea area) {
    return CalculateDamage(attacker, ammo, area, static_cast<float>(DistanceTo(attacker)));
  };
  return std::max({at(TankArea::Front), at(TankArea::Back), at(TankArea::Side)});
}

// Called on the shooter, unlike CalculateDamage. It adds up how far each factor is from 1, so 0
// means no change: factors of 1.2, 1, 1.1 and 0.9 give 0.2 + 0 + 0.1 - 0.1 = 0.2.
float TankController::CalculateDamageMultiplier(const TankController& target, const RaycastHit& hit,
                                                int distance) const {
  return (EnergyDamageMultiplier(_currentAttributes, target.EnergyRatio()) - 1) +
         (AreaDamageMultiplier(_currentAttributes, target.CalculateHitArea(hit.normal)) - 1) +
         (1.f * SelectedAmmo()->CalculateModifier(static_cast<float>(distance)) - 1) +
         (1.f * CommandersChange(*this, *SelectedAmmo()).BaseDamage() - 1);
}

Hit TankController::ServerRegisterUserShot(TankController& who, const Ammo& ammo, Vector3 point,
                                           Vector3 normal, TankArea hitArea) {
  const auto distance = static_cast<float>(DistanceTo(who));
  const Hit hit =
      InflictDamage(CalculateDamage(who, ammo, hitArea, distance), who, ShotDamageSource(ammo));

  auto& stats = who._profile->Stats();
  stats.AddHit(ammo->UniqueId(), distance);
  stats.frontHits += hitArea == TankArea::Front;
  stats.backHits += hitArea == TankArea::Back;
  stats.sideHits += hitArea == TankArea::Side;
  // InflictDamage has already reduced the hit to the energy really taken, so a shot of 500 on a
  // tank with 120 left counts as 120.
  stats.AddDamage(hit.Damage);
  ClientReceiveShot(who, ammo, hit.Damage, point, normal, hitArea);
  return hit;
}

Hit TankController::ServerRegisterUserSubWeaponShot(TankController& who, const Ammo& ammo,
                                                    Vector3 point, Vector3 normal,
                                                    TankArea hitArea) {
  // The figure is fixed before EventBeforeSubWeaponHited is raised, so listeners to that event
  // cannot change it.
  const int damage =
      CalculateDamageBySubWeapon(who, ammo, hitArea, static_cast<float>(DistanceTo(who)));
  who.EventBeforeSubWeaponHited.Raise(who, ammo, true);
  const Hit hit = InflictDamage(damage, who, ShotDamageSource(ammo), false, true);
  ClientReceiveSubWeaponShot(who, ammo, hit.Damage, point, normal, hitArea);
  return hit;
}

Hit TankController::InflictDamage(int damage, TankController& who, DamageSource source,
                                  bool isDrone, bool isSubweapon, bool isKill) {
  Hit hit(damage, who, std::move(source));
  // Runs before the listeners. Damage that an interceptor sets later is not checked again.
  LockBloodCheck(hit);
  FirstEventPostHitInterceptor.Raise(hit);
  who.EventAfterHited.Raise(who, hit, isSubweapon);
  EventInjured.Raise(who, hit.Source(), isDrone, isSubweapon, hit);
  if (isSubweapon) who.EventAfterSubWeaponHited.Raise(*this, hit, true);
  // A hit flagged as a kill skips this interceptor, but still passes the ones before and after it.
  if (!isKill) EventHitInterceptor.Raise(hit);
  EventPostHitInterceptor.Raise(hit);
  hit.IsSubWeapon = isSubweapon;
  ApplyHit(hit);
  who.IsDragonLuParry = false;  // Set for one hit only.
  if (isDrone) who.DroneHitAction.Raise();
  return hit;
}

void TankController::LockBloodCheck(Hit& hit) const {
  // Damage equal to the energy is lethal too: with 50 energy left, 49 goes through and 50 is
  // turned into 0.
  if (!_offlinePlay || !_offlineLocalPlayer || _isBot || hit.Damage < _energy) return;
  Log::Debug("Offline Battle Lock Blood - Damage:{}", hit.Damage);
  hit.Damage = 0;
}

void TankController::InterceptHitWithArmor(Hit& hit) {
  // Changes the hit in place, so it has to run before ApplyHit reads the damage.
  hit.Damage =
      DamageThroughArmor(hit.Damage, ArmorModifier.Current(), hit.Source().ArmorPenetration());
}

void TankController::ApplyHit(Hit& hit) {
  // Caps what is credited at the energy left. With 120 energy and 500 damage, taken is 120, while
  // SetEnergy is given the full difference of -380.
  const int taken = std::min(_energy, hit.Damage);
  SetEnergy(SaturatingSum(_energy, -int64_t{hit.Damage}));

  TankController& attacker = hit.Attacker();
  const auto entry = std::ranges::find(_damagesReceived, &attacker,
                                       [](const auto& dealt) { return dealt.first.Get(); });
  if (entry == _damagesReceived.end())
    _damagesReceived.emplace_back(&attacker, taken);
  else
    entry->second = SaturatingSum(entry->second, taken);

  if (taken > 0) _currentTimeWithoutDamage = 0;
  // Must come before both events, so that their listeners see the energy taken and not the raw
  // damage.
  hit.Damage = taken;
  EventHitReceived.Raise(*this, hit);
  attacker.EventHitInflicted.Raise(*this, hit);
}

// Only the attacker who has done most damage can get an assist. Of several equal ones, it is the
// first.
void TankController::HandleAssist(const TankController& who) {
  const auto best = std::ranges::max_element(_damagesReceived, {},
                                             [](const auto& dealt) { return dealt.second; });
  // If the top entry belongs to who, nobody gets the assist, as the runner-up is not tried. The
  // handle is tested before it is used, since it may be empty.
  const bool counts = best != _damagesReceived.end() && best->second > 0 &&
                      best->second >= MaxEnergy() / 2 && best->first &&
                      best->first->UserId() != who.UserId();
  _assisted = counts ? best->first : nullptr;
}

void TankController::ClearAssists() {
  _damagesReceived.clear();
  _assisted = nullptr;
}

void TankController::SetComboMultiplier(int combo) {
  _comboMultiplier = Clamp(combo, 0, 99);
  int& highest = _profile->Stats().maxComboMultiplier;
  highest = std::max(highest, _comboMultiplier);
}
