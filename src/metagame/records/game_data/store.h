// The section "store", and the battle packs.
#pragma once

#include "metagame/records/game_data/chests.h"
#include "metagame/records/game_data/pack.h"
#include "metagame/records/game_data/purchase_info.h"
#include "metagame/records/game_data/tank.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct Ammo {
  int limit = 0;
  std::string rarity;
  FIELDS(limit, rarity)
};

// One record for tokens of different uses: roleId, star and level sit beside the times and the
// discount. None of them is optional, so those that don't apply to a token just keep 0 or an empty
// value.
struct Token {
  std::string conversionType;
  int conversionRates = 0;
  std::string resetTime;
  UniqueId roleId;
  int star = 0, level = 0, durationHours = 0, seconds = 0, limit = 0;
  float discount = 0;
  FIELDS(conversionType, conversionRates, resetTime, roleId, star, level, durationHours, seconds,
         limit, discount)
};

// A pattern, a decal or a trail.
struct Custom {
  // durationHours is a float here and in Drone, but an int in the clan's cards and chests, so
  // handing it on as an int cuts off a fraction: 1.5 becomes 1.
  float armorIncrease = 0, attackIncrease = 0, movementIncrease = 0, durationHours = 0;
  float fireSpeedIncrease = 0;
  PurchaseInfo purchaseInfo;
  UniqueId rankUnlocked;
  // Kept as text, so parse them before comparing them with a time.
  std::string startDate, endDate;
  bool availableInChests = false, affectedByVIP = false;
  int requiredTier = 0;
  std::string rarity;
  bool isNew = false;
  FIELDS(armorIncrease, attackIncrease, movementIncrease, durationHours, fireSpeedIncrease,
         purchaseInfo, rankUnlocked, startDate, endDate, availableInChests, affectedByVIP,
         requiredTier, rarity, isNew)
};

// Has two groups of bonuses, those with the prefix "base" and those without. attackIncrease and
// fireSpeedIncrease occur in both, so take care which one a formula means. Unlike Custom it has no
// start or end date.
struct Drone {
  float baseMoveSpeed = 0, baseVisualAreaRadius = 0, baseAttackIncrease = 0;
  float baseFireSpeedIncrease = 0, basePowerIncrease = 0, armorIncrease = 0, attackIncrease = 0;
  float movementIncrease = 0, durationHours = 0;
  bool isNew = false;
  float fireSpeedIncrease = 0;
  PurchaseInfo purchaseInfo;
  UniqueId rankUnlocked;
  bool availableInChests = false, affectedByVIP = false, requiresPremium = false;
  int requiredTier = 0;
  std::string rarity;
  FIELDS(baseMoveSpeed, baseVisualAreaRadius, baseAttackIncrease, baseFireSpeedIncrease,
         basePowerIncrease, armorIncrease, attackIncrease, movementIncrease, durationHours, isNew,
         fireSpeedIncrease, purchaseInfo, rankUnlocked, availableInChests, affectedByVIP,
         requiresPremium, requiredTier, rarity)
};

struct Coupon {
  int expirationHours = 0, inventoryExpirationTime = 0;
  // Maps one id to another. The whole map may be absent, so test the optional before looking an id
  // up.
  std::optional<IdMap<UniqueId>> couponerizingMap;
  FIELDS(expirationHours, inventoryExpirationTime, couponerizingMap)
};

struct HcVipReward {
  int expirationHours = 0, hcReward = 0;
  FIELDS(expirationHours, hcReward)
};

struct PiggyBankPeriodsData {
  std::string iap;
  int minBuyLoad = 0, maxCapacity = 0;
  FIELDS(iap, minBuyLoad, maxCapacity)
};

// The one optional part of Store. When it is there, periodsBanks is required in it.
struct PiggyBank {
  int minUserBattlesTillSavingsBegin = 0, maxPiggyBanksPerUser = 0, battleDeposit = 0;
  int upgradeDeposit = 0, expirationHours = 0;
  std::string maxUserCreationDate;
  std::vector<PiggyBankPeriodsData> periodsBanks;
  FIELDS(minUserBattlesTillSavingsBegin, maxPiggyBanksPerUser, battleDeposit, upgradeDeposit,
         expirationHours, maxUserCreationDate, periodsBanks)
};

// Maps each kind of goods by id, so a lookup needs both the kind and the id. All members but
// piggyBank are in the reader's table, so an absent one is noted as lacking, for example
// "store.tank", and is not just taken for an empty map.
struct Store {
  IdMap<Tank> tank;
  IdMap<Pack> pack;
  // Patterns, decals and trails share the type Custom, which doesn't say which of them an entry
  // is. Code that passes one on has to remember the map it came from.
  IdMap<Custom> pattern, decal;
  IdMap<Chest> chest;
  IdMap<Coupon> iapCoupon, cashCoupon;
  IdMap<HcVipReward> hcVipReward;
  IdMap<Ammo> ammo;
  IdMap<Token> token;
  IdMap<Drone> drone;
  IdMap<Custom> trail;
  std::optional<PiggyBank> piggyBank;
  FIELDS(tank, pack, pattern, decal, chest, iapCoupon, cashCoupon, hcVipReward, ammo, token, drone,
         trail, piggyBank)
};

using Trail = Custom;

// All prizes are optional, so a pack states just what it gives, and adding them up has to skip the
// absent ones. Each crate has a member of its own and not an entry in a list, so a new sort needs
// a member and its name in FIELDS.
struct BattlePackPrizes {
  std::optional<int> hardCurrency, softCurrency, bronzeCrate, silverCrate, goldCrate;
  std::optional<int> platinumCrate, diamondCrate, techTreePoints;
  std::optional<UniqueId> unlimitedEnergy;
  FIELDS(hardCurrency, softCurrency, bronzeCrate, silverCrate, goldCrate, platinumCrate,
         diamondCrate, techTreePoints, unlimitedEnergy)
};

// Belongs to Document::battlePacks, a list at the root of the data and not a part of Store. It
// therefore carries its id itself and is found by a scan.
struct BattlePack {
  UniqueId id;
  int level = 0, expirationTime = 0, points = 0, cost = 0;
  BattlePackPrizes prizes;
  FIELDS(id, level, expirationTime, points, cost, prizes)
};

}  // namespace HandlerResponses::Metagame
