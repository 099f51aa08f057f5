/*
 * Drives one ad network for the ads module: start-up with consent, caching, showing and reporting.
 * Start-up runs through callbacks, from the consent steps to the service's start, and ends in
 * BecameReady or in a logged failure that a later Initialize can retry. Each ad lives in _held
 * under its key; Make creates it and starts the load, and its signals come back through OnSignal,
 * which reports them by the network's rules and releases the ad when it ends or fails. A
 * full-screen ad needs Cache before Show, while ShowBanner loads at once and the banner appears on
 * its Loaded signal.
 */
#include "commerce/ads/networks/network_provider.h"

#include "commerce/ads/module/ads.h"
#include "commerce/ads/module/ads_logger.h"
#include "core/app/main_thread_dispatcher.h"
#include "engine/base/enum_names.h"
#include "engine/storage/settings.h"

namespace ZRV::Modules {
namespace {

// Both accessors at the end of the namespace use this key; renaming it would lose the choice
// already stored on a device.
constexpr char kForceEEA[] = "Force_Use_EEA";

BannerPlace AnyBanner(BannerPlace wish) { return wish; }

// Three sizes, at the top or at the bottom.
BannerPlace NearestBanner(BannerPlace wish) {
  // Relies on the order of the enumerators: each position up to TopRight counts as top. Left and
  // right are lost, since the result is centred.
  const bool atTop = wish.position <= BannerAdPosition::TopRight;
  const auto is = [&](int width, int height) {
    return wish.width == width && wish.height == height;
  };
  // Only exact sizes are kept: 300x250 and 320x90 stay as they are, while 728x90 becomes 320x50.
  return {.position = atTop ? BannerAdPosition::TopCenter : BannerAdPosition::BottomCenter,
          .width = is(300, 250) ? 300 : 320,
          .height = is(320, 90)    ? 90
                    : is(300, 250) ? 250
                                   : 50};
}

}  // namespace

const AdNetworkRules kAdNetworks[3] = {
    {"admob", AdSignal::Opened, AdSignal::Loaded, AdSignal::Impression, &AnyBanner},
    {"facebook", AdSignal::Impression, AdSignal::Impression, AdSignal::Clicked, &NearestBanner},
    {"test", AdSignal::Opened, AdSignal::Loaded, AdSignal::Clicked, &AnyBanner}};

// The rules are kept by reference, so they must outlive the provider, as the entries of
// kAdNetworks do.
NetworkProvider::NetworkProvider(const AdNetworkRules& rules, std::shared_ptr<AdService> service)
    : _rules(rules), _id(rules.id), _service(std::move(service)) {}

// The module calls this before each request, so only one start runs at a time.
void NetworkProvider::Initialize(const AdPlacements&) {
  // Once initialized, the short circuit leaves _starting alone. Otherwise the exchange claims the
  // start, and StartService or FailToStart gives it back.
  if (_initialized || std::exchange(_starting, true)) return;
  _service->Consent() ? AskForConsent() : StartService();
}

// The steps are defined last to first, because each captures its successor by value: update, then
// form, then decision. An error at either of the first two ends the chain in FailToStart. The step
// name is captured as a view, so pass a string literal.
void NetworkProvider::AskForConsent() {
  const auto next = [this](std::string_view step, std::function<void()> then) {
    return [this, step, then](const std::string& error) {
      error.empty() ? then() : FailToStart(step, error);
    };
  };
  const auto decide = [this] {
    const bool may = _service->Consent()->MayRequestAds();
    // The consent object is told of a refusal as well as of an agreement, and before the service
    // starts.
    _service->Consent()->Tell(may);
    may ? StartService() : FailToStart("consent", "the player has not agreed");
  };
  const auto showForm = [this, next, decide] {
    _service->Consent()->ShowFormIfRequired(next("consent form", decide));
  };
  _service->Consent()->Update(next("consent update", showForm));
}

void NetworkProvider::StartService() {
  _service->Start(AdAccountsData::Of(_id).AppId, [this](const std::string& error) {
    if (!error.empty()) return FailToStart("start", error);
    // The flags change before the event, so a listener that calls Cache from BecameReady already
    // passes the _initialized check.
    _starting = false;
    _initialized = true;
    BecameReady.Raise();
  });
}

void NetworkProvider::FailToStart(std::string_view step, const std::string& error) {
  _starting = false;
  Log::Warning("The ads of \"{}\" are off. Its {} failed: {}", _id, step, error);
}

// Uses find because operator[] would add an entry, which a const method cannot do.
bool NetworkProvider::HasAvailable(const AttributedProvider& ad) const {
  const auto held = _held.find(ad.Key());
  return held != _held.end() && held->second.ad && held->second.ad->IsReady();
}

// Replaces whatever is held under the key. False means that the service gave no ad, and the caller
// reports that; a load that fails later is reported by OnSignal instead.
bool NetworkProvider::Make(const AttributedProvider& ad, BannerPlace place) {
  Release(ad);
  const auto signal = [this, ad](AdSignal signal, const std::string& error) {
    OnSignal(ad, signal, error);
  };
  Held& held = _held[ad.Key()];
  held.ad = _service->Make(
      {.type = ad.type, .placement = ad.placement, .banner = place, .signal = signal});
  if (!held.ad) return false;
  // A signal during Load can make Release empty held.ad, so this copy keeps the ad alive until the
  // call returns.
  const auto made = held.ad;
  made->Load();
  return true;
}

void NetworkProvider::Cache(const AttributedProvider& ad) {
  if (HasAvailable(ad)) return;
  // A new ad would replace the old one, so none is loaded while the old one is on the screen.
  if (!_initialized || _held[ad.Key()].showing || !Make(ad, {}))
    Ads::Report(AdEvent::CacheFail, ad);
}

void NetworkProvider::Show(const AttributedProvider& ad, const std::string& location) {
  Held& held = _held[ad.Key()];
  held.location = location;
  if (!held.ad) return Ads::Report(AdEvent::ViewError, ad, location);
  // Blocks Cache from replacing the ad until Release clears the flag.
  held.showing = true;
  const auto shown = held.ad;
  shown->Show();
}

void NetworkProvider::ShowBanner(const AttributedProvider& ad, const std::string& location,
                                 BannerPlace place) {
  // One banner is held at a time, even when the new one has another placement.
  if (_banner) Release(*_banner);
  _banner = ad;
  // Set before Make, because the reports in OnSignal read it. Release inside Make leaves the
  // location as it is.
  _held[ad.Key()].location = location;
  AdsLogger::Log("[{}] Loading banner with placement: {} and size {}, {}", _id, ad.placement,
                 place.width, place.height);
  if (!_initialized || !Make(ad, _rules.banner(place)))
    Ads::Report(AdEvent::ViewError, ad, location);
}

void NetworkProvider::CloseBanner(const AttributedProvider& ad) {
  AdsLogger::Log("[{}] Closing banner with placement: {}", _id, ad.placement);
  // Closes the remembered banner whatever the argument says; without one, nothing happens.
  if (_banner) Release(*std::exchange(_banner, std::nullopt));
}

// A signal comes from inside the ad, so the ad itself is released only afterwards.
void NetworkProvider::Release(const AttributedProvider& ad) {
  Held& held = _held[ad.Key()];
  held.showing = held.earned = false;
  // held.ad is empty at once, so a further signal finds no ad. The empty task only carries a
  // reference, which goes when the task is destroyed.
  if (held.ad) MainThreadDispatcher::Dispatch([old = std::exchange(held.ad, nullptr)] {});
}

void NetworkProvider::OnSignal(const AttributedProvider& ad, AdSignal signal,
                               const std::string& error) {
  Held& held = _held[ad.Key()];
  if (!held.ad) return;  // Repeated end of an ad.
  AdsLogger::Log("[{}] {}: {} {}", _id, ad.ToString(), EnumName(signal), error);
  const bool isBanner = ad.type == AdType::Banner, isVideo = ad.type == AdType::Video;
  const auto report = [&](AdEvent event) { Ads::Report(event, ad, held.location); };
  // View starts and clicks are reported before the switch, whose branches may release the ad. A
  // "facebook" banner, for example, is shown on Loaded but reports ViewStart only on Impression.
  if (signal == (isBanner ? _rules.bannerViewStart : _rules.viewStart)) report(AdEvent::ViewStart);
  if (signal == (ad.type == AdType::Interstitial ? _rules.interstitialClick : AdSignal::Clicked))
    report(AdEvent::ViewClick);

  switch (signal) {
    case AdSignal::Loaded:
      isBanner ? held.ad->Show() : report(AdEvent::CacheSuccess);
      break;
    case AdSignal::FailedToLoad:
      report(isBanner ? AdEvent::ViewError : AdEvent::CacheFail);
      Release(ad);
      break;
    case AdSignal::FailedToShow:
      report(AdEvent::ViewError);
      Release(ad);
      break;
    case AdSignal::Earned:
      held.earned = true;
      break;
    case AdSignal::Closed:
      // The reward is reported before the close, and both before Release, which resets earned.
      // Earned and then Closed gives ViewReward, ViewClose; Closed alone gives ViewNoReward,
      // ViewClose.
      if (isVideo) report(held.earned ? AdEvent::ViewReward : AdEvent::ViewNoReward);
      report(AdEvent::ViewClose);
      Release(ad);
      break;
    default:
      break;
  }
}

void NetworkProvider::SetTestDeviceIds() {
  _service->SetTestDevices(AdAccountsData::Of(_id).TestDevices);
}

void NetworkProvider::SetGDPRConstent(bool value) {
  if (AdConsent* consent = _service->Consent()) consent->Tell(value);
}

// The setter stores 1 or 0, and a value other than 1 reads as false.
bool NetworkProvider::AdsSetEEA() { return Service<Settings>().GetInt(kForceEEA) == 1; }
void NetworkProvider::SetAdsSetEEA(bool value) { Service<Settings>().SetInt(kForceEEA, value); }

}  // namespace ZRV::Modules
