#pragma once

#include <vector>

#include "core/fwd.h"
#include "engine/world/component.h"
#include "metagame/records/fwd.h"

enum class NewMissionType;

// The player's missions and those of the clan.
class MissionsManager final : public Component {
 public:
  void GetClaimdMissionRewardIdsData();
  void UpDateNewMissionProgress(NewMissionType type, int value);
  void GetClanMissionIndex();
  void AskForClan9PalaceMissionData();
  void SetNewMission(const std::vector<HandlerResponses::NewMissionsResultData>& missions);
};
