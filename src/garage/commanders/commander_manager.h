#pragma once

#include "app/managers.h"

// The player's commanders, and the tanks that they serve in.
class CommanderManager final : public Component {
 public:
  void RefreshMetadata();
  void RefreshTankCommanderData();
  // Whether the commanders' page can be opened. Its entries stay hidden while this is false.
  static bool IsAvailable();
  void ShowCommanderList();
  // Appends the popup that tells how to get medals.
  void ShowGetMedalsPopup();
  bool HasNotificition() const;
  Event<> MetadataRefreshed, TankCommanderStateRefreshed;
};

namespace App {

inline ::CommanderManager& CommanderManager() { return Get<::CommanderManager>(); }
void RefreshCommanderMetadata();

}  // namespace App
