#include "garage/rewards/reveal/new_tank.h"

#include "engine/base/pending.h"

void Rewards::PresentNewTank(const Def<TankData>& tank, bool queued) {
  Pending("the window of a new tank");
}
