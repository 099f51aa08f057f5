#pragma once

#include <optional>

#include "local_server/economy/ledger.h"
#include "metagame/records/clans/clan_missions.h"

namespace LocalServer {

// The clan's mission of this week, as the player's client is told of it. None without a clan.
std::optional<HandlerResponses::ClanMissions> WeeklyClanMission(Ledger& ledger);

}  // namespace LocalServer
