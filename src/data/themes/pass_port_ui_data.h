/*
 * Holds the look of a battle pass season and, apart from it, a small record that pairs a season's
 * string id with the id of an asset. The record carries no sprites, so a list of seasons can be
 * kept and searched by string before a `PassPortUIData` is needed. The getters of both types
 * return references into their object, so copy a value that must outlive it.
 */
#pragma once

#include "core/assets/asset_id.h"
#include "data/interfaces.h"

// The pictures and texts of one season of the battle pass.
class PassPortUIData final : public DefinitionAsset {
 public:
  // A plain string here, not the `UniqueId` type that other definitions use.
  const std::string& UniqueId() const { return uniqueId; }
  const LocalizationKey& TitleKey() const { return titleKey; }
  const LocalizationKey& BundlesNameKey() const { return bundlesNameKey; }
  const Asset<Sprite>& MainRewardSprite() const { return mainRewardSprite; }
  const Asset<Sprite>& MainMenuNormalBgSprite() const { return mainMenuNormalBgSprite; }
  const Asset<Sprite>& MainMenuSeniorBgSprite() const { return mainMenuSeniorBgSprite; }
  const Asset<Sprite>& PassPortWindowBgSprite() const { return passPortWindowBgSprite; }
  const Asset<Sprite>& BuyLevelWindowBg() const { return buyLevelWindowBg; }

  std::string uniqueId;
  LocalizationKey titleKey, bundlesNameKey;
  Asset<Sprite> mainRewardSprite, mainMenuNormalBgSprite, mainMenuSeniorBgSprite,
      passPortWindowBgSprite, buyLevelWindowBg;
  FIELDS(uniqueId, titleKey, bundlesNameKey, mainRewardSprite, mainMenuNormalBgSprite,
         mainMenuSeniorBgSprite, passPortWindowBgSprite, buyLevelWindowBg)
};

// Where a season's `PassPortUIData` is loaded from.
struct PassPortUIDataId {
  const std::string& UniqueId() const { return _uniqueId; }
  const AssetSystem::DefinitionAssetId& Id() const { return _id; }

  std::string _uniqueId;
  AssetSystem::DefinitionAssetId _id;
  FIELDS(_uniqueId, _id)
};
