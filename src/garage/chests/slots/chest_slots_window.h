#pragma once

#include <vector>

#include "ui/window.h"

class ChestItemUI;

// The row of chest slots on the garage's home.
class ChestSlotsWindow final : public GameScreen::Window {
 public:
  // Points at one slot for five seconds, or stops pointing.
  void ChestMissionTips(bool active, int index);
  void HideAllChestMissionTips() { ChestMissionTips(false, -1); }
  // In its first step, the chest tutorial leaves only the first slot on the screen.
  void ChestTutorialSetSlotUI(bool isChestTutorialFirstSetp);

 private:
  void Defaults() override { _chests.resize(4); }
  void OnCreated() override;
  void OnDisabled() override;

  std::vector<Ref<ChestItemUI>> _chests;
  FIELDS_AND(GameScreen::Window, _chests)
};
