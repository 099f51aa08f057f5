// What the board of the tower shows for an answer, and how its light runs.
#pragma once

#include <span>
#include <vector>

#include "events/tower_of_fortune/tower_of_fortune_data.h"

struct TowerLightStep {
  int card = 0;
  float wait = 0;  // In seconds, before the light comes to the card.
};

struct TowerLightPace {
  float fast = 0.01f, slowdown = 0.005f;  // Added to the time of each step in the slow laps.
  int fastLaps = 3, slowLaps = 3;
  float pause = 0.05f;  // After every step.
};

// Whole laps around the cards that end on this one: some at full speed, then slower and slower.
std::vector<TowerLightStep> TowerLightWalk(const TowerLightPace& pace, int cards, int end);

// The cards that the player has not picked. Missing ones are replaced by copies of drawn cards,
// until there are `count`. If a short list contains no bomb, one is added, unless the player has
// just continued after a bomb.
std::vector<TowerOfFortuneCardData> FillTowerCards(std::vector<TowerOfFortuneCardData> notChosen,
                                                   const TowerOfFortuneCardData& chosen, int count,
                                                   bool comesFromBomb);

// Arranges the cards on the board. The picked card is placed at the index `picked`. The indices in
// `bombs` keep the bombs that they showed before the player continued.
std::vector<TowerOfFortuneCardData> PlaceTowerCards(std::vector<TowerOfFortuneCardData> others,
                                                    const TowerOfFortuneCardData& chosen,
                                                    int picked, std::span<const int> bombs);
