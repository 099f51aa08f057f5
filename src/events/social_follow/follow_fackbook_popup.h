#pragma once

#include "ui/window.h"

// Offers a one-off reward for following the game's page on a social network.
class FollowFackbookPopup final : public GameScreen::Window {
 public:
  // True until the popup has been shown to this player.
  static bool IsNew();
  void UpdateReward(bool hasReward) { _hasReward = hasReward; }
  bool HasFreeReward() const { return _hasReward; }

 private:
  bool _hasReward = false;
};
