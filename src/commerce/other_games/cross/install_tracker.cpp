/*
 * Turns a campaign into a tracking address and requests it, for an impression or for a click. The
 * two senders differ only in the base address they pass to `Send`, which keeps no hold on the
 * request, so a failure has no effect here.
 */
#include "commerce/other_games/cross/install_tracker.h"

#include "core/analytics/module.h"
#include "core/device/region.h"
#include "engine/base/strings.h"
#include "engine/net/web_request.h"

namespace ZRV::Modules {

namespace {

// Paths keep their slashes.
std::string Escaped(const std::string& value) { return Replace(EscapeUrl(value), "%2F", "/"); }

void Send(const std::string& baseUrl, const CrossAdvertisementConfig& config) {
  const std::string url = HttpInstallTracker::BuildUrl(baseUrl, config);
  if (!url.empty()) WebRequest::Fetch({.url = url});
}

}  // namespace

std::string HttpInstallTracker::BuildUrl(const std::string& baseUrl,
                                         const CrossAdvertisementConfig& config) {
  // A missing tracking address gives an empty result, which `Send` takes as nothing to request.
  if (!baseUrl.starts_with("http://") && !baseUrl.starts_with("https://")) return "";
  const std::string adId = Analytics::AdId();
  // The same advertising id goes out under both names, so the list does not depend on the
  // platform.
  const std::pair<const char*, std::string> parameters[] = {{"campaign", config.CampaignName},
                                                            {"adgroup", Region::Id()},
                                                            {"creative", config.PopupBaseImagePath},
                                                            {"gps_adid", adId},
                                                            {"idfa", adId}};
  std::string url = baseUrl;
  // Comparing pointers is enough to find the first key, because `key` is copied from this very
  // array.
  for (const auto& [key, value] : parameters)
    url += fmt::format("{}{}={}", key == parameters[0].first ? "?" : "&", key, Escaped(value));
  return url;
}

void HttpInstallTracker::SendImpressionEvent(const CrossAdvertisementConfig& config) {
  Send(config.ImpressionTrackUrl, config);
}
void HttpInstallTracker::SendClickEvent(const CrossAdvertisementConfig& config) {
  Send(config.ClickTrackUrl, config);
}

}  // namespace ZRV::Modules
