/*
 * Places boxes in a world and checks rays, overlaps, separation, contacts and paths against
 * distances worked out by hand. The queries see objects where they are at the moment of the call,
 * with no frame between. Contacts are found as frames run, so that test steps after each move.
 */
#include "engine/physics/physics.h"

#include "engine/navigation/nav_mesh.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Collisions : WorldTest {
  BoxCollider& Box(Vector3 position, Vector3 size, bool isStatic = false) {
    auto& box = Add<BoxCollider>();
    box.Object().SetPosition(position);
    box.size = size;
    box.isStatic = isStatic;
    return box;
  }
  Physics& physics = Service<Physics>();
};

TEST_F(Collisions, RayLeavesItsOwnColliderAndSeesObjectsWhereTheyAreNow) {
  // The ray starts inside this box and must not report it.
  Box({0, 0, 0}, Vector3(2));
  BoxCollider &near = Box({0, 0, 10}, Vector3(2)), &far = Box({0, 0, 20}, Vector3(2), true);
  const RaycastHit hit = physics.Raycast({}, kForward, 1000).value();
  EXPECT_EQ(hit.collider, &near);
  // The box is centred at 10 and 2 thick, so its near face is at 9.
  EXPECT_NEAR(hit.distance, 9, 0.02);
  EXPECT_LT(glm::distance(hit.normal, -kForward), 0.01);

  std::vector<RaycastHit> hits;
  physics.RaycastAll({}, kForward, 100, Physics::kAllLayers, hits);
  EXPECT_EQ(hits.size(), 2u);
  near.Object().layer = 8;
  // The mask leaves out layer 8 alone, so the ray goes through the near box to the far one.
  EXPECT_EQ(physics.Raycast({}, kForward, 100, ~(1 << 8))->collider, &far);
  near.Object().SetPosition({5, 0, 10});
  EXPECT_EQ(physics.Raycast({}, kForward, 100)->collider, &far);
  far.Object().DestroyNow();
  EXPECT_FALSE(physics.Raycast({}, kForward, 100));
}

TEST_F(Collisions, OverlapAndSeparationAreExactForTurnedBoxes) {
  BoxCollider &tank = Box({50, 0, 0}, {2, 2, 6}), &wall = Box({0, 0, 0}, {20, 10, 2}, true);
  std::vector<Collider*> found;
  // The wall's nearest edge is at x 10, z 1, which is 1 away on both axes and so 1.41 in all. A
  // radius of 1.3 misses it and 1.5 reaches it, though a box widened by 1.3 would already hold the
  // centre.
  physics.OverlapSphere({11, 0, 2}, 1.3f, Physics::kAllLayers, found);
  EXPECT_TRUE(found.empty());
  physics.OverlapSphere({11, 0, 2}, 1.5f, Physics::kAllLayers, found);
  EXPECT_THAT(found, ElementsAre(&wall));

  // The pose given here counts, not the tank's own at x 50. Turned by 90 degrees, it reaches 1
  // along z, not 3. With the wall's 1 they touch up to 2, so at 1.75 they overlap by 0.25, and at
  // 2.01 not at all.
  const Separation out =
      physics.ComputePenetration(tank, {3, 0, 1.75f}, Euler({0, 90, 0}), wall).value();
  EXPECT_NEAR(out.distance, 0.25, 0.001);
  EXPECT_LT(glm::distance(out.direction, kForward), 0.001);
  EXPECT_FALSE(physics.ComputePenetration(tank, {3, 0, 2.01f}, Euler({0, 90, 0}), wall));
}

TEST_F(Collisions, AWallThatLeansPushesAlongItsSlope) {
  BoxCollider &tank = Box({50, 0, 0}, Vector3(2)), &wall = Box({0, 0, 0}, {20, 20, 2}, true);
  wall.Object().SetRotation(Euler({53, 0, 0}));
  // The wall's normal on the side of positive z.
  const Vector3 slope = wall.Object().Forward() * Sign(wall.Object().Forward().z);
  // Half the wall's thickness plus the reach of the tank's box along the slope: about 1 + 0.8 +
  // 0.6 = 2.4. Placed 1 short of that, the tank is 1 too deep.
  const float reach = 1 + std::abs(slope.y) + std::abs(slope.z);
  const Separation out =
      physics.ComputePenetration(tank, slope * (reach - 1), Quaternion(), wall).value();
  EXPECT_NEAR(out.distance, 1, 0.01);
  EXPECT_LT(glm::distance(out.direction, slope), 0.01);
}

struct Feeler : Component, IContactListener {
  void OnTriggerEnter(Collider&) override { felt += '('; }
  void OnTriggerExit(Collider&) override { felt += ')'; }
  void OnCollisionEnter(Collider&) override { felt += '!'; }
  std::string felt;
};

TEST_F(Collisions, ContactBeginsOnceOnBothSides) {
  BoxCollider &tank = Box({}, Vector3(2)), &area = Box({10, 0, 0}, Vector3(2), true);
  Box({20, 0, 0}, Vector3(2), true);
  tank.contactMask = Physics::kAllLayers;
  area.isTrigger = true;
  Feeler &driver = tank.Object().AddComponent<Feeler>(),
         &guard = area.Object().AddComponent<Feeler>();
  // Boxes 2 wide touch up to 2 between centres. The tank enters the area at 9, stays at 10 and
  // leaves it by 15. It touches the last box at 18. The gap of 0.1 at 17.9 does not end that
  // contact, but the gap of 1 at 17 does, so the last 18 counts again.
  for (float x : {0.f, 9.f, 10.f, 15.f, 18.f, 17.9f, 18.f, 17.f, 18.f}) {
    tank.Object().SetPosition({x, 0, 0});
    Frames(2);
  }
  EXPECT_EQ(driver.felt, "()!!");
  EXPECT_EQ(guard.felt, "()");
}

TEST_F(Collisions, PathKeepsClearOfWallsAndTellsWhenItFallsShort) {
  Add<NavSurface>();
  Box({0, -0.5f, 0}, {100, 1, 100}, true);
  Box({0, 1, 0}, {30, 2, 2}, true);
  // Spans the whole width of the floor, so nothing leads to z 40 and the path ends short of it.
  Box({0, 1, 30}, {100, 2, 2}, true);
  const NavMesh& mesh = *NavSurface::Current();

  NavPath path;
  ASSERT_TRUE(mesh.CalculatePath({0, 0, -10}, {0, 0, 10}, path));
  EXPECT_TRUE(path.complete);
  // The first wall ends at x 15 on both sides, and the path has to go round one of them.
  EXPECT_GT(std::abs(path.corners.at(1).x), 15);
  EXPECT_LT(glm::distance(path.corners.back(), {0, 0, 10}), 0.01);
  ASSERT_TRUE(mesh.CalculatePath({0, 0, -10}, {0, 0, 40}, path));
  EXPECT_FALSE(path.complete);
  EXPECT_FALSE(mesh.SamplePosition({0, 0, 0}, 2));
  // The wall's face is 9 away, so the mesh keeps about 2.5 clear of it. For the same reason there
  // is no mesh within 2 of the wall's middle, as checked above.
  EXPECT_NEAR(mesh.DistanceToEdge({0, 0, -10}, 50).value(), 6.5, 0.6);
}

}  // namespace
}  // namespace engine
