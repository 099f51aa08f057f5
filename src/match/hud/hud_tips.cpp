/*
 * Gives the battle tips' methods bodies that only call Pending and leave their arguments unread.
 */
#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::ScheduleTips() { Pending("the battle tips"); }
void GameHud::ShowClockTips(int secondsLeft) { Pending("the battle tips"); }
void GameHud::OfferAmmoTutorial(const Def<AmmoData>& ammo) { Pending("the battle tips"); }
