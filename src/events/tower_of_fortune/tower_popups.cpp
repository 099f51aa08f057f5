/*
 * Gives other code short ways to the tower's popups, to whether entry costs anything, and to the
 * message for a closed tower.
 */
#include "events/tower_of_fortune/tower_popups.h"

#include "events/tower_of_fortune/tower_entry_popup.h"
#include "events/tower_of_fortune/tower_of_fortune_controller.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "ui/screens/keys.h"

namespace App {

GameScreen::Window* TowerOfFortuneEntryPopup() {
  // The controller may not exist, so the result is null then as well.
  const auto* tower = Find<TowerOfFortuneController>();
  return tower ? tower->Entrypopupwindow() : nullptr;
}

GameScreen::Window* TowerOfFortuneDailyVipPopup() {
  // The leading `::` is needed because this function hides the class of the same name.
  return ui::Get<::TowerOfFortuneDailyVipPopup>().Get();
}

bool TowerOfFortuneCostsEntry() {
  const auto& metadata = TowerOfFortuneManager().Metadata();
  return metadata && metadata->featureEnabled && metadata->entryCost > 0;
}

void TellThatTowerIsClosed() {
  GameEventsController().PlainTextPrompt(LocalizationKey("tower.closed").GetLocalized());
}

}  // namespace App
