// How the application gets from one scene to the next:
//   1. fetch the scene's bundles; a failure here changes nothing
//   2. fade to black, while the scene loads with its activation held back
//   3. activate it, and release the assets that nothing uses any more
//   4. wait for additive loads and for `ExtraLoading`, then fade in
// A change that fails or is stopped after 1 still opens the screen again.
#pragma once

#include "core/app/screen_overlay.h"
#include "core/assets/asset_id.h"

namespace engine {
enum class LoadPriority;
}
namespace AssetSystem {
class BundlesLoadTask;
}

namespace Framework {

class SceneLoadTask;

struct SceneChange {
  // Runs after the new objects' `OnCreated`, before their `OnStart`.
  std::function<void()> loaded;
  std::function<void(float)> progress;
  bool unloadCurrentFirst = false;
  bool fadeOut = true;
  float fadeOutDelay = 0;  // Game time that the screen stays black after the load.
  bool fadeIn = true;
  bool showsLoading = true;  // Else the screen is only black while the scene loads.
};

// The part of `AppBase` that is the same for every application class.
class SceneChanger {
 public:
  bool ChangingScene() const { return _changes > 0; }
  bool ShowLoadingIndicator() const {
    return _loadingIndicator && _loadingIndicator->ActiveInHierarchy();
  }
  void SetShowLoadingIndicator(bool show);
  bool IsAudioMuted() const { return false; }

 protected:
  explicit SceneChanger(Component& host) : _host(host) {}
  virtual ~SceneChanger() = default;

  // Whether the waiting indicator shows also in a change that has a `loaded` callback.
  virtual bool IsWaiting() const { return false; }
  // A change has come to its end; the fade-in may still be to come.
  virtual void OnSceneLoadEnded() {}

  // Changes are not queued: two of them run side by side.
  RoutineHandle LoadSceneAsync(AssetSystem::SceneAssetId scene, SceneChange change = {});
  RoutineHandle LoadAdditive(AssetSystem::SceneAssetId scene);
  void InitialFadeFromBlack();
  void QuitApplication(bool fadeOut);

  std::string _emptySceneName = "EmptyScene";
  Ref<Framework::ScreenOverlay> _screenOverlay;
  Ref<SceneObject> _loadingIndicator, _WaitingIndicator;
  bool _extraLoading = false;

 private:
  Routine Change(AssetSystem::SceneAssetId scene, SceneChange change);
  Routine LeaveScene(const SceneChange& change);
  Routine AwaitReadiness(SceneLoadTask& load, const SceneChange& change);
  Routine Activate(std::shared_ptr<SceneLoadTask> load, const SceneChange& change);
  Routine Settle(const SceneChange& change);
  Routine AddScene(AssetSystem::SceneAssetId scene);
  Routine FadeIn(float delay);
  Routine OpenAfterAdditiveLoads();
  Routine FadeAndQuit();
  void BeginChange();
  void EndChange(bool succeeded);
  void Hurry(bool showIndicator);
  void HideIndicators();
  void OpenScreen();

  Component& _host;
  int _changes = 0, _additiveScenesLoading = 0;
  LoadPriority _priorityBefore{};
};

}  // namespace Framework
