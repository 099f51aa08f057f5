// What one campaign for another game is made of, and what the device remembers of it.
#pragma once

#include <array>
#include <string>

#include "engine/fields/fields.h"
#include "engine/graphics/texture.h"
#include "engine/storage/asset.h"

namespace ZRV::Modules {

// The section "ZRVCrossAdvertisement" of the remote configuration.
struct CrossAdvertisementConfig {
  bool IsEnabled = false;
  std::string GameName, CampaignName;
  std::string PopupBaseImagePath, PopupButtonImagePath, MiniButtonImagePath;
  std::string GameAppStoreUrl, GamePlayStoreUrl;
  bool ForceDefaultLocalization = true;
  std::string ImpressionTrackUrl, ClickTrackUrl;
  FIELDS(IsEnabled, GameName, CampaignName, PopupBaseImagePath, PopupButtonImagePath,
         MiniButtonImagePath, GameAppStoreUrl, GamePlayStoreUrl, ForceDefaultLocalization,
         ImpressionTrackUrl, ClickTrackUrl)
};

struct TexturePack {
  Asset<Texture> popupBaseTexture, popupButtonTexture, miniButtonTexture;
};

// A campaign rests for a day after it was shown, and for 90 days once the player has followed it.
namespace AdvertisementPeriodBlockage {
constexpr int BlockagePeriodDurationInHours = 24, LongPeriodInHours = 2160;
bool IsOnBlockPeriod(const std::string& campaignName);
void UpdateBlockagePeriod(const std::string& campaignName);
void BlockIndefinitely(const std::string& campaignName);
void ResetBlockagePeriod(const std::string& campaignName);
}  // namespace AdvertisementPeriodBlockage

// A game that was once seen on this device is never promoted again.
namespace SettingsStateCache {
void SetGameWasInstalledOnce(const std::string& gameName);
bool WasGameInstalledOnce(const std::string& gameName);
}  // namespace SettingsStateCache

}  // namespace ZRV::Modules
