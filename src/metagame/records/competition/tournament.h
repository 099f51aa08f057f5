// The weekly tournaments.
#pragma once

#include "metagame/records/common/badges.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// Serves both as reward and as minReward of a Tournament.
struct TournamentReward {
  int score = 0, baseScore = 0, nCards = 0, techTreePoints = 0, hardCurrency = 0;
  int softCurrency = 0;
  std::vector<ItemAmount> ammos;
  FIELDS(score, baseScore, nCards, techTreePoints, hardCurrency, softCurrency, ammos)
};

struct Tournament {
  int tier = 0, entryPrice = 0;
  TournamentReward reward, minReward;
  int freeEntryInterval = 0, winsNeeded = 0, minWins = 0, maxLoses = 0;
  UniqueId requirement, medal;
  FIELDS(tier, entryPrice, reward, minReward, freeEntryInterval, winsNeeded, minWins, maxLoses,
         requirement, medal)
};

// Like ChestRewards, with an ammos list of its own and without tankShredCurrency, PointCurrency,
// chestIds and the client's lists. Ammunition can therefore stand in two places, here and in
// specialPrizes.ammo.
struct TournamentChestRewards {
  using Ammo = ItemAmount;
  using SpecialPrizes = ChestPrizes;

  std::vector<ItemAmount> ammos;
  IdMap<int> cards;
  int softCurrency = 0, hardCurrency = 0, score = 0, techTreePoints = 0, unlimitedEnergyTime = 0;
  ChestPrizes specialPrizes;
  std::string error;
  UniqueId chestId;
  std::optional<ChampionshipMedal> championshipMedal;
  FIELDS(ammos, cards, softCurrency, hardCurrency, score, techTreePoints, unlimitedEnergyTime,
         specialPrizes, error, chestId, championshipMedal)
};

// The player's state in one tournament.
struct UserTournament {
  // The record holds just the tournament's id, which is why freeWaitTime has to be passed in.
  UniqueId playerPublicId, tournamentId;
  int currentWins = 0, currentLoses = 0, matchesStarted = 0;
  // While it is empty, TimeUntilNextFree gives zero and IsFree is true.
  std::optional<DateTime> lastFreeTournamentPlayedDate;
  bool isInTournament = false, pendingAcknowledgeEnd = false;
  int timesWonBeforeFreeEntry = 0;

  // `freeWaitTime` is that of the tournament's definition.
  TimeSpan TimeUntilNextFree(TimeSpan freeWaitTime) const;
  // The time left goes negative once the wait is over, hence the comparison with <=. With a wait
  // of 24 hours after a free game at 10:00, one hour is left at 9:00 the next day, and from 10:00
  // on the entry is free.
  bool IsFree(TimeSpan freeWaitTime) const {
    return TimeUntilNextFree(freeWaitTime) <= TimeSpan::Zero();
  }

  FIELDS(playerPublicId, tournamentId, currentWins, currentLoses, matchesStarted,
         lastFreeTournamentPlayedDate, isInTournament, pendingAcknowledgeEnd,
         timesWonBeforeFreeEntry)
};

struct UserTournaments {
  std::vector<UserTournament> tournaments;
  FIELDS(tournaments)
};

}  // namespace HandlerResponses
