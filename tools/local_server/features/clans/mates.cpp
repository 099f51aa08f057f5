#include "local_server/features/clans/mates.h"

#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/progress/rank_data.h"
#include "engine/fields/mapping.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

// A founder soon has company, but not a crowd.
constexpr int kMostVisitors = 9;
constexpr int kFirstVisit = 20, kNextVisits = 150;  // Seconds.
constexpr int kTimeToAnswer = 6, kTimeForOfficers = 60;

Json::Object Names(const Clan& clan, UniqueId player) {
  return {{"clan", clan.id}, {"player", player}};
}

// The functions of these timers check the clan again, since it may have changed since the timer was
// set.
void LetIn(Transaction& transaction, const Json& set) {
  Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  const UniqueId player = IdIn(set["player"]);
  if (std::ranges::count(clan.applicants, player) == 0 || clan.IsFull()) return;
  Join(transaction, clan, player, clan.Leader());
}

void Accept(Transaction& transaction, const Json& set) {
  Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  const UniqueId player = IdIn(set["player"]);
  if (std::ranges::count(clan.invited, player) > 0 && !clan.IsFull())
    Join(transaction, clan, player, player);
}

void Visit(Transaction& transaction, const Json& set);

const Timer kLetIn("clans.letIn", LetIn);
const Timer kAcceptInvitation("clans.accept", Accept);
const Timer kVisit("clans.visit", Visit);

// The time is stored with the timer. So visits that were due while the server was off can be made
// up for.
void PlanVisit(Transaction& transaction, const Clan& clan, DateTime time) {
  kVisit.Set(transaction, time, Json::Object{{"clan", clan.id}, {"time", time}});
}

void Visit(Transaction& transaction, const Json& set) {
  Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  const ClanData::Type type = Catalogue::Current().clan->GetType(clan.clanType);
  const auto isVisitor = [](const ClanMember& member) { return IsMadeUp(member.player); };
  if (std::ranges::count_if(clan.members, isVisitor) + std::ssize(clan.applicants) >= kMostVisitors)
    return;
  const DateTime time = FromJson<DateTime>(set["time"]).value();
  // Nobody comes to a closed clan, so there is nothing to make up for.
  const bool isOpen = type.allowApplication && !clan.IsFull();
  PlanVisit(transaction, clan, (isOpen ? time : transaction.now).AddSeconds(kNextVisits));
  if (!isOpen) return;
  // The better ones come first.
  for (const MadeUpPlayer& player : MadeUpPlayers() | std::views::reverse) {
    // A player who was refused or removed does not ask again.
    if (std::ranges::count(clan.applicants, player.id) > 0 ||
        std::ranges::count(clan.barred, player.id, &Clan::Barred::player) > 0 ||
        !IdIn(transaction.Peek(player.id)["clanId"]).IsEmpty())
      continue;
    // If he came while the server was off, he has contributed since then, so the log shows the time
    // of his arrival.
    const bool isNews = transaction.now - time < Minutes(1);
    if (type.autoJoin)
      return Join(transaction, clan, player.id, UniqueId(), isNews ? DateTime() : time);
    SetDealing(transaction, clan, player.id, Dealing::Application, true);
    return TellClan(transaction, clan, ChatMessageType::MembershipCreated, player.id);
  }
}

// The veteran leads no clan, but is an officer of a good one.
void EnterVeteransClan(Ledger& ledger) {
  const std::vector<Clan*> clans = AllClans(ledger.transaction);
  if (clans.size() < 6) return;
  Clan& clan = *clans[5];
  Join(ledger.transaction, clan, ledger.user.id);
  SetRole(ledger.transaction, clan, ledger.user.id, kOfficer);
}

const OnVeteran kEnterVeteransClan(EnterVeteransClan);

}  // namespace

void ExpectAnswer(Transaction& transaction, const Clan& clan, UniqueId applicant) {
  if (!IsMadeUp(clan.Leader())) return;
  const bool mayBeAnswered = std::ranges::any_of(clan.members, [&](const ClanMember& member) {
    return !IsMadeUp(member.player) && transaction.host.isOnline(member.player) &&
           member.level >= Catalogue::Current().clan->MinLevelToAcceptApplication();
  });
  kLetIn.Set(transaction,
             transaction.now.AddSeconds(mayBeAnswered ? kTimeForOfficers : kTimeToAnswer),
             Names(clan, applicant));
}

void ExpectAcceptance(Transaction& transaction, const Clan& clan, UniqueId invitee) {
  if (!IsMadeUp(invitee)) return;
  kAcceptInvitation.Set(transaction, transaction.now.AddSeconds(kTimeToAnswer),
                        Names(clan, invitee));
}

void InviteNewcomer(Ledger& ledger) {
  if (!ledger.user.clanId.IsEmpty() || !ledger.State<ClanDealings>().invited.empty()) return;
  for (Clan* clan : AllClans(ledger.transaction)) {
    const ClanData::Type type = Catalogue::Current().clan->GetType(clan->clanType);
    const Def<RankData> rank = Catalogue::Current().ranks.Get(clan->minimumRank);
    const bool knowsHim =
        std::ranges::count(clan->barred, ledger.user.id, &Clan::Barred::player) > 0;
    if (!type.allowApplication || type.autoJoin || clan->IsFull() || knowsHim ||
        !IsMadeUp(clan->Leader()) || (rank && ledger.user.totalScore < rank->ScoreNeeded()))
      continue;
    return SetDealing(ledger.transaction, *clan, ledger.user.id, Dealing::Invitation, true);
  }
}

void ExpectVisitors(Transaction& transaction, const Clan& clan) {
  PlanVisit(transaction, clan, transaction.now.AddSeconds(kFirstVisit));
}

}  // namespace LocalServer
