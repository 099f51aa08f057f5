#pragma once

#include "support/engine/photographer.h"
#include "support/engine/world_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

class UiTest : public WorldTest {
 public:
  // A screen manager that has shown its first screen. The plain one's home holds an empty window.
  template <class Manager>
  Manager& StartScreens() {
    Manager& screens = Add<Manager>();
    Frames(2);
    ui.Settle();
    return screens;
  }
  GameScreen::ScreenManager& StartScreens();

  ui::Driver ui{world};
  Photographer photographer{world};
};
