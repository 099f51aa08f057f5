/*
 * Takes events from callers to the loggers that listen. Initialization, explicit or on first need,
 * creates the enabled loggers, watches for pauses and reports a changed build. An event then
 * passes the one-time check, gains the common parameters, has the private id hidden in its name
 * and values, and goes to the loggers in the order they were added. One of them, also kept as
 * native, answers the questions about the installation and its sessions; without it they get
 * default values.
 */
#include "core/analytics/module.h"

#include <unicode/locid.h>

#include <algorithm>
#include <typeindex>

#include "core/analytics/analytics_data.h"
#include "core/analytics/marks.h"
#include "core/analytics/monitor.h"
#include "core/analytics/player.h"
#include "core/analytics/services/loggers.h"
#include "core/device/app_date_time.h"
#include "core/device/build_info.h"
#include "core/device/region.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

using namespace ZRV::Modules::AnalyticsModule;
using Analytics::InstallFacts;

namespace ZRV::Modules::Analytics {
namespace {

constexpr std::string_view kLastSessionTime = "analytics-lastsessiontime";
constexpr std::string_view kInstallVersion = "AnalyticsInstallVersion";

struct Module {
  std::vector<std::unique_ptr<IAnalyticsLogger>> loggers;
  // Points to an object that loggers owns; null until such a logger is added.
  TankzrvAnalyticsLogger* native = nullptr;
  std::string playerIdInHeader;
  bool initialized = false;
};

// Initializes on first need, so events may be logged before anyone calls Initialize.
Module& Running() {
  Module& module = Service<Module>();
  if (!module.initialized) Initialize();
  return module;
}

InstallFacts Install() { return Running().native ? Running().native->Install() : InstallFacts(); }

void CreateLoggers() {
  for (const auto& [name, enable] : AnalyticsData::Data().AvailableAnalyticsLoggers) {
    if (!enable) continue;
    // A name without a logger is reported, and the remaining loggers are still created.
    if (auto logger = MakeLogger(name)) {
      AddLogger(std::move(logger));
    } else {
      Log::Error("CreateLoggers exception: there is no logger {}", name);
      LogMonitorEvent("faildToInstantiate", {{"logger", name}});
    }
  }
  if (!Running().native) {
    Log::Error(
        "Analytics: Tankzrv could not be instantiated. This may cause a series of problems. Please "
        "enable tankzrv in AnalyticsData");
  }
}

void ReportNewBuild() {
  Settings& settings = Service<Settings>();
  const std::string before = settings.GetString(kInstallVersion),
                    build = Core::BuildInfo::BuildNumber();
  // Before the first save the stored version is empty, so the event goes out then too.
  if (before == build) return;
  LogEvent("AppUpdate", {{"OldVersion", before}});
  settings.SetString(kInstallVersion, build);
  settings.Save();
}

void OnPause(bool paused) {
  // The time is set on pausing alone, but the settings are saved on resuming as well.
  if (paused) SetLastSession(AppDateTime::UtcNow());
  Service<Settings>().Save();
}

void UpdatePlayerId(const std::string& playerId) {
  // An empty id does not clear the header: the last known one stays.
  if (playerId.empty() || playerId == Running().playerIdInHeader) return;
  Running().playerIdInHeader = playerId;
  SetHeaderModifier("ZRVPlayerId", playerId);
}

// For example, "de" gives "German".
std::string EnglishNameOf(const std::string& language) {
  icu::UnicodeString name;
  std::string text;
  return icu::Locale(language.c_str())
      .getDisplayLanguage(icu::Locale::getEnglish(), name)
      .toUTF8String(text);
}

bool IsDue(std::string_view eventId, bool oneTime) {
  // The order matters: a repeatable event must not touch the marks, and asking about a one-time
  // event already sets its mark.
  return !oneTime || ::Analytics::Once(fmt::format("once_{}", eventId));
}

void Send(std::string_view eventId, Params& parameters, bool timed) {
  const std::string playerId = ::Analytics::PublicIdText();
  UpdatePlayerId(playerId);
  parameters.Add({
      {"PlayerId", playerId},
      {"AppVersion", Core::BuildInfo::AppVersion()},
      {"Platform", Service<Device>().platform},
      {"SystemLanguage", EnglishNameOf(Service<Device>().language)},
      {"Locale", Region::Id()},
  });
  // Runs after the common parameters are added, so that they are covered as well.
  parameters.HidePrivateId();
  // Some events are named after an error's text.
  const std::string name = ::Analytics::WithoutPrivateId(eventId);
  for (const auto& logger : Running().loggers) {
    if (logger->Listens()) logger->LogEvent(name, parameters, timed);
  }
}

}  // namespace

void Initialize() {
  Module& module = Service<Module>();
  // The flag is set before the loggers are created, because AddLogger calls Running, which would
  // otherwise call Initialize again without end.
  if (std::exchange(module.initialized, true))
    return Log::Debug("Analytics lib is already initialized");
  CreateLoggers();
  World::Current().PauseChanged.Bind(OnPause);
  // Comes after CreateLoggers, so that the loggers can receive AppUpdate.
  ReportNewBuild();
}

bool Initialized() { return Service<Module>().initialized; }

void AddLogger(std::unique_ptr<IAnalyticsLogger> logger) {
  Module& module = Running();
  const auto classOf = [](const IAnalyticsLogger& of) { return std::type_index(typeid(of)); };
  // Keeps one logger of each class: a second one is destroyed instead of added.
  if (std::ranges::any_of(module.loggers,
                          [&](const auto& other) { return classOf(*other) == classOf(*logger); }))
    return;
  // The plain pointer stays valid, as the move below passes on ownership and leaves the object in
  // place.
  if (auto* native = dynamic_cast<TankzrvAnalyticsLogger*>(logger.get())) {
    module.native = native;
    native->Initialize();
  }
  module.loggers.push_back(std::move(logger));
}

// When the event is due, the caller's parameters are filled in even if nothing listens, and they
// keep the additions.
void LogEvent(std::string_view eventId, Params& parameters, bool oneTime) {
  if (IsDue(eventId, oneTime)) Send(eventId, parameters, oneTime);
}

// A temporary is not read afterwards, so without listeners the work of filling it is skipped.
void LogEvent(std::string_view eventId, Params&& parameters, bool oneTime) {
  if (IsDue(eventId, oneTime) && HasListeners()) Send(eventId, parameters, oneTime);
}

bool HasListeners() { return std::ranges::any_of(Running().loggers, &IAnalyticsLogger::Listens); }

void LogMonitorEvent(std::string_view eventId, Params parameters) {
  Monitor("Analytics").LogEvent(eventId, std::move(parameters));
}

void SetHeaderModifier(std::string_view key, const Json& value) {
  if (auto* native = Running().native)
    native->SetHeaderModifier(key, ::Analytics::WithoutPrivateId(::Analytics::TextOf(value)));
}

std::string AdId() { return Running().native ? Running().native->AdId() : ""; }
std::string ActivationDate() { return Install().activationDate; }
std::string FirstInstallId() { return Install().firstInstallId; }
std::string FirstInstallAppVersion() { return Install().firstAppVersion; }
bool IsFirstSession() { return SessionCount() == 1; }
// Nothing outlasts the stored settings, so a second installation looks like a first.
bool IsReinstall() { return false; }
int SessionCount() { return Install().sessionCount; }

// A missing or unreadable time counts as now, so the time since the last session comes out near
// zero.
DateTime LastSession() {
  return DateTime::Parse(Service<Settings>().GetString(kLastSessionTime))
      .value_or(AppDateTime::UtcNow());
}

// Does not save by itself; OnPause does that right after.
void SetLastSession(DateTime utc) {
  Service<Settings>().SetString(kLastSessionTime, utc.ToString());
}

}  // namespace ZRV::Modules::Analytics
