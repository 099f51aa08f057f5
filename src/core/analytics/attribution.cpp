/*
 * Starts the attribution service and sends it events. Starting sets a ready flag, and the task
 * queue tests that flag, so events logged earlier wait. Purchases take the same queued path, while
 * the user id goes to the service directly.
 */
#include "core/analytics/attribution.h"

#include "core/analytics/analytics_data.h"
#include "core/analytics/services/services.h"
#include "core/device/build_info.h"

using Analytics::Attribution;
using Analytics::Params;

namespace ZRV::Modules::AppsFlyerModule {

AppsFlyer::AppsFlyer()
    : _tasks(
          *this, [this] { return _ready; },
          [](const Fault& fault) { engine::LogFault(fault, "An attribution task"); }) {}

std::string AppsFlyer::GetPackageName() {
  const Core::BuildInfoData* build = Core::BuildInfo::Data();
  return build ? build->iPhoneBundleIdentifier : "";
}

// The ready flag makes repeated calls harmless: both the manager's own start and a request for the
// device id come through here.
void AppsFlyer::Init() {
  if (_ready) return;
  Service<Attribution>().Start(AnalyticsData::Data().AttributionKey);
  _ready = true;
  Log::Debug("Appsflyer Analytics: ready to use");
}

std::string AppsFlyer::GetAppflyerId() {
  Init();
  return Service<Attribution>().DeviceId();
}

void AppsFlyer::TrackAppLaunch(std::string_view publicId) {
  // The exchange returns the old flag, so a later call is ignored even when it brings a different
  // id.
  if (!std::exchange(_trackedAppLaunch, true)) Service<Attribution>().SetUser(publicId);
}

void AppsFlyer::LogEvent(std::string_view eventId, Params texts) {
  // The name is copied because the task may run after the caller's text is gone.
  CacheTask([event = std::string(eventId), texts = std::move(texts)] {
    Service<Attribution>().Log(event, texts);
  });
}

void AppsFlyer::LogPurchase(std::string_view sku, std::string_view price) {
  LogEvent("af_purchase", {{"af_currency", "USD"},
                           {"af_quantity", "1"},
                           {"af_content_id", sku},
                           {"af_revenue", price}});
}

}  // namespace ZRV::Modules::AppsFlyerModule
