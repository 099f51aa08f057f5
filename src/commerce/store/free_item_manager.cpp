#include "commerce/store/free_item_manager.h"

#include "engine/base/pending.h"

void FreeItemManager::Refresh() { Pending("the store"); }
