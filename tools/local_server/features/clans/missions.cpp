// The clan's round of nine missions. It starts anew each week; its last day is for claiming. The
// made-up members do their part as time goes by, but leave something for the others.
#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/palace_data.h"
#include "data/clans/palace_mission_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/modes/mode_data.h"
#include "engine/base/enum_names.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/features/clans/member_scores.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/clans/clan_missions.h"

namespace LocalServer {
namespace {

using HandlerResponses::ChestRewards;
using HandlerResponses::ChestRewardsContent;
using HandlerResponses::ClanMissionRewadIds;
using HandlerResponses::ClanMissions9Palace;
using HandlerResponses::ClanMissions9PalaceResult;

// A finished mission brings this much score, shared by those who have worked on it.
constexpr double kScoreOfMission = 100;
// Places 1 to 3 can win gems. Twelve made-up members or more work at full pace, fewer in
// proportion.
constexpr int kBestRanks = 3, kMatesOfAFullClan = 12;
// Taken off the end of the week, both for the work of made-up members and for the steps that
// players report.
constexpr TimeSpan kClaimingTime = TimeSpan::FromDays(1);

// What one player has done and claimed in the running round. The score is a fraction, since work
// is shared out; it is cut to a whole number only when it is compared or sent.
struct RoundMember {
  UniqueId player;
  double score = 0;
  DateTime updated;
  std::vector<UniqueId> claimed;
  bool claimedShare = false;
  FIELDS(player, score, updated, claimed, claimedShare)
};

// A place in the last round.
struct PastPlace {
  // Ranks start at 1, so the gems for a place are at rank - 1 in the list of the rules.
  UniqueId player;
  int rank = 0, score = 0;
  bool claimed = false;
  FIELDS(player, rank, score, claimed)
};

// Made-up members also do parts of a step, so this is a fraction. Advance never takes it past the
// target.
struct MissionProgress {
  UniqueId mission;
  double done = 0;
  FIELDS(mission, done)
};

// The state kept for each clan, under the clan's id. It holds the running round and, until the
// next one starts, the places of the round before.
struct ClanRound {
  static constexpr char kKey[] = "clanRound";

  // Adds an entry for a player who has none. That may move the others in memory, so a reference
  // from an earlier call must not be used after a call for another player.
  RoundMember& MemberWith(UniqueId player) {
    const auto known = std::ranges::find(members, player, &RoundMember::player);
    return known == members.end() ? members.emplace_back(RoundMember{player}) : *known;
  }

  // The number of the week this round belongs to. At -1 the clan has had no round yet, so there is
  // nothing to settle.
  int64_t edition = -1;
  std::vector<MissionProgress> missions;
  std::vector<RoundMember> members;
  std::vector<PastPlace> lastPlaces;
  // The work of the made-up members is entered up to this time. The next call goes on from here,
  // so no hour counts twice.
  DateTime matesUntil;
  // Remembers that the notice has been written, since RoundOf checks the missions at every call.
  bool allFinished = false;
  FIELDS(edition, missions, members, lastPlaces, matesUntil, allFinished)
};

// Only the first set of rules is used, so the catalogue has to contain at least one.
const Clan9PalaceData& RoundRules() {
  return *Catalogue::Current().clan->ClanMissionData().front();
}
// Null for an id that isn't in the round. HasEarned doesn't check for that, so the rewards may
// name only missions of the round.
Def<Clan9PalaceMissionData> MissionWith(UniqueId id) {
  const auto& missions = RoundRules().Clan9PalaceMissions();
  const auto found = std::ranges::find(missions, id, [](const auto& one) { return IdOf(one); });
  return found == missions.end() ? nullptr : *found;
}

// Half-done steps don't count yet.
int Counted(double value) { return static_cast<int>(value + 1e-6); }

// Enters steps for a mission and shares the score among the workers by their order. With a target
// of 10, 8 done and 5 new steps, only 2 count and bring 100 * 2 / 10 = 20. Three workers have 1 +
// 2 + 3 = 6 shares, so they get about 3.3, 6.7 and 10.
void Advance(ClanRound& round, const Clan9PalaceMissionData& mission, double steps,
             std::span<const UniqueId> workers, DateTime time) {
  auto state = std::ranges::find(round.missions, mission.UniqueId(), &MissionProgress::mission);
  if (state == round.missions.end())
    state = round.missions.insert(round.missions.end(), {mission.UniqueId()});
  // The steps must not be negative, since they are the upper bound here. What goes beyond the
  // target is lost.
  const double counted = std::clamp(mission.Target() - state->done, 0.0, steps);
  state->done += counted;
  const double score = kScoreOfMission * counted / std::max(mission.Target(), 1);
  // The first ones do the least.
  const double shares = workers.size() * (workers.size() + 1) / 2.0;
  // When nothing counts, nobody's time is touched. So `updated` remains the time of the last work
  // that brought a score, by which BestFirst orders equals.
  for (size_t i = 0; i < workers.size() && counted > 0; ++i) {
    RoundMember& member = round.MemberWith(workers[i]);
    member.score += score * static_cast<double>(i + 1) / shares;
    member.updated = time;
  }
}

// Keeps the order of the clan's members. Advance and UsualScoreInRound both derive a mate's share
// from his place in this list, so they have to use the same one.
std::vector<UniqueId> MatesIn(const Clan& clan) {
  std::vector<UniqueId> mates;
  for (const ClanMember& member : clan.members)
    if (IsMadeUp(member.player)) mates.push_back(member.player);
  return mates;
}

// In six days the made-up members reach between 60% and 130% of each goal, another one each week. A
// small crew reaches less.
double ShareReached(int64_t mission, size_t mates) {
  const double crew = std::min(1.0, static_cast<double>(mates) / kMatesOfAFullClan);
  // For nine numbers in a row, the remainder takes each value from 0 to 8 once. Number 3 gives 15
  // % 9 = 6, which is 0.6 + 0.525 = 1.125 of the goal with a full crew, and half of that with six
  // mates.
  return crew * (0.6 + 0.0875 * static_cast<double>(mission * 5 % 9));
}

void LetMatesWork(const Clan& clan, ClanRound& round, const Period& week, DateTime now) {
  // For a round that is over, this stops at its last working day, however late the call comes.
  const DateTime until = std::min(now, week.end - kClaimingTime);
  const double days = (until - round.matesUntil).TotalHours() / 24;
  if (days <= 0) return;
  // Set even if there are no mates, so that one who joins later doesn't do the work of the days
  // before he came.
  round.matesUntil = until;
  const std::vector<UniqueId> mates = MatesIn(clan);
  if (mates.empty()) return;
  // Counting starts at the number of the week, so next week each mission gets the share that the
  // one after it has now.
  for (int64_t index = week.number; const auto& mission : RoundRules().Clan9PalaceMissions()) {
    // The share is for six days, so one day brings a sixth of it. At 0.6 and a target of 60, two
    // days make 60 * 0.1 * 2 = 12 steps.
    const double share = ShareReached(index++, mates.size()) / 6;
    Advance(round, *mission, mission->Target() * share * days, mates, until);
  }
}

// Who has left the clan takes no place from the others.
std::vector<RoundMember> BestFirst(Clan& clan, std::vector<RoundMember> members) {
  // Someone without a score stays if he has claimed something, so that Told can still send his
  // claims.
  std::erase_if(members, [&](const RoundMember& member) {
    const bool hasDoneNothing =
        Counted(member.score) == 0 && member.claimed.empty() && !member.claimedShare;
    return hasDoneNothing || !clan.Find(member.player);
  });
  // The second sort is stable, so the order by time remains among equals. Scores of 41.2 and 41.9
  // both count as 41, and whoever got there earlier is ahead.
  std::ranges::stable_sort(members, {}, &RoundMember::updated);
  std::ranges::stable_sort(members, std::greater(),
                           [](const RoundMember& member) { return Counted(member.score); });
  return members;
}

// A mission that nobody has worked on has no entry yet and counts as unfinished.
bool IsFinished(const ClanRound& round, const Clan9PalaceMissionData& mission) {
  const auto state =
      std::ranges::find(round.missions, mission.UniqueId(), &MissionProgress::mission);
  return state != round.missions.end() && Counted(state->done) >= mission.Target();
}

// Calculated from the missions, not the members, so the work of those who have left still counts.
// The sum is cut only at the end: 50.6 and 20.6 make 71, not 70.
int TotalScore(const ClanRound& round) {
  double score = 0;
  for (const MissionProgress& state : round.missions)
    if (const auto mission = MissionWith(state.mission))
      score += kScoreOfMission * state.done / std::max(mission->Target(), 1);
  return Counted(score);
}

// Needs all the missions that the reward names; one that names none is earned from the start.
bool HasEarned(const ClanRound& round, const Clan9PalaceRewardData& reward) {
  return std::ranges::all_of(reward.TargetMissions(), [&](UniqueId mission) {
    return IsFinished(round, *MissionWith(mission));
  });
}

// What a member could have claimed in a round that is over comes by mail.
void SendRewardsLeft(Transaction& transaction, const Clan& clan, ClanRound& round) {
  const auto& share = RoundRules().ShardReward();
  for (const ClanMember& member : clan.members) {
    // The same condition as for a claim by hand. It asks for contribution to the clan, not for
    // work in this round, so a member with a score of 0 may get a letter too.
    if (IsMadeUp(member.player) || member.contribution < RoundRules().ShareLimit()) continue;
    const RoundMember& own = round.MemberWith(member.player);
    std::vector<LocalAnnex> left;
    for (const auto& reward : RoundRules().Clan9PalaceReward()) {
      if (HasEarned(round, *reward) && std::ranges::count(own.claimed, IdOf(reward)) == 0)
        left.push_back(reward->Reward());
    }
    // The common reward depends on the score of the whole clan. Nothing is marked as claimed here,
    // since RoundOf replaces the round soon after.
    if (!own.claimedShare && TotalScore(round) >= share.score) left.push_back(share.reward);
    SendGiftsLeft(transaction.LedgerOf(member.player), left, "clanMissionsLeft", "clanWeek");
  }
}

// The gems of the best are claimed in the first days of the next round.
DateTime EndOfClaim(const Period& week) {
  return week.start + TimeSpan::FromHours(RoundRules().ClaimRankRewardHours());
}

// The size of the clan is the present one, not that at the end of the round. The rank is also
// checked against the length of the list, so ScoreRank()[rank - 1] exists whenever this is true.
bool WinsGems(const Clan& clan, const PastPlace& place) {
  return !place.claimed && place.rank <= kBestRanks &&
         place.rank <= std::ssize(RoundRules().ScoreRank()) &&
         place.score >= RoundRules().LimitScore() &&
         std::ssize(clan.members) >= RoundRules().LimitMemberNum();
}

// Who did not claim his gems in time finds them in his mail.
void SendGemsOfBest(Transaction& transaction, Clan& clan, std::vector<PastPlace>& places) {
  for (PastPlace& place : places) {
    if (IsMadeUp(place.player) || !clan.Find(place.player) || !WinsGems(clan, place)) continue;
    // The mark has to be kept: RoundOf comes here at each call after the end of the claim, and
    // would send the gems again.
    place.claimed = true;
    SendGiftsLeft(transaction.LedgerOf(place.player), {RoundRules().ScoreRank()[place.rank - 1]},
                  "clanBestLeft", "clanWeek");
  }
}

// Gives the clan's round, brought up to the present. No timer starts a new week; the first call in
// it settles the old round. Code that needs the round should get it here, or it may see last
// week's state.
ClanRound& RoundOf(Transaction& transaction, Clan& clan) {
  ClanRound& round = transaction.State<ClanRound>(clan.id);
  const Period week = kWeekly.Latest(transaction.now);
  if (round.edition != week.number) {
    std::vector<PastPlace> places;
    if (round.edition >= 0) {
      // The order matters. The mates first finish the old week, because rewards and places depend
      // on their work. Then the letters go out, those for the earlier places while
      // round.lastPlaces still holds them. If several weeks have passed without a call, only the
      // stored round is settled.
      LetMatesWork(clan, round, kWeekly.Numbered(round.edition), transaction.now);
      SendRewardsLeft(transaction, clan, round);
      SendGemsOfBest(transaction, clan, round.lastPlaces);
      for (const RoundMember& member : BestFirst(clan, round.members))
        places.push_back(
            {member.player, static_cast<int>(places.size()) + 1, Counted(member.score)});
    }
    const bool isFirst = round.edition < 0;
    // Assigned in place, so the reference stays valid, and missions, members and marks start
    // empty. The mates' time begins with the week, so the call below enters their work since then,
    // even if it is Thursday already.
    round = {.edition = week.number, .lastPlaces = std::move(places), .matesUntil = week.start};
    if (!isFirst)
      WriteNotice(transaction, clan, {.type = "missionRefreshed", .createTime = week.start}, true);
  }
  if (transaction.now > EndOfClaim(week)) SendGemsOfBest(transaction, clan, round.lastPlaces);
  LetMatesWork(clan, round, week, transaction.now);
  const auto isFinished = [&](const auto& mission) { return IsFinished(round, *mission); };
  // Comes after the mates' work, which may have finished the last mission just now.
  if (!round.allFinished && std::ranges::all_of(RoundRules().Clan9PalaceMissions(), isFinished)) {
    round.allFinished = true;
    WriteNotice(transaction, clan, {.type = "allMissionFinished"});
  }
  return round;
}

Json Told(Ledger& ledger, const ClanRound& round) {
  // The player finds himself under his own id; the others appear under their public ids only.
  const auto idFor = [&](UniqueId player) {
    return player == ledger.user.id ? player : ledger.transaction.PublicIdOf(player);
  };
  const Period week = kWeekly.Latest(ledger.now);
  ClanMissions9Palace told{.id = week.Id("clan missions"),
                           .clanId = ledger.user.clanId,
                           .lastUpdate = week.end,
                           .createdAt = week.start,
                           .updatedAt = ledger.now};
  for (const auto& mission : RoundRules().Clan9PalaceMissions()) {
    // Only missions with some progress have an entry, so the others are told with 0.
    const auto state =
        std::ranges::find(round.missions, mission->UniqueId(), &MissionProgress::mission);
    told.mission.push_back({.id = mission->UniqueId(),
                            .type = EnumName(mission->Type()),
                            .isover = IsFinished(round, *mission),
                            .target = mission->Target(),
                            .currVal = state == round.missions.end() ? 0 : Counted(state->done)});
  }
  told.contributions.allScore = TotalScore(round);
  // The rank is the place in this list, as it will be when RoundOf settles the round.
  for (const RoundMember& member : BestFirst(OwnClan(ledger), round.members)) {
    auto& players = told.contributions.playerInfos;
    players.push_back({.uid = idFor(member.player),
                       .publicId = ledger.transaction.PublicIdOf(member.player),
                       .rank = static_cast<int>(players.size()) + 1,
                       .score = Counted(member.score),
                       .updateTime = member.updated,
                       .claimGroupIds = member.claimed,
                       .isShareReward = member.claimedShare});
  }
  for (const PastPlace& place : round.lastPlaces)
    told.contributions.historyRanks.push_back(
        {.uid = idFor(place.player),
         .publicId = ledger.transaction.PublicIdOf(place.player),
         .rank = place.rank,
         .score = place.score,
         .isClaim = place.claimed});
  return WriteJson(ClanMissions9PalaceResult{std::move(told), true});
}

Json GetClanMission(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  return Told(ledger, RoundOf(call, OwnClan(ledger)));
}

Json SetClanMission(Ledger& ledger, const Json& body) {
  ClanRound& round = RoundOf(ledger.transaction, OwnClan(ledger));
  // On the last day the steps are ignored without a refusal, and the client still gets the present
  // state.
  const DateTime end = kWeekly.Latest(ledger.now).end - kClaimingTime;
  // Copied as a value, since Advance changes the entry below.
  const double before = round.MemberWith(ledger.user.id).score;
  for (const Json& step : body["setMissions"].Items()) {
    const auto mission = MissionWith(IdIn(step["id"]));
    // A negative number becomes 0 here, as Advance requires. Unknown missions are skipped and the
    // other steps still count.
    if (mission && ledger.now < end)
      Advance(round, *mission, std::max(step["num"].AsInt(), 0), std::array{ledger.user.id},
              ledger.now);
  }
  // The difference of the whole scores, so that fractions aren't lost over several calls: going
  // from 10.0 to 10.6 gains nothing, and from there to 11.2 gains 1.
  const int gained = Counted(round.MemberWith(ledger.user.id).score) - Counted(before);
  if (gained > 0) CountForRanking(ledger, ClanRanking::Missions, gained);
  // Asked for again, so that the notice is written at once if these steps have finished the last
  // mission.
  return Told(ledger, RoundOf(ledger.transaction, OwnClan(ledger)));
}

// What a client counts in a battle that it has seen to its end, but for cards and shells.
int StepsIn(const BattleEnd& battle, const Clan9PalaceMissionData& mission) {
  using enum Clan9PalaceMissionData::MissionType;
  // A condition that is met counts as one step. For Rank the place has to be exactly the one
  // named, not that or a better one.
  switch (mission.Type()) {
    case GetScore:
      return battle.score;
    case KillTank:
      return battle.Count("kills");
    case Win:
      return battle.Won() && battle.mode.GameMode() != TankNetwork::GameMode::IntegralWar;
    case Rank:
      return mission.IntParam() == battle.Place();
    case FinishBattle:
      return std::ranges::count(mission.ListParamStr(), battle.mode.UniqueId().ToString()) > 0;
    default:
      return 0;
  }
}

void CountForMissing(Ledger& ledger, const BattleEnd& battle) {
  // The client reports the battles it has seen to the end by itself; counting them here too would
  // count them twice.
  if (!battle.isUnseen || ledger.user.clanId.IsEmpty()) return;
  Json steps = Json::Array{};
  for (const auto& mission : RoundRules().Clan9PalaceMissions())
    steps.Add(Json::Object{{"id", IdOf(mission)}, {"num", StepsIn(battle, *mission)}});
  // Takes the same way as a client's report, so the last day, the targets and the weekly ranking
  // are treated alike.
  SetClanMission(ledger, Json::Object{{"setMissions", std::move(steps)}});
}

// Every claim needs some work for the clan.
void CheckContribution(Ledger& ledger) {
  if (OwnMembership(ledger).contribution < RoundRules().ShareLimit())
    throw Refusal{"not enough contribution"};
}

Json ClaimMissionReward(Ledger& ledger, const Json& body) {
  // RoundOf comes first. If the week has just changed, it sends the old rewards by mail, and the
  // claim is then judged by the new round.
  ClanRound& round = RoundOf(ledger.transaction, OwnClan(ledger));
  CheckContribution(ledger);
  const UniqueId id = IdIn(body["id"]);
  const auto& rewards = RoundRules().Clan9PalaceReward();
  const auto reward = std::ranges::find(rewards, id, [](const auto& one) { return IdOf(one); });
  if (reward == rewards.end()) throw Refusal{"no such reward"};
  if (!HasEarned(round, **reward)) throw Refusal{"not finished yet"};
  RoundMember& own = round.MemberWith(ledger.user.id);
  if (std::ranges::count(own.claimed, id) > 0) throw Refusal{"claimed already"};
  own.claimed.push_back(id);
  ledger.Grant((*reward)->Reward());
  return WriteJson(ChestRewardsContent{ledger.receipt.chestRewards});
}

Json ClaimShareReward(Ledger& ledger, const Json&) {
  ClanRound& round = RoundOf(ledger.transaction, OwnClan(ledger));
  CheckContribution(ledger);
  if (TotalScore(round) < RoundRules().ShardReward().score) throw Refusal{"not reached yet"};
  RoundMember& own = round.MemberWith(ledger.user.id);
  // Sets the mark and looks at the former value in one step, so a second request is refused before
  // anything is granted.
  if (std::exchange(own.claimedShare, true)) throw Refusal{"claimed already"};
  ledger.Grant(RoundRules().ShardReward().reward);
  return WriteJson(ChestRewardsContent{ledger.receipt.chestRewards});
}

Json ClaimRankReward(Ledger& ledger, const Json&) {
  const Clan& clan = OwnClan(ledger);
  ClanRound& round = RoundOf(ledger.transaction, OwnClan(ledger));
  for (PastPlace& place : round.lastPlaces) {
    // Once the time for claiming is over, RoundOf has already sent the gems and marked the places,
    // so the player is told that there is nothing to claim.
    if (place.player != ledger.user.id || !WinsGems(clan, place)) continue;
    place.claimed = true;
    ledger.Grant(RoundRules().ScoreRank()[place.rank - 1]);
    return WriteJson(ChestRewards{});
  }
  throw Refusal{"nothing to claim"};
}

Json GetUserClanClaimHistory(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  ClanMissionRewadIds answer;
  // A player without a clan gets an empty list and no refusal.
  if (!ledger.user.clanId.IsEmpty())
    answer.clanMissionRewadIds = RoundOf(call, OwnClan(ledger)).MemberWith(ledger.user.id).claimed;
  return WriteJson(answer);
}

const Routes kRoundRoutes("metagame.clanHandler",
                          {{"getClanMissionRound", Always(R"({"round": 0})")},
                           {"getClanMission", GetClanMission},
                           {"getUserClanClaimHistory", GetUserClanClaimHistory},
                           {"setClanMission", Booked(SetClanMission)},
                           {"claimMissionReward", Booked(ClaimMissionReward)},
                           {"claimShareReward", Booked(ClaimShareReward)},
                           {"claimMissionScoreRankReward", Booked(ClaimRankReward)}});

const OnBattleEnd kCountForMissing(CountForMissing);
// Settle it at the sign-in, so that the player finds the letter with his rewards when he reads his
// mail.
const OnSignIn kSettleRound([](Ledger& ledger) {
  if (!ledger.user.clanId.IsEmpty()) RoundOf(ledger.transaction, OwnClan(ledger));
});

}  // namespace

// Goes through RoundOf, so merely asking may settle last week's round and enter the mates' work.
int ScoreInRound(Transaction& transaction, Clan& clan, UniqueId player) {
  return Counted(RoundOf(transaction, clan).MemberWith(player).score);
}

// The player has to be one of the clan's made-up members, since his place among them decides his
// share.
int UsualScoreInRound(const Clan& clan, UniqueId player) {
  const std::vector<UniqueId> mates = MatesIn(clan);
  const auto place = std::ranges::find(mates, player) - mates.begin() + 1;
  double score = 0;
  // Each share is capped at 1, as Advance stops at the target. The week doesn't matter, since nine
  // missions have the same nine shares in another order. A full crew reaches 787.5 in all; of
  // twelve mates the last gets 787.5 * 12 / 78, which counts as 121, and the first gets 10.
  for (int mission = 0; mission < std::ssize(RoundRules().Clan9PalaceMissions()); ++mission)
    score += kScoreOfMission * std::min(1.0, ShareReached(mission, mates.size()));
  const double shares = mates.size() * (mates.size() + 1) / 2.0;
  return Counted(score * static_cast<double>(place) / shares);
}

}  // namespace LocalServer
