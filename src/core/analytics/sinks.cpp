/*
 * Routes events to the module's log, the event service or the milestone service, adding facts
 * about the current player on the way. Overloads that take a temporary skip this work when nobody
 * listens; those that take the caller's own set always do it, since the caller sees the added
 * keys. Sets for the two outside services pass through HidePrivateId just before they leave.
 * One-time tutorial steps and account events ask Once first, and send nothing if it refuses.
 */
#include "core/analytics/sinks.h"

#include "core/analytics/marks.h"
#include "core/analytics/module.h"
#include "core/analytics/player_facts.h"
#include "core/analytics/services/services.h"
#include "core/device/region.h"
#include "engine/base/strings.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {

namespace Module = ZRV::Modules::Analytics;

// A "PlayerId" that is already in the set wins, and holds the player's keys back. An empty public
// id counts as no player.
bool WantsPlayer(const Params& parameters, const std::optional<Player>& player) {
  return player && !player->publicId.IsEmpty() && !parameters.Contains("PlayerId");
}

void AddPlayerKeys(Params& parameters) {
  const std::optional<Player> player = CurrentPlayer();
  if (!WantsPlayer(parameters, player)) return;
  parameters.Add({{"PlayerId", player->publicId}, {"PlayerHasVIPToFirebase", player->hasVip}});
}

void AddPublicId(Params& parameters, Text key) {
  if (!Module::HasListeners()) return;
  const std::optional<Player> player = CurrentPlayer();
  if (WantsPlayer(parameters, player)) parameters.Set(key, player->publicId);
}

void AddCommonProperties(Params& parameters) {
  const std::optional<Player> player = CurrentPlayer();
  if (WantsPlayer(parameters, player)) parameters.Add(CommonProperties(*player));
  if (player) parameters.Set("is_debug", false);
}

struct Funnel {
  Text keyPrefix, logText, serviceEvent, stepKey;
};

// With oneTime the mark is keyPrefix plus step, such as "New_newTutorial_72_once_5" for step "5",
// so each funnel counts the same step separately.
void LogStep(const Funnel& funnel, Text step, Params parameters, bool oneTime) {
  if (oneTime && !Once(fmt::format("{}{}", funnel.keyPrefix, step))) return;
  AddPublicId(parameters, "PlayerId");
  Log::Debug("<color=#ff0000>{}{}</color>", funnel.logText, step);
  Module::LogEvent(step, std::move(parameters), oneTime);
  // Starts from a fresh set with the step alone; the step's other parameters go only to the module
  // event. A funnel without a serviceEvent, such as k34, skips this.
  if (!funnel.serviceEvent.empty())
    ThinkingLogEvent(funnel.serviceEvent, {{std::string(funnel.stepKey), step}});
}

}  // namespace

void LogEvent(Text eventId, Params& parameters, bool oneTime) {
  AddPlayerKeys(parameters);
  Module::LogEvent(eventId, parameters, oneTime);
}

void LogEvent(Text eventId, Params&& parameters, bool oneTime) {
  if (Module::HasListeners()) AddPlayerKeys(parameters);
  Module::LogEvent(eventId, std::move(parameters), oneTime);
}

void LogEventCurrency(Text eventId, Params pairs) {
  AddPublicId(pairs, "PlyaerId");
  Module::LogEvent(eventId, std::move(pairs), true);
}

void ThinkingLogEvent(Text eventId, Params& parameters) {
  AddCommonProperties(parameters);
  Track(eventId, parameters);
}

void ThinkingLogEvent(Text eventId, Params&& parameters) {
  if (!EventServiceListens()) return;
  AddCommonProperties(parameters);
  Track(eventId, std::move(parameters));
}

void Track(Text eventId, Params parameters, bool firstOnly) {
  // The set came by value, so hiding the id here leaves the caller's own set as it was.
  parameters.HidePrivateId();
  Service<EventService>().Track(eventId, parameters, firstOnly);
}

bool EventServiceListens() { return Service<EventService>().Listens(); }

void WriteUser(UserWrite write, Params properties) {
  properties.HidePrivateId();
  Service<EventService>().SetUser(write, properties);
}

void SendMilestone(Text name, Params parameters) {
  parameters.HidePrivateId();
  Service<Milestones>().Send(name, parameters);
}

bool KochavaAndLogEvent(Text info, bool once) {
  // The mark joins account and event, so each account has its own. False means that nothing was
  // sent; without once the answer is always true.
  if (once && !Once(fmt::format("{}_{}", AccountGuid(), info))) return false;
  SendMilestone(info);
  LogEvent(info);
  return true;
}

void LogEventNewTutorial(Text eventId, Params parameters, bool oneTime) {
  constexpr Funnel kOld{"Old_newTutorial_once_", "Old______send tuorial id ", "guide_complete",
                        "step_name"};
  LogStep(kOld, eventId, std::move(parameters), oneTime);
}

void LogEventNewTutorial_34(Text eventId, Params parameters, bool oneTime) {
  constexpr Funnel k34{"New_newTutorial_34_once_", "1.0.34_New______send tuorial id: "};
  LogStep(k34, eventId, std::move(parameters), oneTime);
}

void LogEventNewTutorial_72(Text eventId, Params parameters, bool oneTime) {
  constexpr Funnel k72{"New_newTutorial_72_once_",
                       "1.0.72_New______send tuorial id: ", "72new_guide_complete",
                       "72new_step_name"};
  LogStep(k72, eventId, std::move(parameters), oneTime);
}

int GetTimeZone() {
  const std::string zone = ZRV::Region::TimeZone();
  if (zone.size() < 3) return 0;
  // "+05:30" gives "+05", then "05", and so 5; "-03:30" keeps its sign and gives -3. Minutes are
  // dropped, and a text that is too short or no number gives 0.
  Text hours = Text(zone).substr(0, 3);
  if (hours.starts_with('+')) hours.remove_prefix(1);
  return ParseNumber<int>(hours).value_or(0);
}

std::string CountryCode() { return ZRV::Region::Id(); }

void DebugEventParams(Text eventName, const Params& parameters) {
  std::string lines;
  for (const auto& [key, value] : parameters) {
    lines += fmt::format("{}key: {} - {}", lines.empty() ? "" : "\n", key, TextOf(value));
  }
  Log::Debug("Event {} \n {}", eventName, lines);
}

}  // namespace Analytics
