#include "events/missions/missions_manager.h"

#include "engine/base/pending.h"

void MissionsManager::GetClaimdMissionRewardIdsData() { Pending("the missions"); }

void MissionsManager::UpDateNewMissionProgress(NewMissionType type, int value) {
  Pending("the missions");
}
