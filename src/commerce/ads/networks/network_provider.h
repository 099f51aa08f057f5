#pragma once

#include <map>

#include "commerce/ads/module/provider.h"

namespace ZRV::Modules {

// The differences between the networks.
struct AdNetworkRules {
  std::string_view id;
  // The signals that count as the start of a full-screen ad, as the start of a banner, and as a
  // click on an interstitial.
  AdSignal viewStart, bannerViewStart, interstitialClick;
  // Returns the most similar banner that the network offers.
  BannerPlace (*banner)(BannerPlace wish);
};

extern const AdNetworkRules kAdNetworks[3];

// A network of the ads module: it asks for the player's consent, starts the SDK, and turns its
// signals into reports.
class NetworkProvider final : public IProvider {
 public:
  NetworkProvider(const AdNetworkRules& rules, std::shared_ptr<AdService> service);

  const std::string& Id() const override { return _id; }
  bool Initialized() const override { return _initialized; }
  void Initialize(const AdPlacements& placements) override;
  bool Supports(AdType type) const override { return true; }
  bool HasAvailable(const AttributedProvider& ad) const override;
  void Cache(const AttributedProvider& ad) override;
  void Show(const AttributedProvider& ad, const std::string& location) override;
  void Drop(const AttributedProvider& ad) override { Release(ad); }
  void ShowBanner(const AttributedProvider& ad, const std::string& location,
                  BannerPlace place) override;
  void CloseBanner(const AttributedProvider& ad) override;
  void SetGDPRConstent(bool value) override;

  // For the developers' own devices.
  void SetTestDeviceIds();
  // Whether the privacy rules of the European Economic Area apply to the player; stored on the
  // device.
  static bool AdsSetEEA();
  static void SetAdsSetEEA(bool value);

 private:
  struct Held {
    std::shared_ptr<NetworkAd> ad;
    std::string location;
    bool showing = false, earned = false;
  };

  void AskForConsent();
  void StartService();
  void FailToStart(std::string_view step, const std::string& error);
  bool Make(const AttributedProvider& ad, BannerPlace place);
  void Release(const AttributedProvider& ad);
  void OnSignal(const AttributedProvider& ad, AdSignal signal, const std::string& error);

  const AdNetworkRules& _rules;
  std::string _id;
  std::shared_ptr<AdService> _service;
  std::map<std::string, Held> _held;
  std::optional<AttributedProvider> _banner;
  bool _starting = false, _initialized = false;
};

}  // namespace ZRV::Modules
