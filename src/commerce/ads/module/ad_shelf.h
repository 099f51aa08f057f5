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
  // A provider has become ready. If it is asked too late for the running pass, another one follows.
  void CacheAdAgain();
  // Shows the first ad that is there. Without one, or when the settings forbid it, the answer is
  // false, and `completed` is not used.
  bool Show(const std::string& location, const std::function<void(bool)>& completed);

  void DidCache(const AttributedProvider& ad, bool succeeded);
  void ClearBlacklist() { _blacklist.Clear(); }

  bool IsEmpty() const { return WaterfallSize() == 0; }
  const std::string& TrackingId() const { return _trackingId; }
  // In its own list; -1 if it is in neither.
  int GetWaterfallOrder(const AttributedProvider& ad) const;
  int WaterfallSize() const;

 private:
  bool IsVideo() const;
  bool UsesRegular() const;
  // The type that providers know.
  AdType PlainType() const { return IsVideo() ? AdType::Video : AdType::Interstitial; }

  Routine Fill();
  std::optional<AttributedProvider> GetNext();
  CacheState Cache(const AttributedProvider& ad);
  // Why nothing may be shown now; empty if it may.
  std::string Refusal() const;

  Ads& _ads;
  AdType _type;
  Providers _waterfall[2];  // The regular one, and that of the promotions.
  size_t _next[2] = {0, 0};
  std::string _trackingId;
  ProviderBlacklist _blacklist;

  RoutineHandle _pass;
  std::string _asked;  // The provider whose answer the pass is waiting for.
  bool _filled = false, _again = false;
};

}  // namespace ZRV::Modules
