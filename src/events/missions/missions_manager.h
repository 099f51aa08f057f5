#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

enum class NewMissionType;

// The player's missions and those of the clan.
class MissionsManager final : public Component {
 public:
  void GetClaimdMissionRewardIdsData();
  void UpDateNewMissionProgress(NewMissionType type, int value);
};
