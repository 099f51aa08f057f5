/*
 * Plays the gifts that are earned with kills, from the button on the home screen to the collected
 * reward or the mail. Kills and battles are sent to the server directly, and the clock is moved to
 * end a round. Both gift windows open from the same button, so OpenGift is told which one to
 * expect. A new round is known by its eid, which tests copy before they move on.
 */
#include "app/clock.h"
#include "app/managers.h"
#include "events/event_state.h"
#include "events/victory_gift/step_gift_window.h"
#include "events/xmas/xmas_event_manager.h"
#include "garage/right_panel/garage_right_panel.h"
#include "metagame/records/events/check_in.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/mail/mail.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

struct GiftsTest : ClaimsTest {
  // Adds to the total in the record, so kills from the battles of Enter still count.
  void AddKills(int count) {
    EditPlayer([&](Json& user) { user.Set("totalKills", user["totalKills"].AsInt() + count); });
    Resync();
  }
  // The next round of the kill task begins with a battle.
  void FightAfterTheRound() {
    // Lands one second after the round's end. The task must be loaded by now, so callers wait for
    // it first.
    PassTime(App::KillTaskData()->info.endDate - App::ServerTime() + TimeSpan::FromSeconds(1));
    Await(App::GetMetagameHandlerClient().OfflineMatchEnd(
        Json::Object{{"reportId", UniqueId::Generate()}, {"results", Json::Object{{"kills", 1}}}}));
    Resync();
  }
  void OpenGift(const AnyRef& window) {
    Wait(0.5);
    ui.Tap(ui::Get<GarageRightPanel>(), "VictoryGiftButton");
    ASSERT_TRUE(Shows(window));
    Wait(1);
  }
};

TEST_F(GiftsTest, TheVictoryGiftPaysOneStepOrAllOfThem) {
  Enter({.battles = 4});
  ASSERT_TRUE(PlayUntil([] { return App::NoviceRewardContent() != nullptr; }));
  AddKills(12);
  // Resync loads the content anew, so it has to be awaited a second time.
  ASSERT_TRUE(PlayUntil([] { return App::NoviceRewardContent() != nullptr; }));
  const auto window = ui::Get<VictoryGiftWindow>();
  OpenGift(window);
  ui.Picture("victory_gift");
  // The search may also return items that are not active, so they are left out before the first
  // step is tapped.
  for (auto* step : window->Object().GetComponentsInChildren<VictoryGiftItem>())
    if (step->ActiveInHierarchy() && step->Id() == 0) ui.Tap(step, "_tile");
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(1));
  ASSERT_TRUE(Shows(window));
  ui.PressBack();  // Claims what waits, and keeps the window open.
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(1));
  ASSERT_TRUE(Shows(window));
  ui.Picture("victory_gift_claimed");
  ui.PressBack();
  ASSERT_TRUE(BackAt(1));
  ExpectBothSidesAgree();
}

TEST_F(GiftsTest, TheKillTaskGoesFromRoundToRound) {
  Enter();
  ASSERT_TRUE(PlayUntil([] { return App::KillTaskData() != nullptr; }));
  ui.Picture("home_with_kill_task");
  EXPECT_TRUE(KillTaskWindow::HasNewTip(App::KillTaskData()->eid));
  const auto window = ui::Get<KillTaskWindow>();
  OpenGift(window);
  ui.Picture("kill_task");
  ui.PressBack();  // Unlike the victory gift, it closes although a reward waits.
  ASSERT_TRUE(BackAt(1));
  OpenGift(window);
  ui.Tap(window, "_collectButton");
  ui.Tap(window, "_collectButton");
  // Two taps must still pay one reward.
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(1));
  ASSERT_TRUE(Shows(window));
  EXPECT_FALSE(ui.Visible(ui::Get<GarageRightPanel>(), "VictoryGiftButton/_victoryGiftAlert"));
  const UniqueId first = App::KillTaskData()->eid;
  FightAfterTheRound();
  Wait(1);
  PressBackToHome();  // The reconnect may show a reward of the new day.
  // The task can be missing between two rounds, hence the test before its eid is read.
  ASSERT_TRUE(PlayUntil([&] { return App::KillTaskData() && App::KillTaskData()->eid != first; }));
  OpenGift(window);
  ui.Picture("kill_task_second");
  Resync();  // A season of a pass has ended as well.
  ExpectBothSidesAgree();
}

TEST_F(GiftsTest, WhatWasReachedAndNotClaimedInTimeComesByMailOnce) {
  Enter();
  ASSERT_TRUE(PlayUntil([] { return App::KillTaskData() != nullptr; }));
  const UniqueId first = App::KillTaskData()->eid;
  FightAfterTheRound();
  ASSERT_TRUE(PlayUntil([&] { return App::KillTaskData() && App::KillTaskData()->eid != first; }));
  Resync();
  // The holidays have ended as well.
  ASSERT_TRUE(PlayUntil([] {
    const auto holidays = App::Get<XmasEventManager>().Data();
    return holidays && !holidays->enabled;
  }));
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  // Other mail may lie in the box, so only these two titles are counted.
  const auto isOfEvent = [](const App::NewEmailData& mail) {
    return mail.Title() == "Holiday gifts: your rewards" ||
           mail.Title() == "Tank hunt: your rewards";
  };
  // One mail for each event; the Resync above must not bring a second copy.
  EXPECT_EQ(std::ranges::count_if(App::MailboxDatas(), isOfEvent), 2);
}

}  // namespace
