/*
 * Checks the scene helpers with a small component, Beacon, registered so that it can be added from
 * code or read from JSON. The scene tests advance simulated time with Frames and RunFor, and hold
 * objects through Ref, which turns false once its object is destroyed. The number tests need no
 * world and probe the edges of their ranges.
 */
#include "core/utils/scene_objects.h"

#include "core/utils/numbers.h"
#include "core/utils/particle_fx.h"
#include "core/utils/waits.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "support/engine/world_test.h"

namespace Scenery {
struct Beacon : Component {
  Utils::ParticleFX flash;
  FIELDS(flash)
};
REGISTER_COMPONENT(Beacon);
}  // namespace Scenery

namespace {

using namespace Utils;
using Scenery::Beacon;
using SceneUtils = WorldTest;

TEST_F(SceneUtils, FindsARoleByThePlainNameOfItsClass) {
  Beacon& beacon = Add<Beacon>();
  EXPECT_EQ(FindTypeTag<Beacon>(), nullptr);
  // The tag is the class name without its namespace, though JSON names the same type
  // "Scenery.Beacon".
  beacon.Object().tag = "Beacon";
  EXPECT_EQ(FindTypeTag<Beacon>(), &beacon);
}

TEST_F(SceneUtils, FillsAndEmptiesAList) {
  SceneObject& list = world.Create("List");
  list.SetLocalPosition({5, 0, 0});
  const Beacon& original = world.Create("Item", false).AddComponent<Beacon>();
  original.Object().SetLocalScale(Vector3(3));

  const Ref<Beacon> item = &InstantiateListItem(original, list);
  EXPECT_TRUE(item->ActiveInHierarchy());
  EXPECT_EQ(item->Object().Position(), Vector3(5, 0, 0));
  // The item takes the list's position but not the original's scale of 3.
  EXPECT_EQ(item->Object().LocalScale(), Vector3(1));

  list.SetActive(false);
  RemoveAllChildren(list);
  EXPECT_EQ(list.ChildCount(), 0);
  // Removal detaches the item at once without making it active, but destruction waits for a frame,
  // so the reference can still be used here.
  EXPECT_FALSE(item->ActiveInHierarchy());
  Frames();
  EXPECT_FALSE(item);
}

TEST_F(SceneUtils, AnEffectRestsBetweenItsShowings) {
  SceneObject& object = world.Create("Beacon", false);
  ASSERT_TRUE(ReadObject(object, R"({
    "components": [{"type": "Scenery.Beacon", "flash": {"_particleFX": "Flash",
      "_particleOffset": [0, 1, 0], "_repeatMinTime": 1, "_timeToDestroy": 0.5}}],
    "children": [{"name": "Flash", "active": false, "components": [{"type": "ParticleSystem"}]}]})",
                         "beacon"));
  const auto show = [&] {
    return object.GetComponent<Beacon>()->flash.showEffect(Framework::SceneObjectManager::Default(),
                                                           kRight);
  };

  RunFor(1.1);
  const Ref<SceneObject> first = show();
  EXPECT_EQ(first->Position(), Vector3(1, 1, 0));
  RunFor(0.6);
  EXPECT_FALSE(first);
  // 0.6 seconds have ended the 0.5-second effect but not its 1-second rest; 0.5 more make 1.1.
  EXPECT_FALSE(show());
  RunFor(0.5);
  EXPECT_TRUE(show());
}

TEST_F(SceneUtils, WaitsFollowTheirOwnClocks) {
  Time::SetScale(0);
  bool enough = false;
  const RoutineHandle real = Add().Start(WaitForSecondsNoTimeScale(1));
  const RoutineHandle fixed = Add().Start(WaitForSecondsFixed(0.5f)),
                      broken = Add().Start(WaitForSecondsFixed(99, [&] { return enough; }));
  // With a scale of 0 the fixed clock stands still, while the unscaled wait runs out.
  RunFor(1.1);
  EXPECT_FALSE(real.IsRunning());
  EXPECT_TRUE(fixed.IsRunning());
  Time::SetScale(1);
  enough = true;
  RunFor(0.6);
  EXPECT_FALSE(fixed.IsRunning() || broken.IsRunning());
}

TEST(Numbers, HoldAtTheirEdges) {
  EXPECT_EQ(NaturalMod(-1, 5), 4);
  EXPECT_EQ(NaturalMod(7, 0), 0);
  // The plain C++ remainder overflows for this pair.
  EXPECT_EQ(NaturalMod(INT32_MIN, -1), 0);
  EXPECT_EQ(LinearTranfer(2, 2, 6, 10, 30), 10);
  EXPECT_EQ(LinearTranfer(6, 2, 6, 10, 30), 30);
  EXPECT_FALSE(NearlyEqual(0, 0, 1));
  EXPECT_EQ(NullableMin({}, 2), 2);
  // The tightest axis rules, here 1 / 4, and a limit of 0 is ignored, so 9 becomes 2.25.
  EXPECT_EQ(ResizeToFit({8, 4, 9}, {4, 1, 0}), Vector3(2, 1, 2.25f));
}

}  // namespace
