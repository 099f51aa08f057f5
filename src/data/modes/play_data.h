#pragma once

#include "data/modes/map_scene_data.h"
#include "data/modes/mode_data.h"

// One mode on one map: what a player picks, and a battle is fought as.
class PlayData final : public IdentifiedDefinition, public IThumbnail, public ILevelUnlockable {
 public:
  const Def<ModeData>& Mode() const { return _mode; }
  ::UniqueId ModeId() const { return IdOf(_mode); }
  const Def<::MapSceneData>& MapSceneData() const { return _mapSceneData; }
  ::UniqueId MapSceneId() const { return IdOf(_mapSceneData); }
  const AssetSystem::SceneAssetId& PlayScene() const { return _playScene; }
  const AssetSystem::SceneAssetId& SceneToDownload() const { return _mapSceneData->MapScene(); }
  // Whether the map is on the device.
  bool Ready() const;

  std::string Name() const override { return _mapSceneData->Name(); }
  Asset<Sprite> Thumbnail() const override { return _mapSceneData->Thumbnail(); }
  const Asset<Sprite>& LargeThumbnail() const { return _mapSceneData->LargeThumbnail(); }
  const Asset<Sprite>& BlurredThumbnail() const { return _mapSceneData->BlurredThumbnail(); }
  std::string BattleObjectiveMessage() const { return TextOrEmpty(_battleObjectiveMessage); }

  // The higher one of the levels that the mode and the map need; the map's if they are equal.
  Def<PlayerLevelData> UnlockedLevel() const override;
  // The rules are fixed at the first call. Later overrides of the mode don't change them.
  const TankNetwork::GameRulesInfo& Rules() const;

  void Check(ContentCheck& check) const override;

 private:
  Def<ModeData> _mode;
  AssetSystem::SceneAssetId _playScene;
  Def<::MapSceneData> _mapSceneData;
  LocalizationKey _battleObjectiveMessage;
  mutable std::optional<TankNetwork::GameRulesInfo> _rules;
  FIELDS_AND(IdentifiedDefinition, _mode, _playScene, _mapSceneData, _battleObjectiveMessage)
};
