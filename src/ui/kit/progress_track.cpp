/*
 * Draws progress towards goals, as one labelled bar or as a row of bars with rewards. The track
 * hands each step its milestone and the goal before it, and the step turns them into a fill, a
 * tile state and colours. Steps are kept between calls and reused, and clicks on their tiles go
 * out through the track's event.
 */
#include "ui/kit/progress_track.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "platform/localization/localization_key.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"

namespace ui {
namespace {

// The cast comes before the division, so 3 of 10 gives 0.3 and not 0. Without a positive goal the
// comparison gives 1 or 0, which avoids dividing by zero.
float ShareOfGoal(int64_t value, int64_t goal) {
  return goal > 0 ? static_cast<float>(value) / goal : value >= goal;
}

}  // namespace

REGISTER_COMPONENT(Meter);
REGISTER_COMPONENT(TrackStep);
REGISTER_COMPONENT(ProgressTrack);

void Meter::Show(int64_t value, int64_t goal) {
  ShowShare(ShareOfGoal(value, goal),
            fmt::format("{} / {}", Utils::MinifyLong(value), Utils::MinifyLong(goal)));
}

void Meter::ShowShare(float share, std::string text) {
  _fill->SetFillAmount(share);
  ShowOrHide(*_label, std::move(text));
}

void Meter::ShowStretch(int64_t value, int64_t from, int64_t goal) {
  if (value >= goal) return Show(goal, goal);
  // With value 12, from 10 and goal 25 the bar fills to 2/15 and the text gets 13. A value below
  // `from` counts as an empty stretch.
  ShowShare(ShareOfGoal(std::max(value - from, int64_t{0}), goal - from),
            LocalizationKey("kit.toGo").GetLocalized(Utils::MinifyLong(goal - value)));
}

void TrackStep::Show(const Milestone& milestone, int64_t previousGoal, int64_t value) {
  const bool reached = value >= milestone.goal;
  RewardLook reward = milestone.reward;
  // Claimed is tested first, or a reward already taken would show as ready again.
  reward.state = milestone.claimed ? RewardState::Claimed
                 : reached         ? RewardState::Ready
                                   : RewardState::Plain;
  _tile->Show(reward);
  _fill->SetFillAmount(ShareOfGoal(value - previousGoal, milestone.goal - previousGoal));
  _knob->SetColor(reached ? Theme::kGold : Theme::kSteel);
  _goal->SetText(Utils::MinifyLong(milestone.goal));
  _goal->SetColor(reached ? Theme::kGold : Theme::kFaint);
}

void ProgressTrack::Show(int64_t value, const std::vector<Milestone>& milestones) {
  while (_steps.size() < milestones.size()) {
    TrackStep& step = Instantiate(_step, &Object());
    // Each knob lies over the start of the next stretch, and the layout's row runs backwards.
    step.Object().SetAsFirstSibling();
    // Read before the step is added, so it is the step's own index. The click is bound once, since
    // the step keeps this index whenever it is reused.
    const int index = std::ssize(_steps);
    step.Tile().AsButton()->Clicked.Bind(this, [this, index] { Tapped.Raise(index); });
    _steps.emplace_back(&step);
  }
  for (size_t i = 0; i < _steps.size(); ++i) {
    _steps[i]->SetActive(i < milestones.size());
    if (i < milestones.size())
      _steps[i]->Show(milestones[i], i ? milestones[i - 1].goal : 0, value);
  }
}

}  // namespace ui
