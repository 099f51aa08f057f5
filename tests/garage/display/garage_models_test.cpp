/*
 * Checks that the garage template of each tank in the catalogue, looked up by its GUID, loads as a
 * model.
 */
#include "data/catalogue.h"
#include "engine/storage/object_template.h"
#include "support/game/game_test.h"

namespace {

TEST_F(AppTest, EveryTankHasAModelForTheGarage) {
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    const auto model = Asset<ObjectTemplate>(*tank->GarageTemplate().Guid()).Get();
    EXPECT_TRUE(model) << tank->Name();
  }
}

}  // namespace
