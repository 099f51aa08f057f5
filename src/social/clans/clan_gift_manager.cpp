#include "social/clans/clan_gift_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(ClanGiftManager);

void ClanGiftManager::ProcessChestPush(const Json& push) { Pending("the clan's gifts"); }
void ClanGiftManager::ProcessGiftPush(const Json& push) { Pending("the clan's gifts"); }
void ClanGiftManager::UpdateClanGiftsCache() { Pending("the clan's gifts"); }

bool ClanGiftManager::HasUnclaimedGiftOrChest() const {
  Pending("the clan's gifts");
  return {};
}
