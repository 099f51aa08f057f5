/*
 * Registers `CrateData` as a definition; its accessors are inline in the header.
 */
#include "data/chests/crate_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(CrateData);
