// Every step of an ad's life is one analytics event, "ads:" and its code.
#pragma once

#include "commerce/ads/module/provider.h"
#include "core/analytics/params.h"

namespace ZRV::Modules {

enum class AdEvent {
  CacheRequest,
  CacheSuccess,
  CacheFail,
  Timeout,
  ViewOpportunity,
  ViewRequest,
  ViewError,
  ViewStart,
  ViewClick,
  ViewClose,
  ViewReward,
  ViewNoReward
};

namespace AdsAnalytics {

std::string_view EventCode(AdEvent event);
// The short code of a provider; an unknown one is told by its id.
std::string ProviderCode(std::string providerId);

// `own` are the event's own parameters. An opportunity has no provider yet.
void LogEvent(AdEvent event, AdType type, const AttributedProvider* ad, std::string_view location,
              std::string_view trackingId, ::Analytics::Params own = {});

}  // namespace AdsAnalytics
}  // namespace ZRV::Modules
