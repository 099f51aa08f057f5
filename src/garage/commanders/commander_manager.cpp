#include "garage/commanders/commander_manager.h"

#include "engine/base/pending.h"

void CommanderManager::RefreshMetadata() { Pending("the commanders"); }
void CommanderManager::RefreshTankCommanderData() { Pending("the commanders"); }
