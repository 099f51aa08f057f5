// Members of a clan shorten each other's upgrades and chests. Each may help a request once, and is
// paid for it up to a limit for each day, which depends on his league.
#include "data/progress/league_data.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "local_server/features/clans/member_scores.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "local_server/world/timers.h"
#include "metagame/records/clans/clan_help.h"

namespace LocalServer {
namespace {

using HandlerResponses::ClanHelp;
using HandlerResponses::ClanHelpRequest;

// All changes go out under this one name, and the action in the message tells them apart.
constexpr char kHelpPush[] = "clan.clanHelpChange";
// A help takes a twentieth of the whole wait, but at least a minute, so five helps save a quarter
// of a long one. Of 8 hours each takes 24 minutes; of 10 minutes it would be 30 seconds, and so
// becomes 60.
constexpr int kMostHelps = 5, kLeastSeconds = 60, kShareOfWait = 20;
// Made-up members keep about so many requests open, and ask again after some minutes.
constexpr int kRequestsOfMates = 3;
constexpr double kMinutesBetweenAsking = 3;

// One request, as the clan keeps it.
struct HelpRequest {
  UniqueId player;
  ClanHelpRequest record;  // Without the requester, who is looked up for each answer.
  // Private ids of those who have helped, by which CanHelp lets each do so only once.
  std::vector<UniqueId> helpers;
  FIELDS(player, record, helpers)
};

// The requests of one clan, from real and made-up members alike. nextAsking is when the made-up
// ones look again whether to ask.
struct ClanHelpBoard {
  static constexpr char kKey[] = "clanHelp";
  std::vector<HelpRequest> requests;
  DateTime nextAsking;
  FIELDS(requests, nextAsking)
};

// What a player has given.
struct HelpsGiven {
  static constexpr char kKey[] = "clanHelpsGiven";
  // Serves two ends: the client is shown the list, and RewardOf adds up today's part of it for the
  // daily limit.
  std::vector<ClanHelp> helps;
  FIELDS(helps)
};

ClanHelpRequest Told(Transaction& transaction, const HelpRequest& request) {
  ClanHelpRequest record = request.record;
  const HandlerResponses::Clans::Player card = CardOf(transaction, request.player);
  record.requester = {card.publicId, card.metadata.countryFlagId, card.name, card.vipInfo,
                      card.metadata.rankId};
  return record;
}

// The member in except is left out, mostly because he gets the same data as the answer to his own
// call. An empty id leaves out nobody.
void PushHelp(Transaction& transaction, const Clan& clan, const char* action, const Json& data,
              UniqueId except) {
  PushToClan(transaction, clan, kHelpPush, Json::Object{{"action", action}, {"data", data}},
             except);
}

// The two dates of a wait that the player's record still has, or none.
struct Wait {
  // Both point into the player's record, so a change through them shortens the real wait. Use them
  // at once and do not keep them, since they are good only while the slots and orders stay where
  // they are. A null end means that there is no wait.
  DateTime* end = nullptr;
  DateTime* endNoVip = nullptr;
  DateTime start;
};

// Finds the wait for an item that is still running: for a chest among the slots, for other types
// among the pending orders. A chest counts only once its opening has begun. Its date without VIP
// may be missing, and is null then.
Wait WaitFor(Ledger& ledger, const std::string& type, UniqueId item) {
  if (type == "chest") {
    for (auto& slot : ledger.user.chestSlots) {
      if (slot && slot->itemId == item && slot->timeOpened && slot->deliverTime > ledger.now)
        return {&*slot->deliverTime, slot->deliverTimeNoVip ? &*slot->deliverTimeNoVip : nullptr,
                *slot->timeOpened};
    }
    return {};
  }
  for (HandlerResponses::UserOrder& order : ledger.user.pendingOrders) {
    if (order.itemId == item && order.itemType == type && order.deliverTime > ledger.now)
      return {&order.deliverTime, &order.deliverTimeNoVip, order.timestamp};
  }
  return {};
}

// The wait that a request is about. The player may have ended it early, and begun another.
Wait WaitOf(Transaction& transaction, const HelpRequest& request) {
  const Wait wait =
      WaitFor(transaction.LedgerOf(request.player), request.record.type, request.record.itemId);
  // A wait that began after the request is another one. If a request of 10:00 was for an upgrade
  // that was ended at 10:20, and the same item is upgraded again from 10:30, the old request must
  // not shorten the new wait.
  return wait.start <= request.record.createdAt ? wait : Wait{};
}

// Removes requests that have run out and those of players who are no longer members. No push goes
// out for them.
void DropOld(ClanHelpBoard& board, const Clan& clan, DateTime now) {
  std::erase_if(board.requests, [&](const HelpRequest& request) {
    return request.record.expiresAt <= now ||
           std::ranges::count(clan.members, request.player, &ClanMember::player) == 0;
  });
}

// What the next help pays, which may be less than usual or nothing. With 15 for a help, a limit of
// 100 and 90 earned since midnight, it is 10. A player without a league gets 0.
int RewardOf(Ledger& helper) {
  const Def<LeagueData> league = Catalogue::Current().leagues.Get(helper.user.leagueId);
  if (!league) return 0;
  int today = 0;
  for (const ClanHelp& help : helper.State<HelpsGiven>().helps)
    if (help.createdAt > helper.now.Date()) today += help.softReward;
  return std::clamp(league->MaxClanHelpRewardPerDay() - today, 0, league->ClanHelpReward());
}

// Counts the help and shortens the wait. Made-up helpers get nothing.
ClanHelp Help(Transaction& transaction, Clan& clan, HelpRequest& request, UniqueId helper) {
  const HandlerResponses::Clans::Player card = CardOf(transaction, helper);
  ClanHelp help{.helpRequestId = request.record.id,
                .helper = {card.publicId, card.metadata.countryFlagId, card.name},
                .createdAt = transaction.now};
  request.helpers.push_back(helper);
  // The last help closes the request but leaves it on the board, where it stays until it expires
  // or is ended.
  if (++request.record.helpsReceived >= request.record.helpsMax) request.record.active = false;
  // Behind the request of a made-up member there is no wait to shorten, only an item id drawn at
  // random.
  if (!IsMadeUp(request.player)) {
    const Wait wait = WaitOf(transaction, request);
    const TimeSpan less = TimeSpan::FromSeconds(request.record.secondsToReducePerHelp);
    // The end may now lie before the present, and WaitFor no longer finds the wait then. The
    // request's own expiresAt stays as it was.
    if (wait.end) *wait.end -= less;
    if (wait.endNoVip) *wait.endNoVip -= less;
  }
  if (!IsMadeUp(helper)) {
    Ledger& ledger = transaction.LedgerOf(helper);
    // Worked out before this help joins the list, from the helps given earlier today.
    help.softReward = RewardOf(ledger);
    Ledger::Add(ledger.user.softCurrency, help.softReward);
    CountForRanking(ledger, ClanRanking::Helps, 1);
    std::vector<ClanHelp>& given = ledger.State<HelpsGiven>().helps;
    // The limit needs only the helps since midnight. Those older than two days go, so that the
    // list does not grow for ever.
    std::erase_if(given,
                  [&](const ClanHelp& old) { return old.createdAt < transaction.now.AddDays(-2); });
    given.push_back(help);
  }
  PushHelp(transaction, clan, "request_helped", WriteJson(std::vector{help}), helper);
  return help;
}

// Only marks and tells; the caller takes the request off the board afterwards.
void TellEnd(Transaction& transaction, const Clan& clan, HelpRequest& request) {
  request.record.active = false;
  PushHelp(transaction, clan, "request_ended", WriteJson(Told(transaction, request)), {});
}

// When the wait is over, there is nothing left to shorten.
void EndRequest(Transaction& transaction, const Json& set) {
  const Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  std::vector<HelpRequest>& requests = transaction.State<ClanHelpBoard>(clan.id).requests;
  const auto request = std::ranges::find(requests, IdIn(set["request"]),
                                         [](const HelpRequest& one) { return one.record.id; });
  if (request == requests.end()) return;
  TellEnd(transaction, clan, *request);
  requests.erase(request);
}
const Timer kEndRequest("clans.endHelp", EndRequest);

// A player can help while the request is open, if it is not his own and he has not helped it yet.
bool CanHelp(const HelpRequest& request, UniqueId player) {
  return request.record.active && request.player != player &&
         std::ranges::count(request.helpers, player) == 0;
}

// One made-up member after the other helps a real player.
void MatesHelp(Transaction& transaction, const Json& set);
// MatesHelp is declared before this and defined below, since it sets this timer again through
// PlanHelp.
const Timer kMatesHelp("clans.help", MatesHelp);

// The planned time goes along in the data, so that the next step is counted from it and not from
// the moment when the timer happened to run.
void PlanHelp(Transaction& transaction, const Clan& clan, UniqueId request, DateTime time) {
  kMatesHelp.Set(transaction, time,
                 Json::Object{{"clan", clan.id}, {"request", request}, {"time", time}});
}

// Each run lets one made-up member help and plans the next run. The chain ends when the request is
// gone or nobody is left who can help, which is also the case once the request has all its helps.
void MatesHelp(Transaction& transaction, const Json& set) {
  Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  std::vector<HelpRequest>& requests = transaction.State<ClanHelpBoard>(clan.id).requests;
  const auto request = std::ranges::find(requests, IdIn(set["request"]),
                                         [](const HelpRequest& one) { return one.record.id; });
  if (request == requests.end()) return;
  if (!WaitOf(transaction, *request).end) return EndRequest(transaction, set);
  // Each request begins with another member, or the same few would always help.
  const size_t first = static_cast<uint32_t>(request->record.id.GetHashCode());
  for (size_t i = 0; i < clan.members.size(); ++i) {
    const ClanMember& member = clan.members[(first + i) % clan.members.size()];
    if (!IsMadeUp(member.player) || !CanHelp(*request, member.player)) continue;
    Help(transaction, clan, *request, member.player);
    // The pauses grow with each help. The first comes 8 seconds after the request, and if only
    // made-up members help, the others follow after 30, 45, 60 and 75 seconds, so the fifth is
    // there after 218. Helps from real players count too and make the pauses longer.
    const double pause = 15 * (request->record.helpsReceived + 1);
    return PlanHelp(transaction, clan, request->record.id,
                    FromJson<DateTime>(set["time"]).value().AddSeconds(pause));
  }
}

// So that the player always finds somebody whom he can help.
void LetMatesAsk(Transaction& transaction, Clan& clan) {
  ClanHelpBoard& board = transaction.State<ClanHelpBoard>(clan.id);
  Random random(static_cast<int>(transaction.now.Ticks() / TimeSpan::kTicksPerSecond));
  const auto isOpen = [](const HelpRequest& one) {
    return IsMadeUp(one.player) && one.record.active;
  };
  // Made-up members without any request on the board, so that none has two. One whose request is
  // full waits until it is dropped.
  std::vector<UniqueId> idle;
  for (const ClanMember& member : clan.members) {
    if (IsMadeUp(member.player) &&
        std::ranges::count(board.requests, member.player, &HelpRequest::player) == 0)
      idle.push_back(member.player);
  }
  // Stops early when too few members are idle, so there may be fewer open requests than wanted.
  while (!idle.empty() && std::ranges::count_if(board.requests, isOpen) < kRequestsOfMates) {
    const auto who = idle.begin() + random.Range(0, static_cast<int>(idle.size()));
    static constexpr const char* kTypes[] = {"upgrade", "chest", "techUpgrade"};
    // The id is copied before the erase, which makes the iterator useless.
    HelpRequest request{.player = *who};
    idle.erase(who);
    // No real item stands behind this. With 0 to 2 helps received from the start, 3 to 5 remain to
    // be given, each worth 2 to 11 minutes.
    request.record = {.id = UniqueId::Generate(),
                      .clanId = clan.id,
                      .itemId = UniqueId::Generate(),
                      .type = kTypes[random.Range(0, 3)],
                      .expiresAt = transaction.now.AddMinutes(random.Range(60, 240)),
                      .createdAt = transaction.now,
                      .helpsMax = kMostHelps,
                      .helpsReceived = random.Range(0, 3),
                      .secondsToReducePerHelp = 60 * random.Range(2, 12),
                      .active = true};
    PushHelp(transaction, clan, "request_created", WriteJson(Told(transaction, request)), {});
    board.requests.push_back(std::move(request));
  }
  board.nextAsking = transaction.now.AddMinutes(kMinutesBetweenAsking);
}

// This timer sets itself again only while a real member is online.
const Timer kMatesAsk("clans.ask", [](Transaction& transaction, const Json& set) {
  Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  const auto isOnline = [&](const ClanMember& member) {
    return transaction.host.isOnline(member.player);
  };
  if (std::ranges::none_of(clan.members, isOnline)) return;
  // Old requests go first, since their members count as idle only after that.
  DropOld(transaction.State<ClanHelpBoard>(clan.id), clan, transaction.now);
  LetMatesAsk(transaction, clan);
  kMatesAsk.Set(transaction, transaction.State<ClanHelpBoard>(clan.id).nextAsking, set);
});

// Besides what DropOld removes, the player's own requests go when their wait is over, for instance
// because he ended it early.
Json GetClanHelpRequests(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  Clan& clan = OwnClan(ledger);
  ClanHelpBoard& board = call.State<ClanHelpBoard>(clan.id);
  DropOld(board, clan, call.now);
  std::erase_if(board.requests, [&](const HelpRequest& request) {
    return request.player == ledger.user.id && !WaitOf(call, request).end;
  });
  // Starts the chain of kMatesAsk, or starts it again after it stopped for want of players online.
  // While it runs it keeps moving nextAsking ahead.
  if (board.nextAsking <= call.now) {
    LetMatesAsk(call, clan);
    kMatesAsk.Set(call, board.nextAsking, Json::Object{{"clan", clan.id}});
  }
  HandlerResponses::GetAllHelpsResponse answer{.clanHelps = ledger.State<HelpsGiven>().helps};
  for (const HelpRequest& request : board.requests)
    answer.requestsAvailable.push_back(Told(call, request));
  return WriteJson(answer);
}

Json RequestClanHelp(Ledger& ledger, const Json& body) {
  Clan& clan = OwnClan(ledger);
  const std::string& type = body["itemType"].AsString();
  const UniqueId item = IdIn(body["itemId"]);
  // Checked before anything is stored, so a refusal leaves the board alone.
  const Wait wait = WaitFor(ledger, type, item);
  if (!wait.end) throw Refusal{"nothing to speed up"};
  ClanHelpBoard& board = ledger.transaction.State<ClanHelpBoard>(clan.id);
  DropOld(board, clan, ledger.now);
  // Only a request made during this same wait stands in the way. One left from an earlier wait for
  // the same item does not.
  for (const HelpRequest& other : board.requests) {
    if (other.player == ledger.user.id && other.record.itemId == item &&
        other.record.createdAt > wait.start)
      throw Refusal{"asked already"};
  }
  // Counted from the whole wait, not from what is left of it, so asking late brings as much for
  // each help as asking at once.
  const int seconds = static_cast<int>((*wait.end - wait.start).TotalSeconds()) / kShareOfWait;
  HelpRequest request{.player = ledger.user.id};
  request.record = {.id = UniqueId::Generate(),
                    .clanId = clan.id,
                    .itemId = item,
                    .type = type,
                    .expiresAt = *wait.end,
                    .createdAt = ledger.now,
                    .helpsMax = kMostHelps,
                    .secondsToReducePerHelp = std::max(seconds, kLeastSeconds),
                    .active = true};
  // Written out once, for the push to the others and for the answer to the player, who is left out
  // of the push.
  const Json told = WriteJson(Told(ledger.transaction, request));
  PushHelp(ledger.transaction, clan, "request_created", told, ledger.user.id);
  PlanHelp(ledger.transaction, clan, request.record.id, ledger.now.AddSeconds(8));
  kEndRequest.Set(ledger.transaction, request.record.expiresAt,
                  Json::Object{{"clan", clan.id}, {"request", request.record.id}});
  // Comes last, because the timers above still read the id and the expiry from the request that is
  // moved away here.
  board.requests.push_back(std::move(request));
  return Json::Object{{"data", told}};
}

// A player who is too late, because others were faster or the wait is over, gets nothing. The
// request is not refused, since his client would reconnect then.
Json GiveClanHelp(Ledger& ledger, const Json& body) {
  Clan& clan = OwnClan(ledger);
  const UniqueId id = IdIn(body["clanHelpRequestId"]);
  // This stays the answer, without a reward, if no request fits.
  ClanHelp help{.helpRequestId = id, .createdAt = ledger.now};
  for (HelpRequest& request : ledger.transaction.State<ClanHelpBoard>(clan.id).requests) {
    if (request.record.id == id && CanHelp(request, ledger.user.id))
      help = Help(ledger.transaction, clan, request, ledger.user.id);
  }
  return Json::Object{{"data", WriteJson(help)}};
}

// Each help is stored before the next one is paid, so the daily limit holds within one call, too:
// with 20 for a help and 50 left for today, four helps bring 20, 20, 10 and 0.
Json GiveAllClanHelps(Ledger& ledger, const Json&) {
  Clan& clan = OwnClan(ledger);
  HandlerResponses::HelpAllResponse answer;
  for (HelpRequest& request : ledger.transaction.State<ClanHelpBoard>(clan.id).requests) {
    if (CanHelp(request, ledger.user.id))
      answer.clanHelps.push_back(Help(ledger.transaction, clan, request, ledger.user.id));
  }
  return Json::Object{{"data", WriteJson(answer)}};
}

const Routes kHelpRoutes("metagame.clanHandler", {{"getClanHelpRequests", GetClanHelpRequests},
                                                  {"requestClanHelp", Booked(RequestClanHelp)},
                                                  {"giveClanHelp", Booked(GiveClanHelp)},
                                                  {"giveAllClanHelps", Booked(GiveAllClanHelps)}});

}  // namespace

// Ends all requests of one player in a clan. The members are told before the requests are erased,
// and timers still set for them find nothing later and do nothing.
void EndHelpRequestsOf(Transaction& transaction, const Clan& clan, UniqueId player) {
  std::vector<HelpRequest>& requests = transaction.State<ClanHelpBoard>(clan.id).requests;
  for (HelpRequest& request : requests)
    if (request.player == player) TellEnd(transaction, clan, request);
  std::erase_if(requests, [&](const HelpRequest& request) { return request.player == player; });
}

}  // namespace LocalServer
