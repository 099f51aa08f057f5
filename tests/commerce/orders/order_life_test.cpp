/*
 * Plays purchases, waits and claims against a local server and then compares what client and
 * server hold. The fixture gives the player round balances and slow muzzle upgrades, so that an
 * order can be caught between payment and claim. A mishap is set with server->Next before the call
 * it is meant to hit; then Frames, RunFor or PlayOut lets the exchange run, and
 * ExpectBothSidesAgree compares the outcome. Several tests delay an unrelated call first, which
 * keeps the purchases behind it waiting while the server's state is changed.
 */
#include "app/clock.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/purchase_state.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "local_server/economy/ledger.h"
#include "local_server/game_data/game_data.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "support/game/buyer_test.h"
#include "support/ui/ui_driver.h"
#include "ui/messages/generic_message.h"
#include "ui/popups/popup.h"

namespace {

using testing::ElementsAre;

constexpr char kBuyRoute[] = "metagame.storeHandler.buyItem";
constexpr char kClaimRoute[] = "metagame.storeHandler.claimItem";

class OrderLifeTest : public BuyerTest {
 public:
  // The tests compare against these balances as plain numbers, 500,000 coins and 5000 gems, so a
  // change here has to be carried into them.
  OrderLifeTest() {
    EditPlayer([](Json& player) {
      player.Set("softCurrency", 500'000);
      player.Set("hardCurrency", 5000);
    });
    SignIn();
    // Every step of the muzzle takes two days, which costs 267 gems to skip, also for beginners.
    const auto slowDown = [tank = Profile().EquippedTankId()] {
      // The edit goes into the catalogue's own part, past its const, so that upgrades created
      // later from this tank's data see the new price and wait.
      TankPart& muzzle =
          const_cast<TankPart&>(Catalogue::Current().tanks.Get(tank)->Parts().Muzzle());
      for (int level = 1; level <= muzzle.Count(); ++level)
        muzzle[level].SetBaseStoreInfo(
            {._softCurrencyCost = 100, ._deliveryTime = TimeSpan::FromDays(2)});
      // With no part on the free list, a beginner's muzzle step costs and waits like any other.
      Catalogue::Current().userProfileData->SetTankFreeUpgradeParts({});
    };
    slowDown();
    // The same edit runs once more inside a server transaction, where Catalogue::Current() is
    // looked up anew. Price and wait must match on both sides, or the server would reckon
    // differently from the client.
    server->Transact([&](auto&) { slowDown(); });
  }

  // Counts the kind of shell that the pack itself hands out, so the count follows the pack's data.
  int Shells() {
    const auto ammo = NewPack("PiercingShells")->Data()->FirstFactory<AmmoFactoryData>()->Ammo();
    return Profile().Inventory().GetAmount(*ammo->CreateItem());
  }
  // Shells in one pack, read from the data so that expectations hold when the amount changes.
  int Batch() {
    return NewPack("PiercingShells")->Data()->FirstFactory<AmmoFactoryData>()->Amount();
  }
  int Muzzle() { return Profile().EquippedTank()->PartsUpgrades().Muzzle(); }
  auto Upgrade() { return Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Muzzle); }
  // Returns with the order paid but not claimed, since the two days of delivery have not passed.
  OrderPtr OrderUpgrade() {
    const OrderPtr order = App::Store().Buy(Upgrade());
    PlayOut();
    return order;
  }
  // A gift that the server books first, and the client hears of then.
  void BookGift(int amount) {
    server->Transact([&](LocalServer::Transaction& gift) {
      HandlerResponses::UserProfile& user = gift.LedgerOf(kPlayer).user;
      user.softCurrency += amount;
      user.hardCurrency += amount;
    });
    // The client's balances are raised by hand by the same amount; without this the two sides
    // would differ by the gift.
    Profile().SetSoftCurrency(Profile().SoftCurrency() + amount);
    Profile().SetHardCurrency(Profile().HardCurrency() + amount);
  }
  // Claims an order before its time. Unless ask is set, the claim goes ahead without the question
  // about its cost.
  void Hurry(const OrderPtr& order, bool ask = false) {
    App::Store().ClaimOrder(order, !ask, {}, Analytics::Accelerate::TankUpgrade);
  }
  void Agree(PopUpBuilder* question) {
    ui.Tap(question, "_buttons[1]");
    ui.Settle();
  }

  ui::Driver ui{world};
};

// Covers the whole path of goods without a delivery time, and what repeated taps and a closed
// window do to it.
TEST_F(OrderLifeTest, AnInstantOrderPassesEveryStateInOneFrameAndIsGrantedOnce) {
  const int shells = Shells();
  std::vector<OrderState> states;
  int paid = 0;
  auto window = std::make_unique<Tracked>();
  const auto tap = [&] {
    App::Purchase(window.get(),
                  {.item = NewPack("PiercingShells"),
                   .count = 3,
                   .placed =
                       [&](const OrderPtr& order) {
                         // Listening starts in the placed callback, early enough to see
                         // RequestPayment as the first change.
                         order->OnStateChanged([&](auto& o) { states.push_back(o.State()); });
                       },
                   .paid = [&](auto&) { ++paid; }});
  };
  // Two taps before the next frame must give one order. The expected gain below is therefore 3
  // packs, not 6, and paid is called once.
  tap();
  tap();
  Frames(1);
  using enum OrderState;
  EXPECT_THAT(states, ElementsAre(RequestPayment, WaitingPayment, PendingDelivery, Delivered,
                                  WillClaim, Claimed));
  tap();  // The second half of a double tap.
  // After this second a tap counts again, so the next one is a real purchase.
  RunFor(1);
  EXPECT_EQ(std::pair(paid, Shells()), std::pair(1, shells + 3 * Batch()));

  tap();
  // The window goes away while its purchase is under way. The shells still arrive, 6 packs in
  // total, but paid stays at 1 because the callback belongs to a window that no longer exists.
  window.reset();
  PlayOut();
  EXPECT_EQ(std::pair(paid, Shells()), std::pair(1, shells + 6 * Batch()));
  ExpectBothSidesAgree();
}

// On a slow line a gain reaches the server while the purchases before it still wait for their turn.
TEST_F(OrderLifeTest, APurchaseHoldsWhateverTheServerBooksBeforeIt) {
  const int shells = Shells(), muzzle = Muzzle();
  const OrderPtr upgrade = OrderUpgrade();
  // The delayed call stands first in line, so the purchase and the claim sent after it wait until
  // ReleaseDelayed.
  server->Next("metagame.metagameHandler.getPiggyBank", Mishap::Delay);
  const auto fetch = App::GetMetagameHandlerClient().GetPiggyBank();
  App::Store().Buy(NewPack("PiercingShells"));
  Hurry(upgrade);
  Frames(2);
  // The server now holds 700 more than it did when the client worked out its purchase and claim.
  // Both must still be accepted.
  BookGift(700);
  server->ReleaseDelayed();
  PlayOut();
  EXPECT_EQ(std::pair(Shells(), Muzzle()), std::pair(shells + Batch(), muzzle + 1));
  ExpectBothSidesAgree();
  EXPECT_EQ(server->Received("metagame.userHandler.getUser").size(), 1) << "It has reconnected";
}

TEST_F(OrderLifeTest, AClaimIsDatedByTheServersClock) {
  // The device runs 30 days behind. A claim stamped with its clock would be about 43,200 minutes
  // off, while the test allows one.
  world.clock.SetDevice(Time::Device().Utc().AddDays(-30));
  Resync();
  Hurry(OrderUpgrade());
  const auto claimed = FromJson<DateTime>(AwaitRequest(kClaimRoute)["timestamp"]);
  EXPECT_NEAR((claimed.value() - App::ServerTime()).TotalMinutes(), 0, 1);
}

// The server takes the price that the player was shown, but only for a moment after the sale.
TEST_F(OrderLifeTest, APurchaseKeepsThePriceOfASaleThatHasJustEnded) {
  for (const bool justEnded : {true, false}) {
    SCOPED_TRACE(justEnded);
    Resync();  // Both clocks agree again.
    const DateTime end = App::ServerTime().AddSeconds(5);
    Become([&](Json& player) {
      // The sale began a day ago and has five seconds left, enough to buy at the reduced price
      // before the server's clock is moved past the end.
      Json sale = Json::Object{{"startDate", end.AddDays(-1)}, {"endDate", end}};
      sale.Member("discounts").Add(Json::Object{{"value", 0.25}});
      player.Set("discountOffers", Json::Array(1, sale));
    });
    // Counted after Become, so that a handshake made while the player was being changed is not
    // taken for a reconnect.
    const size_t connects = server->Received("handshake").size();
    const int shells = Shells(), coins = Profile().SoftCurrency();
    server->Next("metagame.metagameHandler.getPiggyBank", Mishap::Delay);
    const auto fetch = App::GetMetagameHandlerClient().GetPiggyBank();
    App::Store().Buy(NewPack("PiercingShells"), Currency::Soft);
    Frames(2);
    // The client pays at once, before the server has seen the purchase. A quarter off leaves three
    // quarters, so a price of 100 would become 75.
    const int paid = coins - Profile().SoftCurrency();
    EXPECT_EQ(paid, NewPack("PiercingShells")->BaseStoreInfo().SoftCurrency().Value() * 3 / 4);
    // One minute after the end the shown price still holds; ten minutes after it the purchase is
    // refused.
    server->SetTime(end.AddMinutes(justEnded ? 1 : 10));
    BookGift(700);
    server->ReleaseDelayed();
    PlayOut();
    EXPECT_EQ(Shells(), shells + (justEnded ? Batch() : 0));
    // The gift of 700 stays in both cases. A refused purchase gives its price back, and the client
    // then connects anew, which the last check of the loop relies on.
    EXPECT_EQ(Profile().SoftCurrency(), coins + 700 - (justEnded ? paid : 0));
    ExpectBothSidesAgree();
    EXPECT_EQ(server->Received("handshake").size() == connects, justEnded);
  }
}

// The keys are compared as one string, so their order counts as well as their names. Each key is
// preceded by a space, hence the space at the start of the expected texts.
TEST_F(OrderLifeTest, APurchaseAndItsClaimSendTheseKeysAndNoOther) {
  const std::string purchase =
      " accessToken userId type itemId softCurrency hardCurrency techPoints equippedTankTechPoints"
      " equippedTankId currencyType openCondition packNum";
  const auto keysSent = [&](const char* route) {
    std::string keys;
    // Only the latest request on the route is looked at, so each check must follow its own
    // purchase or claim directly.
    const Json body = server->Received(route).back();
    for (const auto& [key, value] : body.Members()) keys += " " + key;
    return keys;
  };
  Become([&](Json& player) {
    for (const char* card : {"HalfPrice", "Finish"})
      player.Member("tokenCollection").Set(IdOf(Named(App::TankTokenDatas(), card)).ToString(), 1);
  });
  // A reference, so assigning to it selects the card that the next purchase or claim will use.
  UsePartItemType& card = App::PartUpgradeItemManager().CurrentUsePartItemType;

  App::Store().Buy(NewPack("PiercingShells"), Currency::Soft);
  PlayOut();
  EXPECT_EQ(keysSent(kBuyRoute), purchase);
  card = UsePartItemType::PartUpgradeDiscount50Card;
  const OrderPtr upgrade = OrderUpgrade();
  EXPECT_EQ(keysSent(kBuyRoute), purchase + " tokenId");
  Hurry(upgrade);
  PlayOut();
  EXPECT_EQ(keysSent(kClaimRoute), " accessToken userId timestamp hardCurrency type orderId");
  const OrderPtr next = OrderUpgrade();
  // Chosen only after the order is placed, because this card is spent on the claim. Its tokenId
  // then appears in the claim, between hardCurrency and type.
  card = UsePartItemType::PartFinishUpgradeCard;
  Hurry(next);
  PlayOut();
  EXPECT_EQ(keysSent(kClaimRoute),
            " accessToken userId timestamp hardCurrency tokenId type orderId");
}

TEST_F(OrderLifeTest, APurchaseKeepsItsPriceIfVipBeginsOrEndsBeforeItIsBooked) {
  for (const bool begins : {true, false}) {
    SCOPED_TRACE(begins);
    // One second ago means that VIP has run out, three days ahead that it is running. The two
    // values are swapped between purchase and booking.
    const DateTime now = App::ServerTime(), past = now.AddSeconds(-1), future = now.AddDays(3);
    Become([&](Json& player) { player.Set("vipEndingDate", begins ? past : future); });
    const size_t connects = server->Received("handshake").size();
    const int shells = Shells();
    server->Next("metagame.metagameHandler.getPiggyBank", Mishap::Delay);
    const auto fetch = App::GetMetagameHandlerClient().GetPiggyBank();
    App::Store().Buy(NewPack("PiercingShells"), Currency::Soft, {}, 3);
    Frames(2);
    // The status changes while the purchase waits behind the delayed call, so the server books it
    // under another status than the one the price was shown for.
    EditPlayer([&](Json& player) { player.Set("vipEndingDate", begins ? future : past); });
    server->ReleaseDelayed();
    PlayOut();
    EXPECT_EQ(Shells(), shells + 3 * Batch());
    ExpectBothSidesAgree();
    EXPECT_EQ(server->Received("handshake").size(), connects) << "It has reconnected";
  }
}

TEST_F(OrderLifeTest, ATimedOrderWaitsForItsClaim) {
  const int level = Muzzle();
  const auto upgrade = Upgrade();
  // Both orders are for the same muzzle step. The second is turned down because the first is still
  // waiting to be claimed.
  const OrderPtr first = App::Store().Buy(upgrade), second = App::Store().Buy(upgrade);
  PlayOut();
  EXPECT_EQ(first->State(), OrderState::PendingDelivery);
  EXPECT_EQ(ErrorOf(*second), OrderError::ClaimablePending);

  // Signing in again builds the orders afresh from the server. The old object is cancelled, and
  // only the one now in the profile can be claimed.
  Resync();
  EXPECT_TRUE(first->IsCancelled());
  const OrderPtr restored = Profile().Orders().Items().at(0);
  // Just past the two days. Delivery alone does not raise the muzzle; that takes the claim.
  PassTime(TimeSpan::FromDays(2.01));
  PlayOut();
  ASSERT_EQ(restored->State(), OrderState::Delivered);
  EXPECT_EQ(Muzzle(), level);

  std::vector<bool> claims;
  // All three claims are made before any answer can arrive. The cancelled order fails, the
  // restored one succeeds once, and its repetition fails.
  for (const OrderPtr& order : {first, restored, restored})
    App::Store().ClaimOrder(order, false, [&](bool claimed) { claims.push_back(claimed); });
  PlayOut();
  EXPECT_THAT(claims, ElementsAre(false, true, false));
  // The gems are still 5000, since a claim after the full wait is free.
  EXPECT_EQ(std::pair(Muzzle(), Profile().HardCurrency()), std::pair(level + 1, 5000));
  ExpectBothSidesAgree();
}

TEST_F(OrderLifeTest, TwoOpenQuestionsHurryAnOrderOnce) {
  const int level = Muzzle();
  const OrderPtr order = OrderUpgrade();
  const int cost = App::Store().GetOrderClaimCost(*order).value();
  // The question is shown from 100 gems upwards, as the last two checks confirm, so a cheaper
  // order would open no popup and the test would prove nothing.
  ASSERT_GT(cost, 100);
  Hurry(order, true);
  ui.Settle();
  ui.Picture("purchase_question");
  Hurry(order, true);
  ui.Settle();
  const auto questions = world.FindAll<PopUpBuilder>();
  ASSERT_EQ(questions.size(), 2);
  const Ref second = questions[1], first = questions[0];
  // Ticking the box stops further questions, but only once this popup is agreed to.
  ui.Tap(second, "_showTipToggle");
  Agree(second.Get());
  EXPECT_FALSE(Store::ShouldDisplayPurchasePopUp(100, Currency::Hard));
  PlayOut();
  // The order is already claimed when this answer comes, so it must cost nothing more. At 267
  // gems, 4733 remain and not 4466.
  Agree(first.Get());
  PlayOut();
  EXPECT_EQ(std::pair(Muzzle(), Profile().HardCurrency()), std::pair(level + 1, 5000 - cost));
  ExpectBothSidesAgree();

  // The other question's box was not ticked.
  EXPECT_TRUE(Store::ShouldDisplayPurchasePopUp(100, Currency::Hard));
  EXPECT_FALSE(Store::ShouldDisplayPurchasePopUp(99, Currency::Hard));
}

TEST_F(OrderLifeTest, TheServerWorksOutWhatHurryingCosts) {
  const int level = Muzzle();
  // Takes 40 of the 48 hours off on the client alone, so the client reckons with 8 hours while the
  // server still counts the full wait. The claim is refused and neither level nor gems change.
  OrderUpgrade()->ReduceDeliveryTime(40 * 3600);  // A client that cheats.
  Hurry(Profile().Orders().Items().at(0));
  PlayOut();
  EXPECT_EQ(std::pair(Muzzle(), Profile().HardCurrency()), std::pair(level, 5000));

  // Becoming a VIP shortens the wait on both sides.
  App::Store().Buy(NewPack("Vip1"));
  PlayOut();
  const OrderPtr order = Profile().Orders().Items().at(0);
  // The order was placed before VIP was bought, yet it is counted as a VIP order now.
  EXPECT_TRUE(order->Vip());
  Hurry(order);
  PlayOut();
  EXPECT_EQ(Muzzle(), level + 1);
  ExpectBothSidesAgree();

  // A finish card needs no gems at all.
  const UniqueId card = IdOf(Named(App::TankTokenDatas(), "Finish"));
  Become([&](Json& player) {
    player.Set("hardCurrency", 0);
    player.Member("tokenCollection").Set(card.ToString(), 1);
  });
  const OrderPtr next = OrderUpgrade();
  // Without gems the order cannot be claimed until the finish card is selected. The claim then
  // uses up the single card.
  EXPECT_FALSE(App::Store().CanClaimOrder(*next));
  App::PartUpgradeItemManager().CurrentUsePartItemType = UsePartItemType::PartFinishUpgradeCard;
  Hurry(next);
  PlayOut();
  EXPECT_EQ(std::pair(Muzzle(), Profile().GetTokenDataAmount(card)), std::pair(level + 2, 0));
  ExpectBothSidesAgree();
}

TEST_F(OrderLifeTest, MoreVipNeverMakesAShortenedWaitLongerAgain) {
  App::Store().Buy(NewPack("Vip1"));
  PlayOut();
  OrderUpgrade();
  const auto onServer = [&] { return server->Player(kPlayer)["pendingOrders"].Items().front(); };
  Become([&](Json& player) {
    Json order = player["pendingOrders"].Items().front();
    // Both end dates move six hours forward, with and without VIP, as if the wait had been
    // shortened by other means.
    for (const char* end : {"deliverTime", "deliverTimeNoVip"})
      order.Set(end, FromJson<DateTime>(order[end])->AddHours(-6));
    player.Set("pendingOrders", Json::Array{order});
  });
  const DateTime end = *FromJson<DateTime>(onServer()["deliverTime"]);
  // Buying VIP again must not work the end out anew from the full wait, which would put those six
  // hours back.
  App::Store().Buy(NewPack("Vip1"));
  PlayOut();
  EXPECT_EQ(Profile().Orders().Items().at(0)->DeliverTime(), end);
  EXPECT_EQ(FromJson<DateTime>(onServer()["deliverTime"]), end);
}

TEST_F(OrderLifeTest, ALineCutAtAnyStepLosesNothingAndPaysNothingTwice) {
  for (const Mishap mishap : {Mishap::Lose, Mishap::Drop, Mishap::Refuse, Mishap::Repeat}) {
    SCOPED_TRACE(EnumName(mishap));
    // Whether the server has booked the request in spite of the mishap. With Drop only the answer
    // is lost and with Repeat the request arrives twice, while Lose and Refuse leave nothing
    // booked.
    const bool booked = mishap == Mishap::Drop || mishap == Mishap::Repeat;
    // Every round starts from muzzle level 0, so that there is always a next step to order.
    Become([](Json& player) {
      player.Member("tanks").MakeArray().at(0).Member("partsLevels").Set("muzzle", 0);
    });
    size_t connects = server->Received("handshake").size();
    // Lets a step run to its end and compares both sides. A mishap other than Repeat makes the
    // client connect again, so that handshake is awaited first; cut is false where no mishap was
    // set.
    const auto playOn = [&](bool cut = true) {
      if (cut && mishap != Mishap::Repeat) {
        ++connects;
        EXPECT_TRUE(PlayUntil([&] { return server->Received("handshake").size() >= connects; }));
      }
      PlayOut();
      ExpectBothSidesAgree();
      EXPECT_TRUE(App::TankPartsClaimClickCooling() && App::TankPartsUpdateClickCooling());
    };
    const int shells = Shells(), level = Muzzle();

    server->Next(kBuyRoute, mishap);
    App::Store().Buy(NewPack("PiercingShells"), Currency::Soft, {}, 2);
    playOn();
    EXPECT_EQ(Shells(), shells + (booked ? 2 * Batch() : 0));

    server->Next(kBuyRoute, mishap);
    App::Store().Buy(NewPack("BronzeChest"), Currency::Hard, {}, 3);
    playOn();

    // The claim is made before the purchase has been answered.
    server->Next(kBuyRoute, mishap);
    const OrderPtr order = App::Store().Buy(Upgrade());
    Frames(1);
    Hurry(order);
    playOn();
    // If neither an order nor the new level came through, the purchase was not booked, and it is
    // made again without a mishap.
    if (Profile().Orders().Count() == 0 && Muzzle() == level) OrderUpgrade();

    if (Muzzle() == level) {
      server->Next(kClaimRoute, mishap);
      Hurry(Profile().Orders().Items().at(0));
      playOn();
      // booked adds 1 or 0: the level rises now if the server took the claim, and otherwise waits
      // for the plain claim below.
      ASSERT_EQ(Muzzle(), level + booked);
    }
    if (Muzzle() == level) Hurry(Profile().Orders().Items().at(0));
    playOn(false);
    // Exactly one step has been gained, whichever request was cut and however often it was sent.
    EXPECT_EQ(Muzzle(), level + 1);
  }
}

// A lost answer is no refusal.
TEST_F(OrderLifeTest, OnlyWhoseRefusedPurchaseIsTakenBackIsToldSo) {
  for (const Mishap mishap : {Mishap::Drop, Mishap::Refuse}) {
    server->Next(kBuyRoute, mishap);
    App::Store().Buy(NewPack("PiercingShells"), Currency::Soft);
    PlayOut();
    RunFor(1);
    // With Drop the server has booked the purchase, so a message saying that nothing was paid
    // would be untrue, and the text must stay empty.
    EXPECT_EQ(ui.TextOf(*world.FindFirst<GenericMessage>(), "_message"),
              mishap == Mishap::Refuse ? "The purchase did not go through. Nothing was paid." : "");
  }
}

TEST_F(BuyerTest, EveryKindOfGoodsReachesBothSides) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  Become([](Json& player) {
    player.Set("softCurrency", 5'000'000);
    player.Set("hardCurrency", 50'000);
    player.Set("techTreePoints", 50'000);
  });
  // Buys the first of the goods that the store allows, claims it and checks that the player's
  // holdings have changed. A failed ASSERT leaves only this lambda, so the remaining kinds are
  // still tried.
  const auto buyOneOf = [&](std::string_view kind, std::vector<std::shared_ptr<IBuyable>> goods) {
    SCOPED_TRACE(kind);
    const auto item = std::ranges::find_if(
        goods, [](const auto& one) { return static_cast<bool>(App::Store().CanBuy(*one)); });
    ASSERT_NE(item, goods.end());
    const auto before = Holdings(Profile());
    const OrderPtr order = App::Store().Buy(*item);
    PlayOut();
    App::Store().ClaimOrder(order, true);
    PlayOut();
    EXPECT_EQ(order->State(), OrderState::Claimed);
    EXPECT_FALSE(order->UniqueId().IsEmpty());
    EXPECT_NE(Holdings(Profile()), before);
    ExpectBothSidesAgree();
  };
  // Goods already in the inventory are left out, so that the purchase brings something new.
  const auto notOwned = [&](const auto& definitions) {
    std::vector<std::shared_ptr<IBuyable>> goods;
    for (const auto& data : definitions) {
      if (!Profile().Inventory().Find(IdOf(data))) goods.push_back(data->CreateItem());
    }
    return goods;
  };
  const Catalogue& all = Catalogue::Current();
  buyOneOf("tank", notOwned(all.tanks));
  buyOneOf("pattern", notOwned(all.tankPatterns));
  buyOneOf("decal", notOwned(all.tankDecals));
  buyOneOf("drone", notOwned(all.dronePowerUps));
  buyOneOf("trail", notOwned(all.tankTrailDatas));

  std::vector<std::shared_ptr<IBuyable>> research;
  for (const auto& tank : Profile().Inventory().Items<TankItem>()) {
    // Gathers the research steps that are open now on the tanks the player owns; those that cannot
    // be upgraded yet are skipped.
    for (const auto& node : tank->Data()->TechTreeInfo().AllNodes()) {
      const auto upgrade = tank->GetBuyableTechTreeUpgrade(node->UniqueId());
      if (upgrade->CanUpgrade()) research.push_back(upgrade);
    }
  }
  buyOneOf("research", research);
}

TEST_F(OrderLifeTest, ACommanderIsPaidWithOwnTokensFirstAndCommonOnesForTheRest) {
  const auto commander = [] { return Named(App::UserProfileData().CommanderDatas(), "Ilsabet"); };
  // Made anew for each call, so the second purchase does not reuse the item of the refused one.
  const auto star = [&] {
    return std::make_shared<CommanderItem>(commander())->GetBuyableStarUpgrade(1);
  };
  const auto cost = star()->BaseStoreInfo().TokenCost().value();
  const auto tokens = [&] {
    return std::pair(Profile().GetTokenDataAmount(cost.id),
                     Profile().GetTokenDataAmount(cost.comId));
  };
  // The player is 4 own tokens short. With 3 common ones the order fails and nothing is spent;
  // with 9 the own tokens drop to 0 and 5 common ones are left.
  for (const int common : {3, 9}) {
    Become([&](Json& player) {
      player.Member("tokenCollection").Set(cost.id.ToString(), cost.num - 4);
      player.Member("tokenCollection").Set(cost.comId.ToString(), common);
    });
    const OrderPtr order = App::Store().Buy(star());
    PlayOut();
    EXPECT_EQ(ErrorOf(*order), common < 4 ? OrderError::NotEnoughCurrency : OrderError::None);
    EXPECT_EQ(tokens(), common < 4 ? std::pair(cost.num - 4, common) : std::pair(0, common - 4));
    ExpectBothSidesAgree();
  }
  EXPECT_EQ(server->Player(kPlayer)["userCommanders"].Items().size(), 1);
}

TEST_F(OrderLifeTest, AnItemThatNeedsAgreementIsPaidOnlyOnceItHasIt) {
  // Goods that grant nothing and cost one coin, so the balance alone shows whether they have been
  // paid for.
  struct Agreed final : IBuyable, IAckable {
    ClaimableList Claimables() override { return {}; }
    BuyableInfo BaseStoreInfo() const override { return {._softCurrencyCost = 1}; }
    bool Acked() const override { return acked; }
    void SetAcked(bool value) override { acked = value; }
    bool acked = false;
  };
  const OrderPtr order = App::Store().Buy(std::make_shared<Agreed>());
  PlayOut();
  EXPECT_EQ(ErrorOf(*order), OrderError::AckMismatch);  // It has no data for the request.
  ExpectBothSidesAgree();

  // Never answers, which holds the order in WaitingAck until the test sets the agreement itself.
  struct Silent final : IAcknowledger {
    void Ack(const OrderPtr&, IAckable&) override {}
  } acknowledger;
  App::Store().Initialize(User::LocalProfile::Current(), Json::Object{}, &acknowledger);
  const auto item = std::make_shared<Agreed>();
  const OrderPtr waiting = App::Store().Buy(item);
  Frames(3);
  // The coin has not been taken yet. Payment must come after the agreement, never before it.
  EXPECT_EQ(std::pair(waiting->State(), Profile().SoftCurrency()),
            std::pair(OrderState::WaitingAck, 500'000));
  // The store is not called here; it notices the agreement on the item within two frames, takes
  // the coin and finishes the order.
  item->SetAcked(true);
  Frames(2);
  EXPECT_EQ(std::pair(waiting->State(), Profile().SoftCurrency()),
            std::pair(OrderState::Claimed, 499'999));
}

}  // namespace
