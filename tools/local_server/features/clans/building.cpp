// What members do for the clan's level, the chests that this earns them, and the clan's rankings.
#include <numeric>

#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/packs/coupon_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/features/clans/member_scores.h"
#include "local_server/features/clans/war.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/records/clans/clan_rankings.h"

namespace LocalServer {
namespace {

using HandlerResponses::ClanRankingEntry;
using HandlerResponses::Clans::ClaimClanChestReward;

// A victory with two kills brings 10 + 15 + 2 * 8 = 41 points.
constexpr int kPointsForBattle = 10, kPointsForVictory = 15, kPointsForKill = 8;
// The values of ClanRanking serve as indices below kRankings, both in the stored scores and in
// kMost.
constexpr int kRankings = 3, kWeeksRemembered = 4;
// The veteran has a chest waiting, and works on the next one.
constexpr int kVeteransPoints = 2600;

// The weeks of one ranking, the newest first.
struct RankingScore {
  std::vector<int> weeks;
  int allTime = 0;
  FIELDS(weeks, allTime)
};

// The edition is the number of the week that the first entry of each ranking belongs to, or -1
// before the first use.
struct MemberScores {
  static constexpr char kKey[] = "clanScores";
  int64_t edition = -1;
  std::vector<RankingScore> rankings;
  FIELDS(edition, rankings)
};

// Moves the stored weeks up to the present before handing them out, so the first entry is the
// current week for whoever reads or adds to it.
MemberScores& RankingScoresOf(Transaction& transaction, UniqueId player) {
  MemberScores& scores = transaction.State<MemberScores>(player);
  const int64_t week = kWeekly.Latest(transaction.now).number;
  scores.rankings.resize(kRankings);
  // The number of new weeks to put in front. The cap spares a long absence from inserting more
  // zeros than are kept.
  const int64_t gone =
      scores.edition < 0 ? 1 : std::min<int64_t>(week - scores.edition, kWeeksRemembered);
  for (RankingScore& ranking : scores.rankings) {
    // Two weeks after {5, 3, 2, 1} was stored, it becomes {0, 0, 5, 3}. Within the same week
    // nothing is inserted, and the all-time total is not touched.
    ranking.weeks.insert(ranking.weeks.begin(), std::max<int64_t>(gone, 0), 0);
    ranking.weeks.resize(kWeeksRemembered);
  }
  scores.edition = week;
  return scores;
}

// Made-up members do about the same every week, each after his own strength.
RankingScore MadeUpScore(UniqueId player, ClanRanking ranking, DateTime now) {
  constexpr int kMost[kRankings] = {90, 160, 40};
  const Period week = kWeekly.Latest(now);
  // A number from 0 to 99 that depends only on the player, the ranking and the week, so the scores
  // come out the same on every call without being stored. The cast keeps the remainder from being
  // negative.
  const auto seed = [&](int64_t number) {
    const std::string name = fmt::format("{} {} {}", player, std::to_underlying(ranking), number);
    return static_cast<uint32_t>(
               UniqueId::GenerateName(UniqueId::NamespaceX500, name).GetHashCode()) %
           100;
  };
  // Between 0.1 and 1 times the most for this ranking. The number -1 is used for the player's
  // lasting strength, apart from the weeks.
  const double strength = kMost[std::to_underlying(ranking)] * (0.1 + seed(-1) / 110.0);
  const auto scoreOf = [&](int64_t number) {
    // Between 0.6 and just under 1 times the strength. A strength of 96 and a seed of 50 give 96 *
    // 0.8, cut to 76.
    return static_cast<int>(strength * (0.6 + seed(number) / 250.0));
  };
  const double elapsed = (now - week.start).TotalHours() / (week.end - week.start).TotalHours();
  // The current week grows with the time that has passed: a week that will end at 76 shows 38 at
  // half-time.
  RankingScore score{{static_cast<int>(scoreOf(week.number) * elapsed)}};
  for (int ago = 1; ago < kWeeksRemembered; ++ago)
    score.weeks.push_back(scoreOf(week.number - ago));
  // It grows evenly, and never falls when a week ends.
  const TimeSpan played = now - DateTime(2024, 1, 1);
  // The factor 0.8 is about the middle of what scoreOf yields, so the total keeps pace with the
  // weekly scores.
  score.allTime = static_cast<int>(strength * 0.8 * played.TotalHours() / (24 * 7));
  return score;
}

// Works on a copy, so what is replaced here for the missions and wars does not reach the stored
// scores.
RankingScore ScoreOf(Transaction& transaction, Clan& clan, UniqueId player, ClanRanking ranking) {
  RankingScore score =
      IsMadeUp(player) ? MadeUpScore(player, ranking, transaction.now)
                       : RankingScoresOf(transaction, player).rankings[std::to_underlying(ranking)];
  if (ranking == ClanRanking::Missions) {
    if (IsMadeUp(player)) std::ranges::fill(score.weeks, UsualScoreInRound(clan, player));
    // The current round is asked for afresh for real and made-up members alike. Only the older
    // entries of the made-up ones are filled with their usual score.
    score.weeks[0] = ScoreInRound(transaction, clan, player);
  }
  if (ranking != ClanRanking::Wars) return score;
  // Wars count in place of weeks. The made-up players' older ones are not stored.
  std::vector<int> wars = KillsInWars(transaction, clan, player);
  // The copy below writes into a list of kWeeksRemembered entries, so a longer list of wars would
  // run past its end.
  wars.resize(std::min<size_t>(wars.size(), kWeeksRemembered));
  // With wars {7, 4}, a real player ends up with {7, 4, 0, 0}. A made-up one with {20, 18, 22, 19}
  // gets {7, 4, 22, 19}.
  if (!IsMadeUp(player)) std::ranges::fill(score.weeks, 0);
  std::ranges::copy(wars, score.weeks.begin());
  return score;
}

std::vector<ClanRankingEntry> Ranking(Transaction& transaction, Clan& clan, ClanRanking ranking) {
  std::vector<ClanRankingEntry> entries;
  for (const ClanMember& member : clan.members) {
    const RankingScore score = ScoreOf(transaction, clan, member.player, ranking);
    const HandlerResponses::Clans::Player card = CardOf(transaction, member.player);
    entries.push_back({.publicId = card.publicId,
                       .name = card.name,
                       .flag = card.metadata.countryFlagId,
                       .scoreCurrent = score.weeks[0],
                       .scoreLast = std::accumulate(score.weeks.begin() + 1, score.weeks.end(), 0),
                       .scoreAllTime = score.allTime,
                       .vipInfo = card.vipInfo,
                       .rankId = card.metadata.rankId});
  }
  // The highest current score leads, and the older scores settle a tie. Members who are equal in
  // all three keep their order in the clan.
  std::ranges::stable_sort(entries, std::greater(), [](const ClanRankingEntry& entry) {
    return std::tuple(entry.scoreCurrent, entry.scoreLast, entry.scoreAllTime);
  });
  return entries;
}

Json GetClanRankings(Call& call) {
  Clan& clan = OwnClan(call.PlayerLedger());
  return WriteJson(HandlerResponses::ClanRankings{Ranking(call, clan, ClanRanking::Wars),
                                                  Ranking(call, clan, ClanRanking::Missions),
                                                  Ranking(call, clan, ClanRanking::Helps)});
}

Json ClaimClanChest(Ledger& ledger, const Json& body) {
  const Clan& clan = OwnClan(ledger);
  ClanMember& member = OwnMembership(ledger);
  // This is the level of the chest, which is also what claimedChests records. The clan's own level
  // is checked separately.
  const int level = body["chestLevel"].AsInt();
  for (const auto& chest : Catalogue::Current().clan->ClanChestLevels()) {
    if (chest.chestLevel != level) continue;
    // Both must hold: the clan has reached its level, and this member has earned enough points
    // himself.
    if (clan.Level() < chest.needClanLevel || member.chestScore < chest.chestScore)
      throw Refusal{"not reached yet"};
    if (std::ranges::count(member.claimedChests, level) > 0) throw Refusal{"claimed already"};
    member.claimedChests.push_back(level);

    ClaimClanChestReward answer{.coupons = chest.coupons};
    answer.rewards = {chest.rewards.techTreePoints, chest.rewards.hardCurrency,
                      chest.rewards.softCurrency};
    ledger.Apply(CurrencyChange(chest.rewards.softCurrency, chest.rewards.hardCurrency));
    Ledger::Add(ledger.user.techTreePoints, chest.rewards.techTreePoints);
    for (const auto& [id, amount] : chest.rewards.ammos) {
      answer.rewards.ammos.push_back({id, amount});
      Ledger::Add(ledger.user.ammoCollection[id], amount);
    }
    for (const UniqueId id : chest.coupons)
      if (const auto coupon = Catalogue::Current().iapDiscountCoupons.Get(id))
        ledger.Grant(*coupon->CreateItem());
    return WriteJson(answer);
  }
  // Reached only when no chest in the catalogue has the level asked for.
  throw Refusal{"no such chest"};
}

void ContributeBattle(Ledger& ledger, const BattleEnd& battle) {
  if (ledger.user.clanId.IsEmpty()) return;
  Contribute(ledger, kPointsForBattle + (battle.Won() ? kPointsForVictory : 0) +
                         kPointsForKill * battle.Count("kills"));
}

void LetVeteranContribute(Ledger& ledger) {
  if (ledger.user.clanId.IsEmpty()) return;
  Contribute(ledger, kVeteransPoints);
  // Marks chest 1 as taken, so that it is not offered to the veteran again.
  OwnMembership(ledger).claimedChests = {1};
  CountForRanking(ledger, ClanRanking::Helps, 6);
}

const Routes kBuildingRoutes("metagame.clanHandler", {{"getClanRankings", GetClanRankings},
                                                      {"claimClanChest", Booked(ClaimClanChest)}});
const OnBattleEnd kContributeBattle(ContributeBattle);
const OnVeteran kLetVeteranContribute(LetVeteranContribute, 1);

}  // namespace

void CountForRanking(Ledger& ledger, ClanRanking ranking, int points) {
  // Going through RankingScoresOf first makes sure that the points land in the current week, even
  // if the player's last entry is weeks old.
  RankingScore& score =
      RankingScoresOf(ledger.transaction, ledger.user.id).rankings[std::to_underlying(ranking)];
  score.weeks[0] += points;
  score.allTime += points;
}

}  // namespace LocalServer
