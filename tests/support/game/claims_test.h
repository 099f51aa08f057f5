#pragma once

#include "app/services.h"
#include "support/game/game_test.h"
#include "support/game/holdings.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

// The garage of a ready-made player, for tests that collect something by taps.
class ClaimsTest : public AppTest {
 public:
  static GameScreen::ScreenManager& Stack() { return *App::ScreenManager(); }

  // Signs in, and keeps the queued popups of other features out of the way.
  void Enter(LocalServer::ReadyPlayer player = LocalServer::ReadyPlayer::Veteran());
  void Wait(double seconds) {
    (void)PlayUntil([] { return false; }, seconds);
  }
  // Plays until no window is moving, and this one is on top.
  [[nodiscard]] bool Shows(const AnyRef& window);
  // The same until so many screens are on the stack.
  [[nodiscard]] bool BackAt(int screens);
  void PressBackToHome();
  // Tells only the differences.
  void ExpectHoldings(const std::multiset<std::string>& expected);
  // So many letters that the player has at a new visit enclose this number of coins.
  long LettersWithCoins(int coins);
  // The client owns what the server's record says, and still does after a reconnect.
  void ExpectBothSidesAgree();

  ui::Driver ui{world};
  bool holdsPopups = true;
};
