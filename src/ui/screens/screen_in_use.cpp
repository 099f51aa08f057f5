/*
 * Finds the topmost screen that has no passing window, or null if there is none; a single passing
 * window is enough for its screen to be skipped.
 */
#include "ui/screens/screen_in_use.h"

#include "ui/screen_manager.h"
#include "ui/window.h"

namespace GameScreen {

bool IsPassing(const UIScreen& screen) {
  return std::ranges::any_of(screen.Windows(), [](const Ref<Window>& window) {
    return dynamic_cast<const IPassingWindow*>(window.Get());
  });
}

UIScreen* ScreenInUse(const ScreenManager& screens) {
  const auto found = std::ranges::find_if(
      screens.Screens(), [](const auto& screen) { return screen && !IsPassing(*screen); });
  return found == screens.Screens().end() ? nullptr : found->Get();
}

}  // namespace GameScreen
