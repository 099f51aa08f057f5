// What the player sees of his own respawn, on a slow line.
#include "battle/cameras/game_camera.h"
#include "engine/graphics/camera.h"
#include "support/battle/room_test.h"

namespace {

TEST_F(RoomTest, TheViewCutsOnceFromTheWreckToTheNewTank) {
  conditions = {.delay = 0.075, .jitter = 0.05};
  OpenRoom();
  RoomClient &anna = Join(), &boris = Join();
  SkipWaitingPhase();
  StepFor(2);
  TankController& dying = ServerTank(anna);
  dying.InflictDamage(dying.MaxEnergy(), ServerTank(boris), {}, false, false, true);
  StepFor(1.5f);  // The explosion shakes the camera.

  anna.In([&] {
    Session().SendServerChangeEquippedTank(1);
    anna.Tank().TurretAngle(100);  // A finger is still on the field.
  });
  const SceneObject& eye = anna.world.FindFirst<GameCamera>()->Object();
  const Vector3 wreck = anna.Tank().Position();
  int cuts = 0;
  for (int step = 0; step < 360; ++step) {
    const Vector3 before = eye.Position();
    Steps();
    cuts += glm::distance(eye.Position(), before) > 0.1f;
    const bool respawned = glm::distance(anna.Tank().Position(), wreck) > 5;
    EXPECT_EQ(cuts, respawned) << step;
    if (!respawned) continue;
    const SceneObject& drawn = anna.Tank().TankBody();
    EXPECT_TRUE(anna.Tank().TankVisual().Visible()) << step;
    EXPECT_LT(glm::distance(drawn.Position(), anna.Tank().Position()), 0.5f) << step;
    EXPECT_LT(glm::distance(eye.Position(), drawn.Position()), 14) << step;
  }
  EXPECT_EQ(cuts, 1);
}

// The two travel on different channels.
TEST_F(RoomTest, AStateThatArrivesAfterTheRespawnDoesNotBringTheDeathBack) {
  OpenRoom();
  RoomClient &anna = Join(), &boris = Join();
  SkipWaitingPhase();
  StepFor(2);
  TankController& dying = ServerTank(anna);
  dying.InflictDamage(dying.MaxEnergy(), ServerTank(boris), {}, false, false, true);
  StepFor(1);
  NetworkWriter dead;
  while (!anna.Tank().IsAlive()) {
    if (dying.IsDead()) {
      dead = {};
      dying.Serialize(dead, false);
    }
    Steps();
  }
  anna.In([&] {
    NetworkReader late(dead.Bytes());
    anna.Tank().Deserialize(late, false);
  });
  EXPECT_TRUE(anna.Tank().FullEnergy());
}

}  // namespace
