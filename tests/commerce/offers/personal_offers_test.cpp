/*
 * Takes a veteran player through personal offers: packs for a tier, a rank, war aid, complete
 * tanks and paints. A test usually moves the running game to a day on which its offer is due, sets
 * up the popup from the pack, opens it through the screen manager and pays by taps. Pay returns
 * after the popup has closed, and the two sides are compared once the rewards are in. The days are
 * places in the eight-week round of offers, so the numbers given to GoToDay depend on the server's
 * schedule.
 */
#include "app/clock.h"
#include "app/requests/chests.h"
#include "app/scenes.h"
#include "commerce/offers/personal/full_level_tank_controller.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/popups/customs_offer_popup.h"
#include "commerce/offers/popups/full_level_tank_popup.h"
#include "commerce/offers/popups/military_rank_offer_pop_up_window.h"
#include "commerce/offers/popups/tier_offer_pop_up_window.h"
#include "commerce/offers/user_offer_controller.h"
#include "commerce/offers/user_offers_manager.h"
#include "data/activity/activity.h"
#include "data/tanks/tank_item.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/home/store_news.h"
#include "local_server/world/calendar.h"
#include "profile/inventory/inventory.h"
#include "support/game/buyer_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

using Offer = HandlerResponses::UserOfferMetadata;

class PersonalOffersTest : public BuyerTest {
 public:
  PersonalOffersTest() { SignInAs(LocalServer::ReadyPlayer::Veteran()); }

  // To the noon of that day of the eight weeks of offers. The game stands open all the time.
  void GoToDay(int day) {
    const LocalServer::Schedule weeks{.every = LocalServer::Days(56),
                                      .offset = LocalServer::Days(day - 0.5)};
    const DateTime now = Time::Device().Utc();
    // Next looks ahead from now, so a day that has already passed is reached in the following
    // round. PlayOut then lets the game deal with the jump before the caller looks for offers.
    PassTime(weeks.Next(now).start - now);
    PlayOut();
  }
  // Returns a copy, so the caller keeps the show count of this moment while the manager's own
  // changes. It throws because ASSERT cannot be used in a function that returns a value.
  Offer AwaitTierOffer() {
    GoToDay(38);
    const Offer* offer = App::UserOffersManager().ActiveOffer();
    if (!offer) throw ArgumentError("No offer of the tier runs");
    return *offer;
  }
  // Picks the first offer that can be displayed, as the trigger list may also hold ones that
  // cannot. The copy stays usable after the purchase, when tests ask whether it is still on show.
  User::OfferPackLocalData AwaitFullLevelTank() {
    GoToDay(1);
    Resync();  // These start with a connect.
    PlayOut();
    const FullLevelTankController& tanks = App::Get<FullLevelTankController>();
    for (const auto& offer : tanks.OtherTankFullLevelPackTrigger())
      if (tanks.CanDisplay(offer)) return offer;
    throw ArgumentError("No tank with all upgrades is offered");
  }
  void Open(PackOfferWindow& popup) {
    App::ScreenManager()->AppendNewWindow(&popup);
    ui.Settle();
  }
  // The second tap follows at once, yet just one sheet is answered. The popup must then close by
  // itself, which also shows that the payment has gone through before the caller goes on.
  void Pay(PackOfferWindow& popup) {
    ui.Tap(popup, "_buyButton");
    ui.Tap(popup, "_buyButton");
    AnswerPaySheet(*this);
    EXPECT_TRUE(PlayUntil([&] { return !popup.Active(); }));
  }

  // What a pack brings for the inventory comes with its next request.
  void ExpectBothSidesAgree() {
    App::GetInventory();
    PlayOut();
    BuyerTest::ExpectBothSidesAgree();
  }

  ui::Driver ui{world};
};

TEST_F(PersonalOffersTest, ATiersPackIsOfferedBoughtOnceAndGone) {
  UserOffersManager& offers = App::UserOffersManager();
  const Offer offer = AwaitTierOffer();
  const auto pack = App::Packs().Get(offer.packId)->CreatePackItem();

  TierOfferPopUpWindow& popup = *ui::Get<TierOfferPopUpWindow>();
  popup.Setup(*pack);
  Open(popup);
  // The offer here is the copy from before the popup opened, so the manager is asked again and
  // must have counted exactly one showing.
  EXPECT_EQ(offers.GetOfferByPackId(offer.packId)->popupShowCount, offer.popupShowCount + 1);
  ui.Picture("offer_tier");
  const int gems = Profile().HardCurrency();
  Pay(popup);
  CollectRewards(*this);  // A gift of the new day may be shown before the pack.
  PlayOut();
  // Only a rise is asked for, because a gift of the new day may add to what the pack brings.
  EXPECT_GT(Profile().HardCurrency(), gems);
  EXPECT_EQ(offers.ActiveOffer(), nullptr);
  ExpectBothSidesAgree();

  // A new tank starts the offer of its tier.
  App::Get<UserOfferController>().OnTankUnlocked(Named(Catalogue::Current().tanks, "Rampart"));
  PlayOut();
  ASSERT_NE(offers.ActiveOffer(), nullptr);
  // The unlock was reported straight to the controller, with no tank bought, so the tier comes
  // from the named tank alone.
  EXPECT_EQ(UserOffersManager::GetOfferTier(offers.ActiveOffer()), 3);
}

TEST_F(PersonalOffersTest, ATankForARankIsPresentedOnceItIsPaid) {
  UserOffersManager& offers = App::UserOffersManager();
  GoToDay(1);
  // The offers are requested here, and PlayOut must follow so that the answer is in before the
  // list is read.
  offers.BuyRefreshMilitaryRankOffers();
  PlayOut();
  ASSERT_FALSE(offers.MilitaryRankActiveOffers().empty());
  // The pack is built before paying, because the list is empty afterwards and the tank is still
  // needed for the check.
  const auto pack = App::Packs().Get(offers.MilitaryRankActiveOffers()[0].packId)->CreatePackItem();
  MilitaryRankOfferPopUpWindow& popup = *ui::Get<MilitaryRankOfferPopUpWindow>();
  popup.Setup(*pack);
  Open(popup);
  ui.Picture("offer_rank");
  Pay(popup);
  CollectRewards(*this);
  EXPECT_TRUE(Profile().HasTank(pack->FirstTankReward()->Data()));
  EXPECT_TRUE(offers.MilitaryRankActiveOffers().empty());
  PlayOut();
  ExpectBothSidesAgree();
}

TEST_F(PersonalOffersTest, TheWarAidIsMarkedUntilItHasBeenSeen) {
  WarAidManager& aid = App::WarAidManager();
  GoToDay(11);
  ASSERT_TRUE(aid.HasNotifition());
  const UniqueId pack = *aid.ActiveOfferUniqueId();
  const Ref bar = ui::Get<GarageBottonBar>();
  // Called for its effect on the bar; the result is dropped, and the parts it sets are checked
  // below.
  bar->HasFreeItem();
  EXPECT_TRUE(ui.Part(bar, "_hasFreeItem").ActiveSelf());
  // One mark serves the free gift and the new offer, and a waiting gift decides the word.
  EXPECT_EQ(ui.TextOf(bar, "_freeItemWord"), StoreNews::FreeGiftWaits() ? "FREE" : "NEW");
  EXPECT_FALSE(ui.Part(bar, "_hasNewOffer").ActiveSelf());
  // Seeing the aid removes the mark but not the offer: it can still be opened by its id below and
  // is gone only once paid.
  aid.SetAlreadyViewed(pack);
  EXPECT_FALSE(aid.HasNotifition());
  auto& popup = dynamic_cast<PackOfferWindow&>(*aid.GetWarAidPooupById(pack));
  Open(popup);
  ui.Picture("offer_war_aid");
  Pay(popup);
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(4));
  EXPECT_FALSE(aid.ActiveOffer());
  PlayOut();
  ExpectBothSidesAgree();
}

TEST_F(PersonalOffersTest, ATankWithAllUpgradesComesComplete) {
  const User::OfferPackLocalData offer = AwaitFullLevelTank();
  FullLevelTankController& tanks = App::Get<FullLevelTankController>();
  EXPECT_TRUE(tanks.HasNotifition());
  FullLevelTankPopup& popup = *ui::Get<FullLevelTankPopup>();
  ASSERT_TRUE(popup.Setup(offer));
  Open(popup);
  ui.Picture("offer_full_level");
  // After a look at the tank, the offer returns.
  ui.Tap(popup, "_lookButton");
  ui.Settle();
  EXPECT_FALSE(popup.Active());
  // A single step back must bring the popup up again by itself, for nothing here opens it a second
  // time.
  App::ScreenManager()->Back();
  ASSERT_TRUE(PlayUntil([&] { return popup.Active(); }))
      << App::ScreenManager()->Top()->Windows().front()->Object().name;
  ui.Settle();
  Pay(popup);
  PlayOut();
  const auto tank = offer.Pack->CreatePackItem()->FirstTankReward();
  const auto owned = Profile().Inventory().Find<TankItem>(tank->UniqueId());
  ASSERT_NE(owned, nullptr);
  // No missing nodes means that nothing is left to research or upgrade on the tank.
  EXPECT_TRUE(owned->TechTreeState().MissingNodes().empty());
  EXPECT_FALSE(tanks.CanDisplay(offer));
  EXPECT_EQ(tanks.GetBuyableRemainingPurchases(*offer.Pack), 0);
  ExpectBothSidesAgree();
  // The checks are repeated after a fresh connect, so they do not rest only on what the client
  // noted at the payment. The tank is looked up again rather than through the earlier pointer.
  Resync();
  EXPECT_FALSE(tanks.CanDisplay(offer));
  EXPECT_TRUE(Profile()
                  .Inventory()
                  .Find<TankItem>(tank->UniqueId())
                  ->TechTreeState()
                  .MissingNodes()
                  .empty());
}

// A visit to the garage after a battle begins with one popup, so an offer may wait for its turn.
TEST_F(PersonalOffersTest, AnOfferIsAnnouncedAtALaterVisitOnceADay) {
  AwaitFullLevelTank();
  // Gives the number of the visit, from 1 to 12, at which the offer came, or 0 if it did not.
  const auto visitsUntilItComes = [&] {
    for (int visit = 1; visit <= 12; ++visit) {
      User::BattleStats stats = Profile().Stats();
      // One more battle is counted before each return to the menus, so that it passes for a visit
      // after a battle.
      ++stats.Battles;
      Profile().SetStats(stats);
      App::GoToMenus();
      Settle();
      const bool came = PlayUntil(
          [] {
            // This check comes before Back, so the awaited popup is left open while any other
            // window is dismissed to make room.
            if (ui::Get<FullLevelTankPopup>()->Active()) return true;
            App::ScreenManager()->Back();
            return false;
          },
          5);
      if (came) return visit;
    }
    return 0;
  };
  // Thirteen hours from noon lead to one in the morning.
  PassTime(TimeSpan::FromHours(13));  // The next day has begun, and the offer still runs.
  EXPECT_GT(visitsUntilItComes(), 0);
  // On the same day a further twelve visits must all pass without it.
  EXPECT_EQ(visitsUntilItComes(), 0);
}

TEST_F(PersonalOffersTest, APackIsPaidOnceWhateverHappensMeanwhile) {
  UserOffersManager& offers = App::UserOffersManager();
  const UniqueId id = AwaitTierOffer().packId;
  TierOfferPopUpWindow& popup = *ui::Get<TierOfferPopUpWindow>();
  popup.Setup(*App::Packs().Get(id)->CreatePackItem());
  Open(popup);
  // The window is left while the sheet is open, and the line breaks before the payment.
  ui.Tap(popup, "_buyButton");
  ui.Tap(popup, "_buyButton");
  // The sheet must be up before the window closes, so that the payment is already under way and
  // has to finish without its window.
  ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }, 5));
  App::ScreenManager()->Close(&popup);
  Resync();
  AnswerPaySheet(*this);
  Settle();
  PlayOut();
  // The purchase is credited although the window and the connection it began with are gone.
  EXPECT_EQ(offers.ActiveOffer(), nullptr);
  ExpectBothSidesAgree();
}

TEST_F(PersonalOffersTest, TheKillTasksPaintsAreSoldOnce) {
  const auto pack = Named(App::Packs(), "HunterPaint");
  CustomsOfferPopup& popup = *ui::Get<CustomsOfferPopup>();
  popup.Setup(pack, App::ServerTime().AddDays(2));
  Open(popup);
  EXPECT_EQ(ui.TextOf(popup, "_titleText"), "Blizzard");
  EXPECT_THAT(ui.TextOf(popup, "_gearText"), testing::HasSubstr("Tiger: attack 5%"));
  ui.Picture("offer_kill_task");
  Pay(popup);
  CollectRewards(*this);
  PlayOut();
  ExpectBothSidesAgree();
  // The end is again two days ahead, so it is the purchase and not the time that hides the button.
  popup.Setup(pack, App::ServerTime().AddDays(2));
  EXPECT_FALSE(ui.Visible(popup, "_buyButton"));
}

}  // namespace
