/*
 * Adds decal records to the inventory, one of them twice and one of an unknown kind, and checks
 * which items are held afterwards and how long they last.
 */
#include "app/requests/records/gear_additions.h"

#include "data/customs/tank_customs_data.h"
#include "support/profile/profile_test.h"

namespace {

using GearAdditionsTest = ProfileTest;

TEST_F(GearAdditionsTest, EachPieceIsAddedOnceAndThePlaceholderGoes) {
  const Def<TankDecalData> decal = catalogue.tankDecals[0];
  inventory.Add(decal->CreateItem());
  const TimeSpan hour = TimeSpan::FromHours(1), day = TimeSpan::FromHours(24);
  const HandlerResponses::UserDecal first{{TestId("first"), Now() + day, Now() + hour, Now()},
                                          IdOf(decal)};
  const HandlerResponses::UserDecal second{{TestId("second"), Now() + day, std::nullopt, Now()},
                                           IdOf(decal)};
  for (const auto& piece : {first, second, first}) AddDecalToInventory(piece);
  AddDecalToInventory({{TestId("third")}, TestId("unknown")});

  const auto held = inventory.Items<TankDecalItem>();
  ASSERT_EQ(held.size(), 2u);
  EXPECT_EQ(held[0]->Id(), first.id);
  // `first` ends after a day by its first date and after an hour by its second, and the second
  // sets the duration. `second` has none there, so its day counts.
  EXPECT_EQ(held[0]->Duration(), hour);
  EXPECT_EQ(held[1]->Duration(), day);
  EXPECT_EQ(held[1]->ExpireTime(), second.expiresAt);
  EXPECT_NE(held[1]->Definition().Asset(), decal.Asset());
}

}  // namespace
