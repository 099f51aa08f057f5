/*
 * Moves the bots' level with the player's kills and deaths, and maps each level to its fixed play
 * parameters.
 */
#include "battle/bots/bot_difficulty.h"

#include "battle/records/battle_stats.h"
#include "engine/base/error.h"

BotDifficulty PlayersLuck::Follow(const TankNetwork::BattleStats& stats, BotDifficulty level) {
  // `exchange` returns the previous count, so each rise acts once.
  if (std::exchange(_seenKills, stats.kills) < stats.kills) level = BotDifficulty::Easy;
  // Tested last, so a death outweighs a kill seen in the same call.
  if (std::exchange(_seenDeaths, stats.deaths) < stats.deaths) level = BotDifficulty::Dummy;
  return level;
}

const BotGameplayParams& BotGameplayParams::Of(BotDifficulty difficulty) {
  // Rows follow the order of `BotDifficulty`, whose value is the index.
  static constexpr BotGameplayParams kLevels[] = {
      {60, 20, {0.4f, 0.7f}, {1.7f, 2}, 0.4f, 10, true},
      {60, 20, {0.7f, 0.9f}, {1.3f, 1.5f}, 0.4f, 10},
      {70, 30, {1, 1}, {1.1f, 1.3f}, 0.6f, 10},
      {80, 30, {1, 1}, {1, 1}, 0.9f, 20},
      {50, 20, {0.7f, 1}, {1.1f, 1.3f}, 0.9f, 20},
      {100, 50, {0.7f, 1}, {1.1f, 1.3f}, 0.9f, 20},
      {150, 70, {0.7f, 1}, {1.1f, 1.3f}, 0.9f, 20},
  };
  const auto row = static_cast<size_t>(difficulty);
  if (row >= std::size(kLevels))
    throw RangeError(fmt::format("There is no level {}", row), "difficulty");
  return kLevels[row];
}
