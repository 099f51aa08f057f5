#pragma once

#include "data/clans/mentionable.h"
#include "metagame/records/clans/clan.h"
#include "metagame/records/clans/clan_rankings.h"
#include "metagame/records/clans/clan_store.h"

// A clan in one of the player's lists.
struct PlayerClanSummary {
  UniqueId publicId;
  std::string name;
  UniqueId minimumRank;
  std::optional<ClanBadgeInfo> badgeInfo;
  int64_t score = 0;
  int membershipCount = 0;
};

struct PlayerClanMember final : Mentionable {
  UniqueId PublicId() const override { return publicId; }
  const std::string& Name() const override { return name; }

  int level = 0;  // The membership level.
  UniqueId userId, publicId;
  std::string name;
  UniqueId countryFlagId, rankId;
  int totalScore = 0, leagueScore = 0;
  UniqueId leagueId;
  std::string subLeague;
  int missionContribution = 0;
  UniqueId clanIdContributingTo;
  DateTime lastClanMissionContributionDate;
  HandlerResponses::VipInfo vipinfo;
};

// The clan that the player is in.
struct PlayerClan : PlayerClanSummary {
  using Member = PlayerClanMember;

  struct MembershipsMember {
    UniqueId publicId;
    std::string name;
  };

  // Whether only the player's own record has told of it, which leaves most of this out.
  bool isSummary = false;
  std::string description;
  int clanType = 0, level = 0, levelInClan = 0;
  int64_t totalScore = 0;

  UniqueId ownerPublicID, ownerUserID;
  std::string ownerName, ownerSubLeague;
  HandlerResponses::VipInfo vipInfo;
  UniqueId ownerCountryFlagId, ownerRankId, ownerLeagueId, ownerClanIdContributingTo;
  int ownerTotalScore = 0, ownerLeagueScore = 0, ownerMissionContribution = 0;
  DateTime ownerLastClanMissionContributionDate;

  std::vector<Member> members;
  std::vector<MembershipsMember> banned, denied, pendingApplications, pendingInvites;
  std::vector<HandlerResponses::Clans::ClanLogNotice> notices;
  bool participatingInClanWar = false, isClanWarBattleDay = false, isClanWarDefinitionDay = false;

  std::optional<HandlerResponses::Clans::ClanStore> store;
  std::vector<HandlerResponses::Clans::ClanPackBox> packBoxs;
  std::vector<HandlerResponses::Clans::ClanUserCard> userCards, clanAllCards;
  std::optional<HandlerResponses::Clans::PlayerContribution> userContribution;
};

// A player's clan and dealings with other clans, as the server last told them.
struct PlayerClanData {
  using PlayerClans = PlayerClanSummary;
  using PlayerClan = ::PlayerClan;

  static constexpr int kMemberLevel = 1, kOwnerLevel = 5;

  bool HasPendingInvites() const { return !PendingInvites.empty(); }
  bool IsMember(UniqueId publicId) const;
  // The membership level; that of a plain member for a stranger.
  int GetPlayerLevel(UniqueId publicId) const;

  std::vector<PlayerClans> Approved, Denied, Banned, PendingApplications, PendingInvites;
  std::shared_ptr<PlayerClan> Clan;
};
