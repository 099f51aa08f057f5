// The commanders' campaigns.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Pve {

struct PveEvent {
  DateTime startDate, endDate;
  UniqueId commanderId;

  bool isActive() const;

  FIELDS(startDate, endDate, commanderId)
};

struct BattleInfo {
  int resetTime = 0, costHard = 0, buyTimes = 0, hardAdditionFactor = 0;
  FIELDS(resetTime, costHard, buyTimes, hardAdditionFactor)
};

struct BaseRewards {
  int starNum = 0;
  Email::Annex reward;
  FIELDS(starNum, reward)
};

struct Stage {
  UniqueId stageId;
  int tier = 0, stage = 0, tankTierLimit = 0;
  UniqueId rankLimit;
  Email::Annex fullStarRewards;
  std::vector<BaseRewards> baseRewards;
  FIELDS(stageId, tier, stage, tankTierLimit, rankLimit, fullStarRewards, baseRewards)
};

// One commander's campaign. Its dates are those of the commander's `PveEvent`.
struct Replica {
  UniqueId commanderId;
  std::vector<int> tiers;
  TextMap<Email::Annex> tiersChest;
  IdMap<Stage> stages;
  FIELDS(commanderId, tiers, tiersChest, stages)
};

struct PveConfig {
  std::vector<PveEvent> events;
  BattleInfo battleInfo;
  IdMap<Replica> replicas;
  FIELDS(events, battleInfo, replicas)
};

struct PveStageStars {
  UniqueId stageId;
  int star = 0;
  FIELDS(stageId, star)
};

struct PveProgress {
  using Stages = PveStageStars;

  TextMap<bool> claimTierChests;
  IdMap<int> stages;
  int dailyBuyNum = 0;
  FIELDS(claimTierChests, stages, dailyBuyNum)
};

struct PveInfo {
  using Info = PveProgress;

  int times = 0;
  PveProgress info;
  FIELDS(times, info)
};

// The tokens that a battle of this stage has brought, for the client and the server alike. `place`
// counts from 1, and the seed comes from the room.
using Tokens = std::vector<std::pair<UniqueId, int>>;
Tokens TokensOf(const Stage& stage, int place, int randomSeed);
// Only those that the place has drawn, without the reward for three stars.
Tokens DrawnTokensOf(const Stage& stage, int place, int randomSeed);

}  // namespace HandlerResponses::Pve
