/*
 * Registers the plain medal and the championship medal as definitions.
 */
#include "data/progress/medal_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(MedalData);
REGISTER_DEFINITION(ChampionshipMedalData);
