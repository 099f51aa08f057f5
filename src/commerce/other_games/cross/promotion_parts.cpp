/*
 * Supplies the promotion's services with their usual behaviour by passing each call on to the
 * remote configuration, the device or analytics. No state is kept here.
 */
#include "commerce/other_games/cross/promotion_parts.h"

#include "core/analytics/module.h"
#include "engine/device/device.h"
#include "platform/remote_config/remote_config.h"

namespace ZRV::Modules {

CrossAdvertisementConfig CrossAdvertisementRemoteConfig::Get() const {
  return RemoteConfig::Get<CrossAdvertisementConfig>("ZRVCrossAdvertisement");
}
// The event belongs to the whole remote configuration and not to this one key, so a handler may
// find the campaign unchanged.
Event<>& CrossAdvertisementRemoteConfig::Changed() { return RemoteConfig::Changed(); }

void NativeSupport::OpenApp(const CrossAdvertisementConfig& config) {
  Service<Device>().OpenUrl(config.GamePlayStoreUrl);
}

void AdvertisementAnalytics::LogAdvertisementShow(bool showPopupBefore) {
  Analytics::LogEvent("AdvertisementShow", {{"showPopupBefore", showPopupBefore}});
}
void AdvertisementAnalytics::LogAdvertisementClick(bool showPopupBefore) {
  Analytics::LogEvent("AdvertisementClick", {{"showPopupBefore", showPopupBefore}});
}
void AdvertisementAnalytics::LogAdvertisementClosed() { Analytics::LogEvent("AdvertisementClose"); }

}  // namespace ZRV::Modules
