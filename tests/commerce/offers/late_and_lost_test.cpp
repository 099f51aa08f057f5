// What the recharge event and the store's promotions add, when the line or the player is late.
#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/offers/recharge/cumulative_recharge_window.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/store.h"
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/upgrades/customs_store_window.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/records/user/user_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/offers_test.h"
#include "support/game/reveal.h"

namespace {

using LocalServer::Mishap;

// Adds buying by a pack's asset name and reading the recharge points to what OffersTest provides.
class LateAndLostTest : public OffersTest {
 public:
  static Def<PackItemData> Pack(std::string_view name) {
    // The result is dereferenced unchecked, so the name must be that of an existing pack.
    return *std::ranges::find(App::Packs(), name, &PackItemData::AssetName);
  }
  void Buy(std::string_view name) {
    const auto item = Pack(name)->CreatePackItem();
    const OrderPtr order = App::Store().Buy(item);
    // Only packs with an IapId bring up a pay sheet. For the others there is nothing to answer.
    if (item->BaseStoreInfo().IapId()) AnswerPaySheet(*this);
    Settle();
    Wait(2);
  }
  // Needs a recharge event whose data the game has already loaded.
  static int Points() { return App::SpecialRemoteOfferManager().RechargeData()->totalRecharge; }
};

TEST_F(LateAndLostTest, ARechargeStepWhoseAnswerIsLostIsPaidOnce) {
  EnterDuring("recharge", "BigSpender");
  Buy("Gems2700");
  ASSERT_GE(Points(), 300);
  Resync();
  Wait(1);
  // The spending is kept per event under its start date, so the running event's date finds the
  // right entry.
  const auto* spent = Profile().AccRecharge().Find(
      App::SpecialRemoteOfferManager().GetRechargeActivity()->startDate);
  ASSERT_TRUE(spent);
  EXPECT_EQ(spent->totalRecharge, Points());
  for (const Mishap mishap : {Mishap::Refuse, Mishap::Lose, Mishap::Drop, Mishap::Repeat}) {
    SCOPED_TRACE(EnumName(mishap));
    Stack().ShowScreen(Screens::CumulativeRecharge);
    Wait(1);
    // Finds a step that can be claimed now by its visible button, and gives null if none is left.
    const auto ready = [&]() -> CumulativeRechargeRewardSetItem* {
      for (auto* step : world.FindAll<CumulativeRechargeRewardSetItem>())
        if (ui.Visible(step, "_receiveButton")) return step;
      return nullptr;
    };
    // Each mishap uses up one step, so the loop ends quietly once there is nothing more to claim.
    if (!ready()) break;
    server->Next("metagame.eventHandler.claimOfferReward", mishap);
    ui.Tap(ready(), "_receiveButton");
    if (mishap == Mishap::Repeat) EXPECT_FALSE(CollectRewards(*this).empty());
    Wait(2);
    ExpectBothSidesAgree();
    // A claim may leave a varying number of windows open. Going back stops at the last one, with
    // five presses as the bound.
    for (int i = 0; i < 5 && Stack().Count() > 1; ++i) {
      ui.PressBack();
      Wait(1);
    }
  }
  // The page is new only once, and not with each event.
  PassTime(TimeSpan::FromDays(7));
  EXPECT_FALSE(CumulativeRechargeWindow::IsNew());
}

TEST_F(LateAndLostTest, TheButtonTellsOfEachNewRechargeEvent) {
  EnterDuring("recharge", "BigSpender");
  const auto isMarked = [this] {
    return ui.Visible(ui::Get<GarageRightPanel>(), "CumulativeRechargeButton/_alert");
  };
  // The second round proves that looking at one event's page doesn't silence the mark of the next
  // event.
  for (int event = 0; event < 2; ++event) {
    SCOPED_TRACE(event);
    EXPECT_TRUE(isMarked());
    Stack().ShowScreen(Screens::CumulativeRecharge);
    Wait(1);
    PressBackToHome();
    EXPECT_FALSE(isMarked());
    PassTime(Until("recharge", "BigSpender"));
    Resync();
    Wait(1);
  }
}

TEST_F(LateAndLostTest, OnlyWhatIsPaidForCountsTowardsTheRechargeEvent) {
  EnterDuring("recharge", "BigSpender");
  // These are totals, not gains: the trial leaves 0, and the second week, which is paid for,
  // brings 30.
  for (const int points : {0, 30}) {  // The first week of VIP is a free trial.
    Buy("VipWeek");
    Resync();
    Wait(1);
    EXPECT_EQ(Points(), points);
  }
}

TEST_F(LateAndLostTest, StepsThatWereNotClaimedInTimeComeByMailEvenMonthsAfterTheEvent) {
  EnterDuring("recharge", "BigSpender");
  Buy("Gems1000");
  ASSERT_TRUE(CumulativeRechargeWindow::HasFreeReward());
  // The spans add up, so the mail is looked at after 300, 301 and 331 days. It must hold one
  // letter each time, neither late nor doubled.
  for (const int days : {300, 1, 30}) {
    PassTime(TimeSpan::FromDays(days));
    EXPECT_EQ(LettersWithCoins(5000), 1);
  }
}

TEST_F(LateAndLostTest, APaymentThatOutlastsTheRechargeEventStillCountsTowardsIt) {
  EnterDuring("recharge", "BigSpender");
  PassTime(TimeSpan::FromDays(7) - TimeSpan::FromMinutes(80));
  App::Store().Buy(Pack("Gems1000")->CreatePackItem());
  // The server has to know of the order before the clock moves on, since the payment itself ends
  // after the event.
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
  PassTime(TimeSpan::FromMinutes(40));
  AnswerPaySheet(*this);
  EXPECT_EQ(LettersWithCoins(5000), 1);
  // Asked a second time to see that another visit doesn't send the letter again.
  EXPECT_EQ(LettersWithCoins(5000), 1);
}

TEST_F(LateAndLostTest, WhatAPromotionAddsIsHeldOnBothSides) {
  const struct {
    const char *file, *name, *pack;
  } rows[] = {{"storeHard", "MoreGems", "Gems480"},
              {"storeSoft", "MoreCoins", "Coins25000"},
              {"storeAmmo", "MoreShells", "PiercingShells"},
              {"storeChest", "MoreChests", "SilverChest"}};
  Enter();
  for (const auto& row : rows) {
    SCOPED_TRACE(row.name);
    PassTime(Until(row.file, row.name));
    Resync();
    Wait(1);
    // Read after the Resync, so that whatever the new day brought isn't taken for a part of the
    // purchase.
    const int gems = Profile().HardCurrency(), coins = Profile().SoftCurrency();
    // Reads the shells from the server's record. That the game holds as many is left to
    // ExpectBothSidesAgree.
    const auto piercing = [&] {
      const auto shells = Catalogue::Current().Find<AmmoData>("Piercing");
      return server->Player(kPlayer)["ammoCollection"][IdOf(shells).ToString()].AsInt();
    };
    const int shells = piercing();
    Buy(row.pack);
    // The promotion adds half: 480 gems become 720, and further down 25,000 coins become 37,500.
    if (row.file == std::string_view("storeHard")) EXPECT_EQ(Profile().HardCurrency() - gems, 720);
    if (row.file == std::string_view("storeSoft"))
      EXPECT_EQ(Profile().SoftCurrency() - coins, 37'500);
    if (row.file == std::string_view("storeAmmo")) EXPECT_EQ(piercing() - shells, 40);
    if (row.file == std::string_view("storeChest"))
      EXPECT_TRUE(App::Activity().IsActiviteChestPromotion());
    ExpectBothSidesAgree();
  }
}

TEST_F(LateAndLostTest, WhoHasYetToHearOfASalePaysThePriceThatHeSees) {
  Enter();
  PassTime(Until("upgrade", "CheapParts") - TimeSpan::FromHours(2));
  Resync();
  const auto upgrade = Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Muzzle);
  // Taken while the sale is still to come. This is the price the player sees and the one both
  // sides must charge.
  const int price = App::Store().GetDue(*upgrade, Currency::Soft)->amount;
  const int coins = Profile().SoftCurrency();
  // Moves the server's clock alone, by an hour and 30 seconds, so that the sale has begun there
  // while the game has yet to hear of it.
  server->SetTime(Time::Device().Utc() + TimeSpan::FromHours(1) + TimeSpan::FromSeconds(30));
  App::Store().Buy(upgrade, Currency::Soft);
  Settle();
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
  EXPECT_EQ(Profile().SoftCurrency(), coins - price);
  EXPECT_EQ(server->Player(kPlayer)["softCurrency"], Json(coins - price));
}

// The game may have slept through the beginning of the sale.
TEST_F(LateAndLostTest, AnUpgradeIsEndedForThePriceOfASaleThatIsNotKnownYet) {
  PassTime(Until("xspeed", "FastHands") - TimeSpan::FromHours(2));
  Enter();
  App::Store().Buy(Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Chassis),
                   Currency::Soft);
  Settle();
  EditPlayer([](Json& player) {
    // Pushes the delivery eight hours ahead, with and without VIP, so that the upgrade is still
    // unfinished after the two hours that pass below. One pending order must exist, as the first
    // is taken.
    Json order = player["pendingOrders"].Items().front();
    for (const char* end : {"deliverTime", "deliverTimeNoVip"})
      order.Set(end, App::ServerTime().AddHours(8).ToString());
    player.Set("pendingOrders", Json::Array{order});
  });
  Resync();
  const int gems = Profile().HardCurrency();
  const auto finish = [&] {
    ui.Tap(ui::Get<BuyButtonWindow>(), "_claimForHC");
    ui.Agree();
    RunFor(1);
  };
  server->SetSlow(true);  // The gifts of the new day come later, too.
  PassTime(TimeSpan::FromHours(2));
  Stack().ShowScreen(Screens::CustomsStore);
  RunFor(2);
  finish();
  // While answers are held back, the attempt to finish may not cost any gems.
  EXPECT_EQ(Profile().HardCurrency(), gems);
  server->SetSlow(false);
  server->ReleaseDelayed();
  Wait(2);
  // Gifts of the new day may have raised the gems, so the cost is measured from a fresh reading.
  const int gemsOfNewDay = Profile().HardCurrency();
  finish();
  EXPECT_LT(Profile().HardCurrency(), gemsOfNewDay);
  ExpectBothSidesAgree();
}

TEST_F(LateAndLostTest, APromotionThatEndsDuringAPaymentStillCounts) {
  Enter();
  // Late enough in the promotion that the forty minutes before the payment is answered outlast it.
  PassTime(Until("storeSoft", "MoreCoins") + TimeSpan::FromHours(22.5));
  Resync();
  Wait(1);
  const int coins = Profile().SoftCurrency();
  App::Store().Buy(Pack("Coins25000")->CreatePackItem());
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));  // It must hear of the payment in time.
  PassTime(TimeSpan::FromMinutes(40));
  AnswerPaySheet(*this);
  // The new day may bring coins, too.
  EXPECT_TRUE(PlayUntil([&] { return Profile().SoftCurrency() - coins >= 37'500; }, 20));
  Settle();
  ExpectBothSidesAgree();
}

TEST_F(LateAndLostTest, TankShredsWhoseDaysEndDuringAPaymentStillCome) {
  Enter();
  PassTime(Until("storeTankShred", "ShredDays") + TimeSpan::FromHours(46.5));
  Resync();
  Wait(1);
  const int shreds = Profile().TankShredCurrency();
  App::Store().Buy(Pack("Gems480")->CreatePackItem());
  EXPECT_TRUE(AwaitPeer([] { return !AwaitsServer(); }));
  PassTime(TimeSpan::FromMinutes(40));
  AnswerPaySheet(*this);
  // The shreds must match exactly, with ten for the purchase. The coins of the test before allow
  // for more.
  EXPECT_TRUE(PlayUntil([&] { return Profile().TankShredCurrency() == shreds + 10; }, 20));
  Settle();
  ExpectBothSidesAgree();
}

TEST_F(LateAndLostTest, AGameThatStandsOpenForDaysHearsOfNewOffers) {
  const auto hasGift = [] { return App::SpecialRemoteOfferManager().ActiveVIPOffer() != nullptr; };
  Enter();
  PassTime(Until("vipPack", "ClubGift") + TimeSpan::FromDays(6));
  Wait(2);
  EXPECT_FALSE(hasGift());
  // Together with the six days above this makes 28. No Resync is called, so the game has to learn
  // of the new offer by itself.
  PassTime(TimeSpan::FromDays(22));
  EXPECT_TRUE(PlayUntil(hasGift, 10));
}

TEST_F(LateAndLostTest, WhoBecameAVipInTimeGetsTheMembersGiftByMailInTheEnd) {
  EnterDuring("vipPack", "ClubGift");
  Buy("VipWeek");
  PassTime(TimeSpan::FromDays(100));
  // The second visit makes sure that the letter isn't sent twice.
  for (int visit = 0; visit < 2; ++visit) EXPECT_EQ(LettersWithCoins(4000), 1);
}

TEST_F(LateAndLostTest, AMembersGiftThatWasCollectedIsNotSentToWhoStaysAwayForMonths) {
  EnterDuring("vipPack", "ClubGift");
  Buy("VipWeek");
  const auto gift = App::SpecialRemoteOfferManager().ActiveVIPOffer();
  ASSERT_TRUE(gift);
  // Claimed directly through the client and awaited, so that the server has the claim before a
  // hundred days pass.
  Await(App::GetMetagameHandlerClient().ClaimOfferReward(gift->stateId));
  PassTime(TimeSpan::FromDays(100));
  EXPECT_EQ(LettersWithCoins(4000), 0);
}

TEST_F(LateAndLostTest, WhoIsAVipAgainOnlyAfterTheOfferGetsNoMembersGift) {
  Enter();
  Buy("VipWeek");
  // The offer must be over by the time of the second purchase. The check of HasVip shows that the
  // missing letter isn't due to a missing membership.
  PassTime(Until("vipPack", "ClubGift") + TimeSpan::FromDays(14 + 5));
  Resync();
  Buy("VipWeek");
  ASSERT_TRUE(Profile().HasVip());
  EXPECT_EQ(LettersWithCoins(4000), 0);
}

TEST_F(LateAndLostTest, APromotionThatBeginsDuringAPaymentAddsTheSameOnBothSides) {
  Enter();
  const TimeSpan wait = Until("storeSoft", "MoreCoins");
  PassTime(wait - TimeSpan::FromHours(2));
  Resync();
  Wait(1);
  const int coins = Profile().SoftCurrency();
  App::Store().Buy(Pack("Coins25000")->CreatePackItem());
  // Two frames let the purchase begin without waiting for the server, so the promotion starts
  // while the payment is still open.
  Frames(2);
  PassTime(TimeSpan::FromHours(2));
  AnswerPaySheet(*this);
  Settle();
  Wait(2);
  // An exact sum: the promotion must be counted once, and alike by the game and the server.
  EXPECT_EQ(Profile().SoftCurrency() - coins, 37'500);
  ExpectBothSidesAgree();
}

TEST_F(LateAndLostTest, AnAnnouncedPromotionCountsBeforeTheServerIsAskedAgain) {
  Enter();
  PassTime(Until("storeAmmo", "MoreShells") - TimeSpan::FromHours(2));
  Resync();
  Wait(1);
  const UniqueId pack = Pack("PiercingShells")->UniqueId();
  EXPECT_FALSE(App::Activity().IsActiviteAmmoPromotionFunc(pack));
  // The 61 minutes start two hours before the target time, and no Resync follows. The promotion
  // must therefore begin from what the game was told earlier, at least 59 minutes ahead of the
  // target.
  PassTime(TimeSpan::FromMinutes(61));
  EXPECT_TRUE(App::Activity().IsActiviteAmmoPromotionFunc(pack));
}

}  // namespace
