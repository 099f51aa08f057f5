/*
 * Checks that a level has a title and sensible numbers.
 */
#include "data/progress/player_level_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(PlayerLevelData);

void PlayerLevelData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.AtLeast("_level", Level(), 1);
  // Zero is allowed, so that a level can hold before the first battle.
  check.AtLeast("_battlesNeeded", BattlesNeeded(), 0);
}
