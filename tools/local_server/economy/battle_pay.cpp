/*
 * Brings players into rooms and books what their battles cost and earn. PlaysFor or PlaysForAll
 * picks the maps, SendToBattle takes the entry and has SeatPlayer reserve the place; afterwards
 * Settle books the room's bill and hands a finished play to EndBattle. The steps of EndBattle
 * share the user record in the ledger, and later ones read what earlier ones have written, so
 * their order matters.
 */
#include "local_server/economy/battle_pay.h"

#include <set>

#include "core/utils/prices.h"
#include "data/catalogue.h"
#include "data/changes.h"
#include "data/competitions/position_rewards.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/play_data.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"
#include "local_server/economy/entries.h"
#include "local_server/options.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using HandlerResponses::UserProfile;
using Factors = HandlerResponses::Metagame::SettlementRewardMultiplier;
using TankNetwork::GameMode;

const UserLocalProfileData& Rules() { return *Catalogue::Current().userProfileData; }

int Count(const Json& results, std::string_view key) { return std::max(results[key].AsInt(), 0); }

// A factor below 1 means that there is no bonus.
int Times(float factor, int amount) {
  // Fractions are rounded up: 5 with a factor of 1.5 is 7.5 and becomes 8.
  return factor > 1 ? CeilToInt(Utils::DecimalProduct(amount, factor)) : amount;
}

// Bills carry negative amounts for what was used up. A balance of 3 changed by -5 ends at 0, not
// at -2.
void Change(int& balance, int amount) {
  Ledger::Add(balance, amount);
  balance = std::max(balance, 0);
}

// A client names its troop itself. Only tanks that the player owns count, and each of them once.
auto TroopOf(UserProfile& user) {
  // The view starts from the owned tanks and not from the slots, so a tank that is named in two
  // slots still comes once. It is lazy and refers to the user's own records, which lets
  // PayCurrencies add points through it; the user must outlive it.
  return user.tanks | std::views::filter([&user](const HandlerResponses::UserTank& tank) {
           return std::ranges::count(user.equippedTanks, tank.tankId) > 0;
         });
}

// A larger troop earns more.
Factors FactorsFor(UserProfile& user, const ModeData& mode) {
  const auto& addition = Rules().AdditionData();
  // A mode that is not in the list gets default factors, whatever the troop is.
  if (!addition ||
      !std::ranges::count(addition->tankModeIdFiler, mode.UniqueId(), &ModeData::UniqueId))
    return {};
  // In these two modes the table is asked for 0 tanks instead of the size of the troop.
  const bool troopCounts =
      mode.GameMode() != GameMode::IntegralWar && mode.GameMode() != GameMode::PVEBattle;
  const auto tanks = std::ranges::distance(TroopOf(user));
  const Factors* found = addition->tankNum.Find(troopCounts ? static_cast<int>(tanks) : 0);
  return found ? *found : Factors();
}

void PayCurrencies(Ledger& ledger, const ModeData& mode, const LeagueData& league,
                   const Json& results) {
  // `paid` serves as a factor of 0 or 1: a TeamMatch drops the fixed reward for winning or losing,
  // while the soft packs still count.
  const bool win = results["win"].AsBool(), paid = mode.GameMode() != GameMode::TeamMatch;
  const float vip = ledger.Vip() && mode.GameMode() != GameMode::PVEBattle
                        ? ledger.Vip()->BattleRewardMultiplier()
                        : 1;
  const Factors factors = FactorsFor(ledger.user, mode);

  const int soft = paid * (win ? league.RewardWin() : league.RewardLose()) +
                   Count(results, "softPacks") * league.RewardDropSoft();
  // The VIP bonus is rounded up before the troop's factor is applied, and that result is rounded
  // up again. 101 with 1.5 and then 1.1 gives 152 and then 168; a single product would give 167.
  // Merging the steps would part the server's sums from the client's.
  Ledger::Add(ledger.user.softCurrency, Times(factors.soft, Times(vip, soft)));

  const int points = Times(vip, paid * (win ? league.TechPointsWin() : league.TechPointsLose()));
  // This multiplier does not go through Times, so a value below 1 does reduce the points.
  const int global =
      CeilToInt(Rules().GlobalTechPointsRewardMultiplier() * static_cast<float>(points));
  Ledger::Add(ledger.user.techTreePoints, Times(factors.techTreePoints, global));
  // Each tank of the troop gets the full points, not a share of them.
  for (HandlerResponses::UserTank& tank : TroopOf(ledger.user))
    Ledger::Add(tank.techTreePoints, Times(factors.localTechTreePoints, points));
}

void PayTokens(UserProfile& user, const ModeData& mode, const Json& results) {
  const Catalogue& catalogue = Catalogue::Current();
  const auto& tokens = catalogue.tankTokenDatas;
  // The first token of the integral kind in the catalogue receives the points. If there is none,
  // they are dropped.
  const auto points = std::ranges::find_if(tokens, [](const Def<TokenData>& token) {
    return static_cast<bool>(token.As<IntegralTokenData>());
  });
  if (const int amount = Count(results, "integral"); amount > 0 && points != tokens.end())
    Ledger::Add(user.tokenCollection[IdOf(*points)], amount);

  if (mode.GameMode() != GameMode::TeamMatch) return;
  // The rank is used as an index, so 0 is the first entry of the rewards. A negative rank turns
  // into a huge unsigned number and fails the size check below, like any place without a reward.
  const size_t place = results["rank"].AsInt();
  for (const Def<TeamTierData>& tier : catalogue.teamTierDatas) {
    if (tier->Tier() != mode.Tier() || place >= tier->Rewards().size()) continue;
    // Of the tokens listed for a place, just the first entry is paid.
    for (const auto& [token, amount] : tier->Rewards()[place].tokens | std::views::take(1))
      Ledger::Add(user.tokenCollection[IdOf(token)], amount);
  }
}

// The entry is the stake for the winners' tokens, and a draw has no winners.
void ReturnEntryOfDraw(UserProfile& user, const BattleEnd& battle) {
  const Json& scores = battle.scoreboard["teamsScores"];
  // An offline battle has a null scoreboard and so no object of scores, which keeps it from being
  // taken for a draw.
  if (battle.mode.GameMode() == GameMode::TeamMatch && scores.IsObject() &&
      scores["0"] == scores["1"])
    Ledger::Add(user.hardCurrency, battle.mode.HardCurrency());
}

void CountBattle(UserProfile& user, GameMode mode, const Json& results, int score) {
  // A BountyWarMatch or IntegralWar counts neither as a battle nor as a win or loss. A TeamMatch
  // counts as a win or loss but not as a battle, and since levels follow from totalBattles, it
  // brings the player no nearer to the next one. The shots, kills and score below count in all
  // modes.
  if (mode != GameMode::BountyWarMatch && mode != GameMode::IntegralWar) {
    user.totalBattles += mode != GameMode::TeamMatch;
    ++(results["win"].AsBool() ? user.totalWins : user.totalLoses);
  }
  Ledger::Add(user.totalKills, Count(results, "kills"));
  Ledger::Add(user.totalDeaths, Count(results, "deaths"));
  Ledger::Add(user.shotsFired, Count(results, "shotsFired"));
  Ledger::Add(user.shotsOnTarget, Count(results, "shotsOnTarget"));
  Ledger::Add(user.distanceDriven, Count(results, "distanceDriven"));
  Ledger::Add(user.totalScore, score);
  // The league score is stored as text, and text that is not a number counts as 0.
  user.leagueScore =
      std::to_string(int64_t{ParseNumber<int>(user.leagueScore).value_or(0)} + score);
}

void Promote(Ledger& ledger) {
  UserProfile& user = ledger.user;
  const auto& ranks = Catalogue::Current().ranks;
  const int reached = ranks.IndexOf(ranks.GetByScore(user.totalScore));
  // Walks up one rank at a time, so that ranks which were jumped over pay as well: from index 2 to
  // 5, the ranks 3, 4 and 5 pay. An unknown rank id counts as the first rank. When the score
  // reaches no higher rank the loop does not run, so nobody is demoted. The new score must be in
  // the record before this is called.
  for (int next = ranks.IndexOf(ranks.Get(user.rankId, ranks[0])) + 1; next <= reached; ++next) {
    user.rankId = IdOf(ranks[next]);
    for (const auto& change : ranks[next]->Rewards()) ledger.Apply(*change);
  }
}

// The client pays a reward only for the level that this battle has reached. If the record's level
// was lower than the number of battles says, it is raised without further rewards.
void RaiseLevel(Ledger& ledger, int battlesBefore) {
  UserProfile& user = ledger.user;
  const auto& levels = Catalogue::Current().playerLevels;
  const Def<PlayerLevelData> level = levels.GetByBattles(user.totalBattles);
  // Levels are compared by their position in the list, and a record that is already higher stays
  // as it is.
  if (levels.IndexOf(level) <= levels.IndexOf(levels.Get(user.levelId))) return;
  user.levelId = IdOf(level);
  // If the count from before the battle gives the same level, the battle did not reach it; the
  // record was merely behind.
  if (level != levels.GetByBattles(battlesBefore)) ledger.Grant(level->Reward());
}

}  // namespace

void GrantScore(Ledger& ledger, int score) {
  Ledger::Add(ledger.user.totalScore, score);
  Promote(ledger);
}

static bool IsOpenTo(const UserProfile& user, const Def<PlayData>& play) {
  const auto& levels = Catalogue::Current().playerLevels;
  // Reaching exactly the required level is enough, and an unknown level id counts as the first
  // level.
  return levels.IndexOf(play->MapSceneData()->UnlockedLevel()) <=
         levels.IndexOf(levels.Get(user.levelId, levels[0]));
}

Plays PlaysFor(const Ledger& ledger, UniqueId mode, UniqueId map) {
  Plays plays;
  for (const Def<PlayData>& play : Catalogue::Current().playDatas) {
    if (play->ModeId() == mode &&
        (map.IsEmpty() ? IsOpenTo(ledger.user, play) : play->MapSceneId() == map))
      plays.push_back(play);
  }
  // Callers use plays.front() without a check, so an empty list must not leave this function.
  if (plays.empty()) throw Refusal{"no such mode on this map"};
  return plays;
}

Plays PlaysForAll(Transaction& transaction, const std::vector<UniqueId>& players, UniqueId mode,
                  UniqueId map) {
  // The list of players must not be empty. The first player's maps are the base, and the others
  // can just strike maps from it. If he has A, B and C and a friend has A, the result is A; if
  // they share nothing, it is A, B and C again.
  Plays plays = PlaysFor(transaction.LedgerOf(players.front()), mode, map), shared = plays;
  std::erase_if(shared, [&](const Def<PlayData>& play) {
    return std::ranges::any_of(players, [&](UniqueId player) {
      return !IsOpenTo(transaction.LedgerOf(player).user, play);
    });
  });
  return shared.empty() ? plays : shared;
}

// Leaves only tanks that the player owns, each of them in one slot.
static void CheckTroop(Json& record) {
  std::set<UniqueId> owned;
  for (const Json& tank : record["tanks"].Items()) owned.insert(IdIn(tank["tankId"]));
  // Each owned id is used up by the first slot that names it. With only A owned, the slots A, A, X
  // become A, empty, empty; the slots keep their positions.
  for (Json& tank : record.Member("equippedTanks").MakeArray())
    if (owned.erase(IdIn(tank)) == 0) tank = UniqueId();
}

// In a challenge, all drive tanks of one tier.
static int BestTierOf(const UserProfile& user, const ModeData& mode) {
  if (mode.Tournament()) return mode.Tournament()->Tier();
  int best = 0;
  // Ids that the catalogue does not know are passed over, and a troop without known tanks has tier
  // 0.
  for (const UniqueId tank : user.equippedTanks) {
    const Def<TankData> data = Catalogue::Current().tanks.Get(tank);
    if (data) best = std::max(best, data->Tier());
  }
  return best;
}

// A friend who searches next could not follow him to a map that he has not unlocked himself.
static void PutSharedFirst(Ledger& ledger, Plays& plays, int bestTier) {
  Transaction& transaction = ledger.transaction;
  const ModeData& mode = *plays.front()->Mode();
  for (const UniqueId other : transaction.RealPlayers()) {
    if (other == ledger.user.id || !transaction.host.isOnline(other)) continue;
    const UserProfile& user = transaction.LedgerOf(other).user;
    // The partition moves the maps that the other player has unlocked to the front and keeps the
    // order within both parts; no map is dropped. From A, B, C, D, a player with B and D makes B,
    // D, A, C. Each further player sorts that result again, so the last one weighs most.
    if (std::abs(BestTierOf(user, mode) - bestTier) <= Seating::kMostTiersApart)
      std::ranges::stable_partition(plays, std::bind_front(IsOpenTo, std::cref(user)));
  }
}

Json SeatPlayer(Ledger& ledger, const Plays& plays, Seating seating) {
  BattleRooms* rooms = ledger.transaction.host.options.rooms.get();
  if (!rooms) throw Refusal{"this server has no rooms"};
  Json record = ledger.transaction.Peek(ledger.user.id);
  CheckTroop(record);
  // The hooks come after the troop check, so they see the corrected slots, and what they change
  // goes to the room with the record.
  OnSeated::Run(ledger, record);
  seating.bestTier = BestTierOf(ledger.user, *plays.front()->Mode());
  seating.time = ledger.now;
  Plays maps = plays;
  // The minute picks the map that comes first: with 3 maps, minute 50 gives 50 % 3 = 2 and starts
  // with the third. This must precede PutSharedFirst, which keeps the order within its parts;
  // rotating afterwards could move a shared map away from the front.
  std::ranges::rotate(maps, maps.begin() + ledger.now.Minute() % std::ssize(maps));
  if (seating.privateRoom.IsEmpty()) PutSharedFirst(ledger, maps, seating.bestTier);
  std::vector<UniqueId> ids;
  for (const Def<PlayData>& play : maps) ids.push_back(IdOf(play));
  const auto way = rooms->Seat(ids, std::move(record), std::move(seating));
  if (!way) throw Refusal{way.error()};
  // The rooms have chosen among the maps, so map and mode are read from the play they return and
  // not from the list that was asked for.
  const Def<PlayData> play = Catalogue::Current().playDatas.Get(way->playId);
  return Json::Object{{"host", "127.0.0.1"},
                      {"port", way->port},
                      {"mapId", play->MapSceneId()},
                      {"modeId", play->ModeId()}};
}

Json SendToBattle(Ledger& ledger, const Plays& plays, Seating seating, std::string_view push) {
  if (!ledger.transaction.host.options.rooms) return Json::Object{{"success", false}};
  // Paying comes first because it can refuse, while a reservation cannot be taken back. It also
  // writes the entry's id into the seating, by which SettleSeat later recognizes the bill.
  PayForSeat(ledger, *plays.front()->Mode(), seating);
  const Json way = SeatPlayer(ledger, plays, std::move(seating));
  ledger.transaction.Push(ledger.user.id, push, Json::Object{{"action", way}});
  return Json::Object{{"success", true}, {"jid", UniqueId::Generate()}};
}

void EndBattle(Ledger& ledger, BattleEnd battle) {
  UserProfile& user = ledger.user;
  const ModeData& mode = battle.mode;
  const Json& results = battle.results;
  // Level and rank are noted before anything is paid, since Promote and RaiseLevel overwrite them
  // further down.
  battle.levelBefore = user.levelId;
  battle.rankBefore = user.rankId;
  const auto& leagues = Catalogue::Current().leagues;
  const LeagueData& league = *leagues.Get(user.leagueId, leagues[0]);
  const int coinsBefore = user.softCurrency, pointsBefore = user.techTreePoints;
  if (mode.GameMode() != GameMode::IntegralWar) PayCurrencies(ledger, mode, league, results);
  // The gains are measured as differences of the balances, so they include the multipliers. They
  // are taken before Promote and RaiseLevel, whose rewards therefore do not show up as earnings of
  // the battle.
  battle.coins = user.softCurrency - coinsBefore;
  battle.techPoints = user.techTreePoints - pointsBefore;
  PayTokens(user, mode, results);
  const int gemsBefore = user.hardCurrency;
  ReturnEntryOfDraw(user, battle);
  Ledger::Add(user.hardCurrency, Count(results, "hardPacks") * league.RewardDropHard());
  battle.gems = user.hardCurrency - gemsBefore;
  LocalAnnex gas;
  gas.energy = Count(results, "gasPacks") * league.RewardDropGas();
  ledger.Grant(gas);

  const int score =
      Count(results, "score") + Count(results, "scorePacks") * league.RewardDropScore();
  battle.score = Times(FactorsFor(user, mode).score, score);
  // CountBattle raises the number of battles, so RaiseLevel needs the old one from here. Promote
  // and RaiseLevel in turn rely on the score and the count that CountBattle has written.
  const int battlesBefore = user.totalBattles;
  CountBattle(user, mode.GameMode(), results, battle.score);
  Promote(ledger);
  RaiseLevel(ledger, battlesBefore);
  OnBattleEnd::Run(ledger, battle);
}

void Settle(Ledger& ledger, const Bill& bill) {
  UserProfile& user = ledger.user;
  Change(user.hardCurrency, bill.hardCurrency);
  for (const auto& [id, amount] : bill.ammo) {
    // Lent shells and cards do not come out of the player's own stock; the hook gets the used
    // amount as a positive number.
    if (bill.isLent)
      OnLentUsed::Run(ledger, bill.seating, id, -amount);
    else
      Change(user.ammoCollection[id], amount);
    if (amount < 0) OnShellsFired::Run(ledger, -amount);
  }
  for (const auto& [id, amount] : bill.cards) {
    if (bill.isLent) {
      OnLentUsed::Run(ledger, bill.seating, id, -amount);
      continue;
    }
    Change(user.cardCollection[id], amount);
    // A card that has run out is also taken from the battle deck. Its slot stays, but empty.
    if (user.cardCollection[id] == 0 && user.battleDeck)
      std::ranges::replace(*user.battleDeck, std::optional(id), std::optional<UniqueId>());
  }
  // A bill with none of these marks concerns supplies alone and leaves the entry fee untouched.
  if (bill.isUsed || bill.isUnused || bill.hasLeft || !bill.playId.IsEmpty())
    SettleSeat(ledger, bill);
  if (bill.hasLeft) OnBattleLeft::Run(ledger, bill.seating);
  const Def<PlayData> play = Catalogue::Current().playDatas.Get(bill.playId);
  // Without a known play there is no battle to finish, and the bill ends here.
  if (!play) return;
  // The mode and the results are held by reference; the play and the bill outlive the call.
  EndBattle(ledger, {.mode = *play->Mode(),
                     .results = bill.result["results"],
                     .play = play,
                     .battleId = bill.battleId,
                     .seating = bill.seating,
                     .isUnseen = bill.isUnseen,
                     .scoreboard = bill.scoreboard});
  if (bill.isMissed)
    ledger.transaction.Push(user.id, "singleLifeBattle.ended",
                            Json::Object{{"action", Json::Object{{"mapId", IdOf(play)}}}});
}

}  // namespace LocalServer
