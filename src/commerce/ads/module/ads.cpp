/*
 * Runs the ads of the application: it registers networks as providers, turns the settings into the
 * lists of the shelves and banners, and starts the shows. A show goes through `Show` to the shelf,
 * which calls back `NoteShow` to store the completion before the provider starts. Events passed to
 * `Report` move to the main thread and reach `Handle`, which measures and logs them, tells the
 * shelves about answers, and ends the show. Registration in `OnCreated` must come before
 * `OnStart`, because the lists are built from registered providers only.
 */
#include "commerce/ads/module/ads.h"

#include <span>

#include "commerce/ads/module/ads_logger.h"
#include "commerce/ads/networks/network_provider.h"
#include "core/analytics/module.h"
#include "core/app/main_thread_dispatcher.h"
#include "engine/base/enum_names.h"
#include "engine/storage/settings.h"
#include "platform/remote_config/remote_config.h"

LIVES_WITH_APPLICATION(ZRV::Modules::Ads);

namespace ZRV::Modules {
namespace {

constexpr std::string_view kOneTimeAdPrefix = "ZRV.Ads.OneTimeAd";
// If an ad has not opened after this time, it counts as failed. Otherwise the game might wait for
// it forever.
constexpr float kSecondsToOpen = 15;

// An entry names its provider by its first key, and the value of that key is the placement:
// {"test": "main"} gives "test" here. An empty entry gives an empty id.
std::string ProviderOf(const Json& network) {
  return network.Members().empty() ? std::string() : network.Members().front().key;
}

std::vector<std::string> GetPlacementsForProvider(const std::string& provider,
                                                  const std::vector<Json>& networks) {
  std::vector<std::string> placements;
  for (const Json& network : networks) {
    if (ProviderOf(network) == provider && !network[provider].AsString().empty())
      placements.push_back(network[provider].AsString());
  }
  return placements;
}

AdPlacements GetAllPlacementsForProvider(const std::string& provider) {
  const AdsConfig config = Ads::Config();
  const auto of = [&](const auto& list) { return GetPlacementsForProvider(provider, list); };
  return {{"regular_banners", of(config.networks.banners)},
          {"regular_interstitials", of(config.networks.interstitials)},
          {"regular_videos", of(config.networks.videos)},
          {"crosspromo_interstitials", of(config.crossPromoNetworks.interstitials)},
          {"crosspromo_videos", of(config.crossPromoNetworks.videos)}};
}

bool IsVideoType(AdType type) { return type == AdType::Video || type == AdType::VideoCrosspromo; }

void Dispatch(std::function<void()> action) { MainThreadDispatcher::Dispatch(std::move(action)); }

}  // namespace

void Ads::OnCreated() {
  Analytics::Initialize();
  AdNetworks& networks = Service<AdNetworks>();
  for (const AdNetworkRules& rules : kAdNetworks) {
    // A network that the world's `AdNetworks` doesn't know gets no provider, and its entries in
    // the settings are then ignored.
    if (auto service = networks.Find(rules.id))
      RegisterProvider(std::make_shared<NetworkProvider>(rules, std::move(service)));
  }
  _fallback.InitializeAds(networks.Find(AdNetworks::kFallback));
  _fallback.Opened.Bind(this, [this] { _videoHasOpened = true; });
}

void Ads::OnStart() {
  InitializeProviders();
  // The lists are rebuilt whenever the remote settings change, and a new search follows.
  RemoteConfig::Changed().Bind(this, &Ads::InitializeProviders);
}

void Ads::OnPause(bool paused) {
  // This happens both on leaving and on returning, so the limits per session count the shows of
  // one stay in the foreground. Silent providers get another chance too.
  _shownInSession = {};
  ShelfOf(AdType::Interstitial).ClearBlacklist();
  ShelfOf(AdType::Video).ClearBlacklist();
  if (paused) return;
  _fallback.LoadAd();
  // During a show no search starts here; `Handle` starts one for that type when the ad closes or
  // fails.
  if (!_displayingAd) {
    AdsLogger::Log("Caching ads when coming back from background");
    CacheAd(AdType::Interstitial);
    CacheAd(AdType::Video);
  }
  ShowOneTimeAd();
}

void Ads::Initialize(ConfigDelegate config, FirstSessionDelegate firstSession) {
  _config = std::move(config);
  _firstSession = std::move(firstSession);
  InitializeProviders();
}

// The settings are fetched anew on each call, so a function that needs consistent values should
// keep the returned copy. The delegate from `Initialize` takes precedence over the remote
// settings.
AdsConfig Ads::Config() {
  if (const auto* self = App::Find<Ads>(); self && self->_config) return self->_config();
  return RemoteConfig::Get<AdsConfig>("ZorvaneAds", AdsData::Config());
}

bool Ads::FirstSession() const {
  return _firstSession ? _firstSession() : Analytics::IsFirstSession();
}

void Ads::RegisterProvider(std::shared_ptr<IProvider> provider) {
  // Nothing is registered while the settings disable ads. A second provider with a known id is
  // dropped as well, so ids stay unique.
  if (!provider || !Config().enable) return;
  for (const auto& known : _registeredProviders) {
    if (known->Id() == provider->Id()) return;
  }
  AdsLogger::Log("Registering {}", provider->Id());
  provider->BecameReady.Bind(this, [this] {
    ShelfOf(AdType::Interstitial).CacheAdAgain();
    ShelfOf(AdType::Video).CacheAdAgain();
  });
  // A promotion may arrive long after the start, so the one-time ad is tried again at that moment.
  provider->CachedCrosspromo.Bind(this, [this] { ShowOneTimeAd(); });
  _registeredProviders.push_back(std::move(provider));
}

void Ads::SetConsent(bool consented) {
  for (const auto& provider : _registeredProviders) provider->SetGDPRConstent(consented);
}

std::vector<Ref<IProvider>> Ads::RegisteredProviders() const {
  std::vector<Ref<IProvider>> providers;
  for (const auto& provider : _registeredProviders) providers.emplace_back(provider.get());
  return providers;
}

// True means that a video could be requested from somewhere, not that one is loaded.
bool Ads::HasVideoProviders() const {
  const AdsConfig config = Config();
  return config.enable && config.videosEnable &&
         (!_shelves[static_cast<size_t>(AdType::Video)].IsEmpty() || _fallback.IsSupported());
}

void Ads::InitializeProviders() {
  SetupProvidersConfigs();
  ShowOneTimeAd();
}

void Ads::SetupProvidersConfigs() {
  const AdsConfig config = Config();
  std::string ids;
  for (const auto& provider : _registeredProviders)
    ids += (ids.empty() ? "" : ", ") + provider->Id();
  AdsLogger::Log("{} provider{} registered: {}", _registeredProviders.size(),
                 _registeredProviders.size() == 1 ? "" : "s", ids);
  // Lists from an earlier setup stay in place; `AdShelf::Refusal` then forbids their videos and
  // interstitials.
  if (!config.enable) return AdsLogger::Log("Ads display is disabled");

  const auto& [regular, crosspromo] = std::tie(config.networks, config.crossPromoNetworks);
  _banners.SetupBannersWaterfall(SetupAttributedProviders(regular.banners, AdType::Banner),
                                 regular.bannersTrackingId);
  const auto setup = [&](AdType type, AdType crosspromoType, const std::vector<Json>& own,
                         const std::vector<Json>& promotions, const std::string& trackingId) {
    // The same promotions go to two shelves: behind the regular ads, and alone on the
    // cross-promotion shelf. They carry the plain type on both.
    const auto promoted = SetupAttributedProviders(promotions, type);
    ShelfOf(type).Setup(SetupAttributedProviders(own, type), promoted, trackingId);
    ShelfOf(crosspromoType).Setup({}, promoted, {});
  };
  setup(AdType::Interstitial, AdType::InterstitialCrosspromo, regular.interstitials,
        crosspromo.interstitials, regular.interstitialsTrackingId);
  setup(AdType::Video, AdType::VideoCrosspromo, regular.videos, crosspromo.videos,
        regular.videosTrackingId);
  CacheAd(AdType::Interstitial);
  CacheAd(AdType::Video);
}

// Keeps the order of the settings, which is the order of asking. If the entries are A, X and the
// same A again, and X is not registered, the result is A alone.
std::vector<AttributedProvider> Ads::SetupAttributedProviders(const std::vector<Json>& networks,
                                                              AdType type) const {
  std::vector<AttributedProvider> waterfall;
  for (const Json& network : networks) {
    const std::string id = ProviderOf(network);
    for (const auto& provider : _registeredProviders) {
      const AttributedProvider ad{provider.get(), network[id].AsString(), type};
      if (provider->Id() == id && std::ranges::count(waterfall, ad) == 0) waterfall.push_back(ad);
    }
  }
  return waterfall;
}

// The shelf calls this before each request, so a provider that is already initialized still learns
// of changed placements.
void Ads::InitializeProvider(const AttributedProvider& ad) {
  if (!ad.provider) return;
  const AdPlacements placements = GetAllPlacementsForProvider(ad.Id());
  if (ad.provider->Initialized()) return ad.provider->UpdatePlacements(placements);
  AdsLogger::Log("Initializing provider {}", ad.Id());
  ad.provider->Initialize(placements);
}

void Ads::SetAutoCache(bool enable) {
  _autoCacheEnabled = enable;
  AdsLogger::Log("Auto cache is {}", enable ? "enabled" : "disabled");
}

void Ads::CacheAd(AdType type) {
  if (!_autoCacheEnabled)
    return AdsLogger::Log(
        "Auto cache is disabled. Use Ads.SetAutoCache(true) to enable auto cache.");
  if (type != AdType::Banner) ShelfOf(type).CacheAd();
}

void Ads::LoadBanner(const std::string& location, int width, int height) {
  _banners.LoadBanner(location, width, height);
}

void Ads::LogAdOpportunityEvent(AdType type, const std::string& location) {
  const std::string trackingId =
      type == AdType::Banner ? _banners.TrackingId() : ShelfOf(type).TrackingId();
  AdsAnalytics::LogEvent(AdEvent::ViewOpportunity, type, nullptr, location, trackingId);
}

// False says only that no shelf had an ad to show. `end(false)` may still start the fallback
// video, whose result then goes to `completed`. A banner always takes this path, but without the
// fallback.
bool Ads::Show(AdType type, const std::string& location, Completed completed) {
  _displayingAd = true;
  if (IsVideoType(type)) _videoHasOpened = false;
  const Completed end = EndOfShow(type, std::move(completed));
  if (type != AdType::Banner && TryToShow(type, location, end)) return true;
  end(false);
  return false;
}

bool Ads::TryToShow(AdType type, const std::string& location, const Completed& completed) {
  AdsLogger::Log(type, "Ads: Trying to show {}", IsVideoType(type) ? "video" : "Interstitial");
  if (!ShelfOf(type).Show(location, completed)) {
    AdsLogger::Log(type, "No {0} was displayed, caching one {0}.",
                   IsVideoType(type) ? "video" : "interstitial");
    CacheAd(type);
    return false;
  }
  AdsLogger::Log("Controller called provider display method");
  // Index 0 counts interstitials and 1 counts videos, promotions included. Only shows that a
  // provider was asked for are counted.
  ++_shownInSession[IsVideoType(type)];
  if (!IsVideoType(type)) _lastInterstitialShowTime = Time::Real();
  return true;
}

// A video that earned nothing gets a second chance from the fallback service.
Ads::Completed Ads::EndOfShow(AdType type, Completed completed) {
  return [this, type, completed = std::move(completed)](bool success) {
    _displayingAd = false;
    if (!completed) return;
    // A failure here may be a missing ad, an error, or a video closed without its reward. The
    // completion is handed on to the fallback instead of being called, so the caller gets one
    // answer.
    if (!success && IsVideoType(type) && Config().enable && _fallback.VideoAdsIsReady())
      return ShowFallback(completed);
    completed(success);
  };
}

void Ads::ShowFallback(Completed completed) {
  constexpr std::string_view kCheck = "Fallback";
  // Without this, the check of an earlier fallback show could hit the new one: if that show began
  // 10 seconds ago, its check would come after 5 seconds instead of 15.
  CancelInvoke(kCheck);
  Invoke(kCheck, kSecondsToOpen, [this] { _fallback.GiveUpUnopened(); });
  _fallback.ShowRewardedAd(std::move(completed));
}

bool Ads::ShowOneTimeAd() {
  const AdsConfig config = Config();
  const std::string& campaign = config.crossPromoOpeningOneTimeAdCurrentCampaign;
  if (!_oneTimeEnable || !config.crossPromoOpeningOneTimeAdEnable || campaign.empty()) return false;
  const std::string key = std::string(kOneTimeAdPrefix) + campaign;
  Settings& settings = Service<Settings>();
  if (settings.GetInt(key) == 1) return false;
  // The attempt bypasses `Show`, so it has no completion and leaves `_displayingAd` alone. The
  // campaign is marked only after a successful start; until then each setup, return to the game or
  // new promotion tries again. A new campaign name has its own key and gets its own show.
  const bool shown = TryToShow(AdType::InterstitialCrosspromo, "one_time_ad#" + campaign, {});
  if (shown) {
    settings.SetInt(key, 1);
    settings.Save();
  }
  AdsLogger::Log("Ads: trying to showing one time ad! result={}", shown ? "True" : "False");
  return shown;
}

void Ads::NoteCacheRequest(const AttributedProvider& ad) {
  _ongoing[ad.Key()].cacheRequest = Time::Real();
}

void Ads::NoteShow(const AttributedProvider& ad, const std::string& location, Completed completed) {
  // If an earlier show of the same ad never ended, its caller gets a failure now, before the new
  // completion replaces the old one.
  EndShow(ad, false);
  Ongoing& ongoing = _ongoing[ad.Key()];
  ongoing.viewRequest = Time::Real();
  ongoing.completed = std::move(completed);
  const auto check = [this, ad, location] {
    // `Handle` clears `viewRequest` on `ViewStart` and `ViewError`. If it is still set after 15
    // seconds, the ad has not opened, so it is dropped and treated as an error, which answers the
    // caller and starts a new search.
    if (!_ongoing[ad.Key()].viewRequest) return;
    if (ad.provider) ad.provider->Drop(ad);
    Handle(AdEvent::ViewError, ad, location);
  };
  CancelInvoke(ad.Key());
  Invoke(ad.Key(), kSecondsToOpen, check);
}

int64_t Ads::Take(std::optional<RealTime>& since) {
  if (!since) return -1;
  return static_cast<int64_t>((Time::Real() - *std::exchange(since, std::nullopt)) * 1000);
}

int64_t Ads::GetViewStartElapsedTime(const AttributedProvider& ad) {
  return Take(_ongoing[ad.Key()].viewStart);
}

// Taking the completion out means that it runs at most once, even if several events end the same
// show. It is dispatched, so it doesn't run inside the event that caused it.
void Ads::EndShow(const AttributedProvider& ad, bool success) {
  if (Completed completed = std::exchange(_ongoing[ad.Key()].completed, nullptr))
    Dispatch([completed, success] { completed(success); });
}

void Ads::Report(AdEvent event, const AttributedProvider& ad, std::string location) {
  // `Ads` is looked up when the action runs, as it may no longer exist by then. The arguments are
  // copied for the same reason of delay.
  Dispatch([event, ad, location] {
    if (auto* self = App::Find<Ads>()) self->Handle(event, ad, location);
  });
}

void Ads::Handle(AdEvent event, const AttributedProvider& ad, const std::string& location) {
  if (!ad.provider) return AdsLogger::Warn("{}: attrProvider is null", EnumName(event));
  const bool isBanner = ad.type == AdType::Banner, isVideo = ad.type == AdType::Video;
  const bool isCaching = event == AdEvent::CacheSuccess || event == AdEvent::CacheFail;
  const bool isReward = event == AdEvent::ViewReward || event == AdEvent::ViewNoReward;
  // These combinations can't come from a working provider: banners are not cached or closed here,
  // and only videos have rewards.
  if ((isBanner && (isCaching || event == AdEvent::ViewClose)) || (isReward && !isVideo))
    throw InvalidOperationError(fmt::format("{} has no {}", EnumName(ad.type), EnumName(event)));
  if (isBanner) {
    if (event == AdEvent::ViewStart) _ongoing[ad.Key()].viewStart = Time::Real();
    return _banners.Handle(event, ad, location);
  }

  Ongoing& ongoing = _ongoing[ad.Key()];
  ::Analytics::Params facts;
  if (isCaching) facts.Set("requestDuration", Take(ongoing.cacheRequest));
  if (event == AdEvent::ViewStart || event == AdEvent::ViewError)
    facts.Set("requestDuration", Take(ongoing.viewRequest));
  if (event == AdEvent::ViewStart) ongoing.viewStart = Time::Real();
  // Any of the remaining events proves that the video has opened, even if its `ViewStart` was not
  // reported.
  if (isVideo && !isCaching && event != AdEvent::ViewError) _videoHasOpened = true;
  if (event == AdEvent::ViewClose) facts.Set("viewDuration", Take(ongoing.viewStart));
  AdShelf& shelf = ShelfOf(ad.type);
  facts.Set("waterfallPosition", shelf.GetWaterfallOrder(ad));
  facts.Set("waterfallSize", shelf.WaterfallSize());
  AdsAnalytics::LogEvent(event, ad.type, &ad, location, shelf.TrackingId(), std::move(facts));

  if (isCaching) {
    // Promotions can be requested by two shelves, so all shelves are told about the answer.
    for (AdShelf& asked : _shelves) asked.DidCache(ad, event == AdEvent::CacheSuccess);
    return;
  }
  if (isReward) return EndShow(ad, event == AdEvent::ViewReward);
  if (event == AdEvent::ViewError || event == AdEvent::ViewClose) {
    // An interstitial succeeds by closing. A video succeeds only by `ViewReward`, which has taken
    // the completion before the close; a video that closes without any reward event therefore ends
    // as a failure.
    EndShow(ad, event == AdEvent::ViewClose && !isVideo);
    CacheAd(ad.type);
  }
}

}  // namespace ZRV::Modules
