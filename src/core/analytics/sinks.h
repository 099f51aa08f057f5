// The ways by which an event leaves. Features don't call these: they call the event's own operation
// in events/. A set that the caller keeps gains the keys that the sink adds.
#pragma once

#include "core/analytics/params.h"

namespace Analytics {

enum class UserWrite;

// A module event with the player's public id and VIP state, unless the set has a "PlayerId".
void LogEvent(Text eventId, Params& parameters, bool oneTime = false);
void LogEvent(Text eventId, Params&& parameters = {}, bool oneTime = false);
// A module event that is recorded once for each installation.
void LogEventCurrency(Text eventId, Params pairs = {});

// A service event with the common profile properties, unless the set has a "PlayerId".
void ThinkingLogEvent(Text eventId, Params& parameters);
void ThinkingLogEvent(Text eventId, Params&& parameters = {});
// A service event with nothing added.
void Track(Text eventId, Params parameters = {}, bool firstOnly = false);
bool EventServiceListens();
void WriteUser(UserWrite write, Params properties);

// An attribution event.
void SendMilestone(Text name, Params parameters = {});
// An attribution event and a module event, `once` for each account. Tells whether they were
// recorded.
bool KochavaAndLogEvent(Text info, bool once);

// A step of one of the three tutorial funnels: a module event, and for the first and 72 a service
// event.
void LogEventNewTutorial(Text eventId, Params parameters = {}, bool oneTime = true);
void LogEventNewTutorial_34(Text eventId, Params parameters = {}, bool oneTime = true);
void LogEventNewTutorial_72(Text eventId, Params parameters = {}, bool oneTime = true);

// The whole hours by which the device is ahead of UTC.
int GetTimeZone();
std::string CountryCode();
void DebugEventParams(Text eventName, const Params& parameters);

}  // namespace Analytics
