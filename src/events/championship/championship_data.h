#pragma once

#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/base/ordered_map.h"
#include "engine/time/date_time.h"
#include "events/championship/championship_manager.h"

// One round of a championship. All times are the server's, and the spans are never negative.
struct ChampionshipRoundData {
  bool Started() const;
  bool Active() const;
  // The round has finished, and has not been closed yet.
  bool WaitingResults() const;
  TimeSpan TimeToStart() const;
  TimeSpan TimeToFinish() const;
  TimeSpan TimeToClose() const;

  DateTime startDate, endDate, limitDate;
  int numberOfPlayers = 0, numberOfMatches = 0, numberOfQualified = 0;
  ChampionshipRoundType type = ChampionshipRoundType::None;
};

// A championship or a bounty war.
class ChampionshipData {
 public:
  using RoundType = ChampionshipRoundType;

  bool Displayable() const;
  // The commander's fragment among its rewards, if there is one.
  Def<TokenData> RewardCommanderFragment() const;
  std::string RewardCommanderName() const;
  // The ids of the tanks that the current round of a bounty war allows.
  std::vector<UniqueId> ActivateTanks() const;

  UniqueId id;
  std::string eventId;
  int tier = 0;
  bool modeDouble = false;
  DateTime displayDate, removalDate;
  ChampionshipRoundData round1, round2;
  std::vector<UniqueId> restrictedItems;
};

// The player's group in one round of a championship.
class ChampionshipEntryData {
 public:
  // One number for each match, by the players' public ids.
  using PerMatch = OrderedMap<UniqueId, std::vector<int>>;

  bool Displayable() const { return championship && championship->Displayable(); }
  bool PlayerQualified() const;
  bool PlayerDisqualified() const;

  UniqueId Id;
  std::shared_ptr<ChampionshipData> championship;
  ChampionshipRoundData round;
  PerMatch playerMatches, playerMatchesKills, playerMatchesDeaths;
};
