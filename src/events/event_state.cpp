/*
 * Holds the latest event and check-in records in one shared `EventRecords` and gives each its own
 * change event. A setter stores the record before it raises the event, so handlers that call the
 * getter already see the new one. Setting null clears a record and raises the event too.
 */
#include "events/event_state.h"

#include "app/per_world.h"
#include "metagame/records/events/check_in.h"
#include "metagame/records/events/timed_events.h"

namespace App {
namespace {

namespace Records = HandlerResponses::Metagame;

struct EventRecords {
  std::shared_ptr<HandlerResponses::NoviceRewardContent> noviceRewardContent;
  std::shared_ptr<Records::EventContent> eventContent;
  std::shared_ptr<Records::CheckInResult> checkInResult;
  std::shared_ptr<Records::DailyCheckInResult> dailyCheckInResult;
};

EventRecords& HeldEvents() { return Service<EventRecords>(); }

}  // namespace

const std::shared_ptr<HandlerResponses::NoviceRewardContent>& NoviceRewardContent() {
  return HeldEvents().noviceRewardContent;
}

void SetNoviceRewardContent(std::shared_ptr<HandlerResponses::NoviceRewardContent> content) {
  HeldEvents().noviceRewardContent = std::move(content);
  NoviceRewardContentUpdated().Raise();
}

const std::shared_ptr<Records::EventContent>& EventContent() { return HeldEvents().eventContent; }

void SetEventContent(std::shared_ptr<Records::EventContent> content) {
  HeldEvents().eventContent = std::move(content);
  EventContentUpdated().Raise();
}

// Points into the held `EventContent`, so the pointer must not be kept beyond the next
// `SetEventContent`. Null if there is no content or no event of that type.
Records::EventData* KillTaskData() {
  if (!EventContent()) return nullptr;
  auto& events = EventContent()->events;
  const auto found =
      std::ranges::find(events, Records::OfferEventType::winAndKill, &Records::EventData::type);
  return found == events.end() ? nullptr : &*found;
}

const std::shared_ptr<Records::CheckInResult>& CheckInResult() {
  return HeldEvents().checkInResult;
}

void SetCheckInResult(std::shared_ptr<Records::CheckInResult> result) {
  HeldEvents().checkInResult = std::move(result);
  CheckInResultUpdated().Raise();
}

// False while no result has come, so false does not prove that the check-in is available.
bool DailyCheckInDisable() { return CheckInResult() && !CheckInResult()->enabled; }

// Returns by value, unlike the other getters, because a disabled record has to be turned into
// null.
std::shared_ptr<Records::DailyCheckInResult> DailyCheckInResult() {
  const auto& result = HeldEvents().dailyCheckInResult;
  return result && result->enabled ? result : nullptr;
}

void SetDailyCheckInResult(std::shared_ptr<Records::DailyCheckInResult> result) {
  HeldEvents().dailyCheckInResult = std::move(result);
  DailyLoginChanged().Raise();
}

// Each function passes itself as the key to `PerWorld`, which keeps the four events apart.
Event<>& NoviceRewardContentUpdated() { return PerWorld<NoviceRewardContentUpdated>(); }
Event<>& EventContentUpdated() { return PerWorld<EventContentUpdated>(); }
Event<>& CheckInResultUpdated() { return PerWorld<CheckInResultUpdated>(); }
Event<>& DailyLoginChanged() { return PerWorld<DailyLoginChanged>(); }

}  // namespace App
