/*
 * Tests the weekly check-in, the calendar of the reward event and the offer to follow, against a
 * local server. PassTime brings a new day; the week is then collected by a tap, while the event's
 * reward is fetched by the game and waits to be shown. What was paid is read from the profile and
 * from the collected rewards. Mishaps set with server->Next hit the next call of the named method,
 * so they are set before the step that makes the call.
 */
#include "app/managers.h"
#include "app/requests/check_in.h"
#include "app/scenes.h"
#include "commerce/store/window/store_window.h"
#include "core/device/region.h"
#include "engine/device/device.h"
#include "events/check_in/check_in_popup.h"
#include "events/check_in/check_in_rewards_manager.h"
#include "events/check_in/check_in_rewards_window.h"
#include "events/event_state.h"
#include "events/social_follow/follow_fackbook_popup.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/rewards/popups/new_item_popup.h"
#include "garage/right_panel/garage_right_panel.h"
#include "metagame/records/events/check_in.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

// The week's day is paid by this call, too: when it is refused below, the tap brings no coins.
constexpr char kWeekRoute[] = "metagame.metagameHandler.getCheckinInfo";

struct CalendarsTest : ClaimsTest {
  static Ref<CheckInPopup> Week() { return ui::Get<CheckInPopup>(); }
  // A player who is ready-made with four battles would have checked in already.
  void EnterFirstWeek() {
    Enter({.battles = 3});
    EditPlayer([](Json& record) { record.Set("totalBattles", 4); });
    Resync();
  }
  void OpenWeek() {
    Wait(0.2);
    Settle();  // The calendar is fetched again at midnight.
    ui.Tap(ui::Get<GarageLeftPanel>(), "_dailyLoginButton");
    ASSERT_TRUE(Shows(Week()));
  }
  // Presses the back key until only the home is left.
  void GoHome() {
    // The condition is run again and again, and each run presses back at most once. It waits while
    // a window moves or can't be dismissed, so no press is lost or hits the wrong window.
    ASSERT_TRUE(PlayUntil([&] {
      if (Stack().Count() > 1 && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
      return Stack().Count() == 1 && !ui.WindowsMove();
    }));
  }
};

TEST_F(CalendarsTest, TheWeekPaysEachDayOnceAndStartsAnew) {
  EnterFirstWeek();
  std::vector<int> collected, cycles;
  for (int day = 0; day < 14; ++day) {
    SCOPED_TRACE(day);
    // Day 9 is left out to show that a missed day neither advances the week nor starts it over.
    if (day != 9) {
      OpenWeek();
      if (day == 3) ui.Picture("check_in_week");
      // The second tap must not collect another day. The length of the collected list would show
      // it below.
      ui.Tap(Week(), "_buyButton");
      ui.Tap(Week(), "_buyButton");
      EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
      EXPECT_FALSE(ui.Visible(Week(), "_buyButton"));
      GoHome();
    }
    collected.push_back(static_cast<int>(App::CheckInResult()->collectedList.size()));
    cycles.push_back(App::CheckInResult()->checkinCycleNum);
    PassTime(TimeSpan::FromDays(1));
  }
  // Days 0 to 6 fill the week from 1 to 7, and day 7 starts the next one with 1. Day 8 makes it 2,
  // the missed day 9 leaves it at 2, and day 10 goes on with 3, up to 6 on day 13.
  EXPECT_THAT(collected, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 1, 2, 2, 3, 4, 5, 6));
  EXPECT_EQ(cycles[6], 0);
  EXPECT_EQ(cycles[7], 1);
  ExpectBothSidesAgree();
}

TEST_F(CalendarsTest, MovingWestBringsNoDayOfTheWeekTwice) {
  EnterFirstWeek();
  // Each call moves the clock on from where the last one left it. A result means that a day was
  // paid; a refusal or an error becomes nullptr and counts as not paid.
  const auto pays = [&](TimeSpan later) {
    PassTime(later);
    Resync();
    return Await(App::GetCheckinInfo(true))->ResultOr(nullptr) != nullptr;
  };
  EXPECT_TRUE(pays(TimeSpan::FromDays(6)));  // At noon of the last day.
  // The region is updated right after the device's zone is changed, so that the following
  // check-ins are made with the western zone. From the noon above they come after 13, 21 and 36
  // hours. By the clock the player began with, that is 01:00 and 09:00 of the next day, then
  // midnight, so the second one finds nothing new.
  Service<Device>().timeZone = "-0800";
  ZRV::Region::UpdateInfo();
  EXPECT_TRUE(pays(TimeSpan::FromHours(13)));
  EXPECT_FALSE(pays(TimeSpan::FromHours(8)));  // Midnight is over there, but the day isn't.
  EXPECT_TRUE(pays(TimeSpan::FromHours(15)));
}

TEST_F(CalendarsTest, TheWeekSurvivesABadLineAndMidnight) {
  EnterFirstWeek();
  OpenWeek();
  const int coins = Profile().SoftCurrency();
  server->Next(kWeekRoute, Mishap::Refuse);
  ui.Tap(Week(), "_buyButton");
  // The popup can't be dismissed while the request is under way, so this tells that the refusal
  // has arrived. The button must still work for the second try.
  ASSERT_TRUE(PlayUntil([&] { return Stack().CanDismiss(); }));
  Settle();
  EXPECT_EQ(Profile().SoftCurrency(), coins);

  ui.Tap(Week(), "_buyButton");
  ASSERT_TRUE(PlayUntil([&] { return Profile().SoftCurrency() > coins; }));
  Resync();  // In the middle of the day's animation.
  CollectRewards(*this);
  GoHome();
  // Exactly one day's 1000 coins, although there were two tries and a synchronization during the
  // animation.
  EXPECT_EQ(Profile().SoftCurrency(), coins + 1000);

  OpenWeek();
  ui.Picture("check_in_week_done");
  // The popup stays open over midnight and must offer the new day by itself. After six more days
  // nothing is tapped, and the game has to lead back to the home.
  PassTime(TimeSpan::FromDays(1));
  EXPECT_TRUE(PlayUntil([&] { return ui.Visible(Week(), "_buyButton"); }, 5));
  PassTime(TimeSpan::FromDays(6));
  EXPECT_TRUE(BackAt(1));
}

TEST_F(CalendarsTest, ADaysCashCouponIsAnnouncedAndKept) {
  Enter({.battles = 8});
  PassTime(TimeSpan::FromDays(1));
  OpenWeek();
  EXPECT_TRUE(ui.Visible(Week(), "_items[2]/_cashContent"));
  ui.Picture("check_in_coupon");
  ui.Tap(Week(), "_buyButton");
  CollectRewards(*this);
  EXPECT_FALSE(ui.Visible(Week(), "_items[2]/_cashContent"));
  GoHome();
  Settle();
  EXPECT_FALSE(Profile().DiscountCashCouponId().IsEmpty());

  // Announcements are held back until here, so they can't cover the calendar. The loop then closes
  // whatever comes first, and looks for the new item before pressing back, so as not to close the
  // very popup it waits for.
  holdsPopups = false;
  EXPECT_TRUE(PlayUntil(
      [&] {
        const auto& windows = Stack().Top()->Windows();
        if (!windows.empty() && dynamic_cast<NewItemPopup*>(windows.front().Get())) return true;
        if (Stack().Count() > 1 && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
        return false;
      },
      30));
}

TEST_F(CalendarsTest, AnotherAccountDoesNotFindTheRewardsOfTheLastOne) {
  Enter({.battles = 6});
  const auto data = [] { return App::Get<CheckInRewardsManager>().Data(); };
  ASSERT_TRUE(PlayUntil([&] { return data() != nullptr; }));
  PassTime(TimeSpan::FromDays(1));
  ASSERT_TRUE(PlayUntil([&] { return data() && data()->reward; }));  // It is still to be shown.
  // The reward is fetched but not yet shown when the account changes, which is the moment it could
  // pass to the next player.
  App::ChangeCurrentPlayer(UniqueId::Generate());
  Settle();
  App::GoToMenus();
  Frames(2);
  Settle();
  EXPECT_FALSE(data());
}

TEST_F(CalendarsTest, TheEventPaysAtTheFirstVisitOfEachDay) {
  Enter({.battles = 6});
  auto& manager = App::Get<CheckInRewardsManager>();
  ASSERT_TRUE(PlayUntil([&] { return manager.IsValid(); }));
  int shown = 0;
  for (int day = 1; day <= 14; ++day) {
    SCOPED_TRACE(day);
    const auto before = manager.Data();
    const int vipPoints = Profile().VipPoints();
    PassTime(TimeSpan::FromDays(1));
    // A new fetch is recognized by the data being another object than before, not by its contents.
    // The VIP points must then rise before any screen is opened, so the pay doesn't depend on the
    // showing.
    ASSERT_TRUE(PlayUntil([&] { return manager.Data() != before; }));
    EXPECT_TRUE(PlayUntil([&] { return Profile().VipPoints() > vipPoints; }, 5));
    // The calendar is full, or the reconnect at the league's reset shows the reward by itself.
    if (!manager.Data()->reward) {
      Wait(1);
      GoHome();
      continue;
    }
    // Noted before the screen is opened, because showing the reward clears it from the data, and
    // the test must still know whether a chest is to be collected.
    const bool chest = manager.Data()->chestRewards.has_value();
    if (day == 2) Resync();
    Stack().AppendScreen(Screens::CheckInRewards);
    ASSERT_TRUE(PlayUntil([&] { return Stack().CanDismiss() && !manager.Data()->reward; }));
    if (chest) CollectRewards(*this);
    ASSERT_TRUE(BackAt(2));
    if (++shown == 4) ui.Picture("check_in_event");
    GoHome();
  }
  // Of the 14 days two may go without a reward to open here, for the reasons given in the loop.
  EXPECT_GE(shown, 12);
  ExpectBothSidesAgree();
}

TEST_F(CalendarsTest, TheEventsRewardIsAlsoShownIfItsAnswerIsLost) {
  Enter({.battles = 6});
  ASSERT_TRUE(PlayUntil([] { return App::Get<CheckInRewardsManager>().IsValid(); }));
  for (const bool isComingHome : {false, true}) {
    SCOPED_TRACE(isComingHome);
    // The new day sets off the request, so its answer must be marked as lost before the clock
    // moves. The reward has to appear both when the player stays and when he returns to the menus.
    server->Next("metagame.storeHandler.getCheckInRewards", Mishap::Drop);
    PassTime(TimeSpan::FromDays(1));
    if (isComingHome) App::GoToMenus();
    EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  }
}

TEST_F(CalendarsTest, TheEventsRewardWaitsUntilAfterABattle) {
  Enter({.battles = 6});
  const auto waits = [] {
    const auto& event = App::Get<CheckInRewardsManager>().Data();
    return event && event->reward;
  };
  PassTime(TimeSpan::FromDays(1));
  App::Get<CheckInRewardsManager>().Fetch();
  ASSERT_TRUE(PlayUntil(waits));
  // The reward must outlive this call. The check asks for the manager's data anew and keeps no
  // reference from before.
  App::Get<CheckInRewardsManager>().Destroy();  // It goes with the garage.
  Wait(1);
  EXPECT_TRUE(waits());
}

TEST_F(CalendarsTest, TheHomesButtonsLeadToEachWindow) {
  Enter();
  // Gives the follow offer its end date, and the Resync brings it to the client before the panel's
  // button is tapped.
  Await(App::GetMetagameHandlerClient().UpdateConcernFbRewardEndDate());
  Resync();
  Wait(1);
  ui.Picture("home_with_calendars");
  const auto left = ui::Get<GarageLeftPanel>();
  const std::tuple<const Component*, const char*, AnyRef> entries[] = {
      {left.Get(), "_dailyLoginButton", Week()},
      {left.Get(), "_dailyRewardsButton", ui::Get<CheckInRewardsWindow>()},
      {left.Get(), "_suppliesButton", ui::Get<SupplyBoxesScreen>()},
      {ui::Get<GarageRightPanel>().Get(), "SocialFollowButton", ui::Get<FollowFackbookPopup>()},
      {ui::Get<GarageRightPanel>().Get(), "BattlePackButton", ui::Get<StoreWindow>()}};
  for (const auto& [panel, button, window] : entries) {
    ui.Tap(panel, button);
    EXPECT_TRUE(Shows(window)) << button;
    GoHome();
  }
}

TEST_F(CalendarsTest, FollowingPaysOnceAndAFailureReopensTheOffer) {
  Enter({.battles = 9});
  Await(App::GetMetagameHandlerClient().UpdateConcernFbRewardEndDate());
  const auto popup = ui::Get<FollowFackbookPopup>();
  const int gems = Profile().HardCurrency();
  // The first pass is refused and the second one pays. The popup counts as new in the first pass
  // only, and it closes after both, so the offer has to be opened again.
  for (const bool refused : {true, false}) {
    EXPECT_EQ(FollowFackbookPopup::IsNew(), refused);
    EXPECT_FALSE(Profile().ConcernFb());
    Stack().AppendWindow(popup);
    ASSERT_TRUE(Shows(popup));
    if (refused) ui.Picture("social_follow");
    ui.Tap(popup, "_goFackBookButton");
    EXPECT_FALSE(ui.Visible(popup, "_collectRewardButton"));
    // The button to collect stays hidden at first after the page is visited, and this wait lets it
    // appear.
    Wait(2.1);
    if (refused) server->Next("metagame.metagameHandler.giveConcernFbReward", Mishap::Refuse);
    ui.Tap(popup, "_collectRewardButton");
    ui.Tap(popup, "_collectRewardButton");
    if (!refused) EXPECT_THAT(CollectRewards(*this), testing::SizeIs(3));
    ASSERT_TRUE(BackAt(1));
    Settle();
  }
  // One payment of 50 gems for two passes with two taps each.
  EXPECT_EQ(Profile().HardCurrency(), gems + 50);
  ExpectBothSidesAgree();
  EXPECT_TRUE(Profile().ConcernFb());
}

}  // namespace
