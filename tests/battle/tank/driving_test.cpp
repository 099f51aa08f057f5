/*
 * Follows the stick from its raw position to the movement of the hull. The first tests call plain
 * functions on a TankMotion, so their angles and distances can be checked without a world. The
 * others put tanks on the range, set a direction or a turret angle once and let physics steps
 * carry it out, which brings in speed, walls, other tanks and effects.
 */
#include "support/battle/tank_test.h"

using testing::AllOf;
using testing::Gt;
using testing::Lt;

namespace {

// Compares the length of the difference, so one matcher serves both two- and three-dimensional
// vectors.
MATCHER_P2(IsNear, expected, tolerance, "") { return glm::distance(arg, expected) <= tolerance; }

TEST(TankMotion, TheStickActsInTheFrameOfTheAim) {
  // The demand is relative to the hull. With the aim 90 to its right, stick forward means right; a
  // hull at 370 with the aim at -80 differs by -450, which is 90 to the left. The new move mode
  // passes the stick on unchanged.
  const struct {
    Vector2 stick;
    float hull, aim;
    bool newMoveMode;
    Vector2 demand;
  } kCases[] = {{{1, 0}, 0, 0, false, {1, 0}},    {{0, 1}, 0, 90, false, {1, 0}},
                {{0, -1}, 0, 180, false, {0, 1}}, {{0, 0.5f}, 370, -80, false, {-0.5f, 0}},
                {{0, 1}, 30, 170, true, {0, 1}},  {{0, 0}, 12, 99, false, {0, 0}}};
  for (const auto& c : kCases) {
    const TankMotion motion{.rotation = c.hull, .turretTargetRotation = c.aim};
    EXPECT_THAT(HullDemand(motion, c.stick, c.newMoveMode), IsNear(c.demand, 1e-5f)) << c.hull;
  }
}

TEST(TankMotion, ShapesTheStick) {
  const auto below = [](float degrees) { return Rotate2D({1, 0}, -degrees * kDegToRad); };
  // A stick 10 degrees below the horizontal is flattened, while one at 30 counts as reversing and
  // has its sideways part mirrored, which turns 30 into 150.
  EXPECT_EQ(ShapeStick(below(10), true, 0, false), Vector2(below(10).x, 0));
  EXPECT_THAT(ShapeStick(below(30), true, 0, false), IsNear(below(150), 1e-5f));
  EXPECT_THAT(ShapeStick(below(30), false, 0, false), IsNear(below(30), 1e-5f));
  EXPECT_THAT(ShapeStick({0, 3}, false, 0.5f, true), IsNear(Vector2(0, 0.3f), 1e-5f));
  // Four directions lie 90 degrees apart, and the nearest wins: 50 goes up to 90, -44 to 0.
  EXPECT_EQ(ClampAngle(50, 4), 90);
  EXPECT_EQ(ClampAngle(-44, 4), 0);
}

TEST(TankMotion, KeepsToTheGround) {
  TankMotion motion;
  EXPECT_EQ(DepenetrateFromGround(motion, 0.004f, -9), std::nullopt);
  // One step of falling: -9 / 30 gives a speed of -0.3, and -0.3 / 30 a move of -0.01. The motion
  // keeps that speed for the next call, which lifts the tank out of the ground and must clear it.
  EXPECT_FLOAT_EQ(*DepenetrateFromGround(motion, 2, -9), -0.01f);
  EXPECT_FLOAT_EQ(*DepenetrateFromGround(motion, -0.3f, -9), 0.3025f);
  EXPECT_EQ(motion.verticalVelocity, 0);
}

using TankDriving = TankTest;

TEST_F(TankDriving, ReachesItsTopSpeedAndCoastsButStopsTurningAtOnce) {
  TankController& tank = range.AddTank();
  tank.SetNewMoveMode(true);
  tank.MoveDirection({0, 1});
  Steps(90);
  EXPECT_NEAR(tank.Velocity(), tank.MaxSpeed(), 0.01f);
  EXPECT_NEAR(tank.UserProfile()->Stats().distanceDriven, tank.Position().z, 0.01f);
  EXPECT_LT(tank.IdleTime(), 0.04f);

  tank.MoveDirection({0.7f, 0.7f});
  Steps(10);
  EXPECT_GT(tank.Motion().turnVelocity, 20);
  tank.MoveDirection({0, 0});
  Steps();
  EXPECT_EQ(tank.Motion().turnVelocity, 0);
  EXPECT_GT(tank.Velocity(), 5);
}

TEST_F(TankDriving, TheTurretTakesTheShortWayAtItsOwnSpeed) {
  TankController& tank = range.AddTank();
  Steps();
  tank.TurretAngle(270);
  Steps(15);
  EXPECT_THAT(tank.Motion().turretRotation, AllOf(Lt(-25), Gt(-46)));
  Steps(60);
  EXPECT_THAT(tank.Turret().Forward(), IsNear(-kRight, 0.01f));
}

TEST_F(TankDriving, WallsStopItAndTellItOnce) {
  for (const int layer : {Layers::Wall, Layers::ShortWall}) {
    // Lanes 30 apart for each layer number keep the two rounds out of each other's way.
    const auto x = static_cast<float>(layer) * 30;
    range.AddWall({x, 1, 11}, {10, 2, 2}, layer);
    TankController& tank = range.AddTank({x, 0, 0});
    int collisions = 0;
    tank.EventCollided.Bind(&range, [&] { ++collisions; });
    tank.MoveDirection({0, 1});
    Steps(120);
    EXPECT_THAT(tank.Position(), IsNear(Vector3(x, 0, 7), 0.03f));
    EXPECT_EQ(collisions, 1);
    EXPECT_EQ(tank.Fire().hitPosition.z > 9, layer == Layers::Wall);
  }
}

TEST_F(TankDriving, AnotherTankTakesHalfOfThePush) {
  TankController& tank = range.AddTank();
  range.AddTank({0, 0, 6});
  // The step of 0.4 would overlap the other tank by that much; this tank gives way by half.
  EXPECT_THAT(tank.Depenetration({}, {0, 0, 0.4f}), IsNear(Vector3(0, 0, -0.2f), 0.01f));
  EXPECT_EQ(tank.DistanceTo(range.AddTank({10.5f, 0, 0})), 6);
}

TEST_F(TankDriving, TanksInOnePlaceMoveApart) {
  const TankController &one = range.AddTank(), &other = range.AddTank({0, 0, 0.5f}, 30);
  Steps(30);
  EXPECT_GT(glm::distance(one.Position(), other.Position()), 3);
}

// The direction is set once and the tank still gathers speed backwards. Turning the stored stick
// round at each step would make it alternate instead.
TEST_F(TankDriving, AHallucinogenTurnsTheStickRoundOnEveryStep) {
  TankController& tank = range.AddTank();
  tank.MoveDirection({0, 1});
  tank.Hallucinogenic.Put(1, 1);
  Steps(30);
  EXPECT_LT(tank.Velocity(), -9);
  tank.SetEnergy(0);
  Steps();
  EXPECT_EQ(tank.Hallucinogenic.Count(), 0);
}

}  // namespace
