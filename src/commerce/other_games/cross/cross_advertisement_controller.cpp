#include "commerce/other_games/cross/cross_advertisement_controller.h"

#include "app/links.h"
#include "app/services.h"
#include "commerce/other_games/cross/cross_advertisement_popup_view.h"
#include "commerce/other_games/cross/cross_reward_receiver.h"
#include "commerce/other_games/cross/install_tracker.h"
#include "commerce/other_games/cross/texture_pack_provider.h"
#include "core/analytics/module.h"
#include "engine/device/device.h"
#include "platform/remote_config/remote_config.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(ZRV::Modules::CrossAdvertisementController);

namespace ZRV::Modules {

namespace {

void Record(const char* event) { Analytics::LogEvent(event, {{"showPopupBefore", true}}); }

}  // namespace

void CrossAdvertisementController::OnStart() {
  App::CrossRewardAdvertisedAndroid();  // The native code needs this object.
  _pictures = &Object().AddComponent<TexturePackProvider>();
  _pictures->TexturePackChanged.Bind(this, [this](const TexturePack&) {
    _hasTexturePack = true;
    if (CanAdvertise()) AdvertisementIsAvailable.Raise();
  });
  RemoteConfig::Changed().Bind(this, &CrossAdvertisementController::OnConfigChanged);
  OnConfigChanged();
}

void CrossAdvertisementController::OnConfigChanged() {
  AdvertisementInvalidated.Raise();
  _config = RemoteConfig::Get<CrossAdvertisementConfig>("ZRVCrossAdvertisement");
  for (std::string* link :
       {&_config.GamePlayStoreUrl, &_config.ImpressionTrackUrl, &_config.ClickTrackUrl})
    *link = App::FullAddress(*link);
  _hasTexturePack = false;
  _pictures->UpdateCachedTexture(_config);
}

const TexturePack& CrossAdvertisementController::Pack() const { return _pictures->Pack(); }

bool CrossAdvertisementController::CanAdvertise() const {
  if (!_config.IsEnabled || !_hasTexturePack ||
      AdvertisementPeriodBlockage::IsOnBlockPeriod(_config.CampaignName) ||
      SettingsStateCache::WasGameInstalledOnce(_config.GameName))
    return false;
  if (!Service<InstalledApps>().IsAppInstalled(_config.GameName)) return true;
  SettingsStateCache::SetGameWasInstalledOnce(_config.GameName);
  return false;
}

// The popup keeps this campaign, even if the configuration changes meanwhile.
void CrossAdvertisementController::Advertise() {
  HttpInstallTracker::SendImpressionEvent(_config);
  Record("AdvertisementShow");
  AdvertisementPeriodBlockage::UpdateBlockagePeriod(_config.CampaignName);
  const auto followed = [config = _config] {
    Record("AdvertisementClick");
    HttpInstallTracker::SendClickEvent(config);
    Service<Device>().OpenUrl(config.GamePlayStoreUrl);
    AdvertisementPeriodBlockage::BlockIndefinitely(config.CampaignName);
  };
  ui::Get<CrossAdvertisementPopupView>()->SetupAndShow(
      Pack(), followed, [] { Analytics::LogEvent("AdvertisementClose"); });
}

}  // namespace ZRV::Modules
