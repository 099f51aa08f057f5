#include "commerce/store/free_item_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(FreeItemManager);
REFRESH_AFTER_SYNC(FreeItem, App::RefreshFreeItem);

void FreeItemManager::Refresh() { Pending("the store"); }

void App::RefreshFreeItem() {
  Log::Info("Refreshing store free item metadata");
  FreeItemManager().Refresh();
}
