/*
 * Registers the battle pack class, makes items that refer back to their definition, and sets the
 * bounds of its content.
 */
#include "data/chests/battle_pack_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(BattlePackData);

std::shared_ptr<BattlePackItem> BattlePackData::CreateItem() {
  return std::make_shared<BattlePackItem>(this);
}

void BattlePackData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.AtLeast("_points", Points(), 1);
  // A cost of 0 passes, whereas 0 points do not.
  check.AtLeast("_cost", Cost(), 0);
}

std::string BattlePackItem::ToString() const {
  return fmt::format("BattlePack (Level {}) [{}]", Level(), TypeName<BattlePackItem>());
}
