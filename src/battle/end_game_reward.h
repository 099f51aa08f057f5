#pragma once

#include <optional>

#include "data/chests/user_chest_slots.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/game_data/battle_rules.h"

// What a match has brought the player, as the results show it. "Premium" is what a VIP gets, and an
// "addition" what the number of tanks in the troop adds.
struct EndGameReward {
  int softCurrency = 0, softCurrencyPremium = 0, hardCurrency = 0;
  int nSoftPacks = 0, nHardPacks = 0, nGasPacks = 0, nScorePacks = 0;
  std::optional<ChestPrize> prize;
  int localTP = 0, localTPPremium = 0, globalTP = 0, globalTPPremium = 0;
  // These two include the coins that were picked up.
  int baseSoftReward = 0, softCurrencyRewardTotalPremium = 0;
  std::optional<HandlerResponses::Metagame::SettlementRewardMultiplier> settlementRewardMultiplier;
  int baseSoftRewardAddition = 0, softRewardVipBonusAddition = 0;
  int globalTechPointsRewardPremiumAddition = 0, globalTechPointsRewardAddition = 0;
  int techPointsRewardPremiumAddition = 0, techPointsRewardAddition = 0;
  std::optional<TokenItemReward> teamReward;
  int teamRank = -1, integral = 0;
};
