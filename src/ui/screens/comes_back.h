#pragma once

#include "ui/screen_manager.h"

namespace ui {

// Whether the player will come back to this screen, because others have only opened over it. A
// window that closes asks this, to keep the tab that was open.
inline bool ComesBack(const ScreenKey& screen) {
  const auto* screens = GameScreen::ScreenManager::Instance();
  return screens && std::ranges::any_of(screens->Screens(),
                                        [&](const auto& opened) { return screen == opened; });
}

}  // namespace ui
