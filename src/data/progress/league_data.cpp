/*
 * Builds league titles, finds the season reward for a place and checks both kinds of definition.
 */
#include "data/progress/league_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(LeagueData);
REGISTER_DEFINITION(LeagueStepRewardData);

std::string LeagueData::Title() const {
  const std::string title = _title.GetLocalized();
  return _displayLabel.empty() ? title : title + " " + _displayLabel;
}

void LeagueData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.AtLeast("_levelScore", LevelScore(), 0);
  // The upper bound is the reward for a win, so lowering that alone can make this fail: 20 for a
  // loss is too much once a win pays 15.
  check.Within("_rewardLose", RewardLose(), 0, RewardWin());
  check.Within("_techPointsLose", TechPointsLose(), 0, TechPointsWin());
}

const LeagueStepRewardData::Step* LeagueStepRewardData::GetLeagueStepReward(int position) const {
  for (const Step& step : Datas()) {
    // Both ends count. With steps 1 to 3 and 4 to 10, position 4 gets the second; where ranges
    // overlap, the earlier step wins.
    if (step.fromPosition <= position && position <= step.toPosition) return &step;
  }
  return nullptr;
}

void LeagueStepRewardData::Check(ContentCheck& check) const {
  check.Required("_leagueData", LeagueData());
  check.Each("_datas", Datas(), [&](const Step& step) {
    check.Within("fromPosition", step.fromPosition, 1, step.toPosition);
  });
}
