/*
 * Runs the banner waterfall as a routine that asks one provider after another and waits for each a
 * limited time. The answers come in separately through `Handle`, which settles the pending request
 * and decides whether the banner stays or is closed. Both sides share the table of pending
 * requests and the current banner: the routine sees an answer only by their change. Stopping or
 * replacing the waterfall marks pending requests instead of deleting them, so that a late banner
 * is recognized and closed.
 */
#include "commerce/ads/module/banner_controller.h"

#include "commerce/ads/module/ads.h"
#include "commerce/ads/module/ads_logger.h"
#include "commerce/billing/iap.h"

namespace ZRV::Modules {
namespace {

constexpr AdType kBanner = AdType::Banner;

}  // namespace

void BannerController::SetupBannersWaterfall(std::vector<AttributedProvider> waterfall,
                                             std::string trackingId) {
  // With an unchanged list the pending requests stay good, and their banners may still be shown.
  if (_waterfall != waterfall) InvalidateLoadingProviders();
  // A pass that is under way goes on from the head of the new list.
  _next = 0;
  _waterfall = std::move(waterfall);
  _trackingId = std::move(trackingId);
}

void BannerController::LoadBanner(std::string location, int width, int height) {
  // Must come before the new location is stored, because the close event of the old banner is
  // logged with `_location`. It also ends the previous routine, so only one runs.
  StopLoadingBanners();
  _location = std::move(location);
  _place = {BannerAdPosition::BottomCenter, width, height};
  _isAllowedLoadingBanner = true;
  _run = _ads.Start(Run());
}

void BannerController::StopLoadingBanners() {
  AdsLogger::Log(kBanner, "Closing currently opened banner");
  _isAllowedLoadingBanner = false;
  _run.Stop();
  // The flag above is set again by the next `LoadBanner`; the mark on each old request stays, so
  // its late answer is still refused.
  InvalidateLoadingProviders();
  CloseCurrentBanner();
}

Routine BannerController::Run() {
  while (CanLoadBanner()) {
    CloseCurrentBanner();
    for (_next = 0; !_current && _next < _waterfall.size();) {
      // A copy, since the waterfall may be replaced while the routine waits below.
      const AttributedProvider ad = _waterfall[_next++];
      const std::string provider = ad.Id();
      // An entry goes away only when an answer comes, so a provider that timed out is passed over
      // until then.
      if (_loads.contains(provider)) {
        AdsLogger::Log(kBanner, "Skipping for [{}]: provider has a pending request", ad.ToString());
        continue;
      }
      if (!ad.Valid() || !ad.provider->Supports(kBanner)) {
        AdsLogger::Log(kBanner, "Provider {} does not support banner ads", provider);
        continue;
      }
      Ask(ad);
      const int64_t timeout = Ads::Config().bannersCacheTimeout;
      const GameTime end = Time::Now() + static_cast<double>(timeout);
      while (!_current && _loads.contains(provider) && Time::Now() < end) co_await NextFrame{};
      // Either a banner is up, which ends the loop, or this provider has failed and the next one
      // follows. After a timeout the request stays pending, so a late banner can still be taken.
      if (_current || !_loads.contains(provider)) continue;
      AdsLogger::Log(kBanner, "Banner timeout for {}", ad.ToString());
      AdsAnalytics::LogEvent(AdEvent::Timeout, kBanner, &ad, {}, _trackingId,
                             {{"configuredTimeout", timeout}});
    }
    if (!_current) AdsLogger::Log(kBanner, "Failed to show banner: waterfall reached its end");
    // A provider may still answer late, so this waits for any banner.
    while (!_current || Time::Real() - _shownSince < Ads::Config().bannersReloadWait)
      co_await NextFrame{};
    AdsLogger::Log(kBanner, "Triggering reload");
  }
  // Reached when a gate has closed by the time of a reload; the banner of the last pass is still
  // up then.
  CloseCurrentBanner();
}

// Asked once before each pass, so a changed setting takes effect at the next reload. Only the
// first closed gate is logged.
bool BannerController::CanLoadBanner() const {
  const AdsConfig config = Ads::Config();
  const std::pair<bool, const char*> gates[] = {
      {!config.enable, "Cant load Banner: ads disable"},
      {!config.bannersEnable, "Cant load banner: banner disable"},
      {_ads.FirstSession() && !config.bannersAllowFirstSession,
       "Cant load banner in first session"},
      {Service<Iap>().IsPayingUser() && !config.bannersShowForPayingUser,
       "Cant load banner for paying user"}};
  for (const auto& [closed, why] : gates) {
    if (!closed) continue;
    AdsLogger::Log(kBanner, "{}", why);
    return false;
  }
  AdsLogger::Log(kBanner, "banners can be loaded");
  return true;
}

void BannerController::Ask(const AttributedProvider& ad) {
  _ads.InitializeProvider(ad);
  AdsLogger::Log(kBanner, "loading banner for {}", ad.ToString());
  AdsAnalytics::LogEvent(AdEvent::ViewRequest, kBanner, &ad, _location, _trackingId);
  // Marks the request as pending. An answer without this entry counts as unwanted, and its banner
  // is closed.
  _loads[ad.Id()] = {Time::Real()};
  ad.provider->ShowBanner(ad, _location, _place);
}

void BannerController::InvalidateLoadingProviders() {
  for (auto& [provider, load] : _loads) load.invalidated = true;
}

void BannerController::Handle(AdEvent event, const AttributedProvider& ad,
                              const std::string& location) {
  // A click answers no request. Further down it would find no pending entry and close the banner
  // that was clicked.
  if (event == AdEvent::ViewClick) return LogEvent(event, ad, location);
  const auto load = _loads.find(ad.Id());
  // In milliseconds, so 1.5 seconds give 1500; -1 means that no request was pending.
  const int64_t duration =
      load == _loads.end() ? -1 : static_cast<int64_t>((Time::Real() - load->second.since) * 1000);
  LogEvent(event, ad, location, {{"requestDuration", duration}});
  DidLoadFinish(ad, event == AdEvent::ViewStart);
}

void BannerController::DidLoadFinish(const AttributedProvider& ad, bool displayed) {
  const auto load = _loads.find(ad.Id());
  const bool wanted = load != _loads.end() && !load->second.invalidated && _isAllowedLoadingBanner;
  // Frees the provider for its next request, whether it succeeded or failed.
  if (load != _loads.end()) _loads.erase(load);
  if (!wanted) {
    AdsLogger::Log(kBanner, "Provider is invalidated: close banner");
    return CloseBanner(ad);
  }
  if (!displayed) return AdsLogger::Log(kBanner, "Banner failed displaying: go to next");

  const int order = GetWaterfallOrder(ad);
  const int shownOrder = _current ? GetWaterfallOrder(*_current) : -1;
  // With A, B, C in the waterfall and B shown (1), a late A (0) replaces it, while C (2) is
  // closed. A newcomer that is no longer listed (-1) is closed too, but a listed one replaces a
  // shown banner that has left the list.
  if (_current && (order < 0 || (shownOrder >= 0 && shownOrder < order))) {
    AdsLogger::Log(kBanner, "Already showing banner: closing new banner with less priority with {}",
                   ad.ToString());
    return CloseBanner(ad);
  }
  CloseCurrentBanner();
  AdsLogger::Log(kBanner, "Banner displayed with success: {}", ad.ToString());
  _current = ad;
  // The reload wait counts from here: with 30 seconds, a banner shown at 200 is renewed from 230
  // on.
  _shownSince = Time::Real();
}

void BannerController::CloseBanner(const AttributedProvider& ad) {
  if (!ad.provider || !ad.provider->Supports(kBanner)) return;
  AdsLogger::Log(kBanner, "Closing banner {}", ad.placement);
  ad.provider->CloseBanner(ad);
  LogEvent(AdEvent::ViewClose, ad, _location, {{"viewDuration", _ads.GetViewStartElapsedTime(ad)}});
}

void BannerController::CloseCurrentBanner() {
  // Emptied before the closing, so a second call does nothing.
  if (_current) CloseBanner(*std::exchange(_current, std::nullopt));
}

int BannerController::GetWaterfallOrder(const AttributedProvider& ad) const {
  const auto found = std::ranges::find(_waterfall, ad);
  return found == _waterfall.end() ? -1 : static_cast<int>(found - _waterfall.begin());
}

void BannerController::LogEvent(AdEvent event, const AttributedProvider& ad,
                                const std::string& location, ::Analytics::Params facts) const {
  // Counted from 0, or -1 for an ad that is not in the current waterfall.
  facts.Set("waterfallPosition", GetWaterfallOrder(ad));
  facts.Set("waterfallSize", static_cast<int>(_waterfall.size()));
  AdsAnalytics::LogEvent(event, kBanner, &ad, location, _trackingId, std::move(facts));
}

}  // namespace ZRV::Modules
