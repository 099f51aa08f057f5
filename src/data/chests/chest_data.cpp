/*
 * Registers the chest definition, makes items from it and checks its content.
 */
#include "data/chests/chest_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(ChestData);

std::shared_ptr<ChestItem> ChestData::CreateItem() { return std::make_shared<ChestItem>(this); }

void ChestData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Record("_storeInfo", BaseStoreInfo());
  check.AtLeast("_nCards", NCards(), 0);
  // Each range must keep 0 <= Min <= Max: 0 to 0 and 5 to 5 pass, 10 to 5 is reported under its
  // field's name.
  for (const auto& [field, range] : {std::pair("_softReward", SoftReward()),
                                     {"_hardReward", HardReward()},
                                     {"_tankShred", TankShred()}}) {
    check.Expect(range.Min >= 0 && range.Min <= range.Max, field, "must rise from 0 or more");
  }
}
