/*
 * Runs scene changes, quitting and teardown on a small app built for the tests, advancing time by
 * hand. What happens is noted as words in one shared Story list, filled by the Actor in the Menus
 * scene and by Note callbacks, so its order shows the order of events. The fixture leaves the
 * screen open with no change running, and ScreenOpens waits for that same state again after a
 * change.
 */
#include "core/app/app_base.h"

#include "core/assets/asset_manager.h"
#include "support/engine/world_test.h"

namespace Framework {
namespace {

using AssetSystem::SceneAssetId;
using testing::ElementsAre;
using Story = std::vector<std::string>;

struct TestApp : AppBase<TestApp> {
  using AppBase::InitialFadeFromBlack;
  using AppBase::LoadSceneAsync;

  void OnCreated() override {
    AppBase::OnCreated();
    _screenOverlay = &Object().AddChild("Overlay").AddComponent<Framework::ScreenOverlay>();
    _loadingIndicator = &Object().AddChild("Loading", false);
  }
};

struct Actor : Component {
  void OnCreated() override { Service<Story>().push_back("created"); }
  void OnStart() override { Service<Story>().push_back("started"); }
};

struct AppBaseTest : WorldTest {
  AppBaseTest() {
    Add<AssetSystem::AssetManager>();
    scenes.Register("Menus",
                    [](SceneObject& holder) { holder.AddChild("Actor").AddComponent<Actor>(); });
    scenes.Register("Garage");
    app.InitialFadeFromBlack();
    EXPECT_TRUE(ScreenOpens());
  }
  bool ScreenOpens() {
    // An open screen alone is not enough: right after a change starts the overlay has not closed
    // yet.
    return RunUntil([&] { return overlay.IsScreenOpen() && !app.ChangingScene(); });
  }
  static auto Note(std::string text) {
    return [text] { Service<Story>().push_back(text); };
  }

  Scenes& scenes = Service<Scenes>();
  TestApp& app = Add<TestApp>();
  // Members are initialised in order of declaration, so this must stay below app, whose OnCreated
  // adds the overlay.
  ScreenOverlay& overlay = *ScreenOverlay::Current();
  const SceneAssetId menus{"Menus"}, garage{"Garage"};
};

TEST_F(AppBaseTest, TheSceneChangesBehindTheBlackScreen) {
  std::vector<float> progress;
  app.LoadSceneAsync(menus, {.loaded = Note("loaded"),
                             .progress = [&](float share) { progress.push_back(share); },
                             .fadeOutDelay = 2});
  RunFor(0.9);
  EXPECT_TRUE(app.ChangingScene() && !scenes.IsLoaded("Menus"));
  RunFor(1);
  // The callback comes between created and started, so it can prepare the new objects before their
  // OnStart runs.
  EXPECT_THAT(Service<Story>(), ElementsAre("created", "loaded", "started"));
  EXPECT_THAT(progress, ElementsAre(0.9f, 1));
  EXPECT_EQ(overlay.Color(), Color::Black());
  // fadeOutDelay still holds the screen black at 1.9 seconds, though the change itself is already
  // over.
  EXPECT_TRUE(app.ShowLoadingIndicator() && !app.ChangingScene());
  EXPECT_TRUE(ScreenOpens());
  EXPECT_FALSE(app.ShowLoadingIndicator());
  EXPECT_EQ(Service<Loader>().backgroundPriority, LoadPriority::Normal);
}

TEST_F(AppBaseTest, MayPassThroughTheEmptyScene) {
  app.LoadSceneAsync(menus, {.unloadCurrentFirst = true, .fadeOut = false});
  Frames();
  EXPECT_EQ(scenes.Active().name, "EmptyScene");
  EXPECT_TRUE(ScreenOpens() && scenes.IsLoaded("Menus"));
}

TEST_F(AppBaseTest, TheFadeInWaitsForFurtherLoading) {
  app.LoadSceneAsync(menus, {.loaded = [&] {
                       TestApp::LoadSceneAdditiveAsync(garage);
                       TestApp::LoadSceneAdditiveAsync(SceneAssetId("Missing"));
                       TestApp::SetExtraLoading(true);
                     }});
  RunFor(5);
  // The missing scene only logs its fault; what still holds the fade after 5 seconds is the extra
  // loading flag.
  EXPECT_TRUE(app.ChangingScene() && !overlay.IsScreenHit() && scenes.IsLoaded("Garage"));
  TestApp::SetExtraLoading(false);
  EXPECT_TRUE(ScreenOpens());
  EXPECT_EQ(log.Count("Scene load faulted: "), 1);
}

TEST_F(AppBaseTest, AChangeThatFailsOrIsStoppedLeavesTheGamePlayable) {
  Service<Resources>().AddFile("scenes/Torn.json", "{");
  const std::function<void()> mishaps[] = {
      [&] { app.LoadSceneAsync(SceneAssetId("Missing"), {.loaded = Note("loaded")}); },
      [&] { app.LoadSceneAsync(SceneAssetId("Torn"), {.loaded = Note("loaded")}); },
      [&] { app.LoadSceneAsync(menus, {.progress = [](float) { throw Error("Broken bar"); }}); },
      [&] {
        const RoutineHandle change = app.LoadSceneAsync(menus);
        RunFor(0.5);
        change.Stop();
      }};
  for (const auto& mishap : mishaps) {
    mishap();
    EXPECT_TRUE(ScreenOpens());
    // An Actor would note its creation, so the empty Story also shows that the throwing progress
    // callback and the stop at 0.5 seconds come before Menus is built.
    EXPECT_THAT(Service<Story>(), testing::IsEmpty());
    EXPECT_EQ(Service<Loader>().backgroundPriority, LoadPriority::Normal);
  }
}

TEST_F(AppBaseTest, ChangesSideBySideEachGetTheirCallback) {
  app.LoadSceneAsync(garage, {.loaded = Note("first")});
  app.LoadSceneAsync(garage, {.loaded = Note("second")});
  EXPECT_TRUE(ScreenOpens());
  EXPECT_THAT(Service<Story>(), testing::UnorderedElementsAre("first", "second"));
  EXPECT_EQ(Service<Loader>().backgroundPriority, LoadPriority::Normal);
}

// With the time scale at 0 the fade can only run on real time; the app leaves between frame 50 and
// frame 70.
TEST_F(AppBaseTest, QuitsAfterAFadeInRealTime) {
  Service<Device>().MovedToBackground.Bind(&app, Note("gone"));
  Time::SetScale(0);
  TestApp::Quit(true);
  Frames(50);
  EXPECT_THAT(Service<Story>(), testing::IsEmpty());
  Frames(20);
  EXPECT_THAT(Service<Story>(), ElementsAre("gone"));
}

// Has no expectations: it passes if the fixture can be torn down while a change is under way.
TEST_F(AppBaseTest, TheWorldMayEndInTheMiddleOfAChange) {
  app.LoadSceneAsync(menus);
  Frames(10);
}

}  // namespace
}  // namespace Framework
