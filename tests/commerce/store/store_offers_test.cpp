/*
 * Places offers of its own in the remote offers manager and checks how the store lists, draws,
 * sells and drops them. Each takes its id and price from a pack of the catalogue, and the ids are
 * remembered so that the server's offers can be left out of the comparison. Most of what is
 * checked is read from the store's rows and cards, the rest from the manager, the settings and the
 * profile. Several tests call PlayOut first, so that what the server sends does not replace what
 * they place.
 */
#include "app/requests/records/offers.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/streak/offer_streak_popup.h"
#include "commerce/store/offers/offer_card.h"
#include "commerce/subscription/subscription_cards.h"
#include "data/activity/activity.h"
#include "data/chests/chest_data.h"
#include "data/gear/ammo_data.h"
#include "data/packs/remote_offer_data.h"
#include "engine/base/strings.h"
#include "engine/storage/object_template.h"
#include "engine/storage/settings.h"
#include "metagame/records/store/offer_streak.h"
#include "support/game/store_test.h"
#include "ui/build.h"
#include "ui/popups/popup_builder.h"

namespace {

class StoreOffersTest : public ShopperTest {
 public:
  // Puts an offer among those that the manager has fetched. It has the id and the price of a pack
  // of the catalogue, so that the server sells it.
  UniqueId Offer(std::string_view packName, HandlerResponses::RemoteOffer offer,
                 bool tank = false) {
    const auto pack = NewPack(packName);
    // The start lies a day back, so the offer runs at once. Its end is left to the caller.
    offer.startDate = App::ServerTime().AddDays(-1);
    offer.popupDisplayName = offer.name;
    if (offer.assetsIds.storeCard.guid.empty())
      offer.assetsIds.storeCard = {RemoteOfferData::kShippedStoreCard};
    // A pack with a tank passes that tank on to the offer. Other packs leave the list as the
    // caller gave it.
    if (const auto sold = pack->FirstTankReward()) offer.pack.tanks = {sold->UniqueId()};
    offer.pack.soft = pack->SoftCurrencyReward();
    const auto data = HandlerResponses::Create(offer, pack->UniqueId(), 20);
    data->SetBaseStoreInfo(pack->BaseStoreInfo());
    RemoteOffersManager& manager = App::RemoteOffersManager();
    // The manager hands out its maps as const, hence the cast. The pack's id is the key, so a
    // second offer on the same pack replaces the first.
    const_cast<RemoteOffersManager::OfferMap&>(tank ? manager.TankOffers()
                                                    : manager.Offers())[pack->UniqueId()] = data;
    // The map was changed behind the manager's back, so the listeners have to be told by hand.
    manager.OffersRefreshed.Raise();
    placed.insert(pack->UniqueId());
    return pack->UniqueId();
  }

  // Without those of the server.
  std::vector<UniqueId> ListedOffers() {
    std::vector<UniqueId> ids;
    for (const StoreRow& row : ui::Get<StoreWindow>()->Rows()) {
      // Rows without an offer, such as that of the plan, are skipped. The ids keep the order of
      // the rows, on which the tests rely.
      if (row.offer && placed.contains(row.offer->id)) ids.push_back(row.offer->id);
    }
    return ids;
  }

  OfferCard& CardTitled(std::string_view title) {
    for (OfferCard* card : Shown<OfferCard>()) {
      // Cards show their titles in capitals, so "Coin sale" is looked for as "COIN SALE".
      if (ui.TextOf(card, "_title") == ToUpper(title)) return *card;
    }
    throw ArgumentError(fmt::format("No card is titled {}", title));
  }

  std::set<UniqueId> placed;

  // Some purchases ask first. If a question is open its second button is tapped, and otherwise the
  // tap on the price was enough.
  void BuyAndAgree(std::string_view title) {
    ui.Tap(CardTitled(title), "_price");
    ui.Settle();
    if (auto* question = world.FindFirst<PopUpBuilder>(); question && question->ActiveInHierarchy())
      ui.Tap(question, "_buttons[1]");
    Wait(0.5);
    PlayOut();
  }
};

// The player has let the first offer of the streak go by.
TEST_F(StoreOffersTest, ATimedStreakSellsItsNewestOffer) {
  const UniqueId missed = Offer("Gems40", {.name = "missed", .endDate = App::ServerTime()});
  const DateTime end = App::ServerTime().AddHours(3);
  const UniqueId newest = Offer("Gems220", {.name = "newest", .endDate = end});
  RemoteOffersManager& manager = App::RemoteOffersManager();
  // The streak finds its offers in a map of its own, so it gets a copy of those placed above.
  const_cast<RemoteOffersManager::OfferMap&>(manager.StreakEventOffers()) = manager.Offers();
  OfferStreakData streak{.eventId = UniqueId::Generate(),
                         .endDate = App::ServerTime().AddDays(2),
                         .totalOffers = 3,
                         .offersSequence = {missed, newest},
                         .isTimedOffersStreak = true};
  // The first offer ends at this very moment, so the update has to settle on the second.
  ASSERT_TRUE(streak.UpdateCurrentActiveOffer());
  const_cast<std::vector<std::shared_ptr<OfferStreakData>>&>(manager.ActiveOfferStreakEvents()) = {
      std::make_shared<OfferStreakData>(streak)};

  const auto offers = CollectStoreOffers();
  // A streak is listed under the id of its event, while the pack it sells changes with the current
  // offer.
  const auto sold = std::ranges::find(offers, streak.eventId, &StoreOffer::id);
  ASSERT_NE(sold, offers.end());
  EXPECT_EQ(sold->pack->UniqueId(), newest);
  // The time shown is that of the offer, 3 hours, and not the 2 days of the streak.
  EXPECT_EQ(sold->end, end);
  EXPECT_EQ(sold->PriceLook().money, "$4.99");

  // A streak keeps its row until it ends.
  OfferStreakData& known = *manager.ActiveOfferStreakEvents().front();
  // The listed offer reads its price from the shared streak data each time, so changes made here
  // show in the entry that was collected before.
  known.boughtOffers = {newest};
  EXPECT_EQ(CollectStoreOffers().size(), offers.size());
  EXPECT_EQ(sold->PriceLook().money, "Bought");
  known.boughtAllOffers = true;
  EXPECT_EQ(sold->PriceLook().money, "Collect");
  OpenTab(StoreSection::Offers);
  sold->Accept([](bool) {});
  ui.Settle();
  EXPECT_TRUE(ui::Get<OfferStreakPopup>()->ActiveInHierarchy());
}

// A visit to the store registers the offers up to the first new one.
TEST_F(StoreOffersTest, TheMarkForNewOffersComesBackForEachOfThem) {
  PlayOut();
  // Only the three offers placed below may count, since any other would take up a visit of its
  // own.
  const_cast<RemoteOffersManager::OfferMap&>(App::RemoteOffersManager().Offers()).clear();
  for (const char* pack : {"Coins4500", "Coins11000", "Gems40"})
    Offer(pack, {.name = pack, .endDate = App::ServerTime().AddDays(3), .maxUses = 1});
  // Views that were saved earlier would make the count start above zero.
  Service<Settings>().DeleteKey("OfferViews");
  // Each visit adds one id to the saved text: 1, then 2, then 3. After that nothing is new.
  for (int visit = 1; visit <= 3; ++visit) {
    EXPECT_TRUE(App::CheckNewOffers());
    App::RegisterOffersSeen();
    const std::string seen = Service<Settings>().GetString("OfferViews");
    EXPECT_EQ(std::ranges::count_if(
                  placed, [&](UniqueId offer) { return seen.contains(offer.ToString()); }),
              visit);
  }
  EXPECT_FALSE(App::CheckNewOffers());
}

TEST_F(StoreOffersTest, AnOfferIsDrawnOnTheCardThatTheServerNames) {
  PlayOut();
  const DateTime end = App::ServerTime().AddDays(3);
  const auto whole = std::make_shared<ObjectTemplate>(world.CreateTemplate("cards"));
  auto& card = ui::Build<OfferCard>(&whole->Root());
  card.Object().name = "Own";
  // The card is added as a template of its own under the name that the offer will give, and is
  // built on the larger template that holds it.
  Service<Resources>().Add("cards/own", std::make_shared<ObjectTemplate>(whole, card.Object()));
  const auto offer = [&](const char* pack, const char* name, const char* template_) {
    HandlerResponses::RemoteOffer record{.name = name, .endDate = end, .maxUses = 1};
    record.assetsIds.storeCard = {template_};
    return Offer(pack, record);
  };
  const UniqueId own = offer("Coins4500", "Own", "cards/own");
  // No template is added under this name, so the offer has nothing to be drawn on and gets no row.
  offer("Coins11000", "Lost", "cards/lost");
  OpenTab(StoreSection::Offers);
  EXPECT_THAT(ListedOffers(), testing::ElementsAre(own));
  EXPECT_THAT(CardTitled("Own").Object().name, testing::StartsWith("Own"));
}

TEST_F(StoreOffersTest, ATankThatABoxHasBroughtIsNoLongerOnSale) {
  PlayOut();
  const UniqueId offer =
      Offer("FullCrownbreaker",
            {.name = "Tank sale", .endDate = App::ServerTime().AddDays(3), .maxUses = 1}, true);
  // A reference to the manager's own map, so the removal shows here without asking for the map
  // again.
  const auto& onSale = App::RemoteOffersManager().TankOffers();
  EXPECT_TRUE(onSale.contains(offer));
  // The tank comes straight into the inventory and not through the offer, which must go all the
  // same.
  EXPECT_TRUE(Profile().Inventory().Add(NewPack("FullCrownbreaker")->FirstTankReward()));
  EXPECT_FALSE(onSale.contains(offer));
}

TEST_F(StoreOffersTest, AnOfferKeepsItsRowUntilItIsUsedUpOrHasExpired) {
  using testing::ElementsAre;
  PlayOut();  // The server's own offers would take the place of these.
  const DateTime now = App::ServerTime();
  HandlerResponses::RemoteOffer brief{
      .name = "Flash sale", .endDate = now.AddDays(0.3), .priority = 2, .maxUses = 1};
  brief.bonusValue = 2.5f;
  brief.pack.hard = 50;
  brief.pack.chests = {IdOf(Named(App::Chests(), "Gold"))};
  brief.pack.ammo = {{IdOf(Named(Catalogue::Current().ammo, "Explosive")), 40}};
  const UniqueId flash = Offer("Coins4500", brief);
  const UniqueId coins = Offer("Coins11000", {.name = "Coin sale",
                                              .endDate = now.AddDays(3),
                                              .priority = 1,
                                              .maxUses = 2,
                                              .totalQuantity = 500});
  const UniqueId tank =
      Offer("OfferRampart", {.name = "Tank sale", .endDate = now.AddDays(3), .maxUses = 1}, true);

  OpenTab(StoreSection::Offers);
  // The tank offer comes first. Of the other two, priority 1 stands before priority 2, although
  // the flash sale was placed earlier.
  EXPECT_THAT(ListedOffers(), ElementsAre(tank, coins, flash));
  // The view is counted for the coin offer, while the tank offer leaves no such key.
  EXPECT_EQ(Service<Settings>().GetInt("offerView-" + coins.ToString()), 1);
  EXPECT_FALSE(Service<Settings>().HasKey("offerView-" + tank.ToString()));
  EXPECT_THAT(ui.TextOf(CardTitled("Coin sale"), "_stock"),
              testing::StartsWith("Left in stock: 38"));
  // Only an offer with a total quantity tells what is left, and the tank sale was given none.
  EXPECT_FALSE(ui.Visible(CardTitled("Tank sale"), "_stock"));
  ui.Picture("store_offer_rows");

  const int gems = Profile().HardCurrency();
  BuyAndAgree("Coin sale");
  EXPECT_EQ(ui.TextOf(CardTitled("Coin sale"), "_limit"), "Bought 1/2");
  // With maxUses at 2 the second purchase is the last, and takes the row away. The two cost 200
  // gems together.
  BuyAndAgree("Coin sale");
  EXPECT_THAT(ListedOffers(), ElementsAre(tank, flash));
  EXPECT_EQ(Profile().HardCurrency(), gems - 200);
  ExpectBothSidesAgree();

  // The row has moved since its card was set up, and still it is the one that goes.
  ScrollTo([&](const StoreRow& row) { return row.offer && row.offer->id == flash; });
  PassTime(TimeSpan::FromDays(0.4));  // Before midnight, when the server is asked again.
  Wait(0.2);
  // The flash sale had 0.3 days and 0.4 have passed, so it is gone. The tank sale has 3 days and
  // stays.
  EXPECT_THAT(ListedOffers(), ElementsAre(tank));
}

TEST_F(StoreOffersTest, ThePlanIsAmongTheOffersUntilThePlayerHasBeenAMember) {
  // Opens the tab anew at each call, so the answer comes from the present state. The plan must
  // have exactly one row, as a second would be wrong too.
  const auto isListed = [&] {
    return std::ranges::count(OpenTab(StoreSection::Offers).Rows(), StoreRow::Kind::PlanOnOffers,
                              &StoreRow::kind) == 1;
  };
  EXPECT_TRUE(isListed());

  // A promotion that starts while the store is open shows at once.
  const DateTime now = App::ServerTime();
  App::Activity()._doubleActivity = {
      .softDiscount = 200, .softStartDate = now.AddDays(-1), .softEndDate = now.AddDays(1)};
  // Writing the dates tells nobody, so the event is raised by hand for the open store to draw its
  // tag.
  App::Get<DoubleActivityController>().SoftDoubleChanged.Raise(true);
  EXPECT_TRUE(ui.Visible(ui::Get<StoreWindow>(), "_tabs[2]/_discountTag"));

  // The membership ended at the moment the account was made: the player is no member now, but
  // counts as having been one.
  Become([](Json& player) { player.Set("vipEndingDate", player["createdAt"]); });
  EXPECT_FALSE(isListed());
}

}  // namespace
