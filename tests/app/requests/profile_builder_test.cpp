/*
 * Turns server records into local profiles, player cards, offers and discounts with the shipped
 * catalogue, without sending a request. Most tests alter a veteran's record, pass it to
 * CreateLocal or Create and compare the result with the record or with catalogue entries. Parts
 * that cannot be resolved are left out while the rest is still built, and some tests count log
 * entries to show that this was noticed.
 */
#include "app/requests/records/profile_builder.h"

#include "app/requests/records/offers.h"
#include "data/chests/chest_data.h"
#include "data/chests/user_chest_slots.h"
#include "data/clans/player_clan_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "support/data/shipped_content_test.h"
#include "support/game/veteran_record.h"

namespace {

using namespace HandlerResponses;
using testing::ElementsAre;

constexpr UniqueId kUnknown = "00000000-0000-4000-8000-00000000000a"_id;

class ProfileBuilderTest : public ShippedContentTest {
 protected:
  // googletest makes a new fixture for each test, so a test may change the record freely.
  UserProfile record = VeteranRecord();
};

TEST_F(ProfileBuilderTest, TroopAndInventoryShareTheirItems) {
  // The reversed order shows that decals are matched by id and not by position, and the repeated
  // entry must not become a second item.
  std::ranges::reverse(record.decals);
  record.decals.push_back(record.decals.front());
  const auto profile = CreateLocal(record);
  EXPECT_EQ(log.Count("Skipped"), 0);

  const auto tank = profile->EquippedTank();
  // Compares pointers: the equipped tank and the one in the inventory must be one object, or a
  // change to one would not reach the other.
  EXPECT_EQ(tank, profile->Inventory().Find<TankItem>(record.equippedTanks[1]));
  EXPECT_EQ(
      std::tuple(tank->PartsUpgrades().Muzzle(), tank->PartsUpgrades().Track(), tank->TechPoints()),
      std::tuple(2, 1, 30));
  EXPECT_THAT(tank->TechTreeState().MissingNodes(), ElementsAre());

  const auto decal = profile->EquippedDecal();
  EXPECT_EQ(decal->Id(), record.equippedDecals[1]);
  EXPECT_EQ(decal, profile->Inventory().Find<TankDecalItem>(IdOf(catalogue.tankDecals[1])));
  // The item is found by the catalogue's id but has data of its own, so timing this piece leaves
  // the shared definition alone.
  EXPECT_NE(decal->Data(), catalogue.tankDecals[1]);
  EXPECT_EQ(decal->ExpireTime(), record.decals[0].expiresAt);
  EXPECT_EQ(profile->Inventory().Items<TankDecalItem>().size(), catalogue.tankDecals.Count());
  // Empty places in the deck stay as nulls, so the later card keeps its position.
  EXPECT_THAT(profile->BattleDeck(),
              ElementsAre(catalogue.powerUpCards[0], nullptr, catalogue.powerUpCards[1], nullptr));
}

TEST_F(ProfileBuilderTest, SettersDoNotBendWhatTheServerSays) {
  record.energy = 25;  // More than a player who has never paid can have.
  record.nextEnergy = ServerClock::Now().AddMinutes(1);
  // Far beyond the last threshold, where the level stops at the highest one that the catalogue
  // has.
  record.vipPoints = 1'000'000;
  // A missing date has to stay unset, even though the points alone already make the player a VIP.
  record.vipInitialDate.reset();
  const auto profile = CreateLocal(record);
  EXPECT_EQ(profile->Energy(), 25);
  EXPECT_EQ(profile->NextEnergyTime(), record.nextEnergy);
  EXPECT_EQ(profile->VipLevel(), catalogue.vipLevels.back());
  EXPECT_FALSE(profile->VipInitialDate().IsSet());
  // Filling in the profile is not an action of the player, so it must not use up a nickname
  // change.
  EXPECT_EQ(profile->AvaiableNicknameChanges(), record.availableNicknameChanges);
  EXPECT_EQ(std::pair(profile->SoftCurrency(), profile->HardCurrency()),
            std::pair(record.softCurrency, record.hardCurrency));
  EXPECT_EQ(profile->Rank(), catalogue.ranks[5]);
}

TEST_F(ProfileBuilderTest, AnUnknownTankLeavesItsSlotEmpty) {
  record.equippedTanks[0] = kUnknown;
  const auto card = Create(record);
  // Slots keep their positions: the first is null and the tanks behind it do not move up.
  EXPECT_THAT(card->EquippedTanks(),
              ElementsAre(nullptr, card->EquippedTank(), testing::NotNull()));
  // The pattern slots line up with the tank slots, so the first is empty as well and the third
  // keeps its own pattern.
  EXPECT_EQ(card->EquippedPatterns()[0], nullptr);
  EXPECT_EQ(card->EquippedPatterns()[2]->Id(), record.equippedPatterns[2]);
  EXPECT_EQ(log.Count("unknown tank " + kUnknown.ToString()), 1);
}

TEST_F(ProfileBuilderTest, TheLastApprovedClanWithMetadataIsThePlayers) {
  const Clans::UserClanInfo first{UniqueId::Generate(), "First", Clans::Metadata{.score = 7}, 12,
                                  3};
  // The clan without metadata comes last on purpose. Two of the three entries remain, and the
  // player's clan is still the one with metadata.
  record.clans = {.approved = {first, first, {kUnknown, "Bare"}}, .banned = {first}};
  const auto clans = Create(record)->PlayerClan();
  EXPECT_EQ(clans->Approved.size(), 2);
  EXPECT_EQ(std::tuple(clans->Clan->name, clans->Clan->score, clans->Clan->levelInClan),
            std::tuple("First", 7, 3));
  // The banned entry is given a score of 7 as well, but that is not carried over.
  EXPECT_EQ(clans->Banned.at(0).score, 0);
}

TEST_F(ProfileBuilderTest, RestoresTheOrdersThatItKnows) {
  // This id comes from the record's own remote offers, so the pack must be found there and not
  // among the shipped ones.
  const UniqueId offer = record.ordersRemoteOffers.begin()->first;
  const std::pair<const char*, UniqueId> restored[] = {
      {"tank", IdOf(catalogue.tanks[4])},
      {"techUpgrade", catalogue.tanks[3]->TechTreeInfo().Roots()[0]->UniqueId()},
      {"pack", IdOf(Get<PackItemData>("Vip1"))},
      {"pack", IdOf(Get<PackItemData>("PiggyBank1"))},
      {"pack", offer},
      {"decal", IdOf(catalogue.tankDecals[0])},
      {"pattern", IdOf(catalogue.tankPatterns[0])},
      {"commanderUpgrade", Get<CommanderData>("Torvek")->StarList()[0].LevelList()[1].UniqueId()}};
  for (const auto& [type, id] : restored)
    record.pendingOrders.push_back({UniqueId::Generate(), id, type});
  // Two orders that cannot be restored: a known item of a type that is not handled, and a handled
  // type with an unknown id.
  record.pendingOrders.push_back({UniqueId::Generate(), IdOf(catalogue.dronePowerUps[0]), "drone"});
  record.pendingOrders.push_back({UniqueId::Generate(), kUnknown, "tank"});

  const auto profile = CreateLocal(record);
  // The veteran's record brings one order and the list above adds eight, which makes nine. The
  // last two are left out and logged.
  ASSERT_EQ(profile->Orders().Count(), 1 + std::size(restored));
  const OrderPtr upgrade = profile->Orders().FindByTankUpgradeId(record.pendingOrders[0].itemId);
  EXPECT_EQ(upgrade->UniqueId(), record.pendingOrders[0].id);
  EXPECT_EQ(upgrade->DeliverTime(), record.pendingOrders[0].deliverTime);
  // The order must refer to the profile's own tank, so that a claimed upgrade reaches the one in
  // use. A wrong type makes the cast throw and fails the test.
  EXPECT_EQ(dynamic_cast<BuyablePartUpgrade&>(*upgrade->Buyable()).Tank(),
            profile->EquippedTanks()[0]);
  EXPECT_EQ(profile->Orders().WhichContainsAnyClaimablesOfType<BuyableTankUpgrade>().size(), 2);
  EXPECT_EQ(log.Count("unknown order"), 2);
}

TEST_F(ProfileBuilderTest, OnlyWhatWasWornOrShelvedIsReportedAsExpired) {
  // Two patterns have expired, but one alone is reported, since the other was not worn.
  record.expiredPatterns = {record.patterns[0], record.patterns[3]};
  record.patterns.clear();
  // An item marked invalid leaves the consumables, hence one fewer below, and is reported as
  // expired instead.
  record.inventoryItems[0].valid = false;
  // An odd text in the first slot does not keep its chest from being built, and a slot without a
  // chest becomes null.
  record.chestSlots = {UserChestSlot{IdOf(Get<ChestData>("Diamond")), "shiny"}, UserChestSlot{}};
  const auto profile = CreateLocal(record);
  EXPECT_EQ(profile->Expiredinventory().GetEquippedItemExpired().size(), 1);
  EXPECT_EQ(profile->Expiredinventory().GetInventoryItemExpired().size(), 1);
  EXPECT_EQ(profile->ConsumableInventory().Count(), record.inventoryItems.size() - 1);
  EXPECT_EQ(profile->ChestSlots()[0]->ChestType(), ChestType::Diamond);
  EXPECT_EQ(profile->ChestSlots()[1], nullptr);
}

TEST_F(ProfileBuilderTest, NoMemberThatIsMissingOrOddStopsIt) {
  // Written out to get the list of members, so a member added to the writer is tested without a
  // change here.
  const Json whole = WriteUserProfile(record);
  for (const auto& [key, value] : whole.Members()) {
    // Covers null, a negative number, text, a list holding a null and an object with an unknown
    // key, each tried on every member.
    for (const Json& odd : {Json(), Json(-7), Json("odd"), Json(Json::Array(1)),
                            Json(Json::Object{{"odd", Json()}})}) {
      // The tanks are kept as a base so that the damage to one member is tested on its own. When
      // that member is one of these two, the line below overwrites it.
      Json damaged =
          Json::Object{{"tanks", whole["tanks"]}, {"equippedTanks", whole["equippedTanks"]}};
      damaged.Set(key, odd);
      UserProfile read;
      ASSERT_TRUE(ReadUserProfile(read, damaged));
      EXPECT_NO_THROW(CreateLocal(read)) << key << ": " << odd.ToString();
    }
  }
}

TEST_F(ProfileBuilderTest, AnOfferGrantsItsContentsInAFixedOrder) {
  RemoteOffer offer{.name = "Spring", .title = {{"en", "Spring sale"}}, .streakOffer = true};
  // The unknown tank and the zero VIP days grant nothing, which leaves five items: tank, ammo,
  // hard currency, energy and the nickname change.
  offer.pack = {.tanks = {IdOf(catalogue.tanks[0]), kUnknown},
                .ammo = {{IdOf(catalogue.ammo[1]), 5}},
                .hard = 500,
                .energy = 20,
                .vipDays = 0,
                .nicknameChanges = 1,
                .purchaseInfo = {.hard = 9, .deliverTime = 60}};
  // The last argument is the energy limit. The offer's 20 reaches a limit of 20 and so counts as a
  // full refill; with 21 further down it stays an amount of 20.
  const auto data = Create(offer, kUnknown, 20);
  // The offer's own streak flag is not enough: the result is a streak offer when the caller says
  // so, as below.
  EXPECT_EQ(std::tuple(data->Title(), data->IsStreakEventOffer(), data->UniqueId()),
            std::tuple("Spring sale", false, kUnknown));
  EXPECT_EQ(data->BaseStoreInfo().HardCurrency().Value(), 9);
  // The record gives the delivery time in seconds, so 60 becomes one minute.
  EXPECT_EQ(data->BaseStoreInfo().DeliveryTime(), TimeSpan::FromMinutes(1));

  const ClaimableList granted = data->NewClaimables();
  ASSERT_EQ(granted.size(), 5);
  EXPECT_EQ(dynamic_cast<TankItem&>(*granted[0]).Data(), catalogue.tanks[0]);
  EXPECT_EQ(dynamic_cast<ItemPack&>(*granted[1]).Amount(), 5);
  EXPECT_EQ(dynamic_cast<CurrencyItem&>(*granted[2]).HardCurrency(), 500);
  EXPECT_TRUE(dynamic_cast<EnergyItem&>(*granted[3]).MaxOut());

  const auto streak = Create(offer, kUnknown, 21, true);
  // A streak offer has no title, even though the record holds one.
  EXPECT_EQ(std::pair(streak->Title(), streak->IsStreakEventOffer()),
            std::pair(std::string(), true));
  EXPECT_EQ(dynamic_cast<EnergyItem&>(*streak->NewClaimables()[3]).Energy(), 20);

  offer.pack.chestRewards = {{.nCards = 7, .maxHardCurrency = 3}};
  // Chest contents written in the offer are ignored unless the caller asks for custom chests.
  EXPECT_FALSE(CreatePackOffer(offer, kUnknown, 20, {})->FirstFactory<ChestFactoryData>());
  const auto box =
      CreatePackOffer(offer, kUnknown, 20, {.customChests = true, .fullLevelTank = true});
  EXPECT_EQ(box->FirstFactory<ChestFactoryData>()->ChestData()->NCards(), 7);
  // A tank at full level has its muzzle at the last step, which equals the number of steps.
  EXPECT_EQ(box->FirstFactory<TankFactoryData>()->Info().PartsUpgrades().Muzzle(),
            catalogue.tanks[0]->Parts().Muzzle().Count());
}

TEST_F(ProfileBuilderTest, ADiscountIsForWhatPassesAllItsFilters) {
  const auto tank = catalogue.tanks[0]->CreateItem();
  const auto card = catalogue.powerUpCards[0]->CreateItem();
  const std::string rarity(EnumName(card->Data()->CardRarity())),
      tankId = tank->UniqueId().ToString();
  // An empty filter lets everything through, while an unknown type matches nothing. In the last
  // case the type fits the card and the id fits the tank, so neither passes both.
  const std::tuple<DiscountFilter, bool, bool> cases[] = {
      {{}, true, true},
      {{.type = "tank"}, true, false},
      {{.type = "boat"}, false, false},
      {{.rarity = rarity}, false, true},
      {{.itemId = tankId}, true, false},
      {{.type = "powerup", .itemId = tankId}, false, false}};
  for (const auto& [filter, forTank, forCard] : cases) {
    const auto offer = Create(HandlerResponses::DiscountOffer{.discounts = {{0.25f, filter}}});
    // A null pointer means that no discount applies to the item.
    EXPECT_EQ(std::pair(offer.For(*tank) != nullptr, offer.For(*card) != nullptr),
              std::pair(forTank, forCard));
  }
}

}  // namespace
