/*
 * Plays a signed-in client against a local server through offers that run for a limited time:
 * streaks of packs, paid boxes that unlock a free one, a recharge with rewards in steps, and
 * offers of single tanks. The fixture's helpers advance the calendar until the wanted offer runs,
 * go back to the home screen, open the window and tap its widgets by path. A purchase is a fixed
 * sequence of tap, payment, reward reveal and PlayOut, and the next tap relies on the earlier ones
 * having finished. What counts as bought is read from the offer managers, and many tests close by
 * comparing the client's state with the server's.
 */
#include "app/clock.h"
#include "app/requests/chests.h"
#include "commerce/offers/conjoined/box_popups.h"
#include "commerce/offers/conjoined/conjoined_offers_window.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/popups/tank_offer_popup.h"
#include "commerce/offers/recharge/cumulative_recharge_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/offers/streak/offer_streak_popup.h"
#include "data/packs/item_factories.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/text/text.h"
#include "engine/fields/mapping.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/customs/customs_list_window.h"
#include "garage/customs/decorate_window.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/top_bar/top_bar.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "metagame/records/user/owned.h"
#include "metagame/records/user/user_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/buyer_test.h"
#include "support/game/letters.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

using HandlerResponses::ConjoinedType;

// The start state is set in the constructor, so it holds before a test's body runs. A test that
// needs something else edits the player on top of it with Become.
class StreaksAndBoxesTest : public BuyerTest {
 public:
  StreaksAndBoxesTest() {
    SignInAs(LocalServer::ReadyPlayer::Veteran());
    // The gems pay for whatever has no price in money, such as the streak offers without an IapId
    // and the box that a later test reprices at 60 gems.
    Become([](Json& player) { player.Set("hardCurrency", 5000); });
  }

  // Moves the game one day at a time instead of in one leap, because an offer may run for a short
  // while only and would be jumped over. The return type is void because ASSERT_TRUE can't be used
  // in a function that returns a value.
  template <class Found>
  void AwaitOffer(Found found) {
    // The condition is asked before the first step, so an offer that already runs costs no time.
    // After 56 days without it the loop gives up and the assertion fails.
    for (int day = 0; day < 56 && !found(); ++day) {
      PassTime(TimeSpan::FromDays(1));
      // The manager's lists are looked at again only after the client has synchronised with the
      // server at the new date.
      Resync();
      PlayOut();
    }
    ASSERT_TRUE(found());
  }
  void GoHome() {
    // Steps back until one window is left. The limit of 12 keeps a screen that doesn't react to
    // Back from hanging the test.
    for (int i = 0; i < 12 && App::ScreenManager()->Count() > 1; ++i) {
      App::ScreenManager()->Back();
      ui.Settle();
      PlayOut();
    }
  }
  // Returns the offer by value, so that callers can still ask for its tank after the purchase has
  // taken it out of the list.
  StoreOffer OpenTankOffer() {
    const auto& offers = App::Get<SpecialOfferController>();
    AwaitOffer([&] { return !offers.TankOffersOnSale().empty(); });
    GoHome();
    // Read after GoHome, as the windows that play out on the way home may take time in which the
    // list changes.
    const StoreOffer offer = StoreOfferOf(offers.TankOffersOnSale()[0], StoreOffer::Kind::Tank);
    SpecialOfferPopupWindow::Open(offer);
    ui.Settle();
    return offer;
  }
  // Pays on the sheet, or agrees to the question about gems.
  void Pay(bool money) {
    // A price in money ends here; the question below belongs to gems only.
    if (money) return AnswerPaySheet(*this);
    ui.Settle();
    // The question is optional: if no such popup is on the screen, nothing is tapped and the
    // purchase goes on without it. Index 1 is the button that agrees.
    if (auto* question = world.FindFirst<PopUpBuilder>(); question && question->ActiveInHierarchy())
      ui.Tap(question, "_buttons[1]");
  }

  // Buys the offers from the first to the last but leaves the final prize uncollected. The callers
  // decide what becomes of it: one collects it in the popup, the other stays away.
  OfferStreakPopup& BuyWholeStreak() {
    RemoteOffersManager& offers = App::RemoteOffersManager();
    AwaitOffer([&] { return !offers.ActiveOfferStreakEvents().empty(); });
    GoHome();
    OfferStreakPopup& popup = *ui::Get<OfferStreakPopup>();
    // The popup gets its streak before it becomes a window, so it has something to show in its
    // first frame.
    popup.Setup(offers.ActiveOfferStreakEvents().front());
    App::ScreenManager()->AppendNewWindow(&popup);
    ui.Settle();
    ui.Picture("offer_streak");

    // With nothing bought yet, the second card is out of turn. It can be looked at, but the price
    // button is hidden and a tap on the other button must not buy, which the loop below confirms
    // by starting from a BoughtCount of 0.
    ui.Tap(popup, "_cards[1]");
    EXPECT_FALSE(ui.Visible(popup, "priceButton"));
    // The condition of the wait that follows can't come true, so it just lets 0.5 pass before the
    // picture is taken.
    ui.Tap(popup, "cantBuyButton");
    (void)PlayUntil([] { return false; }, 0.5);
    ui.Picture("offer_streak_cannot_buy");
    ui.Tap(popup, "_finalPrize");
    EXPECT_TRUE(ui.Visible(popup, "finalPrizeCollectAllButton"));
    ui.Picture("offer_streak_prize");
    // The number is read once up front, while the streak itself is fetched anew in each pass,
    // since a purchase changes BoughtCount and CurrentOfferId.
    const int count = offers.ActiveOfferStreakEvents().front()->totalOffers;
    for (int bought = 0; bought < count; ++bought) {
      const auto streak = offers.ActiveOfferStreakEvents().front();
      EXPECT_EQ(streak->BoughtCount(), bought);
      const auto& offer = offers.StreakEventOffers().at(streak->CurrentOfferId);
      // The number bought is also the index of the next card: after two purchases it is _cards[2].
      // In the first pass this tap is needed to leave the final prize, which was selected last.
      ui.Tap(popup, fmt::format("_cards[{}]", bought));
      ui.Tap(popup, "priceButton");
      // An offer with an IapId is paid on the sheet; one without it costs gems and may ask first.
      Pay(offer->BaseStoreInfo().IapId() != nullptr);
      EXPECT_FALSE(CollectRewards(*this).empty());
      PlayOut();
      if (bought == 2) ui.Picture("offer_streak_half");
    }
    return popup;
  }

  // Expects the page to be on top with none of its three paid boxes bought, and all of them priced
  // in money, since it answers a pay sheet for each. Afterwards the free box is the one left.
  void OpenPaidBoxes(const ConjoinedOffersWindow& page) {
    for (int box = 0; box < 3; ++box) {
      ui.Tap(page, fmt::format("_payChristmasBoxItems[{}]/_buyButton", box));
      Pay(true);
      EXPECT_FALSE(CollectRewards(*this).empty());
      PlayOut();
      // What the box's chest holds may come in a popup of its own.
      if (!ui::Get<ObtainItemPopupView>()->IsRevealing()) continue;
      EXPECT_FALSE(CollectRewards(*this).empty());
      PlayOut();
    }
  }

  // As if the player had bought the tank himself, and its engine were being upgraded.
  void OwnAndUpgrade(const TankData& tank) {
    // The upgrade is due a day from now, and the caller doesn't let that day pass. If no order is
    // left later on, something other than the clock must have ended it.
    const DateTime now = App::ServerTime(), end = now.AddDays(1);
    const HandlerResponses::UserOrder upgrade{
        .id = UniqueId::Generate(),
        .itemId = tank.Parts()[TankPartName::Engine][1].UniqueId(),
        .itemType = "upgrade",
        .deliverTime = end,
        .deliverTimeNoVip = end,
        .timestamp = now};
    // Tank and order go in with one edit, so that the client never sees an upgrade for a tank that
    // the player lacks.
    Become([&](Json& player) {
      player.Member("tanks").MakeArray().push_back(
          WriteJson(HandlerResponses::UserTank{.tankId = tank.UniqueId()}));
      player.Member("pendingOrders").MakeArray().push_back(WriteJson(upgrade));
    });
    PlayOut();
    // Makes sure that the order has really arrived. Otherwise the later expectation of zero orders
    // would hold without proving anything.
    EXPECT_EQ(Profile().Orders().Count(), 1);
  }

  // What a pack brings for the inventory comes with its next request.
  void ExpectBothSidesAgree() {
    // Asks for the inventory before the comparison, or the client would lack items that the server
    // already counts. A test that wants the bare comparison names BuyerTest:: explicitly.
    App::GetInventory();
    PlayOut();
    BuyerTest::ExpectBothSidesAgree();
  }

  ui::Driver ui{world};
};

TEST_F(StreaksAndBoxesTest, AStreakIsBoughtInItsOrderAndEndsWithItsPrize) {
  OfferStreakPopup& popup = BuyWholeStreak();
  ui.Tap(popup, "finalPrizeCollectButton");
  ui.Tap(popup, "finalPrizeCollectButton");
  EXPECT_FALSE(CollectRewards(*this).empty());
  PlayOut();
  EXPECT_FALSE(popup.ActiveInHierarchy());
  // The event stays in the active list after its prize is taken; a flag tells the difference, so
  // front() still has an entry here.
  EXPECT_TRUE(App::RemoteOffersManager().ActiveOfferStreakEvents().front()->collectedFinalPrize);
  BuyerTest::ExpectBothSidesAgree();
}

// The counterpart of the test above: all offers are bought, but the prize is not touched in the
// popup.
TEST_F(StreaksAndBoxesTest, ThePrizeOfABoughtStreakComesByMailToWhoStaysAwayForWeeks) {
  BuyWholeStreak();
  PassTime(TimeSpan::FromDays(30));
  Resync();
  App::GetMetagameHandlerClient().GetUserEmails();
  PlayOut();
  // Exactly one letter with the 600 gems means that the prize was neither lost nor sent twice.
  EXPECT_EQ(CountLettersWith([](const auto& annex) { return annex.hardCurrency == 600; }), 1);
}

// Runs both kinds of boxes one after the other with the same player, so the second round starts
// from whatever the first has left. The kinds differ in their window, in how the free box is
// shown, and in what it brings: for Common it is a tank.
TEST_F(StreaksAndBoxesTest, ThreeBoughtBoxesOpenTheFreeOne) {
  RemoteOffersManager& offers = App::RemoteOffersManager();
  const std::pair<ConjoinedType, const ui::ScreenKey*> kinds[] = {
      {ConjoinedType::Activity, &Screens::ConjoinedBoxes},
      {ConjoinedType::Common, &Screens::ConjoinedTank}};
  for (const auto& [type, screen] : kinds) {
    AwaitOffer([&, type] { return offers.ConjoinedOfferRunningData(type); });
    GoHome();
    App::ScreenManager()->ShowScreen(*screen);
    ui.Settle();
    // The two branches yield pointers to different window classes, so the cast to the base gives
    // the conditional one type.
    ConjoinedOffersWindow* page = type == ConjoinedType::Activity
                                      ? static_cast<ConjoinedOffersWindow*>(
                                            ui::Get<ConjoinedOffersChristmasBoxWindow>().Get())
                                      : ui::Get<ConjoinedOffersTankWindow>().Get();
    ui.Picture(type == ConjoinedType::Activity ? "offer_boxes" : "offer_boxes_tank");
    ui.Tap(page, "_payChristmasBoxItems[2]/_infoButton");  // Its chest has the richest cards.
    ui.Settle();
    const auto contents = ui::Get<ConjoinedOffersChristmasBoxPopup>();
    EXPECT_EQ(ui.TextOf(*contents, "_goldensQuantityText"), "x1");
    ui.Picture("offer_box_contents");
    // Closes the popup with the contents, as the boxes to be bought are on the page beneath it.
    App::ScreenManager()->Back();
    ui.Settle();
    // Checked before anything is bought, so that the unlocked state further down can be put down
    // to the three purchases.
    EXPECT_TRUE(offers.ConjoinedOfferFreeIsLocked(type));
    OpenPaidBoxes(*page);
    if (type == ConjoinedType::Common) {
      PassTime(TimeSpan::FromDays(5));  // The free box outlasts its offer.
      // The gift is looked up after the five days have passed and its tank is given to the player
      // before the box is opened. The box thus meets a tank that he already owns, with an engine
      // upgrade under way.
      const auto free = offers.ConjoinedOffersClaimGiftListData(type).front();
      OwnAndUpgrade(*free->FirstFactory<TankFactoryData>()->Info()._tankData);
      GoHome();
      App::ScreenManager()->ShowScreen(*screen);
      ui.Settle();
    }
    EXPECT_FALSE(offers.ConjoinedOfferFreeIsLocked(type));
    ui.Picture(type == ConjoinedType::Activity ? "offer_boxes_free" : "offer_boxes_tank_free");
    ui.Tap(page, "_freeChristmasBoxItem/_buyButton");
    // The free box of the Activity kind goes through the usual reveal. For the tank no reveal is
    // expected, and the page's closing is the sign that it was claimed.
    if (type == ConjoinedType::Activity) EXPECT_FALSE(CollectRewards(*this).empty());
    EXPECT_TRUE(PlayUntil([&] { return !page->Active(); }));
    PlayOut();
    EXPECT_FALSE(offers.ConjoinedOfferRunningData(type));
    // The target is fixed once, before the wait: if the clock reads 100 now, the loop plays until
    // it reads 103. Afterwards the upgrade order from OwnAndUpgrade must be gone, although it was
    // due in a day.
    const RealTime complete =
        world.clock.Real() + 3;  // A tank with all upgrades takes two seconds.
    EXPECT_TRUE(PlayUntil([&] { return world.clock.Real() >= complete; }));
    EXPECT_EQ(Profile().Orders().Count(), 0);
    ExpectBothSidesAgree();
  }
}

TEST_F(StreaksAndBoxesTest, TheFreeBoxIsOpenedForWhoStaysAwayForMonths) {
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  AwaitOffer([&] { return offers.ConjoinedOfferRunningData(ConjoinedType::Common); });
  GoHome();
  App::ScreenManager()->ShowScreen(Screens::ConjoinedTank);
  ui.Settle();
  OpenPaidBoxes(*ui::Get<ConjoinedOffersTankWindow>());
  // Taken while the offer still runs, because front() needs an entry and the list is not looked at
  // again after the long absence.
  const Def<TankData> tank = offers.ConjoinedOffersClaimGiftListData(ConjoinedType::Common)
                                 .front()
                                 ->FirstFactory<TankFactoryData>()
                                 ->Info()
                                 ._tankData;
  // The three paid boxes must not have brought the tank already, or finding it later would say
  // nothing about the free one.
  ASSERT_FALSE(Profile().HasTank(tank));
  // The first leap of 300 days has to deliver the box. The next two, of 1 and 10 days, check that
  // it isn't delivered again: the tank stays and the count of letters remains 1.
  for (const int days : {300, 1, 10}) {
    PassTime(TimeSpan::FromDays(days));
    Resync();
    Await(App::GetMetagameHandlerClient().GetUserEmails());
    PlayOut();
    EXPECT_TRUE(Profile().HasTank(tank));
    EXPECT_EQ(std::ranges::count(App::MailboxDatas(), "Your free box", &App::NewEmailData::Title),
              1);
  }
  ExpectBothSidesAgree();
}

// Two tanks would suit this player. The boxes of one must not stand under the name of the other.
TEST_F(StreaksAndBoxesTest, BoxesLeadToOneTankAndStayOpened) {
  const Def<TankData> sold = Named(Catalogue::Current().tanks, "Anvil");
  Become([&](Json& player) {
    // If the player doesn't own this tank, the list stays as it is. Either way he starts without
    // it, which makes it a candidate for the boxes.
    std::erase_if(player.Member("tanks").MakeArray(),
                  [&](const Json& tank) { return tank["tankId"] == Json(sold->UniqueId()); });
  });
  RemoteOffersManager& offers = App::RemoteOffersManager();
  AwaitOffer([&] { return offers.ConjoinedOfferRunningData(ConjoinedType::Common); });
  // The test doesn't presume which tank was chosen. It takes the one that the free box holds and
  // demands its name in the title, so boxes that end in Anvil must be called "Road to Anvil".
  const auto free = offers.ConjoinedOffersClaimGiftListData(ConjoinedType::Common).front();
  const TankData& tank = *free->FirstFactory<TankFactoryData>()->Info()._tankData;
  EXPECT_EQ(offers.TryGetValueDate(ConjoinedType::Common)->Title(), "Road to " + tank.Title());

  GoHome();
  App::ScreenManager()->ShowScreen(Screens::ConjoinedTank);
  ui.Settle();
  ui.Tap(ui::Get<ConjoinedOffersTankWindow>(), "_payChristmasBoxItems[0]/_buyButton");
  Pay(true);
  EXPECT_FALSE(CollectRewards(*this).empty());
  Resync();
  PlayOut();
  // Counted after the Resync, so the opened box is known from the server's answer and not just
  // from the client's memory of the purchase.
  EXPECT_EQ(offers.ConjoinedOffersBuyPackIds(ConjoinedType::Common).size(), 1);
}

TEST_F(StreaksAndBoxesTest, TheTanksPageClosesOnceTheContentsOfABoxForGemsOrCoinsHaveBeenSeen) {
  // Reprices two of the three boxes, the first at 60 gems and the second at 900 coins. The third
  // keeps its price in money, which is why buy() answers a pay sheet for index 2 alone. The
  // catalogue hands out constant definitions, hence the cast.
  server->Transact([](auto&) {
    const auto price = [](std::string_view box, BuyableInfo info) {
      const_cast<PackItemData&>(*Named(Catalogue::Current().packs, box)).SetBaseStoreInfo(info);
    };
    price("TankBox1", {._hardCurrencyCost = 60});
    price("TankBox2", {._softCurrencyCost = 900});
  });
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  AwaitOffer([&] { return offers.ConjoinedOfferRunningData(ConjoinedType::Common); });
  const Ref page = ui::Get<ConjoinedOffersTankWindow>();
  // Has to be called with 0, 1 and 2 in this order, since it expects box + 1 packs to be bought
  // afterwards. It leaves open whether the page closes, because that differs between the boxes.
  const auto buy = [&](int box) {
    GoHome();
    App::ScreenManager()->ShowScreen(Screens::ConjoinedTank);
    ui.Settle();
    if (box == 0) ui.Picture("offer_boxes_tank_gems");
    ui.Tap(page, fmt::format("_payChristmasBoxItems[{}]/_buyButton", box));
    if (box == 2) Pay(true);
    EXPECT_TRUE(PlayUntil([] { return ObtainItemPopupView::IsOnScreen(); }));
    // Here the wait is meant to run out. While the reveal is still on the screen, the page
    // underneath must not close.
    EXPECT_FALSE(PlayUntil([&] { return !page->Active(); }, 3));
    EXPECT_FALSE(CollectRewards(*this).empty());
    EXPECT_EQ(offers.ConjoinedOffersBuyPackIds(ConjoinedType::Common).size(), box + 1);
  };
  buy(0);
  EXPECT_TRUE(page->Active());  // The player still sees that the box is ticked off.
  EXPECT_TRUE(PlayUntil([&] { return !page->Active(); }, 3));
  buy(1);
  EXPECT_TRUE(PlayUntil([&] { return !page->Active(); }, 3));
  // The box for money is the contrast: after the same wait the page must still be there.
  buy(2);
  EXPECT_FALSE(PlayUntil([&] { return !page->Active(); }, 3));
  ExpectBothSidesAgree();
}

TEST_F(StreaksAndBoxesTest, ALookAtAPatternFromABoxLeadsBackToTheOffer) {
  AwaitOffer(
      [] { return App::RemoteOffersManager().ConjoinedOfferRunningData(ConjoinedType::Activity); });
  GoHome();
  App::ScreenManager()->ShowScreen(Screens::ConjoinedBoxes);
  ui.Settle();
  const Ref offer = ui::Get<ConjoinedOffersChristmasBoxWindow>();
  ui.Tap(offer, "_payChristmasBoxItems[0]/_infoButton");
  ui.Settle();
  const auto cells = world.FindAll<RewardItemBase>();
  // The search also turns up cells of windows that are not shown, so a cell counts only if it is
  // active and offers its button for a look.
  const auto custom = std::ranges::find_if(cells, [&](const auto* cell) {
    return cell->ActiveInHierarchy() && ui.Visible(cell, "_See");
  });
  ASSERT_NE(custom, cells.end());
  // The cell's texts are collected before the tap, which leads away to another window. One of them
  // must begin with the title of what is then tried on; more may follow the title.
  std::vector<std::string> named;
  for (const Text* text : (*custom)->Object().GetComponentsInChildren<Text>())
    named.push_back(text->GetText());
  ui.Tap(*custom, "_See");
  ui.Settle();
  const auto triedOn = ui::Get<DecorateWindow>()->ActiveWindow()->Current();
  EXPECT_THAT(named, testing::Contains(testing::StartsWith(DescribeCustom(triedOn, 0).title)));
  // On the way he may look into the store, and comes back to the pattern.
  ui.Tap(ui::Get<TopBar>(), "_hardCurrencyButton");
  ui.Settle();
  ui.Tap(ui::Get<TopBar>(), "_backButton");
  ui.Settle();
  // Back from the store leads to the pattern first. Only the next Back leads to the offer.
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(ui::Get<DecorateWindow>()));
  ui.Tap(ui::Get<TopBar>(), "_backButton");
  EXPECT_TRUE(PlayUntil([&] { return App::ScreenManager()->IsOnTop(offer); }, 10));

  // It is not opened a second time.
  GoHome();
  // The way back to the offer serves once. When the same screen is opened from home, Back must not
  // bring the offer up again.
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  ui.Settle();
  ui.Tap(ui::Get<TopBar>(), "_backButton");
  PlayOut();
  EXPECT_FALSE(offer->Active());
}

TEST_F(StreaksAndBoxesTest, APaymentOutlivesItsWindowAndABrokenLine) {
  RemoteOffersManager& offers = App::RemoteOffersManager();
  // Lets a payment lose both things it started from. The sheet must be up before the window is
  // closed, and the Resync comes before the answer, so the money is paid when neither the window
  // nor the old connection is there any more.
  const auto payLate = [&](GameScreen::Window& page, std::string_view button) {
    ui.Tap(page, button);
    ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }, 5));
    App::ScreenManager()->Close(&page);
    Resync();
    AnswerPaySheet(*this);
    Settle();
    PlayOut();
  };
  AwaitOffer([&] { return offers.ConjoinedOfferRunningData(ConjoinedType::Activity); });
  GoHome();
  App::ScreenManager()->ShowScreen(Screens::ConjoinedBoxes);
  ui.Settle();
  payLate(*ui::Get<ConjoinedOffersChristmasBoxWindow>(), "_payChristmasBoxItems[0]/_buyButton");
  EXPECT_EQ(offers.ConjoinedOffersBuyPackIds(ConjoinedType::Activity).size(), 1);

  AwaitOffer([&] { return !offers.ActiveOfferStreakEvents().empty(); });
  GoHome();
  OfferStreakPopup& popup = *ui::Get<OfferStreakPopup>();
  popup.Setup(offers.ActiveOfferStreakEvents().front());
  App::ScreenManager()->AppendNewWindow(&popup);
  ui.Settle();
  // No card is tapped first: a popup that was just set up already stands at the offer whose turn
  // it is.
  payLate(popup, "priceButton");
  EXPECT_EQ(offers.ActiveOfferStreakEvents().front()->BoughtCount(), 1);
  ExpectBothSidesAgree();
}

TEST_F(StreaksAndBoxesTest, AStreakHasAPlaceForEachOfItsOffersHoweverFewTheServerCounts) {
  RemoteOffersManager& offers = App::RemoteOffersManager();
  AwaitOffer([&] { return !offers.ActiveOfferStreakEvents().empty(); });
  GoHome();
  // A copy, so the changes don't touch the client's own record. The count is lowered to 1 while
  // the sequence keeps its full length, and the first offer is marked as bought.
  OfferStreakData streak = *offers.ActiveOfferStreakEvents().front();
  streak.totalOffers = 1;
  streak.boughtOffers = {streak.offersSequence[0]};
  server->Answer("metagame.storeHandler.getActiveOfferStreakEvents",
                 WriteJson(OfferStreakEventsList{{streak}}));
  offers.RefreshOffers();
  PlayOut();
  // Confirms that the client has taken over the altered answer before the popup is judged by it.
  ASSERT_EQ(offers.ActiveOfferStreakEvents().front()->BoughtCount(), 1);
  OfferStreakPopup& popup = *ui::Get<OfferStreakPopup>();
  popup.Setup(offers.ActiveOfferStreakEvents().front());
  // One offer is bought, so the title speaks of the second, out of the length of the sequence. If
  // it went by totalOffers, it would end in 1.
  EXPECT_EQ(ui.TextOf(popup, "_offerTitle"),
            LocalizationKey("streak.offer").GetLocalized(2, streak.offersSequence.size()));
}

TEST_F(StreaksAndBoxesTest, PurchasesFillTheRechargeAndEachStepIsPaidOnce) {
  SpecialRemoteOfferManager& offers = App::SpecialRemoteOfferManager();
  AwaitOffer([&] { return offers.ActiveRecharge() != nullptr; });
  GoHome();
  App::Store().Buy(NewPack("Gems1000"));
  AnswerPaySheet(*this);
  PlayOut();
  PlayOut();
  // This one purchase reaches two steps, which the loop below collects one by one.
  EXPECT_EQ(offers.RechargeData()->totalRecharge, 200);
  const auto marked = [this] {
    return ui.Visible(ui::Get<GarageRightPanel>(), "CumulativeRechargeButton/_alert");
  };
  EXPECT_TRUE(marked());

  App::ScreenManager()->ShowScreen(Screens::CumulativeRecharge);
  CumulativeRechargeWindow& page = *ui::Get<CumulativeRechargeWindow>();
  ui.Settle();
  PlayOut();
  ui.Picture("offer_recharge");
  EXPECT_TRUE(CumulativeRechargeWindow::HasFreeReward());
  for (int step = 0; step < 2; ++step) {
    // One reward is taken in each pass. The loop stops after its tap because the cells change with
    // it, and the next pass searches again.
    for (auto* cell : world.FindAll<CumulativeRechargeRewardSetItem>()) {
      if (!ui.Visible(cell, "_receiveButton")) continue;
      ui.Tap(cell, "_receiveButton");
      break;
    }
    EXPECT_FALSE(CollectRewards(*this).empty());
    PlayOut();
  }
  // With both steps taken nothing is left to receive, so neither can be collected twice.
  EXPECT_FALSE(CumulativeRechargeWindow::HasFreeReward());
  ExpectBothSidesAgree();
  EXPECT_TRUE(page.Active());
  GoHome();
  EXPECT_FALSE(marked());
}

TEST_F(StreaksAndBoxesTest, ATankOfferShowsAndSellsItsTank) {
  const StoreOffer offer = OpenTankOffer();
  TankOfferPopup& popup = *ui::Get<TankOfferPopup>();
  ui.Picture("offer_tank");
  ui.Tap(popup, "_buyButton");
  AnswerPaySheet(*this);
  // The result isn't checked here. What must follow is the screen for a new tank, and the next
  // line waits for that.
  CollectRewards(*this);
  EXPECT_TRUE(PlayUntil([] { return App::ScreenManager()->IsActiveScreen(Screens::GetNewTank); }));
  PlayOut();
  EXPECT_TRUE(Profile().HasTank(offer.Tank()));
  ExpectBothSidesAgree();
}

// The tank is bought by a detour: from the popup into the preview and with the button there. The
// popup is then out of date and must not show up at any stop on the way home.
TEST_F(StreaksAndBoxesTest, ATankBoughtInItsPreviewIsNotOfferedOnTheWayBack) {
  const StoreOffer offer = OpenTankOffer();
  const Ref popup = ui::Get<TankOfferPopup>();
  ui.Tap(popup, "_lookButton");
  PlayOut();
  ui.Tap(ui::Get<BuyButtonWindow>(), "_buyButton");
  PlayOut();
  ASSERT_TRUE(Profile().HasTank(offer.Tank()));
  // PlayOut stands in the loop's last part, so it runs after each Back and before the popup is
  // checked again.
  for (; App::ScreenManager()->Count() > 1; PlayOut()) {
    ASSERT_FALSE(popup->Active());
    App::ScreenManager()->Back();
    ui.Settle();
  }
  // A popup could also come with a delay once he is home, so a further 5 must pass without it.
  EXPECT_FALSE(PlayUntil([&] { return popup->Active(); }, 5));
}

}  // namespace
