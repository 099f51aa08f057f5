/*
 * Registers the shop's price table, whose methods are inline in the header.
 */
#include "data/gear/power_up_shop_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(PowerUpShopData);
