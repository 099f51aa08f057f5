#pragma once

#include "core/definitions/def.h"
#include "local_server/battles.h"

class ModeData;
class PlayData;

namespace LocalServer {

// How a battle has ended for one player. `OnBattleEnd` hooks get it when the battle's currencies,
// score, rank and level are in the ledger already.
struct BattleEnd {
  bool IsOffline() const { return !play; }
  bool Won() const { return results["win"].AsBool(); }
  // The player's place, which counts from 1.
  int Place() const { return results["battlefieldRank"].AsInt(); }
  // A number of the results, like "kills" or "damageInflicted". It is never negative.
  int Count(std::string_view key) const { return std::max(results[key].AsInt(), 0); }

  const ModeData& mode;
  // The "results" of the player's line (`MatchEndBattleHistoryInfo::CreatePlayerJson`). Those of an
  // offline battle are the client's word.
  const Json& results;
  // An offline battle has no play, no id and no seating.
  Def<PlayData> play;
  UniqueId battleId;
  Seating seating;

  // What the battle has added to the player's score and currencies, and where he stood before it.
  int score = 0, coins = 0, gems = 0, techPoints = 0;
  UniqueId levelBefore, rankBefore;
  // His client was gone by then. So it reports nothing of this battle to the missions.
  bool isUnseen = false;

  // Everybody's lines, as a `PastMatchResult`; null for an offline battle.
  Json scoreboard;
};

}  // namespace LocalServer
