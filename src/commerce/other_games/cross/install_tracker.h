#pragma once

#include <string>

#include "commerce/other_games/cross/campaign.h"

namespace ZRV::Modules {

// Tells the promoted game's service of an impression or a click. Nobody waits for the answer.
namespace HttpInstallTracker {
// `baseUrl` with the campaign, the device's region and its advertising id; empty without a web
// address.
std::string BuildUrl(const std::string& baseUrl, const CrossAdvertisementConfig& config);
void SendImpressionEvent(const CrossAdvertisementConfig& config);
void SendClickEvent(const CrossAdvertisementConfig& config);
}  // namespace HttpInstallTracker

}  // namespace ZRV::Modules
