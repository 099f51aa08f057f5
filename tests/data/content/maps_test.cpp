/*
 * Loads the scene of one shipped map per test run and checks that its ground, markers and cover
 * suit play, then saves pictures of it. The base fixture opens scenes, finds root objects by name
 * and takes the pictures; the parameterised fixture opens the map's scene in its constructor, so a
 * test body starts with it loaded. The tests then compare marker positions with the current
 * navigation mesh.
 */
#include "data/modes/map_scene_data.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/loading/scenes.h"
#include "engine/navigation/nav_mesh.h"
#include "engine/physics/collider.h"
#include "support/data/shipped_content_test.h"
#include "support/engine/photographer.h"

namespace {

class ShippedScenesTest : public ShippedContentTest {
 public:
  void Open(const std::string& scene) {
    Service<Scenes>().Load(scene);
    Frames(2);
  }

  std::vector<SceneObject*> Markers(std::string_view group) { return Top(group).Children(); }

  // Returns the first root with exactly this name. It throws when there is none, so a missing
  // marker group fails the test instead of passing as an empty list.
  SceneObject& Top(std::string_view name) {
    for (SceneObject* top : world.Roots()) {
      if (top->name == name) return *top;
    }
    throw KeyNotFoundError(fmt::format("The scene has no \"{}\"", name));
  }

  void Picture(std::string_view name, Vector3 from, Vector3 at, float fieldOfView = 50) {
    Camera& camera = Add<Camera>();
    camera.fieldOfView = fieldOfView;
    // The near plane scales with the distance to the subject: the shot from above is about 134
    // units away, so it clips at about 6.7.
    camera.nearClip = glm::distance(from, at) / 20;
    camera.Object().SetPosition(from);
    camera.Object().LookAt(at);
    photographer.Save(name);
    // Each call adds a camera of its own, so this one is switched off before another picture is
    // taken.
    camera.SetEnabled(false);
  }

  Photographer photographer{world};
};

class ShippedMapTest : public ShippedScenesTest, public testing::WithParamInterface<const char*> {
 public:
  ShippedMapTest() { Open(*Get<MapSceneData>(GetParam())->MapScene().Guid()); }
};

TEST_P(ShippedMapTest, AllOfItsGroundCanBeReachedFromTheCentre) {
  const NavMesh* mesh = NavSurface::Current();
  ASSERT_TRUE(mesh);
  NavPath path;
  // The grid runs from -74 to 74 in steps of 4, 38 values a side. Points with no mesh within 0.5
  // are passed over, and a path that stops short of its goal counts as a failure.
  for (float x = -74; x < 75; x += 4) {
    for (float z = -74; z < 75; z += 4) {
      const std::optional<Vector3> ground = mesh->SamplePosition({x, 0, z}, 0.5f);
      if (!ground) continue;
      EXPECT_TRUE(mesh->CalculatePath({}, *ground, path) && path.complete) << x << ", " << z;
    }
  }
}

TEST_P(ShippedMapTest, ItsPointsLieOnTheMesh) {
  for (const char* group : {"SpawnPoints", "ItemPoints", "OfflineItemPoints", "Flags"}) {
    EXPECT_GE(Markers(group).size(), 2u) << group;
    for (const SceneObject* marker : Markers(group))
      EXPECT_TRUE(NavSurface::Current()->SamplePosition(marker->Position(), 0.5f))
          << marker->Path();
  }
}

TEST_P(ShippedMapTest, TanksStartApartAndFaceOpenGround) {
  std::map<std::string, int> teams;
  for (const SceneObject* spawn : Markers("SpawnPoints")) {
    SCOPED_TRACE(spawn->Path());
    ++teams[spawn->tag];
    EXPECT_TRUE(NavSurface::Current()->SamplePosition(spawn->TransformPoint({0, 0, 12}), 1.5f));
    for (const SceneObject* other : Markers("SpawnPoints"))
      EXPECT_TRUE(other == spawn || glm::distance(spawn->Position(), other->Position()) >= 15);
  }
  // Comparing the whole map also catches a stray tag, which would add a key.
  EXPECT_EQ(teams, (std::map<std::string, int>{{"A", 4}, {"B", 4}, {"None", 16}}));
}

// Bots stand still while they see an enemy.
TEST_P(ShippedMapTest, HasCoverEnoughToKeepBotsMoving) {
  const auto stopsShells = [](const SceneObject* block) { return block->layer == 20; };
  EXPECT_GE(std::ranges::count_if(Top("Scenery").Find("Cover")->Children(), stopsShells), 40);

  Picture(fmt::format("{}_above", GetParam()), {60, 75, -105}, {0, 0, -12});
  for (const int index : {10, 14}) {
    const SceneObject& spawn = *Markers("SpawnPoints")[index];
    Picture(fmt::format("{}_{}", GetParam(), index), spawn.TransformPoint({0, 6, -12}),
            spawn.TransformPoint({0, 2.5f, 4}));
  }
  // This check comes last so that it also covers warnings logged while the pictures are taken.
  EXPECT_THAT(log.Lines(Log::Level::Warning), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, ShippedMapTest, testing::Values("Millbrook", "Saltpan", "Frostdock"));

}  // namespace
