#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The player's commanders, and the tanks that they serve in.
class CommanderManager final : public Component {
 public:
  void RefreshMetadata();
  void RefreshTankCommanderData();
};
