#include "events/tower_of_fortune/tower_popups.h"

#include "engine/base/pending.h"

namespace App {

using engine::Pending;

GameScreen::Window* TowerOfFortuneEntryPopup() {
  Pending("the tower of fortune");
  return {};
}

GameScreen::Window* TowerOfFortuneDailyVipPopup() {
  Pending("the tower of fortune");
  return {};
}

void SetTowerOfFortuneEntryScreen(GameScreen::UIScreen& screen) { Pending("the tower of fortune"); }

bool TowerOfFortuneCostsEntry() {
  Pending("the tower of fortune");
  return {};
}

}  // namespace App
