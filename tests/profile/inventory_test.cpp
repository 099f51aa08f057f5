/*
 * Exercises the stacked gear inventory, the timed consumables and the record of expired pieces.
 * Listeners write event names into a shared list, and reading it with Heard() empties it, so each
 * check sees just the events since the last one. Consumables are built with an expiry relative to
 * the test clock, which drives their order, their warnings and the choice of coupon.
 */
#include "core/analytics/player.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/tokens/token_data.h"
#include "engine/storage/settings.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "support/profile/profile_test.h"

namespace {

struct Inventories : ProfileTest {
  using Item = User::ConsumableInventory::Item;

  // Zero hours makes an item that has already run out. The type is left unset here, so what a test
  // reads from it later must have been filled in by the inventory.
  Item Consumable(std::string_view instance, std::string_view definition, double hoursLeft = 100) {
    return {.id = TestId(instance),
            .itemId = TestId(definition),
            .expiresAt = Now().AddHours(hoursLeft)};
  }
  auto Shell() { return Get<AmmoData>("Piercing")->CreateItem(); }

  User::ConsumableInventory& consumables = player.ConsumableInventory();
};

TEST_F(Inventories, GivenShellsPassTheLimit) {
  struct Case {
    int held, added;
    bool fromPack;
    int after;
    Lines heard;
  };
  Listen(inventory.Equipped, "equipped");
  Listen(inventory.Added, "added");
  // Without a pack the amount stops at 10: 8 + 5 gives 10, and 10 + 1 changes nothing, returns
  // false and tells nobody. From a pack 8 + 5 gives 13, and 8 + INT_MAX stays at INT_MAX instead
  // of wrapping round.
  for (const Case& c : {Case{8, 5, false, 10, {"equipped", "added"}},
                        {8, 5, true, 13, {"added"}},
                        {10, 1, false, 10, {}},
                        {10, 1, true, 11, {"added"}},
                        {8, INT_MAX, true, INT_MAX, {"added"}}}) {
    inventory.Set(Shell(), c.held);
    EXPECT_EQ(inventory.Add(Shell(), c.added, c.fromPack), !c.heard.empty());
    EXPECT_EQ(inventory.GetAmount(Shell()), c.after);
    EXPECT_EQ(Heard(), c.heard);
  }
  // An amount of zero is an error in the caller, not a silent no-op.
  EXPECT_THROW(inventory.Add(Shell(), 0), RangeError);
  EXPECT_THROW(inventory.Remove(Shell(), 0), RangeError);
}

TEST_F(Inventories, AmmunitionStacksAndDronesDoNot) {
  inventory.Clear();
  for (int i = 0; i < 2; ++i) {
    inventory.Add(Shell());
    inventory.Add(Get<DronePowerUpData>("Wasp")->CreateItem());
  }
  // Two shells share one entry while the two drones take one each, which makes three.
  EXPECT_EQ(inventory.Count(), 3);
  // Asking for more than is held takes nothing; the counts below rely on both shells still being
  // there.
  EXPECT_FALSE(inventory.Remove(Shell(), 3));
  // One piece leaves each matching entry, so both drones go but one of the two shells stays.
  EXPECT_EQ(inventory.RemoveWhere([](const auto&) { return true; }), 3);
  EXPECT_EQ(inventory.Count(), 1);
  EXPECT_EQ(inventory.GetAmount(Shell()), 1);
}

TEST_F(Inventories, WhatTheServerRestoresIsNotNews) {
  const auto fragment = Get<TokenData>("AdaPiece")->CreateItem();
  // The last argument marks a restored item: these 4 leave no mark, and the 2 after them do.
  // Analytics still counts all 6.
  inventory.Add(fragment, 4, false, true);
  inventory.Add(fragment, 2);
  EXPECT_EQ(host->marks, (std::vector{std::pair(NewItemMark::CommanderAaronFragment, 2)}));
  EXPECT_EQ(Analytics::PlayerOrBlank().commanderTokens.aaronFragments, 6);
}

TEST_F(Inventories, ConsumablesAreListedInTheirOrder) {
  consumables.AddBulk({Consumable("trail", "Sparks"), Consumable("rare decal", "Skull"),
                       Consumable("late decal", "Star", 9), Consumable("early decal", "Star", 8),
                       Consumable("pattern", "Forest"), Consumable("pass", "Hour"),
                       Consumable("coupon", "Tenth"), Consumable("dear drone", "Wasp"),
                       Consumable("cheap drone", "Gnat"), Consumable("odd", "Unknown"),
                       Consumable("old pattern", "Forest", 0),
                       Consumable("old coupon", "Tenth", 0)});
  Listen(consumables.Removed, "removed");

  // Listing also tidies up: one of the twelve entries is removed on the way, and two others stay
  // stored but are not listed.
  const std::vector<Item> listed = consumables.OrderItems();
  // Kinds come in a fixed order, whatever the order of adding. Two decals with 8 and 9 hours left
  // come with the earlier end first.
  const Lines expected{"cheap drone", "dear drone", "coupon",     "pass", "pattern",
                       "early decal", "late decal", "rare decal", "trail"};
  ASSERT_EQ(listed.size(), expected.size());
  for (size_t i = 0; i < listed.size(); ++i)
    EXPECT_EQ(listed[i].id, TestId(expected[i])) << expected[i];
  EXPECT_EQ(Heard(), Lines{"removed"});
  EXPECT_EQ(consumables.Count(), 11);
}

TEST_F(Inventories, ARefreshAnnouncesOnlyWhatIsNew) {
  consumables.Add(Consumable("a", "Forest"));
  std::vector<Item> news;
  // Bound after the first Add, so only what Check finds can reach the list.
  consumables.NewAdded.Bind(this, [&](const Item& item) { news.push_back(item); });
  consumables.Check({Consumable("a", "Forest"), Consumable("b", "Festive")});
  ASSERT_EQ(news.size(), 1);
  EXPECT_EQ(news[0].type, Item::ConsumableType::Pattern);
  EXPECT_TRUE(news[0].IsActivityItem());
}

TEST_F(Inventories, EachTabWarnsOfItsOwnGearOnce) {
  const TimeSpan day = TimeSpan::FromDays(1);
  consumables.AddBulk({Consumable("drone", "Wasp", 20), Consumable("event", "Festive", 20),
                       Consumable("later", "Forest", 30)});
  // The event item is a pattern with 20 hours left, yet it is warned of under ActivityItems only.
  // The plain pattern has 30 hours, more than the day asked about.
  EXPECT_FALSE(consumables.HasSoonExpirationTimeItem(InventoryTab::Pattern, day));
  for (const InventoryTab tab : {InventoryTab::Energies, InventoryTab::ActivityItems}) {
    EXPECT_TRUE(consumables.HasSoonExpirationTimeItem(tab, day));
    // Viewing a tab silences its own items; the call without a tab turns quiet once both tabs have
    // been seen.
    consumables.UpdateViewedExpriedItems(tab);
    EXPECT_FALSE(consumables.HasSoonExpirationTimeItem(tab, day));
  }
  EXPECT_FALSE(consumables.HasSoonExpirationTimeItem(day));
  // A trail goes with the decals.
  consumables.Add(Consumable("trail", "Sparks", 20));
  EXPECT_FALSE(consumables.HasSoonExpirationTimeItem(InventoryTab::Energies, day));
  EXPECT_TRUE(consumables.HasSoonExpirationTimeItem(InventoryTab::Decal, day));
}

TEST_F(Inventories, TheCashCouponIsTheChosenOneOrTheFirstToExpire) {
  consumables.AddBulk({Consumable("late", "Tenth", 5), Consumable("early", "Tenth", 3)});
  EXPECT_EQ(player.DiscountCashCouponId(), TestId("early"));
  player.SetDiscountCashCouponId(TestId("late"));
  EXPECT_EQ(player.DiscountCashCouponId(), TestId("late"));
  // This copy has the default 100 hours instead of 5, so the match cannot depend on the expiry
  // time.
  consumables.Remove(Consumable("late", "Tenth"));
  // The first read after the chosen coupon is gone gives an empty id and drops the choice; only
  // the next read falls back to the earliest. The order of these two checks matters.
  EXPECT_TRUE(player.DiscountCashCouponId().IsEmpty());
  EXPECT_EQ(player.DiscountCashCouponId(), TestId("early"));
}

TEST_F(Inventories, AnExpiredPieceIsToldOnceEvenAfterARestart) {
  const Def<TankDecalData> star = Get<TankDecalData>("Star");
  // Text that cannot be parsed stands in the settings before the record is created, and must not
  // stop it from working.
  Service<Settings>().SetString("ExpiredInventoryKey_", "[7, {");
  User::ExpiredInventory expired;
  expired.AddEquippedItem(TestId("a"), star);
  expired.AddEquippedItem(TestId("b"), star);
  // The repeated id adds nothing, so a and b make one entry with an amount of 2.
  expired.AddEquippedItem(TestId("b"), star);
  const auto told = expired.GetEquippedItemExpired();
  ASSERT_EQ(told.size(), 1);
  EXPECT_EQ(told[0].Amount, 2);

  // A second object learns through the settings that b was told already, even though it was told
  // as an equipped piece and is now added as an inventory one.
  User::ExpiredInventory restarted;
  restarted.AddInventoryItem(TestId("b"), star);
  EXPECT_FALSE(restarted.HasInventoryExpired());
}

}  // namespace
