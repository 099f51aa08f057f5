#pragma once

#include "support/engine/world_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

class UiTest : public WorldTest {
 public:
  // A screen manager that has shown its first screen. The plain one's home holds an empty window.
  GameScreen::ScreenManager& StartScreens(const ui::ScreenKey& home);
  GameScreen::ScreenManager& StartScreens();

  ui::Driver ui{world};
};
