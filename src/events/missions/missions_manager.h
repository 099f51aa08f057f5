#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <tuple>
#include <vector>

#include "app/managers.h"
#include "core/types/game_mode.h"
#include "core/types/unique_id.h"
#include "data/clans/palace_data.h"
#include "data/clans/palace_mission_data.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/fwd.h"

class ClanMissionItem;
class DailyMissionReward;
class MainMissionData;
class MissionItem;
class MissionsSet;
struct PlayerLeaderboardInfo;
enum class MainMissionType;
enum class NewMissionType;
namespace HandlerResponses {
struct MainMissionState;
}
namespace TankNetwork {
class BattleProfile;
class GameRulesInfo;
struct PlayerScore;
}  // namespace TankNetwork

// How the display of the weekly clan mission moves to its new state.
enum class ClanMissionTransition {
  None,
  NewMission,
  Progressed,
  Progressed10Percent,
  LeveledUp,
  ClaimPhaseBegin
};

// The values that the display of the weekly clan mission shows. Goals and progress count within the
// current level.
struct ClanMissionUIData {
  // Compares only the displayed values, and not the record of the mission.
  bool operator==(const ClanMissionUIData& other) const {
    const auto figures = [](const ClanMissionUIData& data) {
      return std::tie(data.type, data.currentGoal, data.currentAttribute, data.currentProgress,
                      data.currentLevel, data.maxLevel, data.rewardValue, data.lastGoal,
                      data.lastAttribute, data.lastProgress, data.lastLevel);
    };
    return figures(*this) == figures(other);
  }
  std::string ToString() const;

  ClanMissionTransition type = ClanMissionTransition::None;
  int currentGoal = 0, currentAttribute = 0;
  float currentProgress = 0, currentLevel = 0, maxLevel = 0;
  int rewardValue = 0;
  // The values from which a transition starts.
  int lastGoal = 0, lastAttribute = 0;
  float lastProgress = 0, lastLevel = 0;
  std::shared_ptr<ClanMissionItem> mission;
};

// The player's missions and those of the clan.
class MissionsManager final : public Component {
 public:
  MissionsManager();
  ~MissionsManager() override;

  using Chests = std::vector<HandlerResponses::ChestRewards>;

  // Whether the missions are open to the player. Every entry to them stays hidden until then.
  static bool IsAvailable();

  // `MissionsUpdated` is raised when the new missions have been replaced, and `NewMissionsUpdated`
  // when their progress has changed.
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

  // Whether the server has told the missions yet.
  bool HasMissions() const;
  // Asks the server for the missions at the next frame.
  void UpgateDoneMission();
  bool UserHasClan() const;
  // True when an event of the new missions or of the weekly clan mission is about to be raised.
  bool MightInvokeUpdatedEvent() const;

  // Daily missions. They open after the player's second battle.
  bool DailyMissionEnabled() const;
  // Null until the server has sent them.
  const MissionsSet* DailyMissions() const;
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
  // Books and shows the reward when the server confirms that it has been collected. If the server
  // refuses, the claim ends. If the answer is unclear, the request is repeated, up to three times
  // in all. `place` is the badge of the row where the player has tapped.
  void CollectDailyMissionReward(UniqueId dmId, Ref<DailyMissionReward> place = {});
  // Pays the mission's reward into the profile.
  void RefreshRewards(const MissionItem& data);

  // The new missions, in the categories "normal" and "senior". Any feature calls this function to
  // report what the player has done.
  void UpDateNewMissionProgress(NewMissionType type, int value);
  // Reports how many tanks the player has, and whether he is in a clan. Does nothing until the
  // missions have been loaded.
  void ReportStanding();
  void SetNewMission(const std::vector<HandlerResponses::NewMissionsResultData>& missions);
  // Merges the result of a claim or of an update into the missions that are held.
  void UpdateNewMissions(const std::vector<HandlerResponses::NewMissionState>& missions);
  // Those of both categories; empty while none are known, and before the second battle.
  std::vector<HandlerResponses::NewMissionState> AllNewMission() const;
  bool MissionIsFinish(const HandlerResponses::NewMissionState& mission) const;
  bool HasNewMissionToCollect() const;
  // True when all missions of the category are finished. With `isRefresh` that is also reported.
  bool NormalAllFinish(bool isRefresh);
  bool SeniorAllFinish(bool isRefresh);
  // Pays what the server confirms, and then raises `NewMissionsClaimed`.
  void ClaimNewMission(const std::vector<HandlerResponses::ClaimMissions>& newMissions,
                       bool isAllFinsh);
  bool IsClaimNewMission() const;
  // What the last claim has paid, without the contents of its chests.
  const LocalAnnex& ClaimedRewards() const;

  // The main mission. It is null when none is left.
  const HandlerResponses::MainMissionState* MainMission() const;
  bool MainMissionCompleted() const { return MainMission() == nullptr; }
  void SetMainMission(const std::optional<HandlerResponses::MainMissionState>& mission);
  // Null for a mission without a definition.
  const Def<MainMissionData>& MainMissionDefinition() const;
  // The main mission has been claimed: pays its reward and the contents of its chests.
  void SetMainChestRewards(const Chests& rewards);
  // These do nothing: the client does not count the main mission's progress.
  void UpdateMainMissionProgress(MainMissionType type, int value) {}
  void UpdateMainMissionProgress(const IBuyable& buyable) {}
  void MatchEbded(bool victory, TankNetwork::GameMode mode, bool isChallenge, bool isTeam,
                  int param) {}
  void CheckMainMissionStatus() {}
  void OnTankUnlocked(const TankItem& tank) {}
  void UpdateBattlePackPregress() {}
  // Asks the server how far the main mission is. It hands out the first one, too.
  void OnServerSyncDoneUpdateMainMission();

  // The round of clan missions. Its definition and its reward tiers are null without a round.
  const Clan9PalaceData* GetCurrentMissionConfig() const;
  const std::vector<Def<Clan9PalaceMissionData>>* ClanMissionPool() const;
  const std::vector<Def<Clan9PalaceRewardData>>* ClanMissionReward() const;
  const Clan9PalaceData::ShardRewardConfig* ShareRewardInfo() const;
  // The same two lists, but empty without a round, and the missions of all rounds.
  std::vector<Def<Clan9PalaceMissionData>> GetCurrentClanMissions() const;
  std::vector<Def<Clan9PalaceRewardData>> GetCurrentMissionReward() const;
  std::vector<Def<Clan9PalaceMissionData>> GetAllClanMissions() const;
  int ClanMissionCurrentIndex() const;
  // Whether the server has said that the clan missions are to be shown.
  bool enableMissionView() const;
  // The end of the round; none until the server has told it.
  std::optional<DateTime> ClanMissionUpdateTime() const;
  std::optional<DateTime> GetClan9PalaceMissionStarTime() const;
  // Null until the server has told the state of the round.
  const HandlerResponses::ClanMissions9Palace* ClanMissionResult() const;
  // The state at the last change of the clan's score.
  const HandlerResponses::ClanMissions9Palace* LastClanMissionResult() const;
  // True on the last day of the round, when no more progress is counted.
  bool InCliamMissionRewardTime() const;
  bool MissionIsCliamed(UniqueId rewardId) const;
  void AskForClan9PalaceMissionData();
  void SetClan9PalaceMissionProccess() { AskForClan9PalaceMissionData(); }
  void GetClanMissionIndex();
  void GetClaimdMissionRewardIdsData();
  // Remembers how many cards and how much ammunition the player takes into a battle.
  void UpdateCardNumber();
  void ClanMissionCheckUpCommander();
  void ClanMissionCheckUpgradePart();
  // Counts a battle that has ended.
  void CheckClanMissionWar(const TankNetwork::BattleProfile& card,
                           std::span<const TankNetwork::PlayerScore> ranking, bool victory,
                           const TankNetwork::GameRulesInfo& rules);
  // Each counts `num` for the first mission of this type or id, and then loads the round.
  void ClanMissionAddOne(Clan9PalaceMissionData::MissionType type, int num);
  void ClanMissionAddOne(UniqueId missionId, int num);
  // Sends the progress that has been counted since the last time.
  void SendClan9PalaceMissionProccess(const HandlerResponses::ClanMissions9Palace& state);
  // `action` runs after a successful claim.
  void GetClan9PalaceMissionReward(UniqueId rewardId, std::function<void()> action);
  void GetClan9PalaceShareReward();
  void GetClan9PalaceRankReward(int rank);
  bool CanGetClanMissionRankReward(int rank, int memberCount, int score) const;
  // Remembers the clan's members, and claims the reward for the last round's rank if one is due.
  void ClanMissionClaimRankReward(const std::vector<PlayerLeaderboardInfo>& members);
  const std::vector<PlayerLeaderboardInfo>* ClanMemeberInfos() const;
  // Shows the popup of that reward.
  void ClanMissionsRankReward(int rank);

  // The weekly clan mission. It is null for a player without a clan, and until the server has sent
  // the mission.
  const ClanMissionUIData* ClanMission() const;
  std::shared_ptr<ClanMissionItem> UnwrapClanMission(
      const HandlerResponses::ClanMissions& record) const;
  // False when a player in a clan has got no record, or one without a mission.
  bool IsValidClanMissionWrapper(const HandlerResponses::ClanMissions* record) const;
  // Applies a claim that the server has confirmed.
  bool ClaimClanMission(const HandlerResponses::ClanMissions& record);
  void SetContributions(const HandlerResponses::ClanContribution& contributions);
  TimeSpan ClanMissionTimeRemaining() const;
  bool IsClanMissionContributionTime() const;
  bool CollectedClanMission() const;
  void CollectClanMissionReward(Ref<DailyMissionReward> place = {});
  void OnNeedContributions();

  // Null until `SetNewMission` has received missions of that category.
  std::shared_ptr<HandlerResponses::NewMissionsResultData> normalMissions, seniorMissions;
  // These stay null: the categories "level" and "military" are skipped.
  std::shared_ptr<HandlerResponses::NewMissionsResultData> levelMissions, rankMissions;
  // A new daily set or weekly mission has arrived that the window has not shown yet.
  bool HasNewDailyMissionData = false, HasNewClanMissionData = false;
  // True until the first daily set of this run has been stored.
  bool IsSessionFirstMissions = true;
  // Has the next frame raise `NewMissionsUpdated`.
  bool NeedUpdateNewMissionEvent = false;

 private:
  struct State;
  using NewMissionList = std::shared_ptr<HandlerResponses::NewMissionsResultData>;

  void OnCreated() override;
  void OnFrame() override;
  void OnServerSyncDone();
  void OnMissionsFetched();
  void RaiseNewMissionsUpdated();

  void StoreDailyMissions(const std::shared_ptr<MissionsSet>& missions);
  void ClaimDailyMission(UniqueId id, const Ref<DailyMissionReward>& place, int attempt);
  bool ClaimMission(const HandlerResponses::DailyMissions& answer, UniqueId id);

  bool AllFinish(const NewMissionList& list, bool report, int category);
  void ReportNewMissions(const HandlerResponses::NewMissionsResultData& list, bool isSenior);
  const HandlerResponses::NewMissionState* FindNewMission(UniqueId id) const;
  void SendLostProgress();
  void OnNewMissionsClaimed(const std::vector<HandlerResponses::ClaimMissions>& claimed,
                            const HandlerResponses::ClaimNewMissionsData& answer, bool isAllFinsh);

  void SetWeeklyMission(const std::shared_ptr<ClanMissionItem>& mission);
  void WatchWeeklyMission();
  void ClaimWeeklyMission(const Ref<DailyMissionReward>& place, int attempt);

  Routine LoadRound();
  void KeepRound(const HandlerResponses::ClanMissions9Palace& state);
  void CountForClan(const Def<Clan9PalaceMissionData>& mission, int num);

  std::unique_ptr<State> _state;
};

namespace App {

inline ::MissionsManager& MissionsManager() { return Get<::MissionsManager>(); }

}  // namespace App
