#include "commerce/offers/war_aid_manager.h"

#include "engine/base/pending.h"

void WarAidManager::Refresh(bool getInfo) { Pending("the war aid"); }
