// The championship with a store of its own.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

// ChampionshipExtendBattleInfo has one equip list for each of these values, in the same order; a
// new value needs a list there.
enum class BountyItemType { Drone, Pattern, Decal, Ammo, Card, Tech };

struct BountyPackItem {
  UniqueId id;
  int durationHours = 0, num = 0, limit = 0;
  // Stays Drone when nothing sets it, so an unset type cannot be told from a real drone.
  BountyItemType type = BountyItemType::Drone;
  FIELDS(id, durationHours, num, limit, type)
};

struct BountyPack {
  using Item = BountyPackItem;

  std::vector<BountyPackItem> items;
  UniqueId rankUnlocked;
  int price = 0;
  std::string viewType;
  FIELDS(items, rankUnlocked, price, viewType)
};

struct BountyStore {
  std::vector<UniqueId> drone, decorate, ammo;
  FIELDS(drone, decorate, ammo)
};

struct ChampionshipExtend {
  using ItemType = BountyItemType;
  using Pack = BountyPack;
  using Store = BountyStore;

  std::vector<UniqueId> tanks, techTrees;
  // Keyed by id, because a BountyPack holds no id for itself.
  IdMap<BountyPack> packs;
  FIELDS(tanks, techTrees, packs)
};

// Repeats the five fields of BountyPackItem and adds uniqueId, isEquip and expireTime.
struct BountyStockItem {
  UniqueId uniqueId, id;
  int num = 0, limit = 0;
  BountyItemType type = BountyItemType::Drone;
  bool isEquip = false;
  // Empty when no expiry is set, so test it before use.
  std::optional<DateTime> expireTime;
  int durationHours = 0;
  FIELDS(uniqueId, id, num, limit, type, isEquip, expireTime, durationHours)
};

struct ChampionshipExtendBattleInfo {
  using StockItem = BountyStockItem;

  std::string round;
  std::vector<BountyStockItem> stock;
  std::vector<UniqueId> equipDrone, equipPattern, equipDecal, equipAmmo, equipCard, equipTech;
  bool isDouble = false;
  int doubleNum = 0;
  FIELDS(round, stock, equipDrone, equipPattern, equipDecal, equipAmmo, equipCard, equipTech,
         isDouble, doubleNum)
};

}  // namespace HandlerResponses
