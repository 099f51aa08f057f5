// The events and check-ins as the server last told them. A record is null while there is none, and
// each setter raises its event.
#pragma once

#include <memory>

#include "core/fwd.h"
#include "engine/world/event.h"
#include "metagame/records/fwd.h"

namespace App {

const std::shared_ptr<HandlerResponses::NoviceRewardContent>& NoviceRewardContent();
void SetNoviceRewardContent(std::shared_ptr<HandlerResponses::NoviceRewardContent> content);
Event<>& NoviceRewardContentUpdated();

const std::shared_ptr<HandlerResponses::Metagame::EventContent>& EventContent();
void SetEventContent(std::shared_ptr<HandlerResponses::Metagame::EventContent> content);
Event<>& EventContentUpdated();
// The first event that counts wins and kills.
HandlerResponses::Metagame::EventData* KillTaskData();

const std::shared_ptr<HandlerResponses::Metagame::CheckInResult>& CheckInResult();
void SetCheckInResult(std::shared_ptr<HandlerResponses::Metagame::CheckInResult> result);
Event<>& CheckInResultUpdated();
// Despite its name, this is about `CheckInResult`: true if there is one and it is switched off.
bool DailyCheckInDisable();

// Null also for one that is switched off.
std::shared_ptr<HandlerResponses::Metagame::DailyCheckInResult> DailyCheckInResult();
void SetDailyCheckInResult(std::shared_ptr<HandlerResponses::Metagame::DailyCheckInResult> result);
Event<>& DailyLoginChanged();

}  // namespace App
