/*
 * Starts an offline match under the real HUD and steps it until the player's tank exists. Play
 * builds on Enter, which builds the HUD if the test has not. Bot needs that tank, so a match must
 * have been entered first.
 */
#include "support/game/hud_test.h"

#include "battle/bots/ai_controller.h"
#include "profile/local_profile.h"

HudTest::HudTest() {
  User::LocalProfile& player = *User::LocalProfile::Current();
  player.Tutorials()["skipTutorials"] = {};
  player.SetStats({.Battles = 20});
  player.SetAmmoTutorialDone(true);
  player.SetPlayerLevel(catalogue.playerLevels.Items().back());
}

GameHud& HudTest::BuildHud() { return *(hud = &ui::Build<GameHud>()); }

TankController& HudTest::Enter(std::string_view play) {
  if (!hud) BuildHud();
  StartOffline(play);
  // Stops after 100 rounds, so a match that never spawns the tank cannot hang the test.
  for (int step = 0; step < 100 && !hud->LocalPlayer(); ++step) Steps();
  return *Ref(hud->LocalPlayer());
}

TankController& HudTest::Play(std::string_view play) {
  TankController& own = Enter(play);
  // Outlasts the wait before the match: a wait of 5 seconds gives 6.5.
  StepFor(static_cast<float>(session.GameRules()->WaitTimeSeconds()) + 1.5f);
  return own;
}

TankController& HudTest::Bot(bool allied) const {
  const TankController& own = *Ref(hud->LocalPlayer());
  for (TankController* tank : Tanks()) {
    if (tank != &own && tank->IsAllyOf(own) == allied) return *tank;
  }
  throw Error("The match has no such bot");
}

void HudTest::StopBots() {
  for (TankController* tank : Tanks()) {
    if (!tank->IsBot()) continue;
    if (auto* driver = tank->Object().GetComponentInChildren<Controller>())
      driver->SetEnabled(false);
    tank->MoveDirection({0, 0});
    tank->FireButtonState(false);
  }
}

void HudTest::Picture(std::string_view name) {
  Steps();
  ui.Picture(name);
}
