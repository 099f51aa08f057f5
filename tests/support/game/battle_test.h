#pragma once

#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "support/game/game_test.h"

// The whole client, signed in, with the way into an offline battle.
class BattleTest : public GarageTest {
 public:
  // Plays until the screen is open on a battle; plays are named like "ConquestSaltpan".
  void EnterBattle(std::string_view play = "Offline", TankNetworkManager::Deck cards = {});
  TankController& Own() { return *Ref(Session().LocalController()); }
};

// Lets the match's clock run out, and plays until the results are up.
void RunClockOut(AppTest& test);
// Taps the result screen's button, every popup of the results, and at last their exit.
// `beforeLeaving` runs when the exit has appeared, `onFeedback` when a tournament's run is shown.
void TapThroughResults(AppTest& test, const std::function<void()>& beforeLeaving = {},
                       const std::function<void()>& onFeedback = {});
