// When the next day of the seven-day check-in begins.
#pragma once

#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

// The next midnight in the time zone that the server has recorded for the player.
DateTime NextCheckInDay(const HandlerResponses::Metagame::CheckInResult& result);
