#include "social/clans/clan_help_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(ClanHelpManager);

void ClanHelpManager::ProcessPush(const Json& push) { Pending("the clan's help"); }

bool ClanHelpManager::HasNewRequests() const {
  Pending("the clan's help");
  return {};
}

bool ClanHelpManager::IsFeatureEnabled() const {
  Pending("the clan's help");
  return false;
}

std::optional<ClanHelpManager::Progress> ClanHelpManager::GetPlayerHelpByChest(
    const HeldChest& chest) const {
  Pending("the clan's help");
  return {};
}

std::optional<ClanHelpManager::Progress> ClanHelpManager::GetPlayerHelpByItemId(
    UniqueId itemId) const {
  Pending("the clan's help");
  return {};
}

void ClanHelpManager::ShowHelpPerks() { Pending("the clan's help"); }

void ClanHelpManager::RequestHelp(UniqueId itemId, std::string_view itemType) {
  Pending("the clan's help");
}
