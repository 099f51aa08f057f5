#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::LocalPlayerInitTank() { Pending("the respawn window"); }
void GameHud::SetupTankSwitching(TankController& tank) { Pending("the respawn window"); }
void GameHud::ShowStartTankChoice(bool show) { Pending("the respawn window"); }
bool GameHud::IsTankSwitchingShown() const {
  Pending("the respawn window");
  return false;
}
bool GameHud::IsRevengeTracking() const {
  Pending("the respawn window");
  return false;
}
