/*
 * Exercises an object pool that hands out copies of a template and takes them back for reuse.
 * Returning a copy is deferred: Destroy only queues it, and later frames, or calls to Process,
 * carry it out. The Spark component counts starts and resets so that reuse can be told from
 * creation.
 */
#include "core/pools/object_pool.h"

#include "core/pools/scene_object_pool.h"
#include "engine/world/component_class.h"
#include "support/engine/world_test.h"

namespace {

using Framework::ObjectPool;

struct Spark : Component, ObjectPool::IPoolable {
  void OnStart() override { ++starts; }
  void SetPool(ObjectPool&) override {}
  void PoolReset(const SceneObject&) override { ++resets; }
  int starts = 0, resets = 0;
};
REGISTER_COMPONENT(Spark);

struct Pooling : WorldTest {
  // The comma matters: the pool component has to be added before Pool() has anything to point to.
  ObjectPool& pool = (Add<Framework::SceneObjectPool>(), *Framework::SceneObjectPool::Pool());
  Spark& original = world.CreateTemplate("Spark").AddComponent<Spark>();
};

TEST_F(Pooling, HandsOutTheLatestReturnAndStartsItAgain) {
  Spark &first = pool.Instantiate(original), &second = pool.Instantiate(original);
  pool.Destroy(&first.Object(), 0);
  pool.Destroy(&second.Object(), 0.1f);
  // Even with a delay of 0 the copy stays active until the next processing.
  EXPECT_TRUE(first.ActiveSelf());
  RunFor(0.2);
  // The second copy came back later because of its delay of 0.1, so it is handed out first.
  EXPECT_EQ(&pool.Instantiate(original, kUp, Quaternion()), &second);
  EXPECT_EQ(&pool.Instantiate(original), &first);
  EXPECT_FALSE(pool.Contains(original));
  Frames(3);
  EXPECT_EQ(second.Object().Position(), kUp);
  // One start for the first use and one for the reuse.
  EXPECT_EQ(second.starts, 2);
  EXPECT_EQ(second.resets, 1);
}

TEST_F(Pooling, AStrangerOrADestroyedCopyHoldsNobodyUp) {
  Ref<Spark> copy = &pool.Instantiate(original);
  pool.Destroy(&world.Create("Stranger"), 0);
  pool.Destroy(&copy->Object(), 0);
  Frames(3);
  EXPECT_EQ(log.Count("Stranger wasn't created with the pool"), 1);
  EXPECT_TRUE(pool.Contains(original));

  // The copy lies in the pool while it is destroyed, so the next Instantiate must pass over it and
  // make a new one.
  copy->Object().DestroyNow();
  copy = &pool.Instantiate(original);
  pool.Dispose();
  EXPECT_THROW(pool.Instantiate(original), ObjectDisposedError);
  pool.DestroyImmediate(&copy->Object());
  EXPECT_FALSE(copy);
}

TEST_F(Pooling, SwitchesTwoCollidersAFrame) {
  for (int i = 0; i < 3; ++i) original.Object().AddChild("Part").AddComponent<BoxCollider>();
  ObjectPool slow(nullptr, true);
  slow.PreparePool(original.Object(), 1);
  SceneObject& copy = slow.Instantiate(original.Object());
  auto enabledAfterProcess = [&] {
    slow.Process();
    return std::ranges::count_if(copy.GetComponentsInChildren<Collider>(), &Collider::Enabled);
  };
  // With three colliders and two switched per call, the count goes 2, 3 on the way out and 1, 0 on
  // the way back. The object itself is switched off only when no collider is left enabled.
  EXPECT_EQ(enabledAfterProcess(), 2);
  EXPECT_EQ(enabledAfterProcess(), 3);
  slow.Destroy(&copy, 0);
  EXPECT_EQ(enabledAfterProcess(), 1);
  EXPECT_TRUE(copy.ActiveSelf());
  EXPECT_EQ(enabledAfterProcess(), 0);
  EXPECT_FALSE(copy.ActiveSelf());

  // One that is given back by hand meanwhile stays with its next user.
  slow.Instantiate(original.Object());
  slow.Destroy(&copy, 0);
  slow.Process();
  slow.DestroyImmediate(&copy);
  slow.Instantiate(original.Object());
  // Two calls would complete a return of three colliders, so a return still pending would show by
  // now.
  for (int i = 0; i < 3; ++i) slow.Process();
  EXPECT_TRUE(copy.ActiveSelf());
}

}  // namespace
