#include "events/pve/commander_replica_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(CommanderReplicaManager);

void CommanderReplicaManager::RefreshMetadata() { Pending("the commanders' campaigns"); }

bool CommanderReplicaManager::StartNewCommanderBattle(AlerState place) const {
  Pending("the commanders' campaigns");
  return {};
}

void CommanderReplicaManager::ReadNewTip(AlerState place) { Pending("the commanders' campaigns"); }
