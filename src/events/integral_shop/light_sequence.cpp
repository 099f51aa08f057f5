/*
 * Builds the timed path of a light that hops over the candidates and comes to rest on the last
 * distinct reward drawn. `LightSequence` fixes the number of steps, times each through
 * `WaitBefore`, places the rewards and then fills the gaps with random candidates. The rewards go
 * first because the filler has to avoid them.
 */
#include "events/integral_shop/light_sequence.h"

#include <algorithm>
#include <numeric>

namespace {

bool Has(const std::vector<int>& ids, int id) { return std::ranges::count(ids, id) > 0; }

std::vector<int> Distinct(const std::vector<int>& ids) {
  std::vector<int> distinct;
  for (const int id : ids) {
    if (!Has(distinct, id)) distinct.push_back(id);
  }
  return distinct;
}

float Between(float from, float to, float share) {
  return from + (to - from) * std::min(share, 1.0f);
}

}  // namespace

// The pace fields are divisors. With 20 steps, an `accelOfcopies` of 4 makes steps 1 to 5 fall to
// `minWait`; a `deAccelOfcopies` of 5 makes steps 17 to 19 rise again, the last by (19 + 4 - 20) /
// 4 = 0.75 of the way to `maxWait`.
float WaitBefore(const LightPace& pace, int step, int steps) {
  const int speedUp = pace.accelOfcopies > 0 ? steps / pace.accelOfcopies : 0;
  const int slowDown = pace.deAccelOfcopies > 0 ? steps / pace.deAccelOfcopies : 0;
  if (step == 0) return 0;
  if (step <= speedUp)
    return Between(pace.maxWait, pace.minWait,
                   static_cast<float>(step) / static_cast<float>(speedUp));
  if (step <= steps - slowDown) return pace.minWait;
  return Between(pace.minWait, pace.maxWait,
                 static_cast<float>(step + slowDown - steps) / static_cast<float>(slowDown));
}

// `drawn` must hold at least one id unless `candidates` is empty.
std::vector<LightStep> LightSequence(const LightPace& pace, const std::vector<int>& candidates,
                                     const std::vector<int>& drawn, Random& random) {
  std::vector<int> rewards = Distinct(drawn);
  // With every candidate drawn there is nothing to fill gaps with, so each reward is lit once, in
  // the order drawn.
  const bool takesAll = std::ranges::all_of(candidates, [&](int id) { return Has(rewards, id); });
  const int count = takesAll ? static_cast<int>(rewards.size())
                             : std::max<int>(std::ssize(candidates), pace.minDoAniTimes);
  std::vector<LightStep> steps(count);
  float time = 0;
  // Times are running sums: waits of 0, 0.3 and 0.2 give 0, 0.3 and 0.5.
  for (int i = 0; i < count; ++i) steps[i].waitTime = time += WaitBefore(pace, i, count);
  if (takesAll) {
    for (int i = 0; i < count; ++i) steps[i] = {steps[i].waitTime, rewards[i], true};
    return steps;
  }

  const int last = rewards.back();
  rewards.pop_back();
  std::vector<int> places(count - 1);  // The last step is reserved for the last reward.
  std::iota(places.begin(), places.end(), 0);
  for (const int id : rewards) {
    if (places.empty()) break;
    const auto place = places.begin() + random.Range(0, static_cast<int>(places.size()));
    steps[*place] = {steps[*place].waitTime, id, true};
    places.erase(place);
  }
  steps.back() = {steps.back().waitTime, last, true};

  // The light does not come back to a drawn entry, nor rest on one twice.
  std::vector<int> passed{last};
  for (int i = 0; i < count; ++i) {
    LightStep& step = steps[i];
    if (step.isReward) {
      passed.push_back(step.id);
      continue;
    }
    std::vector<int> free;
    for (const int id : candidates) {
      const bool isNeighbour =
          (i > 0 && steps[i - 1].id == id) || (i + 1 < count && steps[i + 1].id == id);
      if (!Has(passed, id) && !isNeighbour) free.push_back(id);
    }
    // If only neighbours are left, one of them is allowed after all; with no undrawn candidate
    // left, the light goes to `last`.
    if (free.empty()) {
      for (const int id : candidates) {
        if (!Has(passed, id)) free.push_back(id);
      }
    }
    step.id = free.empty() ? last : free[random.Range(0, static_cast<int>(free.size()))];
  }
  return steps;
}
