#include "commerce/store/powerup_shop_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(PowerupShopManager);

void PowerupShopManager::Init() { Pending("the power-up shop"); }
