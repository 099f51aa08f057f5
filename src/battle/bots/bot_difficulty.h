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

// How bots please a player: they play better after his kill, and are weak again after his death.
class PlayersLuck {
 public:
  // `level` is how well they play now.
  BotDifficulty Follow(const TankNetwork::BattleStats& stats, BotDifficulty level);

 private:
  int _seenKills = 0, _seenDeaths = 0;
};

struct BotGameplayParams {
  struct Range {
    float Draw(Random& random) const { return random.Range(min, max); }
    float min, max;
  };

  // Raises an error for a value that is no level.
  static const BotGameplayParams& Of(BotDifficulty difficulty);
  // It stops for an enemy that is so near.
  float StopDistance() const { return VisibilityDistance - KeepMovingTolerance; }

  float VisibilityDistance, KeepMovingTolerance;
  Range SpeedLimits;    // Only offline.
  Range FireRateDelay;  // In reload times.
  float UserPowerUpChance, DelayToUseSecondPowerUp;
  bool DontKill = false;  // The player whom it spares.
};
