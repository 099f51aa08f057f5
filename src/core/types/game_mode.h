#pragma once

namespace TankNetwork {

enum class GameMode {
  FreeForAll,
  DeathMatch,
  Conquest,
  CaptureTheFlag,
  LastManStanding,
  HardcoreDeathMatch,
  TeamMatch,
  BountyWarMatch,
  IntegralWar,
  PVEBattle
};

}  // namespace TankNetwork
