/*
 * Plays a shopper in the store screen against a local server and checks what the cards show, what
 * the client's profile holds and what the server's record says. A typical test opens a section
 * with OpenTab, taps a named part of a card, answers the pay sheet or a popup, collects the reveal
 * and plays out what is pending before ExpectBothSidesAgree compares the two sides. Mishaps on the
 * line are armed with server->Next before the step that sends the request. ShopperTest has its
 * player ready, while the newcomer tests sign in through Enter with a chosen number of battles.
 */
#include "app/menu_flags.h"
#include "commerce/popups/buy_ammo_popup.h"
#include "commerce/popups/buy_clan_ammo_popup.h"
#include "commerce/popups/buy_powerup_popup.h"
#include "commerce/store/cards/pack_grid.h"
#include "commerce/store/free/ads_free_list_item.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/offers/offer_card.h"
#include "commerce/store/packs/new_currency_popup.h"
#include "commerce/store/packs/packages_window.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/powerups/powerup_shop_store.h"
#include "commerce/store/window/store_botton_button.h"
#include "commerce/store/window/store_error_popup.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/slots/chest_rewards_pop_up.h"
#include "garage/level_select/level_select_controller.h"
#include "metagame/records/store/free_items.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "support/game/store_test.h"
#include "ui/popups/popup_builder.h"

namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class StoreWindowTest : public ShopperTest {
 public:
  // Asks the six tab buttons in order and returns the index of the first selected one, or -1 if
  // none is. The index has the same value as the StoreSection the tab leads to, so 3 stands for
  // the shells.
  int Highlighted() {
    for (int i = 0; i < 6; ++i) {
      if (ui.Get<StoreBottonButton>(ui::Get<StoreWindow>(), fmt::format("_tabs[{}]", i))
              .IsSelected())
        return i;
    }
    return -1;
  }
  ListView& List() { return ui.Get<ListView>(ui::Get<StoreWindow>(), "_scroller"); }
  // Goes one step back and waits until the windows stand still. It acts on whatever is on top, so
  // with a popup open it does not leave the store itself.
  void Leave() {
    ui.PressBack();
    ui.Settle();
  }
};

// Keeps the order in which GetStorePacks returns the packs, so a test can check the order of the
// cards as well as their presence.
std::vector<std::string> PackNames(std::vector<PackCategory> categories) {
  std::vector<std::string> names;
  for (const auto& pack : GetStorePacks(categories)) names.push_back(pack->Data()->AssetName());
  return names;
}

TEST_F(StoreWindowTest, EverySectionIsFilledAndItsTabLeadsThere) {
  EXPECT_TRUE(StoreWindow::IsNew());
  int tab = 0;
  for (const char* name : {"offers", "gems", "coins", "ammo", "vip", "chests"}) {
    const StoreWindow& store = OpenTab(StoreSection(tab));
    EXPECT_EQ(Highlighted(), tab) << name;
    // With rows 4 to 8 in view, the middle is 6 and row 7 is looked up. A short section may
    // already have given way to the next one there, hence "at least" this section. The increment
    // inside the check takes effect after the comparison, so the next round opens the next tab.
    const int middle = (List().FirstVisible() + List().LastVisible()) / 2;
    EXPECT_GE(store.Rows().at(middle + 1).section, StoreSection(tab++)) << name;
    ui.Picture(fmt::format("store_{}", name));
  }
  // The visit itself has cleared the mark that was still set at the start of the test.
  EXPECT_FALSE(StoreWindow::IsNew());

  // Scrolling by hand moves the highlight, and a card that was shown is no longer new.
  EXPECT_TRUE(StoreWindow::HasUnseenChestPack());
  // Moves the list without touching a tab, so the highlight can only follow from the position. The
  // short wait lets the window notice it.
  List().SetPosition(0);
  Wait(0.1);
  EXPECT_EQ(Highlighted(), 0);
  EXPECT_FALSE(StoreWindow::HasUnseenChestPack());

  EXPECT_THAT(PackNames({PackCategory::Subscription, PackCategory::SubscriptionFreeTrial}),
              ElementsAre("VipWeek", "VipMonth", "VipYear"));
  EXPECT_EQ(PackNames({PackCategory::ChestPack}).front(), "DiamondChest");
  // Those that are sold in a battle are not for sale here.
  EXPECT_THAT(PackNames({PackCategory::Ammo}),
              AllOf(Contains("ShockShells"), Not(Contains("BattleShockShells"))));
  EXPECT_THAT(PackNames({PackCategory::Revenge}), testing::IsEmpty());
}

using NewcomerStoreTest = ClaimsTest;

TEST_F(NewcomerStoreTest, ADeviceWithoutBillingIsToldWhyItCannotPay) {
  // The plain base class takes the place of the billing plugin, and it does so before Enter, so
  // the session starts with a device that cannot pay.
  world.Provide<BillingPlugin>(std::make_shared<BillingPlugin>());
  Enter({.battles = 1});
  StoreWindow& store = *ui::Get<StoreWindow>();
  store.ShowHard();
  Stack().ShowScreen(Screens::Store);
  Wait(1);
  ui.Picture("store_newcomer");
  // Takes the first card of the gem section, which ShowHard has asked for ahead of the opening.
  ui.Tap(store.Object().GetComponentsInChildren<CurrencyMultipleListItem>().at(0)->Cards().at(0),
         "_price");
  EXPECT_TRUE(Shows(ui::Get<StoreErrorPopup>()));
  Wait(3);
  ui.Picture("store_newcomer_no_billing");
  ui.Tap(ui::Get<StoreErrorPopup>(), "Ok");
  // Closing the message brings the player back to the store and not out of it.
  EXPECT_TRUE(Shows(&store));
}

TEST_F(NewcomerStoreTest, ShellsComeWithTheLevelThatUnlocksTheFirst) {
  Enter({.battles = 0});
  // Builds the rows anew at each call and needs no open window, so the second call sees the
  // changed statistics.
  const auto areSold = [] {
    return std::ranges::count(BuildStoreRows(), StoreSection::Ammo, &StoreRow::section) > 0;
  };
  EXPECT_FALSE(areSold());
  Stack().ShowScreen(Screens::LevelSelection);
  Wait(1);
  ui.Picture("level_select_first_battle");
  // One battle makes the difference: the count of ammo rows goes from zero to at least one.
  Profile().SetStats({.Battles = 1});
  EXPECT_TRUE(areSold());
}

TEST_F(StoreWindowTest, ASectionCanBeAskedForBeforeOrAfterTheOpening) {
  StoreWindow& store = *ui::Get<StoreWindow>();
  // Runs one step before the screen is shown and one right after, with no time passing in between,
  // and then reads where the store has landed. It leaves the store at the end, so that the next
  // case starts with an opening again.
  const auto open = [&](const std::function<void()>& before, const std::function<void()>& after) {
    before();
    Menus().ShowScreen(Screens::Store);
    after();
    Wait(1);
    const int tab = Highlighted();
    const bool showsBronze = std::ranges::any_of(Shown<StoreListItem>(), [](StoreListItem* card) {
      return card->Item()->Data()->AssetName() == "BronzeChest";
    });
    Leave();
    return std::pair(tab, showsBronze);
  };
  const auto nothing = [] {};
  EXPECT_EQ(open([&] { store.ShowSoft(); }, nothing), std::pair(2, false));
  // The wish for coins from the opening before has been used up. If it were kept, this would land
  // on tab 2 again.
  EXPECT_EQ(open(nothing, nothing), std::pair(0, false));
  EXPECT_EQ(open(nothing, [&] { store.ShowSubscriptions(); }), std::pair(4, false));
  // Bundles stand in the first section, so the tab is the same as without a wish.
  EXPECT_EQ(open([&] { store.ShowBundles(); }, nothing), std::pair(0, false));
  EXPECT_EQ(open([&] { store.ShowAmmo(*Named(Catalogue::Current().ammo, "Explosive")); }, nothing),
            std::pair(3, false));
  // ShowChest names the pack and ShowChests the section. The tab alone would not prove that the
  // list went on to the right card, so the case also expects the bronze chest among the cards in
  // view.
  const auto toBronze = [&] {
    store.ShowChest(NewPack("BronzeChest")->UniqueId());
    store.ShowChests();
  };
  EXPECT_EQ(open(nothing, toBronze), std::pair(5, true));
}

TEST_F(StoreWindowTest, CardsSellForMoneyPointsCoinsAndGems) {
  StoreWindow& store = OpenTab(StoreSection::Hard);
  const int gems = Profile().HardCurrency();
  ui.Tap(CardOf("Gems480"), "_price");
  AnswerPaySheet(*this);
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Gems x480"));
  PlayOut();
  // The reveal is checked exactly, but the balance only for its lower bound, so a further gain on
  // the way does not fail the test.
  EXPECT_GE(Profile().HardCurrency(), gems + 480);

  // Switches the way of paying before the coins are opened, since the card is then expected to
  // show its price in points.
  store.BuyModeUiScript().ChangeBuyMode();
  OpenTab(StoreSection::Soft);
  EXPECT_EQ(ui.TextOf(CardOf("Coins25000"), "_price/_amount"), "500");
  ui.Picture("store_points");
  ui.Tap(CardOf("Coins25000"), "_price");
  ui.Settle();
  // The purchase has to be confirmed in a dialog, whose second button is tapped here.
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x25,000"));
  // The card costs 500 points and 100 are left, so the test relies on a shopper who starts with
  // 600.
  EXPECT_EQ(Profile().PointCurrency(), 100);

  OpenTab(StoreSection::Ammo);
  // Read after the coins have been collected, so the 25,000 from above do not enter the difference
  // of 400 below.
  const int coins = Profile().SoftCurrency();
  ui.Tap(CardOf("PiercingShells"), "_price");
  ui.Settle();
  ui.Tap(ui::Get<BuyAmmoPopup>(), "_buyButton");
  CollectRewards(*this);
  PlayOut();
  EXPECT_EQ(Profile().SoftCurrency(), coins - 400);
  EXPECT_EQ(ui.TextOf(CardOf("PiercingShells"), "_storage"), "80 / 200");

  OpenTab(StoreSection::Chests);
  ui.Tap(CardOf("DiamondChest"), "_price");
  ui.Settle();
  ui.Tap(ui::Get<ChestRewardsPopUp>(), "_addButton");
  ui.Tap(ui::Get<ChestRewardsPopUp>(), "_buyButton");
  // The opening view must be up before the rewards are collected, and it appears some time after
  // the tap, so the test waits for it within a limit.
  EXPECT_TRUE(PlayUntil([] { return ui::Get<ChestOpeningView>()->ActiveInHierarchy(); }, 5));
  // The content of a chest is not laid down here. It is enough that there is some.
  EXPECT_FALSE(CollectRewards(*this).empty());
  PlayOut();
  // One comparison at the end covers the four purchases, since a difference left by an earlier one
  // would still be there.
  ExpectBothSidesAgree();
}

TEST_F(StoreWindowTest, WhoJoinsForALowerPriceGoesOnWithThatPurchase) {
  const auto shells = NewPack("ShockShells")->Data()->FirstFactory<AmmoFactoryData>();
  // Fills the stock of one kind of shell up to its own limit, taken from the data, so the test
  // holds if the limit changes. The card must then say "Full" and refuse the tap.
  Become([&](Json& player) {
    player.Member("ammoCollection").Set(IdOf(shells->Ammo()).ToString(), shells->Ammo()->Limit());
  });
  OpenTab(StoreSection::Ammo);
  EXPECT_EQ(ui.TextOf(CardOf("ShockShells"), "_price/_amount"), "Full");
  EXPECT_FALSE(ui.Get<Button>(CardOf("ShockShells"), "_price").Interactable());
  ui.Picture("store_shells_full");

  // Uses another card, because the shells at their limit cannot be bought and have no price to
  // lower.
  ui.Tap(CardOf("PiercingShells"), "_noVipDiscountButton");
  ui.Settle();
  ui.Tap(ui::Get<SubscriptionOfferPopUp>(), "_plansView/_buyButton");
  AnswerPaySheet(*this);
  PlayOut();
  EXPECT_TRUE(Profile().HasVip());
  // The purchase of a membership from a shell card returns to the shells, tab 3, where the player
  // can go on. Bought from the subscription section, it leads to the club instead.
  EXPECT_TRUE(Menus().IsActiveScreen(Screens::Store));
  EXPECT_EQ(Highlighted(), 3);
}

TEST_F(StoreWindowTest, APromotionAndACouponShowOnTheCards) {
  // The dates below are counted from this one moment, so the promotion surrounds it by a day on
  // either side and the coupon and the membership outlast it.
  const DateTime now = App::ServerTime();
  Become([&](Json& player) {
    player.Set("vipEndingDate", now.AddDays(3));
    player.Set("activeCouponId", IdOf(Named(App::IapDiscountCoupons(), "GemDiscount")));
    player.Set("activeCouponExpiringDate", now.AddDays(2));
  });
  // Set before the store opens, so that the cards are built with it. The discount of 200 is a
  // percentage of the usual amount: 4,500 coins become 4,500 * 200 / 100 = 9,000, and the tag
  // names the gain over the usual amount, +100%.
  App::Activity()._doubleActivity = {.softDiscount = 200,
                                     .softStartDate = now.AddDays(-1),
                                     .softEndDate = now.AddDays(1),
                                     .ammoStartDate = now.AddDays(-1),
                                     .ammoEndDate = now.AddDays(1)};
  OpenTab(StoreSection::Hard);
  // With the coupon active, the discounted pack has a card of its own that shows the old price
  // next to the new one.
  EXPECT_EQ(ui.TextOf(CardOf("Gems480Discounted"), "_price/_oldAmount"), "$9.99");
  EXPECT_EQ(ui.TextOf(CardOf("Gems480Discounted"), "_price/_amount"), "$7.99");
  EXPECT_EQ(ui.TextOf(CardOf("Coins4500"), "_title"), "9,000");
  EXPECT_EQ(ui.TextOf(CardOf("Coins4500"), "_discountTag"), "+100%");
  ui.Picture("store_promotion");
  OpenTab(StoreSection::Ammo);
  EXPECT_EQ(ui.TextOf(CardOf("ShockShells"), "_packAmount"), "x40");
  EXPECT_EQ(ui.TextOf(CardOf("ShockShells"), "_ammoFreeOneText"), "20");
  ui.Picture("store_shells_promotion");
  OpenTab(StoreSection::Chests);
  EXPECT_EQ(ui.TextOf(CardOf("DiamondChest"), "_price/_amount"), "184");
  ui.Picture("store_chests_member");
}

TEST_F(StoreWindowTest, TheClansShellsCostWhatTheClansStoreAsks) {
  OpenTab(StoreSection::Ammo);
  StoreListItem& card = CardOf("ClanShells");
  EXPECT_EQ(ui.TextOf(card, "_price/_amount"), "10");
  EXPECT_EQ(ui.TextOf(card, "_buyLimitInfo"), "Bought 0/5");
  ui.Picture("store_clan_shells");
  ui.Tap(card, "_price");
  ui.Settle();
  // Clan shells have their own popup, not the BuyAmmoPopup of the other shells. The test stops
  // here, so nothing is bought.
  EXPECT_TRUE(ui::Get<BuyClanAmmoPopup>()->ActiveInHierarchy());
}

// Takes five free items in a row, eight hours apart, and tries to be paid twice for each.
TEST_F(StoreWindowTest, EachFreeItemIsPaidOnceAndTheNextComesByItself) {
  FreeItemManager& manager = App::FreeItemManager();
  std::set<std::string> kinds;
  for (int turn = 0; turn < 5; ++turn) {
    // An assertion, because the rest of the turn reads the item and would have none to read.
    ASSERT_TRUE(PlayUntil([&] { return manager.HasUnclaimedFreeItem(); }, 70));
    kinds.insert(manager.FreeItem()->type);
    OpenTab(StoreSection::Chests);
    // Armed before the tap that sends the claim. The repeated claim must not leave the two sides
    // with different holdings.
    if (turn == 1) server->Next("metagame.storeHandler.claimFreeItem", LocalServer::Mishap::Repeat);
    ui.Tap(Shown<FreeListItem>().at(0), "_buttonCanReceive");
    // A second tap on the same card, and the direct call of Claim further down, come when the item
    // is already taken. One reward is expected in spite of both.
    ui.Tap(Shown<FreeListItem>().at(0), "_buttonCanReceive");
    EXPECT_EQ(CollectRewards(*this).size(), 1);
    PlayOut();
    manager.Claim();
    ExpectBothSidesAgree();
    if (turn == 0) ui.Picture("store_gift_taken");
    PassTime(TimeSpan::FromHours(8));
  }
  // The set drops duplicates, so five turns must have brought at least three different types.
  EXPECT_GE(kinds.size(), 3);
}

TEST_F(StoreWindowTest, AnOldFreeItemIsNotTakenWhileTheNewOneIsOnItsWay) {
  const std::string route = "metagame.storeHandler.getActiveFreeItem";
  ASSERT_TRUE(PlayUntil([] { return App::FreeItemManager().HasUnclaimedFreeItem(); }, 70));
  OpenTab(StoreSection::Chests);
  // Counts the requests so far. Otherwise one from the start of the session would end the wait
  // below at once.
  const auto asked = server->Received(route).size();
  server->Next(route, LocalServer::Mishap::Withhold);
  PassTime(TimeSpan::FromHours(8));
  ASSERT_TRUE(PlayUntil([&] { return server->Received(route).size() > asked; }));
  // The new item has been asked for but its answer is withheld, so the card still offers the old
  // one. The tap is given some time to do harm before the sides are compared.
  ui.Tap(Shown<FreeListItem>().at(0), "_buttonCanReceive");
  (void)PlayUntil([] { return false; }, 1);
  ExpectBothSidesAgree();
}

TEST_F(StoreWindowTest, AShopCardStaysDearerWhenAnOlderAnswerComes) {
  PowerupShopManager& shop = App::PowerupShopManager();
  const auto card = shop.Items().front();
  // The fetch is held back on its way while a purchase overtakes it. Its answer then describes the
  // shop before that purchase.
  server->Next("metagame.storeHandler.getPowerupShop", Mishap::Delay);
  // Clears the record of requests, so that AwaitRequest counts from here: first the delayed fetch,
  // later a second one that follows the purchase.
  server->ForgetReceived();
  shop.Fetch();
  AwaitRequest("metagame.storeHandler.getPowerupShop");
  shop.Buy(*card);
  server->ReleaseDelayed();
  AwaitRequest("metagame.storeHandler.getPowerupShop", 2);
  PlayOut();
  EXPECT_EQ(shop.GetTimesBought(card->UniqueId()), 1);
  // Takes the card from the shop anew, since the fetch may have replaced the items. If the first
  // purchase had been forgotten, the client would charge the lower price and differ from the
  // server.
  shop.Buy(*shop.Items().front());
  PlayOut();
  ExpectBothSidesAgree();
}

// On a slow line, a purchase waits for the answer to the one before.
TEST_F(StoreWindowTest, TheShopIsFetchedOnlyAfterThePurchasesThatWait) {
  PowerupShopManager& shop = App::PowerupShopManager();
  const auto card = shop.Items().front();
  // Delays the first purchase only. The second one and the fetch are called at once after it,
  // without waiting.
  server->Next("metagame.storeHandler.buyPowerup", Mishap::Delay);
  shop.Buy(*card);
  shop.Buy(*card);
  shop.Fetch();
  (void)PlayUntil([] { return false; }, 1);
  server->ReleaseDelayed();
  PlayOut();
  // A fetch that ran ahead of the waiting purchases would bring back a count below 2. The purchase
  // that follows is the third and checks that both sides also agree on its price.
  EXPECT_EQ(shop.GetTimesBought(card->UniqueId()), 2);
  shop.Buy(*shop.Items().front());
  PlayOut();
  ExpectBothSidesAgree();
}

// On a slow line, the server has the new day's selection before the purchase.
TEST_F(StoreWindowTest, ACardOfTheOldDayIsSoldWhileTheNewSelectionIsOnItsWay) {
  PowerupShopManager& shop = App::PowerupShopManager();
  const int coins = Profile().SoftCurrency();
  server->Next("metagame.storeHandler.getPowerupShop", Mishap::Delay);
  server->ForgetReceived();
  // Moves the clock just to the end of the current selection. The server then prepares the next
  // one, while the client keeps the old cards because the answer is delayed.
  PassTime(shop.RemainingTime());
  shop.Fetch();
  AwaitRequest("metagame.storeHandler.getPowerupShop");
  int spent = 0;
  for (const auto& card : shop.Items()) {
    // The price must be read before the purchase, which raises it.
    spent += shop.GetPrice(card->UniqueId());
    shop.Buy(*card);
  }
  server->ReleaseDelayed();
  PlayOut();
  // Looks at the server's record itself: the old cards were sold, and at the prices that the
  // player saw.
  EXPECT_EQ(server->Player(kPlayer)["softCurrency"].AsInt(), coins - spent);
  ExpectBothSidesAgree();
}

TEST_F(StoreWindowTest, AShopCardGetsDearerUntilItIsSoldOutAndIsRestockedNextDay) {
  PowerupShopManager& shop = App::PowerupShopManager();
  OpenTab(StoreSection::Offers);
  ScrollTo([](const StoreRow& row) { return row.kind == StoreRow::Kind::PowerupShop; });
  // An assertion, since taking the front of an empty list would be undefined.
  ASSERT_EQ(Shown<PowerupStoreListItem>().size(), 6);
  const Ref card = Shown<PowerupStoreListItem>().front();
  const UniqueId id = shop.Items().front()->UniqueId();
  // The first price, read before any purchase, is the base for the sum below.
  const int coins = Profile().SoftCurrency(), price = shop.GetPrice(id);
  ASSERT_EQ(shop.GetMaxBuyAmount(id), 3);

  ui.Tap(card, "_price");
  // Four taps for a card that can be bought three times, so the last one must cost nothing.
  for (int taps = 0; taps < 4; ++taps) {
    Wait(1.5);
    ui.Tap(ui::Get<BuyPowerupPopup>(), "_getItButton");
  }
  PlayOut();
  Menus().Close(ui::Get<BuyPowerupPopup>());
  ui.Settle();
  // The price doubles with each purchase. A card of 100 coins costs 100 + 200 + 400 = 700 until it
  // is sold out.
  EXPECT_EQ(Profile().SoftCurrency(), coins - price * (1 + 2 + 4));
  EXPECT_TRUE(ui.Visible(card, "_boughtPanel"));
  ExpectBothSidesAgree();
  ui.Picture("store_sold_out");
  // Loads the player from the server again, which must know the three purchases too.
  Resync();
  PlayOut();
  EXPECT_EQ(shop.GetTimesBought(id), 3);

  PassTime(TimeSpan::FromDays(1));
  // Time is left again only when the new selection has arrived, so the counts are not read from
  // the old one.
  ASSERT_TRUE(PlayUntil([&] { return shop.RemainingTime() > TimeSpan::Zero(); }, 70));
  for (const auto& item : shop.Items()) EXPECT_EQ(shop.GetTimesBought(item->UniqueId()), 0);
}

TEST_F(StoreWindowTest, BundlesOffersAndSmallPopups) {
  OpenTab(StoreSection::Offers);
  ui.Tap(Shown<BundlesListItem>().at(0), "Open");
  ui.Settle();
  PackagesWindow& packages = *ui::Get<PackagesWindow>();
  EXPECT_EQ(packages.Count(), 3);
  ui.Picture("store_bundles");

  // An offer's end is kept on the device, and the offer leaves the list when it has passed.
  packages.Refresh({NewPack("Tier1Offer"), NewPack("Tier1Private"), NewPack("Bundle1")});
  EXPECT_EQ(ui.TextOf(packages.Object().GetComponentsInChildren<PackListItem>().at(0), "_title"),
            "TIER I OFFER");
  ui.Picture("store_offer_packs");
  PassTime(TimeSpan::FromDays(2.5));
  // The packs are made anew here, so the end that has passed cannot come from the objects. One of
  // the two offers is dropped and the other stays.
  packages.Refresh({NewPack("Tier1Offer"), NewPack("Tier1Private")});
  Wait(0.2);
  EXPECT_EQ(packages.Count(), 1);
  Leave();
  PlayOut();  // The new day has brought its gifts.

  // A pack of the currency popup is sold once.
  NewCurrencyPopup& popup = *ui::Get<NewCurrencyPopup>();
  const int coins = Profile().SoftCurrency();
  // Offers the same pack twice. The second tap closes the popup as well but pays nothing, so there
  // is no reveal to collect and the sum grows by 11,000 once.
  for (int time = 0; time < 2; ++time) {
    popup.Setup(NewPack("Coins11000"));
    Menus().AppendWindow(&popup);
    ui.Settle();
    if (time == 0) {
      ui.Picture("store_currency_popup");
      Leave();  // Asks the question,
      Leave();  // and closes it again.
      ASSERT_TRUE(Menus().IsOnTop(&popup));
    }
    ui.Tap(popup, "_buyButotn");
    if (time == 0) CollectRewards(*this);
    PlayOut();
    EXPECT_FALSE(popup.ActiveInHierarchy());
  }
  EXPECT_EQ(Profile().SoftCurrency(), coins + 11'000);
  Menus().AppendWindow(&popup);
  ui.Settle();
  Leave();
  // Going back asks a question first, and its second button confirms: the popup closes and the
  // store is in front again.
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  Wait(1);
  EXPECT_TRUE(Menus().IsActiveScreen(Screens::Store));
  EXPECT_FALSE(popup.ActiveInHierarchy());

  // Hides the store, so that it does not stand behind the single views that follow.
  ui::Get<StoreWindow>()->SetActive(false);
  ui.Present<OfferCard>("store_offer_card", [](OfferCard& card) {
    card.Setup({.kind = StoreOffer::Kind::FullLevel,
                .pack = NewPack("FullAnvil")->Data(),
                .end = App::ServerTime().AddDays(2),
                .bonusPercent = 300});
  });
  ui.Present<AdsFreeListItem>("store_video_gift", [](AdsFreeListItem& item) { item.Setup(); });
  ui.Present<StoreErrorPopup>("store_no_billing");
  ui.Present<NoAdsPopUP>("store_no_video");
}

}  // namespace
