// The section "commander".
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/game_data/purchase_info.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// Every addition starts at 0, so a new one has to be put into FIELDS too, or it stays 0 whatever
// the game data says.
struct CommanderAddition {
  float cdAddition = 0, useTimeAddition = 0, movementAddition = 0, fireSpeedAddition = 0;
  float droneAttackRadiusAddition = 0, droneFireSpeedAddition = 0, droneDamageAddition = 0;
  float apDamageAddition = 0, rocketDamageAddition = 0, heDamageAddition = 0;
  float cdForDefenseAddition = 0, addArmoAddition = 0;
  FIELDS(cdAddition, useTimeAddition, movementAddition, fireSpeedAddition,
         droneAttackRadiusAddition, droneFireSpeedAddition, droneDamageAddition, apDamageAddition,
         rocketDamageAddition, heDamageAddition, cdForDefenseAddition, addArmoAddition)
};

struct CommanderLevel {
  UniqueId id;
  int level = 0;
  // Absent when the level brings no additions, so test it before use. A present one may still hold
  // nothing but zeros.
  std::optional<CommanderAddition> addition;
  PurchaseInfo purchaseInfo;
  FIELDS(id, level, addition, purchaseInfo)
};

// A star has a price of its own, and so has each of its levels. The `level` here belongs to the
// star and is separate from CommanderLevel::level.
struct CommanderStar {
  UniqueId id;
  int level = 0;
  UniqueId skillId;
  PurchaseInfo purchaseInfo;
  std::vector<CommanderLevel> levels;
  FIELDS(id, level, skillId, purchaseInfo, levels)
};

struct CommanderRole {
  UniqueId id;
  std::vector<CommanderStar> stars;
  FIELDS(id, stars)
};

// The root of a tree: roles own stars, and stars own levels, all by value, so copying this record
// copies the whole tree. It is disabled until `enable` is read as true. When the section is there
// but `roles` is not, the reader of the document notes "commander.roles" as lacking.
struct CommanderInfo {
  using RoleInfo = CommanderRole;
  using StarInfo = CommanderStar;
  using LevelInfo = CommanderLevel;
  using Addition = CommanderAddition;

  bool enable = false;
  UniqueId levelUnlocked;
  float subscriptionRatio = 0;
  Email::Annex unLockReward;
  std::vector<CommanderRole> roles;
  FIELDS(enable, levelUnlocked, subscriptionRatio, unLockReward, roles)
};

}  // namespace HandlerResponses::Metagame
