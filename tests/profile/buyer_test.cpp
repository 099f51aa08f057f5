/*
 * Follows a purchase from the question whether it is allowed to the goods a player receives.
 * WhyCantBuy judges a buyable and its contents, a StoreOrder in the player's Orders carries the
 * purchase through its states, and Claim applies the contents to tanks, inventory, currencies or
 * the host. Further cases cover what a purchase costs and from where it is paid: offers, first
 * orders, tokens and tech points.
 */
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "data/packs/coupon_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "support/profile/profile_test.h"

namespace {

using Framework::MakeTask;
using enum User::CantBuyReason;
using Condition = User::LocalProfile::OpenCondition;

// Puts any contents under an empty store info, so that a refusal or a claim depends on the
// contents alone.
struct Bundle : IBuyable {
  Bundle(std::initializer_list<std::shared_ptr<IClaimable>> contents) : contents(contents) {}
  ClaimableList Claimables() override { return contents; }
  BuyableInfo BaseStoreInfo() const override { return {}; }
  ClaimableList contents;
};

struct Buyer : ProfileTest {
  auto Tank(std::string_view name) { return Get<TankData>(name)->CreateItem(); }
  auto Part(TankPartName name) { return player.EquippedTank()->GetBuyablePartUpgrade(name); }
  OrderPtr Order(std::shared_ptr<IBuyable> buyable) {
    const auto order = MakeTask<StoreOrder>(std::move(buyable), Currency::Soft);
    // The order is added without asking CanBuy, which lets tests order the rank-locked Heavy.
    player.Orders().Add(order);
    return order;
  }
};

TEST_F(Buyer, TheFirstBrokenRuleIsTheReason) {
  const auto odd = std::make_shared<IClaimable>();
  const auto pack = std::make_shared<ItemPack>(Get<AmmoData>("Blast")->CreateItem(), 5);
  EXPECT_EQ(player.WhyCantBuy(*Tank("Heavy")), BuyableRankLocked);
  const auto why = [&](Bundle bundle) { return player.WhyCantBuy(bundle); };
  // Heavy is rank-locked too, so this result shows that duplicates are looked for before ranks.
  EXPECT_EQ(why({Tank("Heavy"), Tank("Heavy")}), DuplicatedClaimable);
  EXPECT_EQ(why({Tank("Medium"), Tank("Heavy")}), ClaimableRankLocked);
  // Both calls hold the same contents and their order decides: the unknown item is refused in
  // front and passes behind the ammo.
  EXPECT_EQ(why({odd, pack}), UnknownClaimable);
  EXPECT_EQ(why({pack, odd}), std::nullopt);
}

TEST_F(Buyer, ATankTakesOneUpgradeAtATime) {
  const auto muzzle = Part(TankPartName::Muzzle);
  const OrderPtr order = Order(muzzle);
  // From here the tank refuses other parts but not the muzzle itself. WillClaim lifts that,
  // without waiting for the claim to be made.
  order->Deliver();
  EXPECT_TRUE(player.CanBuy(*muzzle));
  EXPECT_EQ(player.WhyCantBuy(*Part(TankPartName::Turret)), TankBusy);
  EXPECT_EQ(player.Orders().FindByTankUpgradeId(TestId("Muzzle1")), order);
  EXPECT_EQ(player.Orders().WhichContainsAllClaimables({Part(TankPartName::Muzzle)}),
            std::vector{order});
  order->WillClaim(Now());
  EXPECT_TRUE(player.CanBuy(*Part(TankPartName::Turret)));
}

TEST_F(Buyer, WaitsEndWithTheirOrder) {
  Listen(player.Orders().StateChanged, "state");
  Listen(player.Orders().Finished, "finished");
  Listen(player.Orders().Removed, "removed");
  const OrderPtr bought = Order(Tank("Heavy")), refused = Order(Tank("Heavy")),
                 dropped = Order(Tank("Heavy"));
  // The waits are taken before anything happens, to see how each one ends: finished by Buy, failed
  // by Fault and cancelled by Clear.
  const auto waits = std::array{bought->WaitBought(), refused->WaitBought(), dropped->WaitBought()};

  bought->Buy(Now(), Now(), Now());
  EXPECT_TRUE(waits[0]->IsFinished());
  EXPECT_THROW(bought->Buy(Now(), Now(), Now()), InvalidOperationError);
  bought->Claim();
  refused->Fault(OrderError::BuyerCantBuy, TankBusy);
  // Claimed and faulted orders both count as finished; the third is still open and stays until
  // Clear.
  EXPECT_EQ(player.Orders().RemoveFinished(), 2);
  EXPECT_EQ(Heard(), (Lines{"state", "state", "finished", "finished", "removed", "removed"}));
  EXPECT_EQ(waits[1]->Exception().Message(), "BuyerCantBuy: TankBusy");

  player.Orders().Clear();
  EXPECT_TRUE(waits[2]->IsCancelled());
  // A wait asked for after the fault, on an order already removed, reports the failure as well.
  EXPECT_TRUE(refused->WaitBought()->IsFaulted());
  EXPECT_EQ(log.Errors(), Lines{});
}

TEST_F(Buyer, AClaimAppliesEachKind) {
  const auto tank = player.EquippedTank();
  const auto coupon = [&] { return Get<PackCouponData>("Tenth")->CreateItem(); };
  const auto ada = Get<CommanderData>("Ada")->CreateCommanderItem();
  // Claim hands over Heavy although its rank is locked, so the check has to come before it. The
  // star upgrades are listed in rising order and end at star 2, with the details shown once. The
  // coupon is listed twice but leaves one pending and one event.
  Bundle all{Tank("Heavy"),
             std::make_shared<ItemPack>(Get<AmmoData>("Blast")->CreateItem(), 25),
             Part(TankPartName::Muzzle),
             tank->GetBuyableTechTreeUpgrade(TestId("Node")),
             ada->GetBuyableStarUpgrade(1),
             ada->GetBuyableStarUpgrade(2),
             coupon(),
             coupon()};
  Listen(player.TankPurchased, "tank");
  Listen(player.TankUnlocked, "unlocked");
  Listen(player.PartsUpgrade, "part");
  Listen(player.EquippedTechNodeChanged, "node");
  Listen(player.DiscountCouponChanged, "coupon");
  player.Claim(all);

  EXPECT_EQ(Heard(), (Lines{"tank", "unlocked", "part", "node", "coupon"}));
  EXPECT_EQ(host->calls, (Lines{"PartUpgraded", "ShowCommanderDetails"}));
  EXPECT_EQ(player.MaxTankTier(), 5);
  EXPECT_EQ(inventory.GetAmount(Get<AmmoData>("Blast")->CreateItem()), 25);
  EXPECT_EQ(tank->PartsUpgrades().Muzzle(), 1);
  EXPECT_EQ(host->roles[TestId("Ada")].star, 2);
  EXPECT_FALSE(host->roles[TestId("Ada")].expiresAt);
  EXPECT_EQ(player.PendingDiscountCoupons().Count(), 1);
}

TEST_F(Buyer, TimedShredsComeBackWhenTheirShopOpens) {
  const Def<PackItemData> coins = Get<PackItemData>("Coins");
  coins->SetTankShredHasActiveTime(true);
  player.Claim(*coins->CreateItem());
  EXPECT_EQ(player.TankShredCurrency(), 0);
  // The same pack gave no shreds before this window was set and gives 5 now that the current time
  // lies inside it.
  User::Activity::Current().TankShredHasActiveTime = {Now().ToString(),
                                                      Now().AddHours(1).ToString()};
  player.Claim(*coins->CreateItem());
  EXPECT_EQ(player.TankShredCurrency(), 5);
  EXPECT_EQ(player.SoftCurrency(), 1200);
}

TEST_F(Buyer, ARenewalGrantsOnlyTimeAndAfterALapseTheBonus) {
  User::Activity::Current().RenewSubscriptionBonus.emplace().hardCurrency = 100;
  // The first purchase brings hard currency to 59. After 31 days the 30 days of VIP have lapsed,
  // so the second adds the bonus and not the pack's currency: 59 + 100 = 159. The third comes
  // after another lapse and adds time alone, so the bonus is paid once.
  for (const int hard : {59, 159, 159}) {
    player.Claim(*Get<PackItemData>("Monthly")->CreateItem());
    EXPECT_EQ(player.HardCurrency(), hard);
    EXPECT_EQ(player.VipEndingDate(), Now().AddDays(30));
    Pass(TimeSpan::FromDays(31));
  }
  EXPECT_EQ(host->shown, (std::vector<ObtainedItem>{{ObtainedItem::Kind::HardCurrency, 100}}));
}

TEST_F(Buyer, AnOfferIsForItsTiersAndLevelsOnly) {
  const auto price = [&](const char* name) {
    return Tank(name)->StoreInfo().GetCost(Currency::Soft);
  };
  player.Discounts().AddOffer({.StartDate = Now(),
                               .EndDate = Now().AddDays(1),
                               .Discounts = {std::make_shared<SimpleDiscount>(0.25f)},
                               .ActiveCondition = {{.playerLevel = 2, .tankTier = {3, 4}}}});
  EXPECT_EQ(price("Medium"), 1000);
  EXPECT_EQ(player.GetDiscountOpenCondition("tank", {}), 99);
  // Three battles bring level 2 and open the offer: 1000 less a quarter is 750. Heavy is outside
  // the offer's tiers and keeps its 2000.
  player.SetStats({.Battles = 3});
  EXPECT_EQ(price("Medium"), 750);
  EXPECT_EQ(price("Heavy"), 2000);
}

TEST_F(Buyer, TheFirstOrderDecidesWhoCountsAsPaying) {
  struct Case {
    std::optional<int> minutesBeforeEnd;
    Condition forPayers, forOthers;
  };
  using enum Condition;
  // The offer ran for the 60 minutes up to now. A first order 90 minutes ago came before it, so
  // the buyer counts as paying. At 40 minutes the condition asked for comes back unchanged. At 20
  // minutes, or with no order at all, the buyer still counts as not paying.
  for (const Case c :
       {Case{{}, Unpay, Unpay}, {20, Unpay, Unpay}, {40, Pay, Unpay}, {90, Pay, Pay}}) {
    User::LocalProfile buyer;
    if (c.minutesBeforeEnd) buyer.SetFirstOrderTime(Now().AddMinutes(-*c.minutesBeforeEnd));
    EXPECT_EQ(buyer.ConvertDiscountCondition(Pay, Now().AddHours(-1), Now()), c.forPayers);
    EXPECT_EQ(buyer.ConvertDiscountCondition(Unpay, Now().AddHours(-1), Now()), c.forOthers);
  }
}

TEST_F(Buyer, CommonTokensMakeUpAShortfallAndAFailedPaymentCostsNothing) {
  struct Case {
    int own, common;
    bool paid;
    int ownLeft, commonLeft;
  };
  const OrderPtr order =
      Order(Get<CommanderData>("Ada")->CreateCommanderItem()->GetBuyableStarUpgrade(1));
  // The price is 10. Own tokens go first: 12 leave 2 and the common ones stay untouched. With 4
  // own, 6 common ones fill the gap and 20 become 14. 4 and 5 make 9, one too few, and both
  // amounts stay as they were.
  for (const Case c : {Case{12, 20, true, 2, 20},
                       {4, 20, true, 0, 14},
                       {0, 20, true, 0, 10},
                       {4, 5, false, 4, 5},
                       {4, 0, false, 4, 0},
                       {0, 0, false, 0, 0}}) {
    // Amounts would add up from case to case without this. A zero is not added, so such a token is
    // missing from the inventory altogether.
    inventory.Clear();
    if (c.own) inventory.Add(Get<TokenData>("AdaPiece")->GetItem(), c.own);
    if (c.common) inventory.Add(Get<TokenData>("AnyPiece")->GetItem(), c.common);
    EXPECT_EQ(player.SetTokenDataAmount(TestId("AdaPiece"), TestId("AnyPiece"), -10, *order),
              c.paid);
    EXPECT_EQ(player.GetTokenDataAmount(TestId("AdaPiece")), c.ownLeft);
    EXPECT_EQ(player.GetTokenDataAmount(TestId("AnyPiece")), c.commonLeft);
  }
}

TEST_F(Buyer, ATanksOwnTechPointsAreSpentFirst) {
  player.SetTechPoints(10);
  player.EquippedTank()->SetTechPoints(4);
  auto purse =
      player.GetTechPoints(*player.EquippedTank()->GetBuyableTechTreeUpgrade(TestId("Node")));
  // The purse holds 10 + 4 = 14 points, and setting more than that throws. Setting 7 spends 7: the
  // tank's own 4 first, then 3 of the player's 10, which leaves 7.
  EXPECT_THROW(purse.SetTechPoints(15), RangeError);
  purse.SetTechPoints(7);
  EXPECT_EQ(player.EquippedTankTechPoints(), 0);
  EXPECT_EQ(player.TechPoints(), 7);
}

}  // namespace
