#pragma once

#include "core/app/scene_changer.h"
#include "core/app/singleton.h"
#include "core/device/build_info.h"

namespace Framework {

// The base of the application object. It outlasts all scenes, and changes them behind the fade
// overlay.
template <class T>
class AppBase : public AutoLoadManager<T>, public SceneChanger {
 public:
  static void Quit(bool fadeOut) { Self().QuitApplication(fadeOut); }
  // While it is set, a scene change holds before its fade-in.
  static bool ExtraLoading() { return Self()._extraLoading; }
  static void SetExtraLoading(bool hold) { Self()._extraLoading = hold; }
  static Framework::ScreenOverlay* ScreenOverlay() { return Self()._screenOverlay.Get(); }
  static std::string LastRunBuildNumber() { return ZRV::Core::BuildInfo::LastRunBuildNumber(); }
  // A scene change that is under way waits for it.
  static RoutineHandle LoadSceneAdditiveAsync(AssetSystem::SceneAssetId scene) {
    return Self().LoadAdditive(std::move(scene));
  }

 protected:
  AppBase() : SceneChanger(static_cast<Component&>(*this)) {}

 private:
  static AppBase& Self() { return *Ref<T>(AutoLoadManager<T>::Instance()); }

  FIELDS(_emptySceneName, _screenOverlay, _loadingIndicator, _WaitingIndicator)
};

}  // namespace Framework
