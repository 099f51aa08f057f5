/*
 * Builds the analytics events of the ads and holds the texts that stand for an event, a provider
 * or a type of ad. The tables are read by enum value or searched by provider id, and the codes
 * found there join the caller's own parameters in one event. A cross-promotion type has the same
 * code as its plain type, so in these tables only the log prefix tells the two apart.
 */
#include "commerce/ads/module/ads_analytics.h"

#include "commerce/ads/module/ads_logger.h"
#include "core/analytics/module.h"
#include "core/device/region.h"
#include "engine/base/strings.h"

namespace ZRV::Modules {
namespace {

// Stands in the order of `AdEvent`, whose value is the index: `Timeout` is 3 and gives "timeout".
// A new event needs its code at the same place.
constexpr std::string_view kEventCodes[] = {"cache-request", "cache-success",    "cache-fail",
                                            "timeout",       "view-opportunity", "view-request",
                                            "view-error",    "view-start",       "view-click",
                                            "view-close",    "view-reward",      "view-no-reward"};

constexpr std::pair<std::string_view, std::string_view> kProviderCodes[] = {
    {"inmobi", "im"},     {"admob", "am"},    {"chartboost", "cb"},
    {"facebook", "fb"},   {"videoads", "un"}, {"mopub", "mp"},
    {"ironsource", "ss"}, {"applovin", "al"}, {"adcolony", "ac"}};

struct TypeTexts {
  std::string_view code, prefix;
};
// In the order of `AdType`.
constexpr TypeTexts kTypes[] = {{"interstitial", "[InterstitialController] "},
                                {"rewardedVideo", "[VideoController] "},
                                {"interstitial", "[InterstitialCrosspromoController] "},
                                {"rewardedVideo", "[VideoCrosspromoController] "},
                                {"banner", "[BannerController] "}};

// The index is not checked, so each `AdType` needs its row in the table.
const TypeTexts& TextsOf(AdType type) { return kTypes[static_cast<size_t>(type)]; }

}  // namespace

std::string_view AdsLogger::PrefixOf(AdType type) { return TextsOf(type).prefix; }

std::string_view AdsAnalytics::EventCode(AdEvent event) {
  const auto index = static_cast<size_t>(event);
  return index < std::size(kEventCodes) ? kEventCodes[index] : "u";
}

std::string AdsAnalytics::ProviderCode(std::string providerId) {
  // The table is in lower case, so "AdMob" is found as "admob" and gives "am". An unlisted id also
  // comes back in lower case.
  providerId = ToLower(providerId);
  const auto known = std::ranges::find(kProviderCodes, providerId,
                                       &std::pair<std::string_view, std::string_view>::first);
  return known == std::end(kProviderCodes) ? providerId : std::string(known->second);
}

void AdsAnalytics::LogEvent(AdEvent event, AdType type, const AttributedProvider* ad,
                            std::string_view location, std::string_view trackingId,
                            ::Analytics::Params own) {
  if (ad) {
    own.Set("provider", ProviderCode(ad->Id()));
    own.Set("provider_placement", ad->placement);
  }
  // An empty text is left out of the event instead of being sent.
  if (!location.empty()) own.Set("in_game_location", location);
  if (!trackingId.empty()) own.Set("trackingId", trackingId);
  own.Set("type", TextsOf(type).code);
  own.Set("country", Region::Id());
  Analytics::LogEvent(fmt::format("ads:{}", EventCode(event)), std::move(own));
}

}  // namespace ZRV::Modules
