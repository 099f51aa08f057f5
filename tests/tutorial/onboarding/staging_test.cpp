// What the onboarding's scenes are staged with.
#include "battle/staging/enter_trigger_event.h"
#include "battle/staging/follow_path_tank_controller.h"
#include "battle/staging/scenario_planes.h"
#include "core/paths/fly_path.h"
#include "support/game/hud_test.h"
#include "tutorial/onboarding/alpha_animator.h"
#include "tutorial/onboarding/leaderboard_tutorial.h"
#include "tutorial/onboarding/onboarding_flow_arena.h"
#include "tutorial/onboarding/onboarding_flow_inverted.h"
#include "tutorial/windows/tutorial_window.h"

namespace {

using testing::ElementsAre;
using testing::FloatNear;

// Three nodes in a line, 8 apart and flown at speed 8, so a leg takes about a second when nothing
// holds the flight. Each node notes its z in `arrivals` on arrival, and each end of the path adds
// to `ends`.
struct FlightTest : WorldTest {
  FlightTest() {
    for (const float z : {0.f, 8.f, 16.f}) {
      auto& node = world.Create("Node").AddComponent<PathNode>();
      node.Object().SetPosition({0, 0, z});
      node.EventOnArrive.Bind(&node, [this, z] { arrivals.push_back(z); });
      flight.AddNodeLast(node);
      nodes.push_back(&node);
    }
    flight.SetSpeed(8);
    flight.EventFinishedPath.Bind(&flight, [this] { ++ends; });
  }

  FlyPath& flight = world.Create("Camera").AddComponent<FlyPath>();
  std::vector<PathNode*> nodes;
  std::vector<float> arrivals;
  int ends = 0;
};

TEST_F(FlightTest, EveryNodeIsReachedAndAHoldIsNotTheEnd) {
  nodes[0]->SetWaitTime(1);
  nodes[1]->SetWaitTime(3);
  // One second of hold at the start and one of flight lead to the node at 8 after about 2 seconds.
  // Its hold of 3 lasts until about 5, so the flight is still there.
  RunFor(5);
  EXPECT_THAT(arrivals, ElementsAre(8));
  EXPECT_EQ(ends, 0);
  EXPECT_NEAR(flight.Object().Position().z, 8, 0.1);
  RunFor(8);
  EXPECT_THAT(arrivals, ElementsAre(8, 16));
  EXPECT_EQ(ends, 1);
  flight.PlayReverse(true);
  RunFor(12);
  // The node at 0 is missing from the way out because a flight does not arrive where it starts.
  // Flown in reverse, it is the goal and counts.
  EXPECT_THAT(arrivals, ElementsAre(8, 16, 8, 0));
  EXPECT_NEAR(flight.Object().Position().z, 0, 0.1);
}

TEST_F(FlightTest, TheSpeedBlendsFromNodeToNode) {
  nodes[1]->SetSpeedMultiplier(3);
  flight.GeneratePath();
  // Two legs of eight samples and the final point make 17. From multiplier 1 to 3 each sample adds
  // 2 / 8 = 0.25, so sample 4 has 1 + 4 * 0.25 = 2.
  EXPECT_EQ(flight.Speeds().size(), 17);
  for (int i = 0; i < 8; ++i) EXPECT_FLOAT_EQ(flight.Speeds()[i], 1 + i * 0.25f);
  EXPECT_FLOAT_EQ(flight.Speeds()[8], 3);
  EXPECT_NEAR(flight.Points()[4].z, 4, 0.6);

  flight.AddAfterNode(*nodes[0]);
  EXPECT_EQ(flight.ControlPoints().size(), 4);
  // The new node lands halfway along the first leg, on sample 4 of its 8, which is near z = 4.
  EXPECT_EQ(flight.GetNode(1)->Object().Position(), flight.Points()[4]);
  nodes[1]->Object().SetPosition({0, 0, 0});  // Two in one place must not divide by zero.
  flight.GeneratePath();
  RunFor(10);
  EXPECT_EQ(ends, 1);
}

struct StagedBattleTest : HudTest {
  // Puts a flow into a running battle without its scene. The bots are stopped so that they do not
  // interfere, and two steps are run so that the flow is under way before a test touches it.
  template <class Flow>
  Flow& Stage() {
    Play();
    StopBots();
    auto& flow = world.Create("Flow").AddComponent<Flow>();
    Steps(2);
    return flow;
  }
  InputController& Controls() { return *Ref(world.FindFirst<InputController>()); }
};

TEST_F(StagedBattleTest, AScriptedTankDrivesItsRouteAndFires) {
  TankController& own = Play();
  StopBots();
  // The player's input is off, so that the scripted driver alone steers the tank.
  Controls().SetEnabled(false);
  auto& driver = own.Object().AddComponent<FollowPathTankController>();
  const Vector3 start = own.Position(), goal = start + own.Object().Forward() * 18.f;
  driver.Waypoints().push_back({.Point = goal, .WaitTime = 1});
  int ends = 0, shots = 0;
  driver._onEndPath.Bind(&driver, [&] { ++ends; });
  own.EventFired.Bind(&own, [&] { ++shots; });
  Steps();
  driver.StartMove();
  // The waypoint's WaitTime of 1 is spent before setting off, so after 0.9 seconds the tank has
  // hardly moved.
  StepFor(0.9f);
  EXPECT_LT(glm::distance(own.Position(), start), 0.5f);
  driver.TurretFollow(Enemy().Object());
  StepFor(12);
  EXPECT_EQ(ends, 1);
  EXPECT_LT(glm::distance(own.Position(), goal), 5);
  EXPECT_LT(Angle(own.Turret().Forward(), Enemy().Position() - own.Position()), 3);
  // As the data of a scene says it.
  ASSERT_TRUE(ComponentClass::CallOperation(driver, "Fire", "true"));
  StepFor(1);
  EXPECT_GT(shots, 0);
}

TEST_F(StagedBattleTest, AZoneTellsWhenTheTankDrivesThrough) {
  TankController& own = Play();
  StopBots();
  Controls().SetEnabled(false);
  // Created inactive, so that the collider has its size and the trigger is attached before the
  // zone wakes up.
  SceneObject& object = world.Create("Zone", false);
  object.SetPosition(own.Position() + own.Object().Forward() * 12.f);
  object.AddComponent<BoxCollider>().size = {8, 4, 4};
  auto& zone = object.AddComponent<EnterTriggerEvent>();
  object.SetActive(true);
  int entered = 0, left = 0;
  zone._onTriggerEnter.Bind(&zone, [&] { ++entered; });
  zone._onTriggerExit.Bind(&zone, [&] { ++left; });
  own.MoveDirection({0, 1});
  StepFor(6);
  EXPECT_EQ(entered, 1);
  EXPECT_EQ(left, 1);
}

TEST_F(StagedBattleTest, TheArenaCountsDownAndPaysOnce) {
  auto& flow = Stage<OnboardingFlowArena>();
  int timesUp = 0;
  flow._timeUpEvent.Bind(&flow, [&] { ++timesUp; });
  EXPECT_FALSE(ui.Visible(hud, "_scopeButton"));
  // The operation is called by its name, as the data of a scene does it. Until then the flow keeps
  // the button hidden.
  EXPECT_TRUE(ComponentClass::CallOperation(flow, "ScopeState", "true"));
  EXPECT_TRUE(ui.Visible(hud, "_scopeButton"));
  flow.StartGameTime();
  flow.IncrementScore();
  flow.IncrementScore();
  EXPECT_EQ(hud->AlliesScore(), 2);
  // One second more than the rules allow, so the time has run out and must have been told once.
  StepFor(static_cast<float>(session.GameRules()->TimeSeconds()) + 1);
  EXPECT_EQ(timesUp, 1);

  // A second countdown is running when the reward is asked for. The window has to come within four
  // seconds, without another time-up.
  flow.StartGameTime();
  flow.ShowRewardDelay();
  StepFor(4);
  EXPECT_EQ(timesUp, 1);
  EXPECT_TRUE(world.FindFirst<TutorialRewardWindow>());
}

TEST_F(StagedBattleTest, TheInvertedLessonHoldsTheTurretAndTurnsItBack) {
  auto& flow = Stage<OnboardingFlowInverted>();
  int reached = 0, forward = 0;
  flow._angleReachedEvent.Bind(&flow, [&] { ++reached; });
  flow._forwardRotationFinishedEvent.Bind(&flow, [&] { ++forward; });
  // The limit has to be passed: -45 does not count, -45.1 does. From then on the turret is held at
  // -55, and the later input of 20 changes nothing.
  Controls().ForceInput(-45, false);
  Steps(2);
  EXPECT_EQ(reached, 0);
  Controls().ForceInput(-45.1f, false);
  Steps(2);
  EXPECT_EQ(reached, 1);
  EXPECT_FLOAT_EQ(Controls().TurretRotation(), -55);
  Controls().ForceInput(20, false);
  Steps(2);
  EXPECT_FLOAT_EQ(Controls().TurretRotation(), -55);

  flow.PlayerTankLookForward();
  StepFor(0.5f);
  // Half a second brings half of the way back, -55 / 2 = -27.5. The whole turn takes about a
  // second and is over by the next check.
  EXPECT_NEAR(Controls().TurretRotation(), -27.5f, 3);
  StepFor(1);
  EXPECT_EQ(forward, 1);
  EXPECT_NEAR(Controls().TurretRotation(), 0, 0.01f);
  flow.ShowReward();
  EXPECT_TRUE(world.FindFirst<TutorialRewardWindow>());
}

TEST_F(StagedBattleTest, TheInventedLeagueIsAroundThePlayer) {
  User::LocalProfile::Current()->SetStats({.Score = 20});
  auto& panel = ui.Build<LeaderboardTutorial>();
  panel.Show();
  StepFor(0.5f);
  const auto row = [&](const std::string& name) {
    return ui.TextOf(panel, name + "/_position") + " " + ui.TextOf(panel, name + "/_score");
  };
  EXPECT_EQ(row("_abovePlayer"), "33 45");
  EXPECT_EQ(row("_player"), "34 20");
  // Places go on from the player's 34, so entry 1 of the list below has 34 + 2 = 36 and entry 4
  // has 39.
  EXPECT_EQ(row("_belowPlayerList[1]"), "36 5");
  EXPECT_EQ(row("_belowPlayerList[4]"), "39 0");
  // The button is held back at first: hidden after half a second, there after five.
  EXPECT_FALSE(ui.Visible(panel, "_continueButton"));
  StepFor(4.5f);
  EXPECT_TRUE(ui.Visible(panel, "_continueButton"));
  ui.Picture("league_lesson");

  // Nobody is above the leader.
  const std::string climbs = ui.TextOf(panel, "_words");
  panel.SetRanking({{.position = "1", .isPlayer = true}});
  panel.Show();
  EXPECT_NE(ui.TextOf(panel, "_words"), climbs);
}

}  // namespace
