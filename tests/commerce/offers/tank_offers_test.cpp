/*
 * Checks that a tank is never offered in two ways at once when a sale, a set of boxes, a pack with
 * all upgrades or the starter deal compete for it. The tests enter the game during a named
 * calendar event, change the player where needed, and then compare what the carousel and the
 * collected store offers show. A change on the server is followed by Resync before the client is
 * asked.
 */
#include "app/clock.h"
#include "commerce/offers/offer_records.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/store/offers/store_offers.h"
#include "data/tanks/tank_data.h"
#include "engine/base/enum_names.h"
#include "support/game/buyer_test.h"
#include "support/game/offers_test.h"

namespace {

const OfferRows kTankOffers({{.name = "TankOffer",
                              .file = "tankOffer",
                              .offer = "RampartSale",
                              .title = "Rampart",
                              .forMoney = true,
                              // After its sale, the tank may be offered with all upgrades.
                              .isOffered = [](OffersTest& test) {
                                return test.CarouselHas("Rampart") &&
                                       !App::RemoteOffersManager().TankOffers().empty();
                              }}});

struct RivalOffersTest : OffersTest {
  // After some time in the garage, when the offers that the client starts have come, too.
  std::vector<StoreOffer::Kind> OffersOf(const std::string& tank) {
    Wait(5);
    // Keeps one entry per offer, repeats included. A match with a single kind therefore also
    // proves that the tank is offered just once.
    std::vector<StoreOffer::Kind> kinds;
    for (const StoreOffer& offer : CollectStoreOffers())
      if (offer.Tank() && offer.Tank()->AssetName() == tank) kinds.push_back(offer.kind);
    return kinds;
  }
};

TEST_F(RivalOffersTest, ATankOnSaleIsNotOfferedAtAnotherPrice) {
  EnterDuring("tankOffer", "RampartSale");
  EXPECT_THAT(OffersOf("Rampart"), testing::ElementsAre(StoreOffer::Kind::Tank));
}

TEST_F(RivalOffersTest, ATankOfferedWithAllUpgradesIsNotOnSaleBesides) {
  EnterDuring("tankOffer", "RampartSale");
  const auto pack = BuyerTest::Named(App::Packs(), "FullRampart");
  // The record of triggered offers is emptied first, so that the one added below is the only one
  // that counts.
  EditPlayer(
      [](Json& player) { player.Member("extendRecord").Set("triggerOffer", Json(Json::Array{})); });
  App::AddTriggerOffersExiendRecord(
      {{EnumName(pack->Category()), pack->UniqueId(), App::ServerTime()}});
  Settle();
  Resync();
  EXPECT_THAT(OffersOf("Rampart"), testing::ElementsAre(StoreOffer::Kind::FullLevel));
}

TEST_F(RivalOffersTest, ATankThatBoxesBringIsNotSoldBesides) {
  EnterDuring("offerGiftTank", "RampartBoxes");
  EXPECT_TRUE(CarouselHas("Road to Rampart"));
  // The boxes end in this tank, so it must not appear in the store in any form, not even in the
  // sale.
  EXPECT_THAT(OffersOf("Rampart"), testing::IsEmpty());
}

TEST_F(RivalOffersTest, ATankOfTheStarterDealIsSoldOnlyWhenThatHasEnded) {
  EnterDuring("tankOffer", "LongbillSale", {.battles = 40});
  // Starts the starter deal now. While it runs, its tank is held back although the calendar has a
  // sale for it.
  EditPlayer([](Json& player) {
    player.Member("firstPackRecharge").Set("tirggerTime", App::ServerTime());
  });
  Resync();
  EXPECT_THAT(OffersOf("Longbill"), testing::IsEmpty());
  PassTime(Until("offerGiftTank", "LongbillBoxes"));
  Resync();
  PressBackToHome();
  EXPECT_TRUE(CarouselHas("Road to Longbill"));
}

TEST_F(RivalOffersTest, ASaleIsNotAnnouncedWhoseTanksThePlayerOwnsOrMayNotBuy) {
  EnterDuring("tank", "TankFair", {.battles = 40});
  ASSERT_TRUE(CarouselHas("Tank fair"));
  LocalAnnex last;  // Of those that his rank allows.
  // With this tank granted, no tank of the fair is left that he lacks and may buy, so the
  // announcement has to go.
  last.tanks.push_back(BuyerTest::Named(Catalogue::Current().tanks, "Longbill"));
  server->Transact([&](LocalServer::Transaction& t) { t.LedgerOf(kPlayer).Grant(last); });
  Resync();
  PressBackToHome();
  Wait(3);
  EXPECT_FALSE(CarouselHas("Tank fair"));
}

}  // namespace
