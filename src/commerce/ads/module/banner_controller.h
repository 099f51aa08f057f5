#pragma once

#include <map>
#include <optional>

#include "commerce/ads/module/ads_analytics.h"
#include "engine/world/routine.h"

namespace ZRV::Modules {

class Ads;

// Shows one banner at a time, at the bottom of the screen. It asks the providers in turn until one
// has a banner, and starts anew after some time. A provider that answers late still gets its place
// if it stands before the one that is shown.
class BannerController {
 public:
  explicit BannerController(Ads& ads) : _ads(ads) {}

  // Replaces the list of providers. Running requests are dropped, but the shown banner stays.
  void SetupBannersWaterfall(std::vector<AttributedProvider> waterfall, std::string trackingId);
  void LoadBanner(std::string location, int width, int height);
  void StopLoadingBanners();
  // What a provider has reported of a banner.
  void Handle(AdEvent event, const AttributedProvider& ad, const std::string& location);

  const std::string& TrackingId() const { return _trackingId; }
  const std::optional<AttributedProvider>& CurrentBanner() const { return _current; }

 private:
  // A request that has not been answered. A provider gets one at a time.
  struct Load {
    RealTime since;
    bool invalidated = false;
  };

  Routine Run();
  bool CanLoadBanner() const;
  void Ask(const AttributedProvider& ad);
  void InvalidateLoadingProviders();
  void DidLoadFinish(const AttributedProvider& ad, bool displayed);
  void CloseBanner(const AttributedProvider& ad);
  void CloseCurrentBanner();
  int GetWaterfallOrder(const AttributedProvider& ad) const;
  void LogEvent(AdEvent event, const AttributedProvider& ad, const std::string& location,
                ::Analytics::Params facts = {}) const;

  Ads& _ads;
  std::vector<AttributedProvider> _waterfall;
  std::string _trackingId, _location;
  BannerPlace _place;
  std::map<std::string, Load> _loads;  // By provider.
  std::optional<AttributedProvider> _current;
  RealTime _shownSince;
  bool _isAllowedLoadingBanner = false;
  size_t _next = 0;
  RoutineHandle _run;
};

}  // namespace ZRV::Modules
