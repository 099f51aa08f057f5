// Lays the server's game data over the definitions; docs/definitions.md tells the rules.
#pragma once

#include <functional>

#include "core/fwd.h"
#include "data/interfaces.h"
#include "metagame/game_data/metagame_file.h"

namespace App {

// Called for each definition, or record inside one, once all its values have been written.
using OverridesCallback = std::function<void(IOverridable&)>;

// Fails for a document that lacks a required member, and has then changed nothing. An entry that is
// unknown or unsound is skipped.
Expected<> InjectMetagame(const HandlerResponses::Metagame::Document& metagameJson,
                          const OverridesCallback& overriden = {});

// Brings the definitions to what a connect has fetched: injects a document unless it is the one
// that they hold, and takes all injections back when the server has the built-in game data again.
Expected<> AdoptGameData(const HandlerResponses::MetagameFile& fetched);

}  // namespace App
