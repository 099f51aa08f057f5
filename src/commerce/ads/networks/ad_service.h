// What the game needs of an ad network's SDK. No SDK is part of this project, so a platform that
// has one puts it behind these classes. All answers must arrive on the main thread: an SDK that
// calls from its own thread goes through `MainThreadDispatcher::Queue()` first.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/fwd.h"

namespace ZRV::Modules {

// The cross-promotion types are for ads of our other games. They are only used inside the module:
// providers get the plain types.
enum class AdType { Interstitial, Video, InterstitialCrosspromo, VideoCrosspromo, Banner };

enum class BannerAdPosition {
  TopLeft,
  TopCenter,
  TopRight,
  Centered,
  BottomLeft,
  BottomCenter,
  BottomRight
};

struct BannerPlace {
  BannerAdPosition position = BannerAdPosition::BottomCenter;
  int width = 0, height = 0;
};

// What an ad tells of itself. `Loaded` or `FailedToLoad` answers a load, and a full-screen ad ends
// with `Closed` or `FailedToShow`. `Earned` comes before `Closed`.
enum class AdSignal {
  Loaded,
  FailedToLoad,
  Opened,
  FailedToShow,
  Impression,
  Clicked,
  Earned,
  Closed
};

// One ad of a network. Destroying it releases the ad.
class NetworkAd {
 public:
  virtual ~NetworkAd() = default;
  virtual void Load() = 0;
  virtual bool IsReady() const = 0;
  virtual void Show() = 0;
};

struct AdOrder {
  AdType type = AdType::Video;
  std::string placement;
  BannerPlace banner;
  // With the network's own words for a failure.
  std::function<void(AdSignal, const std::string& error)> signal;
};

// The service that asks a player whether ads may use his data. An empty error is a success.
class AdConsent {
 public:
  using Done = std::function<void(const std::string& error)>;

  virtual ~AdConsent() = default;
  virtual void Update(Done done) = 0;
  // Shows the form if the law asks for one here.
  virtual void ShowFormIfRequired(Done done) = 0;
  virtual bool MayRequestAds() const = 0;
  // Passes the player's decision on to the networks behind this one.
  virtual void Tell(bool consented) = 0;
};

class AdService {
 public:
  virtual ~AdService() = default;
  // Null for a network that asks for no consent of its own.
  virtual AdConsent* Consent() { return nullptr; }
  // These devices get test ads.
  virtual void SetTestDevices(const std::vector<std::string>& ids) {}
  virtual void Start(const std::string& appId,
                     std::function<void(const std::string& error)> done) = 0;
  // Null for a type of ad that the network does not have.
  virtual std::unique_ptr<NetworkAd> Make(AdOrder order) = 0;
};

// The networks of this device; a service that is asked once, when the application starts. This
// default has none. `LocalAds` replaces it beside the local server.
class AdNetworks {
 public:
  static constexpr std::string_view kFallback = "fallback";

  virtual ~AdNetworks() = default;
  // `id` is the id of a provider, or `kFallback`. Returns null for a network that the device does
  // not have.
  virtual std::shared_ptr<AdService> Find(std::string_view id) { return nullptr; }
};

}  // namespace ZRV::Modules
