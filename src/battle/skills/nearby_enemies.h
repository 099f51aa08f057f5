#pragma once

#include <span>
#include <vector>

#include "core/fwd.h"
#include "engine/math/vectors.h"

class TankController;

// Looks for a tank's living enemies around a place, in the order of their arrival. It keeps its
// list, so that looking allocates nothing; an answer is good until the next.
class NearbyEnemies {
 public:
  std::span<TankController* const> Find(const TankController& of, Vector3 centre, float radius);
  // Those that an area strikes: not the cloaked, nor the one that is spared.
  std::span<TankController* const> Exposed(const TankController& of, Vector3 centre, float radius,
                                           const TankController* spared = nullptr);

 private:
  std::vector<TankController*> _found;
};
