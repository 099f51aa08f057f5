/*
 * Registers the definition that lists a group's packs in order.
 */
#include "data/packs/offer_group_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(OfferGroupData);
