// What a player owns.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct UserPartsLevels {
  int track = 0, engine = 0, muzzle = 0, turret = 0, chassis = 0, accessoryWeapon = 0;
  FIELDS(track, engine, muzzle, turret, chassis, accessoryWeapon)
};

struct UserTechUpgrade {
  UniqueId upgradeId;
  FIELDS(upgradeId)
};

struct UserTank {
  UniqueId tankId;
  UserPartsLevels partsLevels;
  int techTreePoints = 0;
  std::optional<UniqueId> techSkill;
  std::vector<UserTechUpgrade> techUpgrades;
  FIELDS(tankId, partsLevels, techTreePoints, techSkill, techUpgrades)
};

// One owned copy of a decal, pattern, drone or trail. The `equipped` lists name it by `id`.
struct UserCustom {
  UniqueId id;
  DateTime expiresAt;
  std::optional<DateTime> expiresAtNoVip, boughtTime;
  int requiredTier = 0;
  FIELDS(id, expiresAt, expiresAtNoVip, boughtTime, requiredTier)
};

struct UserDecal : UserCustom {
  UniqueId decalId;
  FIELDS_AND(UserCustom, decalId)
};

struct UserPattern : UserCustom {
  UniqueId patternId;
  FIELDS_AND(UserCustom, patternId)
};

struct UserDrone : UserCustom {
  UniqueId droneId;
  FIELDS_AND(UserCustom, droneId)
};

struct UserTrail : UserCustom {
  UniqueId trailId;
  FIELDS_AND(UserCustom, trailId)
};

struct UserChestSlot {
  UniqueId itemId;
  std::string rarity;
  std::optional<DateTime> timeOpened, deliverTime, deliverTimeNoVip;
  FIELDS(itemId, rarity, timeOpened, deliverTime, deliverTimeNoVip)
};

// An order that has not been claimed. `itemType` tells what kind of thing `itemId` names.
struct UserOrder {
  UniqueId id, itemId;
  std::string itemType;
  bool claimed = false;
  std::optional<DateTime> claimedAt;
  DateTime deliverTime, deliverTimeNoVip, timestamp;
  FIELDS(id, itemId, itemType, claimed, claimedAt, deliverTime, deliverTimeNoVip, timestamp)
};

}  // namespace HandlerResponses
