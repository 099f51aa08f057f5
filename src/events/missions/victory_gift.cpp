/*
 * Chooses which gift window to show and passes progress on to windows that may not exist. The
 * functions for an existing window look it up anew with ui::Find at each call, so without one they
 * change nothing.
 */
#include "events/missions/victory_gift.h"

#include "app/services.h"
#include "events/event_state.h"
#include "events/victory_gift/step_gift_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace VictoryGift {

void Open() {
  ui::Sounds().PlayPopUpOpen();
  if (App::KillTaskData()) {
    // The popup gets the first try, and the screen is appended just when TryShowPopup returns
    // false.
    if (!KillTaskWindow::TryShowPopup()) App::ScreenManager()->AppendScreen(Screens::KillTask);
  } else if (App::NoviceRewardContent()) {
    App::ScreenManager()->AppendScreen(Screens::VictoryGift);
  }
}

bool IsWindowOpen() {
  const auto window = ui::Find<VictoryGiftWindow>();
  // A window that exists but is not active counts as closed.
  return window && window->Active();
}

void LeaveWindow() {
  if (const auto window = ui::Find<VictoryGiftWindow>()) App::ScreenManager()->Close(window);
}

void UpdateProgresCompelted(const std::vector<int>& stepIds) {
  if (const auto window = ui::Find<VictoryGiftWindow>()) window->UpdateProgresCompelted(stepIds);
}

void UpdateKillTaskProgresCompelted(const std::vector<int>& conditionIds) {
  if (const auto window = ui::Find<KillTaskWindow>()) window->UpdateProgresCompelted(conditionIds);
}

}  // namespace VictoryGift
