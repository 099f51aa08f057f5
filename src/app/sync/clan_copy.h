// Converts the server's records of clans into those of the profile.
#pragma once

#include "data/clans/player_clan_data.h"
#include "metagame/records/clans/clan_lists.h"

namespace App {

// Replaces the lists that the server has sent. Answers with the player's own clan, or the empty id.
UniqueId CopyClanLists(const HandlerResponses::Clans::UserClan::Lists& lists,
                       PlayerClanData& dealings);
// Without the store, the cards and the contribution, which have requests of their own.
std::shared_ptr<PlayerClan> CopyClan(UniqueId id, const HandlerResponses::Clans::Clan& record);
// Takes those from an earlier copy of the same clan, for the time until they are answered.
void KeepExtras(PlayerClan& clan, const PlayerClan& earlier);
void DropOldNotices(PlayerClan& clan);

}  // namespace App
