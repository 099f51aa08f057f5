/*
 * Checks how DescribeCustom sums up a custom for one slot while PutOn, MoveTo and TakeOff change
 * who wears it. The fixture first strips the slots 0 to 2, so a test starts with nothing worn in
 * these four kinds. Customs come either from New, which leaves the inventory alone, or from Own,
 * which adds the piece to it. InWords turns a standing into one string, so a single comparison
 * also catches a flag that should not be set.
 */
#include "garage/customs/custom_standing.h"

#include "app/menu_flags.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "garage/action_panel/offer_choice.h"
#include "garage/customs/wearing.h"
#include "profile/inventory/inventory.h"
#include "support/game/game_test.h"

namespace {

// The veteran with tanks in the slots 0 and 1, and none in slot 2.
struct CustomStandingTest : VeteranTest {
  CustomStandingTest() {
    // Emptied before the loop, which still visits slot 2: TakeOff is then handed the null that
    // WornCustom gives for a slot without a tank.
    Profile().EquippedTanks().at(2) = nullptr;
    for (const CustomsKind kind :
         {CustomsKind::Parrern, CustomsKind::Decals, CustomsKind::Drones, CustomsKind::Trail}) {
      for (int slot = 0; slot < 3; ++slot) TakeOff(WornCustom(kind, slot), slot);
    }
  }

  // A new item of the definition.
  static CustomPtr New(CustomsKind kind, std::string_view name) {
    const Catalogue& all = Catalogue::Current();
    switch (kind) {
      case CustomsKind::Parrern:
        return all.Find<TankPatternData>(name)->CreateItem();
      case CustomsKind::Decals:
        return all.Find<TankDecalData>(name)->CreateItem();
      case CustomsKind::Drones:
        return all.Find<DronePowerUpData>(name)->CreateItem();
      // Trails are the default case, so a kind that is not named above would be searched among the
      // trails too.
      default:
        return all.Find<TankTrailData>(name)->CreateItem();
    }
  }
  // The same as a piece that the player owns.
  CustomPtr Own(CustomsKind kind, std::string_view name, int tier = 0) {
    // The cast gives null for an item that is not a TimedGearItem, and the next line would then
    // fail. A new kind must derive from it to be used here.
    const auto piece = std::dynamic_pointer_cast<TimedGearItem>(New(kind, name));
    // With the default tier of 0 a piece is expected to fit tanks of different tiers; the test
    // about tiers passes a real one.
    piece->SetRequiredTier(tier);
    Profile().Inventory().Add(piece, true);
    piece->SetId(UniqueId::Generate());
    return piece;
  }

  // The words come in the fixed order below, and the expected strings depend on it. A standing
  // with owned, elsewhere and wrongTier set gives "owned, elsewhere, wrong tier", and one with
  // nothing set gives an empty string.
  static std::string InWords(const CustomStanding& standing) {
    std::string words = standing.owned ? "owned" : "";
    const auto add = [&](bool holds, std::string_view word) {
      // The comma depends on what has been written so far, so a custom that is not owned gives
      // "for sale" without a comma in front.
      if (holds) words += (words.empty() ? "" : ", ") + std::string(word);
    };
    add(standing.here, "here");
    add(standing.elsewhere, "elsewhere");
    add(standing.isIdle, "idle");
    add(standing.wrongTier, "wrong tier");
    add(standing.IsLocked(), "locked");
    add(standing.vipFree, "for VIPs");
    add(standing.source != ActityCustomsType::Null, "event");
    add(standing.price.has_value(), "for sale");
    return words;
  }
};

TEST_F(CustomStandingTest, EachKindIsHereElsewhereOrNowhere) {
  struct Row {
    CustomsKind kind;
    const char* name;
  };
  // The four kinds run through the same steps, and each ends with its piece taken off again. The
  // trace names the row that failed.
  for (const auto& [kind, name] :
       {Row{CustomsKind::Parrern, "Tiger"}, Row{CustomsKind::Decals, "Anchor"},
        Row{CustomsKind::Drones, "Nightjar"}, Row{CustomsKind::Trail, "Embers"}}) {
    SCOPED_TRACE(name);
    EXPECT_EQ(InWords(DescribeCustom(New(kind, name), 0)), "for sale");
    const CustomPtr piece = Own(kind, name);
    EXPECT_EQ(InWords(DescribeCustom(piece, 0)), "owned, idle");
    PutOn(piece, 1);
    EXPECT_EQ(Profile().EquippedTankIndex(), 1) << "The tank that is dressed is the one in use";
    EXPECT_EQ(InWords(DescribeCustom(piece, 1)), "owned, here");
    EXPECT_EQ(InWords(DescribeCustom(piece, 0)), "owned, elsewhere");
    EXPECT_EQ(InWords(DescribeCustom(piece, 2)), "owned, elsewhere") << "In a slot without a tank";
    // One piece dresses one tank: the move to slot 0 must also clear slot 1, which the checks
    // below look at from both sides.
    MoveTo(piece, 0);
    EXPECT_EQ(InWords(DescribeCustom(piece, 0)), "owned, here");
    EXPECT_EQ(InWords(DescribeCustom(piece, 1)), "owned, elsewhere");
    EXPECT_EQ(WornCustom(kind, 1), nullptr);
    PutOn(piece, 2);
    EXPECT_EQ(WornCustom(kind, 2), nullptr) << "Nothing is put on an empty slot";
    // The piece is still on slot 0, since the refused PutOn on slot 2 must not have taken it off
    // there. Only then does taking it off lead to idle.
    TakeOff(piece, 0);
    EXPECT_EQ(InWords(DescribeCustom(piece, 0)), "owned, idle");
  }
}

TEST_F(CustomStandingTest, APieceForAnotherTierStaysOnItsTank) {
  const auto& troop = Profile().EquippedTanks();
  // With equal tiers the piece would fit both tanks, and the refusals below would prove nothing.
  ASSERT_NE(troop[0]->Tier(), troop[1]->Tier());
  const CustomPtr piece = Own(CustomsKind::Parrern, "Tiger", troop[0]->Tier());
  PutOn(piece, 0);
  EXPECT_EQ(InWords(DescribeCustom(piece, 1)), "owned, elsewhere, wrong tier");
  // Both ways to slot 1 are tried, the move and the plain putting on. Each must refuse before it
  // takes the piece off slot 0, or the tank would end up bare.
  MoveTo(piece, 1);
  PutOn(piece, 1);
  EXPECT_EQ(WornCustom(CustomsKind::Parrern, 0), piece);
  EXPECT_EQ(WornCustom(CustomsKind::Parrern, 1), nullptr);
}

// Prizes and packs may come before their rank. Only patterns and decals can be worn at once.
TEST_F(CustomStandingTest, AnOwnedDroneOrTrailWaitsForItsRank) {
  struct Row {
    CustomsKind kind;
    BuyRegionVeding vending;
    const char* name;
    // True for the kinds that stay locked although the player owns the piece.
    bool waits = false;
  };
  for (const auto& [kind, vending, name, waits] :
       {Row{CustomsKind::Parrern, BuyRegionVeding::Pattern, "Tiger"},
        Row{CustomsKind::Decals, BuyRegionVeding::Decal, "Crown"},
        Row{CustomsKind::Drones, BuyRegionVeding::Drone, "Gadfly", true},
        Row{CustomsKind::Trail, BuyRegionVeding::Trail, "Embers", true}}) {
    SCOPED_TRACE(name);
    const CustomPtr offered = New(kind, name);
    // Sets the rank on the data behind the item. Own makes another item of the same name below,
    // and that one is expected to be locked as well, so both must share this data.
    dynamic_cast<TimedGearItem&>(*offered).Data()->SetUnlockedRank(Profile().NextRank());
    EXPECT_EQ(InWords(DescribeCustom(offered, 0)), "locked");
    const CustomPtr piece = Own(kind, name);
    EXPECT_EQ(InWords(DescribeCustom(piece, 0)), waits ? "owned, locked" : "owned, idle");
    // The action panel decides by its own facts, so its answer is compared with the standing:
    // locked there means Locked here, and idle means Equip.
    EXPECT_EQ(ChooseOffer(FactsOf(std::dynamic_pointer_cast<IBuyable>(piece), nullptr, vending)),
              waits ? BuyRegionStates::Locked : BuyRegionStates::Equip);
  }
}

TEST_F(CustomStandingTest, WhatIsNotSoldTellsWhereItComesFrom) {
  const CustomPtr gilded = New(CustomsKind::Parrern, "Gilded");
  // Both lists are emptied first, so that no event can be named as the source. Neither owned nor
  // sold, the pattern then has nothing to tell.
  App::ActivityPatternsList().clear();
  App::ActityCustomsSaveDate().clear();
  EXPECT_EQ(InWords(DescribeCustom(gilded, 0)), "");
  App::ActivityPatternsList() = {gilded->UniqueId()};
  App::ActityCustomsSaveDate() = {{ActityCustomsType::Gashapon, {gilded->UniqueId()}}};
  EXPECT_EQ(InWords(DescribeCustom(gilded, 0)), "event");
  // This item was just made and not added to the inventory, yet it counts as owned, because the
  // drone is free for VIPs.
  EXPECT_EQ(InWords(DescribeCustom(New(CustomsKind::Drones, "Halcyon"), 0)), "owned, for VIPs");
}

}  // namespace
