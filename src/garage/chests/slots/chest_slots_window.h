#pragma once

#include <vector>

#include "ui/window.h"

class ChestItemUI;

// The row of chest slots on the garage's home.
class ChestSlotsWindow final : public GameScreen::Window {
 public:
  // Shows a hand that points at the slot for five seconds, in addition to earlier hands. Without
  // `active`, it hides all hands of that kind. The hand at a slot without a chest also tells how to
  // get one.
  void ChestMissionTips(bool active, int index, bool hasChest);
  void HideAllChestMissionTips();
  // In its first step, the chest tutorial leaves only the first slot on the screen.
  void ChestTutorialSetSlotUI(bool isChestTutorialFirstSetp);

 private:
  void Defaults() override { _chests.resize(4); }
  void OnCreated() override;
  void OnDisabled() override;

  std::vector<Ref<ChestItemUI>> _chests;
  FIELDS_AND(GameScreen::Window, _chests)
};
