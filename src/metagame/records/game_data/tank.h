// A tank of the section "store".
#pragma once

#include "metagame/records/game_data/purchase_info.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct Upgrade {
  UniqueId id;
  int level = 0;
  float armorIncrease = 0, attackIncrease = 0, movementIncrease = 0, fireSpeedIncrease = 0;
  float damage = 0, bulletCapacity = 0, bulletReplacementTime = 0, attackInterval = 0;
  PurchaseInfo purchaseInfo;
  FIELDS(id, level, armorIncrease, attackIncrease, movementIncrease, fireSpeedIncrease, damage,
         bulletCapacity, bulletReplacementTime, attackInterval, purchaseInfo)
};

struct Upgrades {
  std::vector<Upgrade> muzzle, turret, chassis, engine, track, accessoryWeapon;
  FIELDS(muzzle, turret, chassis, engine, track, accessoryWeapon)
};

struct TechTreeNode {
  std::string type;
  UniqueId id;
  int level = 0;
  UniqueId dependsOnId;
  PurchaseInfo purchaseInfo;
  FIELDS(type, id, level, dependsOnId, purchaseInfo)
};

struct Tank {
  int tier = 0;
  float turnForce = 0, force = 0, forwardFriction = 0, rotationFriction = 0, roundsPerMinute = 0;
  float turretSpeed = 0;
  int totalEnergy = 0, baseDamage = 0;
  float frontArmorMultiplier = 0, sideArmorMultiplier = 0, rearArmorMultiplier = 0, damage = 0;
  float bulletCapacity = 0, bulletReplacementTime = 0, attackInterval = 0;
  PurchaseInfo purchaseInfo;
  Upgrades upgrades;
  std::vector<TechTreeNode> techTree;
  UniqueId rankUnlocked;
  std::optional<std::vector<UniqueId>> medalsRequirements, activityRequirements;
  bool requiresPremium = false;
  FIELDS(tier, turnForce, force, forwardFriction, rotationFriction, roundsPerMinute, turretSpeed,
         totalEnergy, baseDamage, frontArmorMultiplier, sideArmorMultiplier, rearArmorMultiplier,
         damage, bulletCapacity, bulletReplacementTime, attackInterval, purchaseInfo, upgrades,
         techTree, rankUnlocked, medalsRequirements, activityRequirements, requiresPremium)
};

}  // namespace HandlerResponses::Metagame
