/*
 * Registers the map boost and checks that it lasts longer than zero.
 */
#include "data/gear/power_up_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(PowerUpData);

void PowerUpData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Above("_activeTime", _activeTime, 0);
}
