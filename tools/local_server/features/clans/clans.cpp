/*
 * Founds, fills, changes and dissolves clans, and passes the news to their members. A clan lives
 * in the transaction's state under its id, and other places must agree with it: the ClanDealings
 * of players who applied or were invited, and the summary in each member's own record. So a change
 * of membership goes into the clan first, then into the records through KeepInRecord or
 * KeepInRecords, and then to the log, the chat and the clients. Callers get a clan through
 * ClanWith or OwnClan, which fill in a made-up clan on first use and refuse one without members.
 */
#include "local_server/features/clans/clans.h"

#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/clan_data.h"
#include "engine/fields/mapping.h"
#include "local_server/features/chat/chat.h"
#include "local_server/features/clans/made_up_clans.h"
#include "local_server/features/squads/squads.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/standings.h"
#include "local_server/routes.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/clans/clan_lists.h"

namespace LocalServer {
namespace {

using HandlerResponses::Clans::ClanLogNotice;
using HandlerResponses::Clans::UserClanInfo;
using HandlerResponses::Clans::UserClansList;

// WriteNotice cuts the log to this length, dropping the oldest entries.
constexpr int kLastingNotices = 60;

// The clans that real players have founded.
struct FoundedClans {
  static constexpr char kKey[] = "foundedClans";
  // FoundClan adds an id here and Leave takes it out with the last member. AllClans passes each id
  // to ClanWith, which would refuse the whole listing if a dissolved clan stayed in.
  std::vector<UniqueId> ids;
  FIELDS(ids)
};

// Without the clan's score, which takes the records of all members.
UserClanInfo SummaryOfClan(const Clan& clan, int level = 0) {
  // There are two levels here: the one in the metadata is the clan's, the outer one is the
  // player's role in it. The role stays 0 for a clan that he has only applied to or been invited
  // by.
  return {.clanId = clan.id,
          .name = clan.name,
          .metadata = HandlerResponses::Clans::Metadata{.minimumRank = clan.minimumRank,
                                                        .badgeInfo = clan.badge,
                                                        .level = clan.Level(),
                                                        .totalScore = clan.totalScore},
          .membershipCount = static_cast<int>(clan.members.size()),
          .level = level};
}

// Writes what a player's record tells of his clan. Others see it in his public card.
void KeepInRecord(Transaction& transaction, const Clan& clan, UniqueId player) {
  // The player may have just left, so the member list decides whether his record is filled or
  // cleared.
  const auto member = std::ranges::find(clan.members, player, &ClanMember::player);
  const bool isMember = member != clan.members.end();
  HandlerResponses::UserProfile& user = transaction.LedgerOf(player).user;
  // A player who is no member and whose record names another clan, or none, has nothing here to
  // clear. Without this check his present clan would be wiped from his record.
  if (!isMember && user.clanId != clan.id) return;
  user.clanId = isMember ? clan.id : UniqueId();
  user.clanName = isMember ? clan.name : "";
  user.clanLevel = isMember ? clan.Level() : 0;
  // Starts from empty lists, so that a summary written earlier is replaced and not doubled.
  user.clans.emplace();
  if (isMember) user.clans->approved.push_back(SummaryOfClan(clan, member->level));
}

void Contribute(Transaction& transaction, Clan& clan, ClanMember& member, int64_t points) {
  // The level is worked out from totalScore on each call, so it has to be read before the points
  // are added.
  const int before = clan.Level();
  member.contribution += points;
  member.chestScore += points;
  clan.totalScore += points;
  // Below the next step nothing is written to the records or the log, which keeps small
  // contributions cheap.
  if (clan.Level() == before) return;
  KeepInRecords(transaction, clan);
  WriteNotice(transaction, clan,
              {.type = "constructionLevelUp", .targetValue = std::to_string(clan.Level())});
}

// A player who has joined a clan needs no other.
void DropDealings(Transaction& transaction, UniqueId player) {
  // The player's side is emptied at once and the loop runs over the copy. Each clan's lists are
  // then cleared too, since a dealing is noted on both sides.
  const ClanDealings dealings = std::exchange(transaction.State<ClanDealings>(player), {});
  for (const auto* clans : {&dealings.applied, &dealings.invited}) {
    for (const UniqueId id : *clans) {
      Clan& clan = transaction.State<Clan>(id);
      std::erase(clan.applicants, player);
      std::erase(clan.invited, player);
      PushToClan(transaction, clan, "clan.update", Json::Object{});
    }
  }
}

// Nobody can join a clan that has been dissolved.
void EndDealings(Transaction& transaction, Clan& clan) {
  for (const Dealing dealing : {Dealing::Application, Dealing::Invitation}) {
    const auto& players = dealing == Dealing::Application ? clan.applicants : clan.invited;
    // Loops over a copy, because SetDealing erases the player from the very list that is being
    // read.
    for (const UniqueId player : std::vector(players)) {
      SetDealing(transaction, clan, player, dealing, false);
      PushClanUpdate(transaction, player);
    }
  }
}

}  // namespace

ClanMember* Clan::Find(UniqueId player) {
  // The pointer leads into the member vector, so it must not be kept once members are added or
  // removed.
  const auto found = std::ranges::find(members, player, &ClanMember::player);
  return found == members.end() ? nullptr : &*found;
}

ClanMember& Clan::MemberWith(UniqueId player) {
  ClanMember* member = Find(player);
  if (!member) throw Refusal{"no member of this clan"};
  return *member;
}

UniqueId Clan::Leader() const {
  // Gives the first member with the leader's role, or an empty id if there is none.
  const auto leader = std::ranges::find(members, int{kLeader}, &ClanMember::level);
  return leader == members.end() ? UniqueId() : leader->player;
}

int Clan::Level() const {
  int level = 1;
  if (!Catalogue::Current().clan) return level;
  // Taking the maximum makes the order of the steps irrelevant. If level 2 needed 100 and level 3
  // needed 300, a total of 150 would give level 2, and exactly 300 would give level 3.
  for (const auto& step : Catalogue::Current().clan->ClanLevels()) {
    if (totalScore >= step.needScore) level = std::max(level, step.level);
  }
  return level;
}

bool Clan::IsFull() const { return std::ssize(members) >= Catalogue::Current().clan->MaxMembers(); }

Clan& ClanWith(Transaction& transaction, UniqueId id) {
  if (id.IsEmpty()) throw Refusal{"no such clan"};
  Clan& clan = transaction.State<Clan>(id);
  // An empty id means that nothing has been stored here yet. A dissolved clan keeps its id, so it
  // is not made up anew but refused below for having no members.
  if (clan.id.IsEmpty()) clan = MadeUpClan(transaction, id);
  if (clan.members.empty()) throw Refusal{"no such clan"};
  return clan;
}

Clan& OwnClan(Ledger& ledger) {
  if (ledger.user.clanId.IsEmpty()) throw Refusal{"the player has no clan"};
  return ClanWith(ledger.transaction, ledger.user.clanId);
}

ClanMember& OwnMembership(Ledger& ledger) { return OwnClan(ledger).MemberWith(ledger.user.id); }

std::vector<Clan*> AllClans(Transaction& transaction) {
  // Made-up clans come first, then founded ones in the order of their founding. Searches and
  // stable sorts that use this list keep that order among equals.
  std::vector<UniqueId> ids = MadeUpClanIds();
  const std::vector<UniqueId>& founded = transaction.Shared<FoundedClans>().ids;
  ids.insert(ids.end(), founded.begin(), founded.end());
  return ConvertAll(ids, [&](UniqueId id) { return &ClanWith(transaction, id); });
}

int64_t ScoreOf(Transaction& transaction, const Clan& clan) {
  int64_t score = 0;
  for (const ClanMember& member : clan.members) score += LeagueScoreOf(transaction, member.player);
  return score;
}

HandlerResponses::Clans::Metadata MetadataOf(Call& call, const Clan& clan) {
  // The language is that of the asking player, not of the clan, as it only serves to pick the
  // description.
  const std::string language = call.Peek(call.PlayerId())["locale"].AsString();
  return {.minimumRank = clan.minimumRank,
          .score = ScoreOf(call, clan),
          .description = DescriptionIn(language, clan),
          .badgeInfo = clan.badge,
          .level = clan.Level(),
          .totalScore = clan.totalScore};
}

HandlerResponses::Clans::Player CardOf(Transaction& transaction, UniqueId player) {
  const Json& record = transaction.Peek(player);
  // The league and its subleague key are both taken for this one week, so that they fit together.
  const Period week = LeagueWeek(transaction.now);
  const UniqueId league = LeagueOf(transaction, player, week);
  return {
      .publicId = IdIn(record["publicId"]),
      .name = record["name"].AsString(),
      .metadata =
          {.countryFlagId = IdIn(record["countryFlagId"]),
           .rankId = RankOf(transaction, player),
           .totalScore = FloorToInt(static_cast<double>(TotalScoreOf(transaction, player))),
           .leagueScore = LeagueScoreOf(transaction, player),
           .leagueId = league,
           .subLeague = SubLeagueKey(league, week),
           .clanIdContributingTo = IdIn(record["clanIdContributingTo"]),
           .lastClanMissionContributionDate =
               FromJson<DateTime>(record["lastClanMissionContributionDate"]).value_or(DateTime())},
      .vipInfo = ShownVipOf(transaction, player)};
}

std::string NameOf(Transaction& transaction, UniqueId player) {
  return transaction.Peek(player)["name"].AsString();
}

Clan& FoundClan(Ledger& founder, Clan clan) {
  // The id has to be set before the default badge is made from it below.
  clan.id = UniqueId::Generate();
  clan.members = {{.player = founder.user.id, .level = kLeader}};
  // The founder has only picked a shape.
  if (clan.badge.ShapeColor.empty()) {
    // The default badge replaces the whole struct, so the chosen shape is set aside and put back
    // after it.
    const UniqueId shape = clan.badge.Shape;
    clan.badge = DefaultClanBadge(clan.id);
    if (!shape.IsEmpty()) clan.badge.Shape = shape;
  }
  DropDealings(founder.transaction, founder.user.id);
  founder.transaction.Shared<FoundedClans>().ids.push_back(clan.id);
  Clan& founded = founder.transaction.State<Clan>(clan.id);
  // From here on `clan` has been moved from; only `founded` may be used.
  founded = std::move(clan);
  KeepInRecord(founder.transaction, founded, founder.user.id);
  WriteNotice(founder.transaction, founded,
              {.type = "foundClan", .triggerName = founder.user.name});
  return founded;
}

void Join(Transaction& transaction, Clan& clan, UniqueId player, UniqueId by, DateTime time) {
  // Both refusals come before the first change, so a player who is turned away keeps his
  // applications and invitations.
  if (!transaction.LedgerOf(player).user.clanId.IsEmpty()) throw Refusal{"in a clan already"};
  if (clan.IsFull()) throw Refusal{"the clan is full"};
  // This also ends his application to this very clan, or its invitation.
  DropDealings(transaction, player);
  clan.members.push_back({.player = player, .joined = time == DateTime() ? transaction.now : time});
  // The summary in each member's record holds the member count, so the others' records change as
  // well, not only that of the newcomer.
  KeepInRecords(transaction, clan);
  WriteNotice(transaction, clan,
              {.type = "jionClan", .triggerName = NameOf(transaction, player), .createTime = time});
  // An arrival dated in the past only makes the clients load the clan anew.
  if (time != DateTime()) return PushToClan(transaction, clan, "clan.update", Json::Object{});
  TellClan(transaction, clan,
           by.IsEmpty() ? ChatMessageType::MemberJoined : ChatMessageType::MembershipApproved,
           player, by);
}

void Leave(Transaction& transaction, Clan& clan, UniqueId player, UniqueId by) {
  // The role must be read before the member is erased. MemberWith also refuses a player who is not
  // in the clan, before anything has changed.
  const bool wasLeader = clan.MemberWith(player).level == kLeader;
  LeaveSquad(transaction, player);  // Do it while he is still told of such things.
  std::erase_if(clan.members, [&](const ClanMember& member) { return member.player == player; });
  // KeepInRecords reaches only those still in the list, so the record of the one who left needs a
  // call of its own.
  KeepInRecord(transaction, clan, player);
  KeepInRecords(transaction, clan);
  if (clan.members.empty()) {
    // With nobody left to inform or to lead, only the list of founded clans and the open dealings
    // remain to be cleared.
    std::erase(transaction.Shared<FoundedClans>().ids, clan.id);
    return EndDealings(transaction, clan);
  }
  EndHelpRequestsOf(transaction, clan, player);
  // He is out of the member list by now, so the update goes to those who remain.
  TellClan(transaction, clan,
           wasLeader ? ChatMessageType::ClanOwnerLeft : ChatMessageType::MemberLeft, player, by);
  if (!wasLeader) return;
  const auto rank = [](const ClanMember& member) {
    return std::pair(member.level, member.contribution);
  };
  // The role counts first and the contribution only breaks ties: a deputy with 10 points comes
  // before an officer with 500. If both are equal, the earlier one in the list takes over.
  const UniqueId heir = std::ranges::max(clan.members, {}, rank).player;
  SetRole(transaction, clan, heir, kLeader);
  WriteNotice(transaction, clan,
              {.type = "promote",
               .triggerName = NameOf(transaction, player),
               .targetName = NameOf(transaction, heir),
               .targetValue = std::to_string(int{kLeader})});
  TellRoom(transaction, ChatRoom::ClanTopic(clan.id),
           {.type = ChatMessageType::ClanOwnershipTransferred,
            .newOwner = ChatUserOf(transaction, heir)});
}

void KeepInRecords(Transaction& transaction, const Clan& clan) {
  for (const ClanMember& member : clan.members) KeepInRecord(transaction, clan, member.player);
}

void SetRole(Transaction& transaction, Clan& clan, UniqueId player, int level) {
  // Only his own record shows his role, so the others need no rewriting. Nothing here lowers a
  // former leader, nor is the change logged; that is left to the caller, as in Leave.
  clan.MemberWith(player).level = level;
  KeepInRecord(transaction, clan, player);
}

void Contribute(Ledger& ledger, int64_t points) {
  Clan& clan = OwnClan(ledger);
  Contribute(ledger.transaction, clan, clan.MemberWith(ledger.user.id), points);
}

void LetMatesContribute(Transaction& transaction, Clan& clan) {
  // Moves the mark to the present and keeps the old one, so that no stretch of time is counted
  // twice. On the first call there is no old mark, and the work starts from now.
  const DateTime since = std::exchange(clan.matesUntil, transaction.now);
  if (since == DateTime()) return;
  for (ClanMember& member : clan.members) {
    if (!IsMadeUp(member.player)) continue;
    // Each mate has a fixed pace of 60 to 139 points a day. A hash of 200 leaves 40, which makes
    // 100 points. The cast to unsigned keeps a negative hash from giving a negative remainder.
    const int perDay = 60 + static_cast<uint32_t>(member.player.GetHashCode()) % 80;
    // Counts whole steps since the start of time, and the difference of two counts is the work
    // done between them. At 100 points a day a step takes 14.4 minutes: calls 10 and 20 minutes
    // after a step began add 0 and then 1. Rounding each interval by itself would lose such
    // remainders.
    const auto doneAt = [perDay](DateTime time) {
      return time.Ticks() / (Days(1).Ticks() / perDay);
    };
    Contribute(transaction, clan, member, doneAt(transaction.now) - doneAt(since));
  }
}

void TellClan(Transaction& transaction, const Clan& clan, ChatMessageType what, UniqueId player,
              UniqueId by) {
  TellRoom(transaction, ChatRoom::ClanTopic(clan.id),
           {.type = what,
            .player = ChatUserOf(transaction, player),
            .requestor = ChatUserOf(transaction, by.IsEmpty() ? player : by)});
  PushToClan(transaction, clan, "clan.update", Json::Object{});
}

void WriteNotice(Transaction& transaction, Clan& clan, ClanLogNotice notice, bool isNews) {
  if (notice.createTime == DateTime()) notice.createTime = transaction.now;
  // Finds the first notice that is not newer, which keeps the log ordered even for dated notices.
  // Between entries of 12:00 and 10:00, one of 11:00 goes in the middle; of two with the same
  // time, the one written later comes first.
  const auto place = std::ranges::find_if(clan.notices, [&](const ClanLogNotice& other) {
    return other.createTime <= notice.createTime;
  });
  clan.notices.insert(place, notice);
  // If the log is full, a notice older than all the others is dropped again right here.
  if (clan.notices.size() > kLastingNotices) clan.notices.resize(kLastingNotices);
  // A notice without a date was given the present time above, so it passes this test.
  if (isNews || notice.createTime == transaction.now)
    PushToClan(transaction, clan, "clan.notice", Json::Object{{"action", WriteJson(notice)}});
}

void PushToClan(Transaction& transaction, const Clan& clan, std::string_view route,
                const Json& data, UniqueId except) {
  for (const ClanMember& member : clan.members) {
    // Members who are offline are skipped and nothing is stored for them.
    if (member.player != except && transaction.host.isOnline(member.player))
      transaction.Push(member.player, route, data);
  }
}

void PushClanUpdate(Transaction& transaction, UniqueId player) {
  // Needs no clan, so it also reaches players who have merely applied or been invited.
  transaction.Push(player, "clan.update", Json::Object{});
}

void SetDealing(Transaction& transaction, Clan& clan, UniqueId player, Dealing dealing, bool open) {
  const bool isApplication = dealing == Dealing::Application;
  ClanDealings& dealings = transaction.State<ClanDealings>(player);
  std::vector<UniqueId>& clans = isApplication ? dealings.applied : dealings.invited;
  std::vector<UniqueId>& players = isApplication ? clan.applicants : clan.invited;
  // Erasing comes first even when a dealing is opened, so a repeated application leaves one entry,
  // now at the end, and not two.
  std::erase(clans, clan.id);
  std::erase(players, player);
  if (!open) return;
  clans.push_back(clan.id);
  players.push_back(player);
}

UserClansList ClanListsOf(Transaction& transaction, UniqueId player) {
  UserClansList lists;
  if (const UniqueId own = IdIn(transaction.Peek(player)["clanId"]); !own.IsEmpty()) {
    const Clan& clan = ClanWith(transaction, own);
    const auto member = std::ranges::find(clan.members, player, &ClanMember::player);
    // His record names the clan, but the member list has the last word and supplies his role.
    if (member != clan.members.end()) lists.approved.push_back(SummaryOfClan(clan, member->level));
  }
  const auto add = [&](const std::vector<UniqueId>& clans, std::vector<UserClanInfo>& list) {
    // ClanWith refuses a dissolved clan, which would spoil the whole answer. Leave prevents this
    // by ending the dealings of a clan when its last member goes.
    for (const UniqueId id : clans) list.push_back(SummaryOfClan(ClanWith(transaction, id)));
  };
  const ClanDealings& dealings = transaction.State<ClanDealings>(player);
  add(dealings.applied, lists.pendingApplications);
  add(dealings.invited, lists.pendingInvites);
  return lists;
}

}  // namespace LocalServer
