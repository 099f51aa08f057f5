#pragma once

#include "match/hud/game_hud.h"
#include "support/battle/shipped_match_test.h"
#include "support/ui/ui_driver.h"

// An offline match with the real HUD, without the application. The player is past all tutorials.
class HudTest : public ShippedMatchTest {
 public:
  HudTest();

  // The HUD alone, for a test that makes the battle's calls itself. Change the player before.
  GameHud& BuildHud();
  // Plays until the player's tank is there; the match may still be waiting to begin.
  TankController& Enter(std::string_view play = "TeamBattleSaltpan");
  // The same, and on until the match has begun.
  TankController& Play(std::string_view play = "TeamBattleSaltpan");
  // The first bot of the other side, or of the player's.
  TankController& Enemy() const { return Bot(false); }
  TankController& Ally() const { return Bot(true); }
  // Takes the bots' drivers away.
  void StopBots();
  // Steps once, and inspects the screen; see `ui::Picture`.
  void Picture(std::string_view name);

  Ref<GameHud> hud;
  ui::Driver ui{world};

 private:
  TankController& Bot(bool allied) const;
};
