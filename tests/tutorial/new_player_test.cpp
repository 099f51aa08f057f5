// A new player who presses only what the tutorial asks for, and otherwise fights.
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/scenes.h"
#include "battle/modes/game_status.h"
#include "battle/session/tank_network_manager.h"
#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/storage/settings.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/modes/mode_unlock_controller.h"
#include "local_server/economy/battle_pay.h"
#include "match/leave_battle.h"
#include "match/start_battle_controller.h"
#include "platform/environment/app_environment.h"
#include "support/game/newcomer/asked.h"
#include "tests/tutorial/tutorial_fixture.h"
#include "tutorial/tutorial_phase.h"
#include "tutorial/windows/unlock_function_effects.h"

namespace {

// The request that records a finished step. Its count tells when to restart, and one test refuses
// it.
constexpr char kStep[] = "metagame.userHandler.finishCategoryTutorials";
// By then most of the lessons are over.
constexpr char kSearch[] = "metagame.metagameHandler.getRoomServer";

// Plays the game as a loop of battles. Fight calls GoToBattle, which looks for the next press in a
// fixed order: what the tutorial asks for, then the usual way into a battle, then Back. The battle
// is either a real scene, which is ended at once, or a search that the local server turns into
// finished wins. Each press is added to the trail, which the failure messages print.
struct NewPlayerTest : TutorialTest {
  // The last resort against a mask that stays is never needed.
  ~NewPlayerTest() override { EXPECT_EQ(log.Count("has had nothing to press"), 0) << Trail(); }

  // Every search ends as battles that the player has won.
  void SkipBattles() {
    // The search is answered with an empty reply after the wins are booked, so no battle scene
    // follows from it. The number of battles is read at each call, so a change between fights
    // takes effect.
    server->On(kSearch, [this](LocalServer::Call& call) {
      const Json results =
          Json::Object{{"win", true}, {"kills", 4}, {"score", 400}, {"battlefieldRank", 1}};
      const auto play = Catalogue::Current().Find<PlayData>("FreeForAllSaltpan");
      for (int battle = 0; battle < battlesAtOnce; ++battle)
        LocalServer::EndBattle(call.PlayerLedger(),
                               {.mode = *play->Mode(), .results = results, .play = play});
      return Json();
    });
  }

  template <class Window>
  static Ref<Window> Shown() {
    // A window that was never built and one that is hidden both give null, so callers need one
    // test only.
    const auto window = ui::Find<Window>();
    return window && window->Active() ? window : nullptr;
  }

  bool IsMasked() {
    using Mask = TutorialOverlay::Mask;
    // Looks the overlay up without asking for it to be built; if there is none, nothing is masked.
    const auto overlay = ui::Find<TutorialOverlay>();
    return overlay && std::ranges::any_of(std::array{Mask::Screen, Mask::Window,
                                                     Mask::VoluntaryScreen, Mask::VoluntaryWindow},
                                          [&](Mask mask) { return overlay->IsMaskShown(mask); });
  }

  // What he presses when nothing is asked for: the way into a battle.
  std::optional<Target> WayToBattle() {
    const GameScreen::ScreenManager& screens = *App::ScreenManager();
    // Exactly one screen means that nothing lies over the garage.
    if (screens.IsActiveScreen(Screens::GarageHome) && screens.Count() == 1) {
      // A negative id means no gift is waiting, while 0 is a valid one. If the gift's control is
      // not found, the battle button is pressed instead.
      if (App::Activity().TryGetVictoryGiftFristCanClaimId() >= 0) {
        SceneObject* gift = LookOf(GuideTip::_victoryGiftAvailableTip).control.Find();
        if (gift) return Reach(*gift, "gift");
      }
      return Reach(ui.Part(ui::Get<GarageBottonBar>(), "_battleButton"), "battle");
    }
    if (screens.IsActiveScreen(Screens::SelectionMode)) {
      ModeItem* card = ui::Get<ModeSelectWindow>()->GetModeItem(ModeCardType::FreeForAll);
      const auto target = card ? Reach(card->Object(), "mode") : std::nullopt;
      // He waits until the row rests.
      return target && std::exchange(_cardAt, target->pixel) == target->pixel ? target
                                                                              : std::nullopt;
    }
    if (screens.IsActiveScreen(Screens::LevelSelection))
      return Reach(ui.Part(ui::Get<LevelSelectController>(), "_singleBattleButton"), "start");
    return {};
  }

  // Presses what is asked for, until a battle has begun. After each press there must be something
  // to press again within ten seconds.
  void GoToBattle(const std::function<bool()>& isFighting) {
    // The limit of 120 holds for one battle, and a restart uses up a turn just as a press does.
    for (int presses = 0; !isFighting(); ++presses) {
      ASSERT_LT(presses, 120) << "He never gets into a battle: " << Trail();
      std::optional<Target> target;
      const RealTime start = world.clock.Real();
      ASSERT_TRUE(Wait(
          [&] {
            // Runs before the early returns, so an announcement is noted even while windows move
            // or the server is awaited.
            Watch();
            if (isFighting()) return true;
            if (App::State() != App::AppState::Menus || App::ChangingScene() ||
                App::Connecting() != 0 || ui.WindowsMove())
              return false;
            // The target is assigned inside the condition. What the tutorial asks for is pressed
            // at once, without the pause that the player's own choices get.
            if ((target = WhatIsAsked())) return true;
            // He looks around for a moment first.
            if (Shown<UnlockFunctionEffects>() || Shown<ModeUnlockController>()) return false;
            // Under a mask only an asked-for press counts. Otherwise he waits 2.5 seconds, counted
            // anew for each press, which gives a late tip time to appear.
            if (IsMasked() || world.clock.Real() < start + 2.5) return false;
            if ((target = WayToBattle())) return true;
            // The mode card yields no target while it moves. Without this line he would go back
            // instead of waiting for it.
            if (App::ScreenManager()->IsActiveScreen(Screens::SelectionMode)) return false;
            // Ends the wait with an empty target, which below means Back.
            return App::ScreenManager()->CanDismiss() && App::ScreenManager()->Count() > 1;
          },
          10))
          << "Nothing can be pressed: " << Trail();
      // The wait also ends when the battle begins, and then there is nothing left to press.
      if (isFighting()) return;
      const size_t steps = server->Received(kStep).size();
      // With 2 steps known and 3 received, he restarts and drops the target just found, since the
      // garage is rebuilt. The stored count moves on in the same expression, so one step causes
      // one restart.
      if (restarts && std::exchange(_steps, steps) < steps) {
        trail.emplace_back("restart");
        ComeHome();
        continue;
      }
      trail.push_back(target ? target->name : "back");
      target ? hand.Tap(target->pixel) : App::ScreenManager()->Back();
      Frames(10);
    }
  }

  // Like `PlayUntil`, in long frames.
  bool Wait(const std::function<bool()>& done, double seconds) {
    constexpr double kLongFrame = 0.05;
    const auto& client = App::GetMetagameHandlerClient();
    for (double left = seconds; !done() && left > 0; left -= kLongFrame) {
      // Waits for outstanding replies before each step, so a slow reply does not use up game time.
      EXPECT_TRUE(AwaitPeer([&] { return !client.AwaitsServer(); }));
      world.Step(kLongFrame);
      // Gives the frame back while connecting: only frames outside a connection count towards the
      // limit.
      if (App::Connecting() != 0) left += kLongFrame;
    }
    return done();
  }

  // The garage is built anew, as after a battle or a restart.
  void ComeHome() {
    Resync();
    App::GoToMenus();
    Frames(2);
    App::Get<StartBattleController>().CancelDownloadMap();
    Settle();
  }

  void Fight() {
    trail.push_back(fmt::format("\nbattle {}:", Profile().Stats().Battles + 1));
    // Kept from before the battle, to be compared once the results are in.
    const auto rank = Profile().Rank();
    GoToBattle([&] {
      // Either sign will do, because a skipped search never enters the battle state.
      return App::State() == App::AppState::Battle || !server->Received(kSearch).empty();
    });
    // A failed ASSERT leaves only GoToBattle itself, so the failure has to be checked for here.
    if (HasFatalFailure()) return;
    if (App::State() == App::AppState::Battle) {
      ASSERT_TRUE(PlayUntil([] { return Session().LocalController() != nullptr; }));
      Settle();
      Session().Status()->EndGame(0);
      ASSERT_TRUE(PlayUntil([] { return Session().IsMatchOver(); }));
      LeaveBattle();
      Frames(2);
      Settle();
    } else {
      // The count and the received requests are cleared together. A stale count of 5 would hide
      // the next five steps, and a search still on record would make the next fight look begun
      // already.
      _steps = 0;
      server->ForgetReceived();
      ComeHome();
    }
    // What the results would have noted.
    const int battles = Profile().Stats().Battles;
    const auto note = [&](std::string_view key) {
      // The key ends in the player's id, so the note belongs to this player alone.
      Service<Settings>().SetInt(std::string(key) + Env().PublicGUID(), 1);
    };
    if (battles > 5 && Profile().Rank() != rank)
      note(TutorialController::TriggeredTutorialRankChangedKey);
    if (battles > 15) note(TutorialController::TriggeredTutorialSegmentCompetitionChangedKey);
  }

  void FightToLevelTen() {
    // Stops at any failure, fatal or not; otherwise a player who gains no levels could keep the
    // loop going forever.
    while (Profile().Level() < 10 && !HasFailure()) {
      // After 12 battles a search still brings one more; from 13 on it brings four, which shortens
      // the way to level ten.
      battlesAtOnce = Profile().Stats().Battles < 13 ? 1 : 4;
      Fight();
    }
  }

  // Counts each announcement, and each speech of the hostess.
  void Watch() {
    const auto news = Shown<UnlockFunctionEffects>();
    const std::string now = news ? ui.TextOf(news, "_nameTitle") : "";
    if (!now.empty() && now != _announced) {
      ++announced[now];
      trail.push_back("[" + now + "]");
    }
    // Remembers the title on show, so one that stays for many frames counts once. It turns empty
    // when the window goes, so the same title shown again later counts twice and fails the test.
    _announced = now;
  }

  std::string Trail() const { return fmt::format("{}", fmt::join(trail, " ")); }

  int battlesAtOnce = 1;
  // Whether he leaves the game after each step that is recorded.
  bool restarts = false;
  std::map<std::string, int> announced;

 private:
  std::string _announced;
  size_t _steps = 0;
  // Where the mode card was at the last look. Seen at x 500, 480 and 480 with the same height, it
  // is pressed at the third look.
  Vector2 _cardAt{0};
};

TEST_F(NewPlayerTest, IsLedToLevelTenAndMeetsEachFeatureOnce) {
  Begin(0);
  SkipBattles();
  FightToLevelTen();
  for (const auto& [feature, times] : announced) EXPECT_EQ(times, 1) << feature;
  EXPECT_EQ(announced.size(), 13) << Trail();
}

TEST_F(NewPlayerTest, IsLedOnThoughEachStepIsRefusedOnce) {
  Begin(0);
  SkipBattles();
  // The set lives inside the callback and keeps each category and step already refused. The first
  // request for a pair is refused, and a repeat of it goes through.
  server->SetMischief([refused = std::set<std::string>()](const auto& request) mutable {
    const bool isNew = request.route == kStep &&
                       refused
                           .insert(fmt::format("{} {}", request.body["category"].AsString(),
                                               request.body["finishStep"].AsInt()))
                           .second;
    return isNew ? Mishap::Refuse : Mishap::None;
  });
  FightToLevelTen();
}

TEST_F(NewPlayerTest, IsLedOnThoughHeRestartsAfterEachStep) {
  Begin(0);
  SkipBattles();
  restarts = true;
  FightToLevelTen();
}

}  // namespace
