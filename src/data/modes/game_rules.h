#pragma once

#include <cstdint>
#include <string_view>

#include "core/types/game_mode.h"
#include "engine/fields/fields.h"

namespace TankNetwork {

// The rules of a match. On the network they are sent as the three fields, in 10 bytes.
class GameRulesInfo {
 public:
  GameRulesInfo() = default;
  GameRulesInfo(GameMode mode, int timeSeconds, int waitTimeSeconds)
      : _mode(mode), _timeSeconds(timeSeconds), _waitTimeSeconds(waitTimeSeconds) {}

  GameMode Mode() const { return _mode; }
  int TimeSeconds() const { return _timeSeconds; }
  int WaitTimeSeconds() const { return _waitTimeSeconds; }

  bool IsTeams() const;
  bool CanRespawn() const {
    return _mode != GameMode::LastManStanding && _mode != GameMode::HardcoreDeathMatch;
  }
  bool CanResetEarly() const { return CanRespawn() && _mode != GameMode::BountyWarMatch; }
  float RadioSignal() const { return _mode == GameMode::LastManStanding ? 200 : 1000; }
  float RespawnTime() const { return _mode == GameMode::LastManStanding ? 3 : 10; }

 private:
  GameMode _mode = GameMode::FreeForAll;
  int _timeSeconds = 0, _waitTimeSeconds = 0;
  FIELDS(_mode, _timeSeconds, _waitTimeSeconds)
};

}  // namespace TankNetwork

namespace LevelTypeExtensions {

// In English. All modes without a name of their own are "Free for All".
std::string_view GetName(TankNetwork::GameMode mode);

}  // namespace LevelTypeExtensions
