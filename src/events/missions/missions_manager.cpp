#include "events/missions/missions_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(MissionsManager);

void MissionsManager::GetClaimdMissionRewardIdsData() { Pending("the missions"); }

void MissionsManager::UpDateNewMissionProgress(NewMissionType type, int value) {
  Pending("the missions");
}
void MissionsManager::GetClanMissionIndex() { Pending("the missions"); }
void MissionsManager::AskForClan9PalaceMissionData() { Pending("the missions"); }
void MissionsManager::SetNewMission(
    const std::vector<HandlerResponses::NewMissionsResultData>& missions) {
  Pending("the missions");
}

bool MissionsManager::NormalAllFinish(bool isRefresh) {
  Pending("the missions");
  return false;
}
bool MissionsManager::SeniorAllFinish(bool isRefresh) {
  Pending("the missions");
  return false;
}

void MissionsManager::SetMainMission(
    const std::optional<HandlerResponses::MainMissionState>& mission) {
  Pending("the missions");
}
void MissionsManager::SetMainChestRewards(
    const std::vector<HandlerResponses::ChestRewards>& rewards) {
  Pending("the missions");
}
