/*
 * Loads scenes, built by code or read from JSON resources, and checks the order in which their
 * objects wake, start and go. Actors and the scene events write into one shared Story, which the
 * tests compare as a whole. A load takes effect in a later frame, so a test asks for it, runs
 * Frames and only then looks.
 */
#include "engine/loading/scenes.h"

#include "engine/loading/asset_request.h"
#include "engine/world/component_class.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

using Story = std::vector<std::string>;

struct Actor : Component {
  void OnCreated() override {
    // The count shows who exists at this moment: A already sees 2, so B was built before A woke.
    Service<Story>().push_back(
        fmt::format("{} sees {}", Object().name, World::Current().FindAll<Actor>().size()));
  }
  void OnStart() override { Service<Story>().push_back(Object().name + " starts"); }
};

struct ScenesTest : WorldTest {
  ScenesTest() {
    scenes.Register("Menus", [](SceneObject& holder) {
      holder.AddChild("A").AddComponent<Actor>();
      holder.AddChild("B").AddComponent<Actor>();
    });
    Service<Resources>().AddFile("scenes/Map.json", R"({"children": [{"name": "Rock"}]})");
    scenes.Loaded.Bind(&listener, [](const Scene& scene, LoadSceneMode) {
      Service<Story>().push_back("+" + scene.name);
    });
    scenes.Unloaded.Bind(&listener,
                         [](const Scene& scene) { Service<Story>().push_back("-" + scene.name); });
  }
  Story Roots() {
    Story names;
    for (SceneObject* root : world.Roots()) names.push_back(root->name);
    return names;
  }

  Scenes& scenes = Service<Scenes>();
  Tracked listener;
};

TEST_F(ScenesTest, ObjectsWakeTogetherAndStartAfterTheEvent) {
  world.Create("Old");
  // Keeps this object through the load that destroys "Old".
  world.Create("Lasting").KeepAcrossScenes();
  scenes.Load("Menus");
  Frames();
  EXPECT_THAT(Service<Story>(),
              ElementsAre("-", "A sees 2", "B sees 2", "+Menus", "A starts", "B starts"));
  EXPECT_THAT(Roots(), ElementsAre("Lasting", "A", "B"));
}

TEST_F(ScenesTest, HoldsBeforeActivation) {
  const auto load = scenes.LoadAsync("Map");
  // Set before a frame runs, or the scene could come in at once. While it is held, progress stops
  // at 0.9.
  load->allowSceneActivation = false;
  Frames(5);
  EXPECT_EQ(load->Progress(), 0.9f);
  EXPECT_FALSE(load->IsDone() || scenes.IsLoaded("Map"));
  load->allowSceneActivation = true;
  Frames();
  EXPECT_TRUE(load->IsDone());
  EXPECT_EQ(scenes.Active().name, "Map");
}

TEST_F(ScenesTest, AnAddedSceneComesAndGoesAlone) {
  scenes.Load(scenes.NameAt(0));
  scenes.Load("Map", LoadSceneMode::Additive);
  Frames();
  // Goes to the active scene, Menus, and not to the one added last, so it outlives the unloading
  // of Map.
  world.Create("Later");
  EXPECT_THAT(Roots(), ElementsAre("A", "B", "Rock", "Later"));
  // Takes effect at once, without a frame.
  scenes.Unload("Map");
  EXPECT_THAT(Roots(), ElementsAre("A", "B", "Later"));
  EXPECT_EQ(scenes.Active().name, "Menus");
}

TEST_F(ScenesTest, AFileRefinesWhatCodeBuilds) {
  // Has the name of the scene built by code, and its child is matched to B by name. B turns
  // inactive, so it neither wakes nor is counted: A sees 1.
  Service<Resources>().AddFile("scenes/Menus.json",
                               R"({"children": [{"name": "B", "active": false}]})");
  scenes.Load("Menus");
  Frames();
  EXPECT_THAT(Service<Story>(), ElementsAre("-", "A sees 1", "+Menus", "A starts"));
}

TEST_F(ScenesTest, ABadSceneUnloadsNothing) {
  world.Create("Old");
  Service<Resources>().AddFile("scenes/Torn.json", R"({"children": [)");
  // No such file, a text that breaks off, and a name that leaves the folder of scenes.
  for (const std::string name : {"Missing", "Torn", "../Map"}) {
    const auto load = scenes.LoadAsync(name);
    Frames(2);
    EXPECT_THAT(load->ErrorText(), testing::HasSubstr(name));
    EXPECT_THAT(Roots(), ElementsAre("Old"));
  }
}

TEST_F(ScenesTest, LoadsGoByPriorityWithinTheFramesBudget) {
  Service<Resources>().AddFile("note.txt", "hello");
  Service<Loader>().backgroundPriority = LoadPriority::Low;
  const auto first = LoadResourceAsync("nothing"), urgent = LoadResourceAsync("note");
  // Asked for second, but its priority brings it to the front. At Low a frame finishes one of the
  // two loads, so the other is done a frame later, with no asset since there is none.
  urgent->priority = 1;
  Frames();
  EXPECT_EQ(AssetCast<TextResource>(urgent->Asset())->text, "hello");
  EXPECT_FALSE(first->IsDone());
  Frames();
  EXPECT_TRUE(first->IsDone() && !first->Asset());
}

}  // namespace
}  // namespace engine
