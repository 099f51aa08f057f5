/*
 * Runs movement, following and quality behaviours in a simulated world, and checks spline sampling
 * directly. Objects are described in JSON, the world is advanced by frames or seconds, and the
 * results are read from positions, active flags and the error log. Simulated time decides where a
 * moving object stands, so expected positions follow from speed and run length.
 */
#include "core/behaviours/render_switches.h"
#include "core/paths/follow_path.h"
#include "core/paths/spline_utils.h"
#include "support/engine/world_test.h"

namespace {

using Behaviours = WorldTest;

TEST(Spline, UniformSamplesKeepTheirDistanceAcrossControlPoints) {
  const Vector3 controls[] = {{0, 0, 0}, {4, 0, 0}, {8, 0, 3}};
  const std::vector<Vector3> points = SplineUtils::GenerateSplinePoints(controls, 0.25f, true);
  // The loop stops short of the last gap, which may be shorter than 0.25 because the curve has to
  // end exactly on the last control point.
  for (size_t i = 1; i + 1 < points.size(); ++i)
    EXPECT_NEAR(glm::distance(points[i - 1], points[i]), 0.25, 0.03);
  EXPECT_EQ(points.back(), controls[2]);
}

TEST_F(Behaviours, FollowerStopsLoopsOrTurnsAtTheEnd) {
  struct Case {
    const char* mode;
    int ends;
    float x;
  };
  // At speed 2 the 10 units take 5 seconds and the wait at x = 5 adds 1, so the end is reached
  // after 6. The 2 seconds left are worth 4 units: Once stays at 10, Loop is at 4 from the start,
  // PingPong is back at 6.
  for (auto [mode, expectedEnds, x] :
       {Case{"Once", 1, 10}, Case{"Loop", 1, 4}, Case{"PingPong", 1, 6}}) {
    SceneObject& object = Load(fmt::format(R"({{"components": [{{"type": "Agent.FollowPath",
        "_moveOnStart": true, "_moveSpeed": 2, "_playMode": "{}",
        "_waypoints": [{{}}, {{"Point": [5, 0, 0], "WaitTime": 1}}, {{"Point": [10, 0, 0]}}]}}]}})",
                                           mode));
    int ends = 0;
    object.GetComponent<Agent::FollowPath>()->_onEndPath.Bind(&object, [&] { ++ends; });
    RunFor(8);
    EXPECT_EQ(ends, expectedEnds) << mode;
    EXPECT_NEAR(object.Position().x, x, 0.7) << mode;
    object.DestroyNow();
  }
}

TEST_F(Behaviours, FollowOnlyTheMaskedAxesAndTheQualityLevel) {
  SceneObject& scene = Load(R"({"children": [
      {"name": "Source", "position": [1, 2, 3]},
      {"name": "Follower", "components": [
        {"type": "Framework.FollowTransform", "_source": "/Source", "_positionMask": {"Y": true}}]},
      {"name": "Grass", "components": [{"type": "ActivateByQuality", "_levelsToActivate": [3]}]}]})");
  Frames();
  EXPECT_EQ(scene.Find("Follower")->Position(), Vector3(0, 2, 0));
  EXPECT_FALSE(scene.Find("Grass")->ActiveSelf());
  Service<QualityLevel>().SetLevelNumber(3);
  // No frame runs after the level is set, so the switch has to happen within SetLevelNumber.
  EXPECT_TRUE(scene.Find("Grass")->ActiveSelf());
}

TEST_F(Behaviours, BearEmptyTemplates) {
  for (auto type : {"Agent.FollowPath", "CameraRollercoaster", "Framework.CameraScreenAnchor",
                    "ManyRotator", "EnhancedRotator", "SizeByDistance", "ShaderDataController",
                    "WorldMapConection", "Framework.TemplateSpawner"}) {
    Load(fmt::format(R"({{"components": [{{"type": "{}"}}]}})", type));
  }
  RunFor(1);
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
