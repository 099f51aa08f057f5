// The view of a tank that stands close beside an obstacle, and looks once round.
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/intersect.hpp>

#include "battle/cameras/game_camera.h"
#include "support/battle/looks_test.h"

namespace {

// The map's scenery as the player sees it, which its colliders only resemble.
class Scenery {
 public:
  // Collects each rendered triangle once, in world space and with a box around it, so that every
  // later question about the picture needs no further look at the renderers. `placement` carries
  // mesh corners into the world, and the fourth component of 1 is what lets its translation take
  // part. A renderer without a mesh adds nothing, because the loop's condition fails before its
  // first pass.
  explicit Scenery(const SceneObject& root, const Camera& camera) {
    for (Renderer* renderer : root.GetComponentsInChildren<Renderer>()) {
      const auto [mesh, placement] = renderer->GeometryFor(camera);
      for (size_t index = 0; mesh && index < mesh->Indices().size(); index += 3) {
        Triangle triangle;
        for (size_t each = 0; each < 3; ++each) {
          const Vector3 corner = mesh->Vertices()[mesh->Indices()[index + each]].position;
          triangle.corners[each] = placement * Vector4(corner, 1);
          triangle.bounds.Encapsulate(triangle.corners[each]);
        }
        _triangles.push_back(triangle);
      }
    }
  }

  // The share of the picture that shows what is nearer than `reach`.
  float ShareNearer(const Camera& lens, float reach) const {
    // The picture is sampled with 50 rays, so one covered cell counts for 0.02 and a limit of 0.2
    // allows ten of them.
    constexpr int kColumns = 10, kRows = 5;
    const Vector3 eye = lens.Object().Position();
    std::vector<const Triangle*> near;
    for (const Triangle& triangle : _triangles) {
      const auto& [min, max] = triangle.bounds;
      // Clamping the eye to the box gives the point of the box that is nearest to it. If even that
      // point is out of reach, no hit on the triangle can be within it, and the rays need not try
      // it. An eye inside the box has distance 0, so the triangle stays.
      if (glm::distance(glm::clamp(eye, min, max), eye) < reach) near.push_back(&triangle);
    }
    int covered = 0;
    for (int cell = 0; cell < kColumns * kRows; ++cell) {
      // Rays go through the middles of the cells: cell 0 looks through (0.05, 0.1) and cell 49
      // through (0.95, 0.9). The division that finds the row has to stay a whole-number one.
      const Vector2 point((cell % kColumns + 0.5f) / kColumns, (cell / kColumns + 0.5f) / kRows);
      const Vector3 way = lens.ViewportPointToRay(point).direction;
      covered += std::ranges::any_of(near, [&](const Triangle* triangle) {
        const auto& [a, b, c] = triangle->corners;
        Vector2 where;
        float distance = 0;
        // A triangle behind the eye can be reported with a negative distance, and must not count
        // as covering the view.
        return glm::intersectRayTriangle(eye, way, a, b, c, where, distance) && distance > 0 &&
               distance < reach;
      });
    }
    return static_cast<float>(covered) / (kColumns * kRows);
  }

 private:
  struct Triangle {
    std::array<Vector3, 3> corners;
    Bounds bounds;
  };

  std::vector<Triangle> _triangles;
};

struct ObstacleViewTest : LooksTest, testing::WithParamInterface<const char*> {
  // One collider for each kind of obstacle.
  std::map<std::string, const BoxCollider*> Obstacles() const {
    // The kind is the name up to its first digit, so "Rock2" and "Rock11" would both be "Rock".
    // `emplace` keeps the box that was found first and ignores later ones of that kind; a name
    // without digits is used whole.
    std::map<std::string, const BoxCollider*> kinds;
    for (const BoxCollider* box : world.FindAll<BoxCollider>()) {
      const SceneObject& object = box->Object();
      if (object.Parent() && object.Parent()->name == "Cover")
        kinds.emplace(object.name.substr(0, object.name.find_first_of("0123456789")), box);
    }
    return kinds;
  }

  // With the hull along the wall, at its corner, and with its tail to the wall.
  static std::vector<TankPose> PlacesBeside(const BoxCollider& box) {
    constexpr float kGap = 0.15f;
    // Distance between the two centres at which the bodies just miss each other: a box 4 wide and
    // a hull 3 wide would give 2 + 1.5 + 0.15 = 3.65.
    const Vector3 reach = (box.size + TankController::kHullSize) / 2.f + kGap;
    // Places are given in the box's own space and the yaw is added to the box's, so the poses hold
    // for an obstacle that stands at any angle.
    const auto pose = [&](Vector3 place, float yaw) -> TankPose {
      return {box.Object().TransformPoint(place), box.Object().EulerAngles().y + yaw};
    };
    return {pose({reach.x, 0, 0}, 0), pose({reach.x, 0, box.size.z / 2}, 0),
            pose({0, 0, reach.z}, 0)};
  }
};

TEST_P(ObstacleViewTest, KeepsTheTurretAndGlidesAsTheTankLooksRound) {
  constexpr int kStep = 3;  // Degrees in a step of the physics: a quarter turn in a second.
  Begin(fmt::format("FreeForAll{}", GetParam()));
  camera.SetEnabled(false);
  const Camera& lens = *Camera::Main();
  const Scenery scenery(world.FindFirst<StaticBatch>()->Object(), lens);
  TankController& tank = Own();
  const auto obstacles = Obstacles();
  EXPECT_GE(obstacles.size(), 7u);
  for (const auto& [kind, box] : obstacles) {
    for (const auto& [place, yaw] : PlacesBeside(*box)) {
      tank.Respawn(place, Yaw(yaw));
      tank.InitState();
      Steps(4);
      tank.CameraFollowLocalPlayer();
      float before = 0;
      for (int angle = 0; angle < 360; angle += kStep) {
        tank.TurretAngle(static_cast<float>(angle));
        Steps();
        SCOPED_TRACE(fmt::format("{} {}: {} degrees", kind, yaw, angle));
        const Vector3 eye = lens.Object().Position(),
                      turret = tank.TankVisual().Turret()->Position() + kUp * 0.8f;
        // The depth in `z` is checked as well as the rectangle, because a point behind the lens
        // can also project into the picture.
        const Vector3 seen = lens.WorldToViewportPoint(turret);
        const float distance = glm::distance(eye, turret);
        EXPECT_GT(seen.z, 0);
        EXPECT_TRUE(Rect(0.1f, 0.1f, 0.8f, 0.8f).Contains(seen)) << seen.x << " " << seen.y;
        // The ray ends at the eye, so a wall behind the camera does not count as blocking the
        // turret.
        EXPECT_FALSE(Service<Physics>().Raycast(turret, Normalized(eye - turret), distance,
                                                Layers::Mask(Layers::Wall)));
        EXPECT_LE(scenery.ShareNearer(lens, 2.5f), 0.2f);
        // The first angle has no earlier distance to compare with. After it, a jump of the camera
        // towards or away from the turret shows as a large change within one step.
        if (angle > 0) EXPECT_LT(std::abs(distance - before), 1.3f);
        before = distance;
      }
      photographer.Save(fmt::format("beside_{}_{}", GetParam(), kind));
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Maps, ObstacleViewTest,
                         testing::Values("Millbrook", "Saltpan", "Frostdock"));

}  // namespace
