#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The player's missions and those of the clan.
class MissionsManager final : public Component {
 public:
  void GetClaimdMissionRewardIdsData();
};
