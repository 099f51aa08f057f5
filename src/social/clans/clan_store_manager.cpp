#include "social/clans/clan_store_manager.h"

#include "engine/base/pending.h"

void ClanStoreManager::GetClanStoreAllConfig() { Pending("the clan's store"); }
void ClanStoreManager::RefreshPackBoxs() { Pending("the clan's store"); }
void ClanStoreManager::InitClanCardAttribute() { Pending("the clan's store"); }
