/*
 * Joins championships with the player's entries in them. An entry names its championship by id and
 * keeps the group's match results in maps from an id to a list of values, with separate maps for
 * scores, kills and deaths. The answer record carries championships and entries as two separate
 * lists.
 */
#pragma once

#include "metagame/records/competition/championship.h"
#include "metagame/records/record.h"
#include "metagame/records/user/user_profile.h"

namespace HandlerResponses {

// The player's entry, with the results of the whole group.
struct ChampionshipEntry {
  UniqueId id, championshipId;
  std::string round;
  bool qualified = false, claimedRewards = false;
  int playerCount = 0;
  IdMap<std::vector<int>> playerMatchesScores, playerMatchesKills, playerMatchesDeaths;
  IdMap<std::vector<bool>> playerMatchesDoubles;
  // The burnt results have no counterpart to playerMatchesDoubles.
  IdMap<std::vector<int>> burntMatchesScores, burntMatchesKills, burntMatchesDeaths;
  std::vector<UserProfile> playersInfo;
  int rank = 0, ownRank = 0;
  FIELDS(id, championshipId, round, qualified, claimedRewards, playerCount, playerMatchesScores,
         playerMatchesKills, playerMatchesDeaths, playerMatchesDoubles, burntMatchesScores,
         burntMatchesKills, burntMatchesDeaths, playersInfo, rank, ownRank)
};

struct ActiveChampionships {
  std::vector<Championship> championships;
  std::vector<ChampionshipEntry> playerEntrys;
  FIELDS(championships, playerEntrys)
};

}  // namespace HandlerResponses
