/*
 * Turns a tank's raw attributes into the figures shown on screen and into single power numbers.
 * Tank power is armour plus attack; the current power also adds the shares of an equipped drone
 * and of the accessory weapon. The accessory weapon has its own set of figures and its own power,
 * worked out from damage and capacity.
 */
#include "data/tanks/ui_attributes.h"

#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"

UIAttributes UIAttributes::FromTankAttributes(float mass, const TankAttributes& attributes) {
  // Movement grows with force and falls with friction and mass, so neither of those two may be 0.
  // The drone's attack is not set here.
  return {.Armor = attributes.TotalEnergy(),
          .Attack = static_cast<int16_t>(attributes.BaseDamage()),
          .FireSpeed = attributes.RoundsPerMinute(),
          .Movement = (attributes.Force() * TankData::SpeedToMovement) /
                      (attributes.ForwardFriction() * mass)};
}

int UIAttributes::TankPower(float mass, const TankAttributes& attributes) {
  const UIAttributes shown = FromTankAttributes(mass, attributes);
  // Mass affects only movement, which is not part of the sum, so it does not change the power.
  return TruncateToInt(static_cast<double>(shown.Armor) + shown.Attack);
}

int UIAttributes::BaseTankPower(float mass, const TankItem& tank) {
  return TankPower(mass, tank.BaseAttributes());
}

int UIAttributes::MaxTankPower(float mass, const TankItem& tank) {
  return TankPower(mass, tank.MaxedAttributes());
}

int UIAttributes::CurrentTankPower(float mass, const TankItem& tank) {
  double power = TankPower(mass, tank.CurrentAttributes());
  if (tank.EquippedDrone()) {
    const DroneAttributes& drone = tank.EquippedDrone()->BaseAttributesChange();
    const auto damage = static_cast<float>(tank.UpgradedAttributes().BaseDamage());
    // Only the part of the increase above 1 counts, and the share is rounded down before it is
    // added. An attack increase of 1.25, damage of 90 and a power increase of 1.5 give 33.75, so
    // 33.
    power += std::floor((drone.AttackIncrease() - 1) * damage * drone.PowerIncrease());
  }
  return TruncateToInt(power + UIAccessoryWeaponAttribute::CurrentAccessoryWeaponPower(tank));
}

float UIAttributes::GetAttributeValue(UIAttrType type) const {
  switch (type) {
    case UIAttrType::Armor:
      return static_cast<float>(Armor);
    case UIAttrType::Attack:
      return Attack;
    case UIAttrType::FireSpeed:
      return FireSpeed;
    case UIAttrType::Movement:
      return Movement;
    case UIAttrType::Drone:
      return DroneAttack;
    default:
      return 0;
  }
}

UIAccessoryWeaponAttribute UIAccessoryWeaponAttribute::FromTankAttributes(
    const AccessoryAttributes& attributes) {
  // The values are passed by position, so their order must match that of the type's members.
  return {attributes.Damage(), attributes.BulletCapacity(), attributes.BulletReplacementTime(),
          attributes.AttackInterval()};
}

int UIAccessoryWeaponAttribute::AccessoryWeaponPower(const AccessoryAttributes& attributes) {
  // A capacity below 1 counts as one shot: damage 40.5 gives 121 with a capacity of 3, and 40 with
  // a capacity of 0.
  return FloorToInt(attributes.Damage() * std::max(attributes.BulletCapacity(), 1.0f));
}

int UIAccessoryWeaponAttribute::BaseAccessoryWeaponPower(const TankItem& tank) {
  return AccessoryWeaponPower(tank.BaseAccessoryWeaponAttributes());
}

int UIAccessoryWeaponAttribute::CurrentAccessoryWeaponPower(const TankItem& tank) {
  // A tank without an accessory weapon adds nothing to the current power, whatever its attributes
  // hold.
  if (tank.Data()->AccessoryWeaponType() == AccessoryWeapon::Null) return 0;
  return AccessoryWeaponPower(tank.UpgradedAccessoryWeaponAttributes());
}

float UIAccessoryWeaponAttribute::GetAttributeValue(UIAccessoryWeaponAttributeType type) const {
  switch (type) {
    case UIAccessoryWeaponAttributeType::Damage:
      return Damage;
    case UIAccessoryWeaponAttributeType::BulletCapacity:
      return BulletCapacity;
    case UIAccessoryWeaponAttributeType::BulletReplacementTime:
      return BulletReplacementTime;
    case UIAccessoryWeaponAttributeType::AttackInterval:
      return AttackInterval;
    // A type with no figure here reads as 0 instead of raising an error.
    default:
      return 0;
  }
}
