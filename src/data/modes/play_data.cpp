/*
 * Combines a mode and a map into an unlock level, match rules and a download check; these
 * dereference the two without a null test, which is why the content check requires both.
 */
#include "data/modes/play_data.h"

#include "core/assets/asset_manager.h"
#include "core/definitions/definition_class.h"
#include "data/content_check.h"
#include "data/progress/player_level_data.h"

REGISTER_DEFINITION(PlayData);

bool PlayData::Ready() const {
  return AssetSystem::AssetManager::AreAssetIdsAvailable({SceneToDownload()});
}

Def<PlayerLevelData> PlayData::UnlockedLevel() const {
  const Def<PlayerLevelData> ofMode = _mode->UnlockedLevel(),
                             ofMap = _mapSceneData->UnlockedLevel();
  // If the mode has no level, the map's is returned, even if it is null. If the map has none, the
  // `ofMap` test keeps it from being dereferenced and the mode's is returned.
  return !ofMode || (ofMap && *ofMode <= *ofMap) ? ofMap : ofMode;
}

const TankNetwork::GameRulesInfo& PlayData::Rules() const {
  if (!_rules)
    _rules.emplace(_mode->GameMode(), _mode->BattleTimeSeconds(), _mode->WaitTimeSeconds());
  return *_rules;
}

void PlayData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_mode", _mode);
  check.Required("_mapSceneData", _mapSceneData);
}
