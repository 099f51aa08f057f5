/*
 * Names the mission kinds; their order matters, because IntegralMission::TypeData keeps the kinds
 * up to integralWarColletToken and turns later ones into login.
 */
#pragma once

namespace HandlerResponses {

enum class IntegralMissionType {
  login,
  integralWar,
  lottery,
  integralWarKillTank,
  prop,
  integralWarMVP,
  integralWarColletToken,
  battleMode,
  powerupsUsed,
  hitsAtEnemyRear,
  battleModeWin,
  maxComboMultiplier,
  commanderUpgrade,
  kills,
  win,
  perTower
};

}  // namespace HandlerResponses
