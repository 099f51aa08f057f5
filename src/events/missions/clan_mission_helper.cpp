/*
 * Compares the clan mission that is held with a newly set one, and derives from the difference how
 * the display should move. SetCurrentMission is the entry: Compare finds what has changed, the
 * caller's flags are set from that, and Describe fills in the new state. The old values and the
 * kind of transition are added last, and the result replaces the stored data.
 */
#include "events/missions/clan_mission_helper.h"

#include <cmath>

#include "app/scenes.h"

namespace {

// For another mission or a new assignment, the three flags of the first line stay false. `tenth`
// is set only together with `progressed`.
struct Changes {
  bool progressed = false, tenth = false, leveledUp = false;
  bool clanChanged = false, grindEnded = false, newAssignment = false;
};

// The small addition keeps rounding errors from lowering the result.
int TenthsOf(float progress) { return static_cast<int>(std::floor(progress / 0.1f + 1e-4f)); }

Changes Compare(const ClanMissionItem& last, const ClanMissionItem& now) {
  Changes changes{
      .clanChanged = last.ClanId != now.ClanId,
      .grindEnded = last.GotMissionDataDuringGrindPhase() && !now.GotMissionDataDuringGrindPhase(),
      .newAssignment = last.LastAssignmentDate != now.LastAssignmentDate};
  // Progress and level can only be compared within the same mission.
  if (changes.newAssignment || last.UniqueId() != now.UniqueId()) return changes;
  changes.progressed = last.AccumulatedProgress < now.AccumulatedProgress;
  // Going from 0.19 to 0.21 passes a tenth (1 to 2), while going from 0.21 to 0.28 does not.
  changes.tenth = changes.progressed && TenthsOf(now.Progress()) > TenthsOf(last.Progress());
  changes.leveledUp = last.Level() < now.Level();
  return changes;
}

// Fills the new state only. The type and the `last` values keep their defaults until the caller
// sets them, and a null item gives plain defaults.
ClanMissionUIData Describe(const std::shared_ptr<ClanMissionItem>& item) {
  if (!item) return {};
  return {.currentGoal = item->GoalAttribute,
          .currentAttribute = item->CurrentAttribute,
          .currentProgress = item->Progress(),
          .currentLevel = static_cast<float>(item->Level()),
          .maxLevel = static_cast<float>(item->Data()->MaxMissionLevel()),
          .rewardValue = item->GetReward(),
          .mission = item};
}

}  // namespace

std::string ClanMissionUIData::ToString() const {
  return FormatInvariant(
      "[UIData: type={0}, currentGoal={1}, currentAttribute={2}, currentProgress={3}, "
      "currentLevel={4}, maxLevel={5}, rewardValue={6}, lastGoal={7}, lastAttribute={8}, "
      "lastProgress={9}, lastLevel={10}, mission={11}]",
      EnumName(type), currentGoal, currentAttribute, currentProgress, currentLevel, maxLevel,
      rewardValue, lastGoal, lastAttribute, lastProgress, lastLevel,
      mission ? mission->ToString() : "");
}

void ClanMissionHelper::SetCurrentMission(const ItemPtr& newItem, bool& hasNewData, bool& invokeUI,
                                          bool hasNewDailyMissionData) {
  const bool firstEver = !_lastItem && !_currentItem;
  const ItemPtr last = _currentItem;
  // If either item is null, no change is set. So wherever a flag is true below, `last` can be read
  // without a check.
  const Changes changes = newItem && last ? Compare(*last, *newItem) : Changes();
  // If nothing has changed, or the new item is null, the caller's two flags are left as they came
  // in.
  if (newItem && (firstEver || !last || changes.grindEnded || changes.clanChanged ||
                  changes.progressed || changes.leveledUp || changes.newAssignment)) {
    hasNewData = invokeUI = App::State() != App::AppState::Battle;
    // Progress of less than 10 % does not count as news.
    if (changes.progressed && !changes.tenth && !changes.leveledUp && !hasNewDailyMissionData)
      hasNewData = false;
  }
  _lastItem = last;
  _currentItem = newItem;

  UIData data = Describe(newItem);
  if (changes.newAssignment) {
    data.type = Transition::NewMission;
  } else {
    // The order of these checks is their rank, as a later one overwrites the type. A level gained
    // along with a tenth shows as LeveledUp, a change of clan resets that to None, and the end of
    // a phase beats them all. The `last` values that were filled in on the way remain.
    if (changes.progressed) {
      data.type = changes.tenth ? Transition::Progressed10Percent : Transition::Progressed;
      data.lastAttribute = last->CurrentAttribute;
      data.lastGoal = last->GoalAttribute;
      data.lastProgress = last->Progress();
    }
    if (changes.leveledUp) {
      data.type = Transition::LeveledUp;
      data.lastLevel = static_cast<float>(last->Level());
    }
    if (changes.clanChanged) data.type = Transition::None;
    if (GrindOrClaimEnd || changes.grindEnded) {
      data.type = Transition::ClaimPhaseBegin;
      // The signal is used up here, so the next call does not announce the claim phase again.
      GrindOrClaimEnd = false;
    }
  }
  _data = std::move(data);
}
