/*
 * Connects two windows to the war list, one for a given clan and one that falls back to the
 * player's own.
 */
#include "social/clans/war/history/legion_window.h"

#include "app/session.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/war/history/clan_war_list.h"

REGISTER_COMPONENT(LegionWindow);
REGISTER_COMPONENT(ClanWarHistoryWindow);

void LegionWindow::Init(UniqueId clanId) { _wars->Load(clanId); }

void ClanWarHistoryWindow::SetupClanId(UniqueId clanId) {
  _clanId = clanId;
  // While hidden, only the id is kept; OnEnabled loads it later.
  if (ActiveInHierarchy()) _wars->Load(clanId);
}

void ClanWarHistoryWindow::OnEnabled() {
  _wars->Load(_clanId.IsEmpty() ? App::UserProfile().ClanId() : _clanId);
}
