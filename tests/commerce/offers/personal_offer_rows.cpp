// The offers of the player's own, streaks, boxes and the small packs of ranks, in the table of all
// offers. Those without a file of their own run together with one that has.
#include "app/menus/gate.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "commerce/offers/conjoined/conjoined_offers_window.h"
#include "commerce/offers/personal/full_level_tank_controller.h"
#include "commerce/offers/personal/small_rank_offers_controller.h"
#include "commerce/offers/popups/pack_offer_pop_up_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "data/packs/pack_item_data.h"
#include "metagame/records/store/offer_streak.h"
#include "support/game/offers_test.h"

namespace {

std::function<void(OffersTest&)> During(const char* file, const char* offer) {
  return [=](OffersTest& test) { test.EnterDuring(file, offer); };
}

// At the noon of that day of the eight weeks of offers.
std::function<void(OffersTest&)> OnDay(int day) {
  return [day](OffersTest& test) {
    // Days count from one and begin at midnight, so day 38 gives an offset of 37.5 days.
    const LocalServer::Schedule weeks{.every = LocalServer::Days(56),
                                      .offset = LocalServer::Days(day - 0.5)};
    const DateTime now = Time::Device().Utc();
    // Time moves before Enter, so the player comes in on the day itself and the offer is there
    // from the start.
    test.PassTime(weeks.Next(now).start - now);
    test.Enter();
  };
}

// The window is looked up when the function runs, since none is open while the rows are being
// built.
std::function<void(OffersTest&)> TapInWindow(const char* button) {
  return [=](OffersTest& test) { test.ui.Tap(test.Stack().Top()->Windows().back(), button); };
}

// Other popups come before it.
void AwaitPopup(OffersTest& test, const AnyRef& popup) {
  test.holdsPopups = false;
  // The popup is looked for before each press of back, so it is not dismissed once it is on top.
  // After twenty rounds the check below fails.
  for (int i = 0; i < 20 && !test.Stack().IsOnTop(popup); ++i) {
    test.ui.PressBack();
    test.Wait(1.5);
  }
  // Holds further popups back again, so that none covers the offer during the steps that follow.
  test.holdsPopups = true;
  EXPECT_TRUE(test.Stack().IsOnTop(popup));
}

// Serves both as the test of being offered and as the source of the id to open. It is empty once
// the pack can no longer be displayed, and value() in the row would then throw.
std::optional<UniqueId> FullLevelRampart() {
  const auto& tanks = App::Get<FullLevelTankController>();
  for (const auto& offer : tanks.OtherTankFullLevelPackTrigger())
    if (offer.Pack->AssetName() == "FullRampart" && tanks.CanDisplay(offer))
      return offer.Pack->UniqueId();
  return std::nullopt;
}

// No row here sets a file, even where one is passed to During, so the test of the end of time
// skips them all.
const OfferRows kPersonalOffers({
    {.name = "TierPack", .title = "TIER III OFFER", .forMoney = true, .enter = OnDay(38)},
    {.name = "WarAid",
     .title = "WAR AID",
     .forMoney = true,
     .enter = During("storeTankShred", "ShredDays")},
    {.name = "FullLevelTank",
     .forMoney = true,
     .open = [](OffersTest&) { EXPECT_TRUE(OfferCells::Open(FullLevelRampart().value())); },
     .enter = OnDay(1),
     .isOffered =
         [](OffersTest& test) {
           // The offer may take a moment to appear. Once it has been bought, the same wait runs to
           // its end before the answer is no.
           return test.PlayUntil([] { return FullLevelRampart().has_value(); }, 5);
         }},
    {.name = "Streak",
     .title = "Victory parade",
     .forMoney = true,
     .buy = TapInWindow("priceButton"),
     .enter = OnDay(10),
     .isOffered =
         [](OffersTest& test) {
           // Counts as offered only until the first purchase, whatever the cell does afterwards.
           // The title is checked first, so front() is not reached without a cell.
           return test.CarouselHas("Victory parade") &&
                  App::RemoteOffersManager().ActiveOfferStreakEvents().front()->BoughtCount() == 0;
         }},
    {.name = "Boxes",
     .title = "Field kitchen",
     .forMoney = true,
     .buy = TapInWindow("_payChristmasBoxItems[0]/_buyButton"),
     .enter = During("offerGift", "Supplies"),
     .isOffered =
         [](OffersTest& test) {
           using enum HandlerResponses::ConjoinedType;
           // As with the streak, one paid box is enough to count the offer as bought.
           return test.CarouselHas("Field kitchen") &&
                  App::RemoteOffersManager().ConjoinedOffersBuyPackIds(Activity).empty();
         }},
    {.name = "SmallRank",
     .forMoney = true,
     .open = [](OffersTest& test) { AwaitPopup(test, Windows::SmallRankOffer.Get()); },
     .enter = [](OffersTest& test) { test.Enter({.battles = 16}); },
     .isOffered =
         [](OffersTest&) {
           return SmallRankOffersController::CanPopup(SmallRankOffersController::GetPackItemData());
         }},
    {.name = "DealPopup",
     .forMoney = true,
     .open =
         [](OffersTest& test) {
           // The deal comes on a day without other popups.
           test.holdsPopups = false;
           // Clears away the waiting popups first, for at most forty rounds.
           for (int i = 0; i < 40 && AwaitsPopup(); ++i) {
             test.Wait(1);
             test.Stack().Back();
           }
           // The gate is opened before the deals are fetched, so the popup that follows finds it
           // open.
           App::Gate(DailyDealOfferPopUpWindow::kGate).Open();
           App::RemoteOffersManager().RefreshDailyDealOffers();
           test.Wait(1);
           AwaitPopup(test, ui::Get<DailyDealOfferPopUpWindow>());
         },
     .enter = [](OffersTest& test) { test.Enter(); },
     .isOffered = [](OffersTest&) { return !CollectDailyDeal()->IsTaken(); }},
});

}  // namespace
