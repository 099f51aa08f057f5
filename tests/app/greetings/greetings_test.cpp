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
const Names kHis{
    "XmasEventWindow",       "CheckInRewardsWindow",   "RegressionActivitiesRewardPopup",
    "ChestOpeningView",      "ObtainItemPopupView",    "InventoryActivityExpiredPopup",
    "ItemExpirePopup",       "InventoryExpiredPopup",  "LeagueResetPopUp",
    "TeamFinalRankingPopup", "ClanWarClaimRewardPopUp"};

// So many that sell or announce may begin a visit.
constexpr int kMost = 5;
// The offers and the events repeat after this time.
constexpr int kWeeks = 8;

struct GreetingsTest : AppTest {
  // To the afternoon of this day of the eight weeks.
  void GoToDay(int day) {
    const DateTime now = Time::Device().Utc();
    const LocalServer::Schedule days{.every = LocalServer::Days(7 * kWeeks),
                                     .offset = LocalServer::Days(day + 0.65)};
    PassTime(days.Next(now).start - now);
  }
  // A ready-made player starts the program on a device of his own, on a day with its own events.
  Names GreetingsOf(const std::string& player) {
    publishesGameData = true;
    StartAgain();
    server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = false; });
    Service<Settings>().Open(home / (player + ".json")).value();
    Env().SetGUID(LocalServer::ReadyPlayerId(player).value().ToString());
    Settle();
    return Greetings();
  }
  // Closes whatever opens by itself, until nothing more comes.
  Names Greetings() {
    constexpr double kStep = 0.25, kCalm = 4;
    constexpr int kMostTries = 60;
    Names seen;
    std::vector<Ref<GameScreen::Window>> open;  // One may have opened over another.
    int tries = 0;
    for (double calm = 0; calm < kCalm && tries < kMostTries;) {
      Wait(kStep);
      GameScreen::ScreenManager& stack = *App::ScreenManager();
      if (stack.Count() == 1 && stack.IsActiveScreen(Screens::GarageHome)) {
        calm = AwaitsPopup() ? 0 : calm + kStep;
        tries = 0;
        open.clear();
        continue;
      }
      calm = 0;
      if (ui.WindowsMove()) continue;
      const Ref<GameScreen::Window> top = stack.Top()->Windows().front();
      if (std::ranges::count(open, top) == 0) {
        open.push_back(top);
        seen.push_back(ComponentClass::Of(*top).name);
        Wait(1);
      } else {
        ++tries;
        stack.Back();
      }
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

struct FirstVisits : GreetingsTest, testing::WithParamInterface<int> {
  void ExpectFew(const Names& greetings, int day, std::string_view who) {
    EXPECT_LE(Sales(greetings), kMost)
        << who << " on day " << day << ": " << testing::PrintToString(greetings);
  }
};

// On each day one player comes as every day, another for the first time, whom all that is told once
// still awaits, and a newcomer who has fought a few battles.
TEST_P(FirstVisits, OfADayBeginWithFiveWindowsThatSellOrAnnounceAtMost) {
  constexpr int kDays = 7;
  const int first = GetParam() * kDays;
  GoToDay(first - 1);
  GreetingsOf("veteran");
  for (int day = first; day < first + kDays; ++day) {
    GoToDay(day);
    ExpectFew(GreetingsOf("veteran"), day, "the regular");
    ExpectFew(GreetingsOf(fmt::format("veteran-{}", day + 1)), day, "the guest");
    ExpectFew(GreetingsOf(fmt::format("battles-{}", day)), day, "the newcomer");
  }
}

INSTANTIATE_TEST_SUITE_P(All, FirstVisits, testing::Range(0, kWeeks));

TEST_F(GreetingsTest, ABreakEndsWithFiveSuchWindowsAtMost) {
  for (const int days : {0, 1, 7, 8, 30}) {
    PassTime(TimeSpan::FromDays(days));
    const Names greetings = GreetingsOf("veteran");
    EXPECT_LE(Sales(greetings), kMost) << testing::PrintToString(greetings);
  }
}

}  // namespace
