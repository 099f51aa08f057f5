/*
 * Opens the battle pass screen and loads pass assets out of their bundles, handing each result to
 * a callback. Both loaders share one routine, which waits for the bundles and calls back only if
 * the asset was found. GetPassPortUI starts that routine itself, while LoadGift returns it to the
 * caller.
 */
#include "events/passport/gift_controller.h"

#include "app/services.h"
#include "core/assets/asset_manager.h"
#include "core/assets/bundles_load_task.h"
#include "data/themes/pass_port_ui_data.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "events/passport/passport_window.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(GiftController);

void GiftController::OpenPassport() { App::ScreenManager()->ShowScreen(Screens::Passport); }

void GiftController::GetPassPortUI(const AssetSystem::DefinitionAssetId& id,
                                   std::function<void(Def<PassPortUIData>)> callback) {
  Start(LoadDefinitionAsset(
      id, [callback = std::move(callback)](const std::shared_ptr<Resource>& asset) {
        // An asset of another type gives null here and is dropped without a log entry.
        const auto theme = std::dynamic_pointer_cast<PassPortUIData>(asset);
        if (theme && callback) callback(theme.get());
      }));
}

Routine GiftController::LoadGift(AssetSystem::ObjectTemplateId id, Ref<SceneObject> parent,
                                 std::function<void(GameScreen::Window&)> loaded) {
  return LoadDefinitionAsset(
      id, [parent, loaded = std::move(loaded)](const std::shared_ptr<Resource>& asset) {
        const auto original = std::dynamic_pointer_cast<ObjectTemplate>(asset);
        // The parent is tested after the wait, just before the copy is placed, and not when the
        // load is requested.
        if (!original || !parent) return;
        SceneObject& copy = Instantiate(original->Root(), parent.Get());
        if (auto* window = copy.GetComponent<GameScreen::Window>()) loaded(*window);
      });
}

Routine GiftController::LoadDefinitionAsset(
    AssetSystem::AssetId id, std::function<void(const std::shared_ptr<Resource>&)> loaded) {
  const auto bundles = AssetSystem::AssetManager::LoadBundlesTask({id});
  co_await bundles;
  // Failed bundles and an asset missing from them both end as null, and so in the same warning.
  const auto asset = bundles->Exception() ? nullptr : bundles->LoadAsset(id);
  if (!asset) co_return Log::Warning("Cannot load {} for the battle pass", id.ToString());
  loaded(asset);
}
