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
  // The frames that the last cells are lit. If the way is shorter than this list, its beginning is
  // left out.
  std::span<const int> slowing;
};

// The steps from the cell `start` to the cell `stop`. An invalid `stop` is replaced by `start`.
std::vector<SpinStep> SpinPlan(int cells, int start, int stop, const SpinPace& pace);
