/*
 * Checks that an equipped pattern and decal show on the garage tank, and that they go when they
 * are taken off or expire, or when the tank shown is not owned. The fixture writes both pieces
 * into the player's record before SignIn, so the first profile already wears them. Shows then
 * reads the texture maps of the tank's body material.
 */
#include "app/services.h"
#include "battle/visual/tank_visual_customs.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/tanks/tank_item.h"
#include "garage/customs/customs_lists.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "profile/inventory/inventory.h"
#include "support/game/game_test.h"
#include "support/ui/inspection.h"

namespace {

// The player wears a pattern and a decal for an hour more.
struct GarageCustomsTest : AppTest {
  GarageCustomsTest() {
    EditPlayer([&](Json& player) {
      Wear(player, "patterns", "patternId", "equippedPatterns", IdOf(pattern));
      Wear(player, "decals", "decalId", "equippedDecals", IdOf(decal));
    });
    SignIn();
  }
  static void Wear(Json& player, const char* owned, const char* key, const char* worn,
                   UniqueId id) {
    // The owned piece and the worn list must carry this same id, while key holds the id of the
    // design in the catalogue.
    const UniqueId piece = UniqueId::Generate();
    const DateTime end = Time::Device().Utc().AddHours(1);
    player.Set(owned, Json::Array(1, Json::Object{{"id", piece}, {key, id}, {"expiresAt", end}}));
    player.Set(worn, Json::Array(1, Json(piece)));
  }
  bool Shows(const char* map) {
    const auto* customs = App::GarageControllers()
                              ->GarageTankSelectController()
                              ->TankInstance()
                              ->GetComponentInChildren<TankVisualCustoms>();
    return static_cast<bool>(customs->BaseBodyMaterial()->GetTexture(map));
  }

  // The store does not sell this one.
  const Def<TankPatternData> pattern = Catalogue::Current().Find<TankPatternData>("Gilded");
  const Def<TankDecalData> decal = Catalogue::Current().Find<TankDecalData>("Star");
};

TEST_F(GarageCustomsTest, TheTankWearsWhatIsEquipped) {
  RunFor(1);
  ui::Picture(world, "garage_customs");
  EXPECT_TRUE(Shows("_PatternMap"));
  EXPECT_TRUE(Shows("_DecalMap"));

  // The pattern leaves the material at once, with no frame run in between.
  Profile().SetEquippedPattern(nullptr);
  EXPECT_FALSE(Shows("_PatternMap"));
  EXPECT_TRUE(Shows("_DecalMap"));

  // This edits the player's record and not the profile, so Resync has to bring the change over.
  EditPlayer([](Json& player) { player.Set("equippedDecals", Json::Array{}); });
  Resync();
  EXPECT_FALSE(Shows("_DecalMap"));
}

TEST_F(GarageCustomsTest, EachOwnTankWearsWhatBelongsToTheSlotAndOthersAreBare) {
  const auto shown = Catalogue::Current().tanks[2]->CreateItem();
  // The same tank is selected twice, first while it is not owned, so that only ownership differs.
  for (const bool owned : {false, true}) {
    if (owned) Profile().Inventory().Add(shown, 1);
    App::GarageControllers()->GarageTankSelectController()->SelectTank(shown);
    RunFor(1);
    EXPECT_EQ(Shows("_PatternMap"), owned);
    EXPECT_EQ(Shows("_DecalMap"), owned);
  }
}

TEST_F(GarageCustomsTest, WhatExpiresLeavesTheTankAndTheLists) {
  const auto listed = [&] {
    return std::ranges::count(App::TankPatternsSlot(), IdOf(pattern), &TankPatternData::UniqueId);
  };
  EXPECT_EQ(listed(), 1);
  // The pieces were given one hour, so two hours ahead is past their end.
  world.clock.SetDevice(Time::Device().Utc().AddHours(2));
  RunFor(2);
  EXPECT_EQ(listed(), 0);
  EXPECT_FALSE(Shows("_PatternMap"));
}

}  // namespace
