#pragma once

#include "engine/world/event.h"
#include "ui/kit/reward_tile.h"

namespace ui {

// A bar with its numbers on it.
class Meter final : public Widget {
 public:
  // Reads "3 / 10". A goal of zero counts as reached.
  void Show(int64_t value, int64_t goal);
  void ShowShare(float share, std::string text = {});
  // For one of several goals in a row. The bar fills from the goal before, so it reads how much is
  // missing: "12 / 25" on a bar from 10 to 25 would contradict it.
  void ShowStretch(int64_t value, int64_t from, int64_t goal);

 private:
  Ref<Image> _fill;
  Ref<Text> _label;
  FIELDS(_fill, _label)
};

struct Milestone {
  int64_t goal = 0;
  RewardLook reward;  // The track sets its state.
  bool claimed = false;
};

// One stretch of a progress track: the bar up to a milestone, and the reward above its end.
class TrackStep final : public Widget {
 public:
  void Show(const Milestone& milestone, int64_t previousGoal, int64_t value);
  RewardTile& Tile() const { return *_tile; }

 private:
  Ref<RewardTile> _tile;
  Ref<Image> _fill, _knob;
  Ref<Text> _goal;
  FIELDS(_tile, _fill, _knob, _goal)
};

// A bar with rewards along it, evenly spaced whatever their goals. Put it into a horizontal scroll
// view if there can be more milestones than fit.
class ProgressTrack final : public Widget {
 public:
  // Raised with the index of the milestone, whatever its state.
  Event<int> Tapped;

  // The goals must rise.
  void Show(int64_t value, const std::vector<Milestone>& milestones);

 private:
  Template<TrackStep> _step;
  std::vector<Ref<TrackStep>> _steps;
  FIELDS(_step)
};

}  // namespace ui
