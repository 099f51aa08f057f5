/*
 * Searches two lists of providers for an ad to hold ready, and shows the first one available.
 * `CacheAd` starts the routine `Fill`, which requests an ad from one provider and waits until
 * `DidCache` brings the answer or the time runs out, then turns to the next. `Show` does not rely
 * on that search: it walks both lists from the start and asks each provider what it has now.
 * Neither finds anything before `Setup` has filled the lists.
 */
#include "commerce/ads/module/ad_shelf.h"

#include "commerce/ads/module/ads.h"
#include "commerce/ads/module/ads_logger.h"
#include "commerce/billing/iap.h"
#include "engine/base/enum_names.h"

namespace ZRV::Modules {
namespace {

// These networks load by themselves.
bool ProviderHasAutoCache(const AttributedProvider& ad) {
  return ad.Id() == "videoads" || ad.Id() == "adspot";
}

}  // namespace

AdShelf::AdShelf(Ads& ads, AdType type) : _ads(ads), _type(type) {}

bool AdShelf::IsVideo() const { return _type == AdType::Video || _type == AdType::VideoCrosspromo; }

bool AdShelf::UsesRegular() const { return _type == PlainType(); }

// This may come during a search. The positions in `_next` stay, and `GetNext` compares them with
// the new sizes, so a list that became shorter just counts as finished.
void AdShelf::Setup(Providers regular, Providers crosspromo, std::string trackingId) {
  if (UsesRegular()) _waterfall[0] = std::move(regular);
  _waterfall[1] = std::move(crosspromo);
  _trackingId = std::move(trackingId);
}

void AdShelf::CacheAd() {
  if (_pass.IsRunning()) return AdsLogger::Log("Cache already running for {}", EnumName(_type));
  AdsLogger::Log(">>> Cache running for {}", EnumName(_type));
  _next[0] = _next[1] = 0;
  _filled = _again = false;
  _pass = _ads.Start(Fill());
}

void AdShelf::CacheAdAgain() {
  // Set before the call. If a search is running, `CacheAd` returns early and the flag stays for
  // `Fill` to start over at the end; otherwise `CacheAd` clears it, as the new search is enough.
  _again = true;
  CacheAd();
}

Routine AdShelf::Fill() {
  for (;;) {
    // Every turn costs a frame, so a row of unusable providers is not worked through in one frame.
    co_await NextFrame{};
    const std::optional<AttributedProvider> ad = GetNext();
    if (!ad && !std::exchange(_again, false)) {
      AdsLogger::Log(_type, "Waterfall ended.");
      co_return;
    }
    if (!ad) {
      _next[0] = _next[1] = 0;
      continue;
    }

    // Providers are initialized only when their turn comes, so those behind a successful one may
    // stay untouched.
    _ads.InitializeProvider(*ad);
    const CacheState state = Cache(*ad);
    if (state == CacheState::AlreadyHasCache) co_return;
    if (state == CacheState::InvalidProvider) continue;

    const AdsConfig config = Ads::Config();
    const auto timeout = IsVideo() ? config.videosCacheTimeout : config.interstitialsCacheTimeout;
    const GameTime end = Time::Now() + static_cast<double>(timeout);
    while (!_filled && !_asked.empty() && Time::Now() < end) co_await NextFrame{};
    if (_filled) co_return;
    // An empty `_asked` without `_filled` means that the provider answered with a failure, so the
    // next one is asked without waiting for the timeout.
    if (_asked.empty()) continue;
    AdsLogger::Log(_type, "Ads: {} timeout for {}", EnumName(_type), ad->ToString());
    AdsAnalytics::LogEvent(AdEvent::Timeout, ad->type, &*ad, {}, _trackingId,
                           {{"configuredTimeout", timeout}});
  }
}

// Skips providers that have not answered an earlier request. If the end of a list is reached, the
// position does not advance past them, so that they are asked again.
std::optional<AttributedProvider> AdShelf::GetNext() {
  const double timeout = Ads::Config().providerBlacklistTimeout;
  // The regular list is looked at first on each call, even after promotions have begun. If A is
  // blacklisted and B is not, the call returns B and sets the position to 2, so this search is
  // past A. If A is the only one left, the position stays, and a later call can still return A.
  for (const int list : {0, 1}) {
    for (size_t i = _next[list]; i < _waterfall[list].size(); ++i) {
      const AttributedProvider& ad = _waterfall[list][i];
      if (_blacklist.IsBlacklisted(ad.Id(), timeout)) {
        AdsLogger::Log("Provider [{}] is blacklisted. {}", ad.Id(), ad.ToString());
        continue;
      }
      _next[list] = i + 1;
      return ad;
    }
  }
  return {};
}

AdShelf::CacheState AdShelf::Cache(const AttributedProvider& ad) {
  if (!ad.Valid()) return CacheState::InvalidProvider;
  if (!ad.provider->Supports(ad.type)) {
    AdsLogger::Log(ad.type, "This provider does not support {} ads",
                   IsVideo() ? "video" : "interstitial");
    return CacheState::InvalidProvider;
  }
  if (ad.provider->HasAvailable(ad)) {
    AdsLogger::Log("Provider already has cache. {}", ad.ToString());
    return CacheState::AlreadyHasCache;
  }
  // This comes after `HasAvailable`, so such a provider ends the search when it holds an ad, and
  // is merely passed over when it does not.
  if (ProviderHasAutoCache(ad)) {
    AdsLogger::Log("Provider {} has auto cache, skipping", ad.Id());
    return CacheState::InvalidProvider;
  }
  AdsLogger::Log(ad.type, "Caching {}", ad.ToString());
  AdsAnalytics::LogEvent(AdEvent::CacheRequest, ad.type, &ad, {}, _trackingId);
  // The entry is made with the request, not after a failure. Any answer lifts it in `DidCache`, so
  // what remains are providers that stay silent.
  _blacklist.Add(ad.Id(), Ads::Config().providerBlacklistTimeout);
  _asked = ad.Key();
  _ads.NoteCacheRequest(ad);
  ad.provider->Cache(ad);
  return CacheState::CacheInProgress;
}

void AdShelf::DidCache(const AttributedProvider& ad, bool succeeded) {
  // The settings may have dropped the ad since it was requested.
  const bool isListed = GetWaterfallOrder(ad) >= 0;
  if (!isListed && ad.type != _type) return;
  AdsLogger::Log("Remove provider {} from blacklist. {}", ad.Id(), ad.ToString());
  _blacklist.Remove(ad.Id());
  if (!isListed) return;
  // A late answer from a provider asked earlier has another key and does not stop the current
  // wait, unless it is a success: then `_filled` ends the search.
  if (_asked == ad.Key()) _asked.clear();
  _filled |= succeeded;
}

bool AdShelf::Show(const std::string& location, const std::function<void(bool)>& completed) {
  const char* kind = IsVideo() ? "video" : "interstitial";
  if (const std::string refusal = Refusal(); !refusal.empty()) {
    AdsLogger::Log(PlainType(), "{}", refusal);
    AdsLogger::Log(PlainType(), "Cannot show {}", kind);
    return false;
  }
  // The order of the lists decides, not the order in which the ads arrived, so a regular ad goes
  // before a promotion.
  for (const Providers& list : _waterfall) {
    for (const AttributedProvider& ad : list) {
      if (!ad.Valid() || !ad.provider->Supports(ad.type) || !ad.provider->Initialized() ||
          !ad.provider->HasAvailable(ad))
        continue;
      AdsLogger::Log(ad.type, "Ads: showing {} with provider {}", kind, ad.Id());
      AdsAnalytics::LogEvent(AdEvent::ViewRequest, ad.type, &ad, location, _trackingId);
      // The provider may answer at once, so the completion is stored first.
      _ads.NoteShow(ad, location, completed);
      ad.provider->Show(ad, location);
      return true;
    }
  }
  return false;
}

std::string AdShelf::Refusal() const {
  const AdsConfig config = Ads::Config();
  const bool firstSession = _ads.FirstSession(), paying = Service<Iap>().IsPayingUser();
  const int shown = _ads.ShownInSession(PlainType());
  // A limit of 0 or less means no limit. With a limit of 3, the fourth show is refused.
  const auto reached = [shown](int limit) { return limit > 0 && shown >= limit; };
  using Gate = std::pair<bool, std::string>;
  const Gate videoGates[] = {
      {!config.enable, "Ads: Cant show video: ads disable"},
      {!config.videosEnable, "Ads: Cant show video: videos disable"},
      {firstSession && !config.videosAllowFirstSession,
       "Ads: Cant show video: ads disable for the first session"},
      {reached(config.videosMaxImpressionsPerSession),
       fmt::format("Ads: Cant show video: maximum impressions per session limit reached: {}",
                   shown)},
      {paying && !config.videosShowForPayingUser, "Ads: Cant show video for paying user"}};
  const Gate interstitialGates[] = {
      {!config.enable, "Ads: Cannot show Interstitial: ads disabled"},
      {!config.intersitialsEnable, "Ads: Cannot show interstitial: interstitial ads disabled"},
      {firstSession && !config.intersitialsAllowFirstSession,
       "Ads: Cannot show interstitial in first session"},
      {reached(config.interstitialsMaxImpressionsPerSession),
       fmt::format(
           "Ads: Cannot show interstitial: maximum impressions per session limit reached: {}",
           shown)},
      {paying && !config.intersitialsShowForPayingUser,
       "Ads: Cant show interstitial for paying user"},
      {Time::Real() - _ads.LastInterstitialShowTime() < config.interstitialsMinIntervalSec,
       "Ads: Cant show interstitial: interstitialsMinIntervalSec not yet reached"}};
  const std::span<const Gate> gates =
      IsVideo() ? std::span<const Gate>(videoGates) : interstitialGates;
  // The first closed gate gives the reason, so the order of the table matters when several are
  // closed.
  const auto closed = std::ranges::find(gates, true, &Gate::first);
  return closed == gates.end() ? std::string() : closed->second;
}

int AdShelf::GetWaterfallOrder(const AttributedProvider& ad) const {
  for (const Providers& list : _waterfall) {
    const auto found = std::ranges::find(list, ad);
    if (found != list.end()) return static_cast<int>(found - list.begin());
  }
  return -1;
}

int AdShelf::WaterfallSize() const {
  return static_cast<int>(_waterfall[0].size() + _waterfall[1].size());
}

}  // namespace ZRV::Modules
