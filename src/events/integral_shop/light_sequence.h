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
  // The shares of the steps in which the light gains and loses speed, as divisors.
  int accelOfcopies = 6, deAccelOfcopies = 6;
};

// The pause before this step of so many.
float WaitBefore(const LightPace& pace, int step, int steps);

// The walk over `candidates`, which were all in the pool before the draw. It passes each drawn
// entry once and ends on the last. Where nothing else is left, only the drawn ones light up.
std::vector<LightStep> LightSequence(const LightPace& pace, const std::vector<int>& candidates,
                                     const std::vector<int>& drawn, Random& random);
