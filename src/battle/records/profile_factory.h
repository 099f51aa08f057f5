#pragma once

#include <memory>

#include "core/types/unique_id.h"
#include "engine/base/ordered_map.h"
#include "engine/fields/fields.h"
#include "profile/fwd.h"

namespace TankNetwork {

// A public profile in the form in which it is sent: ids and numbers only. An empty id means that
// there is no such item.
struct ProfileFactory {
  struct TankUpgradeLevels {
    uint8_t Muzzle = 0, Turret = 0, Chassis = 0, Track = 0, Engine = 0, AccessoryWeapon = 0;
    FIELDS(Muzzle, Turret, Chassis, Track, Engine, AccessoryWeapon)
  };
  struct Slot {
    UniqueId Tank;
    TankUpgradeLevels Levels;
    UniqueId Decal, Pattern, TechNode, Drone, Trail;
    FIELDS(Tank, Levels, Decal, Pattern, TechNode, Drone, Trail)
  };
  struct Totals {
    int32_t Battles = 0, Wins = 0, Loses = 0, Kills = 0, Deaths = 0;
    int32_t ShotsFired = 0, ShotsHit = 0, DistanceDriven = 0, Score = 0;
    FIELDS(Battles, Wins, Loses, Kills, Deaths, ShotsFired, ShotsHit, DistanceDriven, Score)
  };
  struct Commander {
    UniqueId roleId;
    int32_t star = 0, level = 0;
    FIELDS(roleId, star, level)
  };

  static ProfileFactory Of(const User::Profile& profile);
  // Whether the index names a slot that holds a tank.
  bool HasEquippedTank() const;
  // Builds the profile with the current catalogue. An unknown tank becomes the catalogue's first
  // one; other unknown items are left out.
  std::shared_ptr<User::Profile> Create() const;

  UniqueId PublicId, CountryFlagId, RankId;
  bool IsPrime = false;
  std::string NickName;
  int32_t VipLevel = 0;
  bool IsVip = false, IsVipHide = false;
  std::string ClanName;
  std::vector<UniqueId> BattleDeck;
  Totals Stats;
  int32_t EquippedTankIndex = 0;
  std::vector<Slot> EquippedTanks;
  OrderedMap<UniqueId, int32_t> Ammo, Cards;
  std::vector<UniqueId> BountyWarEquippedTechNodes;  // The types of the nodes, by slot.
  bool EnableBountyWarTechNodes = false, IsDouble = false;
  std::vector<Commander> UserCommanders;
  FIELDS(PublicId, CountryFlagId, RankId, IsPrime, NickName, VipLevel, IsVip, IsVipHide, ClanName,
         BattleDeck, Stats, EquippedTankIndex, EquippedTanks, Ammo, Cards,
         BountyWarEquippedTechNodes, EnableBountyWarTechNodes, IsDouble, UserCommanders)
};

}  // namespace TankNetwork
