/*
 * Films kills with two cameras and checks the course of each: slow motion, the flight of the
 * shell, the hit, and the return to normal speed. `NewKillCam` runs in a match, where `ShowKill`
 * takes killer and victim and sets off the victim's explosion on arrival. `KillCam` runs on a
 * small stage loaded from JSON and reports its hit through `Finished`. Both change the global time
 * scale, so they must give it back however the scene ends. The saved pictures are only for looking
 * at; the checks use positions and counts.
 */
#include "battle/cameras/kill_cam.h"

#include "battle/cameras/new_kill_cam.h"
#include "support/battle/controls_test.h"
#include "support/battle/tank_test.h"
#include "support/engine/photographer.h"

namespace {

// The victim is the last tank in the list, and each of its explosions is counted from the start.
// Tests compare this count to learn when the shell has arrived.
struct DecidingShotTest : ControlsTest {
  // Down the middle of the map, from one base to the other.
  DecidingShotTest() {
    tank->Respawn({0, 0, -14}, {});
    victim.Respawn({0, 0, 14}, Euler({0, 120, 0}));
    victim.ExplodeEvent().Bind(&victim, [this] { ++explosions; });
    RunFor(0.5);
  }

  NewKillCam& killCam = *world.FindFirst<NewKillCam>();
  TankController& victim = *Tanks().back();
  int explosions = 0;
};

TEST_F(DecidingShotTest, FliesInSlowMotionAndExplodesTheVictimOnceAsItArrives) {
  Photographer photographer{world};
  const Camera& lens = *Camera::Main();
  photographer.Save("kill_0");
  killCam.ShowKill(*tank, victim);
  // Three times 0.55 gives 1.65 of flight in which the time must stay slow and the victim whole.
  // The explosion then has to come within the next 2.
  for (const char* picture : {"kill_1", "kill_2", "kill_3"}) {
    RunFor(0.55);
    EXPECT_LT(Time::Scale(), 0.8f);
    photographer.Save(picture);
  }
  EXPECT_EQ(explosions, 0);

  ASSERT_TRUE(RunUntil([&] { return explosions > 0; }, 2));
  EXPECT_EQ(Time::Scale(), 1);
  RunFor(0.3);
  photographer.Save("kill_4");
  RunFor(1);
  const Vector3 seen = lens.WorldToViewportPoint(victim.Position() + kUp * 1.2f);
  EXPECT_LT(glm::distance(Vector2(seen), Vector2(0.5f)), 0.1f);
  EXPECT_GT(seen.z, 4);

  // A flight between two bare points has no victim, so the count must stay at 1 and not rise for
  // the one shown before.
  killCam.StartKillCam({0, 1, 0}, {0, 1, 20});
  RunFor(5);
  EXPECT_EQ(explosions, 1);
}

// From a distance, and nose to nose with others at the side or a house close by.
TEST_F(DecidingShotTest, ShowsShellAndVictimFromAClearSide) {
  Photographer photographer{world};
  const Camera& lens = *Camera::Main();
  // A point is open when it is more than 2 in front of the lens, inside the picture, and has
  // nothing between it and the camera. The ray is only as long as that gap, so a wall behind the
  // camera does not count.
  const auto open = [&](Vector3 point) {
    const Vector3 way = lens.Object().Position() - point;
    const Vector3 seen = lens.WorldToViewportPoint(point);
    return seen.z > 2 && Rect(0, 0, 1, 1).Contains(seen) &&
           !Service<Physics>().Raycast(point, Normalized(way), glm::length(way),
                                       Layers::StopsTanks);
  };
  // The wall takes one side of the line of fire and, in each round, another tank takes the other
  // side. The camera has to find a view in spite of both.
  TankRange::AddWall({-12, 0, -3}, {8, 12, 12});
  for (const float distance : {6.5f, 9.f, 16.f, 30.f}) {
    SCOPED_TRACE(distance);
    tank->Respawn({0, 0, -14}, {});
    // The killer stays at -14, so the victim stands at -7.5 for a distance of 6.5 and at 16 for
    // 30. It is respawned each time because the round before blew it up.
    victim.Respawn({0, 0, distance - 14}, Euler({0, 150, 0}));
    Tanks()[1]->Respawn({4, 0, -12}, {});
    RunFor(0.5);
    camera->EnableOrbit();
    camera->InstantRotation(0, camera->YMinLimit());
    const int before = explosions;
    killCam.ShowKill(*tank, victim);
    for (int picture = 0; explosions == before; ++picture) {
      RunFor(0.2);
      photographer.Save(fmt::format("shot_{}_{:02}", distance, picture));
      // Pictures 0 to 4, the first 1.0 of the scene, are saved but not judged, and neither is the
      // one in which the victim explodes.
      if (picture < 5 || explosions != before) continue;
      EXPECT_TRUE(open(killCam.Object().Find("Shell")->Position())) << picture;
      EXPECT_TRUE(open(victim.Position() + kUp * 2.6f)) << picture;
    }
    RunFor(0.4);
    photographer.Save(fmt::format("shot_{}_end", distance));
    RunFor(2);
  }
}

TEST_F(DecidingShotTest, BeginsAtTheTurretOfAKillerWhoIsOutOfHisScope) {
  // The scope is opened first, since the shell has to start at the height of the turret as seen
  // from outside, and `ShowKill` itself must close it.
  controls->ScopePress();
  killCam.ShowKill(*tank, victim);
  EXPECT_FALSE(tank->ScopeActive());
  EXPECT_NEAR(killCam.Object().Find("Shell")->Position().y,
              tank->TankVisual().Turret()->Position().y, 0.3f);
}

TEST_F(DecidingShotTest, BeginsInFrontOfAHouseAtTheKillersBack) {
  const Vector3 back = -victim.Turret().Forward();
  TankRange::AddWall(victim.Position() + back * 8.f, Vector3(9));
  killCam.ShowKill(victim, *tank);
  // The product with the backward direction tells how far behind the turret the eye is. It must be
  // between 1 and 3, so behind the killer but short of the house, which is placed 8 back.
  const Vector3 eye = Camera::Main()->Object().Position() - victim.Position();
  EXPECT_GT(glm::dot(eye, back), 1);
  EXPECT_LT(glm::dot(eye, back), 3);
}

TEST_F(DecidingShotTest, LeavingInMidFlightGivesTheGameItsSpeedBack) {
  killCam.ShowKill(victim, *tank);
  RunFor(0.5);
  // The camera is destroyed while time is slow, so the speed has to be restored on its destruction
  // and not just at the end of a flight.
  killCam.Object().DestroyNow();
  EXPECT_EQ(Time::Scale(), 1);
}

using StagedKillTest = WorldTest;

TEST_F(StagedKillTest, ChasesTheShellThenDriftsAroundTheTargetAndCanBeShownAgain) {
  SceneObject& stage = Load(R"({"components": [
      {"type": "StartKillCam", "_killCam": "Rig", "_start": "Gun", "_end": "Target"}], "children": [
    {"name": "Gun"}, {"name": "Target", "position": [10, 0, 60]},
    {"name": "Rig", "components": [{"type": "KillCam", "_baseCamera": "Eye", "_startPos": "../Gun",
                                    "_bulletTemplate": "Shell"}], "children": [
      {"name": "Eye", "components": [{"type": "Camera"}]}, {"name": "Shell", "active": false}]}]})");
  KillCam& rig = *stage.GetComponentInChildren<KillCam>();
  int hits = 0;
  rig.Finished.Bind(&rig, [&] { ++hits; });
  // The stage waits before it starts: at 4.9 the rig's camera is still inactive, at 5.9 the scene
  // runs at 0.3 of normal speed.
  RunFor(4.9);
  EXPECT_FALSE(rig.MainCamera().ActiveInHierarchy());
  RunFor(1);
  EXPECT_TRUE(rig.Running());
  EXPECT_FLOAT_EQ(Time::Scale(), 0.3f);

  RunFor(8);
  EXPECT_EQ(hits, 1);
  EXPECT_NEAR(Time::Scale(), 1, 0.01f);
  const Vector3 seen = rig.MainCamera().WorldToViewportPoint({10, 0, 60});
  EXPECT_LT(glm::distance(Vector2(seen), Vector2(0.5f)), 0.15f);

  // The reset switches the rig off within two frames but leaves `Finished` bound, so the second
  // showing raises the same counter to 2.
  rig.Reset();
  Frames(2);
  EXPECT_FALSE(rig.ActiveSelf());
  rig.ShowDelay(*stage.Find("Target"));
  EXPECT_TRUE(RunUntil([&] { return hits == 2; }));
}

}  // namespace
