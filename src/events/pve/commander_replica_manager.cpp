#include "events/pve/commander_replica_manager.h"

#include "engine/base/pending.h"

void CommanderReplicaManager::RefreshMetadata() { Pending("the commanders' campaigns"); }
