// The popups that invite the player to the tower of fortune.
#pragma once

#include "ui/fwd.h"

namespace App {

// Null while the tower has none.
GameScreen::Window* TowerOfFortuneEntryPopup();
GameScreen::Window* TowerOfFortuneDailyVipPopup();
// Tells the entry popup which screen presents it.
void SetTowerOfFortuneEntryScreen(GameScreen::UIScreen& screen);
// Whether the tower is switched on and entering it has a price.
bool TowerOfFortuneCostsEntry();

}  // namespace App
