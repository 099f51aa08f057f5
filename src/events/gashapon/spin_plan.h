// The light that runs around the lucky wheel and stops on the prize.
#pragma once

#include <span>
#include <vector>

struct SpinStep {
  int cell = 0;    // Which cell lights up.
  int frames = 0;  // For how long, at 60 frames per second.
};

struct SpinPace {
  int rounds = 0;  // Full turns before the wheel runs to the prize. A skipped spin has none.
  int frames = 1;  // The time of each cell at full speed.
  // The times of the last cells. A short way starts in the middle of these.
  std::span<const int> slowing;
};

// From the cell `start` to the cell `stop`, which is the last step. A stop that is none of the
// cells becomes the start.
std::vector<SpinStep> SpinPlan(int cells, int start, int stop, const SpinPace& pace);
