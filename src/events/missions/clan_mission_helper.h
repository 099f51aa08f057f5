#pragma once

#include <memory>

#include "data/missions/clan_mission_data.h"
#include "events/missions/missions_manager.h"

// The weekly clan mission, and how its display moves from the state that it showed to the new one.
class ClanMissionHelper {
 public:
  using ItemPtr = std::shared_ptr<ClanMissionItem>;
  using UIData = ClanMissionUIData;
  using Transition = ClanMissionTransition;

  const ItemPtr& CurrentItem() const { return _currentItem; }
  // Null until the first mission has come.
  const UIData* NextUITransitionData() const { return _data ? &*_data : nullptr; }

  // `newItem` may be null. If something has changed, the two flags are set, or cleared if the
  // player is in a battle.
  void SetCurrentMission(const ItemPtr& newItem, bool& hasNewData, bool& invokeUI,
                         bool hasNewDailyMissionData);

  // The contribution phase or the week has ended since the mission was last set.
  bool GrindOrClaimEnd = false;

 private:
  ItemPtr _currentItem, _lastItem;
  std::optional<UIData> _data;
};
