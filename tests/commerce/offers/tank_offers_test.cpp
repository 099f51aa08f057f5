#include "commerce/store/offers/store_offers.h"
#include "data/tanks/tank_data.h"
#include "support/game/buyer_test.h"
#include "support/game/offers_test.h"

namespace {

const OfferRows kTankOffers({{.name = "TankOffer",
                              .file = "tankOffer",
                              .offer = "RampartSale",
                              .title = "Rampart",
                              .forMoney = true}});

struct RivalOffersTest : OffersTest {
  // After some time in the garage, when the offers that the client starts have come, too.
  ptrdiff_t OffersOf(const std::string& tank) {
    Wait(5);
    return std::ranges::count_if(CollectStoreOffers(), [&](const StoreOffer& offer) {
      return offer.Tank() && offer.Tank()->AssetName() == tank;
    });
  }
};

TEST_F(RivalOffersTest, ATankOnSaleIsNotOfferedAtAnotherPrice) {
  EnterDuring("tankOffer", "RampartSale");
  EXPECT_EQ(OffersOf("Rampart"), 1);
}

TEST_F(RivalOffersTest, ATankOfferedWithAllUpgradesIsNotOnSaleBesides) {
  EnterDuring("xspeed", "FastHands");
  EXPECT_EQ(OffersOf("Rampart"), 1);
  PassTime(TimeSpan::FromDays(1));  // Its sale has begun.
  Resync();
  EXPECT_EQ(OffersOf("Rampart"), 1);
}

TEST_F(RivalOffersTest, ATankThatBoxesBringIsNotSoldBesides) {
  EnterDuring("offerGiftTank", "RampartBoxes");
  EXPECT_TRUE(CarouselHas("Road to Rampart"));
  EXPECT_EQ(OffersOf("Rampart"), 0);
}

TEST_F(RivalOffersTest, ATankOfTheStarterDealIsSoldOnlyWhenThatHasEnded) {
  EnterDuring("tankOffer", "LongbillSale", {.battles = 40});
  EXPECT_EQ(OffersOf("Longbill"), 0);
  PassTime(TimeSpan::FromDays(4));
  Resync();
  PressBackToHome();
  EXPECT_TRUE(CarouselHas("Road to Longbill"));
}

TEST_F(RivalOffersTest, ASaleIsNotAnnouncedWhoseTanksThePlayerOwnsOrMayNotBuy) {
  EnterDuring("tank", "TankFair", {.battles = 40});
  ASSERT_TRUE(CarouselHas("Tank fair"));
  LocalAnnex last;  // Of those that his rank allows.
  last.tanks.push_back(BuyerTest::Named(Catalogue::Current().tanks, "Longbill"));
  server->Transact([&](LocalServer::Transaction& t) { t.LedgerOf(kPlayer).Grant(last); });
  Resync();
  PressBackToHome();
  Wait(3);
  EXPECT_FALSE(CarouselHas("Tank fair"));
}

}  // namespace
