// Reads and writes the two large records, each with its own rule for values that cannot be read.
#pragma once

#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/base/expected.h"
#include "engine/json/json_view.h"
#include "metagame/records/fwd.h"

namespace HandlerResponses {

// Lays `json` over `user`. One odd value must not lock a player out, so it is skipped and logged;
// the answer lists those as "path: what was wrong". Fails only for something that is no object.
Expected<std::vector<std::string>> ReadUserProfile(UserProfile& user, const Json& json);
Json WriteUserProfile(const UserProfile& user);

// Fails at the first value that cannot be read, except that an event of an unknown type is logged
// and left out. Safe on any thread.
Expected<> ReadGameData(Metagame::Document& document, const Json& json);
Expected<> ReadGameData(Metagame::Document& document, const JsonView& json);
Json WriteGameData(const Metagame::Document& document);

}  // namespace HandlerResponses
