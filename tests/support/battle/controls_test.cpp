/*
 * Starts an offline battle for tests of the input, with the bots switched off and the player's
 * tank on a fixed spot under the real controls.
 */
#include "support/battle/controls_test.h"

#include "battle/bots/ai_controller.h"
#include "battle/visual/load_template.h"

ControlsTest::ControlsTest() {
  canvas.AddComponent<Canvas>();
  stick = &AddPart<VirtualJoystick>(canvas, "Stick");
  stick->Rectangle().Place(Alignment::LowerLeft, {0, 0}, {640, 360});

  Service<TankModels>().wanted = true;
  StartOffline("ConquestSaltpan");
  EXPECT_TRUE(RunUntil(
      [&] {
        // Repeated at each check, so that bots which come during the wait are stopped too.
        for (AIController* bot : world.FindAll<AIController>()) bot->SetEnabled(false);
        return world.FindFirst<GameStatus>()->IsGameRolling();
      },
      30));
  const std::vector<TankController*> tanks = Tanks();
  tank = *std::ranges::find_if(tanks, &TankController::IsOwnTank);
  controls = world.FindFirst<InputController>();
  // Loading the map has switched this off.
  controls->SetEnabled(true);
  camera = world.FindFirst<GameCamera>();
  tank->Respawn({1000, 0, 1000}, {});
  tank->EventFired.Bind(tank, [this] { ++shots; });
  RunFor(1);
}

void ControlsTest::HoldKey(Key key, double seconds) {
  input.FeedKey(key, true);
  RunFor(seconds);
  input.FeedKey(key, false);
  Frames();
}
