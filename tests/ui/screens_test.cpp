#include "core/app/screen_overlay.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/world/component_class.h"
#include "support/engine/hand.h"
#include "support/ui/ui_test.h"
#include "ui/screen_hooks.h"
#include "ui/window.h"

namespace {

using GameScreen::Lazy;
using GameScreen::LazyScreen;
using GameScreen::MenusScreen;
using GameScreen::UIScreen;
using GameScreen::Window;
using enum GameScreen::WindowPriority;
using testing::ElementsAre;

struct Blurring : Window {
  Blurring() { _isWindow = _isWaitPowerOn = true; }
};
struct Pong;
struct Ping : Window {
  Link<Pong> _other;
  FIELDS_AND(Window, _other)
};
struct Pong : Window {
  Link<Ping> _other;
  FIELDS_AND(Window, _other)
};
REGISTER_COMPONENT(Blurring);
REGISTER_COMPONENT(Ping);
REGISTER_COMPONENT(Pong);

struct Menus : GameScreen::ScreenManager {
  Menus() {
    GarageHome.Define({&home, &bar});
    _mappings = {{.key = MenusScreen::Tanks, .screen = &tanks}};
  }

  Lazy<Window> home{this, "Home"}, bar{this, "Bar"}, shop{this, "Shop"}, a{this, "A"}, b{this, "B"},
      c{this, "C"};
  Lazy<Blurring> blurring{this, "Blurring"};
  Lazy<Ping> ping{this, "Ping"};
  Lazy<Pong> pong{this, "Pong"};
  LazyScreen store{this, "Store", {&shop, &bar}, LazyScreen::kFullScreen},
      tanks{this, "Tanks", {&c}};
};

struct FakeGame : ui::ScreenHooks, ui::PopupGate {
  void CheckBackActive(UIScreen& screen) override { calls += " back:" + screen.Object().name; }
  void TeamIsOpen() override { calls += " team"; }
  void TutorialScreenShown(UIScreen&) override { calls += " shown"; }
  void TutorialScreenHidden(UIScreen&) override { calls += " hidden"; }
  void VipWindowShow() override {
    if (onShow) std::exchange(onShow, nullptr)();
  }
  bool UserKicked() const override { return kicked; }
  void Quit() override { calls += " quit"; }
  bool TutorialRunning() const override { return tutorial; }
  bool GarageHomeTutorialRunning() const override { return homeTutorial; }

  std::string calls;
  std::function<void()> onShow;
  bool kicked = false, tutorial = false, homeTutorial = false;
};

struct ScreensTest : UiTest {
  Menus& Start() {
    world.Provide<ui::ScreenHooks>(game);
    world.Provide<ui::PopupGate>(game);
    return StartScreens<Menus>();
  }
  // From the bottom up.
  std::string Stack() const {
    std::string names;
    for (const Ref<UIScreen>& screen : screens.Screens())
      names = (screen->IsAppended() ? " +" + screen->Windows()[0]->Object().name
                                    : " " + screen->Object().name) +
              names;
    return names.substr(1);
  }
  void GoBack() {
    ui.PressBack();
    ui.Settle();
  }

  std::shared_ptr<FakeGame> game = std::make_shared<FakeGame>();
  Menus& screens = Start();
};

TEST_F(ScreensTest, ScreensReplaceAndPopupsStack) {
  EXPECT_FALSE(screens.IsOnTop(screens.shop) || screens.shop.IsBuilt());
  screens.ShowScreen(screens.store);
  screens.AppendWindow(screens.b);
  screens.AppendWindow(screens.a);
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome Store +B +A");
  EXPECT_FALSE(screens.home->Active());
  EXPECT_TRUE(screens.shop->Active() && screens.bar->Active());

  screens.AppendWindow(screens.b);
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome Store +B");
  Hand(world).Tap(ui.Part(*screens.b, "CloseWindow"));
  ui.Settle();
  GoBack();
  EXPECT_EQ(Stack(), "GarageHome");
  EXPECT_TRUE(screens.home->Active() && screens.bar->Active());
  RunFor(1.1);
  EXPECT_EQ(world.FindAll<UIScreen>().size(), 2u);
}

TEST_F(ScreensTest, ShowingALowerScreenUnwindsTheStack) {
  screens.ShowScreen(screens.store);
  screens.ShowScreen(screens.tanks);
  screens.AppendWindow(screens.a);
  screens.ShowScreen(screens.tanks);
  EXPECT_EQ(log.Count("already active"), 1);
  screens.ShowScreen(screens.GarageHome);
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome");
  EXPECT_FALSE(screens.a->Active() || screens.c->Active());
}

TEST_F(ScreensTest, HooksHideBeforeTheyShow) {
  game->calls.clear();
  screens.ShowScreen(screens.store);
  screens.Back();
  EXPECT_EQ(
      game->calls,
      " back:GarageHome hidden back:Store shown back:Store hidden back:GarageHome team shown");
}

TEST_F(ScreensTest, TheBackKeyRespectsEveryRefusal) {
  screens.a->SetAllowEscape(false);
  screens.AppendWindow(screens.a);
  screens.AppendWindow(screens.b);
  for (const bool kicked : {true, false}) {
    game->kicked = kicked;
    screens.SetCanDismissExternal(kicked);
    GoBack();
    EXPECT_EQ(Stack(), "GarageHome +A +B");
  }
  screens.SetCanDismissExternal(true);
  screens.Back();
  screens.Back();  // B is still closing.
  ui.Settle();
  GoBack();
  EXPECT_EQ(Stack(), "GarageHome +A");
}

TEST_F(ScreensTest, OnTheLastScreenTheBackKeyAsksToQuit) {
  GoBack();
  GoBack();
  EXPECT_EQ(screens.Count(), 1);
  GoBack();
  ui.Tap(screens.Top()->Windows()[0], "_buttons[1]");
  EXPECT_TRUE(game->calls.ends_with("quit"));
}

TEST_F(ScreensTest, AWindowSwitchedOffWhileClosingBlocksNothing) {
  int closed = 0;
  screens.a->EventOnCloseTransitionFinished.Bind(&screens, [&] { ++closed; });
  screens.AppendWindow(screens.a);
  screens.Back();
  screens.a->SetActive(false);
  EXPECT_TRUE(screens.CanDismiss());
  EXPECT_EQ(closed, 1);
}

TEST_F(ScreensTest, ShowingAClosingWindowOpensItAgain) {
  Window& window = *screens.a;
  std::vector<std::string> events;
  window.EventOnOpenTransitionFinished.Bind(&window, [&] { events.push_back("opened"); });
  window.EventOnCloseTransitionFinished.Bind(&window, [&] { events.push_back("closed"); });
  window.SetDestroyOnDismiss(true);
  window.Show();
  window.Dismiss();
  Frames(3);
  window.Show();
  RunFor(2);
  window.Dismiss();
  window.Dismiss();
  RunFor(1);
  EXPECT_THAT(events, ElementsAre("opened", "closed"));
  EXPECT_TRUE(screens.a.IsBuilt());
  RunFor(0.3);
  EXPECT_FALSE(screens.a.IsBuilt());
}

TEST_F(ScreensTest, AWindowCanWaitForTheFade) {
  Add<Framework::ScreenOverlay>().FadeFromBlack();
  screens.blurring->Show();
  RunFor(0.9);
  EXPECT_TRUE(screens.blurring->Appearing());
  RunFor(0.6);
  EXPECT_FALSE(screens.blurring->Appearing());
}

TEST_F(ScreensTest, TheCameraRestsBehindAFullScreenAndBlursBehindAPopup) {
  Camera& camera = Add<Camera>();
  camera.Object().tag = "MainCamera";
  BlurEffect& blur = camera.Object().AddComponent<BlurEffect>();
  screens.SetCameraBlur(&blur);
  screens.ShowScreen(screens.store);
  EXPECT_TRUE(camera.Enabled());
  ui.Settle();
  EXPECT_FALSE(camera.Enabled() || blur.Enabled());
  GoBack();
  screens.AppendWindow(screens.blurring);
  EXPECT_TRUE(camera.Enabled() && blur.Enabled());
  screens.ShowScreen(screens.GarageHome);
  EXPECT_FALSE(blur.Enabled());
}

TEST_F(ScreensTest, WindowsMayLinkEachOther) {
  EXPECT_EQ(screens.ping->_other->_other.Get(), screens.ping.Get());
}

TEST_F(ScreensTest, TheQueuePresentsByPriorityOneAtATime) {
  screens.EnqueueWindow(screens.a, TierOffer);
  screens.EnqueueWindow(screens.c, TierOffer);
  screens.EnqueueWindow(screens.b, High,
                        [](UIScreen& shown) { Log::Info("presented {}", shown.Object().name); });
  screens.EnqueueWindow(screens.a, High);
  for (const char* expected : {"GarageHome +B", "GarageHome +A", "GarageHome +C"}) {
    RunFor(0.5);
    EXPECT_EQ(screens.Count(), 1);
    RunFor(2);
    EXPECT_EQ(Stack(), expected);
    GoBack();
  }
  EXPECT_EQ(log.Count("presented AppendedScreenB"), 1);
  EXPECT_EQ(log.Count("Ignoring enqueued window A"), 1);
}

TEST_F(ScreensTest, TheQueueWaitsForTutorialsAndForHome) {
  screens.AddLastPopup(screens.a);
  screens.EnqueueWindow(screens.a, Low);
  EXPECT_FALSE(screens.HasWindowSchedule());
  for (bool* gate : {&game->tutorial, &game->homeTutorial}) {
    *gate = true;
    RunFor(2);
    *gate = false;
  }
  screens.ShowScreen(screens.store);
  RunFor(2);
  GoBack();
  RunFor(0.7);
  EXPECT_EQ(screens.WindowsCount(), 1);
  RunFor(0.2);
  EXPECT_EQ(Stack(), "GarageHome +A");
}

TEST_F(ScreensTest, AScreenQueuedByAHookIsNotLost) {
  screens.EnqueueScreen(screens.store, Low);
  game->onShow = [&] { screens.EnqueueScreen(screens.tanks, High); };
  RunFor(1);
  GoBack();
  RunFor(1);
  EXPECT_EQ(Stack(), "GarageHome Tanks");
  EXPECT_EQ(screens.WindowsCount(), 0);
}

TEST_F(UiTest, StartingOnAnotherScreenKeepsTheWayHome) {
  Menus& screens = Add<Menus>();
  screens.SetAwakeScreen(MenusScreen::Tanks);
  RunFor(1);
  EXPECT_TRUE(screens.IsActiveScreen(screens.tanks));
  EXPECT_FALSE(screens.home->Active());
  screens.Back();
  EXPECT_TRUE(screens.home->Active());
}

}  // namespace
