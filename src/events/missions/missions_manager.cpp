#include "events/missions/missions_manager.h"

#include "engine/base/pending.h"
#include "metagame/records/common/chest_rewards.h"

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

bool MissionsManager::MightInvokeUpdatedEvent() const {
  Pending("the missions");
  return false;
}

const MissionsSet* MissionsManager::DailyMissions() const {
  Pending("the missions");
  return nullptr;
}

void MissionsManager::UpdateNewMissions(
    const std::vector<HandlerResponses::NewMissionState>& missions) {
  Pending("the missions");
}

MissionsManager::Chests MissionsManager::MainChestRewards() const {
  Pending("the missions");
  return {};
}

const Clan9PalaceData::ShardRewardConfig* MissionsManager::ShareRewardInfo() const {
  Pending("the missions");
  return nullptr;
}

std::vector<Def<Clan9PalaceMissionData>> MissionsManager::GetCurrentClanMissions() const {
  Pending("the missions");
  return {};
}

std::vector<Def<Clan9PalaceRewardData>> MissionsManager::GetCurrentMissionReward() const {
  Pending("the missions");
  return {};
}

std::vector<Def<Clan9PalaceMissionData>> MissionsManager::GetAllClanMissions() const {
  Pending("the missions");
  return {};
}

int MissionsManager::ClanMissionCurrentIndex() const {
  Pending("the missions");
  return 0;
}

bool MissionsManager::enableMissionView() const {
  Pending("the missions");
  return false;
}

std::optional<DateTime> MissionsManager::ClanMissionUpdateTime() const {
  Pending("the missions");
  return {};
}

const HandlerResponses::ClanMissions9Palace* MissionsManager::LastClanMissionResult() const {
  Pending("the missions");
  return nullptr;
}

void MissionsManager::CheckClanMissionWar(const TankNetwork::BattleProfile& card,
                                          std::span<const TankNetwork::PlayerScore> ranking,
                                          bool victory, const TankNetwork::GameRulesInfo& rules) {
  Pending("the missions");
}

void MissionsManager::ClanMissionAddOne(Clan9PalaceMissionData::MissionType type, int num) {
  Pending("the missions");
}

void MissionsManager::ClanMissionAddOne(UniqueId missionId, int num) { Pending("the missions"); }

void MissionsManager::SendClan9PalaceMissionProccess(
    const HandlerResponses::ClanMissions9Palace& state) {
  Pending("the missions");
}

bool MissionsManager::CanGetClanMissionRankReward(int rank, int memberCount, int score) const {
  Pending("the missions");
  return false;
}

void MissionsManager::ClanMissionClaimRankReward(
    const std::vector<PlayerLeaderboardInfo>& members) {
  Pending("the missions");
}

const std::vector<PlayerLeaderboardInfo>* MissionsManager::ClanMemeberInfos() const {
  Pending("the missions");
  return nullptr;
}

void MissionsManager::ClanMissionsRankReward(int rank) { Pending("the missions"); }

const ClanMissionUIData* MissionsManager::ClanMission() const {
  Pending("the missions");
  return nullptr;
}

std::shared_ptr<ClanMissionItem> MissionsManager::UnwrapClanMission(
    const HandlerResponses::ClanMissions& record) const {
  Pending("the missions");
  return {};
}

bool MissionsManager::IsValidClanMissionWrapper(
    const HandlerResponses::ClanMissions* record) const {
  Pending("the missions");
  return false;
}

bool MissionsManager::ClaimClanMission(const HandlerResponses::ClanMissions& record) {
  Pending("the missions");
  return false;
}

void MissionsManager::SetContributions(const HandlerResponses::ClanContribution& contributions) {
  Pending("the missions");
}
