#pragma once

#include "core/analytics/params.h"
#include "core/analytics/services/frame_queue.h"
#include "core/app/singleton.h"

namespace ZRV::Modules::AppsFlyerModule {

// Starts the attribution service, and holds events back until it runs.
class AppsFlyer final : public AutoCreateManager<AppsFlyer> {
 public:
  static constexpr std::string_view kInstanceName = "AppsFlyer";

  AppsFlyer();

  static bool Inited() { return IsValid(); }
  static bool ReadyToUse() { return IsValid() && Instance()->_ready; }

  static std::string GetPackageName();

  void Init();
  std::string GetAppflyerId();
  // Only the first call of a run counts.
  void TrackAppLaunch(std::string_view publicId);
  void LogEvent(std::string_view eventId, ::Analytics::Params texts);
  // The price is in dollars.
  void LogPurchase(std::string_view sku, std::string_view price);
  void CacheTask(std::function<void()> task) { _tasks.Add(std::move(task)); }

 private:
  void OnStart() override { Init(); }

  ::Analytics::FrameQueue _tasks;
  bool _ready = false, _trackedAppLaunch = false;
};

}  // namespace ZRV::Modules::AppsFlyerModule
