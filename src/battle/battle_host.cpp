/*
 * Holds the defaults that need more than the header includes: finding the service, an empty list
 * of clan cards, and loading a scene beside those already present.
 */
#include "battle/battle_host.h"

#include "core/assets/asset_manager.h"
#include "core/assets/bundles_load_task.h"
#include "engine/loading/scenes.h"
#include "engine/world/world.h"
#include "metagame/records/clans/clan_store.h"

BattleHost& BattleHost::Current() { return Service<BattleHost>(); }

std::span<const HandlerResponses::Clans::ClanUserCard> BattleHost::ClanCards() const { return {}; }

Routine BattleHost::LoadSceneAdditive(AssetSystem::SceneAssetId scene) {
  const auto claim = co_await AssetSystem::AssetManager::LoadBundlesTask({scene});
  // If the bundles fail, the routine ends without a scene and does not tell its caller. `claim` is
  // held until the scene has loaded.
  if (!claim->Exception()) co_await claim->LoadSceneTask(scene, LoadSceneMode::Additive);
}
