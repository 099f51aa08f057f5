#pragma once

#include "core/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

namespace HandlerResponses::Pve {

// The period of the replica's commander; unset while there is none.
DateTime startDate(const Replica& replica);
DateTime endDate(const Replica& replica);

}  // namespace HandlerResponses::Pve
