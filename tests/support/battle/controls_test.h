#pragma once

#include "battle/cameras/game_camera.h"
#include "battle/input/input_controller.h"
#include "battle/input/virtual_joystick.h"
#include "battle/modes/game_status.h"
#include "engine/canvas/canvas.h"
#include "engine/graphics/camera.h"
#include "support/battle/shipped_match_test.h"
#include "support/engine/hand.h"

// A running offline battle whose bots stand still, with a stick in the lower left quarter of the
// screen. The player's tank stands far from every wall, and faces along z.
class ControlsTest : public ShippedMatchTest {
 public:
  ControlsTest();

  void HoldKey(Key key, double seconds);
  float Aim() const { return tank->Motion().turretTargetRotation; }

  Input& input = world.Service<Input>();
  Hand left{world, 0}, right{world, 1};
  SceneObject& canvas = world.Create("Canvas");
  VirtualJoystick* stick;
  TankController* tank;
  InputController* controls;
  GameCamera* camera;
  int shots = 0;
};
