#include "social/clans/clan_help_manager.h"

#include "engine/base/pending.h"

void ClanHelpManager::ProcessPush(const Json& push) { Pending("the clan's help"); }
