/*
 * Follows purchases for money from the order through the pay sheet and the server's record to what
 * the player receives, including the ways in which this chain can break: refusal, a lost push, a
 * reconnect, a battle, another device or a payment that the server missed. The first tests use the
 * local billing with its sheet; later ones put in a plugin without billing or a scripted one whose
 * answers they raise themselves. Throughout, client and server must end with the same holdings,
 * and no payment may be lost or granted twice. The number of handshakes shows whether a purchase
 * forced a reconnect.
 */
#include "app/clock.h"
#include "app/overlays.h"
#include "app/overlays/app_overlays.h"
#include "app/overlays/processing.h"
#include "app/requests/purchases.h"
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "commerce/billing/billing_sheet.h"
#include "commerce/billing/iap.h"
#include "commerce/orders/purchase.h"
#include "data/activity/activity.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/store/iap_id.h"
#include "engine/net/web_request.h"
#include "engine/storage/settings.h"
#include "garage/chests/opening/chest_delivered_by_push_controller.h"
#include "local_server/economy/wares.h"
#include "local_server/game_data/game_data.h"
#include "metagame/records/game_data/document.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/consumable_inventory.h"
#include "support/game/buyer_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"
#include "ui/build.h"

namespace {

using Choice = LocalBilling::Choice;

// Reads the overlay that blocks the screen during a purchase. Tests wait until it is gone, since
// one that stayed would lock the player out.
bool ShowsPleaseWait() { return AppRoot::Get().Overlays().processing->ActiveSelf(); }

class PaySheetTest : public BuyerTest {
 public:
  PaySheetTest() { SignIn(); }

  // A whole purchase including the comparison of both sides, also when the player refuses. The
  // order is returned so that the caller can look at its error or its price.
  OrderPtr Buy(std::string_view pack, Choice choice = Choice::Pay) {
    const OrderPtr order = App::Store().Buy(NewPack(pack));
    AnswerPaySheet(*this, choice);
    PlayOut();
    ExpectBothSidesAgree();
    return order;
  }

  // The name of one that costs money.
  static std::string PackWithChest() {
    // The result is used without a check, so the catalogue has to hold at least one such pack.
    const auto pack = std::ranges::find_if(App::Packs(), [](const Def<PackItemData>& one) {
      return one->BaseStoreInfo().IapId() && one->FirstFactory<ChestFactoryData>();
    });
    return (*pack)->AssetName();
  }

  // Another device of the player reports a payment. Answers with the server's status.
  int PayElsewhere(std::string_view pack) {
    // The report goes straight to the server, past this client's store. Each call has a new order
    // id, so a refusal with 400 is due to the product and not to a repeated payment.
    const Json payment =
        Json::Object{{"product", Named(App::Packs(), pack)->BaseStoreInfo().IapId()->ToString()},
                     {"orderId", UniqueId::Generate()},
                     {"payload", Json::Object{{"userId", kPlayer}}}};
    const auto report = WebRequest::Fetch({.url = server->HttpUrl("/billing/payments"),
                                           .method = "POST",
                                           .body = payment.ToString()});
    // The answer comes from outside the game's own clock, so this waits with AwaitPeer.
    EXPECT_TRUE(AwaitPeer([&] { return report->IsDone(); }));
    return report->Response().status;
  }

  ui::Driver ui{world};
};

TEST_F(PaySheetTest, OnlyPayingGrants) {
  const int gems = Profile().HardCurrency();
  const OrderPtr order = App::Store().Buy(NewPack("Gems220"));
  RunFor(1);
  ui.Picture("billing_sheet");
  ui.PressBack();
  PlayOut();
  EXPECT_EQ(ErrorOf(*order), OrderError::Canceled);
  EXPECT_EQ(ErrorOf(*Buy("Gems220", Choice::Refuse)), OrderError::CurrencyNotAvailable);
  // Neither the cancelled nor the refused order may change the gems or turn him into a payer.
  EXPECT_EQ(std::pair(Profile().HardCurrency(), Profile().Paying()), std::pair(gems, false));

  Buy("Gems220");
  Buy("Gems220");
  EXPECT_EQ(std::pair(Profile().HardCurrency(), Profile().Paying()), std::pair(gems + 440, true));
  // Two purchases at 4.99 make 9.98. The single handshake shows that client and server agreed all
  // along, with no reconnect to bring them together.
  EXPECT_EQ(server->Player(kPlayer)["estimatedExpenseDollars"], Json("9.98"));
  EXPECT_EQ(server->Received("handshake").size(), 1);
}

TEST_F(PaySheetTest, EachProductHasItsFullName) {
  // One sheet is built by hand and set up again for each product, without an order behind it.
  BillingSheet& sheet = ui::Build<BillingSheet>(&App::OverlayCanvas());
  for (const Def<PackItemData>& pack : App::Packs()) {
    const Def<IapId> product = pack->BaseStoreInfo().IapId();
    if (!product) continue;
    sheet.Setup(*product, "$1");
    // A brace left in the name would mean that a placeholder of the text was never filled in.
    EXPECT_FALSE(ui.TextOf(&sheet, "_productName").contains('{')) << pack->AssetName();
  }
  sheet.Choose(Choice::Cancel);
}

// Bought twice, the subscription adds up its time but not its extras: the gems come once, while
// two times 30 days make 60. The tolerance of 0.01 days is about a quarter of an hour.
TEST_F(PaySheetTest, ASubscriptionBringsItsExtrasOnceAndMakesNoPayer) {
  const int gems = Profile().HardCurrency();
  Buy("VipWelcome");
  Buy("VipWelcome");
  EXPECT_EQ(Profile().HardCurrency(), gems + NewPack("VipWelcome")->HardCurrencyReward());
  EXPECT_FALSE(Profile().HasVipFreeTrial());
  // The client is brought up to date first, so that the check covers what the server believes
  // about him.
  Resync();
  EXPECT_FALSE(Profile().Paying());
  EXPECT_NEAR((Profile().VipEndingDate() - App::ServerTime()).TotalDays(), 60, 0.01);
}

TEST_F(PaySheetTest, OnlyTheFirstSubscriptionIsAFreeTrial) {
  // The first pass is the trial, the second is paid. Price, button and the recorded expense all
  // hang on this flag: a dollar sign and the 2.99 may appear only in the second pass.
  for (const bool trial : {true, false}) {
    PlayOut();
    App::Store().Buy(NewPack("VipWeek"));
    RunFor(1);
    if (trial) ui.Picture("billing_trial");
    const Ref sheet = TestBilling().Sheet();
    EXPECT_EQ(ui.TextOf(sheet, "_price").contains('$'), !trial);
    ui.Tap(sheet, trial ? "_trialButton" : "_payButton");
    EXPECT_TRUE(PlayUntil([] { return !ShowsPleaseWait(); }));
    EXPECT_EQ(server->Player(kPlayer)["estimatedExpenseDollars"] == Json("2.99"), !trial);
    Resync();
  }
  // The free week counts as well: 7 days of trial and 7 paid ones.
  EXPECT_NEAR((Profile().VipEndingDate() - App::ServerTime()).TotalDays(), 14, 0.01);
}

TEST_F(PaySheetTest, TheFirstRenewalAfterALapseBringsABonusOnBothSides) {
  const int bonus = App::Activity().RenewSubscriptionBonus.value().hardCurrency;
  const int gems = Profile().HardCurrency();
  // The values are totals since the start, not gains. The first week brings nothing, the second
  // follows a lapse and brings the bonus, and the third follows another lapse but adds no more, so
  // the total stays. Eight days pass each time because the week must have run out.
  for (const int expected : {0, bonus, bonus}) {
    Buy("VipWeek");
    EXPECT_EQ(Profile().HardCurrency(), gems + expected);
    PassTime(TimeSpan::FromDays(8));
    PlayOut();
  }
}

TEST_F(PaySheetTest, APacksChestHasComeWhenItsOrderEnds) {
  // Stays unset until the order finishes and then keeps what was true at that very moment. A chest
  // that came later would not count.
  std::optional<bool> hasChest;
  App::Store().Buy(NewPack(PackWithChest()))->OnFinished([&](auto&) {
    hasChest = App::Get<ChestDeliveredByPushController>().CurrentChest() != nullptr;
  });
  // Only `AwaitPeer` holds the clock until a push has come.
  ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
  TestBilling().Sheet()->Choose(Choice::Pay);
  EXPECT_TRUE(AwaitPeer([&] { return hasChest.has_value(); }));
  EXPECT_TRUE(hasChest.value_or(false));
}

TEST_F(PaySheetTest, APacksChestIsAlsoShownIfItsPushIsLost) {
  // Without its listeners the client doesn't hear of pushes, so the chest has to reach it in
  // another way.
  App::GetMetagameHandlerClient().EventPushReceived.Clear();
  Buy(PackWithChest());
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
}

TEST_F(PaySheetTest, APacksChestIsAlsoShownIfTheLineBreaksBeforeItHasCome) {
  App::GetMetagameHandlerClient().EventPushReceived.Clear();
  const OrderPtr order = App::Store().Buy(NewPack(PackWithChest()));
  ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
  TestBilling().Sheet()->Choose(Choice::Pay);
  // With the push lost, the order is still waiting at this point. That is the state in which the
  // connection must break, and the next line makes sure of it.
  RunFor(3);
  ASSERT_FALSE(order->IsFinished());
  server->DropConnections();
  // The break ends the order as cancelled, but the payment stands, so the chest must be there
  // after the reconnect.
  ASSERT_TRUE(PlayUntil([&] { return order->IsCancelled(); }));
  PlayOut();
  ExpectBothSidesAgree();
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
}

TEST_F(PaySheetTest, AChestThatIsPaidForInABattleIsShownAfterIt) {
  // The way back to the garage is tried both without and with a new connection, as the chest must
  // survive either.
  for (const bool connectsAnew : {false, true}) {
    App::Store().Buy(NewPack(PackWithChest()));
    ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
    App::GoToBattle(Catalogue::Current().playDatas[0]);  // The leader of his squad has started.
    Settle();
    AnswerPaySheet(*this);
    RunFor(1);
    // The payment itself must not pull him out of the battle.
    ASSERT_EQ(App::State(), App::AppState::Battle);
    App::GoToMenus(App::MenusScreen::Garage, connectsAnew);
    PlayOut();
    ExpectBothSidesAgree();
    EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty())) << connectsAnew;
  }
}

TEST_F(PaySheetTest, APaymentOutlastsAReconnect) {
  for (const char* pack : {"VipWeek", "Gems40"}) {
    const OrderPtr order = App::Store().Buy(NewPack(pack));
    // Gives the purchase two frames to get under way before the connection is replaced.
    Frames(2);
    Resync();
    // The order ends with the old line, but the sheet stays open and can still be paid. The goods
    // must then arrive without it.
    EXPECT_TRUE(order->IsCancelled());
    const auto before = Holdings(Profile());
    TestBilling().Sheet()->Choose(Choice::Pay);
    PlayOut();
    EXPECT_NE(Holdings(Profile()), before);
    ExpectBothSidesAgree();
    EXPECT_FALSE(ShowsPleaseWait());
  }
  // He is shown the gems, though their order has ended with the old line.
  EXPECT_EQ(CollectRewards(*this).size(), 1);
}

TEST_F(PaySheetTest, WhatThePlayerPaysForOnHisOtherDeviceArrivesHere) {
  const int gems = Profile().HardCurrency();
  App::Store().Buy(NewPack("Gems40"));
  ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
  // The purchase info has to be at the server before the sheet is cancelled and the client
  // reconnects.
  AwaitRequest("metagame.storeHandler.savePurchaseInfo");
  TestBilling().Sheet()->Choose(Choice::Cancel);
  PassTime(TimeSpan::FromMinutes(1));
  Resync();  // Now this client stands for the other device.
  EXPECT_EQ(PayElsewhere("Gems40"), 200);
  // The test asks for nothing more after the payment; the gems must come of themselves.
  EXPECT_TRUE(PlayUntil([&] { return Profile().HardCurrency() == gems + 40; }));
}

TEST_F(PaySheetTest, WhatAnotherDeviceHasBoughtMeanwhileIsNotPaidForAgain) {
  Become([](Json& player) { player.Set("pointCurrency", 1500); });
  EXPECT_EQ(PayElsewhere("PiggyBank1"), 400);  // His next bank is still empty.
  // Both are accepted once. After that the deluxe pass is refused too, although it was never
  // bought, because he already has the pass.
  for (const char* pack : {"EmberPass", "FullRampart"}) EXPECT_EQ(PayElsewhere(pack), 200);
  for (const char* pack : {"EmberPass", "EmberPassDeluxe", "FullRampart"})
    EXPECT_EQ(PayElsewhere(pack), 400) << pack;
  App::Store().Buy(NewPack("EmberPass"), Currency::PointCurrency);  // Nor for points.
  PlayOut();
  EXPECT_EQ(Profile().PointCurrency(), 1500);
  ExpectBothSidesAgree();
}

TEST_F(PaySheetTest, TheLastPiggyBankIsPaidForOnceToo) {
  // Each bank is filled with 60 upgrades before it is paid for, as an empty one would be refused
  // anyway. After the last one there is no further bank to move on to, so paying for it again has
  // to fail.
  Become([](Json& player) { player.Set("totalBattles", 50); });
  for (const char* pack : {"PiggyBank1", "PiggyBank2"}) {
    server->Transact([](LocalServer::Transaction& transaction) {
      for (int upgrade = 0; upgrade < 60; ++upgrade)
        LocalServer::OnPartUpgraded::Run(transaction.LedgerOf(kPlayer));
    });
    EXPECT_EQ(PayElsewhere(pack), 200);
  }
  EXPECT_EQ(PayElsewhere("PiggyBank2"), 400);
}

TEST_F(PaySheetTest, EachCouponServesOnePurchase) {
  const UniqueId cash = IdOf(Named(App::IapDiscountCashCoupons(), "CashCoupon"));
  const UniqueId forVip = IdOf(Named(App::IapDiscountCoupons(), "GemDiscount"));
  const DateTime tomorrow = App::ServerTime().AddDays(1);
  // Makes a complete purchase and returns the price tier that its order asked for. The gems must
  // rise by at least the pack's own amount, so a discount can't shrink the reward.
  const auto pricePaid = [&](std::string_view pack) {
    const int gems = Profile().HardCurrency();
    const OrderPtr order = Buy(pack);
    EXPECT_GE(Profile().HardCurrency(), gems + NewPack(pack)->HardCurrencyReward());
    return order->Buyable()->BaseStoreInfo().IapId()->ExpectedPriceTier();
  };

  Become([&](Json& player) {
    player.Member("inventoryItems")
        .Add(Json::Object{{"id", UniqueId::Generate()},
                          {"itemId", cash},
                          {"expiresAt", tomorrow},
                          {"valid", true}});
  });
  PlayOut();
  // The coupon lowers the tier from 5 to 4 for one purchase. The second pays the full tier, so the
  // coupon is used up.
  EXPECT_EQ(pricePaid("Gems220"), 4);
  EXPECT_EQ(pricePaid("Gems220"), 5);

  Become([&](Json& player) {
    player.Set("vipEndingDate", tomorrow);
    player.Set("vipPoints", 1'000'000);  // No new level brings another coupon.
    player.Set("activeCouponId", forVip);
    player.Set("activeCouponExpiringDate", tomorrow);
    // A list with one entry. Together with the active coupon that makes two, hence tier 8 twice
    // and then the full 10.
    player.Set("pendingCouponsIds", Json::Array(1, forVip));
  });
  for (const int tier : {8, 8, 10}) EXPECT_EQ(pricePaid("Gems480"), tier);
}

TEST_F(PaySheetTest, ACouponOrVipThatEndsBeforeThePaymentStillCounts) {
  const UniqueId coupon = IdOf(Named(App::IapDiscountCoupons(), "GemDiscount"));
  // The purchase takes two hours from sheet to payment. In the first case the coupon ends after
  // one hour and the VIP time goes on, in the second it is the other way round, so exactly one of
  // them is over when he pays.
  for (const auto& [couponHours, vipHours] : {std::pair(1, 48), std::pair(48, 1)}) {
    SCOPED_TRACE(couponHours);
    const DateTime now = App::ServerTime();
    Become([&](Json& player) {
      player.Set("vipPoints", 1'000'000);
      player.Set("vipEndingDate", now.AddHours(vipHours));
      player.Set("activeCouponId", coupon);
      player.Set("activeCouponExpiringDate", now.AddHours(couponHours));
    });
    const int gems = Profile().HardCurrency();
    const OrderPtr order = App::Store().Buy(NewPack("Gems480"));
    ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
    PlayOut();
    // The time passes while the sheet is open, after the order has been made with the terms of its
    // start.
    PassTime(TimeSpan::FromHours(2));
    AnswerPaySheet(*this);
    PlayOut();
    EXPECT_EQ(order->State(), OrderState::Claimed);
    EXPECT_GE(Profile().HardCurrency(), gems + 480);
    ExpectBothSidesAgree();
  }
}

TEST_F(PaySheetTest, APromotionAddsTheSameOnBothSides) {
  const DateTime start = App::ServerTime().AddDays(-1), end = start.AddDays(2);
  const User::Activity::DoubleActivity event{.hardDiscount = 150,
                                             .hardStartDate = start,
                                             .hardEndDate = end,
                                             .chestStartDate = start,
                                             .chestEndDate = end,
                                             .ammoStartDate = start,
                                             .ammoEndDate = end};
  const auto promote = [] {
    for (const auto& pack : Catalogue::Current().packs) pack->SetIsDoubleActivity(true);
  };
  // The promotion is entered twice, once in the client's data and once inside a transaction in the
  // server's. If one side lacked it, the rewards would differ.
  promote();
  App::Activity()._doubleActivity = event;
  server->Transact([&](LocalServer::Transaction& now) {
    promote();
    const_cast<HandlerResponses::Metagame::Document&>(LocalServer::GameDataAt(now.now))
        .activity->doubleActivity = event;
  });
  const int gems = Profile().HardCurrency();
  Buy("Gems220");
  // 150 percent of 220 gems are 330, so the promotion changes the pack's gems and isn't added on
  // top of them.
  EXPECT_EQ(Profile().HardCurrency(), gems + 330);

  int chests = 0;
  Profile().StoreChestOpened.Bind(&Profile(), [&] { ++chests; });
  for (const char* pack : {"DartShells", "BronzeChest"}) {
    App::Activity()._doubleActivity = event;  // Each purchase fetches the calendar's promotions.
    // Two of each pack are bought in one order, so two packs make the 4 opened chests expected
    // below. The ammunition pack has to bring its chests through the promotion.
    App::Store().Buy(NewPack(pack), Currency::Hard, {}, 2);
    PlayOut();
  }
  EXPECT_EQ(chests, 4);
  ExpectBothSidesAgree();
  EXPECT_EQ(server->Received("handshake").size(), 1);
}

TEST_F(BuyerTest, WithoutBillingNothingIsSoldForMoney) {
  // This plugin is in place before the sign-in, so the game never meets a working billing. Both a
  // purchase and a restore must then end by themselves instead of waiting.
  world.Provide(std::make_shared<BillingPlugin>());
  SignIn();
  const OrderPtr order = App::Store().Buy(NewPack("Gems40"));
  EXPECT_TRUE(PlayUntil([] { return !ShowsPleaseWait(); }));
  EXPECT_EQ(ErrorOf(*order), OrderError::CurrencyNotAvailable);
  App::RestorePurchases();
  EXPECT_TRUE(PlayUntil([] { return !ShowsPleaseWait(); }));
}

TEST_F(BuyerTest, APaymentThatTheServerMissedIsDeliveredByARestore) {
  int missed = 0;
  // The counter decides how many reports of a payment fail: while it is above zero, the billing
  // gets an address where nobody answers, and each request uses up one. The function is asked for
  // every report, so the billing recovers without being set up again.
  LocalBilling::Install([&] { return missed-- > 0 ? "http://127.0.0.1:1" : server->HttpUrl(); });
  SignIn();
  // The game restores by itself, once more after a reconnect, and then leaves it to the player.
  for (const int reports : {1, 2, 3}) {
    SCOPED_TRACE(reports);
    const int gems = Profile().HardCurrency();
    missed = reports;
    App::Store().Buy(NewPack("Gems40"));
    AnswerPaySheet(*this);
    // The first pass looks at what the game has managed alone, the second at the state after the
    // player's own restore. With one or two lost reports the 40 gems are there at once; with three
    // they come only in the second pass. In no case do they come twice.
    for (int restores = 0; restores < 2; ++restores) {
      PlayOut();
      EXPECT_TRUE(PlayUntil([] { return !ShowsPleaseWait(); }));
      PlayOut();
      EXPECT_EQ(Profile().HardCurrency(), gems + (reports == 3 && restores == 0 ? 0 : 40));
      App::RestorePurchases();
    }
    EXPECT_TRUE(PlayUntil([] { return !ShowsPleaseWait(); }));
    PlayOut();
    ExpectBothSidesAgree();
  }
}

TEST_F(BuyerTest, ASubscriptionThatTheServerMissedIsDeliveredByTheNextStart) {
  const Json payment = Json::Object{{"product", "com.brakmor.subscription.weekly1"},
                                    {"orderId", "missed"},
                                    {"subscription", true},
                                    {"payload", Json::Object{{"userId", kPlayer}}}};
  // Stored before the sign-in, as if an earlier run had taken the payment and ended before the
  // server heard of it.
  Service<Settings>().SetString("LocalBilling.Owned", Json(Json::Array{payment}).ToString());
  SignIn();
  PlayOut();
  EXPECT_TRUE(PlayUntil([] { return !ShowsPleaseWait(); }));
  PlayOut();
  EXPECT_NEAR((Profile().VipEndingDate() - App::ServerTime()).TotalDays(), 7, 0.01);
}

// Billing that says only what the test tells it to.
class ScriptedBilling final : public BillingPlugin {
 public:
  std::string Call(std::string_view method, const Json::Array& arguments) override {
    if (method == "UpdatePurchases") restores = true;
    if (method == "Consume") ++consumed;
    // Nothing but the question for availability gets a real answer. A test has to raise the
    // results of the other calls through Callback itself.
    return method == "IsAvailable" ? "true" : "";
  }
  // Set when the game asks for the purchases to be restored. The test reads and clears it, so that
  // one request gets one answer.
  bool restores = false;
  int consumed = 0;
};

TEST_F(BuyerTest, ConsumingEverythingWaitsForEachAnswerButNotForEver) {
  const auto billing = std::make_shared<ScriptedBilling>();
  world.Provide<BillingPlugin>(billing);
  SignIn();
  App::Store().ConsumeAllItems();
  // One item is consumed and its answer is still missing, so the next has to wait. An answer lets
  // it go on within two frames, even one that reports failure. Without an answer the wait ends by
  // itself, later than 1.5 but no later than 2.5.
  RunFor(1.5);
  EXPECT_EQ(billing->consumed, 1);
  billing->Callback.Raise("onConsumeFinished", "any;order;false");
  Frames(2);
  EXPECT_EQ(billing->consumed, 2);
  RunFor(2.5);
  EXPECT_EQ(billing->consumed, 3);
}

TEST_F(BuyerTest, NoAnswerOfBillingLosesAPaymentOrGrantsOneTwice) {
  const auto billing = std::make_shared<ScriptedBilling>();
  world.Provide<BillingPlugin>(billing);
  SignIn();
  // The flag has spaces around it and capital letters, and must still be understood.
  billing->Callback.Raise("onBillingStarted", " TRUE ");

  // In a step, {0} is the product and {1} the order's id. "reconnect" replaces the profile.
  struct Row {
    // Here, paid means that the server gets a report of the payment before the client hears from
    // billing. The last two fields are what the order must end with and how many additional
    // handshakes the row may cost.
    std::string name;
    bool paid;
    std::vector<std::string> steps;
    OrderError error;
    int reconnects;
  };
  // The fields are separated by semicolons: product, order id, token, a flag, a number and the
  // result. The rows vary one of them or leave some out.
  const std::string success = "{0};{1};token;false;0;SUCCESS";
  using enum OrderError;
  // What the player gets depends on paid alone, not on the error. In "too few fields" the client
  // can't read the answer and its order fails, yet the 40 gems arrive after one reconnect; in
  // "repeated" three answers bring 40 gems and not 120.
  const Row rows[] = {
      {"paid", true, {success}, None, 0},
      {"the result as a number", true, {"{0};{1};token;False;0;0;more"}, None, 0},
      {"repeated", true, {success, success, "frames", success}, None, 0},
      {"late", true, {"reconnect", success}, None, 2},
      {"during a connect", true, {"begin", success}, None, 2},
      {"cancelled twice", false, {"{0};;;false;0;user_canceled", "cancel"}, Canceled, 1},
      {"paid after a cancel", true, {"cancel", "frames", success}, Canceled, 1},
      {"refused", false, {"{0};;;false;0;FAILED"}, CurrencyNotAvailable, 0},
      {"already owned", false, {"{0};;;false;0;PRODUCT_ALREADY_OWNED"}, CurrencyNotAvailable, 1},
      {"unknown product", false, {"other;{1};token;false;0;SUCCESS"}, None, 1},
      {"too few fields", true, {"{0};{1}"}, CurrencyNotAvailable, 1},
      {"no flag", true, {"{0};{1};token;maybe;0;SUCCESS"}, CurrencyNotAvailable, 1},
      {"empty", false, {""}, CurrencyNotAvailable, 1},
  };
  const std::string product = NewPack("Gems40")->BaseStoreInfo().IapId()->ToString();
  for (const Row& row : rows) {
    SCOPED_TRACE(row.name);
    const int gems = Profile().HardCurrency();
    const size_t connects = server->Received("handshake").size();
    const OrderPtr order = App::Store().Buy(NewPack("Gems40"));
    PlayOut();
    for (const std::string& step : row.steps) {
      if (step == "reconnect") {
        Resync();
      } else if (step == "begin") {
        // Starts a new connection without waiting for it, so the next step falls into the middle
        // of the connect.
        App::ResyncServer();
      } else if (step == "frames") {
        PlayOut();
      } else if (step == "cancel") {
        billing->Callback.Raise("onCancelProduct", product);
      } else {
        // The row's name serves as order id. Steps repeated within a row thus report the same
        // payment, while each row counts as a new one.
        const Json payment = Json::Object{{"product", product},
                                          {"orderId", row.name},
                                          {"payload", Json::Object{{"userId", kPlayer}}}};
        if (row.paid) {
          const auto report = WebRequest::Fetch({.url = server->HttpUrl("/billing/payments"),
                                                 .method = "POST",
                                                 .body = payment.ToString()});
          ASSERT_TRUE(AwaitPeer([&] { return report->IsDone(); }));
        }
        // The step is known only at run time, so the check of the format at compile time has to be
        // bypassed. Steps without placeholders simply leave the arguments unused.
        billing->Callback.Raise("onPurchaseFinished",
                                fmt::format(fmt::runtime(step), product, row.name));
      }
    }
    PlayOut();
    // If the game has asked for a restore, it is told that this has finished, or the overlay would
    // stay.
    if (std::exchange(billing->restores, false))
      billing->Callback.Raise("onPurchasesUpdateFinished", "true");
    EXPECT_TRUE(PlayUntil([] { return !ShowsPleaseWait(); }));
    PlayOut();

    EXPECT_TRUE(order->IsFinished());
    EXPECT_EQ(ErrorOf(*order), row.error);
    EXPECT_EQ(Profile().HardCurrency(), gems + (row.paid ? 40 : 0));
    EXPECT_EQ(server->Received("handshake").size(), connects + row.reconnects);
    ExpectBothSidesAgree();
  }
}

TEST_F(WorldTest, BillingsTextsAreReadWithCare) {
  using Binding = ZRV::Modules::IAPModule::AndroidBillingBinding;
  // The text holds milliseconds: 1999 of them give one second after the epoch, with the rest cut
  // off.
  EXPECT_EQ(Binding::DateFromEpochString("1999").ToString(),
            DateTime(1970, 1, 1, 0, 0, 1).ToString());
  // Not a number, the largest signed 64-bit value, and one beyond that range. Each yields an unset
  // date and one logged error, which makes the three counted below.
  for (const char* text : {"soon", "9223372036854775807", "99999999999999999999"})
    EXPECT_FALSE(Binding::DateFromEpochString(text).IsSet()) << text;
  EXPECT_EQ(log.Errors().size(), 3);

  struct Listing final : BillingPlugin {
    std::string Call(std::string_view, const Json::Array&) override {
      // Three entries divided by bars. The middle one has too few fields and is dropped, while the
      // last has one too many and is kept, so two products remain and the last costs $2.
      return "A;a;$1|broken|B;b;$2;x";
    }
  };
  world.Provide<BillingPlugin>(std::make_shared<Listing>());
  auto& iap = Service<ZRV::Modules::Iap>();
  // Before Initialize there is no list at all, which is not the same as an empty one.
  EXPECT_FALSE(iap.GetProductsList());
  iap.Initialize({"a", "b"}, {});
  ASSERT_EQ(iap.GetProductsList()->size(), 2);
  EXPECT_EQ(iap.GetProductsList()->back().Price, "$2");
}

}  // namespace
