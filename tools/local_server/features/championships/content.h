// What assets/server/championships.json holds. Each series has its own calendar, and a player takes
// part in one edition of it at a time.
#pragma once

#include "data/competitions/bounty_war_suit_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_data.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/record.h"

namespace LocalServer {

struct PrizeBracket {
  int rank = 1;
  Def<ChampionshipMedalData> medal;
  float proportion = 0;  // Of a bounty war's pool, in percent.
  LocalAnnex reward;
  FIELDS(rank, medal, proportion, reward)
};

// What one round of a bounty war lends and sells.
struct BountyWarRound {
  std::vector<Def<TankData>> tanks;
  Def<BountyWarTechSuitData> skills;
  std::vector<Def<BountyWarSuitData>> suits;
  FIELDS(tanks, skills, suits)
};

struct BountyWarContent {
  // Each player who signs up adds this many gems to the pool.
  int poolPerPlayer = 0;
  // The commanders' medals that the first places of a battle bring.
  std::vector<int> medalsByPlace;
  std::vector<BountyWarRound> rounds;
  FIELDS(poolPerPlayer, medalsByPlace, rounds)
};

// The editions take turns through these.
struct ChampionshipVariant {
  std::string eventId;
  Def<ModeData> mode;
  TextMap<std::string> name;
  std::vector<int> rankScore;  // The scores by place; empty where kills count.
  // The cards that nobody may take along. Bots deal themselves no attack cards, so ban only these.
  std::vector<Def<PowerUpCardData>> restrictedItems;
  std::optional<float> entryDiscount;  // 0.8 takes off 20%.
  FIELDS(eventId, mode, name, rankScore, restrictedItems, entryDiscount)
};

// An edition has one championship for each of these.
struct ChampionshipTier {
  int tier = 1, entryCost = 0;
  std::string costType = "soft";
  std::vector<PrizeBracket> prizes;
  FIELDS(tier, entryCost, costType, prizes)
};

struct ChampionshipSeries {
  std::string name;
  // Each of its periods is the first round of an edition.
  Schedule schedule;
  // After each round: until its results are final, and until the next one starts.
  TimeSpan settling, pause;
  // How long the results stay in sight, and how long prizes can be claimed after that.
  TimeSpan shown, claim;
  int players = 0, matches = 0;
  int burnCost = 0, burnBaseMultiplier = 0;
  float burnCostMultiplier = 1;
  std::vector<ChampionshipVariant> variants;
  std::vector<ChampionshipTier> tiers;
  std::optional<BountyWarContent> bountyWar;
  FIELDS(name, schedule, settling, pause, shown, claim, players, matches, burnCost,
         burnBaseMultiplier, burnCostMultiplier, variants, tiers, bountyWar)
};

struct ChampionshipContent {
  static constexpr char kFile[] = "championships.json";
  std::vector<ChampionshipSeries> series;
  FIELDS(series)
};

}  // namespace LocalServer
