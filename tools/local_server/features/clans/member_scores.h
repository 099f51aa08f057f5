// What the members of a clan have done, for the rankings inside it.
#pragma once

#include "local_server/features/clans/clans.h"

namespace LocalServer {

enum class ClanRanking { Wars, Missions, Helps };

// Counts for the running week of the player's ranking.
void CountForRanking(Ledger& ledger, ClanRanking ranking, int points);

// What the member has scored in the running round of missions.
int ScoreInRound(Transaction& transaction, Clan& clan, UniqueId player);
// What a made-up member scores in a whole round when nobody else does anything.
int UsualScoreInRound(const Clan& clan, UniqueId player);

}  // namespace LocalServer
