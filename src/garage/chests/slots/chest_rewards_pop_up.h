#pragma once

#include "ui/window.h"

class ChestStoreListItem;

// Describes the chest that a store card sells, and lets the player choose how many to buy.
class ChestRewardsPopUp final : public GameScreen::Window {
 public:
  // The card calls this and then appends the popup.
  void Init(const ChestStoreListItem& listItem);
};
