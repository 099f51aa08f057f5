// The steps of a kill task, which counts the player's wins or kills since its start.
#pragma once

#include "metagame/records/events/timed_events.h"

namespace KillTask {

using Event = HandlerResponses::Metagame::EventData;
using Rules = HandlerResponses::Metagame::OfferItem;
using Step = HandlerResponses::Metagame::NoviceActivityReward;

// Null for an event that the game data does not describe.
const Rules* RulesOf(UniqueId eventId);
bool IsReached(const Event& event, const Rules& rules, const Step& step);
bool IsCollected(const Event& event, const Step& step);
// The first step that has been reached and not collected, or null.
const Step* FirstReadyStep(const Event& event);

}  // namespace KillTask
