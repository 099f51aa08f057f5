#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::ShowBattleDeck(bool show) { Pending("the battle deck"); }
void GameHud::SetupDeck(TankController& tank) { Pending("the battle deck"); }
void GameHud::AutoOpenDeck(float secondsToClose) { Pending("the battle deck"); }
void GameHud::ShowEquippedSkills() { Pending("the battle deck"); }
void GameHud::InitCommanderIcons(const CommanderRoles& commanders) { Pending("the battle deck"); }
void GameHud::PausePowerUpIcons(bool paused) { Pending("the battle deck"); }
void GameHud::ShowAmmoSkillIcon(const Def<AmmoData>& ammo, float seconds) {
  Pending("the battle deck");
}
void GameHud::ActivateCardPowerUpWithPosition(int slot, Vector3 position) {
  Pending("the battle deck");
}
