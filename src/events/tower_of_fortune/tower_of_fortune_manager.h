#pragma once

#include "app/managers.h"

// The tower of fortune.
class TowerOfFortuneManager final : public Component {
 public:
  // The popup that starts a game.
  void ShowPlayPopup();
};

namespace App {

inline ::TowerOfFortuneManager& TowerOfFortuneManager() { return Get<::TowerOfFortuneManager>(); }
void RefreshTowerOfFortuneMetadata();

}  // namespace App
