/*
 * Fills a record with the results of a given number of battles. The order of the three steps
 * matters: the statistics yield the total score, the score and the battles decide the standing,
 * and the score then selects the tanks and troop slots. All random draws come from the caller's
 * `Random`, so the same seed, input and definitions give the same career.
 */
#include "local_server/players/career.h"

#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/progress/league_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_data.h"
#include "engine/fields/mapping.h"
#include "local_server/world/hooks.h"
#include "metagame/records/user/owned.h"
#include "metagame/records/user/user_state.h"

namespace LocalServer {
namespace {

constexpr int kBattlesForEachLeague = 40;

// What an average battle adds to the record.
constexpr std::pair<const char*, float> kGainsOfABattle[] = {
    {"totalKills", 3.2f},  {"totalWins", 0.52f},   {"shotsOnTarget", 15},  {"softCurrency", 400},
    {"hardCurrency", 2.f}, {"techTreePoints", 12}, {"distanceDriven", 900}};

// Light tanks bring little, and heavier ones come with the ranks.
int ScoreAfter(float battles) {
  // The factor stays at 1 up to about 21 battles, so 10 battles give 600 points. Beyond that it
  // grows: 100 battles give about 12,470 points instead of 6,000.
  return RoundToInt(60 * battles * std::max(1.f, std::pow(2 * battles, 1 / 2.1f) / 6));
}

void WriteStatistics(Json& record, int battles, float skill) {
  // These gains are added to what the record already has, while the values after the loop replace
  // it. At skill 1, 100 battles turn 5,000 of the soft currency into 45,000.
  for (const auto& [key, gain] : kGainsOfABattle)
    record.Set(key, record[key].AsInt() + RoundToInt(gain * skill * battles));
  record.Set("totalScore", ScoreAfter(skill * static_cast<float>(battles)));
  record.Set("totalBattles", battles);
  // This needs the wins from the loop above. At skill 1, 100 battles split into 52 wins and 48
  // losses.
  record.Set("totalLoses", battles - record["totalWins"].AsInt());
  // A better player dies less: 100 battles bring 240 deaths at skill 1 and 192 at 1.25. The skill
  // must be above 0.
  record.Set("totalDeaths", RoundToInt(2.4f / skill * battles));
  record.Set("shotsFired", 26 * battles);
}

void WriteStanding(Json& record, int battles, float skill, Random& random) {
  const Catalogue& catalogue = Catalogue::Current();
  record.Set("levelId", IdOf(catalogue.playerLevels.GetByBattles(battles)));
  record.Set("rankId", IdOf(catalogue.ranks.GetByScore(record["totalScore"].AsInt())));
  // Every 40 battles lift the player by one league, up to the last one: 100 battles give index 2.
  const int league = std::min(battles / kBattlesForEachLeague, catalogue.leagues.Count() - 1);
  record.Set("leagueId", IdOf(catalogue.leagues[league]));
  // This week's battles can't be more than those of the whole career. Each adds 300 points at
  // skill 1 to the league's own `LevelScore`, and the sum is stored as text.
  const int battlesThisWeek = std::min(battles, random.Range(3, 10 + 3 * league));
  record.Set("leagueScore", std::to_string(catalogue.leagues[league]->LevelScore() +
                                           RoundToInt(300 * skill * battlesThisWeek)));
}

// The best come first.
std::vector<Def<TankData>> TanksOwnedAt(int score) {
  // A tank that no rank unlocks needs no score, so everybody qualifies for it.
  const auto needed = [](const Def<TankData>& tank) {
    return tank->UnlockedRank() ? tank->UnlockedRank()->ScoreNeeded() : 0;
  };
  std::vector<Def<TankData>> tanks = Catalogue::Current().tanks.Items();
  std::erase_if(tanks, [&](const Def<TankData>& tank) { return needed(tank) > score; });
  // After this sort the tank that needs the highest score is at the back, where it is dropped. A
  // single tank is kept, or the player would have none.
  std::ranges::stable_sort(tanks, {}, needed);
  if (tanks.size() > 1) tanks.pop_back();
  std::ranges::reverse(tanks);
  return tanks;
}

// No part is at its last level, so that there is something left to upgrade.
HandlerResponses::UserTank UpgradedTank(const TankData& tank, int battles, Random& random) {
  const auto level = [&](const TankPart& part) {
    // Ten battles allow one more level, up to the part's last index. With 35 battles and a part of
    // ten levels `most` is 3, and the draw gets the bounds 1 and 4.
    const int most = Clamp(battles / 10, 0, std::max(part.Count() - 1, 0));
    return random.Range(most / 2, most + 1);
  };
  const TankParts& parts = tank.Parts();
  // Braces fix the order of the five draws, so a seed gives each part the same level every time.
  return {.tankId = tank.UniqueId(),
          .partsLevels = {level(parts.Track()), level(parts.Engine()), level(parts.Muzzle()),
                          level(parts.Turret()), level(parts.Chassis())},
          .techTreePoints = 5 * battles};
}

// The slots that the career has opened are built, and hold the best tanks.
void WriteTroop(Json& record, int battles, const std::vector<Def<TankData>>& tanks) {
  HandlerResponses::BuildFactory built;
  if (const auto& factory = User::Activity::Current().BuildFactoryData) {
    // A slot opens only when both the battles and the score suffice. One without a rank asks for
    // no score.
    for (const auto& slot : factory->equipTanks) {
      const int64_t score = slot.rank ? slot.rank->ScoreNeeded() : 0;
      if (battles >= slot.battleTotal && record["totalScore"].AsInt() >= score)
        built.equipTanks.push_back({.soltIndex = slot.soltIndex, .isClaim = true});
    }
  }
  record.Set("buildFactory", WriteJson(built));
  Json::Array& troop = record.Member("equippedTanks").MakeArray();
  // The first slot needs no building, hence the 1. With three slots, five tanks and one built
  // slot, two are filled, and the third keeps what it had.
  const size_t usable = std::min({troop.size(), tanks.size(), 1 + built.equipTanks.size()});
  for (size_t slot = 0; slot < usable; ++slot) troop[slot] = IdOf(tanks[slot]);
}

void WriteTanks(Json& record, int battles, Random& random) {
  const std::vector<Def<TankData>> tanks = TanksOwnedAt(record["totalScore"].AsInt());
  // The list starts afresh, so the tank that the new record came with stays only if `TanksOwnedAt`
  // returns it too.
  Json& owned = record.Member("tanks") = Json::Array{};
  for (const Def<TankData>& tank : tanks)
    owned.Add(WriteJson(UpgradedTank(*tank, battles, random)));
  WriteTroop(record, battles, tanks);
}

}  // namespace

void WriteCareer(Json& record, int battles, float skill, Random& random) {
  // In these cases the record stays as it was, and nothing is drawn from `random`.
  if (battles <= 0 || !HasDefinitions()) return;
  WriteStatistics(record, battles, skill);
  WriteStanding(record, battles, skill, random);
  WriteTanks(record, battles, random);
}

}  // namespace LocalServer
