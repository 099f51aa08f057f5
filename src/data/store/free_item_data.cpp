/*
 * Registers FreeItemData, which refers to a RankData, as a definition type.
 */
#include "data/store/free_item_data.h"

#include "core/definitions/definition_class.h"
#include "data/progress/rank_data.h"

REGISTER_DEFINITION(FreeItemData);
