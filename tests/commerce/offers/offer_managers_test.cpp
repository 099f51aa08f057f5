/*
 * Plays the garage against the local server to test remote and special offers: discounts, carousel
 * cells, popups, store cards and how often the client asks. Apart from a few that only Enter, the
 * tests start inside a running offer with EnterDuring, reach it through its carousel cell, store
 * card or window, and act by taps. Wait and PlayUntil let the game run on, while PassTime jumps
 * ahead by minutes, hours or days, so an offer can end within a test. Tests that spend or claim
 * finish by comparing the client with the server.
 */
#include "app/clock.h"
#include "commerce/offer_carousel/multiple_offers_button.h"
#include "commerce/offers/popups/offer_discount_window.h"
#include "commerce/offers/popups/pack_offer_pop_up_window.h"
#include "commerce/offers/popups/special_offer_popup_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/offers/offer_card.h"
#include "commerce/store/store.h"
#include "commerce/vip/vip_offer_popup.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "local_server/economy/offers.h"
#include "metagame/records/store/special_offer.h"
#include "support/game/offers_test.h"
#include "support/game/reveal.h"

namespace {

using OfferType = HandlerResponses::SpecialOfferType;

constexpr std::string_view kDiscountRoute = "metagame.eventHandler.getSpecialOffers2";

class OfferManagersTest : public OffersTest {
 public:
  SpecialRemoteOfferManager& Specials() { return App::SpecialRemoteOfferManager(); }
  // The level is read at the call: with the turret at level 2 this gives the part of level 3.
  // Nothing checks for a last level, so the equipped tank must have one left.
  std::shared_ptr<BuyablePartUpgrade> NextTurret() {
    const auto tank = Profile().EquippedTank();
    return std::make_shared<BuyablePartUpgrade>(tank, TankPartName::Turret,
                                                tank->PartsUpgrades()[TankPartName::Turret] + 1);
  }
  // Goes round the windows, and with Ask::Never no question has to be tapped away. The wait and
  // Settle come before the return so that callers can read the new balance.
  void Buy(std::shared_ptr<IBuyable> item, Currency currency) {
    App::Purchase(&App::GetInstance(),
                  {.item = std::move(item), .currency = currency, .ask = Ask::Never});
    Wait(0.5);
    Settle();
  }
};

TEST_F(OfferManagersTest, ADiscountIsNeverMissingWhileItIsFetchedAnew) {
  EnterDuring("upgrade", "CheapParts");
  ASSERT_TRUE(PlayUntil([&] { return Specials().Any({OfferType::UPGRADE}); }, 5));
  const auto item = NextTurret();
  for (const Mishap mishap : {Mishap::None, Mishap::Refuse, Mishap::Repeat}) {
    // Set before the refresh, because it applies to the next request on this route. The first pass
    // sets nothing and covers the plain answer.
    if (mishap != Mishap::None) server->Next(std::string(kDiscountRoute), mishap);
    Specials().RefreshUpgradeDiscountOffers();
    // No Wait stands between the two calls, so the second comes before the game has run on from
    // the first.
    Specials().RefreshUpgradeDiscountOffers();
    // Here running out of time is the good result. The condition is watched throughout, so even a
    // short gap is caught, which a single look after the wait could miss.
    const bool vanished = PlayUntil([&] { return Specials().For(*item) == nullptr; }, 3);
    EXPECT_FALSE(vanished) << EnumName(mishap);
    Settle();
  }
}

TEST_F(OfferManagersTest, BothSidesChargeTheDiscountedPrice) {
  EnterDuring("upgrade", "CheapParts");
  ASSERT_TRUE(PlayUntil([&] { return Specials().Any({OfferType::UPGRADE}); }, 5));
  const auto item = NextTurret();
  const int listed = item->BaseStoreInfo().SoftCurrency().Value();
  const int due = App::Store().GetDue(*item, Currency::Soft)->amount;
  // The reduction is rounded down, not the price: for 105 listed, 315 / 10 gives 31, and 74 is
  // due.
  EXPECT_EQ(due, listed - static_cast<int>(listed * 3 / 10));
  const int before = Profile().SoftCurrency();
  Buy(item, Currency::Soft);
  EXPECT_EQ(Profile().SoftCurrency(), before - due);
  ExpectBothSidesAgree();

  ui::Get<GarageBottonBar>()->InterCustomWindow();
  Wait(1);
  ui.Picture("discount_banner");
}

TEST_F(OfferManagersTest, AnOpenOfferStaysWhileTheOthersAreFetched) {
  EnterDuring("remote", "GemRush");
  ASSERT_TRUE(CarouselHas("Gem rush"));
  ui.Picture("offer_carousel");
  TapCell("Gem rush");
  // This Ref is held through the refreshes below, so the later checks concern the same window.
  const Ref popup = ui::Get<DynamicOfferPopupWindow>();
  Wait(0.5);
  EXPECT_EQ(ui.TextOf(popup, "_discountText"), "33% OFF");
  EXPECT_EQ(ui.TextOf(popup, "_buyCurrencyAmountText"), "480");
  ui.Picture("offer_gem_rush");
  // Both managers fetch while the window is open. The title is checked besides the place on the
  // stack, since a window could stay on top and yet be filled with another offer.
  App::RemoteOffersManager().RefreshOffers();
  Specials().RefreshOffers();
  Wait(2);
  EXPECT_TRUE(Stack().IsOnTop(popup));
  EXPECT_EQ(ui.TextOf(popup, "_titleText"), "Gem rush");

  // Three days outlast the offer. Nothing is tapped or dismissed after the jump, so the popup has
  // to close by itself.
  PassTime(TimeSpan::FromDays(3));
  EXPECT_TRUE(PlayUntil([&] { return !popup->ActiveInHierarchy(); }, 5));
  EXPECT_FALSE(CarouselHas("Gem rush"));
}

TEST_F(OfferManagersTest, ACellTellsHowManyAreLeftOfALimitedOffer) {
  EnterDuring("remote", "ShellDepot");
  ASSERT_TRUE(CarouselHas("Shell depot"));
  auto& carousel = *world.FindFirst<MultipleOffersButton>();
  // Gives an empty string both when the cell is not there and when it has no stock text, so the
  // loop below turns on in either case.
  const auto stock = [&]() -> std::string {
    for (auto* cell : carousel.Object().GetComponentsInChildren<SingleOfferCellView>())
      if (ui.TextOf(cell, "_title") == "Shell depot") return ui.TextOf(cell, "_stock");
    return "";
  };
  // Takes at most one step for each offer: with four offers, four steps. If the text is still
  // empty then, the check after the loop fails.
  for (size_t i = 0; i < carousel.OffersData().size() && stock().empty(); ++i) {
    carousel.GoToNextOffer();
    Wait(0.5);
  }
  EXPECT_THAT(stock(), testing::EndsWith(" left"));
  ui.Picture("offer_limited");
}

TEST_F(OfferManagersTest, ASpecialPackAlsoStandsInTheStore) {
  EnterDuring("specialOffer", "Workshop");
  ASSERT_TRUE(CarouselHas("Workshop supplies"));
  EXPECT_TRUE(StoreCard("Workshop supplies").ActiveInHierarchy());
}

TEST_F(OfferManagersTest, AnOfferThatIsUsedUpInTheStoreDoesNotComeByItself) {
  EnterDuring("specialOffer", "Workshop");
  Wait(2);  // Its popup waits until the player is at home.
  // Two purchases use the offer up. The Workshop row in the table of offers counts the same two
  // uses, so both change together.
  for (int use = 0; use < 2; ++use) {
    ui.Tap(StoreCard("Workshop supplies"), "_price");
    ui.Agree();
    EXPECT_FALSE(CollectRewards(*this).empty());
  }
  PressBackToHome();
  // Popups are let in only now, after the last use, so one that appears below cannot date from
  // before it.
  holdsPopups = false;
  // The condition also acts: it dismisses other popups so that the next can come, but leaves the
  // last screen and moving windows alone. The title is compared because this window class serves
  // other offers too. A pass takes the whole time.
  EXPECT_FALSE(PlayUntil(
      [this] {
        for (const auto* popup : world.FindAll<DynamicOfferPopupWindow>())
          if (popup->ActiveInHierarchy() && popup->Offer().Title() == "Workshop supplies")
            return true;
        if (Stack().Count() > 1 && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
        return false;
      },
      30));
}

TEST_F(OfferManagersTest, TheMembersGiftIsPaidOnce) {
  EnterDuring("vipPack", "ClubGift");
  // Membership must still run when the gift is asked for. The date goes into the player's record,
  // and Resync then lets the game read it anew.
  EditPlayer([end = App::ServerTime().AddDays(20)](Json& user) { user.Set("vipEndingDate", end); });
  Resync();
  // An offer can be there before its data, and Setup below needs both. The first half of the
  // condition also guards the call on a null offer.
  ASSERT_TRUE(PlayUntil(
      [&] { return Specials().ActiveVIPOffer() && Specials().ActiveVIPOffer()->GetDyData(); }, 5));
  const auto popup = ui::Get<VipOfferPopup>();
  popup->Setup(Specials().ActiveVIPOffer());
  Stack().AppendWindow(popup);
  ui.Settle();
  ui.Tap(popup, "_claimButton");
  ui.Tap(popup, "_claimButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_TRUE(PlayUntil([&] { return !Specials().ActiveVIPOffer(); }, 5));
  ExpectBothSidesAgree();
}

// The file and offer choose what runs, and the title finds its cell. The file also names the
// picture and the test, so it must be unique and made of letters, digits or underscores.
struct DiscountCase {
  const char *file, *offer, *title;
};
class DiscountTest : public OfferManagersTest, public testing::WithParamInterface<DiscountCase> {};

TEST_P(DiscountTest, LeadsToWhereItCountsAndGoesWhenItEnds) {
  const auto& [file, offer, title] = GetParam();
  EnterDuring(file, offer);
  ASSERT_TRUE(CarouselHas(title));
  TapCell(title);
  const auto window = ui::Get<OfferDiscountWindow>();
  ASSERT_TRUE(Shows(window));
  Wait(0.5);
  ui.Picture(fmt::format("discount_{}", file));
  ui.Tap(window, "_goButton");
  Wait(1);
  EXPECT_FALSE(window->ActiveInHierarchy());
  // Closing the window is not enough: the button must also have opened something above the first
  // screen. Back returns from there before the carousel is searched.
  EXPECT_GT(Stack().Count(), 1);
  PassTime(TimeSpan::FromDays(3));
  Stack().Back();
  Wait(1);
  EXPECT_FALSE(CarouselHas(title));
}

INSTANTIATE_TEST_SUITE_P(Discounts, DiscountTest,
                         testing::Values(DiscountCase{"upgrade", "CheapParts", "Cheaper upgrades"},
                                         DiscountCase{"xspeed", "FastHands", "Faster work"},
                                         DiscountCase{"tank", "TankFair", "Tank fair"}),
                         [](const auto& test) { return std::string(test.param.file); });

TEST_F(OfferManagersTest, APackOfferRunsFromItsFirstShowingAndAsksBeforeItIsLeft) {
  Enter();
  const Def<PackItemData> pack = Catalogue::Current().Find<PackItemData>("Tier3Offer");
  const auto popup = ui::Get<PackOfferPopUpWindow>();
  popup->Init(pack);
  // The first Init fixes the end. Five hours later a second Init must give the same moment, not
  // one five hours later.
  const DateTime end = popup->Offer().end;
  PassTime(TimeSpan::FromHours(5));
  popup->Init(pack);
  EXPECT_EQ(popup->Offer().end, end);
  Stack().AppendWindow(popup);
  ASSERT_TRUE(Shows(popup));
  Wait(0.5);
  ui.Picture("offer_pack_of_rank");
  // The first Back only raises a question, so the popup is still active until Agree answers it.
  popup->Back();
  EXPECT_TRUE(popup->Active());
  ui.Agree();
  EXPECT_TRUE(PlayUntil([&] { return !popup->Active(); }, 5));

  const auto deal = ui::Get<DailyDealOfferPopUpWindow>();
  deal->Setup(*CollectDailyDeal());
  Stack().AppendWindow(deal);
  ASSERT_TRUE(Shows(deal));
  Wait(0.5);
  EXPECT_EQ(ui.TextOf(deal, "_maxUsesText"), "Bought 0/1");
  ui.Picture("offer_deal_of_the_day");
}

// Every offer comes within eight weeks, and never more than a few at a time.
TEST_F(OfferManagersTest, EightWeeksShowEveryOffer) {
  constexpr int kMostAtOnce = 8;
  EnterDuring("remote", "GemRush");
  std::set<std::string> seen;
  // The carousel is looked at once a day, so an offer that began and ended between two looks would
  // count as not seen.
  for (int day = 0; day < 56; ++day) {
    App::RemoteOffersManager().RefreshOffers();
    Specials().RefreshOffers();
    Wait(1);
    const auto cells = OfferCells::All();
    EXPECT_LE(cells.size(), kMostAtOnce) << day;
    for (const OfferCellData& cell : cells) seen.insert(cell.title);
    PassTime(TimeSpan::FromDays(1));
  }
  server->Transact([&](LocalServer::Transaction&) {
    // A new type of offer has to be added here by hand. Titles are compared because cells are
    // gathered by title, and the name is printed on failure.
    for (const char* type : {"remote", "specialOffer", "upgrade", "xspeed", "tank"}) {
      for (const auto& offer : LocalServer::OffersOfType(type))
        EXPECT_TRUE(seen.contains(offer.title.at("en"))) << offer.name;
    }
  });
}

TEST_F(OfferManagersTest, AnIdleHourAsksSeldom) {
  EnterDuring("remote", "GemRush");
  Wait(5);
  // Drops the requests made on entering, so that only the idle hour is counted.
  server->ForgetReceived();
  // Goes in sixty small steps, since one jump of an hour could fold several due refreshes into
  // one.
  for (int minute = 0; minute < 60; ++minute) {
    PassTime(TimeSpan::FromMinutes(1));
    Wait(0.5);
  }
  int offers = 0;
  // The missing first letter lets both "Offer" and "offer" match. Each matching request adds one,
  // and twelve in the hour means one in five minutes on average.
  for (const std::string& route : server->ReceivedRoutes()) offers += route.contains("ffer");
  EXPECT_LE(offers, 12);
}

}  // namespace
