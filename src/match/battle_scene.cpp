/*
 * Loads the play's map, builds the HUD once the map is there, and lifts the loading cover after
 * success, failure or destruction.
 */
#include "match/battle_scene.h"

#include "app/scenes.h"
#include "app/session.h"
#include "battle/scene/map_loader.h"
#include "data/modes/play_data.h"
#include "engine/world/world.h"
#include "match/hud/game_hud.h"
#include "ui/build.h"

void BattleScene::OnCreated() {
  App::SetExtraLoading(true);
  MapLoader& map = Object().AddComponent<MapLoader>(_play->MapSceneData());
  map.EventFinishedLoadingScenes.Bind(this, &BattleScene::OnMapLoaded);
  map.EventFailedLoadingScenes.Bind(this, &BattleScene::Uncover);
}

void BattleScene::OnMapLoaded() {
  ui::Build<GameHud>();
  Uncover();
}

void BattleScene::Uncover() {
  // Destruction can also come while the application shuts down.
  if (App::IsValid() && !World::Current().IsQuitting()) App::SetExtraLoading(false);
}
