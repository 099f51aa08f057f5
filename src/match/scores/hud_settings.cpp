/*
 * Gives four GameHud methods bodies that do nothing but hand one shared label to Pending; the tank
 * argument is not read.
 */
#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::WatchConnection() { Pending("the battle's settings"); }
void GameHud::StartSettings() { Pending("the battle's settings"); }
void GameHud::SetupSettings(TankController& tank) { Pending("the battle's settings"); }
void GameHud::StopSpectating() { Pending("the battle's settings"); }
