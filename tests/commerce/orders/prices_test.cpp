/*
 * Checks that the price a player sees is the price that both the client and the local server
 * charge, for plain, VIP and discounted players. The fixture changes prices, player and balances
 * on both sides, because an order is judged on each of them. Most purchases then go through one
 * helper, which tries balances just below the price, then the exact price, and expects nothing to
 * be left. Further tests cover the price button, the discount card, refused orders, a price that
 * changes during the question, the percentage told, and the cost of finishing early.
 */
#include "app/clock.h"
#include "app/services.h"
#include "commerce/orders/purchase.h"
#include "data/gear/ammo_data.h"
#include "data/progress/vip_level_data.h"
#include "data/store/discount.h"
#include "data/store/finish_early.h"
#include "data/store/skip_delivery_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/graphics/image.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "local_server/economy/ledger.h"
#include "profile/inventory/inventory.h"
#include "support/game/buyer_test.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup.h"

namespace {

class StorePricesTest : public BuyerTest {
 public:
  StorePricesTest() { SignIn(); }

  // The same price on the client and on the server.
  void SetPrice(const std::string& pack, const BuyableInfo& price) {
    Named(App::Packs(), pack)->SetBaseStoreInfo(price);
    // The server prices an order from its own catalogue, so this change has to go there too.
    // Without it the client would show one price and the server would charge another.
    server->Transact(
        [&](auto&) { Named(Catalogue::Current().packs, pack)->SetBaseStoreInfo(price); });
  }
  // The VIP points are the same whether or not the player is a VIP, so the ending date alone
  // switches the status. The offer runs from yesterday to tomorrow and is therefore active now.
  // Each call also puts the discount cards back to five, which lets a test count the cards used
  // since.
  void Become(bool vip, bool discount) {
    const DateTime now = App::ServerTime();
    const int points = App::VipLevels()[4]->VipPointsNeeded();  // This level pays 90 %.
    const UniqueId card = IdOf(PartUpgradeItemManager::DiscountCard());
    // The qualified name is needed because this two-flag overload hides the inherited one.
    BuyerTest::Become([&](Json& player) {
      player.Set("vipPoints", points);
      player.Set("vipEndingDate", vip ? Json(now.AddDays(1)) : Json());
      player.Member("tokenCollection").Set(card.ToString(), 5);
      Json offer = Json::Object{{"startDate", now.AddDays(-1)}, {"endDate", now.AddDays(1)}};
      offer.Member("discounts").Add(Json::Object{{"value", 0.25}});
      player.Set("discountOffers", discount ? Json::Array(1, offer) : Json::Array());
    });
  }
  // Gives the player exactly the due and zero in the other currencies, so a charge in the wrong
  // currency cannot succeed. A due holds a main amount and a second one in hard currency. For
  // HardTankShred, {80, 40} becomes 80 shreds and 40 hard currency, while for Hard the main amount
  // is the hard one and the second is ignored.
  void SetBalances(Currency currency, Due due) {
    const bool both = currency == Currency::HardTankShred;
    const int soft = currency == Currency::Soft ? due.amount : 0;
    const int hard = currency == Currency::Hard ? due.amount : due.hard;
    const int shreds = both || currency == Currency::TankShred ? due.amount : 0;
    const int points = currency == Currency::PointCurrency ? due.amount : 0;
    Profile().SetSoftCurrency(soft);
    Profile().SetHardCurrency(hard);
    Profile().SetTankShredCurrency(shreds);
    Profile().SetPointCurrency(points);
    // The same four figures go into the player's record, so that both sides start from equal
    // balances.
    EditPlayer([&](Json& player) {
      player.Set("softCurrency", soft);
      player.Set("hardCurrency", hard);
      player.Set("tankShredCurrency", shreds);
      player.Set("pointCurrency", points);
    });
  }
  // Returns how the order ended. An order counts as settled once it is faulted or has received its
  // id, so refusals end the wait as well as successes. If neither happens within the limit, the
  // expectation fails, and the error read afterwards says little.
  OrderError Buy(std::shared_ptr<IBuyable> item, Currency currency, int count) {
    const OrderPtr order = App::Store().Buy(std::move(item), currency, {}, count);
    Frames(1);
    EXPECT_TRUE(PlayUntil([&] { return order->IsFaulted() || !order->UniqueId().IsEmpty(); }, 5));
    return ErrorOf(*order);
  }

  // A balance of just the price that is shown pays, and leaves nothing on either side. One less
  // does not pay.
  void ExpectShownIsCharged(const std::shared_ptr<IBuyable>& item, Currency currency, int count,
                            Due due) {
    const ui::PriceLook shown = App::PriceLookOf(*item, currency, count);
    EXPECT_EQ(std::pair(shown.amount, shown.secondAmount),
              (std::pair<int64_t, int64_t>(due.amount, due.hard)));
    // The due has to be at least 1, or this balance would be negative.
    SetBalances(currency, {due.amount - 1, due.hard});
    EXPECT_EQ(Buy(item, currency, count), OrderError::NotEnoughCurrency);
    // For a price in two parts, each part is made short by one in turn while the other is covered
    // in full. This shows that both are checked.
    if (due.hard > 0) {
      SetBalances(currency, {due.amount, due.hard - 1});
      EXPECT_EQ(Buy(item, currency, count), OrderError::NotEnoughCurrency);
    }
    SetBalances(currency, due);
    EXPECT_EQ(Buy(item, currency, count), OrderError::None);
    for (const int balance : {Profile().SoftCurrency(), Profile().HardCurrency(),
                              Profile().TankShredCurrency(), Profile().PointCurrency()})
      EXPECT_EQ(balance, 0);
    ExpectBothSidesAgree();
  }
};

TEST_F(StorePricesTest, WhatIsShownIsChargedOnBothSides) {
  struct Row {
    Currency currency;
    // Chooses the pack. The price of PiercingShells is multiplied by the count, while Nickname
    // costs the same for one as for three.
    bool multi;
    int count;
    // For a plain player, a VIP, a player with a discount of 25 %, and one with both.
    std::array<Due, 4> dues;
  };
  using enum Currency;
  // The count is multiplied in before the fraction is dropped: 300 × 0.9 × 0.75 = 202.5 gives 202,
  // where three single prices of 67 would give 201. The VIP share lowers Hard in both packs, but
  // Soft only in the multiplied one. TankShred and PointCurrency are never lowered here, and
  // HardTankShred follows the discount but not the VIP status, so 80 and 40 become 60 and 30.
  const Row rows[] = {
      {Soft, true, 1, {{{100}, {90}, {75}, {67}}}},
      {Soft, true, 3, {{{300}, {270}, {225}, {202}}}},
      {Soft, false, 3, {{{100}, {100}, {75}, {75}}}},
      {Hard, true, 3, {{{60}, {54}, {45}, {40}}}},
      {Hard, false, 3, {{{20}, {18}, {15}, {13}}}},
      {TankShred, true, 2, {{{80}, {80}, {80}, {80}}}},
      {PointCurrency, true, 2, {{{16}, {16}, {16}, {16}}}},
      {HardTankShred, true, 2, {{{80, 40}, {80, 40}, {60, 30}, {60, 30}}}},
  };
  const BuyableInfo price{._softCurrencyCost = 100,
                          ._hardCurrencyCost = 20,
                          ._tankShredsCost = 40,
                          ._currencyPointsCost = 8,
                          ._isVipMultiplier = true};
  // Bit 0 of the number is the VIP status and bit 1 the discount, which gives the order of the
  // dues: 0 plain, 1 VIP, 2 discount, 3 both.
  for (int player = 0; player < 4; ++player) {
    Become(player & 1, player & 2);
    SetPrice("PiercingShells", price);
    SetPrice("Nickname", price);
    for (const Row& row : rows) {
      SCOPED_TRACE(fmt::format("player {}, {} x{}, multi {}", player, EnumName(row.currency),
                               row.count, row.multi));
      ExpectShownIsCharged(NewPack(row.multi ? "PiercingShells" : "Nickname"), row.currency,
                           row.count, row.dues[player]);
    }
  }
}

TEST_F(StorePricesTest, APriceTurnsRedAndBackWithTheBalance) {
  SetPrice("Nickname", {._hardCurrencyCost = 20});
  ui::Driver ui{world};
  auto& button = ui.Build<ui::PriceButton>();
  button.Show(App::PriceLookOf(*NewPack("Nickname")));
  // The look is handed over once, so the button has to follow the balance by itself. The order 19,
  // 20, 0 crosses the price of 20 in both directions, and 20 itself still pays.
  for (const int balance : {19, 20, 0}) {
    Profile().SetHardCurrency(balance);
    Frames(1);
    const bool payable = button.GetComponent<Image>()->GetSprite().Path() == "ui/buttons/primary";
    EXPECT_EQ(payable, balance >= 20) << balance;
  }
}

// The player is a VIP in both rounds, yet the expected price has no VIP share. Both cuts are taken
// with whole-number division, so the remainder stays in the price: a listed 1001 would become 1001
// - 250 = 751 with the offer, and 751 - 375 = 376 with the card.
TEST_F(StorePricesTest, TheDiscountCardHalvesWhatTheOfferLeaves) {
  const UniqueId card = IdOf(PartUpgradeItemManager::DiscountCard());
  for (const bool discount : {false, true}) {
    Become(true, discount);
    const auto upgrade = Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Muzzle);
    const int listed = upgrade->BaseStoreInfo().SoftCurrency().Value();
    const int offered = discount ? listed - listed / 4 : listed;
    // The card has to be chosen before the price is looked up, since the shown price is expected
    // to include it already.
    App::PartUpgradeItemManager().CurrentUsePartItemType =
        UsePartItemType::PartUpgradeDiscount50Card;
    ExpectShownIsCharged(upgrade, Currency::Soft, 1, {offered - offered / 2});
    // Become gave five cards. The refused attempt must not use one up, and the paid one uses
    // exactly one.
    EXPECT_EQ(Profile().GetTokenDataAmount(card), 4);
    // Empties the pending orders, so that the next round buys the same part without this round's
    // order in the way.
    EditPlayer([](Json& player) { player.Set("pendingOrders", Json::Array()); });
  }
}

TEST_F(StorePricesTest, WhatCannotBePaidIsRefused) {
  const UniqueId token = IdOf(PartUpgradeItemManager::DiscountCard());
  const auto product = NewPack("Gems40")->BaseStoreInfo().IapId();
  // There are two kinds of refusal. A price that does not exist in the currency asked for, or is
  // zero there, is not available, so a cost of 0 does not mean free. Five tech points or one token
  // are a real price that this player cannot cover, even when the currency is left Unknown. A
  // price that has just a product id is not available to this kind of order either.
  const std::tuple<BuyableInfo, Currency, OrderError> rows[] = {
      {{}, Currency::Unknown, OrderError::CurrencyNotAvailable},
      {{._hardCurrencyCost = 0}, Currency::Soft, OrderError::CurrencyNotAvailable},
      {{._techPointsCost = 0}, Currency::GlobalTechPoints, OrderError::CurrencyNotAvailable},
      {{._techPointsCost = 5}, Currency::Unknown, OrderError::NotEnoughCurrency},
      {{._tokenCost = {{.id = token, .num = 1}}}, Currency::Unknown, OrderError::NotEnoughCurrency},
      {{._quantity = 2, ._iapId = product}, Currency::Unknown, OrderError::CurrencyNotAvailable}};
  // Compared once after the last row, so a charge made by any of the refused orders would show.
  const auto before = Holdings(Profile());
  for (const auto& [price, currency, error] : rows) {
    SetPrice("Nickname", price);
    EXPECT_EQ(Buy(NewPack("Nickname"), currency, 1), error) << price.ToString();
  }
  EXPECT_EQ(Holdings(Profile()), before);
}

TEST_F(StorePricesTest, APriceThatRisesWhileTheQuestionIsOpenIsAskedForAgain) {
  ui::Driver ui{world};
  // Exactly one question may be open, so this also proves that an outdated one does not stay
  // beside its successor. A failed assertion leaves just the lambda, not the test.
  const auto answer = [&] {
    ui.Settle();
    const std::vector questions = world.FindAll<PopUpBuilder>();
    ASSERT_EQ(questions.size(), 1);
    ui.Tap(*questions.front(), "_buttons[1]");
  };
  SetPrice("Nickname", {._hardCurrencyCost = 150});
  // Enough for both 150 and 200, so the change of price is the one thing that can hold the
  // purchase up.
  SetBalances(Currency::Hard, {500});
  App::Purchase(App::ScreenManager(), {.item = NewPack("Nickname"), .currency = Currency::Hard});
  SetPrice("Nickname", {._hardCurrencyCost = 200});
  // This agrees to 150, which is no longer the price: nothing is charged and the question comes
  // back. The second answer agrees to 200 and leaves 300.
  answer();
  PlayOut();
  EXPECT_EQ(Profile().HardCurrency(), 500);
  answer();
  PlayOut();
  EXPECT_EQ(Profile().HardCurrency(), 300);
  ExpectBothSidesAgree();
}

TEST_F(StorePricesTest, ADiscountIsToldOnlyWhereThePriceIsLower) {
  const auto fivePercent = std::make_shared<SocialItemDiscount>(0.95f);
  // 5 % off 8 is 7.6, which as a whole price is still 8, so no discount may be told. For 30 it is
  // 28.5, which is lower however it is rounded.
  EXPECT_EQ(PercentOff(CurrencyValue(8, fivePercent)), 0);
  EXPECT_EQ(PercentOff(CurrencyValue(30, fivePercent)), 5);
}

TEST_F(StorePricesTest, FinishingEarlyCostsByBrackets) {
  // Each rate is a cost per second and applies to the time within its own bracket. Two hours cost
  // 3600 × 0.25 + 3600 × 0.5 = 2700, and half an hour costs 1800 × 0.25 = 450.
  Catalogue::Current().skipDeliveryData->SetSkipDeliveryCosts(
      {{TimeSpan::Zero(), 0.25f}, {TimeSpan::FromHours(1), 0.5f}});
  EXPECT_EQ(App::Store().GetSkipDeliveryCost(TimeSpan::FromHours(2)), 2700);
  EXPECT_EQ(App::Store().GetSkipDeliveryCost(TimeSpan::FromMinutes(30)), 450);
  EXPECT_EQ(CostToFinishEarly(TimeSpan::FromMinutes(5), TimeSpan::FromMinutes(5)), 0);
}

}  // namespace
