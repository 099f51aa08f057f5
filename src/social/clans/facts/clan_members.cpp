/*
 * Builds the rows of a clan's member list and decides what the player may do in his own clan.
 * ClanMemberRows adds the owner to the members, numbers them all by score, then reorders the rows
 * by role, and asks CanEditMember about each row if the clan is the player's. Rights come from
 * comparing role levels with the limits in the clan rules.
 */
#include "social/clans/facts/clan_members.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "profile/local_profile.h"

namespace {

// The clan keeps its owner in separate fields. As a member he can be sorted and numbered with the
// others.
PlayerClanMember OwnerOf(const PlayerClan& clan) {
  PlayerClanMember owner;
  owner.level = PlayerClanData::kOwnerLevel;
  owner.userId = clan.ownerUserID;
  owner.publicId = clan.ownerPublicID;
  owner.name = clan.ownerName;
  owner.countryFlagId = clan.ownerCountryFlagId;
  owner.rankId = clan.ownerRankId;
  owner.totalScore = clan.ownerTotalScore;
  owner.leagueScore = clan.ownerLeagueScore;
  owner.leagueId = clan.ownerLeagueId;
  owner.subLeague = clan.ownerSubLeague;
  owner.clanIdContributingTo = clan.ownerClanIdContributingTo;
  owner.lastClanMissionContributionDate = clan.ownerLastClanMissionContributionDate;
  owner.vipinfo = clan.vipInfo;
  return owner;
}

// The first one stands in for an unknown id.
template <class Definition>
Def<Definition> FindOrFirst(const auto& definitions, UniqueId id) {
  const Def<Definition> found = definitions.Get(id);
  // With no definitions at all there is no first one to take, so the result stays null.
  return found || definitions.Count() == 0 ? found : Def<Definition>(definitions[0]);
}

}  // namespace

std::vector<PlayerLeaderboardInfo> ClanMemberRows(const PlayerClan& clan) {
  std::vector<PlayerClanMember> members = clan.members;
  members.push_back(OwnerOf(clan));
  // The negated score puts the highest first, and equal scores go by the lower level. Scores 500,
  // 900 and 900 at levels 1, 3 and 2 get the places 3, 2 and 1; the later sort by role then lists
  // the places as 2, 1, 3.
  std::ranges::stable_sort(members, {}, [](const PlayerClanMember& member) {
    return std::pair(-member.totalScore, member.level);
  });

  const User::LocalProfile& player = App::UserProfile();
  const bool isOwnClan = player.HasClan() && player.PlayerClan()->Clan->publicId == clan.publicId;
  std::vector<PlayerLeaderboardInfo> rows;
  for (const PlayerClanMember& member : members) {
    PlayerLeaderboardInfo& row = rows.emplace_back();
    row.userId = member.userId;
    row.publicId = member.publicId;
    // The new row is already in the list, so the places start at 1.
    row.position = std::to_string(rows.size());
    row.name = member.name;
    row.score = std::to_string(member.totalScore);
    row.flag = FindOrFirst<FlagData>(App::Flags(), member.countryFlagId);
    row.rank = FindOrFirst<RankData>(App::Ranks(), member.rankId);
    row.isPlayer = member.publicId == player.PublicId();
    row.levelInClan = member.level;
    // A level held in one clan says nothing about another, so members of other clans are never
    // editable.
    row.canEdit = isOwnClan && CanEditMember(*player.PlayerClan(), member.publicId, member.level);
    row.leagueScore = std::to_string(member.leagueScore);
    row.leagueId = member.leagueId;
    row.subLeague = member.subLeague;
    row.vipinfor = member.vipinfo;
  }
  // Both orders are stable, so equal scores keep their places.
  std::ranges::stable_sort(rows, std::greater(), &PlayerLeaderboardInfo::levelInClan);
  return rows;
}

// True as soon as one of demoting, promoting or removing is allowed, so a caller can't tell which
// one it is. The owner may edit everyone but himself; others must stand far enough above the
// member.
bool CanEditMember(const PlayerClanData& dealings, UniqueId member, int memberLevel) {
  const UniqueId own = App::UserProfile().PublicId();
  if (member == own) return false;
  if (dealings.Clan && dealings.Clan->ownerPublicID == own) return true;
  const ClanData& rules = App::Clan();
  constexpr int kLowestDemoter = 3;
  const int ownLevel = dealings.GetPlayerLevel(own), gap = ownLevel - memberLevel;
  return (ownLevel >= kLowestDemoter && gap >= rules.MinLevelOffsetToDemoteMember()) ||
         gap >= rules.MinLevelOffsetToPromoteMember() ||
         (ownLevel >= rules.MinLevelToRemoveMember() &&
          gap >= rules.MinLevelOffsetToRemoveMember());
}

bool MayAcceptApplications() {
  const auto& clans = App::UserProfile().PlayerClan();
  // A type with autoJoin leaves no applications to decide on, whatever the player's level.
  return clans && clans->Clan && !App::Clan().GetType(clans->Clan->clanType).autoJoin &&
         clans->GetPlayerLevel(App::UserProfile().PublicId()) >=
             App::Clan().MinLevelToAcceptApplication();
}

int ApplicationsToAnswer() {
  // MayAcceptApplications has made sure that the clan exists, so it can be read here without
  // another check.
  return MayAcceptApplications()
             ? static_cast<int>(App::UserProfile().PlayerClan()->Clan->pendingApplications.size())
             : 0;
}
