/*
 * Checks the camera's arithmetic and the lists of things to draw that Stage makes for it, without
 * taking pictures. Put hangs a box under a parent at a local position, and View asks Stage for a
 * new CameraView, so each call reflects the current camera, layers and materials. Points are
 * compared with IsAt, which allows a distance of 0.01.
 */
#include "engine/graphics/shapes.h"
#include "engine/graphics/stage.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

MATCHER_P3(IsAt, x, y, z, "") { return glm::distance(arg, Vector3(x, y, z)) < 0.01f; }

class CameraTest : public WorldTest {
 public:
  MeshRenderer& Put(SceneObject& parent, Vector3 position) {
    auto& renderer = parent.AddChild("Box").AddComponent<MeshRenderer>();
    renderer.SetMesh(BuildMesh({{}}));
    renderer.Object().SetLocalPosition(position);
    return renderer;
  }
  CameraView View() { return Service<Stage>().ViewOf(camera); }

  Camera& camera = Add<Camera>();
  SceneObject& map = world.Create("Map");
};

TEST_F(CameraTest, ConvertsBetweenWorldViewportAndScreen) {
  // The camera looks along +x. At 90 degrees a point 10 ahead and 10 up lies on the upper edge. A
  // point 5 to the side at depth 10 is half of the 360 pixels from the centre, thus 180 right of
  // 960.
  camera.fieldOfView = 90;
  camera.viewport = {0.5f, 0, 0.5f, 1};
  camera.Object().SetPosition({1, 2, 3});
  camera.Object().SetEulerAngles({0, 90, 0});

  EXPECT_THAT(camera.WorldToViewportPoint({11, 12, 3}), IsAt(0.5, 1, 10));
  EXPECT_THAT(camera.WorldToScreenPoint({11, 2, -2}), IsAt(960 + 180, 360, 10));
  EXPECT_THAT(camera.ScreenToWorldPoint({960 + 180, 360, 10}), IsAt(11, 2, -2));
  EXPECT_THAT(camera.ScreenPointToRay({960, 720}).direction, IsAt(0.707, 0.707, 0));
  EXPECT_LT(camera.WorldToViewportPoint({0, 2, 3}).z, 0);

  camera.orthographic = true;
  // Without perspective the distance of 50 does not matter: 5 above the camera is the upper edge,
  // and the rays run parallel.
  EXPECT_THAT(camera.WorldToViewportPoint({51, 7, 3}), IsAt(0.5, 1, 50));
  EXPECT_THAT(camera.ViewportPointToRay({0, 1}).direction, IsAt(1, 0, 0));
}

TEST_F(CameraTest, ASetViewHoldsUntilItIsReset) {
  camera.SetViewMatrix(Placement({0, 0, -5}, {}, Vector3(1)) * camera.OrdinaryViewMatrix());
  camera.Object().SetPosition({0, 0, 1});
  // The set view adds 5 to the depth and ignores the later move, giving 15. After the reset the
  // move counts, giving 10 - 1 = 9.
  EXPECT_THAT(camera.WorldToViewportPoint({0, 0, 10}), IsAt(0.5, 0.5, 15));
  camera.ResetViewMatrix();
  EXPECT_THAT(camera.WorldToViewportPoint({0, 0, 10}), IsAt(0.5, 0.5, 9));
}

TEST_F(CameraTest, TheMainOneIsTaggedAndRunning) {
  EXPECT_EQ(Camera::Main(), nullptr);
  camera.Object().tag = "MainCamera";
  EXPECT_EQ(Camera::Main(), &camera);
  camera.SetEnabled(false);
  EXPECT_EQ(Camera::Main(), nullptr);
}

TEST_F(CameraTest, LeavesOutWhatItCannotSeeButNotItsShadow) {
  Add<Lighting>().sunAngles = {45, 0};
  camera.Object().SetPosition({0, 1, 0});
  Put(map, {0, 0, 10});
  Put(map, {0, 0, -10});
  Put(map, {50, 0, 10});
  Put(map, {0, 0, 10}).Object().layer = 8;
  // The sun shines forward and down at 45 degrees, so this unseen box throws its shadow to z = 10,
  // in front of the camera. It joins the visible box among the casters.
  Put(map, {0, 20, -10});
  camera.cullingMask = ~(1 << 8);
  EXPECT_EQ(View().opaque.size(), 1);
  EXPECT_EQ(View().shadowCasters.size(), 2);
}

TEST_F(CameraTest, TransparentThingsComeByQueueAndThenFromAfar) {
  for (auto [z, queue] : {std::pair{5, -1}, {20, 3001}, {10, -1}}) {
    Material& material = Put(map, {0, 0, z}).OwnMaterial();
    material.SetShader("Transparent");
    material.SetRenderQueue(queue);
  }
  const auto item = [](float distance) { return testing::Field(&DrawItem::distance, distance); };
  // The two with -1 share a queue and go from far to near. Queue 3001 comes later although its box
  // is the farthest.
  EXPECT_THAT(View().transparent, testing::ElementsAre(item(10), item(5), item(20)));
}

TEST_F(CameraTest, CombinedMeshesKeepTheirPlacesInFewerItems) {
  map.SetPosition({1, 0, 20});
  for (int x = 0; x < 5; ++x) Put(map, {x, 0, 0});
  // A disabled box must not be combined; it would raise the upper bound to 5.5.
  Put(map, {0, 5, 0}).SetEnabled(false);
  CombineStatic(map);

  const CameraView view = View();
  ASSERT_EQ(view.opaque.size(), 1);
  const Bounds bounds = view.opaque[0].mesh->LocalBounds().Transformed(view.opaque[0].placement);
  // Box centres run from x = 1 to 5 once the map's position is added, and each box reaches 0.5
  // further.
  EXPECT_THAT(bounds.min, IsAt(0.5, -0.5, 19.5));
  EXPECT_THAT(bounds.max, IsAt(5.5, 0.5, 20.5));
}

}  // namespace
}  // namespace engine
