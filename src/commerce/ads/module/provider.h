// What the ads module asks of each network, and what each network reports back.
#pragma once

#include <compare>

#include "commerce/ads/networks/ad_service.h"
#include "metagame/records/record.h"

namespace ZRV::Modules {

class IProvider;

// One placement of a provider, for one type of ad. Two of them with the same texts are equal.
struct AttributedProvider {
  // Whether it can be used at all. What is missing is logged.
  bool Valid() const;
  std::string Id() const;
  std::string ToString() const;

  // A text that is different for each placement.
  std::string Key() const;
  bool operator==(const AttributedProvider& other) const { return Key() == other.Key(); }

  Ref<IProvider> provider;
  std::string placement;
  AdType type = AdType::Video;
};

// The placements that the configuration names for a provider, by the name of the list.
using AdPlacements = TextMap<std::vector<std::string>>;

// One ad network. `Show` and `Cache` are answered by `Ads::Report`, with the same placement: each
// request with `CacheSuccess` or `CacheFail`, and each show with `ViewStart` or `ViewError`. A
// video then reports `ViewReward` or `ViewNoReward`, and everything but a banner `ViewClose`.
class IProvider : public Tracked {
 public:
  virtual const std::string& Id() const = 0;
  // Only an initialized provider is asked to show something.
  virtual bool Initialized() const = 0;
  // Called before each request until the provider is initialized. After that, `UpdatePlacements` is
  // called instead.
  virtual void Initialize(const AdPlacements& placements) = 0;
  virtual void UpdatePlacements(const AdPlacements& placements) {}

  virtual bool Supports(AdType type) const = 0;
  virtual bool HasAvailable(const AttributedProvider& ad) const = 0;
  virtual void Cache(const AttributedProvider& ad) = 0;
  virtual void Show(const AttributedProvider& ad, const std::string& location) = 0;
  // The ad has not opened in time, so it must not open any more.
  virtual void Drop(const AttributedProvider& ad) {}
  // Loads and shows at once.
  virtual void ShowBanner(const AttributedProvider& ad, const std::string& location,
                          BannerPlace place) {}
  virtual void CloseBanner(const AttributedProvider& ad) {}

  // What the player has answered when the game asked whether ads may use his data.
  virtual void SetGDPRConstent(bool value) {}

  // Raised when the provider has become initialized later than in `Initialize`.
  Event<> BecameReady;
  // Raised by a provider that caches promotions of our other games by itself.
  Event<> CachedCrosspromo;
};

}  // namespace ZRV::Modules
