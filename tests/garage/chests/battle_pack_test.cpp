/*
 * Takes a battle pack through filling, opening, refusal and expiry, from its list entry and from
 * the store. Points come from battles ended on the local server, after which the client takes over
 * the player's record and fetches the pack. An opening starts with a tap or a call to the manager,
 * and CollectRewards goes through the reveal that follows. The tests then check that the client
 * and the server hold the same.
 */
#include "app/catalogue.h"
#include "app/menus/gate.h"
#include "app/requests/exchanges.h"
#include "commerce/store/window/store_window.h"
#include "data/modes/play_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/battle_pack/battle_pack_list_item.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/battle_pack/battle_pack_window.h"
#include "garage/right_panel/garage_right_panel.h"
#include "local_server/economy/battle_pay.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using PackState = BattlePackListItem::State;

struct BattlePackTest : ClaimsTest {
  BattlePackTest() {
    Enter({.battles = 6});
    // This changes the server's record, so the client sees the gems only after the Resync below.
    EditPlayer([](Json& record) { record.Set("hardCurrency", 500); });
    Resync();
    App::Gate("ComfirmPurchaseTipPopShowHard").CloseForGood();
    entry = &ui.Build<BattlePackListItem>();
    Fetch();
  }
  // Null once a full pack has expired, so it may be dereferenced only while a pack is current.
  static const BattlePackManager::BattlePack* Pack() {
    return App::BattlePackManager().CurrentPack();
  }
  void Fetch() { Await(App::BattlePackManager().BattlePackServerSync()); }
  // Ends a battle whose results hold nothing but a score, so the pack's points come from the
  // server's own rules. Both steps after it are needed before a test may look at the pack or its
  // entry.
  void Score(int points) {
    server->Transact([&](LocalServer::Transaction& transaction) {
      const Def<PlayData> play = Catalogue::Current().playDatas[0];
      const Json results = Json::Object{{"score", points}};
      LocalServer::EndBattle(transaction.LedgerOf(kPlayer), {*play->Mode(), results, play});
    });
    Resync();
    Fetch();
  }
  // Pictures a second, newly presented entry. The fixture's own entry and the boot screen are put
  // away for it and then brought back in the opposite order.
  void PictureOfEntry(std::string_view name) {
    entry->SetActive(false);
    Stack().BootScreen().Dismiss();
    ui.Present<BattlePackListItem>(name, &BattlePackListItem::Setup);
    Stack().BootScreen().Show();
    entry->SetActive(true);
  }

  Ref<BattlePackListItem> entry;
};

TEST_F(BattlePackTest, ItFillsOpensAndExpiresOverTwoWeeks) {
  Score(100);
  EXPECT_EQ(entry->CurrentState(), PackState::CantOpenYet);
  PictureOfEntry("battle_pack_locked");
  PassTime(TimeSpan::FromDays(5));
  Score(150);
  EXPECT_EQ(entry->CurrentState(), PackState::CanOpen) << "A pack that is not full never expires";

  ui.Tap(entry, "_mainButton");
  // A second tap during the opening must not send a second request; the count of one below checks
  // that.
  ui.Tap(entry, "_mainButton");
  entry->SetActive(false);
  Wait(1.7);
  ui.Picture("battle_pack_opening");
  CollectRewards(*this);
  ASSERT_TRUE(BackAt(1));
  entry->SetActive(true);
  EXPECT_EQ(server->Received("metagame.metagameHandler.openBattlePack").size(), 1u);
  EXPECT_EQ(Pack()->Level, 2);
  ExpectBothSidesAgree();

  PassTime(TimeSpan::FromDays(7));
  // Far more than the pack takes, so its points must stop at PointsToOpen.
  Score(5000);
  EXPECT_EQ(Pack()->Points, Pack()->PointsToOpen());
  EXPECT_EQ(entry->CurrentState(), PackState::FullLoad);
  PictureOfEntry("battle_pack_full");
  PassTime(TimeSpan::FromDays(2));
  // A full pack does run out, unlike the one above that was still filling for five days. The pack
  // that follows starts again at level 1, and the level won by opening is lost.
  EXPECT_FALSE(Pack());
  Resync();  // A new league week has begun, too.
  Fetch();
  EXPECT_EQ(Pack()->Level, 1);
  EXPECT_EQ(Pack()->Points, 0);
}

TEST_F(BattlePackTest, ARefusalClosesTheWindowAndCostsNothing) {
  Score(400);
  const int gems = Profile().HardCurrency();
  server->Next("metagame.metagameHandler.openBattlePack", Mishap::Refuse);
  ui.Tap(entry, "_mainButton");
  ASSERT_TRUE(PlayUntil([] { return !ui::Get<BattlePackWindow>()->Active(); }));
  ExpectBothSidesAgree();
  EXPECT_EQ(Profile().HardCurrency(), gems);
  // The mishap was meant for one request only, so the same pack must still open now.
  ui.Tap(entry, "_mainButton");
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
}

TEST_F(BattlePackTest, WhatIsSpentDuringTheOpeningStaysSpent) {
  EditPlayer([](Json& user) {
    for (Json& tank : user.Member("tanks").MakeArray()) tank.Set("techTreePoints", 100);
  });
  Score(400);
  server->Next("metagame.metagameHandler.openBattlePack", Mishap::Delay);
  ASSERT_TRUE(App::BattlePackManager().OpenBattlePack());
  // Rounded up to whole gems: at a rate of 0.125, 100 points would cost 13 and not 12.5.
  const int cost = CeilToInt(100 * App::UserProfileData().TechPointConversionCostInGems());
  App::ConvertTechPoints(*Profile().EquippedTank(), 100, cost);
  // The request has to reach the server before its held answer can be released. That answer then
  // comes after the gems were spent, and must not bring back the balance from before.
  AwaitRequest("metagame.metagameHandler.openBattlePack");
  server->ReleaseDelayed();
  ASSERT_TRUE(PlayUntil([] { return Pack()->Level == 2; }));
  ExpectBothSidesAgree();
}

TEST_F(BattlePackTest, ItsButtonCallsOnceAndLeadsToTheStoresEntry) {
  entry->SetActive(false);
  Score(400);
  Wait(1);
  const auto panel = ui::Get<GarageRightPanel>();
  const auto store = ui::Get<StoreWindow>();
  EXPECT_TRUE(ui.Visible(panel, "BattlePackButton/_alert"));
  ui.Tap(panel, "BattlePackButton");
  ASSERT_TRUE(Shows(store));
  Wait(1);
  ui.Picture("battle_pack_in_store");
  // The fixture's entry is not part of the store, so exactly one is expected here.
  const auto listed = store->Object().GetComponentsInChildren<BattlePackListItem>();
  ASSERT_THAT(listed, testing::SizeIs(1));
  ui.Tap(*listed[0], "_mainButton");
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  ASSERT_TRUE(Shows(store));
  ui.PressBack();
  ASSERT_TRUE(BackAt(1));
  EXPECT_FALSE(ui.Visible(panel, "BattlePackButton/_alert"));
  ExpectBothSidesAgree();
}

}  // namespace
