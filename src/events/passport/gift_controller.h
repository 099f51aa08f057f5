#pragma once

#include <functional>

#include "app/managers.h"
#include "core/assets/asset_id.h"
#include "core/definitions/def.h"
#include "ui/fwd.h"

class PassPortUIData;

// Opens the battle pass, and loads those of its looks that lie in bundles. A failed load is only
// logged, and the next call tries again. It lives with the garage.
class GiftController final : public Component {
 public:
  void OpenPassport();
  // The callback runs only for an asset that exists and is a season's theme.
  void GetPassPortUI(const AssetSystem::DefinitionAssetId& id,
                     std::function<void(Def<PassPortUIData>)> callback);
  // Places a copy of a window's template below `parent`, and passes its window to `loaded`.
  static Routine LoadGift(AssetSystem::ObjectTemplateId id, Ref<SceneObject> parent,
                          std::function<void(GameScreen::Window&)> loaded);

 private:
  static Routine LoadDefinitionAsset(AssetSystem::AssetId id,
                                     std::function<void(const std::shared_ptr<Resource>&)> loaded);
};
