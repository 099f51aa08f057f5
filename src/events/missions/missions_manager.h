#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

class Clan9PalaceData;
class Clan9PalaceMissionData;
class Clan9PalaceRewardData;
class MissionItem;
enum class MainMissionType;
enum class NewMissionType;
namespace HandlerResponses {
struct MainMissionState;
}

// The player's missions and those of the clan.
class MissionsManager final : public Component {
 public:
  using Chests = std::vector<HandlerResponses::ChestRewards>;

  // Whether the missions can be opened. Every entry to them stays hidden while this is false.
  static bool IsAvailable();

  // The new missions were replaced; their progress has changed.
  Event<> MissionsUpdated, NewMissionsUpdated;
  // The flag tells that the claim was for having finished all missions.
  Event<const Chests&, bool> NewMissionsClaimed;
  Event<> MainMissionsUpdated;
  Event<const Chests&> ClaimMainMissionRewards;
  Event<const HandlerResponses::ClanMissions9Palace&> ClanMissionsUpdated;
  // With the id of the reward tier.
  Event<UniqueId, const Chests&> ClanMissionsClaimReward;
  Event<const Chests&> ClanMissionsClaimShareReward;
  // With the clan's rank.
  Event<int> ClanMissionsClaimRankReward;
  Event<> UpdatedClanContributions;

  // Asks the server for the missions at the next frame.
  void UpgateDoneMission();
  bool UserHasClan() const;

  // Daily missions. They open after the player's second battle.
  bool DailyMissionEnabled() const;
  // True once, at the first call after the second battle.
  bool DailyMissionTutorialTime();
  TimeSpan DailyMissionsTimeRemaining() const;
  // True when missions have arrived that the window has not shown yet.
  bool HasNewMissionData() const;
  void SetHasNewMissionData(bool isNew);
  bool CollectedMission(UniqueId id) const;
  bool CollectedDailyMissions() const;
  bool CollectedEveryMission() const;
  bool HasMissionToCollect() const;
  bool HasMissionNotification() const;
  void CollectDailyMissionReward(UniqueId dmId);
  // Pays the mission's reward into the profile.
  void RefreshRewards(const MissionItem& data);

  // New missions, of the categories "normal" and "senior". Any feature reports what the player did.
  void UpDateNewMissionProgress(NewMissionType type, int value);
  void SetNewMission(const std::vector<HandlerResponses::NewMissionsResultData>& missions);
  // Null while no new missions are known.
  const std::vector<HandlerResponses::NewMissionState>* AllNewMission() const;
  bool MissionIsFinish(const HandlerResponses::NewMissionState& mission) const;
  bool HasNewMissionToCollect() const;
  // True when all missions of the category are finished. With `isRefresh` that is also reported.
  bool NormalAllFinish(bool isRefresh);
  bool SeniorAllFinish(bool isRefresh);
  void ClaimNewMission(const std::vector<HandlerResponses::ClaimMissions>& newMissions,
                       bool isAllFinsh);
  bool IsClaimNewMission() const;

  // The main mission. It is null when none is left.
  const HandlerResponses::MainMissionState* MainMission() const;
  bool MainMissionCompleted() const { return MainMission() == nullptr; }
  void SetMainMission(const std::optional<HandlerResponses::MainMissionState>& mission);
  void SetMainChestRewards(const Chests& rewards);
  // These do nothing: the client does not count the main mission's progress.
  void UpdateMainMissionProgress(MainMissionType type, int value) {}
  void UpdateMainMissionProgress(const IBuyable& buyable) {}

  // The round of clan missions. Its definition and its reward tiers are null without a round.
  const Clan9PalaceData* GetCurrentMissionConfig() const;
  const std::vector<Def<Clan9PalaceMissionData>>* ClanMissionPool() const;
  const std::vector<Def<Clan9PalaceRewardData>>* ClanMissionReward() const;
  std::optional<DateTime> GetClan9PalaceMissionStarTime() const;
  // Null until the server has told the state of the round.
  const HandlerResponses::ClanMissions9Palace* ClanMissionResult() const;
  // True on the last day of the round, when no more progress is counted.
  bool InCliamMissionRewardTime() const;
  bool MissionIsCliamed(UniqueId rewardId) const;
  void AskForClan9PalaceMissionData();
  void GetClanMissionIndex();
  void GetClaimdMissionRewardIdsData();
  // Remembers how many cards and how much ammunition the player takes into a battle.
  void UpdateCardNumber();
  void ClanMissionCheckUpCommander();
  void ClanMissionCheckUpgradePart();
  // `action` runs after a successful claim.
  void GetClan9PalaceMissionReward(UniqueId rewardId, std::function<void()> action);
  void GetClan9PalaceShareReward();
  void GetClan9PalaceRankReward(int rank);

  // The weekly clan mission.
  TimeSpan ClanMissionTimeRemaining() const;
  bool IsClanMissionContributionTime() const;
  bool CollectedClanMission() const;
  void CollectClanMissionReward();
  void OnNeedContributions();

  // Null until `SetNewMission` has received missions of that category.
  std::shared_ptr<HandlerResponses::NewMissionsResultData> normalMissions, seniorMissions;
};

namespace App {

inline ::MissionsManager& MissionsManager() { return Get<::MissionsManager>(); }

}  // namespace App
