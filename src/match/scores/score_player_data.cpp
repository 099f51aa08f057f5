/*
 * Answers questions about a player from his stored profile and the tanks; the profile must be set
 * before ShowsVip or IsDouble is called.
 */
#include "match/scores/score_player_data.h"

#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"

bool ScorePlayerData::ShowsVip() const { return profile->IsVip() && !profile->IsVipHide(); }

bool ScorePlayerData::IsDouble() const {
  const auto& info = profile->Profile().BattleInfo();
  return info && info->isDouble;
}

bool ScorePlayerData::HasKilled(const ScorePlayerData& other) const {
  // Destroying oneself doesn't count, and without the other's tank the answer is false.
  return id != other.id && other.tank && other.tank->WhoKilledMe() == id;
}
