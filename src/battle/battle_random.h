#pragma once

#include "core/fwd.h"
#include "engine/math/random.h"
#include "engine/world/world.h"

// The random numbers for all that decides something in a battle; a service. Looks and sounds never
// use it, so that the same seed repeats the same match.
class BattleRandom : public Random {
 public:
  static BattleRandom& Current() { return Service<BattleRandom>(); }
};
