/*
 * Follows a chest from the battle that wins it, through its unlocking, to the opening that empties
 * its slot. Most steps are taps on the slots window and its popup, while the local server ends
 * battles, sets prices and pays. Changes made on the server reach the client through Resync, so
 * that comes before a test looks at a slot again. Slots count from 0, and the fourth, number 3, is
 * open to VIPs only.
 */
#include "app/clock.h"
#include "commerce/store/store.h"
#include "core/text/format.h"
#include "data/changes.h"
#include "data/chests/chest_rules.h"
#include "data/chests/user_chest_slots.h"
#include "data/modes/play_data.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/chests/crane_controller.h"
#include "garage/chests/opening/chest_opener.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/slots/chest_item_ui.h"
#include "garage/chests/slots/chest_opening_pop_up.h"
#include "garage/chests/slots/chest_rewards_pop_up.h"
#include "garage/chests/slots/chest_slots_window.h"
#include "garage/chests/slots/chests_controller.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/level_select/level_select_controller.h"
#include "local_server/economy/battle_pay.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using ChestState = ChestItemUI::ChestState;

constexpr char kOpenRoute[] = "metagame.metagameHandler.openChest",
               kOpenNowRoute[] = "metagame.metagameHandler.openChestEarlier",
               kStartRoute[] = "metagame.metagameHandler.startOpeningChest";

struct ChestSlotsTest : ClaimsTest {
  static std::string Card(int slot) { return fmt::format("_chests[{}]", slot); }
  static Ref<ChestOpeningPopUp> Popup() { return ui::Get<ChestOpeningPopUp>(); }
  ChestState StateOf(int slot) {
    return ui.Get<ChestItemUI>(ui::Get<ChestSlotsWindow>(), Card(slot)).ChestStateChange();
  }
  // A failed assertion in here ends only this helper, and the test that called it goes on. Helpers
  // that use ASSERT_TRUE this way must return void.
  void TapSlot(int slot) {
    ui.Tap(ui::Get<ChestSlotsWindow>(), Card(slot));
    ASSERT_TRUE(Shows(Popup()));
  }
  // Ends a battle on the server, as a room does.
  void EndBattle(TankNetwork::GameMode mode, int place, bool win) {
    server->Transact([&](LocalServer::Transaction& transaction) {
      const auto& plays = Catalogue::Current().playDatas;
      // Takes the first play of the mode, so the catalogue must have one for each mode used here.
      const Def<PlayData> play = *std::ranges::find(
          plays, mode, [](const Def<PlayData>& one) { return one->Mode()->GameMode(); });
      const Json results = Json::Object{{"win", win}, {"battlefieldRank", place}};
      LocalServer::EndBattle(transaction.LedgerOf(kPlayer), {*play->Mode(), results, play});
    });
  }
  // Read from the server's record, so a test can count chests before the client has heard of them.
  int ChestsOnServer() { return server->Player(kPlayer)["numberReceivedChests"].AsInt(); }
};

TEST_F(ChestSlotsTest, AWonChestIsStartedAwaitedOpenedAndKept) {
  using enum TankNetwork::GameMode;
  Enter({.battles = 3});
  EXPECT_EQ(StateOf(0), ChestState::Empty);
  EXPECT_EQ(StateOf(3), ChestState::Premium);
  // A lost death match gives no chest even in first place, and neither does fourth place in a
  // free-for-all.
  EndBattle(DeathMatch, 1, false);
  EndBattle(FreeForAll, 4, false);
  EXPECT_EQ(ChestsOnServer(), 0);
  // Third place in a free-for-all gives a chest without a win. With the three wins that follow,
  // four chests are earned, but only three slots can take one.
  EndBattle(FreeForAll, 3, false);
  for (int battle = 0; battle < 3; ++battle) EndBattle(DeathMatch, 5, true);
  EXPECT_EQ(ChestsOnServer(), 3) << "The fourth slot is for VIPs";
  Resync();
  Wait(0.3);
  EXPECT_EQ(Profile().ChestSlots()[2]->ItemId(), IdOf(Profile().GetChest(3)));

  TapSlot(0);
  ui.Picture("chest_popup_start");
  ui.Tap(Popup(), "_startOpeningButton");
  // The second tap must not start the chest twice; the server has to have received one request.
  ui.Tap(Popup(), "_startOpeningButton");
  ASSERT_TRUE(PlayUntil([&] { return StateOf(0) == ChestState::Delivering; }));
  EXPECT_EQ(server->Received(kStartRoute).size(), 1u);
  Wait(0.6);
  ui.Picture("chest_popup_unlocking");
  ui.Tap(Popup(), "_rightArrow");
  Wait(0.5);
  // Only one chest is unlocked at a time, so the next one has to wait for the first.
  EXPECT_TRUE(ui.Visible(Popup(), "_otherChestOpening"));
  ui.Picture("chest_popup_waiting");

  // Long enough for the first chest to finish. The popup is showing the other chest meanwhile and
  // must offer its start button without being opened again.
  PassTime(TimeSpan::FromMinutes(16));
  Wait(0.1);
  EXPECT_TRUE(ui.Visible(Popup(), "_startOpeningButton")) << "The other chest has finished";
  ui.Tap(Popup(), "_leftArrow");
  Wait(0.5);
  ui.Picture("chest_popup_ready");
  const int coins = Profile().SoftCurrency();
  ui.Tap(Popup(), "_openButton");
  const auto cards = CollectRewards(*this);
  // The card has to name exactly what the balance has gained.
  EXPECT_THAT(cards, testing::Contains(fmt::format("Coins x{}", Profile().SoftCurrency() - coins)));
  ASSERT_TRUE(BackAt(1));
  EXPECT_TRUE(PlayUntil([&] { return StateOf(0) == ChestState::Empty; }));
  ExpectBothSidesAgree();
}

TEST_F(ChestSlotsTest, OpeningEarlyCostsWhatTheButtonSaid) {
  Enter();
  ui.Picture("chest_slots_home");
  ui::Get<SupplyBoxesScreen>()->Overview();
  ASSERT_TRUE(BackAt(2));
  ui.Picture("chest_overview");
  ui::Get<SupplyBoxesScreen>()->ViewBox(1);
  ASSERT_TRUE(Shows(Popup()));
  // Taken just before the tap, because it depends on the time that remains. The request must carry
  // the same number.
  const int price = App::Store().GetSkipDeliveryCost(Profile().ChestSlots()[1]->RemainingTime());
  ui.Tap(Popup(), "_openNowButton");
  EXPECT_EQ(AwaitRequest(kOpenNowRoute)["cost"], Json(price));
  CollectRewards(*this);
  ASSERT_TRUE(BackAt(2));
  ExpectBothSidesAgree();
}

TEST_F(ChestSlotsTest, VipOpensTheFourthSlotAndHastensARunningUnlock) {
  Enter();
  // A copy, not a reference, so that it keeps the times from before the VIP change.
  const HeldChest before = *Profile().ChestSlots()[1];
  EditPlayer([](Json& record) { record.Set("vipEndingDate", App::ServerTime().AddDays(3)); });
  // The line above changes the server's record and this one the client's profile; both have to
  // know of the VIP time.
  Profile().ApplyVipChange(VipChange(TimeSpan::FromDays(3)));  // As a purchase does.
  Settle();
  Wait(0.3);
  EXPECT_EQ(StateOf(3), ChestState::Empty);
  const HeldChest after = *Profile().ChestSlots()[1];
  // The chest remembers when it would have been ready without VIP, and that is its old time.
  EXPECT_EQ(after.DeliverTimeNoVip(), before.DeliverTime());
  // With a multiplier of 2, a chest that took 600 seconds takes 300, and 300 x 2 gives 600 again.
  // One second is allowed for the time that passes in between.
  EXPECT_NEAR(after.GetDeliveryTime().TotalSeconds() * Profile().VipLevel()->ChestSpeedMultiplier(),
              before.GetDeliveryTime().TotalSeconds(), 1);

  TapSlot(1);
  ui.Picture("chest_popup_vip");
  PassTime(after.RemainingTime());
  Wait(0.2);
  ui::Get<SupplyBoxesScreen>()->Overview();
  Wait(1);
  ui.Picture("chest_overview_ready");
  ui::Get<SupplyBoxesScreen>()->ViewBox(1);
  ASSERT_TRUE(Shows(Popup()));
  ui.Tap(Popup(), "_openButton");
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
}

TEST_F(ChestSlotsTest, TheServerOpensNoChestEarlyForLessThanItsPrice) {
  Enter();
  EditPlayer([](Json& record) {
    Json::Array& slots = record.Member("chestSlots").MakeArray();
    // Copies the item and rarity of the chest in slot 1 but no times, so this one has not been
    // started.
    slots[2] = Json::Object{{"itemId", slots[1]["itemId"]}, {"rarity", slots[1]["rarity"]}};
  });
  Resync();
  for (const int slot : {1, 2}) {  // One that is unlocking, and one that waits.
    const int price =
        App::Store().GetSkipDeliveryCost(Profile().ChestSlots()[slot]->RemainingTime());
    // Goes to the server directly instead of through the popup, which makes it possible to offer a
    // cost that the button would not.
    const auto ask = [slot](int cost) {
      return App::GetMetagameHandlerClient().CallOk(
          {.route = kOpenNowRoute, .keys = {{"slotIndex", slot}, {"cost", cost}}});
    };
    // The full price comes last because it opens the chest. For a price of 30 the offers are 0, 15
    // and 30, and only the last may succeed.
    for (const int cost : {0, price / 2, price}) {
      const auto opened = ask(cost);
      ASSERT_TRUE(PlayUntil([&] { return opened->IsFinished(); }));
      EXPECT_EQ(opened->Result(), cost == price) << "slot " << slot << ", cost " << cost;
    }
  }
}

TEST_F(ChestSlotsTest, AChestIsPaidOnceWhateverTheLineDoes) {
  Enter();
  // Kept so that each round can start with the same chests, although the round before may have
  // opened one.
  const Json slots = server->Player(kPlayer)["chestSlots"];
  for (const Mishap mishap :
       {Mishap::Refuse, Mishap::Withhold, Mishap::Repeat, Mishap::Drop, Mishap::Delay}) {
    SCOPED_TRACE(EnumName(mishap));
    EditPlayer([&](Json& record) { record.Set("chestSlots", slots); });
    Resync();
    Wait(0.3);
    const int coins = Profile().SoftCurrency();
    TapSlot(0);
    server->Next(kOpenRoute, mishap);
    ui.Tap(Popup(), "_openButton");
    ui.Tap(Popup(), "_openButton");
    // Two taps and the back button in a row: neither the repeated tap nor leaving the popup may
    // lead to a second payment.
    ui.PressBack();
    AwaitRequest(kOpenRoute);
    // Otherwise the next round's AwaitRequest could find this round's request and not wait for its
    // own.
    server->ForgetReceived();
    if (mishap == Mishap::Delay) {
      // The client takes over the server's record first and gets the late answer to the opening
      // afterwards, so the same rewards reach it by two ways.
      Resync();
      server->ReleaseDelayed();
    }
    RunFor(11);
    ASSERT_TRUE(PlayUntil([&] { return !Popup()->Active(); }));
    // The popup shows what came without an answer.
    if (ui::Get<ChestOpeningView>()->IsOpen() || ui::Get<ObtainItemPopupView>()->IsRevealing())
      CollectRewards(*this);
    ASSERT_TRUE(BackAt(1));
    ExpectBothSidesAgree();
    const bool opened = !Profile().ChestSlots()[0];
    // Some mishaps end with the chest opened and others without. Either is accepted, as long as
    // coins come exactly when the slot has been emptied.
    EXPECT_EQ(Profile().SoftCurrency() > coins, opened);
    // The upper bound catches a chest that is paid more than once.
    EXPECT_LE(Profile().SoftCurrency() - coins, 1200);
  }
}

TEST_F(ChestSlotsTest, TheBestTanksTierSetsTheUnlockTime) {
  Enter({.battles = 3});
  const Def<ChestData> chest = Profile().GetChest(1);
  UserLocalProfileData rules;
  rules.SetChestTankTierUnlockTime({{chest, {30, 60, 90, 120}}});
  // While the rule is off, the table is ignored and the chest's own delivery time holds.
  EXPECT_EQ(UnlockDuration(rules, *chest, 4), chest->BaseStoreInfo().DeliveryTime());
  rules.SetTankTierDeliverTimeEnable(true);
  // The table has one entry per tier, starting with tier 1. Tier 9 lies beyond its four entries
  // and gets the last one, 120 minutes.
  for (const auto& [tier, minutes] : {std::pair{1, 30}, {4, 120}, {9, 120}})
    EXPECT_EQ(UnlockDuration(rules, *chest, tier), TimeSpan::FromMinutes(minutes));
}

TEST_F(ChestSlotsTest, ACrateFromTheCraneOpensInItsSlotAndIsClearedAway) {
  Enter();
  CraneController& crane = App::Get<ChestsController>().Object().AddComponent<CraneController>();
  crane._engine = &crane.Object().AddChild("Trolley");
  crane._engine->SetPosition({0, 6, 0});
  // One object serves as both the pivot and the hook of this small crane, which is put together by
  // hand.
  crane._goldPivot = crane._hook = &crane._engine->AddChild("Hook");
  SceneObject& place = crane.Object().AddChild("Place");
  place.SetPosition({2, 0, 0});
  ChestItemUI& card = ui.Get<ChestItemUI>(ui::Get<ChestSlotsWindow>(), Card(0));
  card.DeliverCrate(crane, place);
  Wait(3);
  ASSERT_TRUE(card.Chest());
  EXPECT_EQ(card.Chest()->Object().Position(), place.Position());
  // An update of all slots must leave the delivered crate where the crane put it down.
  App::Get<ChestsController>().UpdateChests();
  EXPECT_EQ(card.Chest()->Object().Position(), place.Position());
}

TEST_F(ChestSlotsTest, ACrateStandsInItsSlotAndOpensThere) {
  Enter();
  Wait(0.5);
  ChestItemUI& card = ui.Get<ChestItemUI>(ui::Get<ChestSlotsWindow>(), Card(0));
  // Kept to the end of the test, where it must have become empty because the crate itself is gone.
  const Ref<ChestOpener> crate = card.Chest();
  ASSERT_TRUE(crate);
  TapSlot(0);
  ui.Tap(Popup(), "_openButton");
  ASSERT_TRUE(PlayUntil([&] { return card.OpeningChest(); }));
  EXPECT_EQ(StateOf(0), ChestState::Opened);
  Wait(1);
  ui.Picture("chest_opens_in_slot");
  // The opening is playing in the slot, so the separate view must have no crate of its own and the
  // reveal must not have begun.
  EXPECT_FALSE(ui::Get<ChestOpeningView>()->Crate());
  EXPECT_FALSE(ui::Get<ObtainItemPopupView>()->IsRevealing());
  Resync();  // The rewards still come.
  EXPECT_THAT(CollectRewards(*this), testing::Not(testing::IsEmpty()));
  ASSERT_TRUE(BackAt(1));
  EXPECT_TRUE(PlayUntil([&] { return StateOf(0) == ChestState::Empty; }));
  EXPECT_FALSE(crate);
  ExpectBothSidesAgree();
}

TEST_F(ChestSlotsTest, WhoIsCalledAwayFromAnOpeningChestSeesItsContentsThere) {
  Enter();
  Wait(0.5);
  const int coins = Profile().SoftCurrency();
  TapSlot(0);
  ui.Tap(Popup(), "_openButton");
  ASSERT_TRUE(PlayUntil([&] { return StateOf(0) == ChestState::Opened; }));
  Wait(0.3);
  LevelSelectController::OpenSquads();  // As a tap on an invitation does.
  // The amount is written with grouped thousands, such as 1,200, so the expected text is formatted
  // the same way.
  EXPECT_THAT(CollectRewards(*this),
              testing::Contains(Format("Coins x{0:N0}", Profile().SoftCurrency() - coins)));
  ASSERT_TRUE(BackAt(2));
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::LevelSelection));
  EXPECT_FALSE(ui::Get<ChestOpeningView>()->RewardsReceived()) << "The next chest would show them";
}

TEST_F(ChestSlotsTest, TheTutorialsChestOpensOnTheDevice) {
  Enter({.battles = 1});
  // With no tutorial marked as done, the profile counts as being in the tutorial, although the
  // server knows nothing of it.
  Profile().Tutorials().clear();
  App::Get<ChestsController>().Refresh();
  Wait(0.5);
  const int coins = Profile().SoftCurrency();
  TapSlot(0);
  // Back must not close the popup here, since its button is tapped next.
  ui.PressBack();
  Wait(1);
  ui.Picture("chest_popup_tutorial");
  ui.Tap(Popup(), "_startOpeningButton");
  CollectRewards(*this);
  // The tutorial's chest always pays 500 coins here and no request goes out, so the two sides are
  // not compared afterwards.
  EXPECT_EQ(Profile().SoftCurrency(), coins + 500);
  EXPECT_TRUE(PlayUntil([&] { return StateOf(0) == ChestState::Empty; }));
  EXPECT_THAT(server->Received(kOpenRoute), testing::IsEmpty());
}

TEST_F(ChestSlotsTest, TheStoresPopupCountsFromOneToFive) {
  Enter({.battles = 3});
  const auto& packs = Catalogue::Current().packs;
  const auto pack =
      std::ranges::find(packs, "DiamondChest", [](const auto& one) { return one->Name(); });
  const auto popup = ui::Get<ChestRewardsPopUp>();
  popup->Init((*pack)->CreatePackItem());
  Stack().AppendWindow(popup);
  ASSERT_TRUE(Shows(popup));
  // Traces both ends of the range: reduce gives 1, max jumps to 5, add stays at 5 and reduce goes
  // down to 4.
  for (const auto& [button, count] : {std::pair{"_reduceButton", "1/5"},
                                      {"_maxButton", "5/5"},
                                      {"_addButton", "5/5"},
                                      {"_reduceButton", "4/5"}}) {
    ui.Tap(popup, button);
    EXPECT_EQ(ui.TextOf(popup, "_currentMultiple"), count);
  }
  ui.Picture("chest_store_popup");
}

}  // namespace
