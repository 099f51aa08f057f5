// The server owns the player's clan; the profile has a copy.
#pragma once

#include "metagame/records/fwd.h"

namespace App {

// Fetches the copy anew and ends with the profile's `ClanUpdated`. What cannot be fetched stays as
// it is; without the player's list of clans nothing is changed or raised.
void UpdatePlayerClan();
// For a clan that the player has just got into. Until it is loaded, his clan's page shows that.
void LoadNewClan(UniqueId clan);
// Takes a pushed notice into the copy, and raises `ClanNoticesUpdated`.
void UpdatePlayerClanNotice(const HandlerResponses::Clans::ClanLogNotice& notice);

}  // namespace App
