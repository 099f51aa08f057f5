/*
 * Builds one ammo card for a shell that the test profile has not unlocked and checks it with a
 * count, with none and locked, taking a picture of each.
 */
#include "garage/ammo/ammo_card_item.h"

#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "profile/local_profile.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"

namespace {

using AmmoCardTest = GarageTest;

TEST_F(AmmoCardTest, ShowsItsShellsAndItsLock) {
  Def<AmmoData> ammo;
  for (const Def<AmmoData>& each : Catalogue::Current().ammo) {
    // Keeps the last locked shell; if the profile has them all, the assertion below ends the test.
    if (!Profile().AmmoUnlocked(each)) ammo = each;
  }
  ASSERT_TRUE(ammo);
  // Set here so that the tag check below does not depend on the catalogue's own rarity.
  ammo->SetRarity("Vip");
  ui::Driver ui(world);
  auto& card = ui.Build<AmmoCardItem>();
  card.SetUp(ammo, 25);
  EXPECT_EQ(ui.TextOf(card, "_amount"), "x25");
  EXPECT_TRUE(ui.Visible(card, "_vipTag"));
  ui.Picture("ammo_card");

  card.SetUp(ammo, 0);
  ui.Picture("ammo_card_empty");
  card.SetupLocked(ammo);
  EXPECT_TRUE(ui.Visible(card, "_lockedPanel"));
  ui.Picture("ammo_card_locked");
}

}  // namespace
