/*
 * Describes what a pack gives and what it costs. The content is spread over lists of ids, lists
 * with amounts and optional numbers, while the price is a PurchaseInfo of its own. Names such as
 * `hard` and `tankShred` occur in both: directly in Pack they are content, within purchaseInfo
 * they are price. The records are plain values, so a copy shares no lists with its source.
 */
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/game_data/chests.h"
#include "metagame/records/game_data/purchase_info.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// The price and content of a pack or an offer.
struct Pack {
  std::vector<UniqueId> tanks, decals, patterns, chests, coupons, hcVipRewards, trails;
  std::vector<ItemAmount> ammo;
  // Optional so that "gives none" can be told from a given 0. Test before reading, or use
  // value_or(0) for sums.
  std::optional<int> hard, soft, energy, vipDays, vipPoints, freeEnergyDays, freeEnergyHours;
  std::optional<int> nicknameChanges, techPoints;
  PurchaseInfo purchaseInfo;
  UniqueId rankUnlocked;
  int expirationHours = 0;
  std::string category;
  bool isDoubleActivity = false, fullLevelTank = false;
  std::optional<int> tankShred, pointCurrency;
  UniqueId tankShredOne, originalPack;
  bool tankShredHasActiveTime = false;
  UniqueId id;
  std::string name;
  // Whole chest records, in contrast to `chests` above, which has just ids to look up.
  std::vector<Chest> chestRewards;
  std::optional<int> score;
  std::vector<UniqueId> drones;
  std::vector<TokenReward> tokens;

  // Copies member by member, lists included, so the result can be changed without touching the
  // original, such as an entry of the store's map. It costs a full copy at each call.
  Pack Clone() const { return *this; }

  FIELDS(tanks, decals, patterns, chests, coupons, hcVipRewards, trails, ammo, hard, soft, energy,
         vipDays, vipPoints, freeEnergyDays, freeEnergyHours, nicknameChanges, techPoints,
         purchaseInfo, rankUnlocked, expirationHours, category, isDoubleActivity, fullLevelTank,
         tankShred, pointCurrency, tankShredOne, originalPack, tankShredHasActiveTime, id, name,
         chestRewards, score, drones, tokens)
};

using AmmoItem = ItemAmount;

}  // namespace HandlerResponses::Metagame
