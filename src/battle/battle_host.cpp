#include "battle/battle_host.h"

#include "engine/world/world.h"
#include "metagame/records/clans/clan_store.h"

BattleHost& BattleHost::Current() { return Service<BattleHost>(); }

std::span<const HandlerResponses::Clans::ClanUserCard> BattleHost::ClanCards() const { return {}; }
