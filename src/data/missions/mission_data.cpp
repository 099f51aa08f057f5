/*
 * Creates mission items and compares two of them by id, progress and collected state, which lets
 * code tell an advanced mission from an unchanged one and carry its last progress over.
 */
#include "data/missions/mission_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(MissionData);

std::shared_ptr<MissionItem> MissionData::CreateItem() {
  return std::make_shared<MissionItem>(this);
}

void MissionItem::UpdateLastProgress(MissionItem& a, const MissionItem& b) {
  // The larger of the two is kept, so a call cannot lower the last progress of `a`; items with
  // different ids are left alone.
  if (a.UniqueId() == b.UniqueId()) a.SetLastProgress(std::max(a.LastProgress(), b.LastProgress()));
}

bool MissionItem::Equals(const MissionItem& other) const {
  return UniqueId() == other.UniqueId() && CurrentAttribute == other.CurrentAttribute &&
         RewardCollected == other.RewardCollected;
}

bool MissionItem::EqualsAndProgressed(const MissionItem& other) const {
  // Strictly more, so equal progress gives false; the goal and the collected flag play no part.
  return UniqueId() == other.UniqueId() && Progress() > other.Progress();
}

bool MissionItem::EqualsProgressedAndJustCollected(const MissionItem& other) const {
  return !RewardCollected && other.RewardCollected && EqualsAndProgressed(other);
}

std::string MissionItem::ToString() const {
  return FormatInvariant(
      "[Item: Desc={0}, Progress={1}, LastProgress={6}, CurrentAttribute={2}, GoalAttribute={3}, "
      "RewardValue={4}, RewardCollected={5}]",
      Data()->Description(), Progress(), CurrentAttribute, GoalAttribute, Data()->RewardValue(),
      RewardCollected, LastProgress());
}
