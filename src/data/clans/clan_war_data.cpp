#include "data/clans/clan_war_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(ClanWarData);
