#pragma once

#include <array>
#include <map>

#include "app/managers.h"
#include "commerce/ads/module/ad_shelf.h"
#include "commerce/ads/module/ads_analytics.h"
#include "commerce/ads/module/ads_config.h"
#include "commerce/ads/module/banner_controller.h"
#include "commerce/ads/networks/video_ads_helper.h"

namespace ZRV::Modules {

// The one entry to advertising. The game asks for an ad at a named place; this module keeps one of
// each type ready, shows it through the first network that has one, and tells the end. Each show
// ends exactly once. The game's rewarded videos go through `AdsManager`.
class Ads final : public Component {
 public:
  // True when the ad ran to its end: a reward for a video, the closing of an interstitial.
  using Completed = std::function<void(bool)>;
  using ConfigDelegate = std::function<AdsConfig()>;
  using FirstSessionDelegate = std::function<bool()>;

  // Replaces the remote configuration and analytics as the sources of settings. An empty function
  // restores them.
  void Initialize(ConfigDelegate config, FirstSessionDelegate firstSession = {});
  // The current configuration.
  static AdsConfig Config();

  void SetConsent(bool consented);
  // Sorts the networks as the configuration lists them, and begins to load ads.
  void InitializeProviders();
  // Returns whether a network was asked to show its ad. `completed` is called in any case.
  bool Show(AdType type, const std::string& location, Completed completed);
  // Notes that an ad could have been shown.
  void LogAdOpportunityEvent(AdType type, const std::string& location);
  void LoadBanner(const std::string& location, int width, int height);
  void StopLoadingBanner() { _banners.StopLoadingBanners(); }
  void CacheAd(AdType type);
  void SetAutoCache(bool enable);
  void SetActiveOneTimeAd(bool enable) { _oneTimeEnable = enable; }
  // Shows the one-time ad for another game, unless the device has already shown it for this
  // campaign. Returns whether it was shown.
  bool ShowOneTimeAd();

  bool DisplayingAd() const { return _displayingAd; }
  // Whether the last video that was asked for has come on the screen.
  bool VideoHasOpened() const { return _videoHasOpened; }
  // Whether any network could ever show a video here.
  bool HasVideoProviders() const;
  std::vector<Ref<IProvider>> RegisteredProviders() const;
  VideoAdsHelper& Fallback() { return _fallback; }

  // Called by the networks. If two have the same id, the first one is used.
  void RegisterProvider(std::shared_ptr<IProvider> provider);
  // Handled in the next frame, so that a provider may call this while it is being asked for an ad.
  static void Report(AdEvent event, const AttributedProvider& ad, std::string location = {});

  // These are called by the shelves and the banners.
  void InitializeProvider(const AttributedProvider& ad);
  void NoteCacheRequest(const AttributedProvider& ad);
  void NoteShow(const AttributedProvider& ad, const std::string& location, Completed completed);
  // How long the ad has been on the screen, in milliseconds.
  int64_t GetViewStartElapsedTime(const AttributedProvider& ad);
  bool FirstSession() const;
  int ShownInSession(AdType type) const { return _shownInSession[static_cast<size_t>(type)]; }
  RealTime LastInterstitialShowTime() const { return _lastInterstitialShowTime; }

 private:
  // The state of a placement.
  struct Ongoing {
    std::optional<RealTime> cacheRequest, viewRequest, viewStart;
    Completed completed;
  };

  void OnCreated() override;
  void OnStart() override;
  void OnPause(bool paused) override;

  AdShelf& ShelfOf(AdType type) { return _shelves[static_cast<size_t>(type)]; }
  std::vector<AttributedProvider> SetupAttributedProviders(const std::vector<Json>& networks,
                                                           AdType type) const;
  void SetupProvidersConfigs();
  bool TryToShow(AdType type, const std::string& location, const Completed& completed);
  Completed EndOfShow(AdType type, Completed completed);
  void ShowFallback(Completed completed);
  void Handle(AdEvent event, const AttributedProvider& ad, const std::string& location);
  void EndShow(const AttributedProvider& ad, bool success);
  static int64_t Take(std::optional<RealTime>& since);

  ConfigDelegate _config;
  FirstSessionDelegate _firstSession;
  std::vector<std::shared_ptr<IProvider>> _registeredProviders;
  std::map<std::string, Ongoing> _ongoing;
  // In the order of `AdType`.
  std::array<AdShelf, 4> _shelves{
      AdShelf(*this, AdType::Interstitial), AdShelf(*this, AdType::Video),
      AdShelf(*this, AdType::InterstitialCrosspromo), AdShelf(*this, AdType::VideoCrosspromo)};
  BannerController _banners{*this};
  VideoAdsHelper _fallback;

  bool _displayingAd = false, _videoHasOpened = false;
  bool _autoCacheEnabled = true, _oneTimeEnable = true;
  // How many interstitials and videos have been shown since the last pause.
  std::array<int, 2> _shownInSession{};
  RealTime _lastInterstitialShowTime;
};

}  // namespace ZRV::Modules
