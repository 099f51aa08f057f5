#pragma once

#include <functional>

#include "commerce/ads/networks/ad_service.h"
#include "engine/world/event.h"

namespace ZRV::Modules {

// Keeps one rewarded video of the fallback service loaded, for when no other network has earned the
// reward. Any end of a show loads the next one.
class VideoAdsHelper {
 public:
  void InitializeAds(std::shared_ptr<AdService> service);
  bool IsSupported() const { return _service != nullptr; }
  bool VideoAdsIsReady() const { return _ad && !_getRewardCallBack && _ad->IsReady(); }
  // Does nothing while one is loading or ready. The application calls it when it comes back, which
  // tries a failed load again.
  void LoadAd();
  // Answers false at once without a video, or while another one is on the screen.
  void ShowRewardedAd(std::function<void(bool)> completed);
  // Ends a show whose ad has not come on the screen.
  void GiveUpUnopened();

  Event<> Opened;

 private:
  void OnSignal(AdSignal signal, const std::string& error);
  void EndShow(bool completed);

  std::shared_ptr<AdService> _service;
  std::shared_ptr<NetworkAd> _ad;
  std::function<void(bool)> _getRewardCallBack;
  bool _started = false, _opened = false, _earned = false;
};

}  // namespace ZRV::Modules
