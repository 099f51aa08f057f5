#pragma once

#include "core/fwd.h"
#include "engine/math/random.h"
#include "engine/world/world.h"

// Every draw that decides something in a battle; a service. What only shows or sounds never draws
// from it, so a seed repeats a match.
class BattleRandom : public Random {
 public:
  static BattleRandom& Current() { return Service<BattleRandom>(); }
};
