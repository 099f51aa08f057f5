// Leaderboards. They are keyed by position, and scores travel as texts.
#pragma once

#include "metagame/records/clans/clan.h"
#include "metagame/records/common/badges.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// The base of LeaderboardPlayerStats, which adds userId and score; fields added here reach the
// leaderboards through FIELDS_AND.
struct PlayerInfoInRank {
  UniqueId publicId, countryFlagId, rankId;
  std::string name, clanName;
  bool isPrime = false;
  VipInfo vipInfo;
  FIELDS(publicId, countryFlagId, rankId, name, clanName, isPrime, vipInfo)
};

struct LeaderboardPlayerStats : PlayerInfoInRank {
  UniqueId userId;
  // Has to be parsed before a sum or comparison, since as text 1000 sorts before 200.
  std::string score;
  FIELDS_AND(PlayerInfoInRank, userId, score)
};

struct Leaderboards {
  using LeaderboardPlayerStats = HandlerResponses::LeaderboardPlayerStats;

  // Holds a whole entry under a position, unlike Rankings, whose RankedScore has just userId and
  // score.
  TextMap<LeaderboardPlayerStats> ranking;
  FIELDS(ranking)
};

struct RankedScore {
  UniqueId userId;
  std::string score;
  FIELDS(userId, score)
};

// The position is a text here too, as in the keys of the ranking maps.
struct UserInRank {
  std::string position, score;
  FIELDS(position, score)
};

struct PlayerInfosInRank {
  std::vector<PlayerInfoInRank> users;
  FIELDS(users)
};

struct LegionInfoInRank {
  UniqueId clanId;
  // A 64-bit number, unlike the text scores of players in this header.
  int64_t score = 0;
  int rank = 0;
  std::string name;
  int lastWarResult = 0, currentRank = 0, previousRank = 0, membershipCount = 0;
  Clans::Metadata metadata;
  VipInfo vipInfo;
  FIELDS(clanId, score, rank, name, lastWarResult, currentRank, previousRank, membershipCount,
         metadata, vipInfo)
};

struct LegionInfos {
  std::vector<LegionInfoInRank> clans;
  // Stays false unless the record sets it, so a reader can tell an empty answer that succeeded
  // from a failure.
  bool success = false;
  FIELDS(clans, success)
};

// Shares name, metadata and membershipCount with LegionInfoInRank, but identifies the clan by
// publicID, spelled with a capital D, and has no rank or score.
struct UserLegionInfo {
  UniqueId publicID;
  std::string name;
  Clans::Metadata metadata;
  int membershipCount = 0;
  bool allowApplication = false, autoJoin = false;
  FIELDS(publicID, name, metadata, membershipCount, allowApplication, autoJoin)
};

// The same form as LegionInfos, with UserLegionInfo for its entries.
struct LegionsExtraInfos {
  std::vector<UserLegionInfo> clans;
  bool success = false;
  FIELDS(clans, success)
};

struct Rankings {
  using PlayerStats = RankedScore;
  using UserInRank = HandlerResponses::UserInRank;
  using PlayerInfoInRank = HandlerResponses::PlayerInfoInRank;
  using PlayerInfosInRank = HandlerResponses::PlayerInfosInRank;
  using LegionInfoInRank = HandlerResponses::LegionInfoInRank;
  using LegionInfos = HandlerResponses::LegionInfos;
  using UserLegionInfo = HandlerResponses::UserLegionInfo;
  using LegionsExtraInfos = HandlerResponses::LegionsExtraInfos;

  // A RankedScore holds no name, so showing a player takes a PlayerInfoInRank as well.
  TextMap<RankedScore> ranking;
  FIELDS(ranking)
};

struct TeamRankings {
  using Data = LeaderboardPlayerStats;

  // Both maps hold full entries, so names need no second lookup.
  TextMap<LeaderboardPlayerStats> ranking, userRanking;
  FIELDS(ranking, userRanking)
};

}  // namespace HandlerResponses
