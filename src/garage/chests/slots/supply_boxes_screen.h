#pragma once

#include <vector>

#include "ui/window.h"

class ChestItemUI;

// The window that shows the four chest slots large. `ui::Get<SupplyBoxesScreen>()` finds it.
class SupplyBoxesScreen final : public GameScreen::Window {
 public:
  // Raised when the camera has arrived: with the slot in view, and with -1 for the overview.
  Event<int> _onFinishCameraFocus, _onFinishOverviewFocus;

  // Each shows the window. `ViewBox` then opens the popup of that slot.
  void ViewBox(int box);
  void Overview();

  void Show() override;
  void Dismiss() override;

 private:
  void Defaults() override { _chests.resize(4); }
  void OnCreated() override;
  void Focus();

  int _slot = -1;
  bool _screenActive = false;

  std::vector<Ref<ChestItemUI>> _chests;
  FIELDS_AND(GameScreen::Window, _chests)
};
