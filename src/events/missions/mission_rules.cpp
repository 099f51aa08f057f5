/*
 * Decides whether an event counts for a mission and what progress to report. ProgressFor ties the
 * parts together: RuleOf picks the rule for the event's type, IsOfType compares the type, and
 * Matches applies the rule to the trigger or category. The other functions read a mission's state
 * and change nothing.
 */
#include "events/missions/mission_rules.h"

#include <algorithm>
#include <cctype>

#include "metagame/records/events/missions.h"

namespace MissionRules {
namespace {

// Raises the mission's text to upper case, so "newHasTank" equals NEWHASTANK. The parameter is
// unsigned because std::toupper must not get negative values.
bool IsOfType(const HandlerResponses::NewMissionState& mission, NewMissionType type) {
  return std::ranges::equal(
      mission.type, std::string_view(EnumName(type)), {},
      [](unsigned char letter) { return static_cast<char>(std::toupper(letter)); });
}

bool Matches(const HandlerResponses::NewMissionState& mission, Rule rule, int value) {
  switch (rule) {
    case Rule::Equal:
      return mission.trigger == 0 || mission.trigger == value;
    case Rule::AtLeast:
      // A trigger of 5 accepts 5 and 7 but not 4.
      return mission.trigger <= value;
    case Rule::Category:
      // The trigger plays no part here, and values other than 0 and 1 match nothing.
      return (value == 0 && mission.category == "normal") ||
             (value == 1 && mission.category == "senior");
    // Any and Amount end up here.
    default:
      return mission.trigger == 0;
  }
}

}  // namespace

Rule RuleOf(NewMissionType type) {
  using enum NewMissionType;
  switch (type) {
    case NEWBUILDTANKSOLT:
    case NEWCONTINUOUSKILLING:
    case NEWUSEPROP:
    case NEWGETCHALLENGE:
    case NEWCHALLENGEVICTORY:
    case NEWEQUIPTANKBATTLE:
    case NEWBATTLERANK:
      return Rule::Equal;
    case NEWHASTANK:
      return Rule::AtLeast;
    case NEWCRITICALHIT:
    case NEWACCUMULATESOFT:
      return Rule::Amount;
    case NEWCOMPLETE:
      return Rule::Category;
    default:
      return Rule::Any;
  }
}

std::optional<int> ProgressFor(const HandlerResponses::NewMissionState& mission,
                               NewMissionType type, int value) {
  const Rule rule = RuleOf(type);
  // Missions without a category or already at their target are left out before the rule is
  // applied.
  if (mission.category.empty() || mission.progress >= mission.target || !IsOfType(mission, type) ||
      !Matches(mission, rule, value))
    return std::nullopt;
  // For Amount, an event of 30 reports 30.
  return rule == Rule::Amount ? value : 0;
}

bool IsCompletion(const HandlerResponses::NewMissionState& mission) {
  return mission.type.contains("newComplete");
}

bool IsFinished(const HandlerResponses::NewMissionState& mission) {
  return mission.progress >= mission.target || mission.rewardCollected;
}

bool IsReady(const HandlerResponses::NewMissionState& mission) {
  // Unlike IsFinished, this turns false once the reward is collected.
  return mission.progress >= mission.target && !mission.rewardCollected;
}

}  // namespace MissionRules
