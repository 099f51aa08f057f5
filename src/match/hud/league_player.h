#pragma once

#include <string>

#include "engine/storage/asset.h"
#include "ui/fwd.h"

// The player's row in his league as it stood before the battle; the results count on from it.
struct LeaguePlayer {
  std::string position, score, name;
  Asset<Sprite> flag, rank;
  bool isPrime = false;
};
