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
  // The "results" of the player in the room's report
  // (`MatchEndBattleHistoryInfo::CreatePlayerJson`). For an offline battle, the client has reported
  // them.
  const Json& results;
  // An offline battle has no play, no id and no seating.
  Def<PlayData> play;
  UniqueId battleId;
  Seating seating;

  // What the player has gained in the battle, and his state before it.
  int score = 0, coins = 0, gems = 0, techPoints = 0;
  UniqueId levelBefore, rankBefore;
  // The player's client was gone at the end of the battle, so it will report nothing of it to the
  // missions.
  bool isUnseen = false;

  // The results of all players, as a `PastMatchResult`; null for an offline battle.
  Json scoreboard;
};

}  // namespace LocalServer
