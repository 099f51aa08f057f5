/*
 * Builds the profile's clan records field by field from the server's answers: short summaries for
 * the three lists, and a full clan with its owner, members, names and notices. A fresh copy has no
 * store, cards or contributions; KeepExtras carries them over from an earlier copy. Old notices
 * are dropped by the server's time, both while copying and when a caller asks for it.
 */
#include "app/sync/clan_copy.h"

#include "app/clock.h"

namespace App {
namespace {

using namespace HandlerResponses::Clans;

constexpr int kNoticeDays = 15;

void CopyMetadata(const Metadata& metadata, PlayerClanSummary& clan) {
  clan.minimumRank = metadata.minimumRank;
  clan.badgeInfo = metadata.badgeInfo;
  clan.score = metadata.score;
}

void CopyList(const std::optional<std::vector<UserClanInfo>>& sent,
              std::vector<PlayerClanSummary>& list) {
  // A list that was not sent differs from an empty one: the first leaves the old entries in place,
  // the second clears them.
  if (!sent) return;
  list.clear();
  for (const UserClanInfo& entry : *sent) {
    // The first entry of a clan wins, and later ones with the same id are skipped.
    if (std::ranges::count(list, entry.clanId, &PlayerClanSummary::publicId) > 0) continue;
    list.push_back(
        {.publicId = entry.clanId, .name = entry.name, .membershipCount = entry.membershipCount});
    if (entry.metadata) CopyMetadata(*entry.metadata, list.back());
  }
}

void CopyOwner(const Player& owner, PlayerClan& clan) {
  clan.ownerPublicID = owner.publicId;
  clan.ownerUserID = owner.id;
  clan.ownerName = owner.name;
  clan.vipInfo = owner.vipInfo;
  clan.ownerCountryFlagId = owner.metadata.countryFlagId;
  clan.ownerRankId = owner.metadata.rankId;
  clan.ownerTotalScore = owner.metadata.totalScore;
  clan.ownerLeagueScore = owner.metadata.leagueScore;
  clan.ownerLeagueId = owner.metadata.leagueId;
  clan.ownerSubLeague = owner.metadata.subLeague;
  clan.ownerClanIdContributingTo = owner.metadata.clanIdContributingTo;
  clan.ownerLastClanMissionContributionDate = owner.metadata.lastClanMissionContributionDate;
}

// Leaves missionContribution at its default; KeepExtras fills it in for members who were known
// before.
PlayerClanMember MemberOf(const Membership& entry) {
  const PlayerMetadata& card = entry.user.metadata;
  PlayerClanMember member;
  member.level = entry.level;
  member.userId = entry.user.id;
  member.publicId = entry.user.publicId;
  member.name = entry.user.name;
  member.countryFlagId = card.countryFlagId;
  member.rankId = card.rankId;
  member.totalScore = card.totalScore;
  member.leagueScore = card.leagueScore;
  member.leagueId = card.leagueId;
  member.subLeague = card.subLeague;
  member.clanIdContributingTo = card.clanIdContributingTo;
  member.lastClanMissionContributionDate = card.lastClanMissionContributionDate;
  member.vipinfo = entry.user.vipInfo;
  return member;
}

std::vector<PlayerClan::MembershipsMember> NamesOf(const std::vector<Membership>& entries) {
  std::vector<PlayerClan::MembershipsMember> names;
  for (const Membership& entry : entries) names.push_back({entry.user.publicId, entry.user.name});
  return names;
}

void CopyPeople(const Clan& record, PlayerClan& clan) {
  CopyOwner(record.owner, clan);
  std::ranges::transform(record.roster, std::back_inserter(clan.members), MemberOf);
  // Owner and roster are filled by now. In a new clan, a record without memberships leaves these
  // four lists empty.
  if (!record.memberships) return;
  clan.pendingApplications = NamesOf(record.memberships->pendingApplications);
  clan.pendingInvites = NamesOf(record.memberships->pendingInvites);
  clan.banned = NamesOf(record.memberships->banned);
  clan.denied = NamesOf(record.memberships->denied);
}

}  // namespace

UniqueId CopyClanLists(const UserClan::Lists& lists, PlayerClanData& dealings) {
  CopyList(lists.approved, dealings.Approved);
  CopyList(lists.pendingApplications, dealings.PendingApplications);
  CopyList(lists.pendingInvites, dealings.PendingInvites);
  // The last approved clan counts as the player's own. If the approved list was not sent, the
  // answer is the empty id even though the old list stays, and LoadClan takes the empty id to mean
  // that he has no clan.
  return lists.approved && !dealings.Approved.empty() ? dealings.Approved.back().publicId
                                                      : UniqueId::Empty;
}

std::shared_ptr<PlayerClan> CopyClan(UniqueId id, const Clan& record) {
  auto clan = std::make_shared<PlayerClan>();
  clan->publicId = id;
  clan->name = record.name;
  clan->clanType = record.clanType;
  clan->membershipCount = record.membershipCount;
  CopyMetadata(record.metadata, *clan);
  clan->description = record.metadata.description;
  clan->level = record.metadata.level;
  clan->totalScore = record.metadata.totalScore;
  CopyPeople(record, *clan);
  clan->notices = record.notices;
  // Works on the notices just copied, so it has to follow them.
  DropOldNotices(*clan);
  if (record.clanWar) {
    clan->participatingInClanWar = record.clanWar->participating;
    clan->isClanWarBattleDay = record.clanWar->isBattleDay;
    clan->isClanWarDefinitionDay = record.clanWar->isDefinitionDay;
  }
  return clan;
}

// Overwrites these fields whatever the new copy holds, so it must run before fresh answers are put
// there.
void KeepExtras(PlayerClan& clan, const PlayerClan& earlier) {
  clan.store = earlier.store;
  clan.packBoxs = earlier.packBoxs;
  clan.userCards = earlier.userCards;
  clan.clanAllCards = earlier.clanAllCards;
  clan.userContribution = earlier.userContribution;
  // Matched by public id and not by position, since people may have joined or left between the two
  // copies. A newcomer keeps the default.
  for (PlayerClanMember& member : clan.members) {
    const auto known =
        std::ranges::find(earlier.members, member.publicId, &PlayerClanMember::publicId);
    if (known != earlier.members.end()) member.missionContribution = known->missionContribution;
  }
  // After a change of owner the earlier number belongs to somebody else, so it is not taken over.
  if (clan.ownerPublicID == earlier.ownerPublicID)
    clan.ownerMissionContribution = earlier.ownerMissionContribution;
}

void DropOldNotices(PlayerClan& clan) {
  // At noon on the 20th the limit is noon on the 5th: a notice from that moment or before goes,
  // one from a second later stays.
  const DateTime tooOld = ServerTime().AddDays(-kNoticeDays);
  std::erase_if(clan.notices,
                [&](const ClanLogNotice& notice) { return notice.createTime <= tooOld; });
}

}  // namespace App
