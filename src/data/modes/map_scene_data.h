/*
 * Describes a map by its three scenes, three pictures, localized name and the level that unlocks
 * it. The unlock level alone can be overridden at run time, which leaves the authored one in place
 * beneath it. `PlayData` pairs a map with a mode and passes on the map's name and pictures.
 */
#pragma once

#include "core/assets/asset_id.h"
#include "data/identified_definition.h"
#include "data/overridable.h"

// A map: its scenes and pictures.
class MapSceneData final : public IdentifiedDefinition,
                           public ILevelUnlockable,
                           public IOverridable {
 public:
  // Localized, unlike the names of other definitions.
  std::string Name() const override { return _name.GetLocalized(); }
  const AssetSystem::SceneAssetId& MapScene() const { return _mapScene; }
  const AssetSystem::SceneAssetId& BaseScene() const { return _baseScene; }
  const AssetSystem::SceneAssetId& HudScene() const { return _hudScene; }
  const Asset<Sprite>& Thumbnail() const { return _thumbnail; }
  const Asset<Sprite>& LargeThumbnail() const { return _largeThumbnail; }
  const Asset<Sprite>& BlurredThumbnail() const { return _blurredThumbnail; }

  Def<PlayerLevelData> UnlockedLevel() const override { return _unlockedLevel; }
  // A null level counts as an override too, so it lifts the map's authored requirement instead of
  // restoring it; `PlayData` then goes by the mode's level.
  void SetUnlockedLevel(Def<PlayerLevelData> level) { _unlockedLevel.Override(std::move(level)); }

  void Check(ContentCheck& check) const override;

 private:
  AssetSystem::SceneAssetId _mapScene, _baseScene, _hudScene;
  LocalizationKey _name;
  Asset<Sprite> _thumbnail, _largeThumbnail, _blurredThumbnail;
  Overridable<Def<PlayerLevelData>> _unlockedLevel;
  FIELDS_AND(IdentifiedDefinition, _mapScene, _baseScene, _hudScene, _name, _thumbnail,
             _largeThumbnail, _blurredThumbnail, _unlockedLevel)
};
