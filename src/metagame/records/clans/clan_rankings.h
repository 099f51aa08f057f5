// The rankings inside a clan.
#pragma once

#include "metagame/records/common/badges.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// Also the requester in a clan help request, so a field added for the rankings is mapped there as
// well.
struct ClanMemberCard {
  UniqueId publicId, countryFlagId;
  std::string name;
  VipInfo vipInfo;
  UniqueId rankId;
  FIELDS(publicId, countryFlagId, name, vipInfo, rankId)
};

namespace Clans {

struct PlayerContribution {
  int64_t contribution = 0, chestScore = 0;
  std::vector<int> claimChestLevels;
  FIELDS(contribution, chestScore, claimChestLevels)
};

struct MemberContribution {
  using User = ClanMemberCard;

  int64_t contribution = 0;
  ClanMemberCard user;
  bool isPlayer = false;
  int position = 0, levelInClan = 0;
  FIELDS(contribution, user, isPlayer, position, levelInClan)
};

struct ClanContributionList {
  using PlayerContribution = Clans::PlayerContribution;
  using MemberContribution = Clans::MemberContribution;

  // The player's own figures stand outside the member list, and only they carry `chestScore` and
  // `claimChestLevels`.
  PlayerContribution userClanContribution;
  std::vector<MemberContribution> clanContributions;
  FIELDS(userClanContribution, clanContributions)
};

}  // namespace Clans

struct ClanRankingEntry {
  UniqueId publicId;
  std::string name;
  UniqueId flag;
  int scoreCurrent = 0, scoreLast = 0, scoreAllTime = 0;
  VipInfo vipInfo;
  UniqueId rankId;
  FIELDS(publicId, name, flag, scoreCurrent, scoreLast, scoreAllTime, vipInfo, rankId)
};

struct ClanRankings {
  // Entries carry no position, unlike a `MemberContribution`, so a place has to come from a list's
  // order or from the scores.
  std::vector<ClanRankingEntry> clanWar, clanMission, clanHelps;
  FIELDS(clanWar, clanMission, clanHelps)
};

}  // namespace HandlerResponses
