#include "events/pve/commander_replica_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(CommanderReplicaManager);

void CommanderReplicaManager::RefreshMetadata() { Pending("the commanders' campaigns"); }
