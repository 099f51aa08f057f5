#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/assets/asset_id.h"
#include "core/assets/bundles_load_task.h"
#include "engine/world/component.h"
#include "ui/windows/download_window.h"

// A model that stands on its object in the hall, such as a tank or a drone. While parts of it must
// still be fetched, the download window shows how far that is.
class StageModel final : public Component {
 public:
  struct Request {
    // Names the model in log messages.
    std::string name;
    // `assets` must all be on the device before `model`, which is one of them, is shown.
    std::vector<AssetSystem::AssetId> assets;
    AssetSystem::ObjectTemplateId model;
    DownloadWindow::DownloadType type = DownloadWindow::DownloadType::Tank;
    // Whether the player has to wait for the model.
    bool required = false;
  };

  // Replaces the model, and ends a load that is under way. `ended` runs once the model stands here,
  // or with null if it could not be loaded; it is skipped if the load is cancelled.
  void Load(Request request, std::function<void(SceneObject*)> ended);
  bool IsLoading() const { return _load.IsRunning(); }
  // Gives up a load under way.
  void Cancel() { _load.Stop(); }
  void Clear();

  // Null while there is none, or a new one is being fetched.
  SceneObject* Model() const { return _model.Get(); }

  // Shows the trail of a tank that stands still, as if it were driving.
  static void ShowTrails(SceneObject& tank);
  // Removes the trail's old particles, after the tank has been moved.
  void RestartTrails();

 private:
  Routine Fetch(Request request, std::function<void(SceneObject*)> ended);

  RoutineHandle _load;
  // Keeps the model's content loaded.
  AssetSystem::BundlesLoadTaskPtr _claim;
  Ref<SceneObject> _model;
};
