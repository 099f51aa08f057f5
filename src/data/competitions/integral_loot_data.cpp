/*
 * Registers the loot definition and states its bounds: the dropped share may be 0 or 1, but a
 * diameter or interval of 0 is reported.
 */
#include "data/competitions/integral_loot_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(IntegralLootData);

void IntegralLootData::Check(ContentCheck& check) const {
  check.AtLeast("_singleNormalLootIntegral", _singleNormalLootIntegral, 1);
  check.Within("_killDropPercentage", _killDropPercentage, 0, 1);
  check.Above("_normalLootDiameter", _normalLootDiameter, 0);
  check.Above("_spawnNormalLootInterval", _spawnNormalLootInterval, 0);
}
