#pragma once

#include "metagame/records/game_data/document.h"

struct Catalogue;

namespace LocalServer {

// The game data that says what these definitions say now: the way back from the client's injection.
// It leaves out what no definition holds: the seasons of the battle pass and the activity's offers.
HandlerResponses::Metagame::Document GameDataOf(const Catalogue& catalogue);

}  // namespace LocalServer
