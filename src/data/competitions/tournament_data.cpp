/*
 * Registers the tournament definition, whose methods are inline in the header.
 */
#include "data/competitions/tournament_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(TournamentData);
