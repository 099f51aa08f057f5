/*
 * Works out a shot's damage in steps. `HitArea` sorts the hit by side, and `ShellDamage` uses that
 * side for the target's armor and the attacker's bonus before it applies the energy factor.
 * `DamageThroughArmor` takes a share off a given damage, and `Dodges` is a separate draw.
 */
#include "battle/tank/damage_rules.h"

#include "battle/battle_random.h"
#include "battle/tank/tank_motion.h"
#include "data/tanks/tank_attributes.h"

namespace {

float ByArea(TankArea area, float front, float back, float side) {
  switch (area) {
    case TankArea::Front:
      return front;
    case TankArea::Back:
      return back;
    case TankArea::Side:
      return side;
    default:
      return 1;
  }
}

}  // namespace

TankArea HitArea(float hullRotation, Vector3 hitNormal) {
  const float ahead = glm::dot(hitNormal, Yaw(hullRotation) * kForward);
  // For unit vectors 0.5 is the cosine of 60 degrees, so front and back each reach 60 degrees to
  // either side. Exactly 0.5 is still a side hit.
  return ahead > 0.5f ? TankArea::Front : ahead < -0.5f ? TankArea::Back : TankArea::Side;
}

float AreaDamageMultiplier(const TankAttributes& attacker, TankArea area) {
  return ByArea(area, attacker.FrontDamageMultiplier(), attacker.BackDamageMultiplier(),
                attacker.SideDamageMultiplier());
}

float EnergyDamageMultiplier(const TankAttributes& attacker, float energyRatio) {
  // A ratio of 0.4 gets the low factor, 0.5 to just below 1 gets 1, and 1 the full one.
  if (energyRatio < 0.5f) return attacker.LowEnergyDamageMultiplier();
  return energyRatio >= 1 ? attacker.FullEnergyDamageMultiplier() : 1;
}

int ShellDamage(const TankAttributes& attacker, const TankAttributes& target, TankArea area,
                float energyRatio) {
  const float armor = ByArea(area, target.FrontArmorMultiplier(), target.BackArmorMultiplier(),
                             target.SideArmorMultiplier());
  // Rounded up here and again below, which can change the result: 101 base damage with armor 0.5
  // gives 51, and an energy factor of 1.5 makes it 77. A single rounding would give 76.
  const float byArea = std::ceil(AreaDamageMultiplier(attacker, area) *
                                 (armor * static_cast<float>(attacker.BaseDamage())));
  return CeilToInt(EnergyDamageMultiplier(attacker, energyRatio) * byArea);
}

int DamageThroughArmor(int damage, float armor, float penetration) {
  // Damage 101, armor 0.75 and penetration 0.25 absorb 50.5, rounded up to 51, and leave 50.
  // Penetration above the armor absorbs nothing and adds nothing.
  const int absorbed = CeilToInt(Clamp01(armor - penetration) * static_cast<float>(damage));
  // As a float, a very large damage may have been rounded up.
  return damage > 0 ? std::max(damage - absorbed, 0) : damage - absorbed;
}

// A dodge below 1 returns before the draw and does not advance the random sequence.
bool Dodges(int dodge) { return dodge >= 1 && BattleRandom::Current().Range(0, 100) <= dodge; }
