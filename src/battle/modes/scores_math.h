// The points for a player's actions in a battle. `tier` is that of the destroyed tank or, for a
// victory, of the winner's tank.
#pragma once

#include <algorithm>

namespace ScoresMath {

inline constexpr int FirstBloodKillMultiplier = 22, KillMultiplier = 11, ComboMultiplier = 6;
inline constexpr int OneShotKill = 6, Revenge = 6;
inline constexpr int StealFlag = 50, RecoverFlag = 50, CaptureFlag = 200;

constexpr int KillScore(bool firstBlood, int tier) {
  return tier * (firstBlood ? FirstBloodKillMultiplier : KillMultiplier);
}
constexpr int ComboScore(int multiplier) { return std::clamp(multiplier, 0, 10) * ComboMultiplier; }
// `alives` is the number of tanks that are left after the kill.
constexpr int LastManStandingSurviveScore(int alives, int tier) {
  return tier * (alives < 2 ? 50 : alives < 4 ? 40 : alives < 8 ? 10 : 0);
}
constexpr int HardcoreDeathMatchKillScore(int tier) { return tier * 10; }
constexpr int HardcoreDeathMatchVictoryScore(int tier) { return tier * 100; }

}  // namespace ScoresMath
