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

bool MissionsManager::IsAvailable() {
  Pending("the missions");
  return false;
}

void MissionsManager::UpgateDoneMission() { Pending("the missions"); }

bool MissionsManager::UserHasClan() const {
  Pending("the missions");
  return false;
}

bool MissionsManager::DailyMissionEnabled() const {
  Pending("the missions");
  return false;
}

bool MissionsManager::DailyMissionTutorialTime() {
  Pending("the missions");
  return false;
}

TimeSpan MissionsManager::DailyMissionsTimeRemaining() const {
  Pending("the missions");
  return {};
}

bool MissionsManager::HasNewMissionData() const {
  Pending("the missions");
  return false;
}

void MissionsManager::SetHasNewMissionData(bool isNew) { Pending("the missions"); }

bool MissionsManager::CollectedMission(UniqueId id) const {
  Pending("the missions");
  return false;
}

bool MissionsManager::CollectedDailyMissions() const {
  Pending("the missions");
  return false;
}

bool MissionsManager::CollectedEveryMission() const {
  Pending("the missions");
  return false;
}

bool MissionsManager::HasMissionToCollect() const {
  Pending("the missions");
  return false;
}

bool MissionsManager::HasMissionNotification() const {
  Pending("the missions");
  return false;
}

void MissionsManager::CollectDailyMissionReward(UniqueId dmId) { Pending("the missions"); }

void MissionsManager::RefreshRewards(const MissionItem& data) { Pending("the missions"); }

const std::vector<HandlerResponses::NewMissionState>* MissionsManager::AllNewMission() const {
  Pending("the missions");
  return nullptr;
}

bool MissionsManager::MissionIsFinish(const HandlerResponses::NewMissionState& mission) const {
  Pending("the missions");
  return false;
}

bool MissionsManager::HasNewMissionToCollect() const {
  Pending("the missions");
  return false;
}

void MissionsManager::ClaimNewMission(
    const std::vector<HandlerResponses::ClaimMissions>& newMissions, bool isAllFinsh) {
  Pending("the missions");
}

bool MissionsManager::IsClaimNewMission() const {
  Pending("the missions");
  return false;
}

const HandlerResponses::MainMissionState* MissionsManager::MainMission() const {
  Pending("the missions");
  return nullptr;
}

const Clan9PalaceData* MissionsManager::GetCurrentMissionConfig() const {
  Pending("the missions");
  return nullptr;
}

const std::vector<Def<Clan9PalaceMissionData>>* MissionsManager::ClanMissionPool() const {
  Pending("the missions");
  return nullptr;
}

const std::vector<Def<Clan9PalaceRewardData>>* MissionsManager::ClanMissionReward() const {
  Pending("the missions");
  return nullptr;
}

std::optional<DateTime> MissionsManager::GetClan9PalaceMissionStarTime() const {
  Pending("the missions");
  return {};
}

const HandlerResponses::ClanMissions9Palace* MissionsManager::ClanMissionResult() const {
  Pending("the missions");
  return nullptr;
}

bool MissionsManager::InCliamMissionRewardTime() const {
  Pending("the missions");
  return false;
}

bool MissionsManager::MissionIsCliamed(UniqueId rewardId) const {
  Pending("the missions");
  return false;
}

void MissionsManager::UpdateCardNumber() { Pending("the missions"); }

void MissionsManager::ClanMissionCheckUpCommander() { Pending("the missions"); }

void MissionsManager::ClanMissionCheckUpgradePart() { Pending("the missions"); }

void MissionsManager::GetClan9PalaceMissionReward(UniqueId rewardId, std::function<void()> action) {
  Pending("the missions");
}

void MissionsManager::GetClan9PalaceShareReward() { Pending("the missions"); }

void MissionsManager::GetClan9PalaceRankReward(int rank) { Pending("the missions"); }

TimeSpan MissionsManager::ClanMissionTimeRemaining() const {
  Pending("the missions");
  return {};
}

bool MissionsManager::IsClanMissionContributionTime() const {
  Pending("the missions");
  return false;
}

bool MissionsManager::CollectedClanMission() const {
  Pending("the missions");
  return false;
}

void MissionsManager::CollectClanMissionReward() { Pending("the missions"); }

void MissionsManager::OnNeedContributions() { Pending("the missions"); }
