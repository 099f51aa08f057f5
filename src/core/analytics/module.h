// The analytics module: it completes an event with what every event carries and hands it to each
// logger that the settings enable. It also knows the facts of this installation.
#pragma once

#include <memory>
#include <string>

#include "core/analytics/params.h"
#include "engine/time/date_time.h"

namespace ZRV::Modules::AnalyticsModule {
class IAnalyticsLogger;
}

namespace ZRV::Modules::Analytics {

using ::Analytics::Params;

// Counts the session, makes the loggers and reports a new build. Every other operation implies it.
void Initialize();
bool Initialized();
// Ignores a second logger of a class.
void AddLogger(std::unique_ptr<AnalyticsModule::IAnalyticsLogger> logger);

// A `oneTime` event is recorded once for each installation. A set that the caller keeps gains the
// common keys.
void LogEvent(std::string_view eventId, Params& parameters, bool oneTime = false);
void LogEvent(std::string_view eventId, Params&& parameters = {}, bool oneTime = false);
// Whether any logger has somebody behind it.
bool HasListeners();
void LogMonitorEvent(std::string_view eventId, Params parameters);
// A field that the native library attaches to every event.
void SetHeaderModifier(std::string_view key, const Json& value);

// The native logger keeps these; without it they are empty.
std::string AdId();
std::string ActivationDate();
std::string FirstInstallId();
std::string FirstInstallAppVersion();
bool IsFirstSession();
bool IsReinstall();
int SessionCount();

// When the application was last paused; now, if never.
DateTime LastSession();
void SetLastSession(DateTime utc);

}  // namespace ZRV::Modules::Analytics
