/*
 * Holds back an answer about a holiday gift until the player is in battle. The coins must then
 * agree with the server at once, while the gift waits to be shown at home. The cases delay the
 * calendar's answer on two days and the crate's claim on one.
 */
#include "app/clock.h"
#include "app/managers.h"
#include "events/xmas/xmas_event_manager.h"
#include "local_server/world/calendar.h"
#include "match/leave_battle.h"
#include "support/game/battle_test.h"

namespace {

constexpr char kCalendarRoute[] = "metagame.storeHandler.getXmasEvent",
               kCrateRoute[] = "metagame.userHandler.claimXmasEventChest";

struct GiftInBattleTest : BattleTest {
  // To an hour of this day of the next calendar.
  void GoToDay(int day) {
    const LocalServer::Schedule schedule{.every = TimeSpan::FromDays(28)};
    // Counted from the start of the next 28 days: day 1 means 25 hours after it.
    PassTime(schedule.Next(App::ServerTime()).start - App::ServerTime() + TimeSpan::FromDays(day) +
             TimeSpan::FromHours(1));
  }
  int CoinsOnServer() { return server->Player(kPlayer)["softCurrency"].AsInt(); }
};

TEST_F(GiftInBattleTest, AGiftWhoseAnswerComesLateIsPaidAtOnceAndShownAfterTheBattle) {
  EditPlayer([](Json& player) { player.Set("totalBattles", 8); });
  const struct {
    const char* delayed;
    int day;
    bool isCrate;
  } cases[] = {{kCalendarRoute, 0, false}, {kCalendarRoute, 1, true}, {kCrateRoute, 1, true}};
  for (const auto& [delayed, day, isCrate] : cases) {
    SCOPED_TRACE(fmt::format("{} on day {}", delayed, day));
    GoToDay(day);
    // Otherwise AwaitRequest could be content with a request from the case before.
    server->ForgetReceived();
    server->Next(delayed, Mishap::Delay);
    Resync();
    AwaitRequest(delayed);
    EnterBattle();
    server->ReleaseDelayed();
    ASSERT_TRUE(PlayUntil([] { return !AwaitsServer(); }));
    EXPECT_EQ(Profile().SoftCurrency(), CoinsOnServer());

    LeaveBattle();
    Settle();
    ASSERT_TRUE(PlayUntil([] { return !AwaitsServer(); }));
    EXPECT_TRUE(App::Get<XmasEventManager>().HasReward());
    // Only a crate has something to show. Taking it also clears it for the next case.
    EXPECT_EQ(App::Get<XmasEventManager>().TakeReward().empty(), !isCrate);
    Resync();
    EXPECT_EQ(Profile().SoftCurrency(), CoinsOnServer());
  }
}

}  // namespace
