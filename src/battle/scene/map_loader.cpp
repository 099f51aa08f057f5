/*
 * Loads a map's scenes one after another, fits the markers and then raises one event for the
 * outcome. Load stops at the first scene that fails. Add judges success by looking for the scene's
 * name among the loaded ones.
 */
#include "battle/scene/map_loader.h"

#include "battle/battle_host.h"
#include "battle/scene/map_markers.h"
#include "core/assets/asset_manager.h"
#include "data/modes/map_scene_data.h"
#include "engine/loading/scenes.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(MapLoader);

namespace {

std::string SceneNameOf(const AssetSystem::SceneAssetId& scene) {
  // An id without an asset name gives an empty string, which Add counts as a failure.
  return std::filesystem::path(AssetSystem::AssetManager::GetAssetName(scene).value_or("")).stem();
}

}  // namespace

Routine MapLoader::Load() {
  const MapSceneData& map = *_mapSceneData;
  _failed = !co_await Add(map.MapScene()) || !co_await Add(map.HudScene());
  if (!_failed) {
    // Markers are searched in the active scene only, so the map must be active before
    // FitMapMarkers runs.
    Service<Scenes>().SetActive(SceneNameOf(map.MapScene()));
    _failed = !co_await Add(map.BaseScene());
  }
  if (_failed) co_return EventFailedLoadingScenes.Raise();

  // Done before the flag and the event, so that listeners find the fitted components in place.
  FitMapMarkers(map);
  _scenesLoaded = true;
  EventFinishedLoadingScenes.Raise();
}

RoutineOf<bool> MapLoader::Add(AssetSystem::SceneAssetId scene) {
  if (scene.IsEmpty()) co_return true;
  co_await BattleHost::Current().LoadSceneAdditive(scene);
  const std::string name = SceneNameOf(scene);
  if (!name.empty() && Service<Scenes>().IsLoaded(name)) co_return true;
  Log::Error("The scene {} of the map {} did not load", scene.ToString(), _mapSceneData.ToString());
  co_return false;
}
