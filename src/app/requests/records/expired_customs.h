#pragma once

#include "metagame/records/fwd.h"

namespace App {

// Each empties the slots of the record whose piece the player no longer owns, or whose piece has
// run out for him, and returns whether there was one. A profile that is built from the record
// checks its slots by itself, so a connect needs neither.
bool CheckExpirePatterns(HandlerResponses::UserProfile& record);
bool CheckExpireDecals(HandlerResponses::UserProfile& record);

}  // namespace App
