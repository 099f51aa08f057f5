/*
 * Drives a ScreenManager through shown screens, appended popups, queued windows and back presses,
 * then compares the stack, written as one string, with the one expected. A ScreensTest starts on
 * kGarageHome, with one FakeGame as both the hooks and the popup gate: its flags make it refuse
 * things and its string records calls. Opening and closing take time, so tests call ui.Settle() or
 * RunFor() before they read the outcome, and skip the wait where a half-finished transition is the
 * point. The last two tests use plain UiTest because they choose the awake screen before the
 * manager has run.
 */
#include "core/app/screen_overlay.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/world/component_class.h"
#include "support/engine/hand.h"
#include "support/ui/ui_test.h"
#include "ui/screen_hooks.h"
#include "ui/screens/screen_in_use.h"
#include "ui/window.h"

namespace {

using GameScreen::MenusScreen;
using GameScreen::ScreenManager;
using GameScreen::UIScreen;
using GameScreen::Window;
using enum GameScreen::WindowPriority;
using testing::ElementsAre;

struct Blurring : Window {
  // Two tests rely on these flags: one expects the camera to blur behind this window, the other
  // expects it to stay Appearing while the screen fades from black.
  Blurring() { _isWindow = _isWaitPowerOn = true; }
};
// Ping and Pong link to each other, so Ping needs this name before Pong is defined.
struct Pong;
struct Ping : Window {
  Link<Pong> _other;
  FIELDS_AND(Window, _other)
};
struct Pong : Window {
  Link<Ping> _other;
  FIELDS_AND(Window, _other)
};
// IPassingWindow is what lets Back() and the back key reach past the badge to the window beneath
// it.
struct Badge : Window, GameScreen::IPassingWindow {};
struct NameDialog : Window {
  Ref<InputField> _name;
  FIELDS_AND(Window, _name)
};
REGISTER_COMPONENT(NameDialog);
REGISTER_COMPONENT(Badge);
REGISTER_COMPONENT(Blurring);
REGISTER_COMPONENT(Ping);
REGISTER_COMPONENT(Pong);

const ui::Key<NameDialog> kName{"Name"};
const ui::Key<Window> kHome{"Home"}, kBar{"Bar"}, kShop{"Shop"}, kA{"A"}, kB{"B"}, kC{"C"};
// kBar belongs to this screen and to kStore, so it has to stay active while kHome and kShop take
// turns.
const ui::ScreenKey kGarageHome{"GarageHome", ui::Windows(kHome, kBar)};
const ui::ScreenKey kStore{"Store", ui::Windows(kShop, kBar), {.fullScreen = true}};
const ui::ScreenKey kTanks{"Tanks", ui::Windows(kC), {.opensFor = {MenusScreen::Tanks}}};
// Being appended, it opens over home and leaves it active; kTanks, which is not, hides home when
// the game starts there.
const ui::ScreenKey kBank{
    "Bank", ui::Windows<Ping>(), {.appended = true, .opensFor = {MenusScreen::PiggyBank}}};

// Recorded calls each add a leading space, so expected strings begin with one.
struct FakeGame : ui::ScreenHooks, ui::PopupGate {
  void CheckBackActive(UIScreen& screen) override { calls += " back:" + screen.Object().name; }
  void TeamIsOpen() override { calls += " team"; }
  void TutorialScreenShown(UIScreen&) override { calls += " shown"; }
  void TutorialScreenHidden(UIScreen&) override { calls += " hidden"; }
  void VipWindowShow() override {
    // The callback is taken out before it runs, so it fires once even if what it does leads back
    // to this hook.
    if (onShow) std::exchange(onShow, nullptr)();
  }
  bool UserKicked() const override { return kicked; }
  void Quit() override { calls += " quit"; }
  bool TutorialRunning() const override { return tutorial; }
  bool HoldsLastPopups() const override { return homeTutorial; }

  std::string calls;
  std::function<void()> onShow;
  bool kicked = false, tutorial = false, homeTutorial = false;
};

struct ScreensTest : UiTest {
  ScreenManager& Start() {
    world.Provide<ui::ScreenHooks>(game);
    world.Provide<ui::PopupGate>(game);
    return StartScreens(kGarageHome);
  }
  // From the bottom up.
  std::string Stack() const {
    // Screens() runs from the top down, so each name goes in front of those already gathered. With
    // B over Store over home, names grows from " +B" to " Store +B" to " GarageHome Store +B", and
    // the first space is cut off. At least one screen must be open, since substr(1) throws on an
    // empty string.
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

  // Has to stay above screens: members are initialised in the order of their declaration, and
  // Start() hands game to the world.
  std::shared_ptr<FakeGame> game = std::make_shared<FakeGame>();
  ScreenManager& screens = Start();
};

TEST_F(ScreensTest, ScreensReplaceAndPopupsStack) {
  EXPECT_FALSE(screens.IsOnTop(kShop) || kShop.IsBuilt());
  screens.ShowScreen(kStore);
  screens.AppendWindow(kB);
  screens.AppendWindow(kA);
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome Store +B +A");
  EXPECT_FALSE(kHome->Active());
  EXPECT_TRUE(kShop->Active() && kBar->Active());

  // B already lies under A. Appending it again unwinds the stack down to it instead of adding a
  // second B, so A goes.
  screens.AppendWindow(kB);
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome Store +B");
  Hand(world).Tap(ui.Part(*kB, "CloseWindow"));
  ui.Settle();
  GoBack();
  EXPECT_EQ(Stack(), "GarageHome");
  EXPECT_TRUE(kHome->Active() && kBar->Active());
  RunFor(1.1);
  // One screen is left on the stack but two UIScreen objects are left in the world, so leaving the
  // stack need not mean being destroyed.
  EXPECT_EQ(world.FindAll<UIScreen>().size(), 2u);
}

TEST_F(ScreensTest, ASlowDoubleTapOnTheCrossOrBesideTheDialogClosesOneWindow) {
  // The second tap comes 0.4 seconds after the first. If it reached A as well, only GarageHome
  // would remain.
  const auto tapTwice = [this](auto tap) {
    screens.AppendWindow(kA);
    screens.AppendWindow(kB);
    ui.Settle();
    for (int i = 0; i < 2; ++i) {
      tap();
      RunFor(0.4);
    }
    return Stack();
  };
  Hand hand(world);
  EXPECT_EQ(tapTwice([&] { hand.Tap(ui.Part(*kB, "CloseWindow")); }), "GarageHome +A");
  // A is still open from the first round; appending it again makes no second copy, so both rounds
  // end alike.
  EXPECT_EQ(tapTwice([&] { hand.Tap(Vector2(20, 20)); }), "GarageHome +A");
}

TEST_F(ScreensTest, ShowingALowerScreenUnwindsTheStack) {
  screens.ShowScreen(kStore);
  screens.ShowScreen(kTanks);
  screens.AppendWindow(kA);
  // Tanks is already the screen beneath A, so this request is answered with a line in the log.
  screens.ShowScreen(kTanks);
  EXPECT_EQ(log.Count("already active"), 1);
  screens.ShowScreen(kGarageHome);
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome");
  EXPECT_FALSE(kA->Active() || kC->Active());
}

TEST_F(ScreensTest, HooksHideBeforeTheyShow) {
  // Home has been shown by now. Clearing the record leaves only the calls of the two moves below.
  game->calls.clear();
  screens.ShowScreen(kStore);
  screens.Back();
  // The first half, up to "shown", is the way to Store and the rest is the way back. In both,
  // "hidden" comes before "shown"; "team" is called just on the return home.
  EXPECT_EQ(
      game->calls,
      " back:GarageHome hidden back:Store shown back:Store hidden back:GarageHome team shown");
}

TEST_F(ScreensTest, TheBackKeyRespectsEveryRefusal) {
  kA->SetAllowEscape(false);
  screens.AppendWindow(kA);
  screens.AppendWindow(kB);
  for (const bool kicked : {true, false}) {
    game->kicked = kicked;
    // The first pass refuses through the kick, with an empty guard; the second refuses through the
    // guard alone. The guard lives to the end of the pass, so it still holds during GoBack().
    const auto guard = kicked ? GameScreen::DismissGuard() : screens.ForbidDismiss(screens);
    GoBack();
    EXPECT_EQ(Stack(), "GarageHome +A +B");
  }
  screens.Back();
  screens.Back();  // B is still closing.
  ui.Settle();
  // B is gone, so the key now meets A, which SetAllowEscape(false) keeps open.
  GoBack();
  EXPECT_EQ(Stack(), "GarageHome +A");
}

TEST_F(ScreensTest, ATapBesideADialogClosesItUnlessTheTypedTextWouldBeLost) {
  Hand hand(world);
  screens.AppendWindow(kName);
  hand.Tap({20, 20});  // It is still opening.
  ui.Settle();
  ui.Type(*kName, "_name", "Rex");
  hand.Tap({20, 20});
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome +Name");
  ui.Type(*kName, "_name", "");
  // The field is empty again, but the title is inside the dialog, so this tap does not count as
  // one beside it.
  hand.Tap(ui.Part(*kName, "Title"));
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome +Name");
  hand.Tap({20, 20});
  ui.Settle();
  EXPECT_EQ(Stack(), "GarageHome");
}

TEST_F(ScreensTest, GuardsCountAndFallHoweverTheirOwnersEnd) {
  screens.AppendWindow(kA);
  screens.AppendWindow(kB);
  auto first = screens.ForbidDismiss(*kA), second = screens.ForbidDismiss(*kB);
  // Guards are counted: the one held for B still refuses the back key.
  first.Release();
  GoBack();
  EXPECT_EQ(Stack(), "GarageHome +A +B");

  // B owns the guard and ends in four ways: closed, unwound by home, switched off or destroyed.
  // None of them releases the guard by hand, yet dismissing must be possible at once, before any
  // transition is waited for.
  const std::function<void()> endings[] = {
      [&] { screens.Close(kB); }, [&] { screens.ShowScreen(kGarageHome); },
      [&] { kB->SetActive(false); }, [&] { kB->Object().DestroyNow(); }};
  for (const auto& end : endings) {
    end();
    EXPECT_TRUE(screens.CanDismissExternal());
    ui.Settle();
    screens.AppendWindow(kB);
    EXPECT_TRUE(screens.CanDismissExternal());
    // The new guard replaces one whose owner has already ended. Dropping the old one must not
    // lower the count that the new one has just raised.
    second = screens.ForbidDismiss(*kB);
    EXPECT_FALSE(screens.CanDismissExternal());
  }
}

TEST_F(ScreensTest, CloseTakesThatWindowAsSoonAsItMay) {
  for (const auto* popup : {&kA, &kB, &kC}) screens.AppendWindow(*popup);
  auto guard = screens.ForbidDismiss(*kC);
  // While C is guarded these requests are kept, not dropped: nothing closes for a second, then A
  // and B go from beneath C. Closing A twice, home, or a Ping that was not opened does no harm.
  screens.Close(kB);
  screens.Close(kA);
  screens.Close(kA);
  screens.Close(kHome);
  screens.Close(ui::Find<Ping>());
  RunFor(1);
  EXPECT_EQ(Stack(), "GarageHome +A +B +C");
  guard.Release();
  RunFor(1);
  EXPECT_EQ(Stack(), "GarageHome +C");
  EXPECT_FALSE(kA->Active() || kB->Active());

  screens.AppendWindow(kA);
  EXPECT_GT(kA->GetComponent<Canvas>()->SortingOrder(), kC->GetComponent<Canvas>()->SortingOrder());
  // Close() also reaches a window that still waits in the queue, so B leaves it without being
  // shown.
  screens.EnqueueWindow(kB, Low);
  screens.Close(kB);
  EXPECT_EQ(screens.WindowsCount(), 0);
}

TEST_F(ScreensTest, ClosingACoveredScreenLeavesWhatCoversIt) {
  screens.ShowScreen(kStore);
  screens.AppendWindow(kA);
  // Store is taken from beneath A, so home must become active behind A without A closing.
  screens.Close(kShop);
  RunFor(1);
  EXPECT_EQ(Stack(), "GarageHome +A");
  EXPECT_TRUE(kHome->Active() && kBar->Active() && kA->Active() && !kShop->Active());

  screens.ShowScreen(kTanks);
  screens.ShowScreen(kStore);
  // Here Store covers the closed screen, so home comes next below it but must stay inactive. A had
  // already gone when Tanks was shown.
  screens.Close(kC);
  RunFor(1);
  EXPECT_EQ(Stack(), "GarageHome Store");
  EXPECT_TRUE(kShop->Active() && kBar->Active() && !kHome->Active());
}

// However the player leaves, a badge that lets taps through is not what he means.
TEST_F(ScreensTest, ABadgeIsInNobodysWay) {
  const ui::Key<Badge> badge{"Badge"};
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"the cross", [&] { ui.Part(*kA, "CloseWindow").GetComponent<Button>()->Tap(); }},
      {"a button of the window", [&] { kA->Back(); }},
      {"the page's back button", [&] { screens.Back(); }},
      {"the back key", [&] { ui.PressBack(); }}};
  for (const auto& [name, leave] : ways) {
    SCOPED_TRACE(name);
    screens.ShowScreen(kStore);
    screens.AppendWindow(kA);
    ui.Settle();
    // The badge goes on top last, so each way of leaving finds it above A.
    screens.AppendWindow(badge);
    leave();
    ui.Settle();
    EXPECT_EQ(Stack(), "GarageHome Store +Badge");
    EXPECT_TRUE(badge->Active() && !kA->Active());
    screens.Close(badge);
    ui.Settle();
    EXPECT_EQ(Stack(), "GarageHome Store");
  }
}

TEST_F(ScreensTest, OnTheLastScreenTheBackKeyAsksToQuit) {
  // The first press brings up the question, the second closes it and the third, after the count,
  // brings it up again. Its button 1 is the one that leads to Quit().
  GoBack();
  GoBack();
  EXPECT_EQ(screens.Count(), 1);
  GoBack();
  ui.Tap(screens.Top()->Windows()[0], "_buttons[1]");
  EXPECT_TRUE(game->calls.ends_with("quit"));
}

TEST_F(ScreensTest, AWindowSwitchedOffWhileClosingBlocksNothing) {
  int closed = 0;
  kA->EventOnCloseTransitionFinished.Bind(&screens, [&] { ++closed; });
  screens.AppendWindow(kA);
  screens.Back();
  // Switching the window off cuts the closing short. The finished event still has to come, once,
  // and without waiting for a frame.
  kA->SetActive(false);
  EXPECT_TRUE(screens.CanDismiss());
  EXPECT_EQ(closed, 1);
}

TEST_F(ScreensTest, ShowingAClosingWindowOpensItAgain) {
  Window& window = *kA;
  std::vector<std::string> events;
  window.EventOnOpenTransitionFinished.Bind(&window, [&] { events.push_back("opened"); });
  window.EventOnCloseTransitionFinished.Bind(&window, [&] { events.push_back("closed"); });
  window.SetDestroyOnDismiss(true);
  window.Show();
  window.Dismiss();
  Frames(3);
  // Shown again three frames into its closing, the window drops that closing. Neither the
  // broken-off opening nor the broken-off closing is reported, and the second Dismiss() below adds
  // no event.
  window.Show();
  RunFor(2);
  window.Dismiss();
  window.Dismiss();
  RunFor(1);
  EXPECT_THAT(events, ElementsAre("opened", "closed"));
  // The object outlives its closed event: it is still built one second after the dismissal and
  // gone at 1.3 seconds.
  EXPECT_TRUE(kA.IsBuilt());
  RunFor(0.3);
  EXPECT_FALSE(kA.IsBuilt());
}

TEST_F(ScreensTest, AWindowCanWaitForTheFade) {
  Add<Framework::ScreenOverlay>().FadeFromBlack();
  ui::Get<Blurring>()->Show();
  RunFor(0.9);
  EXPECT_TRUE(ui::Get<Blurring>()->Appearing());
  RunFor(0.6);
  EXPECT_FALSE(ui::Get<Blurring>()->Appearing());
}

TEST_F(ScreensTest, TheCameraRestsBehindAFullScreenAndBlursBehindAPopup) {
  Camera& camera = Add<Camera>();
  camera.Object().tag = "MainCamera";
  BlurEffect& blur = camera.Object().AddComponent<BlurEffect>();
  screens.SetCameraBlur(&blur);
  screens.ShowScreen(kStore);
  // Store covers the view only once it has opened, so the camera goes off after Settle() and not
  // before.
  EXPECT_TRUE(camera.Enabled());
  ui.Settle();
  EXPECT_FALSE(camera.Enabled() || blur.Enabled());
  GoBack();
  screens.AppendWindow(ui::Get<Blurring>());
  EXPECT_TRUE(camera.Enabled() && blur.Enabled());
  screens.ShowScreen(kGarageHome);
  EXPECT_FALSE(blur.Enabled());
}

TEST_F(ScreensTest, WindowsMayLinkEachOther) {
  // Building Ping builds Pong, whose link leads back to the same Ping, so the circle closes
  // without a second pair.
  EXPECT_EQ(ui::Get<Ping>()->_other->_other.Get(), ui::Find<Ping>().Get());
}

TEST_F(ScreensTest, TheQueuePresentsByPriorityOneAtATime) {
  // B is queued last but has the higher priority, so it comes first. A and C are equal and keep
  // their order of arrival.
  screens.EnqueueWindow(kA, TierOffer);
  screens.EnqueueWindow(kC, TierOffer);
  screens.EnqueueWindow(kB, High,
                        [](UIScreen& shown) { Log::Info("presented {}", shown.Object().name); });
  screens.EnqueueWindow(kC, High);  // It keeps its place.
  for (const char* expected : {"GarageHome +B", "GarageHome +A", "GarageHome +C"}) {
    RunFor(0.5);
    EXPECT_EQ(screens.Count(), 1);
    RunFor(2);
    EXPECT_EQ(Stack(), expected);
    GoBack();
  }
  // The callback is given the screen that wraps the window, hence the longer name.
  EXPECT_EQ(log.Count("presented AppendedScreenB"), 1);
  EXPECT_EQ(log.Count("Ignoring enqueued window C"), 1);
}

TEST_F(ScreensTest, TheQueueWaitsForTutorialsAndForHome) {
  // As a last popup, A does not count for HasWindowSchedule() even though it is queued, while
  // WindowsCount() does count it.
  screens.AddLastPopup(kA);
  screens.EnqueueWindow(kA, Low);
  EXPECT_FALSE(screens.HasWindowSchedule());
  // The gates are raised one at a time, so either alone must hold the queue. Store on top holds it
  // too, and A comes between 0.7 and 0.9 seconds after home has settled.
  for (bool* gate : {&game->tutorial, &game->homeTutorial}) {
    *gate = true;
    RunFor(2);
    *gate = false;
  }
  screens.ShowScreen(kStore);
  RunFor(2);
  GoBack();
  RunFor(0.7);
  EXPECT_EQ(screens.WindowsCount(), 1);
  RunFor(0.2);
  EXPECT_EQ(Stack(), "GarageHome +A");
}

TEST_F(ScreensTest, AScreenQueuedByAHookIsNotLost) {
  screens.EnqueueScreen(kStore, Low);
  // The hook queues Tanks while the queue is already at work on Store. Taking Store out must leave
  // Tanks in, though its priority is higher.
  game->onShow = [&] { screens.EnqueueScreen(kTanks, High); };
  RunFor(1);
  GoBack();
  RunFor(1);
  EXPECT_EQ(Stack(), "GarageHome Tanks");
  EXPECT_EQ(screens.WindowsCount(), 0);
}

TEST_F(UiTest, StartingOnAnotherScreenKeepsTheWayHome) {
  ScreenManager& screens = Add<ScreenManager>(kGarageHome);
  screens.SetAwakeScreen(MenusScreen::Tanks);
  RunFor(1);
  EXPECT_TRUE(screens.IsActiveScreen(kTanks));
  EXPECT_FALSE(kHome->Active());
  // Home lies beneath Tanks from the start, so there is a way back, and it is active as soon as
  // Back() returns.
  screens.Back();
  EXPECT_TRUE(kHome->Active());
}

TEST_F(UiTest, StartingOnAPopupShowsHomeBehindIt) {
  // With no ScreenManager yet there is no Ping to be had, and Get() throws.
  EXPECT_THROW(ui::Get<Ping>(), InvalidOperationError);
  Add<ScreenManager>(kGarageHome).SetAwakeScreen(MenusScreen::PiggyBank);
  RunFor(1);
  EXPECT_TRUE(kHome->Active() && ui::Find<Ping>()->Active());
}

}  // namespace
