#include "social/clans/clan_store_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/pending.h"
#include "events/missions/missions_manager.h"

LIVES_WITH_APPLICATION(ClanStoreManager);
REFRESH_AFTER_SYNC(Clan, App::RefreshClanData);

void ClanStoreManager::GetClanStoreAllConfig() { Pending("the clan's store"); }
void ClanStoreManager::RefreshPackBoxs() { Pending("the clan's store"); }
void ClanStoreManager::InitClanCardAttribute() { Pending("the clan's store"); }

void App::RefreshClanData() {
  MissionsManager().GetClanMissionIndex();
  ClanStoreManager().GetClanStoreAllConfig();
}
