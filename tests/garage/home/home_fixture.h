#pragma once

#include "app/services.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/home/garage_home.h"
#include "garage/top_bar/top_bar.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

// The home screen of whichever player the test signs in as.
class Home : public AppTest {
 public:
  // Signs in, and leaves the popups that greet the player.
  void Enter(LocalServer::ReadyPlayer player = LocalServer::ReadyPlayer::Veteran()) {
    SignInAs(player);
    Rest();
  }
  void Rest() {
    Wait(1);
    EXPECT_TRUE(PlayUntil([this] {
      Stack().Back();
      return Stack().Count() == 1 && !AwaitsPopup() && !ui.WindowsMove();
    }));
  }
  void Wait(double seconds) {
    const double end = world.clock.Real().seconds + seconds;
    EXPECT_TRUE(PlayUntil([&] { return world.clock.Real().seconds >= end; }, seconds + 1));
  }

  static GameScreen::ScreenManager& Stack() { return *App::ScreenManager(); }
  static Ref<TopBar> Top() { return ui::Get<TopBar>(); }
  static Ref<GarageBottonBar> Bottom() { return ui::Get<GarageBottonBar>(); }

  ui::Driver ui{world};
};
