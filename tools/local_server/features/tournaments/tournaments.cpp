// The ladder of tournaments: one run of battles at a time in each, until enough are won or too many
// are lost.
#include "core/random/random_picks.h"
#include "data/catalogue.h"
#include "data/changes.h"
#include "data/competitions/tournament_rules.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/player_level_data.h"
#include "data/tanks/tank_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using HandlerResponses::TournamentChestRewards;
using HandlerResponses::UserTournament;

// GetRoomServer writes the tournament's id into the battle's stake under this key, and Count reads
// it back when the battle ends or is left. A stake without a known id under it counts for no
// tournament.
constexpr std::string_view kTournamentStake = "tournamentId";

// Kept in the player's ledger, with one entry for each tournament he has entered. EnterTournament
// reuses the entry that is there instead of adding a second, so RunIn can stop at the first match.
struct Runs {
  static constexpr char kKey[] = "tournamentRuns";
  std::vector<UserTournament> all;
  FIELDS(all)
};

// Null in a tournament that the player has never entered.
UserTournament* RunIn(Ledger& ledger, UniqueId tournament) {
  // The result points into this vector, so it is valid only until an entry is added or the vector
  // is replaced.
  std::vector<UserTournament>& runs = ledger.State<Runs>().all;
  const auto found = std::ranges::find(runs, tournament, &UserTournament::tournamentId);
  return found == runs.end() ? nullptr : &*found;
}

// Refuses an unknown id, so the callers use the result without a check of their own.
Def<TournamentData> TournamentIn(const Json& body) {
  const Def<TournamentData> tournament =
      Catalogue::Current().tournaments.Get(IdIn(body["tournamentId"]));
  if (!tournament) throw Refusal{"there is no such tournament"};
  return tournament;
}

// The list that comes back is never empty, because a tournament without maps is refused here.
// CheckUnlocked relies on that when it takes the front one.
std::vector<Def<PlayData>> PlaysOf(const TournamentData& tournament) {
  std::vector<Def<PlayData>> plays;
  for (const Def<PlayData>& play : Catalogue::Current().playDatas) {
    // A play without a mode belongs to no tournament, and testing for it first keeps the line from
    // reading through a null mode.
    if (play->Mode() && IdOf(play->Mode()->Tournament()) == tournament.UniqueId())
      plays.push_back(play);
  }
  if (plays.empty()) throw Refusal{"this tournament has no maps"};
  return plays;
}

// A tank id that the catalogue does not know is simply not of the tier, which is no error.
bool IsOfTier(UniqueId tank, int tier) {
  const Def<TankData> data = Catalogue::Current().tanks.Get(tank);
  return data && data->Tier() == tier;
}

// The checks run in the order level, medal, tank, and the first that fails decides what the player
// is told. The level comes from the mode of the first play found, which speaks for the whole
// tournament.
void CheckUnlocked(const Ledger& ledger, const TournamentData& tournament) {
  const HandlerResponses::UserProfile& user = ledger.user;
  const Def<PlayerLevelData> level = PlaysOf(tournament).front()->Mode()->UnlockedLevel();
  if (level && ledger.PlayerLevel() < level->Level()) throw Refusal{"the level is too low"};
  const Def<TournamentData>& required = tournament.RequiredTournament();
  if (required && !std::ranges::count(user.medals, IdOf(required->Medal())))
    throw Refusal{"the medal of the tournament before is missing"};
  // Owning a tank of the tier is enough to enter. GetRoomServer is stricter and wants one among
  // the equipped tanks.
  if (std::ranges::none_of(
          user.tanks, [&](const auto& tank) { return IsOfTier(tank.tankId, tournament.Tier()); }))
    throw Refusal{"no tank of this tier"};
}

Json GetTournaments(Call& call) {
  return WriteJson(HandlerResponses::UserTournaments{call.PlayerLedger().State<Runs>().all});
}

// A tournament can be entered again only when its last run is over and CollectReward has been
// called for it, because the entry is overwritten here and the wins that decide the prize would be
// lost.
Json EnterTournament(Ledger& ledger, const Json& body) {
  const Def<TournamentData> tournament = TournamentIn(body);
  CheckUnlocked(ledger, *tournament);
  UserTournament* run = RunIn(ledger, IdOf(tournament));
  if (run && (run->isInTournament || run->pendingAcknowledgeEnd))
    throw Refusal{"the last run has not ended"};
  if (!run) run = &ledger.State<Runs>().all.emplace_back();
  const auto lastFree = run->lastFreeTournamentPlayedDate;
  // Free if no free entry was ever noted, or if the wait is over. With a wait of one day and a
  // free entry on Monday at 10:00, the next is free from Tuesday at 10:00 on. A paid entry keeps
  // the old date, so paying does not put off the next free one.
  const bool isFree = !lastFree || *lastFree + tournament->FreeWaitTime() <= ledger.now;
  // The price depends on the wins since the last free entry, so it is taken before the entry is
  // overwritten. The new value is built in full before it is assigned, so it still reads the old
  // count. Wins, losses and started matches are not named in it and fall back to their defaults.
  if (!isFree)
    Ledger::Take(ledger.user.hardCurrency,
                 TournamentRules::EntryPrice(*tournament, run->timesWonBeforeFreeEntry));
  *run = {.playerPublicId = ledger.transaction.PublicIdOf(ledger.user.id),
          .tournamentId = IdOf(tournament),
          .lastFreeTournamentPlayedDate = isFree ? ledger.now : lastFree,
          .isInTournament = true,
          .timesWonBeforeFreeEntry = isFree ? 0 : run->timesWonBeforeFreeEntry};
  return WriteJson(*run);
}

Json GetRoomServer(Ledger& ledger, const Json& body) {
  const Def<TournamentData> tournament = TournamentIn(body);
  UserTournament* run = RunIn(ledger, IdOf(tournament));
  if (!run || !run->isInTournament) throw Refusal{"not in this tournament"};
  if (std::ranges::none_of(ledger.user.equippedTanks,
                           [&](UniqueId tank) { return IsOfTier(tank, tournament->Tier()); }))
    throw Refusal{"no tank of this tier in the troop"};
  // Counted when the match is handed out, not when it ends, so it can run ahead of wins plus
  // losses.
  ++run->matchesStarted;
  return SendToBattle(ledger, PlaysOf(*tournament),
                      {.stake = Json::Object{{std::string(kTournamentStake), IdOf(tournament)}}});
}

// Books one result, and ends the run when the wins are enough or the losses too many. Results for
// a run that is already over are dropped, except for the late win below.
void Count(Ledger& ledger, const Json& stake, bool won) {
  const Def<TournamentData> tournament =
      Catalogue::Current().tournaments.Get(IdIn(stake[kTournamentStake]));
  UserTournament* run = tournament ? RunIn(ledger, IdOf(tournament)) : nullptr;
  // The loss of a match that was given up after a lost line may come when the next one has begun.
  // If that has ended the run, a win still counts towards its prize.
  const bool isLateWin =
      won && run && run->pendingAcknowledgeEnd && run->currentWins < tournament->WinsNeeded();
  if (!run || !(run->isInTournament || isLateWin)) return;
  ++(won ? run->currentWins : run->currentLoses);
  // With 12 wins needed and 3 losses allowed, a run at 11 and 2 ends with either result. After a
  // late win the losses are still at the limit, so the code goes on and sets both flags to the
  // values they have.
  const bool wonAll = run->currentWins >= tournament->WinsNeeded();
  if (!wonAll && run->currentLoses < tournament->MaxLoses()) return;
  run->isInTournament = false;
  run->pendingAcknowledgeEnd = true;
  // Adds one for a full win and nothing otherwise. A late win is let in only below the needed
  // wins, so a run cannot add to this twice.
  run->timesWonBeforeFreeEntry += wonAll;
}

// Cards of up to three kinds, none above the tournament's tier.
IdMap<int> DrawCards(const TournamentData& tournament, int amount) {
  std::vector<UniqueId> kinds;
  for (const Def<PowerUpCardData>& card : Catalogue::Current().powerUpCards) {
    if (card->Tier() <= tournament.Tier()) kinds.push_back(IdOf(card));
  }
  // The order matters because the loop below deals only to the first three kinds.
  Utils::RandomizeItems(kinds);
  IdMap<int> cards;
  // Deals the cards in turn. Seven cards over five kinds give the first three 3, 2 and 2, and over
  // two kinds 4 and 3. With no kinds the loop does not start, which also avoids a remainder by
  // zero.
  for (int card = 0; card < amount && !kinds.empty(); ++card)
    ++cards[kinds[card % std::min<size_t>(kinds.size(), 3)]];
  return cards;
}

Json CollectReward(Ledger& ledger, const Json& body) {
  const Def<TournamentData> tournament = TournamentIn(body);
  UserTournament* run = RunIn(ledger, IdOf(tournament));
  if (!run || !run->pendingAcknowledgeEnd) throw Refusal{"there is nothing to collect"};
  // Cleared even if the wins earn no prize. It makes a second request fail and lets the player
  // enter again.
  run->pendingAcknowledgeEnd = false;
  TournamentChestRewards rewards;
  if (const auto* prize = TournamentRules::PrizeFor(*tournament, run->currentWins)) {
    rewards = {.ammos = prize->ammos,
               .cards = DrawCards(*tournament, prize->nCards),
               .softCurrency = prize->softCurrency,
               .hardCurrency = prize->hardCurrency,
               .score = TournamentRules::ScoreOf(*prize),
               .techTreePoints = prize->techTreePoints};
    // The client is told of everything in rewards, but the ledger books it in parts: these goods
    // by Grant, the tech points as a change, and the score by GrantScore.
    HandlerResponses::ChestRewards goods{.cards = rewards.cards,
                                         .softCurrency = rewards.softCurrency,
                                         .hardCurrency = rewards.hardCurrency};
    goods.specialPrizes.ammo = rewards.ammos;
    ledger.Grant(goods);
    ledger.Apply(TechPointsChange(rewards.techTreePoints));
    GrantScore(ledger, rewards.score);
  } else {
    rewards.error = "not_enough_wins";
  }
  const UniqueId medal = IdOf(tournament->Medal());
  std::vector<UniqueId>& medals = ledger.user.medals;
  // CheckUnlocked asks for this medal before the next tournament. It is added once, however often
  // the tournament is won.
  if (run->currentWins >= tournament->WinsNeeded() && !std::ranges::count(medals, medal))
    medals.push_back(medal);
  return Json::Object{{"chestRewards", WriteJson(rewards)}};
}

// The ready-made veteran has won the first tournament, and is half way through the second.
void EnterVeteran(Ledger& ledger) {
  const auto& tournaments = Catalogue::Current().tournaments;
  if (tournaments.Count() < 2) return;
  const UniqueId id = ledger.transaction.PublicIdOf(ledger.user.id);
  const UniqueId medal = IdOf(tournaments[0]->Medal());
  if (!std::ranges::count(ledger.user.medals, medal)) ledger.user.medals.push_back(medal);
  // Replaces whatever runs were there. The first is neither running nor waiting to be collected,
  // so it can be entered again. The second has 5 wins and 1 loss, which fit its 6 started matches.
  ledger.State<Runs>().all = {{.playerPublicId = id,
                               .tournamentId = IdOf(tournaments[0]),
                               .currentWins = tournaments[0]->WinsNeeded(),
                               .lastFreeTournamentPlayedDate = ledger.now.AddHours(-6),
                               .timesWonBeforeFreeEntry = 1},
                              {.playerPublicId = id,
                               .tournamentId = IdOf(tournaments[1]),
                               .currentWins = 5,
                               .currentLoses = 1,
                               .matchesStarted = 6,
                               .lastFreeTournamentPlayedDate = ledger.now.AddHours(-3),
                               .isInTournament = true}};
}

const Routes kTournamentRoutes("metagame.tournamentHandler",
                               {{"getTournaments", GetTournaments},
                                {"enterTournament", Booked(EnterTournament)},
                                {"collectTournamentReward", Booked(CollectReward)},
                                {"getRoomServer", Booked(GetRoomServer)}});
// A battle that ends without a count of winChallengeBattle is booked as a loss.
const OnBattleEnd kCountMatch([](Ledger& ledger, const BattleEnd& battle) {
  Count(ledger, battle.seating.stake, battle.Count("winChallengeBattle") > 0);
});
// A player who leaves a match has lost it.
const OnBattleLeft kCountLeaver([](Ledger& ledger, const Seating& seating) {
  Count(ledger, seating.stake, false);
});
const OnVeteran kEnterVeteran(EnterVeteran);

}  // namespace
}  // namespace LocalServer
