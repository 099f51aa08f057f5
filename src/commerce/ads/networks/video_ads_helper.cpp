/*
 * Runs the cycle of a single rewarded video: start the service, load, show, answer the caller,
 * load again. The stored callback marks a show in progress, and taking it out in EndShow makes
 * sure that each show is answered once.
 */
#include "commerce/ads/networks/video_ads_helper.h"

#include "commerce/ads/module/ads_config.h"
#include "core/app/main_thread_dispatcher.h"
#include "engine/base/log.h"

namespace ZRV::Modules {
namespace {

constexpr char kAdUnitId[] = "rewarded";

// A signal comes from inside the ad, so the ad is released only afterwards.
void ReleaseLater(std::shared_ptr<NetworkAd> ad) {
  MainThreadDispatcher::Dispatch([ad = std::move(ad)] {});
}

}  // namespace

void VideoAdsHelper::InitializeAds(std::shared_ptr<AdService> service) {
  _service = std::move(service);
  // Without a service _started stays false, so LoadAd does nothing and a show is answered with
  // false.
  if (!_service) return;
  _service->Start(AdAccountsData::Of(AdNetworks::kFallback).AppId,
                  [this](const std::string& error) {
                    if (!error.empty())
                      return Log::Warning("The fallback video service did not start: {}", error);
                    _started = true;
                    LoadAd();
                  });
}

void VideoAdsHelper::LoadAd() {
  if (!_started || _ad) return;
  const auto signal = [this](AdSignal signal, const std::string& error) {
    OnSignal(signal, error);
  };
  _ad = _service->Make({.type = AdType::Video, .placement = kAdUnitId, .signal = signal});
  if (_ad) _ad->Load();
}

void VideoAdsHelper::ShowRewardedAd(std::function<void(bool)> completed) {
  if (!VideoAdsIsReady()) return completed(false);
  _getRewardCallBack = std::move(completed);
  _opened = _earned = false;
  // Keeps the ad alive if a signal during Show makes EndShow drop _ad.
  const auto shown = _ad;
  shown->Show();
}

void VideoAdsHelper::OnSignal(AdSignal signal, const std::string& error) {
  if (!error.empty()) Log::Info("The fallback video: {}", error);
  // Emptying _ad lets a later LoadAd try again; there is no retry from here.
  if (signal == AdSignal::FailedToLoad) return ReleaseLater(std::exchange(_ad, nullptr));
  if (signal == AdSignal::Opened) {
    _opened = true;
    Opened.Raise();
  }
  if (signal == AdSignal::Earned) _earned = true;
  if (signal == AdSignal::Closed) EndShow(_earned);
  if (signal == AdSignal::FailedToShow) EndShow(false);
}

void VideoAdsHelper::GiveUpUnopened() {
  if (!_opened) EndShow(false);
}

// A second end, such as Closed after GiveUpUnopened, finds no callback and stops. _ad must be
// emptied before LoadAd, which returns while one is held. The callback runs last, when the state
// is already that of the next video.
void VideoAdsHelper::EndShow(bool completed) {
  const auto callback = std::exchange(_getRewardCallBack, nullptr);
  if (!callback) return;
  ReleaseLater(std::exchange(_ad, nullptr));
  LoadAd();
  callback(completed);
}

}  // namespace ZRV::Modules
