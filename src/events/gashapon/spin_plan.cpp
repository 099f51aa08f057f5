/*
 * Lays out the run of the light as cells with times, counting the way first and then slowing down
 * from its end.
 */
#include "events/gashapon/spin_plan.h"

#include <algorithm>

std::vector<SpinStep> SpinPlan(int cells, int start, int stop, const SpinPace& pace) {
  if (cells < 1) return {};
  start = std::clamp(start, 0, cells - 1);
  if (stop < 0 || stop >= cells) stop = start;
  // The number of steps to the last cell.
  const int way = pace.rounds * cells + (stop - start + cells) % cells;
  const int slow = static_cast<int>(pace.slowing.size());
  std::vector<SpinStep> steps;
  for (int step = 0; step <= way; ++step) {
    // With 5 slowing values and a way of 11, step 7 takes slowing[0] and step 11 takes slowing[4].
    const int slowStep = slow - 1 - (way - step);
    steps.push_back({(start + step) % cells, slowStep < 0 ? pace.frames : pace.slowing[slowStep]});
  }
  return steps;
}
