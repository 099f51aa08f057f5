/*
 * Checks the garage's left panel and what hangs on it: entries that unlock with battles, requests
 * sent when it is shown, the VIP badge, the pass card, chest tips and warnings about expiring
 * items. The tests change the profile or move the server's time, let the panel refresh or some
 * frames pass, and then read the widgets or count the requests received. Popups of the day can
 * cover the garage after signing in, so tests that wait for a certain window first clear them
 * through the fixture.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/scenes.h"
#include "app/services.h"
#include "commerce/vip/vip_level_info_window.h"
#include "commerce/vip/vip_notices.h"
#include "data/activity/activity.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/coupon_data.h"
#include "garage/chests/slots/chest_item_ui.h"
#include "garage/chests/slots/chest_slots_window.h"
#include "garage/left_panel/expiry.h"
#include "garage/left_panel/garage_left_panel.h"
#include "metagame/records/events/military_merit.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

struct LeftPanelTest : AppTest {
  GarageLeftPanel& Panel() { return *ui::Get<GarageLeftPanel>(); }
  // Changes the battle count in a copy of the stats and writes it back, leaving the other figures
  // alone. The panel is then refreshed by hand, so the entries can be checked at once.
  void SetBattles(int battles) {
    User::Profile::BattleStats stats = Profile().Stats();
    stats.Battles = battles;
    Profile().SetStats(stats);
    Panel().Refresh();
  }
  // Closes the popups of the day until `window` is on top, or nothing more comes.
  bool Comes(const AnyRef& window) {
    GameScreen::ScreenManager& screens = *App::ScreenManager();
    for (int i = 0; i < 12; ++i) {
      // The base screen counts as one, so more than one means that a window lies over it; waiting
      // for the movement to end keeps `Back` from hitting a half-open window.
      const auto isUp = [&] { return screens.Count() > 1 && !ui.WindowsMove(); };
      if (!PlayUntil(isUp, 3)) return false;
      // Noted before `Back` closes the window. The awaited window is closed too, so a second call
      // tells whether it comes again.
      const bool came = screens.IsOnTop(window);
      screens.Back();
      ui.Settle();
      if (came) return true;
    }
    return false;
  }

  ui::Driver ui{world};
};

TEST_F(LeftPanelTest, EntriesUnlockWithTheBattles) {
  SignIn();
  for (const char* entry : {"_vipButton", "_suppliesButton", "_dailyRewardsButton"})
    EXPECT_FALSE(ui.Visible(Panel(), entry)) << entry;
  // Minus one stands for a warehouse that is not available yet; at 8 battles the frequency is 3.
  EXPECT_EQ(GarageLeftPanel::WarehouseAwakeFrequency(), -1);
  SetBattles(3);
  EXPECT_TRUE(ui.Visible(Panel(), "_suppliesButton"));
  SetBattles(8);
  EXPECT_EQ(GarageLeftPanel::WarehouseAwakeFrequency(), 3);
  // Checked on both sides of the threshold: still locked at 8 battles, open at 9.
  EXPECT_FALSE(GarageLeftPanel::FBUnlocked());
  SetBattles(9);
  EXPECT_TRUE(GarageLeftPanel::FBUnlocked());
  EXPECT_FALSE(GarageLeftPanel::WatchAdUnlockedCondition2());
  SetBattles(12);
  EXPECT_TRUE(GarageLeftPanel::WatchAdUnlocked());
}

TEST_F(LeftPanelTest, AsksForTheMailsOnceInThreeMinutes) {
  constexpr char kRoute[] = "metagame.metagameHandler.getUserEmails";
  SignIn();
  // Signing in already brings the first request, so the `Show` that follows falls within the three
  // minutes.
  ASSERT_TRUE(PlayUntil([&] { return !server->Received(kRoute).empty(); }, 2));
  Panel().Show();
  // The condition can never hold, so this simply lets a second pass in which an unwanted request
  // would arrive.
  ASSERT_FALSE(PlayUntil([] { return false; }, 1));
  EXPECT_EQ(server->Received(kRoute).size(), 1u);
  // One second more than three minutes, after which showing the panel asks again.
  world.Step(181);
  Panel().Show();
  ASSERT_TRUE(PlayUntil([&] { return server->Received(kRoute).size() == 2; }));
}

TEST_F(LeftPanelTest, AsksForTheCheckInOnceWhetherOrNotTheMenusLoadWithAConnect) {
  constexpr char kRoute[] = "metagame.metagameHandler.getCheckinInfo";
  SignInAs({.battles = 30});
  for (const bool forceResync : {false, true}) {
    // Lets late requests from the previous load arrive before the record is cleared, so that the
    // count below belongs to this load alone.
    ASSERT_FALSE(PlayUntil([] { return false; }, 0.2));
    server->ForgetReceived();
    App::GoToMenus(App::MenusScreen::Garage, forceResync);
    Settle();
    ASSERT_FALSE(PlayUntil([] { return false; }, 0.2));
    EXPECT_EQ(server->Received(kRoute).size(), 1u) << forceResync;
    EXPECT_TRUE(ui.Visible(Panel(), "_dailyLoginButton"));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
  }
}

TEST_F(LeftPanelTest, TheVipBadgeFollowsEveryProfileAndTheEndIsToldOnce) {
  SignInAs({.battles = 30});
  const AnyRef ended = ui::Get<VipExpireWindow>();
  EXPECT_FALSE(Comes(ended));
  EXPECT_TRUE(ui.Visible(Panel(), "_noVip"));
  EXPECT_FALSE(ui.Visible(Panel(), "_vipBoxAlert"));
  ui.Picture("left_panel");

  Resync();
  Profile().SetVipEndingDate(App::ServerTime().AddDays(1));
  // The panel picks up the changed profile by itself within a couple of frames; nothing refreshes
  // it here.
  Frames(2);
  EXPECT_TRUE(ui.Visible(Panel(), "_vipLevel"));
  EXPECT_TRUE(ui.Visible(Panel(), "_vipBoxAlert"));
  // Claiming today's chest removes the alert while the VIP time goes on.
  Profile().SetLastVipChestClaimDate(App::ServerTime());
  Frames();
  EXPECT_FALSE(ui.Visible(Panel(), "_vipBoxAlert"));

  // The end is one minute away: not announced before it, announced once it has passed, and not
  // repeated after a resync.
  Profile().SetVipEndingDate(App::ServerTime().AddSeconds(60));
  EXPECT_FALSE(Comes(ended));
  PassTime(TimeSpan::FromMinutes(1));
  EXPECT_TRUE(Comes(ended));
  EXPECT_TRUE(ui.Visible(Panel(), "_noVip"));
  Resync();
  EXPECT_FALSE(Comes(ended));

  Profile().SetVipEndingDate(App::ServerTime().AddSeconds(60));
  PassTime(TimeSpan::FromMinutes(1));
  ASSERT_TRUE(PlayUntil([] { return App::ScreenManager()->WindowsCount() > 0; }, 2));
  // VIP has run out again, but it is renewed while some window is already up. The news must then
  // be dropped, not shown late.
  Profile().SetVipEndingDate(App::ServerTime().AddDays(1));
  EXPECT_FALSE(Comes(ended)) << "Renewed before the news had its turn";

  ui.Tap(Panel(), "_vipButton");
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::VipLevelInfoScreen));
}

TEST_F(LeftPanelTest, ThePassCardShowsTheLevelAndTheWayToTheNext) {
  SignInAs({.battles = 30});
  // No window matches null, so this just closes the popups of the day; the result does not matter.
  Comes(nullptr);
  App::Activity()._militaryMerit = {
      {.round = 7, .contents = {{.target = 100}, {.target = 300}, {.target = 800}}}};
  const struct {
    int scores;
    const char *level, *progress;
  } cases[] = {{100, "Level 1", "0/200"},
               {900, "Level 3", "500/500"},
               {450, "Level 2", "150/500"},
               {99, "Level 0", "99/100"}};
  // The level is the number of targets reached, and the bar covers the step to the next one. With
  // 450 scores, 100 and 300 are passed, so it is level 2 with 450 - 300 = 150 of 800 - 300 = 500.
  // Past the last target the bar stays full at 500/500.
  for (const auto& [scores, level, progress] : cases) {
    Profile().AllMilitaryMeritData()[0] = {.round = 7, .totalScores = scores};
    Panel().UpdatePassPortInfo(true);
    EXPECT_EQ(ui.TextOf(Panel(), "_passPortLevelText"), level);
    EXPECT_EQ(ui.TextOf(Panel(), "_needScoresSlider"), progress);
  }

  Profile().SetVipEndingDate(App::ServerTime().AddDays(3));
  Frames();
  // Forces every entry and mark on, whatever the profile would allow, to picture the panel at its
  // fullest.
  for (SceneObject* entry : ui.Part(Panel(), "Entries").Children()) entry->SetActive(true);
  for (const char* mark : {"_dailyAlert", "_missionsAlert", "_inventoryExpiredAlert"})
    ui.Part(Panel(), mark).SetActive(true);
  ui.Picture("left_panel_full");
  Panel().UpdatePassPortInfo(false);
  EXPECT_FALSE(ui.Visible(Panel(), "_passPortContentGo"));
}

TEST_F(LeftPanelTest, ChestTipsAddUpAndGoTogether) {
  SignIn();
  const auto window = ui::Get<ChestSlotsWindow>();
  const auto slots = window->Object().GetComponentsInChildren<ChestItemUI>();
  window->ChestMissionTips(true, 0, false);
  // The second call adds a tip on slot 2 without removing the one on slot 0. The last argument
  // chooses between the two kinds of tip.
  window->ChestMissionTips(true, 2, true);
  ui.Picture("chest_tips");
  EXPECT_TRUE(ui.Visible(*slots.at(0), "_emptyMissionTip"));
  EXPECT_FALSE(ui.Visible(*slots.at(0), "_missionTip"));
  EXPECT_TRUE(ui.Visible(*slots.at(2), "_missionTip"));
  // Just over five seconds later both are gone, although they were set by separate calls.
  RunFor(5.1);
  EXPECT_FALSE(ui.Visible(*slots.at(0), "_emptyMissionTip"));
  EXPECT_FALSE(ui.Visible(*slots.at(2), "_missionTip"));
}

TEST_F(LeftPanelTest, OnlyTheGearOfAnActivityIsNotedWhenItEnds) {
  SignIn();
  auto decal = Catalogue::Current().tankDecals.begin();
  // Takes a fresh decal on each call, adds it to the inventory with the given rarity and hours
  // left, and runs the check. It returns whether activity gear is about to end and whether an
  // expired item was noted.
  const auto hold = [&](const char* rarity, double hours) {
    const auto gear = *decal++;
    gear->SetRarity(rarity);
    Profile().ConsumableInventory().Add({.id = UniqueId::Generate(),
                                         .itemId = gear->UniqueId(),
                                         .expiresAt = App::ServerTime().AddHours(hours),
                                         .valid = true});
    Expiry::CheckInventoryActivityItem(Profile());
    return std::pair(Expiry::HasEndingActivityItem(Profile()),
                     Profile().Expiredinventory().HasInventoryExpired());
  };
  EXPECT_EQ(hold("Common", -1), std::pair(false, false));
  EXPECT_EQ(hold("ActivityItem", 25), std::pair(false, false));
  // The limit lies between 25 and 23 hours. Items stay in the inventory from call to call, so in
  // the last case the first flag may still come from this one.
  EXPECT_EQ(hold("ActivityItem", 23), std::pair(true, false));
  EXPECT_EQ(hold("ActivityItem", 0), std::pair(true, true));
}

TEST_F(LeftPanelTest, ACouponIsWarnedOfOnceADayFromTheMidnightAfterItsWarningBegins) {
  SignIn();
  const auto coupon = *App::IapDiscountCashCoupons().begin();
  const DateTime today = App::ServerTime().Date();
  const auto hold = [&](UniqueId id, double days) {
    Profile().ConsumableInventory().Add(
        {.id = id, .itemId = coupon->UniqueId(), .expiresAt = today.AddDays(days), .valid = true});
  };
  const UniqueId later = UniqueId::Generate(), sooner = UniqueId::Generate();
  // Days count from today's midnight, so 1.5 is noon tomorrow. The coupon with 3.5 days is too
  // early for a warning and must be missing below.
  hold(UniqueId::Generate(), 3.5);
  hold(later, 2.5);
  hold(sooner, 1.5);
  const auto warned = [&] {
    std::vector<UniqueId> ids;
    for (const auto& item : Expiry::CouponsToWarnOf(Profile())) ids.push_back(item.id);
    return ids;
  };
  // The order is by expiry and not by insertion: `sooner` was added last but is listed first.
  EXPECT_EQ(warned(), (std::vector{sooner, later}));
  // The gate is keyed by the id of the single coupon, so closing it silences that one for today
  // while another of the same kind is still warned of.
  App::Gate(sooner.ToString()).CloseForToday();
  EXPECT_EQ(warned(), std::vector{later});
}

}  // namespace
