/*
 * Hands keys, user ids and breadcrumbs to the crash service through two queues that share one
 * enabled flag. The service reports the result of its start in a callback, which either sets the
 * flag or closes both queues. Links are listened for only after a successful start.
 */
#include "core/analytics/crash_report.h"

#include "core/analytics/services/services.h"

using Analytics::CrashService;
using Analytics::WithoutPrivateId;

namespace {

// Both queues use this for their faults, so the private id is removed before a fault's text is
// sent.
void Report(const Fault& fault) {
  Service<CrashService>().ReportError(WithoutPrivateId(fault.ToString()));
}

CrashlyticsInit* InstanceIfHeard() {
  // Listening is tested first, so the manager is not asked for when the work would go unheard.
  return Service<CrashService>().Listens() ? CrashlyticsInit::Instance() : nullptr;
}

}  // namespace

void CrashlyticsWrapper::SetKeyValue(std::string_view key, std::string_view value) {
  // The private id is removed at the call, not when the task runs, so the queue holds only the
  // filtered value. The key is copied because its view may not last until then.
  CrashlyticsInit::CacheTask([key = std::string(key), value = WithoutPrivateId(value)] {
    Service<CrashService>().SetKey(key, value);
  });
}

void CrashlyticsWrapper::SetIdentifier(std::string_view publicId) {
  CrashlyticsInit::CacheTask(
      [id = WithoutPrivateId(publicId)] { Service<CrashService>().SetUser(id); });
}

CrashlyticsInit::CrashlyticsInit()
    : _tasks(*this, FirebaseEnabled, Report), _breadcrumbs(*this, FirebaseEnabled, Report) {}

void CrashlyticsInit::CacheTask(std::function<void()> task) {
  if (CrashlyticsInit* self = InstanceIfHeard()) self->_tasks.Add(std::move(task));
}

void CrashlyticsInit::CacheBreadcrumb(std::string line) {
  CrashlyticsInit* self = InstanceIfHeard();
  if (self)
    self->_breadcrumbs.Add([line = std::move(line)] { Service<CrashService>().Breadcrumb(line); });
}

void CrashlyticsInit::OnStart() {
  // The reference is tested in the callback because the manager may be gone when the service
  // answers.
  Service<CrashService>().Start([self = Ref(this)](const Expected<>& result) {
    if (self) self->OnServiceStarted(result);
  });
}

void CrashlyticsInit::OnServiceStarted(const Expected<>& result) {
  if (!result) {
    Log::Error("Could not resolve all Firebase dependencies: {}", result.error());
    _tasks.Close();
    _breadcrumbs.Close();
    return;
  }
  // This opens both queues, since their condition reads the flag.
  _enabled = true;
  Log::Debug("<color=#00ff00>========= init firebase dynamicLink ======</color>");
  Service<CrashService>().OnLink([self = Ref(this)](std::string_view link) {
    if (self) self->OnLink(link);
  });
}

void CrashlyticsInit::OnLink(std::string_view link) {
  Log::Debug("Received dynamic link {}", link);
  _deepLink = link;
}
