// How well a bot plays.
#pragma once

#include "battle/fwd.h"
#include "core/fwd.h"
#include "engine/math/random.h"

enum class BotDifficulty {
  Dummy,
  Easy,
  Medium,
  Hard,
  BountyWarEasy,
  BountyWarMedium,
  BountyWarHard
};

// Adapts the bots' level to the player's success: they play better after he has killed somebody,
// and are weak again after he has died.
class PlayersLuck {
 public:
  // Returns the new level of the bots; `level` is their present one.
  BotDifficulty Follow(const TankNetwork::BattleStats& stats, BotDifficulty level);

 private:
  int _seenKills = 0, _seenDeaths = 0;
};

struct BotGameplayParams {
  struct Range {
    float Draw(Random& random) const { return random.Range(min, max); }
    float min, max;
  };

  // Raises an error for a value that is not one of the levels.
  static const BotGameplayParams& Of(BotDifficulty difficulty);
  // The bot stops for an enemy that is nearer than this.
  float StopDistance() const { return VisibilityDistance - KeepMovingTolerance; }

  float VisibilityDistance, KeepMovingTolerance;
  Range SpeedLimits;    // Used only offline.
  Range FireRateDelay;  // As a multiple of the reload time.
  float UserPowerUpChance, DelayToUseSecondPowerUp;
  bool DontKill = false;  // The bot spares the player.
};
