#include "commerce/store/powerup_shop_manager.h"

LIVES_WITH_APPLICATION(PowerupShopManager);
