#include "support/ui/ui_test.h"

#include "ui/window.h"

namespace {

struct PlainScreens final : GameScreen::ScreenManager {
  PlainScreens() { GarageHome.Define({&home}); }
  GameScreen::Lazy<GameScreen::Window> home{this, "Home"};
};

}  // namespace

GameScreen::ScreenManager& UiTest::StartScreens() { return StartScreens<PlainScreens>(); }
