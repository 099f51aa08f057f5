#pragma once

#include <string>
#include <string_view>

#include "core/analytics/services/frame_queue.h"
#include "core/app/singleton.h"
#include "engine/base/expected.h"

// What a crash report tells beside the crash.
namespace CrashlyticsWrapper {
void SetKeyValue(std::string_view key, std::string_view value);
void SetIdentifier(std::string_view publicId);
}  // namespace CrashlyticsWrapper

// Starts the crash service. All work for that service waits here until it runs, and is dropped when
// it cannot.
class CrashlyticsInit final : public Framework::AutoCreateManager<CrashlyticsInit> {
 public:
  CrashlyticsInit();

  static bool FirebaseEnabled() { return IsValid() && Instance()->_enabled; }
  // The last link that the service has passed on.
  static std::string GetDeepLink() { return IsValid() ? Instance()->_deepLink : ""; }

  static void CacheTask(std::function<void()> task);
  static void CacheBreadcrumb(std::string line);

 private:
  void OnStart() override;
  void OnServiceStarted(const Expected<>& result);
  void OnLink(std::string_view link);

  Analytics::FrameQueue _tasks, _breadcrumbs;
  std::string _deepLink;
  bool _enabled = false;
};
