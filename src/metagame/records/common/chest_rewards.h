/*
 * Describes what an opened chest pays out, as read from the server and completed by the client.
 * Currencies and cards sit in the reward record itself, while patterns, ammunition, drones and the
 * like sit in a nested prize record. Wrappers carry one such reward or a list of them.
 */
#pragma once

#include "metagame/records/common/badges.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/record.h"

class DiscountCouponData;

namespace HandlerResponses {

struct ChestPrizes {
  using Custom = ItemDuration;
  using Drone = ItemDuration;
  using Trail = ItemDuration;
  using Ammo = ItemAmount;
  using Token = ItemAmount;

  std::vector<ItemDuration> patternDecal;
  std::vector<UniqueId> unlimitedEnergy;
  std::vector<ItemAmount> ammo;
  std::vector<ItemDuration> drones, trails;
  std::vector<ItemAmount> tokens;
  FIELDS(patternDecal, unlimitedEnergy, ammo, drones, trails, tokens)
};

// The content of one opened chest, or of one reward.
struct ChestRewards {
  using SpecialPrizes = ChestPrizes;

  IdMap<int> cards;
  int softCurrency = 0, hardCurrency = 0, score = 0, unlimitedEnergyTime = 0, techTreePoints = 0;
  // The capital P is part of the name listed in FIELDS, so renaming the member changes the mapped
  // name.
  int tankShredCurrency = 0, PointCurrency = 0;
  ChestPrizes specialPrizes;
  std::string error;
  UniqueId chestId;
  std::optional<ChampionshipMedal> championshipMedal;
  std::vector<UniqueId> chestIds;

  // Filled by the client, never by the server.
  std::vector<Def<DiscountCouponData>> coupons;
  // Unlike specialPrizes.tokens, which hold ids, these hold definitions. Neither this list nor
  // coupons appears in FIELDS, so the mapping does not touch them.
  std::vector<TokenItemReward> tokens;

  FIELDS(cards, softCurrency, hardCurrency, score, unlimitedEnergyTime, techTreePoints,
         tankShredCurrency, PointCurrency, specialPrizes, error, chestId, championshipMedal,
         chestIds)
};

struct ChestRewardsContent {
  std::vector<ChestRewards> chestRewards;
  FIELDS(chestRewards)
};

using ChestRewardsTemp = ChestRewardsContent;

using ClanShareRewardResult = ChestRewardsContent;

struct ChestDeliveredByPush {
  ChestRewards chestRewards;
  FIELDS(chestRewards)
};

}  // namespace HandlerResponses

extern template const Type& engine::TypeOf<HandlerResponses::ChestRewards>();
