/*
 * Ties the clan's store to the application's lifetime and has the clan's data refreshed after each
 * sync. The refresh goes through `App::RefreshClanData`, which calls the missions manager first
 * and the store second. The store's getters here return null or an empty list, so callers must
 * handle both.
 */
#include "social/clans/clan_store_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/pending.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/clans/clan_store.h"

LIVES_WITH_APPLICATION(ClanStoreManager);
REFRESH_AFTER_SYNC(Clan, App::RefreshClanData);

void ClanStoreManager::GetClanStoreAllConfig() { Pending("the clan's store"); }
void ClanStoreManager::RefreshPackBoxs() { Pending("the clan's store"); }
void ClanStoreManager::ClaimPackBox(const HandlerResponses::Clans::ClanPackBox& box) {
  Pending("the clan's store");
}
void ClanStoreManager::InitClanCardAttribute() { Pending("the clan's store"); }

const std::vector<HandlerResponses::Clans::ClanUserCard>& ClanStoreManager::ClanUserCards() const {
  Pending("the clan's store");
  // The function returns a reference, so the empty list has to be static. A local one would be
  // gone before the caller could read it.
  static const std::vector<HandlerResponses::Clans::ClanUserCard> kNone;
  return kNone;
}

const HandlerResponses::Clans::ClanStore* ClanStoreManager::ClanStore() const {
  Pending("the clan's store");
  return nullptr;
}

std::shared_ptr<SocialCardItem> ClanStoreManager::EquipClanCardFlag(int slot) const {
  Pending("the clan's store");
  return nullptr;
}

std::shared_ptr<SocialCardItem> ClanStoreManager::EquipClanCardDecorate(int slot) const {
  Pending("the clan's store");
  return nullptr;
}

std::vector<std::shared_ptr<SocialCardItem>> ClanStoreManager::GetCurrentEquipClanCards(
    int slot) const {
  Pending("the clan's store");
  return {};
}

void ClanStoreManager::ApplyClanCard(const std::shared_ptr<SocialCardItem>& card, int slot) {
  Pending("the clan's store");
}

// Registered above with `REFRESH_AFTER_SYNC`, so whatever is added here runs with every such
// refresh.
void App::RefreshClanData() {
  MissionsManager().GetClanMissionIndex();
  ClanStoreManager().GetClanStoreAllConfig();
}

void ClanStoreManager::BuyUserItem(const Def<SocialLimitItemData>& item, int units) {
  Pending("the clan's store");
}

void App::ClearClanStoreProcessingItems() { Pending("the clan's store"); }
