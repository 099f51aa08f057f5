/*
 * Follows a player through the VIP club: joining, the daily box and points, coupons, and what
 * happens when the membership ends. Tests put the player into a state with Become, act through the
 * windows or directly through the store, and then compare the client's profile with the server's
 * record. Much of this is calculated on both sides separately, such as levels, coupons and longer
 * rentals, so ExpectBothSidesAgree and a Resync are the main checks. Time is moved with PassTime,
 * and PlayOut lets requests and animations finish before results are read.
 */
#include "app/requests/rewards.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/coupons/coupons_window.h"
#include "commerce/coupons/use_member_discounts.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/subscription/premium_views.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "commerce/vip/vip_box_info_window.h"
#include "commerce/vip/vip_level_info_window.h"
#include "commerce/vip/vip_notices.h"
#include "commerce/vip/vip_offer_controller.h"
#include "commerce/vip/vip_offer_popup.h"
#include "core/device/region.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/vip_level_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/events/event_system.h"
#include "engine/device/device.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "garage/side_panel/garage_side_bar.h"
#include "local_server/economy/ledger.h"
#include "metagame/records/store/special_offer.h"
#include "profile/inventory/inventory.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "support/game/store_test.h"

namespace {

class VipClubTest : public ShopperTest {
 public:
  VipLevelInfoWindow& OpenClub() {
    Menus().ShowScreen(Screens::VipLevelInfoScreen);
    ui.Settle();
    return *ui::Get<VipLevelInfoWindow>();
  }
  // Books VIP points on both sides, as the reward of a battle pass brings them.
  void Earn(int points) {
    LocalAnnex reward;
    reward.vipPoints = points;
    // The grant is booked straight in the server's ledger, and the same reward is applied to the
    // profile by hand below. With one of the two missing, the sides would differ from here on.
    server->Transact([&](auto& transaction) { transaction.LedgerOf(kPlayer).Grant(reward); });
    Profile().ApplyEmailAnnex(reward, {}, true, false, {});
  }
  // Reads the server's own record, so a test can hold it against Profile().VipPoints(), which the
  // client has worked out for itself.
  int ServerVipPoints() { return server->Player(kPlayer)["vipPoints"].AsInt(); }
};

TEST_F(VipClubTest, APlayerJoinsAndTakesOneBoxEachDay) {
  VipLevelInfoWindow& club = OpenClub();
  EXPECT_EQ(ui.TextOf(club, "_benefits/_battleReward"), "+20%");
  ui.Picture("vip_club_guest");

  // For a guest the claim button opens the plans instead of the box.
  ui.Tap(club, "_claimButton");
  ui.Settle();
  SubscriptionOfferPopUp& plans = *ui::Get<SubscriptionOfferPopUp>();
  ui.Picture("vip_plans");
  ui.Tap(plans, "_plans[1]");
  ui.Tap(plans, "_plansView/_buyButton");
  AnswerPaySheet(*this);
  PlayOut();
  ASSERT_TRUE(Profile().HasVip());
  // Whole days divided by 29 give 1 for 29 to 57 days. A month of 30 days, less the moments since
  // the purchase, counts 29 days and passes, while a week gives 0 and two months give 2.
  EXPECT_EQ((Profile().VipEndingDate() - App::ServerTime()).Days() / 29, 1);
  EXPECT_FALSE(plans.ActiveInHierarchy());
  ui.Picture("vip_club_member");

  for (int day = 0; day < 2; ++day) {
    const int points = ServerVipPoints();
    ui.Tap(club, "_loginPointsButton");
    PlayOut();
    // The gain is checked on the second day only. On the first, the test asks no more than that
    // both sides have the same points.
    if (day == 1) EXPECT_EQ(ServerVipPoints(), points + 5);
    EXPECT_EQ(Profile().VipPoints(), ServerVipPoints());
    EXPECT_FALSE(ui.Visible(club, "_loginPointsButton"));

    ui.Tap(club, "_claimButton");
    // The second tap comes before the first has been answered and must not bring a second box.
    ui.Tap(club, "_claimButton");
    EXPECT_FALSE(CollectRewards(*this).empty());
    PlayOut();
    EXPECT_FALSE(VipLevelInfoWindow::OnReceive());
    // Notes the possessions after the box is taken. A later tap on the same day must leave them as
    // they are.
    const auto held = Holdings(Profile());
    ui.Tap(club, "_claimButton");
    PlayOut();
    EXPECT_EQ(Holdings(Profile()), held);
    ExpectBothSidesAgree();
    EXPECT_TRUE(Menus().IsActiveScreen(Screens::VipLevelInfoScreen));
    if (day == 0) ui.Picture("vip_club_claimed");
    PassTime(TimeSpan::FromDays(1));
    PlayOut();
  }

  // Looks ahead to the next level, whose bonus is 30% instead of 20%. A claim there must take
  // nothing: the third day has begun, and its box is still waiting afterwards.
  ui.Tap(club, "_next");
  EXPECT_EQ(ui.TextOf(club, "_benefits/_battleReward"), "+30%");
  ui.Tap(club, "_claimButton");
  PlayOut();
  EXPECT_TRUE(VipLevelInfoWindow::OnReceive());
}

TEST_F(VipClubTest, ItsDaysMoveToTheDevicesTimeZoneWithoutAnExtraOne) {
  // The record keeps its time zone until a new day starts in the device's zone, and then both move
  // together. After the move west it is the 6th and then the 7th at -0800, but the 7th has already
  // been paid at +1000. The last visit is on the 8th at 01:00 local time, so it pays, and the
  // record changes to -8 * 60 = -480.
  const struct {
    const char* zone;
    double hours;  // Since the visit before.
    int minutes;   // The time zone of the record.
    bool pays;
  } kVisits[] = {
      {"+1000", 0, 0, true},      // On the 5th at 12:00 UTC.
      {"+1000", 10, 600, true},   // On the 5th at 22:00 UTC, the device's 6th.
      {"+1000", 17, 600, true},   // On the 6th at 15:00 UTC, the device's 7th.
      {"-0800", 1, 600, false},   // The player has moved west.
      {"-0800", 17, 600, false},  // On the 7th at 09:00 UTC, also there.
      {"-0800", 24, -480, true},
  };
  for (const auto& [zone, hours, minutes, pays] : kVisits) {
    // The hours add up from visit to visit: 0, 10, 27, 28, 45 and 69 after the start.
    PassTime(TimeSpan::FromHours(hours));
    SCOPED_TRACE(App::ServerTime().ToString());
    // The order matters: the device gets its zone, the region reads it from there, and the new
    // sign-in then carries it to the server.
    Service<Device>().timeZone = zone;
    ZRV::Region::UpdateInfo();
    Resync();
    EXPECT_EQ(Profile().LastLoginTimezoneOffset(), minutes);
    const int points = ServerVipPoints();
    // Asks for the day's points on each visit, also when none are due. The comparison below tells
    // whether the server has paid.
    Await(App::GetVipLoginPoints());
    EXPECT_EQ(ServerVipPoints() > points, pays);
  }
}

TEST_F(VipClubTest, ASubscriptionFromTheStoreLeadsToTheClub) {
  StoreWindow& store = OpenTab(StoreSection::Subscriptions);
  ui.Tap(CardOf("VipYear"), "_price");
  AnswerPaySheet(*this);
  PlayOut();
  EXPECT_TRUE(Profile().HasVip());
  // The store gives way by itself after the purchase, as the club is the next stop.
  EXPECT_FALSE(store.ActiveInHierarchy());
  // The plan's points have reached the next level, whose coupon both sides have booked.
  EXPECT_EQ(Profile().VipLevel()->VipLevel(), 3);
  EXPECT_TRUE(Profile().HcRewardCoupon());
  // The calendar may open first. The player closes it.
  EXPECT_TRUE(PlayUntil(
      [&] {
        // Runs at each step of the wait. It goes back only when another window lies on top and
        // nothing is moving, so it neither interrupts an animation nor leaves the last window.
        const bool isOpen = Menus().IsActiveScreen(Screens::VipLevelInfoScreen);
        if (!isOpen && Menus().Count() > 1 && !ui.WindowsMove()) Menus().Back();
        return isOpen;
      },
      20));
  ExpectBothSidesAgree();
}

TEST_F(VipClubTest, AMemberCollectsEachGemCouponOnceAndUsesTheDiscount) {
  const DateTime now = App::ServerTime();
  // The same coupon is used as the active one and as the waiting one below, so the player owns two
  // of a kind.
  const UniqueId gemCoupon = IdOf(App::HcRewardCoupons()[0]);
  Become([&](Json& player) {
    player.Set("activeCouponId", IdOf(App::IapDiscountCoupons()[0]));
    player.Set("activeCouponExpiringDate", now.AddDays(2));
    player.Set("activeVipHcRewardId", gemCoupon);
    player.Set("activeVipHcRewardExpiringDate", now.AddDays(2));
    player.Set("pendingVipHcRewardsIds", std::vector{gemCoupon});
  });
  // The hint is on while there is a coupon the player has not looked at. Opening the list turns it
  // off, although no coupon has been used.
  EXPECT_TRUE(VipLevelInfoWindow::HasDiscount());
  ui.Tap(OpenClub(), "_couponsButton");
  ui.Settle();
  EXPECT_FALSE(VipLevelInfoWindow::HasDiscount());
  // Searches the list again at each call, because used coupons leave it and the cards move up.
  const auto listed = [] {
    return ui::Get<CouponsListWindow>()->Object().GetComponentsInChildren<CouponListItem>();
  };
  const auto use = [&](int index) {
    ui.Tap(listed().at(index), "_button");
    ui.Settle();
    ui.Tap(ui::Get<UseMemberDiscounts>(), "_useButton");
  };
  // One discount, one active gem coupon and one that waits.
  ASSERT_EQ(listed().size(), 3);
  ui.Picture("vip_coupons_guest");
  // The player is not a member yet, so the tap must not open the window for using a coupon. The
  // list stays on top.
  ui.Tap(listed()[1], "_button");
  EXPECT_TRUE(Menus().IsOnTop(ui::Get<CouponsListWindow>()));

  Become([&](Json& player) { player.Set("vipEndingDate", now.AddDays(3)); });
  Wait(3);
  EXPECT_FALSE(ui.Visible(ui::Get<CouponsListWindow>(), "_dayButton"));
  // The day button is hidden while the gem coupon still has two days. With 0.9 days left it must
  // be there, since it is tapped further down and leads to the window for using the coupon.
  Become([&](Json& player) { player.Set("activeVipHcRewardExpiringDate", now.AddDays(0.9)); });
  Wait(3);
  ui.Picture("vip_coupons");
  ui.Tap(ui::Get<CouponsListWindow>(), "_ruleButton");
  ui.Settle();
  ui.Picture("vip_coupons_rules");
  ui.Tap(ui::Get<CouponsListWindow>(), "_closeRuleButton");
  ui.Settle();
  ui.Tap(ui::Get<CouponsListWindow>(), "_dayButton");
  ui.Settle();
  EXPECT_TRUE(Menus().IsOnTop(ui::Get<UseMemberDiscounts>()));
  Menus().Close(ui::Get<UseMemberDiscounts>());
  ui.Settle();
  const int gems = Profile().HardCurrency();
  // The gem coupons stand behind the discount, so index 1 is right both times: three entries
  // become two and then one, the discount.
  for (const size_t left : {2, 1}) {
    use(1);
    ASSERT_TRUE(PlayUntil([this] { return Menus().IsOnTop(ui::Get<DailyMissionRewardWindow>()); }));
    Wait(0.5);
    ui.Picture("vip_coupon_collected");
    auto& other = ui.Get<Button>(listed()[0], "_button");
    // Sends a hit test to the middle of the other coupon's button while the badge is on screen.
    // The button itself must be found, or the badge would swallow the player's next tap.
    const SceneObject* hit = Service<EventSystem>().Hit(RectOf(other).ScreenRect().Center());
    EXPECT_EQ(hit->GetComponentInParent<Button>(), &other) << "The badge is in the way";
    EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("25"));
    Wait(3);
    EXPECT_EQ(listed().size(), left);
  }
  // Two coupons of 25 gems each.
  EXPECT_EQ(Profile().HardCurrency(), gems + 50);
  ExpectBothSidesAgree();

  // What is left at index 0 is the discount. Using it leads to the store, where the reduced price
  // is shown.
  use(0);
  Wait(1);
  EXPECT_EQ(ui.TextOf(CardOf("Gems480Discounted"), "_price/_amount"), "$7.99");
}

TEST_F(VipClubTest, AMemberFindsHisCouponsAtHome) {
  const DateTime now = App::ServerTime();
  Become([&](Json& player) {
    player.Set("vipEndingDate", now.AddDays(20));
    player.Set("activeCouponId", IdOf(App::IapDiscountCoupons()[0]));
    player.Set("activeCouponExpiringDate", now.AddDays(2));
    player.Set("activeVipHcRewardId", IdOf(App::HcRewardCoupons()[0]));
    player.Set("activeVipHcRewardExpiringDate", now.AddDays(2));
  });
  PlayOut();
  const auto bar = ui::Get<GarageSideBar>();
  EXPECT_FALSE(ui.Visible(bar, "_goToCouponsWindow"));
  ui.Tap(bar, "_discountCouponButton");
  ui.Settle();
  // A member has no need of the way to the subscriptions, and the panel is hidden.
  EXPECT_FALSE(ui.Visible(ui::Get<CouponsWindow>(), "_storePanel"));
  ui.Picture("coupons_member");
  Menus().Back();
  ui.Settle();
  const int gems = Profile().HardCurrency();
  ui.Tap(bar, "_hcRewardCouponButton");
  // The second tap follows at once and must not be paid. The gems are read after a second, but the
  // button gets more time to disappear.
  ui.Tap(bar, "_hcRewardCouponButton");
  Wait(1);
  // Takes the amount from the coupon's data and not from a number in the test.
  EXPECT_EQ(Profile().HardCurrency(), gems + App::HcRewardCoupons()[0]->HcReward());
  ui.Picture("coupon_collected_at_home");
  Wait(3);
  EXPECT_FALSE(ui.Visible(bar, "_hcRewardCouponButton"));
  ExpectBothSidesAgree();
}

TEST_F(VipClubTest, AFormerMemberGetsTheRenewalGiftOnBothSides) {
  // An end in the past makes a former member, as opposed to a player who has not joined before.
  // The moment of the account's creation is sure to be past.
  Become([](Json& player) { player.Set("vipEndingDate", player["createdAt"]); });
  const int gems = Profile().HardCurrency();
  OpenTab(StoreSection::Subscriptions);
  ui.Tap(CardOf("VipMonth"), "_price");
  AnswerPaySheet(*this);
  PlayOut();
  EXPECT_TRUE(Profile().HasVip());
  // The gift for coming back is 30 gems, here paid along with the subscription.
  EXPECT_EQ(Profile().HardCurrency(), gems + 30);
  EXPECT_EQ(Profile().VipPoints(), ServerVipPoints());
  ExpectBothSidesAgree();
}

TEST_F(VipClubTest, WhoIsAtHomeWhenHisTimeEndsIsTold) {
  Become([&](Json& player) { player.Set("vipEndingDate", App::ServerTime().AddMinutes(10)); });
  const auto notice = ui::Get<VipExpireWindow>();
  // Clears away other popups at each step so that the notice can come up, and stops going back
  // once it is open, since that would close it.
  const auto closePopups = [&] {
    if (Menus().Count() > 1 && !notice->ActiveInHierarchy()) Menus().Back();
    return notice->ActiveInHierarchy();
  };
  // Ten minutes are left, so the wait has to run to its end without the notice. It also empties
  // the home screen for the second part.
  EXPECT_FALSE(PlayUntil(closePopups, 60));
  PassTime(TimeSpan::FromMinutes(11));
  EXPECT_TRUE(PlayUntil(closePopups, 10));
}

TEST_F(VipClubTest, WhoJoinsAtHomeGetsTheDaysPointsOfAMember) {
  Wait(3);
  const int points = ServerVipPoints();
  // Buys for gems without a screen, so the player stays at home and the points have to come
  // without a visit to the club.
  App::Store().Buy(NewPack("Vip1"), Currency::Hard);
  EXPECT_TRUE(PlayUntil([&] { return ServerVipPoints() > points; }, 5));
  // An exact sum: at this moment neither points from the pack itself nor a second bonus may have
  // been added.
  EXPECT_EQ(ServerVipPoints(), points + App::UserProfileData().LoginBonusVip());
}

TEST_F(VipClubTest, WhatStandsOpenFollowsTheEndOfAVipsTimeAndUnlimitedEnergy) {
  Become([&](Json& player) {
    // The points set the level, and the membership makes it count: the battle costs 1 energy
    // instead of 2 until the time ends.
    player.Set("vipPoints", 1500);
    player.Set("vipEndingDate", App::ServerTime().AddMinutes(10));
  });
  Menus().ShowScreen(Screens::LevelSelection);
  ui.Settle();
  const Ref levels = ui::Get<LevelSelectController>();
  EXPECT_EQ(ui.TextOf(levels, "_energyCost"), "-1");
  Menus().ShowScreen(Screens::PremiumScreen);
  ui.Settle();
  // This reference is kept across the end of the membership, so the check below sees the open
  // window change and not a new one.
  const Button& buy = ui.Get<Button>(ui::Get<SubscriptionOfferPopUp>(), "_plansView/_buyButton");
  EXPECT_FALSE(buy.Interactable());

  PassTime(TimeSpan::FromMinutes(11));
  // Nothing is opened again after the clock has moved. The windows must notice the end by
  // themselves, also the level selection behind the subscription screen.
  Wait(0.1);
  EXPECT_TRUE(buy.Interactable());
  EXPECT_EQ(ui.TextOf(levels, "_energyCost"), "-2");
  Profile().ApplyChange(FreeEnergyChange(TimeSpan::FromHours(3)));
  Wait(0.1);
  EXPECT_FALSE(ui.Part(levels, "_energyCostContent").ActiveSelf());
}

TEST_F(VipClubTest, WhatIsWornLastsLongerOnBothSidesOnceThePlayerJoins) {
  const DateTime now = App::ServerTime(), end = now.AddDays(7);
  // A guest's pattern has the same end with and without a membership. Joining must move the end
  // that counts for members.
  Become([&](Json& player) {
    player.Set(
        "patterns",
        Json::Array(1, Json::Object{{"id", UniqueId::Generate()},
                                    {"patternId", IdOf(Catalogue::Current().tankPatterns[0])},
                                    {"boughtTime", now},
                                    {"expiresAt", end},
                                    {"expiresAtNoVip", end}}));
  });
  // Hours from the fixed start of the test, or 0 if the player has no pattern, which would fail
  // the checks below with a clear number.
  const auto hoursLeft = [&] {
    const auto worn = Profile().Inventory().Items<TankPatternItem>();
    return worn.empty() ? 0 : (worn[0]->ExpireTime() - now).TotalHours();
  };
  EXPECT_NEAR(hoursLeft(), 7 * 24, 0.01);
  App::Store().Buy(NewPack("Vip1"));
  PlayOut();
  const double promised = hoursLeft();
  // Seven days are 168 hours, so more than 169 must be left after joining.
  EXPECT_GT(promised, 7 * 24 + 1);
  // Up to here the client has promised the longer time. The new sign-in replaces it by the
  // server's own figure, which may differ by 0.01 hours, or 36 seconds.
  Resync();
  EXPECT_NEAR(hoursLeft(), promised, 0.01);
}

// The veteran's 220 points lack 180 to the level that brings gems, and 1130 to the one after it,
// which brings a discount.
TEST_F(VipClubTest, TheCouponsOfLevelsReachedByRewardsComeOnceToBothSides) {
  // Holds the server's record and the profile against the same expectation. The waiting list must
  // stay empty, for an entry there would mean that a level's discount was given a second time.
  const auto expectCoupons = [&](bool gems, bool discount) {
    const Json record = server->Player(kPlayer);
    EXPECT_EQ(!record["activeVipHcRewardExpiringDate"].IsNull(), gems);
    EXPECT_EQ(!record["activeCouponExpiringDate"].IsNull(), discount);
    EXPECT_EQ(Profile().HcRewardCoupon() != nullptr, gems);
    EXPECT_EQ(Profile().DiscountCoupon() != nullptr, discount);
    EXPECT_EQ(record["pendingCouponsIds"].Items().size(), 0);
  };
  // The points stand at 220 + 180 = 400, and neither side may show a coupon yet. The gems come
  // with the next change of 5, at 405.
  Earn(180);
  expectCoupons(false, false);
  server->Transact(
      [&](auto& transaction) { transaction.LedgerOf(kPlayer).Apply(VipPointsChange(5)); });
  Profile().ApplyVipPointsChange(VipPointsChange(5));
  expectCoupons(true, false);

  // The sum is now 1,405, past the 220 + 1,130 = 1,350 that the discount asks for.
  Earn(1000);
  // Signs in twice, since a sign-in looks at the level again and must not hand out its coupons
  // once more.
  for (int round = 0; round < 2; ++round) {
    Resync();
    expectCoupons(true, true);
  }
  ExpectBothSidesAgree();
}

TEST_F(VipClubTest, ALevelReachedByARewardHastensAndCheapensOnBothSidesAtTheSameTime) {
  App::Store().Buy(NewPack("Vip7"));
  PlayOut();
  Earn(6000);
  // The client signs in again when the server refuses a request, so an unchanged count at the end
  // shows that prices and times were accepted.
  const size_t signIns = server->Received("metagame.userHandler.getUser").size();
  for (const char* pack : {"BronzeChest", "GoldChest"}) {
    App::Store().Buy(NewPack(pack));
    PlayOut();
  }
  // The chests and the upgrade are bought at the level the reward has brought. If one side still
  // used the old level, its price or duration would differ.
  const OrderPtr upgrade =
      App::Store().Buy(Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Turret));
  PlayOut();
  // The upgrade must still be running, because the claim below hastens it. One that was already
  // finished would prove nothing.
  ASSERT_EQ(upgrade->State(), OrderState::PendingDelivery);
  App::Store().ClaimOrder(upgrade, true, {}, Analytics::Accelerate::TankUpgrade);
  PlayOut();
  EXPECT_EQ(server->Received("metagame.userHandler.getUser").size(), signIns)
      << "The server has refused something";
  ExpectBothSidesAgree();
}

// The first has run out, and the second has taken its place without the server.
TEST_F(VipClubTest, AGemCouponThatHasRunOutIsNotPaidInPlaceOfTheNext) {
  // The first coupon ends after one hour and the clock moves by two, so it is over while the
  // waiting one is still good.
  const DateTime now = App::ServerTime();
  const UniqueId gemCoupon = IdOf(App::HcRewardCoupons()[0]);
  Become([&](Json& player) {
    player.Set("vipEndingDate", now.AddDays(30));
    player.Set("activeVipHcRewardId", gemCoupon);
    player.Set("activeVipHcRewardExpiringDate", now.AddHours(1));
    player.Set("pendingVipHcRewardsIds", std::vector{gemCoupon});
  });
  PassTime(TimeSpan::FromHours(2));
  PlayOut();
  // An empty waiting list shows that the second coupon has moved up to be the active one.
  EXPECT_EQ(Profile().PendingHcRewardCoupons().Count(), 0);
  ui.Tap(OpenClub(), "_couponsButton");
  ui.Settle();
  // The player has no discount coupon here, so the gem coupon stands first in the list.
  ui.Tap(ui::Get<CouponsListWindow>()->Object().GetComponentsInChildren<CouponListItem>().at(0),
         "_button");
  ui.Settle();
  ui.Tap(ui::Get<UseMemberDiscounts>(), "_useButton");
  EXPECT_THAT(WatchBadge(*this), testing::ElementsAre("25"));
  PlayOut();
  // After one payment nothing may be left. A server that still took the first coupon for the
  // active one would disagree with the client in the comparison below.
  EXPECT_FALSE(Profile().HcRewardCoupon());
  ExpectBothSidesAgree();
}

TEST_F(VipClubTest, TheCouponThatEndsFirstIsWarnedOf) {
  VipRewardExpireWindow& window = *ui::Get<VipRewardExpireWindow>();
  // Gives the profile two fresh coupons that end after the stated days and returns the title of
  // the one the window picks, or "none" if it finds nothing to warn of.
  const auto warning = [&](double discountDays, double gemDays) {
    const auto discount = App::IapDiscountCoupons()[0]->CreateItem();
    const auto gems = App::HcRewardCoupons()[0]->CreateItem();
    discount->SetExpireTime(App::ServerTime() + TimeSpan::FromDays(discountDays));
    gems->SetExpireTime(App::ServerTime() + TimeSpan::FromDays(gemDays));
    Profile().SetDiscountCoupon(discount);
    Profile().SetHcRewardCoupon(gems);
    return window.FiltrateCoupon() ? ui.Get<Text>(window, "_couponTitle").GetText() : "none";
  };
  // Three days ahead is too early for a warning, and 2.9 days is near enough.
  EXPECT_EQ(warning(3, 4), "none");
  EXPECT_EQ(warning(2.9, 4), "480 gems for $7.99 instead of $9.99");
  // A coupon that has already ended is passed over, and the other one still has four days.
  EXPECT_EQ(warning(-1, 4), "none");
  EXPECT_EQ(warning(2, 1), "25 free gems");
  // When both end at the same time, the gems are named.
  EXPECT_EQ(warning(2, 2), "25 free gems");
  ui.Present<VipRewardExpireWindow>("vip_coupon_ends");
}

TEST_F(VipClubTest, TheNoticesAndTheOffer) {
  // As a float, 1.05 is slightly less, about 1.04999995, which makes 4.999995%. The text has to
  // round, since cutting off the fraction would give +4%.
  EXPECT_EQ(VipBonusText(1.05f), "+5%");
  EXPECT_EQ(VipBonusText(1), "+0%");
  ui.Present<VipExpireWindow>("vip_ended");
  ui.Present<VipLevelUpWindow>("vip_level_up");
  ui.Present<VipBoxInfoWindow>("vip_box");
  ui.Present<SubscriptionInfoPopup>("vip_terms");
  ui.Present<ObtainVIPWindow>("vip_obtained", [&](ObtainVIPWindow& window) {
    window.TakeAdvise(*NewPack("Bundle7")->Data());
    // The spaces keep the check from matching part of a longer number.
    EXPECT_THAT(ui.Get<Text>(window, "_message").GetText(), testing::HasSubstr(" 168 "));
  });
  ui.Present<SubscriptionOfferPopUp>("vip_welcome", [&](SubscriptionOfferPopUp& popup) {
    // This type gives no reason for the offer, so the line for it is switched off. The type set
    // next is the one that is shown.
    popup.Init(SubscriptionOfferPopUp::PopUpType::Other, "test");
    EXPECT_FALSE(ui.Part(popup, "_reason").ActiveSelf());
    popup.Init(SubscriptionOfferPopUp::PopUpType::Maps, "test");
    popup.Show();
    // Swaps the views by hand to reach the offer, whose close button is held back: it is missing
    // after 0.1 seconds and there by 5.6.
    ui.Part(popup, "_plansView").SetActive(false);
    ui.Part(popup, "_offerView").SetActive(true);
    Wait(0.1);
    EXPECT_FALSE(ui.Visible(popup, "_closeButton"));
    Wait(5.5);
    EXPECT_TRUE(ui.Visible(popup, "_closeButton"));
  });

  // Builds an offer with three currencies, a tank, a pattern and two chests, which makes seven
  // cells in the popup.
  const auto offer = std::make_shared<HandlerResponses::SpecialRemoteOffer>();
  offer->type = "vipPack";
  offer->finishDate = App::ServerTime().AddDays(1);
  offer->rewards.softCurrency = 5000;
  offer->rewards.hardCurrency = 100;
  offer->rewards.techTreePoints = 50;
  offer->rewards.tanks = {IdOf(Named(Catalogue::Current().tanks, "Anvil"))};
  offer->rewards.patterns = {IdOf(Named(Catalogue::Current().tankPatterns, "Lava"))};
  offer->rewards.chests = {IdOf(Named(App::Chests(), "Silver")),
                           IdOf(Named(App::Chests(), "Gold"))};
  VIPOfferController& box = *ui::Get<VIPOfferController>();
  box.ShowOffer(offer);
  Wait(1);
  ui.Tap(box, "_box");
  ui.Settle();
  std::vector<std::string> titles;
  for (auto* cell :
       ui::Get<VipOfferPopup>()->Object().GetComponentsInChildren<VipOfferRewardItem>())
    titles.push_back(ui.TextOf(cell, "_descriptionOneText"));
  ASSERT_EQ(titles.size(), 7);
  // The cells do not simply follow the order of the offer: the tank comes first, and the gold
  // chest is third although silver is listed before it.
  EXPECT_EQ(titles[0], "Anvil");
  EXPECT_EQ(titles[2], "Gold chest");
  ui.Picture("vip_offer");

  // The offer ends after one day, so at 1.1 days the open popup must have closed by itself.
  PassTime(TimeSpan::FromDays(1.1));
  Wait(1);
  EXPECT_FALSE(ui::Get<VipOfferPopup>()->ActiveInHierarchy());
  // After midnight the server may have a gift of its own.
  EXPECT_EQ(ui.Visible(box, "_box"), App::SpecialRemoteOfferManager().ActiveVIPOffer() != nullptr);
}

}  // namespace
