// A new device's first minutes, played by a player who does what the lesson says.
#include "app/offline.h"
#include "app/scenes.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/load_template.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "match/hud/guns/gun_controls.h"
#include "support/engine/hand.h"
#include "support/engine/photographer.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "tutorial/onboarding/message_sequence_window.h"
#include "tutorial/onboarding/onboarding_flow.h"
#include "tutorial/onboarding/onboarding_guide.h"
#include "tutorial/onboarding/onboarding_lesson.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/windows/tutorial_window.h"
#include "ui/popups/popup.h"

namespace {

using testing::HasSubstr;
using testing::IsEmpty;

struct OnboardingTest : AppTest {
  OnboardingTest() { Service<TankModels>().wanted = true; }

  void StartNewDevice(Platform platform) {
    Service<Device>().platform = platform;
    ASSERT_TRUE(PlayUntil([&] { return Voice() != nullptr; }));
  }

  MessageSequenceWindow* Voice() { return world.FindFirst<MessageSequenceWindow>(); }
  bool Says(int message) { return Voice() && Voice()->Current() >= message; }
  std::string Text() { return ui.TextOf(Voice(), "_messageLabel"); }
  TankController& Own() { return *Ref(Session().LocalController()); }
  TankController& Enemy() {
    const auto& tanks = Session().SpawnedOnClient();
    return **std::ranges::find_if(tanks, [](const auto& tank) { return !tank->IsOwnTank(); });
  }
  bool HasReward() { return world.FindFirst<TutorialRewardWindow>() != nullptr; }

  // Steps on until `done`, and takes a picture every two seconds.
  bool Play(const std::function<bool()>& done, double seconds,
            const std::function<void()>& act = {}) {
    return PlayUntil(
        [&] {
          if (done()) return true;
          if (act) act();
          if (pictures && Time::Now() - lastPicture > 2) {
            lastPicture = Time::Now();
            photographer.Save(fmt::format("first_minute_{:02}", shot++));
          }
          return false;
        },
        seconds);
  }

  // To the enemy from where the gun points, in degrees.
  float MissedBy() {
    return SignedAngle(Own().Turret().Forward(), Enemy().Position() - Own().Position(), kUp);
  }
  void DragTowardsEnemy() {
    const float way = Clamp(MissedBy() * 4, -60, 60);
    if (std::abs(MissedBy()) < 1) return;
    right.Press({900, 360});
    right.MoveBy({way, 0}, 4);
    right.Release();
  }
  void LearnWith(const std::function<void(bool)>& drive, const std::function<void()>& fire) {
    using enum OnboardingLesson::Message;
    EXPECT_TRUE(Play([&] { return Says(Drive); }, 20));
    drive(true);
    EXPECT_TRUE(Play([&] { return Says(WellDriven); }, 25));
    drive(false);
    EXPECT_TRUE(Play([&] { return Says(Fire); }, 25, [&] { DragTowardsEnemy(); }));
    int frames = 0;
    EXPECT_TRUE(Play([&] { return Says(Quiet); }, 25,
                     [&] {
                       DragTowardsEnemy();
                       if (++frames % 30 == 0) fire();
                     }));
    EXPECT_TRUE(Play([&] { return HasReward(); }, 20));
    EXPECT_LT(Time::Now() - begin, 75) << "It should take a minute";
  }

  ui::Driver ui{world};
  Hand left{world, 0}, right{world, 1};
  Photographer photographer{world};
  bool pictures = false;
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
        if (on) EXPECT_THAT(Text(), HasSubstr("W"));
        input.FeedKey(Key::W, on);
      },
      [&] { left.Stroke(Key::Space); });
  EXPECT_THAT(server->ReceivedRoutes(), IsEmpty()) << "Nothing counts before there is an account";
  Play([] { return false; }, 5);
  ui.Tap(world.FindFirst<TutorialRewardWindow>(), "Continue");
  EXPECT_TRUE(Play([] { return App::State() == App::AppState::Menus; }, 40));
  Settle();
  EXPECT_TRUE(App::GetTutorialsDate(TutorialType::TutorialRewards, 1));
  EXPECT_TRUE(world.Service<Settings>().HasKey("once_V3_GetTutorialTank"));
  EXPECT_EQ(Profile().Stats().Battles, 0);
  const int soft = Profile().SoftCurrency();
  Resync();
  EXPECT_EQ(Profile().SoftCurrency(), soft);
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(OnboardingTest, WithFingers) {
  StartNewDevice(Platform::Android);
  LearnWith(
      [&](bool on) {
        if (!on) return left.Release();
        EXPECT_THAT(Text(), HasSubstr("stick"));
        left.Press({170, 160});
        left.MoveBy({0, 80});
      },
      [&] { right.Tap(GameHud::Find()->Guns().FireButton()); });
}

TEST_F(OnboardingTest, WhoeverDoesNothingIsShownWhatToDo) {
  StartNewDevice(Platform::Linux);
  using enum OnboardingLesson::Message;
  auto& flow = *Ref(world.FindFirst<OnboardingFlow>());
  ASSERT_TRUE(Play([&] { return Says(Drive); }, 20));
  EXPECT_TRUE(Play([&] { return ui.Visible(&flow.Guide(), "_hand/_pointer"); }, 8));
  world.Service<Input>().FeedKey(Key::W, true);
  EXPECT_TRUE(Play([&] { return !ui.Visible(&flow.Guide(), "_hand/_pointer"); }, 1));
  EXPECT_TRUE(Play([&] { return Says(Aim); }, 25));
  world.Service<Input>().FeedKey(Key::W, false);
  auto& guide = flow.Guide();
  EXPECT_TRUE(Play([&] { return guide.ShowsArrow(); }, 10));
  photographer.Save("first_minute_arrow");
  // The enemy comes to where the player looks.
  EXPECT_TRUE(Play([&] { return Says(Fire); }, 60));
  EXPECT_TRUE(Play([&] { return ui.Visible(&flow.Guide(), "_hand/_pointer"); }, 10));
}

TEST_F(OnboardingTest, EscapeAsksAndSkippingLeadsToTheGarage) {
  StartNewDevice(Platform::Linux);
  ASSERT_TRUE(Play([&] { return Says(OnboardingLesson::Drive); }, 20));
  left.Stroke(Key::Escape);
  RunFor(0.5);
  photographer.Save("first_minute_skip");
  left.Stroke(Key::Escape);
  RunFor(0.5);
  EXPECT_EQ(App::State(), App::AppState::Battle);
  ui.Tap(Voice(), "_skipButton");
  ui.Tap(Ref(world.FindFirst<PopUpBuilder>()), "_buttons[1]");
  EXPECT_TRUE(Play([] { return App::State() == App::AppState::Menus; }, 40));
  Settle();
  EXPECT_TRUE(App::GetTutorialsDate(TutorialType::TutorialRewards, 1));
}

}  // namespace
