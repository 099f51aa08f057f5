// What one window leaves for another.
#pragma once

namespace App {

// A deposit has raised the piggy bank.
bool& ShowPiggybankAnim();
bool& ShowAddGoldAnim();
// Prices are shown and paid in points where they can be.
bool& PointModeActive();
constexpr bool PointCurrencyForRuPlayer() { return true; }
// From this many battles on, a player gets the new missions.
constexpr int IsOldPlayerToNewMission() { return 2; }
// The menus are to open the premium screen.
bool& IsVipconClick();

bool TriggerRankUpgradePrompt();
// Ignored until the player has fought more than one battle.
void SetTriggerRankUpgradePrompt(bool trigger);
// From where the rank's progress is animated.
int& LastScore();

}  // namespace App
