/*
 * Checks how a price is read, chosen, scaled, discounted and settled, and how timed offers and
 * coupons take turns. Most tests build a BuyableInfo, from JSON through Price or field by field,
 * then change the shared host (tier, point mode, offer condition) and read the price again. The
 * fixture installs one product, so "_iapId": "Gems" in those texts can be resolved. Offers follow
 * the world's clock, whereas the coupon queue is handed its times directly.
 */
#include "core/server_clock.h"
#include "data/store/coupons.h"
#include "data/store/discount_offer.h"
#include "data/store/due.h"
#include "data/store/iap_id.h"
#include "support/data/definitions_test.h"

namespace {

struct PricesTest : DefinitionsTest {
  PricesTest() {
    InstallDefinitions(
        {{"IapId", R"([{"name": "Gems", "_expectedPriceTier": 5, "_defaultId": "gems",
      "_platformIds": [{"_platform": "Android", "_id": "gems.android"}]}])"}});
  }

  static BuyableInfo Price(std::string_view json) {
    return FromJson<BuyableInfo>(Json::Parse(json).value()).value();
  }
};

struct Goods : IBuyable {
  BuyableInfo BaseStoreInfo() const override { return {}; }
};

// The order of the cases is the order of precedence. A cost of 0 hard still selects Hard, and a
// present "_freeIap" counts even when false, but a token cost of 0 counts as no price.
// "_currencyType" is followed just where that currency has a cost: "hard" beats the product in the
// fifth case and is ignored in the sixth, which has no hard cost. ShownCost does not simply follow
// Currency: the second case is Hard yet shows the 50 shreds.
TEST_F(PricesTest, TheDefaultCurrencyIsTheFirstThatFits) {
  using enum Currency;
  const std::tuple<const char*, Currency, int> cases[] = {
      {"{}", Unknown, -3},
      {R"({"_hardCurrencyCost": 0, "_tankShredsCost": 50})", Hard, 50},
      {R"({"_hardCurrencyCost": 1, "_tankShredsCost": 50, "_iapId": "Gems"})", HardTankShred, -1},
      {R"({"_hardCurrencyCost": 7, "_iapId": "Gems"})", Iap, -1},
      {R"({"_hardCurrencyCost": 7, "_iapId": "Gems", "_currencyType": "hard"})", Hard, -1},
      {R"({"_softCurrencyCost": 9, "_freeIap": true, "_currencyType": "hard"})", Soft, 9},
      {R"({"_freeIap": false, "_techPointsCost": 4})", FreeIap, -2},
      {R"({"_techPointsCost": 4, "_currencyPointsCost": 2})", TechPoints, 4},
      {R"({"_currencyPointsCost": 2, "_tokenCost": {"num": 3}})", PointCurrency, -3},
      {R"({"_tokenCost": {"num": 3}})", Token, -3},
      {R"({"_tokenCost": {"num": 0}})", Unknown, -3},
  };
  for (const auto& [json, currency, shown] : cases) {
    EXPECT_EQ(Price(json).Currency(), currency) << json;
    EXPECT_EQ(Price(json).ShownCost(), shown) << json;
  }
  EXPECT_EQ(GetCurrencyString(HardTankShred), "hardTankShred");
  // A value outside the enum must give a name too.
  EXPECT_EQ(GetCurrencyString(Currency{-1}), "unknown");

  // Both costs are set, so the two getters can disagree: in point mode only the second one prefers
  // points.
  const BuyableInfo either{._hardCurrencyCost = 5, ._currencyPointsCost = 40};
  host.pointMode = true;
  EXPECT_EQ(either.CurrencyPayType(), Hard);
  EXPECT_EQ(either.CurrencyPayTypeCanHasHard(), PointCurrency);
}

// The results fit a factor of 3 * 0.5 = 1.5 with halves going to the even number: 3 gives 4.5 and
// then 4, 5 gives 7.5 and then 8. A cost that was not set stays absent instead of becoming 0.
TEST_F(PricesTest, TheHighestTierScalesAllButTechPoints) {
  const BuyableInfo price{._softCurrencyCost = 3,
                          ._hardCurrencyCost = 5,
                          ._techPointsCost = 3,
                          ._tankTierPriceMultiplier = 0.5f};
  EXPECT_EQ(price.GetCost(Currency::Soft), 3) << "no profile";
  host.maxTankTier = 3;
  EXPECT_EQ(price.GetCost(Currency::Soft), 4);
  EXPECT_EQ(price.GetCost(Currency::Hard), 8);
  EXPECT_EQ(price.GetCost(Currency::TechPoints), 3);
  EXPECT_FALSE(price.PointCurrency().HasValue());
}

// SimpleDiscount takes the percentage off and rounds that part down, stopping at 0 beyond 100 %.
// SocialItemDiscount keeps the percentage and rounds it up. For 25 % and a price of 11, 275
// hundredths give 11 - 2 = 9 and 3. The price of 20000000 lies above 2^24, where a float no longer
// holds every whole number.
TEST_F(PricesTest, DiscountsAreExactForEveryWholePercentage) {
  SetTexts({"off({0})"});
  for (int percent = 0; percent <= 150; ++percent) {
    for (const int price : {0, 1, 3, 11, 20, 180, 1999, 20000000}) {
      // 64 bits are needed: 150 * 20000000 is 3000000000, more than an int holds.
      const int64_t hundredths = int64_t{percent} * price;
      ASSERT_EQ(SimpleDiscount(percent / 100.f).Apply(price),
                std::max<int>(0, price - hundredths / 100))
          << percent << "% off " << price;
      ASSERT_EQ(SocialItemDiscount(percent / 100.f).Apply(price), (hundredths + 99) / 100)
          << percent << "% of " << price;
    }
  }
  EXPECT_EQ(SimpleDiscount(0.25f).Format("off"), "off(25%)");
}

// Without a type the 10 % applies although the condition is not met; giving the discount a type
// makes the condition count.
TEST_F(PricesTest, ATypedDiscountNeedsThePlayerToMeetTheOffersCondition) {
  BuyableInfo price{._softCurrencyCost = 100, ._discount = std::make_shared<SimpleDiscount>(0.1f)};
  host.meetsOfferCondition = false;
  EXPECT_EQ(price.SoftCurrency().Value(), 90);
  price.SetDiscountType("tank");
  EXPECT_EQ(price.SoftCurrency().Value(), 100);
}

TEST_F(PricesTest, WhatIsDueInEachCurrency) {
  BuyableInfo price =
      Price(R"({"_softCurrencyCost": 202, "_hardCurrencyCost": 120, "_techPointsCost": 30,
    "_tankShredsCost": 10, "_currencyPointsCost": 8, "_tokenCost": {"num": 6}, "_isVipMultiplier": true})");
  price.SetDiscount(std::make_shared<SimpleDiscount>(0.5f));
  // A count without multi is ignored, so `single` pays for one.
  const Terms single{.count = 3}, three{.count = 3, .multi = true}, withCard{.card = 0.5f};
  using enum Currency;
  // The 50 % discount comes first, then the count, then the VIP rate. Soft for three is 101 * 3 =
  // 303, and 65 % of that, 196.95, is cut to 196. Soft gets the VIP rate only with multi, while
  // the card halves 101 to 50.5 and rounds up to 51. Tokens, shreds alone and points are not
  // discounted, but in the pair the shreds are: 5 * 3 = 15 next to 60 * 3 = 180 hard, with no VIP
  // rate.
  const std::tuple<Currency, Terms, Due, Due> cases[] = {
      // For anybody, and for a VIP who pays 65 %.
      {Soft, single, {101}, {101}},
      {Soft, three, {303}, {196}},
      {Soft, withCard, {51}, {51}},
      {Hard, single, {60}, {39}},
      {Hard, three, {180}, {117}},
      {Hard, withCard, {60}, {39}},
      {TechPoints, three, {45}, {45}},
      {Token, three, {18}, {18}},
      {TankShred, three, {30}, {30}},
      {PointCurrency, three, {24}, {24}},
      {HardTankShred, three, {15, 180}, {15, 180}},
  };
  for (const auto& [currency, terms, plain, vip] : cases) {
    EXPECT_EQ(DueFor(price, currency, terms, std::nullopt), plain) << EnumName(currency);
    EXPECT_EQ(DueFor(price, currency, terms, 0.65f), vip) << EnumName(currency);
  }
  for (const Currency other : {Unknown, Iap, FreeIap, GlobalTechPoints})
    EXPECT_EQ(DueFor(price, other, {}, {}), std::nullopt);
  EXPECT_EQ(DueFor({._hardCurrencyCost = 100}, Hard, {}, 0.5f), Due{100}) << "not flagged for VIPs";
  // Four times 2^30 is 2^32, so the sum has to stop at INT_MAX instead of wrapping round.
  EXPECT_EQ(DueFor({._hardCurrencyCost = 1 << 30}, Hard, {.count = 4, .multi = true}, {}),
            Due{INT_MAX});
}

TEST_F(PricesTest, TheServersCostsReplaceOursAndItsRecordStaysAsItIs) {
  const BuyableInfo ours = Price(
      R"({"_softCurrencyCost": 9, "_iapId": "Gems", "_quantity": 2, "_deliveryTime": "00:00:05.9"})");
  const BuyableInfo::PurchaseInfo server{.hard = 10,
                                         .hardTankShred = {{.hard = 5, .tankShred = 3}}};

  // Merging twice must change nothing more: hard stays 10 + 5 = 15, the plain cost plus the hard
  // half of the pair. Our soft cost goes because the server names none, while the product (tier
  // 5), the quantity and the delivery time, cut to whole seconds, survive.
  const BuyableInfo merged = ours.MergedWith(server).MergedWith(server);
  EXPECT_FALSE(merged.SoftCurrency().HasValue());
  EXPECT_EQ(merged.HardCurrency().Value(), 15);
  EXPECT_EQ(merged.TankShredCurrency().Value(), 3);
  EXPECT_EQ(merged.GetCost(Currency::Iap), 5);
  EXPECT_EQ(merged.Quantity(), 2);
  EXPECT_EQ(merged.DeliveryTime(), TimeSpan::FromSeconds(5));
}

TEST_F(PricesTest, ProductsHaveAnIdForEachPlatformAndAPriceByTier) {
  EXPECT_EQ(Get<IapId>("Gems")->ToString(), "gems");
  Service<Device>().platform = Platform::Android;
  EXPECT_EQ(Get<IapId>("Gems")->ToString(), "gems.android");
  // Tiers 1 and 50 cost their number less a cent, but the step from 50 to 51 is five dollars, so a
  // price can't be computed from the tier alone.
  for (auto [tier, dollars] :
       {std::pair{0, 0.0}, {1, 0.99}, {50, 49.99}, {51, 54.99}, {86, 899.99}, {120, 999.99}}) {
    EXPECT_EQ(IapId::TierToDollars(tier), dollars);
  }
}

TEST_F(PricesTest, TheFirstActiveOfferGivesItsFirstMatchingDiscountAndTellsWhenItStartsAndEnds) {
  const DateTime now = ServerClock::Now();
  // Its filter refuses everything, so the search has to go on to the next discount of the same
  // offer.
  const auto never = std::make_shared<SimpleDiscount>(
      0.9f, std::vector<SimpleDiscount::Filter>{[](const IBuyable&) { return false; }});
  const auto quarter = std::make_shared<SimpleDiscount>(0.25f);
  DiscountCollection offers;
  const auto half = std::make_shared<SimpleDiscount>(0.5f);
  offers.AddOffer({.StartDate = now.AddDays(1), .EndDate = now.AddDays(2), .Discounts = {half}});
  offers.AddOffer({.EndDate = now, .Discounts = {never, quarter}});
  offers.AddOffer({.EndDate = now});
  int changes = 0;
  // Bound after the offers are added, so the count covers only what Update reports.
  offers.Changed.Bind(&Add(), [&] { ++changes; });

  EXPECT_EQ(offers.For(Goods()), quarter);
  // The second Update finds nothing new and must not raise Changed again. The first round drops
  // both ended offers with one event, and the later round reports the start of the remaining one.
  const auto update = [&] {
    offers.Update();
    offers.Update();
  };
  update();
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(offers.For(Goods()), nullptr);
  EXPECT_EQ(offers.Offers().size(), 1u);
  world.clock.SetDevice(now.AddDays(1.5));
  update();
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(offers.For(Goods()), half);
}

struct HourCoupon : IExpirableCoupon {
  DateTime ExpireTime() const override { return end; }
  void SetExpireTime(DateTime time) override { end = time; }
  TimeSpan Duration() const override { return TimeSpan::FromHours(1); }
  DateTime end;
};

TEST_F(PricesTest, QueuedCouponsRunBackToBack) {
  const DateTime now(2026, 3, 1);
  const auto first = std::make_shared<HourCoupon>(), second = std::make_shared<HourCoupon>(),
             third = std::make_shared<HourCoupon>();
  ExpirableCouponQueue queue;
  EXPECT_EQ(queue.Enqueue(now, nullptr, first), first);
  EXPECT_EQ(queue.Enqueue(now, first, second), first);
  queue.Enqueue(third);

  // Each hour starts where the one before ended: first ends after 60 minutes, second after 120,
  // third after 180. At 150 minutes second has already run out and is passed over. Third still
  // ends at 3 hours, not an hour after it was taken out.
  EXPECT_EQ(queue.DequeNextValid(now.AddMinutes(150), first.get()), third);
  EXPECT_EQ(third->end, now.AddHours(3));
  // Second would now run from hour 3 to hour 4, long past after a day, so nothing valid is left.
  queue.Enqueue(second);
  EXPECT_EQ(queue.DequeNextValid(now.AddDays(1), third.get()), nullptr);
}

}  // namespace
