// The clans that are there from the start. Their members are made-up players; the weakest of those
// belong to no clan, and join those of real players.
#pragma once

#include "local_server/features/clans/clans.h"

namespace LocalServer {

std::vector<UniqueId> MadeUpClanIds();
// A clan as it is before anything has changed. Empty for the id of any other clan.
Clan MadeUpClan(Transaction& transaction, UniqueId id);
// A made-up clan describes itself in any language; others read as their members wrote.
std::string DescriptionIn(std::string_view language, const Clan& clan);
// Enters his clan into a made-up player's record, by his place among them.
void EnterHomeClan(Json& record, int index);

}  // namespace LocalServer
