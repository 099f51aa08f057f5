/*
 * Drives the right-hand window and the side bar of the home screen. The tests enter the home,
 * change the profile and ask which named parts are visible, some of them after letting time pass.
 * Expiry times are set against the server clock, so PassTime can end one item while another lives
 * on. Taps are followed by Settle before a test checks where they led.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/coupons/coupons_window.h"
#include "commerce/store/window/store_window.h"
#include "data/chests/user_chest_slots.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/customs/decorate_window.h"
#include "garage/home/home_fixture.h"
#include "garage/home/right_side_home_window.h"
#include "garage/side_panel/garage_side_bar.h"
#include "metagame/records/user/owned.h"

namespace {

// The pattern has 50 minutes left and the decal three days. After one hour the pattern's label
// must be gone, while the decal's can still be tapped and leads to the decals page.
TEST_F(Home, TheTanksPatternAndDecalTellHowLongTheyLast) {
  Enter();
  const auto side = ui::Get<RightSideHomeWindow>();
  EXPECT_FALSE(ui.Visible(side, "_patternExpiration"));
  const auto pattern = std::dynamic_pointer_cast<TankPatternItem>(
      Catalogue::Current().tankPatterns[0]->CreateItem());
  pattern->SetExpireTime(App::ServerTime().AddMinutes(50));
  Profile().SetEquippedPattern(pattern);
  const auto decal =
      std::dynamic_pointer_cast<TankDecalItem>(Catalogue::Current().tankDecals[0]->CreateItem());
  decal->SetExpireTime(App::ServerTime().AddDays(3));
  Profile().SetEquippedDecal(decal);
  Wait(0.5);
  EXPECT_TRUE(ui.Visible(side, "_patternExpiration"));
  // The side bar ends where these chips begin.
  const auto discount = App::IapDiscountCoupons()[0]->CreateItem();
  discount->SetExpireTime(App::ServerTime().AddDays(2));
  Profile().SetDiscountCoupon(discount);
  const auto gems = App::HcRewardCoupons()[0]->CreateItem();
  gems->SetExpireTime(App::ServerTime().AddDays(2));
  Profile().SetHcRewardCoupon(gems);
  Profile().AddMedal(Catalogue::Current().Find<MedalData>("WeekGold")->UniqueId());
  Wait(0.5);
  ui.Picture("home_worn");

  PassTime(TimeSpan::FromHours(1));
  Wait(1);
  EXPECT_FALSE(ui.Visible(side, "_patternExpiration"));
  ui.Tap(side, "_decalExpiration");
  ui.Settle();
  EXPECT_EQ(ui::Get<DecorateWindow>()->GetCustomsWinowActive(), CustomsKind::Decals);
}

TEST_F(Home, TheChestsButtonTellsWhatWaitsInTheSlots) {
  Enter();
  const auto side = ui::Get<RightSideHomeWindow>();
  // Gives the first of the four labels that is visible, or an empty string, so the comparisons
  // below also fail when no label is shown.
  const auto state = [&] {
    for (const char* text : {"_empty", "_unlock", "_chestTimeRemaining", "_readyToOpen"})
      if (ui.Visible(side, text)) return std::string(text);
    return std::string();
  };
  const UniqueId chest = IdOf(App::Chests()[0]);
  // Empties all slots first, so that slot 0 holds the one chest. Without a start time the chest
  // has no end time either; with one, it ends two hours after the start.
  const auto hold = [&](std::optional<DateTime> opened) {
    UserChestSlots& slots = Profile().ChestSlots();
    for (int slot = 0; slot < slots.Count(); ++slot) slots.UpdateChestSlot(slot, nullptr);
    slots.UpdateChestSlot(
        0, std::make_shared<HeldChest>(chest, opened,
                                       opened ? std::optional(opened->AddHours(2)) : std::nullopt,
                                       std::nullopt, ChestType::Common));
  };
  Profile().ChestSlots().InitializeChestSlots({std::nullopt, std::nullopt});
  EXPECT_EQ(state(), "_empty");
  hold({});
  EXPECT_EQ(state(), "_unlock");
  hold(App::ServerTime());
  EXPECT_EQ(state(), "_chestTimeRemaining");
  ui.Picture("home_chests_waiting");
  // Started three hours ago with two hours to run, the chest was ready an hour ago.
  hold(App::ServerTime().AddHours(-3));
  EXPECT_EQ(state(), "_readyToOpen");
  EXPECT_TRUE(ui.Visible(side, "_chestAlert"));
  EXPECT_FALSE(ui.Visible(side, "_chestsButtonHighlight"));
  Wait(0.5);
  ui.Picture("home_chests_ready");
  ui.Tap(side, "_chestsButton");
  ui.Settle();
  EXPECT_TRUE(Stack().IsOnTop(ui::Get<SupplyBoxesScreen>()));
}

TEST_F(Home, TheChestsButtonComesWithTheFourthBattle) {
  Enter();
  const auto side = ui::Get<RightSideHomeWindow>();
  // Three battles are one too few and four are enough. UpdateChests makes the window take up the
  // new count before the check.
  for (const int battles : {3, 4}) {
    User::BattleStats stats = Profile().Stats();
    stats.Battles = battles;
    Profile().SetStats(stats);
    side->UpdateChests();
    EXPECT_EQ(ui.Visible(side, "_chestsButton"), battles > 3) << battles;
  }
}

TEST_F(Home, TheSideBarShowsTheCouponsAndTheMedalOfTheWeek) {
  Enter();
  const auto bar = ui::Get<GarageSideBar>();
  // Tells the visibility of the chips in a fixed order: discount coupon, gem coupon, medal. The
  // expected vectors below follow that order.
  const auto shown = [&] {
    std::vector<bool> chips;
    for (const char* chip :
         {"_discountCouponButton", "_hcRewardCouponButton", "_tournamentMedalPanel"})
      chips.push_back(ui.Visible(bar, chip));
    return chips;
  };
  EXPECT_EQ(shown(), std::vector({false, false, false}));
  Wait(0.5);
  ui.Picture("home_side_bar");
  ui.Tap(bar, "_goToCouponsWindow");
  ui.Settle();
  ui.Picture("coupons_none");
  ui.PressBack();
  ui.Settle();

  const auto discount = App::IapDiscountCoupons()[0]->CreateItem();
  discount->SetExpireTime(App::ServerTime().AddDays(2));
  Profile().SetDiscountCoupon(discount);
  const auto gems = App::HcRewardCoupons()[0]->CreateItem();
  // Half an hour is less than the 31 minutes that pass at the end, whereas the discount has two
  // days.
  gems->SetExpireTime(App::ServerTime().AddMinutes(30));
  Profile().SetHcRewardCoupon(gems);
  Profile().AddMedal(
      Catalogue::Current().Find<MedalData>("Challenger")->UniqueId());  // This one is for ever.
  // The Challenger medal leaves the third place false; the WeekSilver medal added next turns it
  // true.
  EXPECT_EQ(shown(), std::vector({true, true, false}));
  Profile().AddMedal(Catalogue::Current().Find<MedalData>("WeekSilver")->UniqueId());
  EXPECT_EQ(shown(), std::vector({true, true, true}));
  Wait(0.5);
  ui.Picture("home_countdowns");
  ui.Tap(bar, "_hcRewardCouponButton");
  ui.Settle();
  const auto panel = ui::Get<CouponsWindow>();
  EXPECT_TRUE(ui.Visible(panel, "_storePanel"));
  // The queue is filled while the panel is already open, so Setup is run again to draw it.
  Profile().PendingHcRewardCoupons().Enqueue(App::HcRewardCoupons()[0]->CreateItem());
  Profile().PendingHcRewardCoupons().Enqueue(App::HcRewardCoupons()[0]->CreateItem());
  panel->Setup();
  Wait(0.5);
  ui.Picture("coupons_guest");
  ui.Tap(panel, "_discountCoupon/_button");
  ui.Settle();
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
  Stack().Back();
  ui.Settle();

  PassTime(TimeSpan::FromMinutes(31));
  Wait(1);
  EXPECT_TRUE(shown()[0]);
}

}  // namespace
