/*
 * Numbers the battle modes from 0 in order; one inserted midway shifts those after it.
 */
#pragma once

#include <cstdint>

namespace TankNetwork {

enum class GameMode : int16_t {
  FreeForAll,
  DeathMatch,
  Conquest,
  CaptureTheFlag,
  LastManStanding,
  HardcoreDeathMatch,
  TeamMatch,
  BountyWarMatch,
  IntegralWar,
  PVEBattle,
};

}  // namespace TankNetwork
