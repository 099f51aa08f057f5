#include "commerce/store/powerup_shop_manager.h"

#include "engine/base/pending.h"

void PowerupShopManager::Init() { Pending("the power-up shop"); }
