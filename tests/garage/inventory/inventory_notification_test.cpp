/*
 * Exercises the marks that tell a player about new goods, kept per inventory tab and, within a
 * tab, per item id. The tests bring in goods through the inventory, a token balance and a list of
 * item entries, and read the marks through TryGetValue. Marks go when they are removed by tab or
 * by id, when the last equal item is gone, or when a card enters the deck.
 */
#include "garage/inventory/inventory_notification.h"

#include "app/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/storage/settings.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/game/game_test.h"

namespace {

struct InventoryNotificationTest : GarageTest {
  InventoryNotification& marks = App::InventoryNotification();
};

TEST_F(InventoryNotificationTest, WhatArrivesIsMarkedOnItsTabUntilItIsSeen) {
  EXPECT_FALSE(marks.ExistData());
  const Catalogue& goods = Catalogue::Current();
  const auto ammo = std::ranges::find_if(goods.ammo, [](auto& a) { return !a->Standard(); });
  Profile().Inventory().Add((*ammo)->CreateItem(), 3);
  EXPECT_TRUE(marks.TryGetValue(InventoryTab::Ammo, (*ammo)->UniqueId()));

  Profile().SetTankShredCurrency(Profile().TankShredCurrency() + 5);
  // The mark of this balance is filed under an id made from its name.
  EXPECT_TRUE(
      marks.TryGetValue(InventoryTab::Energies, UniqueId::GenerateName({}, "TankShredCurrency")));

  HandlerResponses::UserInventoryItem decal{.id = UniqueId::Generate()};
  decal.itemId = goods.tankDecals.begin()->get()->UniqueId();
  Profile().ConsumableInventory().Check({decal});
  EXPECT_TRUE(marks.TryGetValue(InventoryTab::Decal, decal.itemId));

  marks.Remove(InventoryTab::Ammo);
  marks.Remove(InventoryTab::Energies);
  // Two whole tabs are cleared, but the decal keeps its mark until it is removed by id.
  EXPECT_TRUE(marks.ExistData());
  marks.Remove(InventoryTab::Decal, decal.itemId);
  EXPECT_FALSE(marks.ExistData());
  EXPECT_FALSE(Service<Settings>().HasKey("InventoryNotification_Ammo"));
}

TEST_F(InventoryNotificationTest, TheMarkGoesWithTheLastOfEqualItems) {
  User::ConsumableInventory& held = Profile().ConsumableInventory();
  const UniqueId pattern = IdOf(Catalogue::Current().tankPatterns[0]);
  std::vector<HandlerResponses::UserInventoryItem> two(2);
  for (auto& item : two) {
    item.id = UniqueId::Generate();
    item.itemId = pattern;
  }
  held.Check(two);
  // Check sets the mark, and AddBulk makes the two entries held, so that Find can return them
  // below.
  held.AddBulk(two);
  held.Remove(HandlerResponses::UserInventoryItem(*held.Find(two[0].id)));
  EXPECT_TRUE(marks.TryGetValue(InventoryTab::Pattern, pattern));
  held.Remove(HandlerResponses::UserInventoryItem(*held.Find(two[1].id)));
  EXPECT_FALSE(marks.ExistData());
}

TEST_F(InventoryNotificationTest, ACardOfTheDeckIsNotMarkedSinceTheInventoryDoesNotListIt) {
  const Def<PowerUpCardData>& card = *Catalogue::Current().powerUpCards.begin();
  Profile().Inventory().Add(card->CreateItem(), 3);
  EXPECT_TRUE(marks.TryGetValue(InventoryTab::PowerUps));
  // Slot 0 of the deck takes the card, and the mark of the tab goes without a call to Remove.
  Profile().SetPowerUpCardSlot(card, 0, true);
  EXPECT_FALSE(marks.TryGetValue(InventoryTab::PowerUps));
}

}  // namespace
