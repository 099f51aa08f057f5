#include "core/fwd.h"
#include "engine/graphics/camera.h"
#include "support/engine/world_test.h"

namespace {

using MovingSceneryTest = WorldTest;

TEST_F(MovingSceneryTest, ASignShrinksBeforeTheCamera) {
  SceneObject& eye = Load(R"({"tag": "MainCamera", "components": [{"type": "Camera"}]})");
  const SceneObject& sign = Load(R"({"scale": [2, 2, 2], "components": [
      {"type": "ShrinksNearCamera", "_goneAt": 10, "_wholeAt": 14}]})");
  for (const auto& [distance, scale] : {std::pair(15.f, 2.f), {12.f, 1.f}, {9.f, 0.f}}) {
    eye.SetPosition({0, 30, -distance});
    Frames();
    EXPECT_FLOAT_EQ(sign.LocalScale().x, scale) << distance;
  }
}

TEST_F(MovingSceneryTest, AStoneFallsAsFarAtAnyFrameRate) {
  for (const int rate : {30, 60, 120}) {
    const SceneObject& stone =
        Load(R"({"components": [{"type": "ObjectMoveAnimator", "_speed": 0.16}]})");
    for (int frame = 0; frame < 2 * rate; ++frame) world.Step(1.0 / rate);
    EXPECT_NEAR(stone.Position().y, -19.2f, 0.8f) << rate;
  }
}

}  // namespace
