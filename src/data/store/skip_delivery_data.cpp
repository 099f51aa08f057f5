/*
 * Only registers the definition; its data and accessors are in the class.
 */
#include "data/store/skip_delivery_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(SkipDeliveryData);
