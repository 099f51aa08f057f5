#include "garage/commanders/commander_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/pending.h"
#include "events/pve/commander_replica_manager.h"

LIVES_WITH_APPLICATION(CommanderManager);
REFRESH_AFTER_SYNC(Commanders, App::RefreshCommanderMetadata);

void CommanderManager::RefreshMetadata() { Pending("the commanders"); }
void CommanderManager::RefreshTankCommanderData() { Pending("the commanders"); }

void App::RefreshCommanderMetadata() {
  CommanderManager().RefreshMetadata();
  CommanderManager().RefreshTankCommanderData();
  CommanderReplicaManager().RefreshMetadata();
}

bool CommanderManager::IsAvailable() {
  Pending("the commanders");
  return {};
}

void CommanderManager::ShowCommanderList() { Pending("the commanders"); }

void CommanderManager::ShowGetMedalsPopup() { Pending("the commanders"); }

bool CommanderManager::HasNotificition() const {
  Pending("the commanders");
  return {};
}
