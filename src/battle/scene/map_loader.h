#pragma once

#include "core/assets/asset_id.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"

// Adds a map's three scenes to the loaded ones, in the order map, HUD, base, and makes the map the
// active scene. A scene that the definition leaves empty is passed over.
class MapLoader final : public Component {
 public:
  MapLoader() = default;
  explicit MapLoader(Def<MapSceneData> map) : _mapSceneData(std::move(map)) {}

  bool IsScenesLoaded() const { return _scenesLoaded; }
  bool HasFailed() const { return _failed; }

  // Exactly one of the two is raised, once.
  Event<> EventFinishedLoadingScenes, EventFailedLoadingScenes;

 private:
  void OnStart() override { Start(Load()); }
  Routine Load();
  RoutineOf<bool> Add(AssetSystem::SceneAssetId scene);

  Def<MapSceneData> _mapSceneData;
  bool _scenesLoaded = false, _failed = false;
  FIELDS(_mapSceneData)
};
