/*
 * Holds one clan event as plain data: its limits, the missions to draw on and the rewards at
 * stake. Clan9PalaceMission is the root and owns the other records by value, in optionals, vectors
 * or a map, so they have to be declared before it. It also gives them shorter names through
 * aliases. FIELDS names the members that the record mapping sees, so a new member has to be added
 * there as well.
 */
#pragma once

#include "engine/json/json.h"
#include "metagame/records/common/annex.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct PalaceRankLimit {
  int memberLimt = 0, scoreLimit = 0, claimExpireHours = 0;
  FIELDS(memberLimt, scoreLimit, claimExpireHours)
};

struct PalaceContributionLimit {
  int shareLimit = 0, missionLimit = 0;
  FIELDS(shareLimit, missionLimit)
};

struct PalaceMissionPool {
  std::string type;
  int target = 0;
  // Kept as raw Json, so this record says nothing about the shape of an entry. Code that uses one
  // has to check it first.
  std::vector<Json> trigger;
  FIELDS(type, target, trigger)
};

struct PalaceMissionReward {
  UniqueId id;
  std::vector<UniqueId> missIds;
  Email::Annex reward;
  FIELDS(id, missIds, reward)
};

struct PalaceScoreRank {
  int rank = 0;
  Email::Annex reward;
  FIELDS(rank, reward)
};

struct PalaceShardReward {
  int score = 0;
  Email::Annex reward;
  FIELDS(score, reward)
};

// One event of the clan's grid of nine missions.
struct Clan9PalaceMission {
  using RankLimit = PalaceRankLimit;
  using ContributionLimit = PalaceContributionLimit;
  using MissionPool = PalaceMissionPool;
  using MissionReward = PalaceMissionReward;
  using ScoreRank = PalaceScoreRank;
  using ShardReward = PalaceShardReward;

  UniqueId id;
  std::string startDate;
  int durationHours = 0;
  // Optional, so an event without limits differs from one whose limits are all 0.
  std::optional<PalaceRankLimit> rankLimit;
  std::optional<PalaceContributionLimit> contributionLimit;
  // A pool entry has no id member, so its id is found just as the key of this map. The entries of
  // missGroup carry their own id instead.
  IdMap<PalaceMissionPool> missPool;
  std::vector<PalaceMissionReward> missGroup;
  std::vector<PalaceScoreRank> scoreRank;
  std::optional<PalaceShardReward> shardReward;
  FIELDS(id, startDate, durationHours, rankLimit, contributionLimit, missPool, missGroup, scoreRank,
         shardReward)
};

}  // namespace HandlerResponses::Metagame
