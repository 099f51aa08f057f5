#pragma once

#include "app/managers.h"

// The player's commanders, and the tanks that they serve in.
class CommanderManager final : public Component {
 public:
  void RefreshMetadata();
  void RefreshTankCommanderData();
};

namespace App {

inline ::CommanderManager& CommanderManager() { return Get<::CommanderManager>(); }
void RefreshCommanderMetadata();

}  // namespace App
