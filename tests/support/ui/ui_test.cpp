/*
 * Starts a screen manager for a test and waits until its first screen has come to rest.
 */
#include "support/ui/ui_test.h"

#include "ui/intended.h"
#include "ui/window.h"

GameScreen::ScreenManager& UiTest::StartScreens(const ui::ScreenKey& home) {
  auto& screens = Add<GameScreen::ScreenManager>(home);
  Frames(2);
  ui.Settle();
  return screens;
}

GameScreen::ScreenManager& UiTest::StartScreens() {
  static const ui::Key<GameScreen::Window> kWindow{"Home"};
  static const ui::ScreenKey kHome{"GarageHome", ui::Windows(kWindow)};
  GameScreen::ScreenManager& screens = StartScreens(kHome);
  // The home window is empty on purpose, so its StandIn flaw is marked as intended.
  ui.Part(screens, "Home").AddComponent<ui::Intended>().flaws = {ui::Flaw::StandIn};
  return screens;
}
