/*
 * Joins the configuration, the pictures and the device's memory of a campaign into one decision,
 * and runs the promotion. A changed configuration first withdraws what is shown, then requests its
 * pictures; when they arrive, availability is announced if the other conditions hold too.
 * Advertising blocks the campaign at once, and the popup's callbacks report whether the player
 * followed or closed it.
 */
#include "commerce/other_games/cross/cross_advertisement_controller.h"

#include "app/links.h"
#include "app/services.h"
#include "commerce/other_games/cross/cross_advertisement_popup_view.h"
#include "commerce/other_games/cross/cross_reward_receiver.h"
#include "commerce/other_games/cross/install_tracker.h"
#include "commerce/other_games/cross/promotion_parts.h"
#include "commerce/other_games/cross/texture_pack_provider.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(ZRV::Modules::CrossAdvertisementController);

namespace ZRV::Modules {

namespace {

// The popup always comes before the store.
constexpr bool kShowsPopup = true;

}  // namespace

CrossAdvertisementController& CrossAdvertisementController::CreateCustom(
    SceneObject& on, GameProgress progress, LanguageProvider language) {
  return on.AddComponent<CrossAdvertisementController>(std::move(progress), std::move(language));
}

// The language and the listener are set before the first `OnConfigChanged`, because that call
// already requests pictures and must not miss their arrival.
void CrossAdvertisementController::OnStart() {
  App::CrossRewardAdvertisedAndroid();  // The native code needs this object.
  _pictures = &Object().AddComponent<TexturePackProvider>();
  if (_language) _pictures->languageFolder = _language;
  _pictures->TexturePackChanged.Bind(this, [this](const TexturePack&) {
    _hasTexturePack = true;
    if (CanAdvertise()) AdvertisementIsAvailable.Raise();
  });
  Service<CrossAdvertisementRemoteConfig>().Changed().Bind(
      this, &CrossAdvertisementController::OnConfigChanged);
  OnConfigChanged();
}

// Listeners are told before `_config` is replaced. Clearing `_hasTexturePack` keeps `CanAdvertise`
// false until the pictures for the new configuration are reported, so old pictures are not offered
// with a new campaign.
void CrossAdvertisementController::OnConfigChanged() {
  AdvertisementInvalidated.Raise();
  _config = Service<CrossAdvertisementRemoteConfig>().Get();
  for (std::string* link :
       {&_config.GamePlayStoreUrl, &_config.ImpressionTrackUrl, &_config.ClickTrackUrl})
    *link = App::FullAddress(*link);
  _hasTexturePack = false;
  _pictures->UpdateCachedTexture(_config);
}

const TexturePack& CrossAdvertisementController::Pack() const { return _pictures->Pack(); }

// A missing progress function counts as enough progress. The installed check comes last and has a
// lasting effect: a game that is found is recorded in the settings, so the answer stays false even
// after the player removes that game.
bool CrossAdvertisementController::CanAdvertise() const {
  if (!_config.IsEnabled || (_hasEnoughProgress && !_hasEnoughProgress()) || !_hasTexturePack ||
      AdvertisementPeriodBlockage::IsOnBlockPeriod(_config.CampaignName) ||
      SettingsStateCache::WasGameInstalledOnce(_config.GameName))
    return false;
  if (!Service<NativeSupport>().IsAppInstalled(_config.GameName)) return true;
  SettingsStateCache::SetGameWasInstalledOnce(_config.GameName);
  return false;
}

// The popup keeps this campaign, even if the configuration changes meanwhile.
void CrossAdvertisementController::Advertise() {
  HttpInstallTracker::SendImpressionEvent(_config);
  Service<AdvertisementAnalytics>().LogAdvertisementShow(kShowsPopup);
  AdvertisementPeriodBlockage::UpdateBlockagePeriod(_config.CampaignName);
  const auto followed = [config = _config] {
    Service<AdvertisementAnalytics>().LogAdvertisementClick(kShowsPopup);
    HttpInstallTracker::SendClickEvent(config);
    Service<NativeSupport>().OpenApp(config);
    // This writes the same key as `UpdateBlockagePeriod`, so the 24 hours from the showing are
    // replaced by 2160 hours from the click.
    AdvertisementPeriodBlockage::BlockIndefinitely(config.CampaignName);
  };
  ui::Get<CrossAdvertisementPopupView>()->SetupAndShow(
      Pack(), followed, [] { Service<AdvertisementAnalytics>().LogAdvertisementClosed(); });
}

}  // namespace ZRV::Modules
