// Each logger takes the module's events to one place, in the form that is wanted there.
#pragma once

#include <memory>

#include "core/analytics/params.h"
#include "core/analytics/services/install_facts.h"

namespace ZRV::Modules::AnalyticsModule {

using ::Analytics::Params;

class IAnalyticsLogger {
 public:
  virtual ~IAnalyticsLogger() = default;
  // False while there is nobody behind it.
  virtual bool Listens() const { return true; }
  virtual void LogEvent(std::string_view eventId, const Params& parameters, bool timed) = 0;
};

// Leaves breadcrumbs: lines that a crash report shows in the order in which they were left.
class CrashlyticsAnalyticsLogger final : public IAnalyticsLogger {
 public:
  bool Listens() const override;
  bool IsSmart() const { return false; }

  void LogEvent(std::string_view eventId, const Params& parameters, bool timed) override;
  void LogEvent(std::string_view eventId, bool timed);
  void EndTimedEvent(std::string_view eventId);
  void SetUserAttributes(const Params& attributes);

  void StartSession(bool isFirstSession);
  void PauseSession() { Leave("Session Paused"); }
  void ResumeSession() { Leave("Session Resumed"); }
  void EndSession() { Leave("EndSession"); }

 private:
  static void Leave(std::string_view breadcrumb);
};

// The logger of the native library.
class TankzrvAnalyticsLogger final : public IAnalyticsLogger {
 public:
  // Starts the library, and begins a session.
  void Initialize();

  bool Listens() const override;
  void LogEvent(std::string_view eventId, const Params& parameters, bool timed) override;
  void SetHeaderModifier(std::string_view key, std::string value);

  std::string AdId() const;
  const ::Analytics::InstallFacts& Install() const { return _install; }

 private:
  ::Analytics::InstallFacts _install;
  Params _header;
};

// By the name that the settings use; null for an unknown one.
std::unique_ptr<IAnalyticsLogger> MakeLogger(std::string_view className);

}  // namespace ZRV::Modules::AnalyticsModule
