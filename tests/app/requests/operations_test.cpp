/*
 * Runs whole requests of the metagame client against a test server and compares two copies of the
 * player's state: the local profile and the server's stored record. A test sets the stage by
 * editing the stored record and resyncing, or by scripting the answer to a route, and then awaits
 * the reply. The local copy is not always brought up to date by the call itself, so several tests
 * take the price or add the rewards by hand, at the point where the two copies must agree. Times
 * are compared exactly, against the server time that the client works with.
 */
#include "app/clock.h"
#include "app/requests/records/consumables.h"
#include "app/services.h"
#include "commerce/store/purchase_state.h"
#include "data/activity/activity.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/ads_placement_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/user/account.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/game/game_test.h"
#include "support/game/veteran_record.h"

namespace {

using namespace HandlerResponses;

// Serves both as the id of pieces that tests make up and as an id that the catalogue does not
// know, so it must stay unlike the shipped ones.
constexpr UniqueId kIdA = "00000000-0000-4000-8000-00000000000a"_id;
const std::string kGetUser = "metagame.userHandler.getUser",
                  kBuyItem = "metagame.storeHandler.buyItem";

// The name must be in the list: the search result is dereferenced directly, and the end of the
// list has no element to give.
template <class T>
Def<T> Named(const DefinitionList<T>& list, std::string_view name) {
  return *std::ranges::find(list, name, &T::AssetName);
}

class OperationsTest : public GarageTest {
 protected:
  // Sets members of the stored record and then resyncs, so that the local profile follows. Tests
  // that also adjust the profile by hand do so after this call, as the resync would otherwise come
  // on top of their changes.
  void Give(Json::Object members) {
    EditPlayer([&](Json& record) {
      for (const auto& [key, value] : members) record.Set(key, value);
    });
    Resync();
  }
  // Reads the server's copy and not the local profile, so comparing the two shows whether they
  // still agree.
  Json Stored(std::string_view key) { return server->Player(kPlayer)[key]; }

  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
  Catalogue& all = Catalogue::Current();
};

TEST_F(OperationsTest, AnAcknowledgementNeedsATypeAndKeysOfItsOwn) {
  // Read without Await, because an empty acknowledgement is expected to be finished when the call
  // returns.
  EXPECT_FALSE(client.Acknowledge(Json::Object{})->Result());
  // A key of the caller's own may not be "userId". The error arrives through the reply and is not
  // thrown by the call.
  EXPECT_TRUE(Await(client.Acknowledge(Json::Object{{"type", 1}, {"userId", kIdA}}))
                  ->Exception()
                  .Is<ArgumentError>());
}

TEST_F(OperationsTest, ALoginSurvivesOddMembersAndNamesThem) {
  // Each edit damages the record in another way: a member gone, a null, a text for a number, a
  // number where it does not fit, and a list entry of an unknown type.
  EditPlayer([](Json& record) {
    record.Remove("chestSlots");
    record.Set("decals", nullptr);
    record.Set("hardCurrency", "plenty");
    record.Set("nextSeason", 1);
    record.Set("inventoryItems",
               Json::Array(1, Json::Object{{"type", "Hologram"}, {"id", kIdA}, {"valid", true}}));
    // Adds to the existing collection instead of replacing it, so the unknown token stands beside
    // whatever the player already had.
    record.Member("tokenCollection").Set(kIdA.ToString(), 3);
  });
  Resync();
  EXPECT_TRUE(App::IsMetagameConnected() && Profile().EquippedTank());
  // An unreadable balance becomes zero; it does not stop the login.
  EXPECT_EQ(Profile().HardCurrency(), 0);
  // Nested members are named with their path, index included. At least one entry is asked for, not
  // exactly one, so it does no harm if the record is read more than once.
  for (const char* skipped : {"hardCurrency", "inventoryItems[0].type", "unknown token"})
    EXPECT_GE(log.Count(std::string("Skipped in the user record: ") + skipped), 1) << skipped;
  EXPECT_TRUE(Await(client.GetInventory())->Result());
}

TEST_F(OperationsTest, TheFetchCompletesTheRecord) {
  // The end is worked out before the fetch, because the answer moves the client's clock two hours
  // ahead.
  const DateTime end = App::ServerTime().AddDays(9), serverTime = App::ServerTime().AddHours(2);
  const Json decals =
      Json::Array(1, Json::Object{{"decalId", IdOf(all.tankDecals[0])}, {"expiresAt", end}});
  // The clan war members lie beside the user in the answer, not inside it, and the fetch has to
  // carry them over into the finished record.
  server->Answer(
      kGetUser, Json::Object{{"user", Json::Object{{"serverTime", serverTime}, {"decals", decals}}},
                             {"clanWar", Json::Object{{"id", kIdA}}},
                             {"isWarBattleDay", true}});
  const auto record = Await(client.GetUserProfile(kPlayer))->Result();
  EXPECT_EQ(App::ServerTime(), serverTime);
  EXPECT_EQ(record->decals[0].expiresAtNoVip, end);
  // The answer gives no purchase time, so it is derived by counting back from the end. A decal
  // that lasts seven days and ends in nine would count as bought two days from now.
  EXPECT_EQ(record->decals[0].boughtTime, end - all.tankDecals[0]->Duration());
  EXPECT_EQ(record->clanWar.value().id, kIdA);
  EXPECT_TRUE(record->clanWarDate.value().isWarBattleDay);

  // Three ways of failing that callers must tell apart: an answer without a user gives a null
  // result, a refusal gives an exception, and a dropped request gives a timeout.
  server->Answer(kGetUser, Json::Object{});
  EXPECT_EQ(Await(client.GetUserProfile(kPlayer))->Result(), nullptr);
  server->Next("metagame.userHandler.createUser", Mishap::Refuse);
  EXPECT_TRUE(Await(client.CreateUser())->Exception());
  server->Next(kGetUser, Mishap::Drop);
  EXPECT_TRUE(Await(client.GetUserProfile(kPlayer))->Exception().Is<TimeoutError>());
}

TEST_F(OperationsTest, ALinkAnswersWithTheServersCode) {
  // The server's number comes back as the matching enum value in a normal result, so a refused
  // link is no exception.
  server->Answer("metagame.userHandler.linkFacebookAccount", Json::Object{{"code", 447}});
  EXPECT_EQ(Await(client.LinkFacebookAccount("i", "t"))->Result(),
            UrResponseCode::UR_FB_ACCOUNT_ALREADY_ASSOCIATED);
  // Without a user the call itself throws before there is a reply, hence no Await here.
  client.SetUser(nullptr);
  EXPECT_THROW(client.LinkFacebookAccount("i", "t"), ObjectDisposedError);
}

TEST_F(OperationsTest, CardsCutAnUpgradesPriceAndTime) {
  const UniqueId half = IdOf(Named(all.tankTokenDatas, "HalfPrice")),
                 skip = IdOf(Named(all.tankTokenDatas, "Skip3h"));
  // With the muzzle at level 1, step 2 is the next one that can be bought.
  const Json tank = Json::Object{{"tankId", Profile().EquippedTankId()},
                                 {"partsLevels", Json::Object{{"muzzle", 1}}}};
  Give({{"tanks", Json::Array(1, tank)},
        {"tokenCollection", Json::Object{{half.ToString(), 2}, {skip.ToString(), 1}}}});
  const TankPartUpgrade& step = Profile().EquippedTank()->Parts().Muzzle()[2];
  // The local balance is charged by hand before the purchase, with half the base price because the
  // half-price card goes along with the request.
  Profile().SetSoftCurrency(Profile().SoftCurrency() -
                            step.BaseStoreInfo().SoftCurrency().Value() / 2);
  // Cleared first, so that finding it set afterwards proves that the purchase did it.
  App::TankPartsUpdateClickCooling() = false;
  ASSERT_TRUE(Await(client.BuyTankUpgrade(step.UniqueId(), Currency::Soft, half))->Result());
  EXPECT_TRUE(App::TankPartsUpdateClickCooling());
  EXPECT_EQ(Profile().GetTokenDataAmount(half), 1);

  // Fetches the order as the server booked it, which the second card is then used on.
  Resync();
  const OrderPtr order = Profile().Orders().Items().at(0);
  // Copied before the claim, because the claim moves the delivery time on this same order object.
  const DateTime due = order->DeliverTime().value();
  ASSERT_TRUE(Await(client.ClaimOrderForPartItem(skip, order))->Result());
  EXPECT_EQ(order->DeliverTime(), due.AddHours(-3));
  EXPECT_EQ(Profile().GetTokenDataAmount(skip), 0);
  // A used-up card stays in the stored collection with a count of zero; its entry is not removed.
  EXPECT_EQ(Stored("tokenCollection"),
            Json(Json::Object{{half.ToString(), 1}, {skip.ToString(), 0}}));
}

TEST_F(OperationsTest, AClaimInTimeCostsNothingOfAGainOnItsWay) {
  const DateTime past = App::ServerTime().AddHours(-1);
  // Due an hour ago, so there is no waiting time left to pay for.
  Give({{"pendingOrders", Json::Array(1, Json::Object{{"id", kIdA},
                                                      {"itemId", IdOf(all.tanks[1])},
                                                      {"itemType", "tank"},
                                                      {"deliverTime", past}})}});
  const OrderPtr order =
      Framework::MakeTask<StoreOrder>(all.tanks[1]->CreateItem(), Currency::Soft);
  // The order is built locally, and this id is what ties it to the pending one in the stored
  // record.
  order->SetUniqueId(kIdA);
  // The server holds 5 more than the profile knows of. If the claim brought the stored balance
  // down to the local one, those 5 would be lost.
  const int hard = Profile().HardCurrency() + 5;
  EditPlayer([&](Json& record) { record.Set("hardCurrency", hard); });
  ASSERT_TRUE(Await(client.ClaimOrder(order, App::UtcNow()))->Result());
  EXPECT_EQ(Stored("hardCurrency"), Json(hard));
}

TEST_F(OperationsTest, WhatRanOutWhileAwayIsNoLongerWorn) {
  const DateTime past = App::ServerTime().AddHours(-1), later = App::ServerTime().AddHours(1);
  const auto drone = [&](UniqueId id, DateTime end) -> Json {
    return Json::Object{{"id", id}, {"droneId", IdOf(all.dronePowerUps[0])}, {"expiresAt", end}};
  };
  const Json shelved = Json::Object{{"id", UniqueId::Generate()},
                                    {"itemId", IdOf(all.tankDecals[0])},
                                    {"expiresAt", past},
                                    {"valid", true}};
  // One drone ran out while worn and another has an hour left, so the test shows that the
  // remaining one does not take the empty place.
  Give({{"drones", Json::Array{drone(kIdA, past), drone(UniqueId::Generate(), later)}},
        {"equippedDrones", Json::Array(1, Json(kIdA))},
        {"inventoryItems", Json::Array(1, shelved)}});
  EXPECT_EQ(Profile().EquippedDrone(), nullptr);
  // The expired drone must be gone from the server's record too, or the next sync would bring it
  // back.
  for (const Json& kept : Stored("drones").Items()) EXPECT_NE(kept["id"], Json(kIdA));
  // The two kinds are kept apart: the worn drone counts as equipped, the shelved decal as
  // inventory.
  EXPECT_TRUE(Profile().Expiredinventory().HasEquippedExpired());
  EXPECT_TRUE(Profile().Expiredinventory().HasInventoryExpired());
}

TEST_F(OperationsTest, SeveralChestsAreOpenedAndBooked) {
  const Def<PackItemData> pack = Named(all.packs, "BronzeChest");
  // All three chests are paid for locally up front, since the stored balance is compared with this
  // one at the end.
  Profile().SetHardCurrency(Profile().HardCurrency() -
                            3 * pack->BaseStoreInfo().HardCurrency().Value());
  const auto order =
      Await(client.BuyPack(IdOf(pack), Currency::Hard, {}, pack->CreateItem(), 3))->Result();
  // The number of packs travels as text, not as a number.
  EXPECT_EQ(AwaitRequest(kBuyItem)["packNum"], Json("3"));
  ASSERT_EQ(order->chestRewards.size(), 3);
  // The server has already booked the rewards, while the local profile gets them here, chest by
  // chest. Both sides must reach the same currencies and card counts.
  for (const ChestRewards& chest : order->chestRewards) Profile().Reward(chest);
  EXPECT_EQ(Stored("softCurrency"), Json(Profile().SoftCurrency()));
  EXPECT_EQ(Stored("hardCurrency"), Json(Profile().HardCurrency()));
  for (const auto& card : Profile().Inventory().Items<PowerUpCardItem>())
    EXPECT_EQ(Stored("cardCollection")[card->UniqueId().ToString()],
              Json(Profile().Inventory().GetAmount(card)));
}

TEST_F(OperationsTest, TheServerRefusesWhatDoesNotAddUp) {
  const Def<TankData> own = Profile().EquippedTank()->Data();
  // Wrapped in functions so that no request starts before the record has been copied below, and
  // each runs alone.
  const std::pair<const char*, std::function<Reply<Order>()>> purchases[] = {
      {"unknown", [&] { return client.BuyTank(kIdA, Currency::Soft); }},
      {"owned", [&] { return client.BuyTank(IdOf(own), Currency::Soft); }},
      {"unpaid", [&] { return client.BuyTank(IdOf(all.tanks[1]), Currency::Soft); }},
      {"other currency", [&] { return client.BuyTank(IdOf(all.tanks[1]), Currency::FreeIap); }},
      {"skips a step",
       [&] {
         // The same step can be bought once the muzzle is at level 1; from the veteran's own level
         // it would pass over one.
         return client.BuyTankUpgrade(own->Parts().Muzzle()[2].UniqueId(), Currency::Soft, {});
       }},
      {"no fragments", [&] {
         return client.BuyCommanderUpstar(
             all.userProfileData->CommanderDatas()[0]->StarList()[0].UniqueId(), Currency::Token);
       }}};
  // One copy serves for all cases: each refusal has to leave the record as it was, so the next
  // case starts from the same state.
  const Json before = server->Player(kPlayer);
  for (const auto& [why, buy] : purchases) {
    EXPECT_EQ(Await(buy())->Result(), nullptr) << why;
    // Gives work that the reply may have set off time to run, so that a late change would still be
    // seen.
    Frames(2);
    Settle();
    EXPECT_EQ(server->Player(kPlayer), before) << why;
  }
}

TEST_F(OperationsTest, ResearchSpendsTheTanksPointsFirst) {
  const TechTreeNode& root = *Profile().EquippedTank()->TechTreeInfo().Roots()[0];
  // The player gets the full price and the tank 5 points more. With a price of 100 the tank pays
  // its 5 and the player 95, which leaves the player 5 and the tank none.
  const int price = root.BaseStoreInfo().TechPoints().Value();
  Give({{"techTreePoints", price},
        {"tanks", Json::Array(1, Json::Object{{"tankId", Profile().EquippedTankId()},
                                              {"techTreePoints", 5}})}});
  Profile()
      .GetTechPoints(*Profile().EquippedTank()->GetBuyableTechTreeUpgrade(root))
      .SetTechPoints(5);
  ASSERT_TRUE(Await(client.BuyTechUpgrade(root.UniqueId(), Currency::TechPoints))->Result());
  // Makes the checks below look at what the server booked, not at the local result of the
  // purchase.
  Resync();
  EXPECT_EQ(std::pair(Profile().TechPoints(), Profile().EquippedTankTechPoints()), std::pair(5, 0));
  EXPECT_TRUE(Profile().EquippedTank()->TechTreeState().IsUpgraded(root));
}

TEST_F(OperationsTest, ConsumingTimesOnlyThePieceThatItMakes) {
  const Def<TankPatternData> pattern = all.tankPatterns[0];
  // Kept to show at the end that the shared definition was not changed along with the piece.
  const TimeSpan standard = pattern->Duration();
  const UniqueId worn = UniqueId::Generate();
  const DateTime end = App::ServerTime().AddDays(1);
  const Json decals = Json::Array(
      1, Json::Object{{"id", worn}, {"decalId", IdOf(all.tankDecals[0])}, {"expiresAt", end}});
  // The item carries its own duration of 5 hours, which has to win over that of the pattern's
  // definition.
  Give({{"decals", decals},
        {"inventoryItems", Json::Array(1, Json::Object{{"id", kIdA},
                                                       {"itemId", IdOf(pattern)},
                                                       {"durationHours", 5},
                                                       {"valid", true}})}});
  // A pattern of the same kind is already owned, yet a single one may remain after consuming.
  Profile().Inventory().Add(pattern->CreateItem(), 1, true);

  const std::string route = "metagame.storeHandler.consumeInventoryItem";
  // Sent without an expiry, so the client must work out the end from the item's 5 hours.
  const Json patterns = Json::Array(1, Json::Object{{"id", kIdA}, {"patternId", IdOf(pattern)}});
  server->Answer(route, Json::Object{{"user", Json::Object{{"decals", decals},
                                                           {"activeDecalId", worn},
                                                           {"patterns", patterns},
                                                           {"activePatternId", kIdA}}}});
  // Started but not yet awaited, so the clearing falls between request and answer. The duration
  // must therefore come from what the call kept, not from a later look into the inventory.
  const auto task = client.ConsumeInventoryItem(kIdA, IdOf(pattern));
  Profile().ConsumableInventory().Clear();  // As a refresh that overtakes the answer would.
  ASSERT_TRUE(Await(task)->Result());

  ASSERT_EQ(Profile().Inventory().Items<TankPatternItem>().size(), 1);
  ASSERT_EQ(Profile().Inventory().Items<TankDecalItem>().size(), 1);
  EXPECT_EQ(Profile().EquippedPattern()->Id(), kIdA);
  EXPECT_EQ(Profile().EquippedPattern()->ExpireTimeNoVip(), App::ServerTime().AddHours(5));
  EXPECT_EQ(Profile().EquippedPattern()->ExpireTime(), App::ServerTime().AddHours(5));
  EXPECT_EQ(Profile().EquippedPattern()->Duration(), TimeSpan::FromHours(5));
  EXPECT_EQ(pattern->Duration(), standard);
  // The decal came in the same answer but was not made by this item, so it keeps its end a day
  // ahead and does not get the 5 hours.
  EXPECT_EQ(Profile().Inventory().Items<TankDecalItem>()[0]->ExpireTime(), end);
}

TEST_F(OperationsTest, RenewingABoughtPieceLeavesTheSharedDefinition) {
  const Def<TankPatternData> pattern = all.tankPatterns[0];
  const TimeSpan standard = pattern->Duration();
  const auto bought = pattern->CreateItem();
  bought->SetId(kIdA);
  Profile().Inventory().Add(bought, 1, true);
  // Built by hand and without an expiry, as the consumption is applied directly here with no
  // request involved.
  UserProfile record;
  record.patterns.emplace_back(UserCustom{kIdA}, IdOf(pattern));
  record.activePatternId = kIdA;
  ApplyConsumption(record, CreateGearItem({.itemId = IdOf(pattern), .durationHours = 5}).get(),
                   Profile());
  // Checked through the item made at the start, which shows that the owned piece is renewed in
  // place and not replaced.
  EXPECT_EQ(bought->ExpireTimeNoVip(), App::ServerTime().AddHours(5));
  EXPECT_EQ(pattern->Duration(), standard);
}

TEST_F(OperationsTest, AVideoForEnergyReportsTheEnergy) {
  for (const Def<AdsPlacementData>& placement : all.userProfileData->AdsPlacements()) {
    ASSERT_TRUE(Await(client.WatchedAd(*placement, App::UtcNow(), {}))->Result());
    // Looks at the latest request, so each video must be awaited before the next. The energy
    // member may appear for the energy placement and for no other.
    EXPECT_EQ(server->Received("metagame.userHandler.watchedAd").back().Contains("energy"),
              placement->AssetName() == "Energy");
  }
}

TEST_F(OperationsTest, ABuildNeverSeemsLongerThanItsDefinition) {
  // The definition allows slot 1 a build time of 60 minutes, which is the upper limit for what the
  // profile shows.
  User::Activity::Current().BuildFactoryData = {.equipTanks = {{.soltIndex = 1, .minute = 60}}};
  // An end 63 minutes away is cut to 60, while one 30 minutes away lies below the limit and stays.
  for (const auto& [sent, kept] : {std::pair(63, 60), std::pair(30, 30)}) {
    server->Answer(
        "metagame.userHandler.buildActive",
        Json::Object{{"soltIndex", 1}, {"buildOverTime", App::ServerTime().AddMinutes(sent)}});
    Await(client.TankEquipSlotBuildActive("equipTanks", 1));
    // Both rounds use the same slot, so the second must update the entry and not add another.
    ASSERT_EQ(Profile().BuildFactory().value().equipTanks.size(), 1);
    EXPECT_EQ(Profile().BuildFactory()->equipTanks[0].buildOverTime,
              App::ServerTime().AddMinutes(kept));
  }
}

TEST_F(OperationsTest, AFollowDateThatCannotBeReadChangesNothing) {
  // Set beforehand, so that a change made in spite of the unreadable date would show.
  Profile().SetConcernFb(true);
  server->Answer("metagame.metagameHandler.updateConcernFbRewardEndDate",
                 Json::Object{{"concernFbRewardEndDate", "soon"}});
  EXPECT_FALSE(Await(client.UpdateConcernFbRewardEndDate())->Result());
  EXPECT_TRUE(Profile().ConcernFb());
}

}  // namespace
