#pragma once

#include "metagame/records/game_data/document.h"

struct Catalogue;

namespace LocalServer {

// Makes the game data that describes these definitions. This is the reverse of the client's
// injection.
HandlerResponses::Metagame::Document GameDataOf(const Catalogue& catalogue);

// What the server publishes in the hour of `now`: that, and what the `OnGameData` hooks add to it,
// such as dates, seasons and offers. The reference is good until another hour is asked for.
const HandlerResponses::Metagame::Document& GameDataAt(DateTime now);

}  // namespace LocalServer
