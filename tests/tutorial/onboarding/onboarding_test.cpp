// A new device's first minutes, played by a player who does what the lesson says.
#include "app/offline.h"
#include "app/scenes.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/load_template.h"
#include "data/catalogue.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "match/hud/guns/gun_controls.h"
#include "metagame/game_data/local_config.h"
#include "platform/ab_tests/ab_tests.h"
#include "support/engine/hand.h"
#include "support/engine/photographer.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "tutorial/onboarding/lessons/arena_lesson.h"
#include "tutorial/onboarding/lessons/inverted_lesson.h"
#include "tutorial/onboarding/lessons/message_sequence_window.h"
#include "tutorial/onboarding/lessons/onboarding_lesson.h"
#include "tutorial/onboarding/onboarding_flow.h"
#include "tutorial/onboarding/onboarding_guide.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/windows/tutorial_window.h"
#include "ui/popups/popup.h"

namespace {

using testing::HasSubstr;
using testing::IsEmpty;

// Plays whole lessons with simulated hands and keys. A test starts the app with StartNewDevice or
// StartWithLesson, waits for a message of the lesson, acts on it and waits for the next one
// through Play. The driver, the hands and the photographer all work on the fixture's `world`.
struct OnboardingTest : AppTest {
  OnboardingTest() { Service<TankModels>().wanted = true; }

  void StartNewDevice(Platform platform) {
    Service<Device>().platform = platform;
    // The message window is the sign that a lesson is up. A failed ASSERT leaves only this
    // function, so the caller goes on and Voice() may still be null there.
    ASSERT_TRUE(PlayUntil([&] { return Voice() != nullptr; }));
  }
  // The server has chosen another lesson.
  void StartWithLesson(const std::string& name) {
    using namespace ABTestManager;
    lesson = name;
    Restart();
    Service<LocalConfig::OwnServer>().url = server->HttpUrl();
    App::GetInstance();
    // The config has to say Enabled before StartNewDevice plays on, so that the lesson begins with
    // the server's choice already there.
    ASSERT_TRUE(AwaitPeer([&] { return GetConfig<OnboardingConfig>("Onboarding").Enabled; }));
    StartNewDevice(Platform::Linux);
  }

  MessageSequenceWindow* Voice() { return world.FindFirst<MessageSequenceWindow>(); }
  // True only while this very message is up. Once the lesson has moved on it is false again.
  bool SaysNow(int message) { return Voice() && Voice()->Current() == message; }
  // Relies on the message values growing in the order of the lesson. A message that came and went
  // between two looks still counts as said.
  bool Says(int message) { return Voice() && Voice()->Current() >= message; }
  std::string Text() { return ui.TextOf(Voice(), "_messageLabel"); }
  TankController& Own() { return *Ref(Session().LocalController()); }
  // The nearest one that is alive.
  TankController& Enemy() {
    // The own tank and the dead count as 1000 away, so a living enemy nearer than that wins. If
    // all tie at 1000, the first in the list is returned, which can be the own tank.
    const auto distance = [&](const auto& tank) {
      return tank->IsOwnTank() || tank->IsDead() ? 1000 : tank->DistanceTo(Own());
    };
    return **std::ranges::min_element(Session().SpawnedOnClient(), {}, distance);
  }
  bool HasReward() { return world.FindFirst<TutorialRewardWindow>() != nullptr; }

  // Steps on until `done`, and takes a picture every two seconds.
  bool Play(const std::function<bool()>& done, double seconds,
            const std::function<void()>& act = {}) {
    // `done` is asked before `act`, so nothing more is pressed in the step that reaches the goal.
    // A `done` that stays false makes this a plain wait of `seconds`, with the pictures still
    // taken.
    return PlayUntil(
        [&] {
          if (done()) return true;
          if (act) act();
          if (pictures && Time::Now() - lastPicture > 2) {
            lastPicture = Time::Now();
            photographer.Save(fmt::format("{}_{:02}", film, shot++));
          }
          return false;
        },
        seconds);
  }

  // To the enemy from where the gun points, in degrees.
  float MissedBy() {
    // The sign tells the side and becomes the direction of the drag. Whoever needs only the size
    // takes std::abs.
    return SignedAngle(Own().Turret().Forward(), Enemy().Position() - Own().Position(), kUp);
  }
  void DragTowardsEnemy() {
    // Four units of drag for each degree, cut off at 60: a miss of 10 degrees drags by 40, one of
    // 15 or more by 60. Called step after step, it closes in on the enemy.
    const float way = Clamp(MissedBy() * 4, -60, 60);
    // Within one degree the finger stays off, so that a good aim is not nudged away again.
    if (std::abs(MissedBy()) < 1) return;
    right.Press({900, 360});
    right.MoveBy({way, 0}, 4);
    right.Release();
  }
  // The common course of the first lesson, with the controls of the platform brought in by the
  // callbacks. `drive` is called with true to set off and with false to stop, so it has to hold
  // its key or finger down in between.
  void LearnWith(const std::function<void(bool)>& drive, const std::function<void()>& look,
                 const std::function<void()>& fire) {
    using enum OnboardingLesson::Message;
    EXPECT_TRUE(Play([&] { return Says(Drive); }, 20));
    drive(true);
    EXPECT_TRUE(Play([&] { return Says(WellDriven); }, 25));
    drive(false);
    EXPECT_TRUE(Play([&] { return Says(Scope); }, 25, [&] { DragTowardsEnemy(); }));
    Play([] { return false; }, 1);
    look();
    EXPECT_TRUE(Play([&] { return GameHud::Find()->ScopeEnable(); }, 1));
    EXPECT_TRUE(Play([&] { return Says(Fire); }, 3));
    // `look` has opened the scope and nothing in this function closes it, so the lesson must have
    // done that by the time it asks for a shot.
    EXPECT_FALSE(GameHud::Find()->ScopeEnable());
    int frames = 0;
    EXPECT_TRUE(Play([&] { return Says(Quiet); }, 25,
                     [&] {
                       DragTowardsEnemy();
                       // Aiming goes on in every step but only each 30th one fires, so the gun has
                       // 29 steps to turn before the first shot.
                       if (++frames % 30 == 0) fire();
                     }));
    EXPECT_TRUE(Play([&] { return HasReward(); }, 20));
    EXPECT_LT(Time::Now() - begin, 75) << "It should take a minute";
  }

  // Aims at the nearest enemy and fires twice a second until `done`.
  bool FightUntil(const std::function<bool()>& done, double seconds) {
    int frames = 0;
    return Play(done, seconds, [&] {
      DragTowardsEnemy();
      if (++frames % 30 == 0) left.Stroke(Key::Space);
    });
  }
  // The common end of a lesson, from the reward window through Continue to the menus. The last
  // check wants an empty error log, so a test that provokes errors has to clear `log` before it
  // calls this.
  void GoToGarage() {
    EXPECT_TRUE(Play([&] { return HasReward(); }, 20));
    Play([] { return false; }, 5);
    ui.Tap(world.FindFirst<TutorialRewardWindow>(), "Continue");
    EXPECT_TRUE(Play([] { return App::State() == App::AppState::Menus; }, 40));
    Settle();
    EXPECT_TRUE(App::GetTutorialsDate(TutorialType::TutorialRewards, 1));
    EXPECT_TRUE(world.Service<Settings>().HasKey("once_V3_GetTutorialTank"));
    // The lesson is played in the Battle state but must not be counted as a battle.
    EXPECT_EQ(Profile().Stats().Battles, 0);
    const int soft = Profile().SoftCurrency();
    // The balance is read before Resync and compared after it, so a reward that only the client
    // had counted would show up here.
    Resync();
    EXPECT_EQ(Profile().SoftCurrency(), soft);
    EXPECT_THAT(log.Errors(), IsEmpty());
  }

  ui::Driver ui{world};
  Hand left{world, 0}, right{world, 1};
  Photographer photographer{world};
  bool pictures = false;
  std::string film = "first_minute";
  int shot = 0;
  GameTime lastPicture, begin;
};

TEST_F(OnboardingTest, WithKeysFromTheFirstFrameToTheGarage) {
  pictures = true;
  StartNewDevice(Platform::Linux);
  Input& input = world.Service<Input>();
  EXPECT_THAT(server->ReceivedRoutes(), IsEmpty());
  LearnWith(
      [&](bool on) {
        // The text is read only when setting off, while the message about driving is up. By the
        // time of drive(false) the lesson has gone on to another.
        if (on) EXPECT_THAT(Text(), HasSubstr("W"));
        EXPECT_FALSE(ui.Visible(GameHud::Find(), "_aimHint")) << "The lesson tells it itself";
        input.FeedKey(Key::W, on);
      },
      [&] { left.Stroke(Key::MouseRight); }, [&] { left.Stroke(Key::Space); });
  EXPECT_THAT(server->ReceivedRoutes(), IsEmpty()) << "Nothing counts before there is an account";
  GoToGarage();
}

// The reward window is opened straight from the HUD, without playing the lesson, and the restart
// comes before anyone taps Continue. The settings file is opened on both sides of the restart, so
// the second start finds what the first one stored.
TEST_F(OnboardingTest, WhoClosesTheGameAtTheRewardHasItInTheGarageAtTheNextStart) {
  Service<Settings>().Open(home / "settings.json").value();
  StartNewDevice(Platform::Linux);
  ASSERT_TRUE(Play([] { return GameHud::Find() != nullptr; }, 20));
  GameHud::Find()->ShowTutorialRewardWindow();
  StartAgain();
  Service<Settings>().Open(home / "settings.json").value();
  Settle();
  ASSERT_TRUE(PlayUntil([] { return App::State() == App::AppState::Menus; }, 40));
  const CurrencyChange& pay = Catalogue::Current().userProfileData->TutorialCurrencyRewards();
  // At least the reward, which leaves room for hard currency from elsewhere.
  EXPECT_GE(Profile().HardCurrency(), pay.HardCurrency());
  EXPECT_TRUE(App::GetTutorialsDate(TutorialType::TutorialRewards, 1));
}

TEST_F(OnboardingTest, TheArenaIsWonInTime) {
  pictures = true;
  film = "arena";
  StartWithLesson("arena");
  ASSERT_TRUE(Play([&] { return SaysNow(ArenaLesson::Drive); }, 20));
  const GameHud& hud = *Ref(GameHud::Find());
  Play([] { return false; }, 8);
  EXPECT_EQ(hud.CurrentTime(), 0) << "The clock waits for the player";
  world.Service<Input>().FeedKey(Key::W, true);
  // One second is enough only if the key moves the lesson on. Left alone it gets to Hunt as well,
  // but later, as the next test shows.
  EXPECT_TRUE(Play([&] { return SaysNow(ArenaLesson::Hunt); }, 1));
  Play([] { return false; }, 0.5);
  world.Service<Input>().FeedKey(Key::W, false);
  ui.Picture("arena_hunt");
  EXPECT_TRUE(FightUntil([&] { return SaysNow(ArenaLesson::Victory); }, 110));
  EXPECT_EQ(hud.AlliesScore(), 4);
  GoToGarage();
}

TEST_F(OnboardingTest, TheArenaEndsWhenTheTimeIsUp) {
  StartWithLesson("arena");
  ASSERT_TRUE(Play([&] { return SaysNow(ArenaLesson::Drive); }, 20));
  EXPECT_TRUE(Play([&] { return SaysNow(ArenaLesson::Hunt); }, 25)) << "The clock waits for ever";
  // The last of the raiders, who has not been sent to the player yet.
  const Ref last = Session().SpawnedOnClient().back();
  // Damage of the full MaxEnergy kills in one blow. The message is read right after it with no
  // step in between, so it has to change during the kill itself.
  last->InflictDamage(last->MaxEnergy(), Own(), {}, false, false, true);
  EXPECT_TRUE(SaysNow(ArenaLesson::Quiet)) << "The hint would cover the banner of the kill";
  EXPECT_TRUE(Play([&] { return SaysNow(ArenaLesson::TimeUp); }, 125));
  EXPECT_TRUE(Play([&] { return !ui.Visible(GameHud::Find(), "_gameTimeAlertLabel"); }, 2));
  GoToGarage();
}

TEST_F(OnboardingTest, WhoeverLooksAtARockIsFoundByTheRaider) {
  StartWithLesson("arena");
  ASSERT_TRUE(Play([&] { return SaysNow(ArenaLesson::Drive); }, 20));
  world.Service<Input>().FeedKey(Key::W, true);
  // What a shot along the gun would hit first. It can be empty, hence the check before the
  // distance. Driving until it is less than 8 away brings the player up against an obstacle.
  const auto ahead = [&] { return Own().FireInDirection(Own().Turret().Forward()); };
  EXPECT_TRUE(Play([&] { return ahead() && ahead()->distance < 8; }, 25));
  world.Service<Input>().FeedKey(Key::W, false);
  Play([] { return false; }, 35);
  // This line goes to the enemy and not along the gun. It meets a tank first only when no rock
  // stands between, so the raider must have come into the open during the 35 seconds of waiting.
  const auto aimed = Own().FireInDirection(Enemy().Position() - Own().Position());
  EXPECT_TRUE(aimed && aimed->collider->Object().layer == Layers::Tank);
}

TEST_F(OnboardingTest, TheInvertedLessonBeginsWithTheTurret) {
  pictures = true;
  film = "inverted";
  StartWithLesson("inverted");
  ASSERT_TRUE(Play([&] { return SaysNow(InvertedLesson::Turn); }, 20));
  Play([] { return false; }, 1);
  ui.Picture("inverted_turn");
  // The wrong way round leads there too.
  EXPECT_TRUE(Play([&] { return SaysNow(InvertedLesson::Fire); }, 18,
                   [&] {
                     // The drag is 40 to the same side every time, wherever the enemy is. The
                     // lesson may go on to Fire only when the gun points at the enemy, which the
                     // check of 5 degrees below confirms.
                     right.Press({900, 360});
                     right.MoveBy({40, 0}, 4);
                     right.Release();
                   }));
  EXPECT_LT(std::abs(MissedBy()), 5);
  EXPECT_TRUE(FightUntil([&] { return SaysNow(InvertedLesson::Drive); }, 25));
  world.Service<Input>().FeedKey(Key::W, true);
  EXPECT_TRUE(Play([&] { return SaysNow(InvertedLesson::Victory); }, 20));
  GoToGarage();
}

// No input is given here at all, so the lesson itself has to get from Turn to Fire.
TEST_F(OnboardingTest, WhoeverLooksOnSeesTheInvertedLessonGoOn) {
  StartWithLesson("inverted");
  ASSERT_TRUE(Play([&] { return SaysNow(InvertedLesson::Turn); }, 20));
  EXPECT_TRUE(Play([&] { return SaysNow(InvertedLesson::Fire); }, 30));
}

TEST_F(OnboardingTest, ALostLineDoesNotDisturbALessonOfAKnownPlayer) {
  tutorials = true;
  lesson = "inverted";
  Restart();
  // The id is set before StartNewDevice, so the lesson is begun by somebody who already has one.
  Env().SetGUID(kPlayer.ToString());
  StartNewDevice(Platform::Linux);
  ASSERT_TRUE(Play([&] { return SaysNow(InvertedLesson::Turn); }, 20));
  // The line is cut in the middle of the turning step. As in the test above, nothing is pressed,
  // and the lesson has to reach Fire all the same.
  server->DropConnections();
  EXPECT_TRUE(Play([&] { return SaysNow(InvertedLesson::Fire); }, 30));
  log.Clear();  // It tells of the line.
  EXPECT_TRUE(FightUntil([&] { return SaysNow(InvertedLesson::Drive); }, 25));
  world.Service<Input>().FeedKey(Key::W, true);
  GoToGarage();
}

TEST_F(OnboardingTest, WithFingers) {
  StartNewDevice(Platform::Android);
  LearnWith(
      [&](bool on) {
        if (!on) return left.Release();
        EXPECT_THAT(Text(), HasSubstr("stick"));
        // The finger stays down after the push, as the W key does in the test with keys. The call
        // with false takes the early return above and lifts it.
        left.Press({170, 160});
        left.MoveBy({0, 80});
      },
      [&] { right.Tap(GameHud::Find()->Guns().ScopeButton().Object()); },
      [&] { right.Tap(GameHud::Find()->Guns().FireButton()); });
}

TEST_F(OnboardingTest, WhoeverDoesNothingIsShownWhatToDo) {
  StartNewDevice(Platform::Linux);
  using enum OnboardingLesson::Message;
  auto& flow = *Ref(world.FindFirst<OnboardingFlow>());
  ASSERT_TRUE(Play([&] { return Says(Drive); }, 20));
  EXPECT_TRUE(Play([&] { return ui.Visible(&flow.Guide(), "_hand/_pointer"); }, 8));
  world.Service<Input>().FeedKey(Key::W, true);
  // The hand has to go within a second of the player doing what it shows.
  EXPECT_TRUE(Play([&] { return !ui.Visible(&flow.Guide(), "_hand/_pointer"); }, 1));
  EXPECT_TRUE(Play([&] { return Says(Aim); }, 25));
  world.Service<Input>().FeedKey(Key::W, false);
  auto& guide = flow.Guide();
  EXPECT_TRUE(Play([&] { return guide.ShowsArrow(); }, 10));
  photographer.Save("first_minute_arrow");
  // The enemy comes to where the player looks.
  EXPECT_TRUE(Play([&] { return Says(Fire); }, 60));
  // Each new task gets its own help: the hand comes back for firing if the player still does
  // nothing.
  EXPECT_TRUE(Play([&] { return ui.Visible(&flow.Guide(), "_hand/_pointer"); }, 10));
}

TEST_F(OnboardingTest, EscapeAsksAndSkippingLeadsToTheGarage) {
  StartNewDevice(Platform::Linux);
  ASSERT_TRUE(Play([&] { return Says(OnboardingLesson::Drive); }, 20));
  left.Stroke(Key::Escape);
  RunFor(0.5);
  photographer.Save("first_minute_skip");
  // The second Escape takes back what the first one opened, so the battle must still be on
  // afterwards.
  left.Stroke(Key::Escape);
  RunFor(0.5);
  EXPECT_EQ(App::State(), App::AppState::Battle);
  ui.Tap(Voice(), "_skipButton");
  // Buttons count from zero, so this is the second one, which agrees to skip.
  ui.Tap(Ref(world.FindFirst<PopUpBuilder>()), "_buttons[1]");
  EXPECT_TRUE(Play([] { return App::State() == App::AppState::Menus; }, 40));
  Settle();
  // Skipping records the same step as finishing a lesson does in GoToGarage.
  EXPECT_TRUE(App::GetTutorialsDate(TutorialType::TutorialRewards, 1));
}

}  // namespace
