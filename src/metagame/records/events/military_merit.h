/*
 * Holds a player's battle pass, and the answer that brings such a pass together with rewards.
 */
#pragma once

#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/game_data/military_merit.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// The player's battle pass of one category.
struct MilitaryMerit {
  int round = 0, category = 0;
  float discount = 0;
  UniqueId eventId;
  DateTime dailyResetTime;
  int dailyScore = 0, totalScores = 0;
  Metagame::DailyLimit dailyLimit;
  bool hasExtraRewards = false;
  // Ordinary and extra rewards are kept in separate lists, so the same number may stand in both.
  std::vector<int> receivedRewards, receivedExtraRewards;
  DateTime startDate, endDate;
  bool hasRaffleTicket = false;
  FIELDS(round, category, discount, eventId, dailyResetTime, dailyScore, totalScores, dailyLimit,
         hasExtraRewards, receivedRewards, receivedExtraRewards, startDate, endDate,
         hasRaffleTicket)
};

// The pass is optional, so test it before use. The two lists of current rewards stand outside it
// and can be read without it; they are not the lists of received rewards inside the pass.
struct MilitaryMeritResult {
  std::optional<MilitaryMerit> militaryMerit;
  ChestRewardsContent chestRewards;
  std::vector<int> currentReceivedRewards, currentreceivedExtraRewards;
  FIELDS(militaryMerit, chestRewards, currentReceivedRewards, currentreceivedExtraRewards)
};

}  // namespace HandlerResponses
