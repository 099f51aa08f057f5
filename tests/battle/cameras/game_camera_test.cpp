/*
 * Checks the cameras of a battle: the orbit around a target, the shake of the picture, the
 * spectator's choice of tank and the view at spawn points. The orbit is first tested alone in an
 * empty world, then with the controls of a running match, and last on whole maps. Positions and
 * angles change as frames run, so most checks follow a few frames or a span of time. A shake or a
 * shot's kick acts on the lens's view matrix, which is why it is compared with the ordinary one.
 */
#include "battle/cameras/spectator_controller.h"
#include "battle/session/tank_spawn_point.h"
#include "support/battle/controls_test.h"
#include "support/battle/looks_test.h"
#include "support/battle/tank_test.h"
#include "support/engine/photographer.h"

namespace {

// The target stays at the origin, so the length of the eye's position is its distance. The order
// of the members matters: the eye must exist before its two components are added, and the target
// is set once all are there.
struct OrbitTest : WorldTest {
  OrbitTest() { orbit.SetTarget(&target); }
  float Distance() const { return glm::length(eye.Position()); }

  SceneObject &target = world.Create("Target"), &eye = world.Create("Eye");
  Camera& lens = eye.AddComponent<Camera>();
  GameCamera& orbit = eye.AddComponent<GameCamera>();
};

TEST_F(OrbitTest, ZoomsWithThePitchAndStaysClearOfWalls) {
  orbit.SetLimits({1, 5, -10, 0});
  // A pitch of 30 lies above the upper limit and comes back as 0, where the orbit has its full
  // distance of 5.
  EXPECT_EQ(orbit.InstantRotation(0, 30), 0);
  Frames();
  EXPECT_FLOAT_EQ(Distance(), 5);

  SceneObject& wall = TankRange::AddWall({0, 0, -4.5f}, {9, 9, 1});
  Frames();
  EXPECT_NEAR(Distance(), 2.5f, 0.01f);
  wall.SetPosition({0, 0, -2.5f});
  Frames();
  EXPECT_NEAR(Distance(), 1.25f, 0.01f);  // Never past the target.
  wall.DestroyNow();
  Frames();
  EXPECT_FLOAT_EQ(Distance(), 5);
}

TEST_F(OrbitTest, TurnsTheShortWayAndKeepsItsAnglesForASwitchedTarget) {
  orbit.SetRotation(350, 10);
  RunFor(0.2);
  // From 0 to 350 the short way is 10 degrees backwards, through 359 and 355. Midway the angle is
  // thus above 350, while the long way would show something below it.
  EXPECT_GT(eye.EulerAngles().y, 350);
  RunFor(3);
  orbit.SwitchTarget(&world.Create("Other"));
  Frames();
  EXPECT_NEAR(eye.EulerAngles().y, 350, 0.01f);
  // Unlike `SwitchTarget`, which kept 350, `SetTarget` turns the eye to the target's own heading,
  // and does so at once without a frame.
  orbit.SetTarget(&target);
  EXPECT_NEAR(eye.EulerAngles().y, 0, 0.01f);
}

TEST_F(OrbitTest, AShakeMovesOnlyThePictureAndLoopsUntilItIsStopped) {
  const Vector3 place = eye.Position();
  orbit.Shake(0.1f, 0.5f, 2.5f, true);
  RunFor(0.55);
  EXPECT_NE(lens.ViewMatrix(), lens.OrdinaryViewMatrix());
  EXPECT_EQ(eye.Position(), place);
  orbit.StopShake();
  RunFor(0.35);
  EXPECT_EQ(lens.ViewMatrix(), lens.OrdinaryViewMatrix());
}

TEST_F(ControlsTest, AShotKicksThePictureBack) {
  const Camera& lens = *Camera::Main();
  // The third viewport coordinate is the depth in front of the lens. It grows when the picture is
  // kicked away from the tank.
  const float before = lens.WorldToViewportPoint(tank->Position()).z;
  HoldKey(Key::Space, 0.08);
  EXPECT_GT(lens.WorldToViewportPoint(tank->Position()).z, before + 0.2f);
  RunFor(1);
  EXPECT_EQ(lens.ViewMatrix(), lens.OrdinaryViewMatrix());
}

TEST_F(ControlsTest, TheViewStaysSteadyWhileTheOwnTankFliesApart) {
  Photographer photographer{world};
  tank->Respawn({0, 0, -10}, Euler({0, 20, 0}));
  RunFor(1);
  photographer.Save("view_alive");
  HoldKey(Key::MouseRight, 0.1);
  photographer.Save("view_scope");
  controls->DeactivateScope();
  Frames(2);
  const Vector3 before = camera->Object().Position();
  tank->Explode();
  RunFor(0.7);
  photographer.Save("view_dead");
  EXPECT_LT(glm::distance(camera->Object().Position(), before), 0.1f);
}

TEST_F(ControlsTest, ASpectatorSkipsTheDeadAndLeavesAWreckAfterTwoSeconds) {
  const auto tanks = session.SpawnedOnClient();
  ASSERT_GE(tanks.size(), 4u);
  SpectatorController& spectator = *world.FindFirst<SpectatorController>();
  int selections = 0;
  spectator.EventSpectatorSelected.Bind(&spectator, [&] { ++selections; });
  // With 0 and 2 dead, the choice starts at 1, goes back past 0 to the last tank, and forward past
  // 0 to 1 again.
  tanks[0]->SetEnergy(0);
  tanks[2]->SetEnergy(0);

  spectator.InitSpectator();
  EXPECT_EQ(spectator.CurrentSpectator(), tanks[1]);
  spectator.MoveToPrev();
  EXPECT_EQ(spectator.CurrentSpectator(), tanks.back());
  spectator.MoveToNext();
  tanks[1]->SetEnergy(0);
  // Just before two seconds the wreck is still watched. At 2.1 the view has moved on by itself,
  // past the dead 2 to 3.
  RunFor(1.9);
  EXPECT_EQ(spectator.CurrentSpectator(), tanks[1]);
  RunFor(0.2);
  EXPECT_EQ(camera->GetTarget(), &tanks[3]->Turret());

  spectator.StopSpectating();
  spectator.MoveToNext();
  // The four are the start, the two moves and the automatic change. The move after stopping adds
  // none.
  EXPECT_EQ(selections, 4);
}

struct SpawnViewTest : LooksTest, testing::WithParamInterface<const char*> {};

TEST_P(SpawnViewTest, NoWallPushesTheCameraOntoATankThatHasJustSpawned) {
  Begin(fmt::format("FreeForAll{}", GetParam()));
  camera.SetEnabled(false);
  const GameCamera& orbit = *world.FindFirst<GameCamera>();
  // Inactive points are included, so the check covers those the current match has switched off.
  for (const TankSpawnPoint* point : world.FindAll<TankSpawnPoint>(Search::IncludeInactive)) {
    const SceneObject& place = point->Object();
    Own().Respawn(place.Position(), place.Rotation());
    Own().InitState();
    Steps(3);
    Own().CameraFollowLocalPlayer();
    Steps();
    EXPECT_GT(glm::distance(orbit.Object().Position(), Own().Position()), 9) << place.name;
    photographer.Save(fmt::format("spawn_{}_{}", GetParam(), place.name));
  }
}

INSTANTIATE_TEST_SUITE_P(Maps, SpawnViewTest, testing::Values("Millbrook", "Saltpan", "Frostdock"));

}  // namespace
