#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/managers.h"
#include "metagame/records/fwd.h"

enum class MainMissionType;
enum class NewMissionType;
namespace HandlerResponses {
struct MainMissionState;
}

// The player's missions and those of the clan.
class MissionsManager final : public Component {
 public:
  void GetClaimdMissionRewardIdsData();
  void UpDateNewMissionProgress(NewMissionType type, int value);
  void GetClanMissionIndex();
  void AskForClan9PalaceMissionData();
  void SetNewMission(const std::vector<HandlerResponses::NewMissionsResultData>& missions);
  // True when all missions of the category are finished. With `isRefresh` that is also reported.
  bool NormalAllFinish(bool isRefresh);
  bool SeniorAllFinish(bool isRefresh);

  void SetMainMission(const std::optional<HandlerResponses::MainMissionState>& mission);
  void SetMainChestRewards(const std::vector<HandlerResponses::ChestRewards>& rewards);
  // Does nothing: the client does not count the main mission's progress.
  void UpdateMainMissionProgress(MainMissionType type, int value) {}

  // Null until `SetNewMission` has received missions of that category.
  std::shared_ptr<HandlerResponses::NewMissionsResultData> normalMissions, seniorMissions;
};

namespace App {

inline ::MissionsManager& MissionsManager() { return Get<::MissionsManager>(); }

}  // namespace App
