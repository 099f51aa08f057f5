/*
 * Checks two kinds of managers reached through Instance(): one creates itself on demand, the other
 * is loaded from a template resource named after its class. Reset() removes the current one, so
 * that the next call starts afresh.
 */
#include "core/app/singleton.h"

#include "engine/storage/resources.h"
#include "engine/world/component_class.h"
#include "support/engine/world_test.h"

namespace {

struct Made : Framework::AutoCreateManager<Made> {};
struct Loaded : Framework::AutoLoadManager<Loaded> {
  int answer = 0;
  FIELDS(answer)
};
REGISTER_COMPONENT(Loaded);

using Singletons = WorldTest;

TEST_F(Singletons, ManagerOutlastsScenesAndRefusesASecond) {
  const Ref<Made> first = Made::Instance();
  EXPECT_EQ(first->Object().Scene(), SceneObject::kNoScene);
  Made& second = Add<Made>();
  EXPECT_EQ(log.Count("Duplicated manager"), 1);
  EXPECT_NE(second.Object().Scene(), SceneObject::kNoScene);
  second.Object().DestroyNow();
  EXPECT_EQ(Made::Instance(), first.Get());

  Made::Reset();
  EXPECT_FALSE(first);
  EXPECT_EQ(Made::Instance()->Object().name, "Made");
  world.Quit();
  Made::Reset();
  // Once the world is quitting, no new manager is made.
  EXPECT_EQ(Made::Instance(), nullptr);
}

TEST_F(Singletons, ComeFromTheirTemplateIfThereIsOne) {
  // The failed lookup must not be remembered, since the template added next has to be found.
  EXPECT_EQ(Loaded::Instance(), nullptr);
  Service<Resources>().AddFile("Loaded.json",
                               R"({"components": [{"type": "Loaded", "answer": 42}]})");
  EXPECT_EQ(Loaded::Instance()->answer, 42);
}

}  // namespace
