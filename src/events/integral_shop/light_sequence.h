// The light that runs over the lottery's tiles and stops on what has been drawn.
#pragma once

#include <vector>

#include "engine/math/random.h"

struct LightStep {
  float waitTime = 0;  // In seconds from the start.
  int id = 0;          // The pool's entry that lights up.
  bool isReward = false;
};

struct LightPace {
  float minWait = 0.1f, maxWait = 0.5f;
  int minDoAniTimes = 12;
  // The light accelerates during the first 1/`accelOfcopies` of the steps, and slows down during
  // the last 1/`deAccelOfcopies`.
  int accelOfcopies = 6, deAccelOfcopies = 6;
};

// The pause before the step `step` of `steps`.
float WaitBefore(const LightPace& pace, int step, int steps);

// The steps of the light over `candidates`, the entries that were in the pool before the draw. The
// light passes each drawn entry once, and ends on the last one. If all candidates have been drawn,
// only these light up.
std::vector<LightStep> LightSequence(const LightPace& pace, const std::vector<int>& candidates,
                                     const std::vector<int>& drawn, Random& random);
