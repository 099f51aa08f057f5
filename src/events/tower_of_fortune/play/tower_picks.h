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
  float fast = 0.01f, slowdown = 0.005f;  // Each step of the slow laps takes so much longer.
  int fastLaps = 3, slowLaps = 3;
  float pause = 0.05f;  // After every step.
};

// Whole laps around the cards that end on this one: some at full speed, then slower and slower.
std::vector<TowerLightStep> TowerLightWalk(const TowerLightPace& pace, int cards, int end);

// The cards that were not picked, filled up with copies of what was drawn until there are `count`.
// A short list that has no bomb gets one, unless the player comes from a bomb.
std::vector<TowerOfFortuneCardData> FillTowerCards(std::vector<TowerOfFortuneCardData> notChosen,
                                                   const TowerOfFortuneCardData& chosen, int count,
                                                   bool comesFromBomb);

// What lies where. The picked card lies at `picked`. The places in `bombs` showed a bomb before the
// player went on, and still do.
std::vector<TowerOfFortuneCardData> PlaceTowerCards(std::vector<TowerOfFortuneCardData> others,
                                                    const TowerOfFortuneCardData& chosen,
                                                    int picked, std::span<const int> bombs);
