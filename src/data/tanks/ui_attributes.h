// A tank as the screens show it: four attributes and one figure, its power.
#pragma once

#include <cstdint>

#include "data/fwd.h"

struct AccessoryAttributes;

enum class UIAttrType { Armor, Attack, FireSpeed, Movement, Drone, ExtraArmor, no };
enum class UIAccessoryWeaponAttributeType {
  Null,
  Damage,
  BulletCapacity,
  BulletReplacementTime,
  AttackInterval
};

struct UIAttributes {
  static UIAttributes FromTankAttributes(float mass, const TankAttributes& attributes);

  // Armour plus attack.
  static int TankPower(float mass, const TankAttributes& attributes);
  static int BaseTankPower(float mass, const TankItem& tank);
  static int MaxTankPower(float mass, const TankItem& tank);
  // With all equipment, and what the drone and the accessory weapon add.
  static int CurrentTankPower(float mass, const TankItem& tank);

  float GetAttributeValue(UIAttrType type) const;

  int Armor = 0;
  int16_t Attack = 0;
  float FireSpeed = 0, Movement = 0;
  int16_t DroneAttack = 0;  // Only the attribute window fills it.
};

struct UIAccessoryWeaponAttribute {
  static UIAccessoryWeaponAttribute FromTankAttributes(const AccessoryAttributes& attributes);

  // The damage of one load.
  static int AccessoryWeaponPower(const AccessoryAttributes& attributes);
  static int BaseAccessoryWeaponPower(const TankItem& tank);
  // 0 for a tank without one.
  static int CurrentAccessoryWeaponPower(const TankItem& tank);

  float GetAttributeValue(UIAccessoryWeaponAttributeType type) const;

  float Damage = 0, BulletCapacity = 0, BulletReplacementTime = 0, AttackInterval = 0;
};
