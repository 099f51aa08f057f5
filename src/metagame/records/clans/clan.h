// A clan and its members.
#pragma once

#include "core/types/clan_badge_info.h"
#include "metagame/records/common/badges.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Clans {

// Shared by the full clan, the search, suggestion and user lists and the clan in a chat message,
// so a change here reaches them all.
struct Metadata {
  UniqueId minimumRank;
  int64_t score = 0;
  std::string description;
  std::optional<ClanBadgeInfo> badgeInfo;
  int level = 0;
  int64_t totalScore = 0;
  FIELDS(minimumRank, score, description, badgeInfo, level, totalScore)
};

struct PlayerMetadata {
  UniqueId countryFlagId, rankId;
  int totalScore = 0, leagueScore = 0;
  UniqueId leagueId;
  std::string subLeague;
  UniqueId clanIdContributingTo;
  DateTime lastClanMissionContributionDate;
  FIELDS(countryFlagId, rankId, totalScore, leagueScore, leagueId, subLeague, clanIdContributingTo,
         lastClanMissionContributionDate)
};

struct Player {
  // Two separate ids: help requests compare the public one, so do not pass `id` in its place.
  UniqueId publicId, id;
  std::string name;
  PlayerMetadata metadata;
  VipInfo vipInfo;
  FIELDS(publicId, id, name, metadata, vipInfo)
};

struct Membership {
  int level = 0;
  Player user;
  FIELDS(level, user)
};

struct Memberships {
  std::vector<Membership> pendingApplications, pendingInvites, denied, banned;
  FIELDS(pendingApplications, pendingInvites, denied, banned)
};

struct ClanWarParticipation {
  bool participating = false, isBattleDay = false, isDefinitionDay = false;
  FIELDS(participating, isBattleDay, isDefinitionDay)
};

struct ClanLogNotice {
  std::string type, triggerName, targetName, targetValue;
  DateTime createTime;

  // Compares all five members, so two notices with the same words but different times are not
  // equal.
  bool operator==(const ClanLogNotice&) const = default;

  FIELDS(type, triggerName, targetName, targetValue, createTime)
};

struct Clan {
  UniqueId clanId;
  std::string name;
  Metadata metadata;
  // `membershipCount` is a number of its own, not taken from the size of `roster`.
  int clanType = 0, membershipCount = 0;
  Player owner;
  std::vector<Membership> roster;
  // None says nothing about the lists, unlike a value whose four lists are empty.
  std::optional<Memberships> memberships;
  std::optional<ClanWarParticipation> clanWar;
  std::vector<ClanLogNotice> notices;
  FIELDS(clanId, name, metadata, clanType, membershipCount, owner, roster, memberships, clanWar,
         notices)
};

struct CreatedClan {
  UniqueId clanId;
  FIELDS(clanId)
};

}  // namespace HandlerResponses::Clans
