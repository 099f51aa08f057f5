#pragma once

#include <span>
#include <vector>

#include "core/fwd.h"
#include "engine/math/vectors.h"

class TankController;

// Finds the living enemies of a tank around a place, in the order of their arrival. It reuses its
// list, so that a search allocates nothing; a result is valid until the next search.
class NearbyEnemies {
 public:
  std::span<TankController* const> Find(const TankController& of, Vector3 centre, float radius);
  // The enemies that a blast hits: all but the cloaked ones and `spared`.
  std::span<TankController* const> Exposed(const TankController& of, Vector3 centre, float radius,
                                           const TankController* spared = nullptr);

 private:
  std::vector<TankController*> _found;
};
