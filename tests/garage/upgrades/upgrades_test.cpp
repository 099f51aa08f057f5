/*
 * Plays the upgrade pages of the garage through their buttons, from choosing a part to buying,
 * shortening and finishing an upgrade. The fixture edits the player and resyncs first, so a test
 * starts with no order, ample money and three of each part card. A test then typically opens the
 * pages, selects a part and reads the state of the buy panel. Where both sides book something, the
 * client's profile is compared with the server's player at the end. Waits follow the taps because
 * the panel and the orders change later than the tap.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/store/store.h"
#include "data/store/finish_early.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/advisors/advise_popups.h"
#include "garage/attributes/tank_upgrade_attribute_gain_popup.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/home/home_fixture.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "garage/upgrades/use_part_item_popups.h"
#include "profile/inventory/inventory.h"
#include "support/engine/hand.h"
#include "support/game/holdings.h"

namespace {

using testing::HasSubstr;

// The veteran, who has no upgrade under way and can pay for any.
struct Upgrades : Home {
  Upgrades() {
    Enter();
    EditPlayer([](Json& player) {
      player.Set("pendingOrders", Json::Array{});
      player.Set("softCurrency", 900'000);
      player.Set("hardCurrency", 9'000);
      // The collection is taken over and just the part cards are set, to 3 each. One use leaves 2,
      // the number that the card tests expect.
      Json tokens = player["tokenCollection"];
      for (const Def<TokenData>& token : App::TankTokenDatas())
        if (PartUpgradeItemManager::IsPartItem(IdOf(token))) tokens.Set(IdOf(token).ToString(), 3);
      player.Set("tokenCollection", tokens);
    });
    // The client has to take the edit over here, before a test reads money, orders or cards from
    // its profile.
    Resync();
    Rest();
  }

  static Ref<UpgradeListWindow> List() { return ui::Get<UpgradeListWindow>(); }
  static Ref<BuyButtonWindow> Panel() { return ui::Get<BuyButtonWindow>(); }
  std::shared_ptr<TankItem> Tank() { return Profile().EquippedTank(); }
  // Finds the first token whose part card type is this one. With no such token the result is a
  // default id.
  static UniqueId Card(UsePartItemType kind) {
    for (const Def<TokenData>& token : App::TankTokenDatas())
      if (PartUpgradeItemManager::GetPartItemTypeForId(IdOf(token)) == kind) return IdOf(token);
    return {};
  }
  void Open() {
    ui.Tap(Bottom(), "_upgradeButton");
    ui.Settle();
    Wait(1);
  }
  // Goes through the rows until the list gives null and taps the one of this part. Without such a
  // row nothing is tapped, and the former selection stays.
  void Select(TankPartName part) {
    for (int row = 0; UpgradeItemList* item = List()->GetUpgradeItem(row); ++row)
      if (item->Type() == part) ui.Tap(item, "_button");
    Wait(0.8);
  }
  // Uses the card of this kind in the open popup.
  template <class Popup>
  void Use(UsePartItemType kind) {
    // A caller may come straight from the tap that opens the popup, as the test with the hour
    // cards does, so the settling is done here.
    ui.Settle();
    const auto cards =
        ui::Get<Popup>()->Object().template GetComponentsInChildren<UsePartUpgradeItemPopupItem>();
    // Cards are told apart by the text the player sees. Only the start of the label is compared,
    // so what follows the title doesn't matter.
    const std::string title = App::TankTokenDatas().Get(Card(kind))->Title();
    for (auto* card : cards)
      if (ui.TextOf(card, "_titleText").starts_with(title)) return ui.Tap(card, "_useItemButton");
    // This doesn't stop the test, so later checks may fail as well when a card was not found.
    ADD_FAILURE() << "No card is called " << title;
  }
  // A purchase, card or order that is booked on one side alone shows up here as a difference in
  // what Holdings collects.
  void ExpectBothSidesAgree() { EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer))); }
};

TEST_F(Upgrades, ThePlayerSeesThePartAndItsGainBeforeHePays) {
  Open();
  ASSERT_TRUE(Stack().IsActiveScreen(Screens::CustomsStore));
  ui.Picture("upgrades_parts");
  // Taken before a part is selected. Selecting the track must then move the camera by more than 1,
  // which shows that the view goes to the part.
  const Vector3 before = App::GarageControllers()->MainCamera().Object().Position();
  Select(TankPartName::Track);
  EXPECT_GT(glm::distance(before, App::GarageControllers()->MainCamera().Object().Position()), 1);
  Select(TankPartName::Chassis);
  ui.Picture("upgrades_chassis");
  EXPECT_EQ(Panel()->State(), BuyRegionStates::Buy);
  EXPECT_THAT(ui.TextOf(Panel(), "_attributes/_rows[0]/_attributeGain"), HasSubstr("+"));

  // The other tanks of the player are an arrow away, and the troop stays as it was.
  const auto troop = Profile().EquippedTanks();
  ui.Tap(List(), "_rightButtonGo");
  Wait(1);
  ui.Picture("upgrades_next_tank");
  Stack().Back();
  ui.Settle();
  Wait(0.5);
  EXPECT_EQ(Profile().EquippedTanks(), troop);
  // Each slot is checked after the way back, so one that has stayed at a height of -1 or lower
  // fails.
  for (const auto& slot : App::Get<GarageTankSelectControllerList>().All())
    EXPECT_GT(slot->Object().Position().y, -1);
}

// So it opens after a battle. While upgrades are on sale, nothing refreshes the panel later.
TEST_F(Upgrades, ThePageOffersAnUpgradeAsSoonAsItOpens) {
  // No panel may exist yet, or one that was filled earlier could pass for the new one. No wait
  // follows the opening, so the button can't owe its appearance to a later refresh.
  ASSERT_FALSE(ui::Find<BuyButtonWindow>());
  Stack().ShowScreen(Screens::CustomsStore);
  EXPECT_TRUE(ui.Visible(Panel(), "_buyButton"));
}

// The button that has bought the upgrade makes way for one that finishes it for gems.
TEST_F(Upgrades, AnImpatientTapPaysNoGems) {
  Open();
  Select(TankPartName::Chassis);
  const int gems = Profile().HardCurrency();
  Hand hand(world);
  hand.Tap(ui.Part(Panel(), "_buyButton"));
  // The gems must be untouched right after the purchase and right after the tap that comes 0.75
  // later. The tap at 1.5 is the last one before they have to be fewer.
  for (const double pause : {0.75, 0.75}) {
    EXPECT_EQ(Profile().HardCurrency(), gems);
    Wait(pause);
    ASSERT_EQ(Panel()->State(), BuyRegionStates::WaitingDelivery);
    hand.Tap(ui.Part(Panel(), "_claimForHC"));
  }
  Wait(0.1);
  EXPECT_LT(Profile().HardCurrency(), gems);
}

// A discount card buys the upgrade, a card shortens the wait, the line is cut half-way, and another
// card ends the rest.
TEST_F(Upgrades, CardsAndAReconnectLeaveBothSidesAgreeing) {
  const TankPartName part = TankPartName::Chassis;
  const int level = Tank()->PartsUpgrades()[part], coins = Profile().SoftCurrency();
  // This is the full price, read before the card is used, and serves as the base for the discount
  // below.
  const int price = Tank()->GetBuyablePartUpgrade(part)->StoreInfo().SoftCurrency().Value();
  const int gems = Profile().HardCurrency();
  Open();
  Select(part);
  ui.Tap(Panel(), "partItemButtonGo");
  ui.Settle();
  ui.Picture("upgrades_discount_cards");
  Use<UsePartUpgradeItemPopup>(UsePartItemType::PartUpgradeDiscount50Card);
  Wait(1);
  // Half the price is given back in whole coins, so the player pays the odd one: a price of 101
  // costs 101 - 50 = 51.
  EXPECT_EQ(Profile().SoftCurrency(), coins - price + price / 2);
  ASSERT_EQ(Panel()->State(), BuyRegionStates::WaitingDelivery);
  ui.Tap(Panel(), "_clanHelp/_buttonRequestHelp");
  Wait(1);
  EXPECT_TRUE(ui.Visible(Panel(), "_clanHelp/_buttonRequestedHelp"));
  ui.Picture("upgrades_under_way");

  // The reconnect falls between the two cards, so the order that the second card ends is the one
  // that came back with the new profile.
  Resync();
  Wait(1);
  ExpectBothSidesAgree();
  EXPECT_EQ(Panel()->State(), BuyRegionStates::WaitingDelivery);
  // The panel must show an order for the same thing as the first order of the new profile.
  EXPECT_EQ(Panel()->Order()->Buyable(), Profile().Orders().Items().at(0)->Buyable());
  ui.Tap(Panel(), "partItemButtonGo");
  ui.Settle();
  ui.Picture("upgrades_time_cards");
  Use<UsePartSpeedupItemPopup>(UsePartItemType::PartFinishUpgradeCard);
  Wait(1);

  EXPECT_EQ(Tank()->PartsUpgrades()[part], level + 1);
  // The finishing card has ended the wait by itself: the level has gone up by one and no gems were
  // paid.
  EXPECT_EQ(Profile().HardCurrency(), gems);
  EXPECT_EQ(Profile().GetTokenDataAmount(Card(UsePartItemType::PartUpgradeDiscount50Card)), 2);
  EXPECT_EQ(Profile().GetTokenDataAmount(Card(UsePartItemType::PartFinishUpgradeCard)), 2);
  ui.Picture("upgrades_done");
  Resync();
  ExpectBothSidesAgree();
}

// A card of 6 hours leaves 2 of 8, which one of 3 hours ends.
TEST_F(Upgrades, ACardThatDoesNotCoverTheWaitShortensIt) {
  Open();
  Select(TankPartName::Chassis);
  const int level = Tank()->PartsUpgrades()[TankPartName::Chassis];
  ui.Tap(Panel(), "_buyButton");
  Wait(1);
  EditPlayer([](Json& player) {
    // The order that the purchase has made is kept and only its end is moved, to 8 hours from now,
    // so the test doesn't depend on how long this upgrade takes.
    Json order = player["pendingOrders"].Items().front();
    const std::string end = App::ServerTime().AddHours(8).ToString();
    order.Set("deliverTime", end);
    // Both times get the same end, so the wait is 8 hours with or without VIP.
    order.Set("deliverTimeNoVip", end);
    player.Set("pendingOrders", Json::Array{order});
  });
  Resync();
  Wait(1);
  // Reads the order of the panel and its delivery time without a check, so it may be called only
  // while an upgrade is under way. After the second card the level is read instead.
  const auto hoursLeft = [&] {
    return (*Panel()->Order()->DeliverTime() - App::ServerTime()).TotalHours();
  };
  // The margin of 0.1 hour is 6 minutes, room enough for the time that passes in the test.
  EXPECT_NEAR(hoursLeft(), 8, 0.1);
  const auto use = [&](UsePartItemType kind) {
    ui.Tap(Panel(), "partItemButtonGo");
    Use<UsePartSpeedupItemPopup>(kind);
    Wait(1);
    // Each kind is used once in this test, so one of its three cards is gone.
    EXPECT_EQ(Profile().GetTokenDataAmount(Card(kind)), 2);
  };
  use(UsePartItemType::PartReduceWaitTime6hCard);
  EXPECT_NEAR(hoursLeft(), 2, 0.1);
  use(UsePartItemType::PartReduceWaitTime3hCard);
  // The card of 3 hours covers more than the 2 that are left, so the upgrade is delivered and the
  // rest of the card is not needed.
  EXPECT_EQ(Tank()->PartsUpgrades()[TankPartName::Chassis], level + 1);
  ExpectBothSidesAgree();
}

TEST_F(Upgrades, ASecondUpgradeOffersToEndTheFirst) {
  Open();
  Select(TankPartName::Chassis);
  ui.Tap(Panel(), "_buyButton");
  Wait(1);
  ASSERT_EQ(Panel()->State(), BuyRegionStates::WaitingDelivery);
  // The panel's state belongs to the selected part: the engine still offers Buy while the chassis
  // is under way.
  Select(TankPartName::Engine);
  EXPECT_EQ(Panel()->State(), BuyRegionStates::Buy);
  ui.Tap(Panel(), "_buyButton");
  Wait(1);
  ui.Picture("upgrades_busy");
  // The tap has placed no second order, so the one for the chassis is still alone.
  EXPECT_EQ(Profile().Orders().Count(), 1);
}

TEST_F(Upgrades, TheButtonIsOffWhileTheLastPurchaseWaitsForAnAnswer) {
  Open();
  Select(TankPartName::Chassis);
  const auto takesTaps = [&] {
    return ui.Part(Panel(), "_claimForHC").GetComponent<Button>()->AcceptsInput();
  };
  // Set before the tap, as it applies to the next call of this route, which is the purchase.
  server->Next("metagame.storeHandler.buyItem", Mishap::Delay);
  ui.Tap(Panel(), "_buyButton");
  RunFor(1);
  // The panel already treats the upgrade as under way though the answer is held back, so the state
  // alone doesn't tell whether the button can be used.
  ASSERT_EQ(Panel()->State(), BuyRegionStates::WaitingDelivery);
  EXPECT_FALSE(takesTaps());
  server->ReleaseDelayed();
  EXPECT_TRUE(PlayUntil(takesTaps, 5));
}

TEST_F(Upgrades, OnBothSidesTheFirstStepsOfTheFirstTankAreFreeToFinish) {
  // Asks for the current catalogue inside the lambda, so the second run uses the one that is
  // current within the server's transaction.
  const auto freeSteps = [] {
    int free = 0;
    const Def<TankData> first =
        Catalogue::Current().tanks.Get("de64fbe1-8df5-2455-fbaf-9b5cf0547b9a"_id);
    for (const auto& step : first->Parts().AllUpgrades()) {
      // Checked in both directions: a step of level 2 must be free to finish, and one of level 3
      // must not be.
      EXPECT_EQ(IsPartUpgradeFreeToFinish(step.UniqueId), step.Level <= 2);
      free += step.Level <= 2;
    }
    return free;
  };
  // Without this, an empty list of steps would pass, since the loop would check nothing.
  EXPECT_GT(freeSteps(), 0);
  server->Transact([&](auto&) { freeSteps(); });
}

// The second weapon of a premium tank, and a tank that the player has yet to buy.
TEST_F(Upgrades, OtherTanksHaveTheirOwnPages) {
  // Takes the tank from the catalogue and not from the inventory, so it also opens the page of a
  // tank that the player doesn't own.
  const auto pageOf = [&](std::string_view name) {
    ui::Get<CustomsStoreWindow>()->Inter(Catalogue::Current().Find<TankData>(name));
    ui.Settle();
    Wait(1);
  };
  EditPlayer([](Json& player) {
    // The new tank starts from the player's first one, so the fields that are not set here keep
    // usable values.
    Json tank = player["tanks"].Items().front();
    tank.Set("tankId", IdOf(Catalogue::Current().Find<TankData>("Crownbreaker")));
    tank.Set("partsLevels", Json::Object{{"muzzle", 3},
                                         {"turret", 3},
                                         {"chassis", 3},
                                         {"track", 3},
                                         {"engine", 3},
                                         {"accessoryWeapon", 1}});
    Json tanks = player["tanks"];
    tanks.Add(tank);
    player.Set("tanks", tanks);
  });
  Resync();
  Rest();
  pageOf("Crownbreaker");
  Select(TankPartName::AccessoryWeapon);
  ui.Picture("upgrades_weapon");
  Stack().Back();
  ui.Settle();
  pageOf("Monolith");
  ui.Picture("upgrades_not_owned");
  EXPECT_FALSE(List()->CurrentTankNotLocked());
}

TEST_F(Upgrades, TheNextBattleHasTheNewNumbers) {
  Open();
  Select(TankPartName::Chassis);
  // A chassis level raises the tank's energy. The purchase places an order, and the claim for gems
  // ends it, so the number is read again only after both.
  const int before = Tank()->TotalEnergy();
  ui.Tap(Panel(), "_buyButton");
  Wait(0.5);
  ui.Tap(Panel(), "_claimForHC");
  Wait(1.5);
  EXPECT_GT(Tank()->TotalEnergy(), before);
  EXPECT_EQ(Profile().Orders().Count(), 0);
  ExpectBothSidesAgree();
}

// They are shown by nobody yet.
TEST_F(Upgrades, TheAdvicePopupsShowTheirSuggestion) {
  ui.Present<AdvisePopupSceneObjectWindow>("advice_tank", [](AdvisePopupSceneObjectWindow& popup) {
    // The suggestion is given before Show, so the popup has it when it appears.
    popup.TakeAdvise(Catalogue::Current().tanks[4]);
    popup.Show();
  });
  ui.Present<AdvisePopupUpgradeWindow>("advice_upgrade", [&](AdvisePopupUpgradeWindow& popup) {
    popup.TakeAdvise(Tank()->GetBuyablePartUpgrade(TankPartName::Engine));
    popup.Show();
  });
}

TEST_F(Upgrades, TheGainsOfAllPartsAreListed) {
  Open();
  ui.Tap(List(), "_attributeGainLevelItem/button");
  ui.Settle();
  Wait(1);
  ui.Picture("upgrades_gains_reached");
  Wait(3);
  ui.Picture("upgrades_gains");
  // Two of three are reached. The first one stands at the start of the bar.
  const auto popup = ui::Get<TankUpgradeAttributeGainPopup>();
  // Three marks have two gaps between them, so the second mark lies at (2 - 1) / (3 - 1) = 0.5 of
  // the bar.
  EXPECT_FLOAT_EQ(ui.Get<Image>(popup, "_progresSlider/_fill").FillAmount(), 0.5f);
}

}  // namespace
