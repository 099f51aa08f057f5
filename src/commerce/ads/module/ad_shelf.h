#pragma once

#include <optional>

#include "commerce/ads/module/provider.h"
#include "commerce/ads/module/provider_blacklist.h"
#include "engine/world/routine.h"

namespace ZRV::Modules {

class Ads;

// Keeps one video or one interstitial ready. It asks the providers in turn, one at a time, from the
// regular list and then from that of the promotions, until one has an ad. The cross-promotion types
// have the second list only.
class AdShelf {
 public:
  using Providers = std::vector<AttributedProvider>;
  enum class CacheState { CacheInProgress, InvalidProvider, AlreadyHasCache };

  AdShelf(Ads& ads, AdType type);

  void Setup(Providers regular, Providers crosspromo, std::string trackingId);

  // Fills the shelf, unless that is under way.
  void CacheAd();
  // Call this when a provider has become ready. If the running search has already passed it,
  // another search follows.
  void CacheAdAgain();
  // Shows the first ad that is ready, and returns true. If there is none, or if the settings forbid
  // it, returns false and does not call `completed`.
  bool Show(const std::string& location, const std::function<void(bool)>& completed);

  void DidCache(const AttributedProvider& ad, bool succeeded);
  void ClearBlacklist() { _blacklist.Clear(); }

  bool IsEmpty() const { return WaterfallSize() == 0; }
  const std::string& TrackingId() const { return _trackingId; }
  // The provider's position in the list that contains it; -1 if no list does.
  int GetWaterfallOrder(const AttributedProvider& ad) const;
  int WaterfallSize() const;

 private:
  bool IsVideo() const;
  bool UsesRegular() const;
  // The type that is passed to the providers, which don't know the cross-promotion types.
  AdType PlainType() const { return IsVideo() ? AdType::Video : AdType::Interstitial; }

  Routine Fill();
  std::optional<AttributedProvider> GetNext();
  CacheState Cache(const AttributedProvider& ad);
  // Why nothing may be shown now; empty if it may.
  std::string Refusal() const;

  Ads& _ads;
  AdType _type;
  Providers _waterfall[2];  // The regular list and the list of promotions.
  size_t _next[2] = {0, 0};
  std::string _trackingId;
  ProviderBlacklist _blacklist;

  RoutineHandle _pass;
  std::string _asked;  // The provider that has not answered yet.
  bool _filled = false, _again = false;
};

}  // namespace ZRV::Modules
