#include "events/integral_shop/integral_shop_manager.h"

#include "engine/base/pending.h"

void IntegralShopManager::RefreshMetadata() { Pending("the points store"); }
