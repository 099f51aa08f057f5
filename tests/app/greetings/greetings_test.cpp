// How many windows a player has to close before he can go to battle.
#include "app/services.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/home/garage_home.h"
#include "local_server/world/pauses.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace {

using Names = std::vector<std::string>;

// These pay the player, or tell him of what is his. All others sell or announce something.
const Names kHis{"XmasEventWindow",      "CheckInRewardsWindow",  "RegressionActivitiesRewardPopup",
                 "ChestOpeningView",     "ObtainItemPopupView",   "InventoryActivityExpiredPopup",
                 "ItemExpirePopup",      "InventoryExpiredPopup", "LeagueResetPopUp",
                 "TeamFinalRankingPopup"};

struct GreetingsTest : AppTest {
  // A new start of the program, on a day with its own events.
  void Start(std::optional<LocalServer::ReadyPlayer> player = {}) {
    publishesGameData = true;
    StartAgain();
    server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = false; });
    Service<Settings>().Open(home / "settings.json").value();
    if (player) server->MakePlayer(kPlayer, *player);
    SignIn();
  }
  // Closes whatever opens by itself, until nothing more comes.
  Names Greetings() {
    constexpr double kStep = 0.25, kCalm = 4;
    constexpr int kMostTries = 60;
    Names seen;
    int tries = 0;
    for (double calm = 0; calm < kCalm && tries < kMostTries;) {
      Wait(kStep);
      GameScreen::ScreenManager& stack = *App::ScreenManager();
      if (stack.Count() == 1 && stack.IsActiveScreen(Screens::GarageHome)) {
        calm = AwaitsPopup() ? 0 : calm + kStep;
        tries = 0;
        continue;
      }
      calm = 0;
      if (ui.WindowsMove()) continue;
      if (tries++ == 0) {
        Wait(1);
        seen.push_back(ComponentClass::Of(*stack.Top()->Windows().front()).name);
      }
      stack.Back();
    }
    EXPECT_LT(tries, kMostTries) << seen.back() << " cannot be left";
    return seen;
  }
  void Wait(double seconds) {
    const double end = world.clock.Real().seconds + seconds;
    EXPECT_TRUE(PlayUntil([&] { return world.clock.Real().seconds >= end; }, seconds + 1));
  }
  static long Sales(const Names& greetings) {
    return std::ranges::count_if(
        greetings, [](const std::string& name) { return std::ranges::count(kHis, name) == 0; });
  }

  ui::Driver ui{world};
};

// Some popups come once in a player's life, so his first days bring a few more.
TEST_F(GreetingsTest, NoVisitBeginsWithMoreThanFourWindowsThatSellOrAnnounce) {
  constexpr int kFirstDays = 3;
  Start(LocalServer::ReadyPlayer::Veteran());
  for (int day = 0; day < 28; ++day) {
    if (day > 0) {
      PassTime(TimeSpan::FromDays(1));
      Start();
    }
    const Names greetings = Greetings();
    EXPECT_LE(Sales(greetings), day < kFirstDays ? 6 : 4)
        << "on day " << day << ": " << testing::PrintToString(greetings);
  }
}

struct AfterABreak : GreetingsTest, testing::WithParamInterface<int> {};

TEST_P(AfterABreak, AVisitBeginsWithFive) {
  Start(LocalServer::ReadyPlayer::Veteran());
  Greetings();
  PassTime(TimeSpan::FromDays(GetParam()));
  Start();
  const Names greetings = Greetings();
  EXPECT_LE(Sales(greetings), 5) << testing::PrintToString(greetings);
}

INSTANTIATE_TEST_SUITE_P(All, AfterABreak, testing::Values(8, 38));

struct NewcomersGreetings : GreetingsTest, testing::WithParamInterface<int> {};

TEST_P(NewcomersGreetings, AreFew) {
  Start(LocalServer::ReadyPlayer{.battles = GetParam()});
  const Names greetings = Greetings();
  EXPECT_LE(Sales(greetings), GetParam() < 4 ? 2 : 5) << testing::PrintToString(greetings);
}

INSTANTIATE_TEST_SUITE_P(All, NewcomersGreetings, testing::Values(0, 1, 2, 3, 6, 12));

}  // namespace
