/*
 * Registers the abstract ClaimableFactoryData as a definition type.
 */
#include "data/store/claimable_factory_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(ClaimableFactoryData);
