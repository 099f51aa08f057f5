// Which kind of floor is explained to the player. Each is explained once, when he first reaches it.
#pragma once

#include <string>

#include "events/tower_of_fortune/tower_of_fortune_data.h"

namespace TowerOfFortuneTutorialController {

// Numbered like the explanations.
enum class TowerOfFortuneTutorialType {
  NormalFloorTutorial,
  LuckyFloorTutorial,
  SuperLuckyFloorTutorial,
  None
};

TowerOfFortuneTutorialType WhichTutorialToShow(const TowerOfFortuneData& run);
// Remembers how high the player has been.
void NoteFloor(int floor);
// The key of the setting that holds it.
std::string GetMaxFloorReachedKey();

}  // namespace TowerOfFortuneTutorialController
