// The popups that invite the player to the tower of fortune.
#pragma once

#include "ui/fwd.h"

namespace App {

// Null while the tower is closed to the player.
GameScreen::Window* TowerOfFortuneEntryPopup();
GameScreen::Window* TowerOfFortuneDailyVipPopup();
// Whether the tower is switched on and entering it has a price.
bool TowerOfFortuneCostsEntry();
// A toast for who looks for the tower while it is closed, or has not reached its level.
void TellThatTowerIsClosed();

}  // namespace App
