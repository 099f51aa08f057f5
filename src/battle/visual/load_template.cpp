/*
 * Loads the bundles that hold a template and then the template itself, waiting for each in turn,
 * and returns null with a logged warning if either step fails.
 */
#include "battle/visual/load_template.h"

#include "core/assets/asset_manager.h"

RoutineOf<std::shared_ptr<ObjectTemplate>> LoadTemplate(AssetSystem::ObjectTemplateId id) {
  const auto claim = AssetSystem::AssetManager::LoadBundlesTask({id});
  co_await claim;
  Fault fault = claim->Exception();
  // After a failed claim no asset load is started, so the claim's own fault is logged.
  if (const auto load = fault ? nullptr : claim->LoadAssetTask(id)) {
    co_await load;
    fault = load->Exception();
    if (!fault) co_return load->Asset();
  }
  Log::Warning("The model {} could not be loaded: {}", id.ToString(),
               fault ? fault.Message() : "it is unknown");
  co_return nullptr;
}
