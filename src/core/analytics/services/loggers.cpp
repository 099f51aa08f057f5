/*
 * Turns one event into the form that each destination takes: texts for the services, readable
 * lines for breadcrumbs and the console. The Firebase and breadcrumb loggers hand their work to
 * CrashlyticsInit, while the others call their service or the log directly. MakeLogger chooses the
 * class by name; the native logger also needs its Initialize, which starts the library.
 */
#include "core/analytics/services/loggers.h"

#include "core/analytics/analytics_data.h"
#include "core/analytics/attribution.h"
#include "core/analytics/crash_report.h"
#include "core/analytics/services/services.h"
#include "core/device/build_info.h"

using namespace Analytics;

namespace ZRV::Modules::AnalyticsModule {
namespace {

std::string Heading(Text eventId, bool timed) {
  return fmt::format("Event: {} - Timed: {}", eventId, TextOf(timed));
}

std::string Lines(const Params& parameters) {
  std::string lines;
  for (const auto& [key, value] : parameters) lines += fmt::format("{}: {}\n", key, TextOf(value));
  return lines;
}

// Shares the listening check among loggers whose answer is simply that of one service.
template <class Outside>
class LoggerFor : public IAnalyticsLogger {
  bool Listens() const override { return Service<Outside>().Listens(); }
};

class FirebaseAnalyticsLogger final : public LoggerFor<CrashService> {
  void LogEvent(Text eventId, const Params& parameters, bool timed) override {
    Params texts;
    // Nothing is left out here: an empty key and a none value both become the word "null", while
    // an empty text stays empty. A second entry with an empty key replaces the first, since Set
    // keeps one value per key.
    for (const auto& [key, value] : parameters)
      texts.Set(key.empty() ? "null" : key, value.IsNull() ? "null" : TextOf(value));
    // The task owns copies of the name and the texts, because the caller's event may be gone by
    // the time it runs.
    CrashlyticsInit::CacheTask([event = std::string(eventId), texts = std::move(texts)] {
      Service<CrashService>().Log(event, texts);
    });
  }
};

class AppsFlyerAnalyticsLogger final : public LoggerFor<Attribution> {
  void LogEvent(Text eventId, const Params& parameters, bool timed) override {
    Params texts = parameters.FilledTexts();
    // The empty parameters are already missing from the texts; this pass only names them in the
    // log, and the event still goes out with the rest.
    for (const auto& [key, value] : parameters) {
      if (!texts.Contains(key))
        Log::Warning("Analytics: parameter {} has empty value in {}", key, eventId);
    }
    // Without an instance the event is dropped, not kept for later.
    if (auto* attribution = AppsFlyerModule::AppsFlyer::Instance())
      attribution->LogEvent(eventId, std::move(texts));
  }
};

// Keeps the default Listens, which is true, as it depends on no service.
class ConsoleAnalyticsLogger final : public IAnalyticsLogger {
  void LogEvent(Text eventId, const Params& parameters, bool timed) override {
    Log::Debug("{}\nParams: {}", Heading(eventId, timed), Lines(parameters));
  }
};

}  // namespace

bool CrashlyticsAnalyticsLogger::Listens() const { return Service<CrashService>().Listens(); }

void CrashlyticsAnalyticsLogger::LogEvent(Text eventId, const Params& parameters, bool timed) {
  Leave(Heading(eventId, timed) + "\nParams:\n" + Lines(parameters));
}

void CrashlyticsAnalyticsLogger::LogEvent(Text eventId, bool timed) {
  Leave(Heading(eventId, timed));
}

void CrashlyticsAnalyticsLogger::EndTimedEvent(Text eventId) {
  Leave(fmt::format("EndTimedEvent {}", eventId));
}

void CrashlyticsAnalyticsLogger::StartSession(bool isFirstSession) {
  Leave("StartSession. first session " + TextOf(isFirstSession));
}

void CrashlyticsAnalyticsLogger::SetUserAttributes(const Params& attributes) {
  Leave("Set user attributes: " + Lines(attributes));
}

// Every breadcrumb of this class passes through here, so the private id is blanked out in one
// place, after the whole line has been put together. A new method should leave its line this way
// too.
void CrashlyticsAnalyticsLogger::Leave(Text breadcrumb) {
  CrashlyticsInit::CacheBreadcrumb(WithoutPrivateId(breadcrumb));
}

void TankzrvAnalyticsLogger::Initialize() {
  // Counts a session at each call, so it must run once per start of the application.
  _install = InstallFacts::BeginSession();
  const std::string& key = AnalyticsData::Data().AndroidKey;
  if (key.empty()) Log::Error("Analytics: No flurry Key provided!");
  const Core::BuildInfoData* build = Core::BuildInfo::Data();
  // Without build data the flag is false. A missing key is logged above, but does not prevent the
  // start.
  Service<NativeAnalytics>().Start(key, build && build->IsEngineDevelopment);
}

bool TankzrvAnalyticsLogger::Listens() const { return Service<NativeAnalytics>().Listens(); }

void TankzrvAnalyticsLogger::LogEvent(Text eventId, const Params& parameters, bool timed) {
  const Params texts = parameters.FilledTexts();
  for (const auto& [key, value] : parameters) {
    if (!texts.Contains(key)) Log::Error("Analytics: ERROR: parameter {} has empty value", key);
  }
  Service<NativeAnalytics>().Log(eventId, texts, timed);
}

// The native library gets the whole header again after each change, not the single field. A field
// set to an empty text stays in _header but is left out of what is sent, which is how a field can
// be withdrawn. An empty key is ignored.
void TankzrvAnalyticsLogger::SetHeaderModifier(Text key, std::string value) {
  if (key.empty()) return;
  _header.Set(key, std::move(value));
  Service<NativeAnalytics>().SetHeader(_header.FilledTexts());
}

std::string TankzrvAnalyticsLogger::AdId() const {
  return Service<NativeAnalytics>().AdvertisingId();
}

// The first two classes go by their bare names, the other three only with the module prefix. So
// "ZRV.Modules.AnalyticsModule.ConsoleAnalyticsLogger" makes a logger, while
// "ConsoleAnalyticsLogger" alone gives null, and so does the Firebase name with the prefix.
std::unique_ptr<IAnalyticsLogger> MakeLogger(Text className) {
  if (className == "FirebaseAnalyticsLogger") return std::make_unique<FirebaseAnalyticsLogger>();
  if (className == "CrashlyticsAnalyticsLogger")
    return std::make_unique<CrashlyticsAnalyticsLogger>();
  constexpr Text kModule = "ZRV.Modules.AnalyticsModule.";
  if (!className.starts_with(kModule)) return nullptr;
  className.remove_prefix(kModule.size());
  if (className == "AppsFlyerAnalyticsLogger") return std::make_unique<AppsFlyerAnalyticsLogger>();
  if (className == "ConsoleAnalyticsLogger") return std::make_unique<ConsoleAnalyticsLogger>();
  if (className == "TankzrvAnalyticsLogger") return std::make_unique<TankzrvAnalyticsLogger>();
  return nullptr;
}

}  // namespace ZRV::Modules::AnalyticsModule
