/*
 * Hands its cards to the ChestsController, which fills them, and shows or hides the tips that
 * point at single slots.
 */
#include "garage/chests/slots/chest_slots_window.h"

#include "app/managers.h"
#include "engine/world/component_class.h"
#include "garage/chests/slots/chest_item_ui.h"
#include "garage/chests/slots/chests_controller.h"

REGISTER_COMPONENT(ChestSlotsWindow);

void ChestSlotsWindow::OnCreated() {
  Window::OnCreated();
  if (auto* controller = App::Find<ChestsController>()) controller->Attach(_chests);
}

void ChestSlotsWindow::OnDisabled() {
  Window::OnDisabled();
  HideAllChestMissionTips();
}

void ChestSlotsWindow::ChestMissionTips(bool active, int index, bool hasChest) {
  constexpr float kTipSeconds = 5;
  for (int slot = 0; slot < std::ssize(_chests); ++slot) {
    if (_chests[slot] && (!active || slot == index))
      _chests[slot]->ShowMissionTip(active, hasChest);
  }
  if (!active) return;
  // A new tip restarts the wait for all of them: with tips at 0 and 3 seconds, both go at 8.
  CancelInvoke("HideTips");
  Invoke("HideTips", kTipSeconds, [this] { HideAllChestMissionTips(); });
}

void ChestSlotsWindow::HideAllChestMissionTips() {
  // Each kind of tip is hidden by its own call; the index does not matter when hiding.
  for (const bool hasChest : {false, true}) ChestMissionTips(false, 0, hasChest);
}

void ChestSlotsWindow::ChestTutorialSetSlotUI(bool isChestTutorialFirstSetp) {
  // Starts at 1, so the first card is not hidden.
  for (size_t slot = 1; slot < _chests.size(); ++slot)
    _chests[slot]->SetActive(!isChestTutorialFirstSetp);
  // The hand would shine through the announcement.
  _chests.front()->HoldTip(isChestTutorialFirstSetp);
}
