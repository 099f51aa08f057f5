/*
 * Runs scene changes, additive loads and fades as routines on the host component. Change calls
 * LeaveScene, AwaitReadiness, Activate and Settle in that order, between BeginChange and
 * EndChange. Changes may overlap, so _changes counts them, and the loader's background priority,
 * which they share, is restored only by the last to end. Additive loads keep a count of their own,
 * which holds back the opening of the screen.
 */
#include "core/app/scene_changer.h"

#include "core/assets/asset_manager.h"
#include "core/device/quit_util.h"
#include "engine/base/scope_exit.h"

namespace Framework {
namespace {

using AssetSystem::AssetManager;
using AssetSystem::SceneAssetId;

// A load whose activation is held back does not become done, so AwaitReadiness goes on from this
// progress instead.
constexpr float kReadyToActivate = 0.9f;

LoadPriority& BackgroundPriority() { return Service<Loader>().backgroundPriority; }

}  // namespace

void SceneChanger::SetShowLoadingIndicator(bool show) {
  if (_loadingIndicator) _loadingIndicator->SetActive(show);
}

RoutineHandle SceneChanger::LoadSceneAsync(SceneAssetId scene, SceneChange change) {
  return _host.Start(Change(std::move(scene), std::move(change)));
}

RoutineHandle SceneChanger::LoadAdditive(SceneAssetId scene) {
  return _host.Start(AddScene(std::move(scene)));
}

void SceneChanger::InitialFadeFromBlack() {
  _screenOverlay->SetColor(Color::Black());
  _host.Start(OpenAfterAdditiveLoads());
}

void SceneChanger::QuitApplication(bool fadeOut) {
  fadeOut ? void(_host.Start(FadeAndQuit())) : ZRV::AppQuitter::QuitUtil::Quit();
}

Routine SceneChanger::Change(SceneAssetId scene, SceneChange change) {
  const auto claim = co_await AssetManager::LoadBundlesTask({scene});
  if (claim->Exception())
    co_return Log::Warning("Scene bundles load faulted: {}", claim->Exception().ToString());
  {
    bool succeeded = false;
    BeginChange();
    // Also runs on an early co_return or when the routine is stopped, so the count and the
    // priority are restored on those ways too.
    ScopeExit end([&] { Guarded("The end of a scene change", [&] { EndChange(succeeded); }); });

    co_await LeaveScene(change);
    const auto load = claim->LoadSceneTask(scene, LoadSceneMode::Single);
    if (!load)
      co_return Log::Warning("Scene load faulted: the bundle of {} is gone", scene.ToString());
    load->SetAllowSceneActivation(false);
    co_await AwaitReadiness(*load, change);
    // Activation is not allowed yet, so a load that is done here has failed.
    if (load->Operation().IsDone())
      co_return Log::Warning("Scene load faulted: {}", load->Operation().ErrorText());

    co_await Activate(load, change);
    co_await Settle(change);
    // Runs as a routine of its own, so this change ends without waiting for the delay or the fade.
    if (change.fadeIn) _host.Start(FadeIn(change.fadeOutDelay));
    succeeded = true;
  }
  // Only a successful change gets here, and EndChange has already run at the end of the block
  // above.
  OnSceneLoadEnded();
}

Routine SceneChanger::LeaveScene(const SceneChange& change) {
  if (!change.unloadCurrentFirst) {
    // This fade is not awaited: the load starts beside it, and AwaitReadiness watches for its end.
    change.fadeOut ? void(_screenOverlay->FadeToBlack())
                   : Hurry(change.loaded && change.showsLoading);
    co_return;
  }
  if (change.fadeOut)
    co_await _screenOverlay->FadeToBlack();
  else
    _screenOverlay->SetColor(Color::Black());
  Hurry(true);
  Service<Scenes>().Load(_emptySceneName);
  co_await NextFrame{};
}

Routine SceneChanger::AwaitReadiness(SceneLoadTask& load, const SceneChange& change) {
  // True only if LeaveScene started a fade without waiting for it.
  bool fading = change.fadeOut && !change.unloadCurrentFirst;
  for (float reported = 0; !load.Operation().IsDone();) {
    const float progress = load.Progress();
    // Reports changes only: progress of 0, 0.3, 0.3 and 0.9 makes two calls, with 0.3 and 0.9.
    if (std::exchange(reported, progress) != progress && change.progress) change.progress(progress);
    if (fading && !_screenOverlay->IsFading()) {
      fading = false;
      Hurry(change.loaded && change.showsLoading);
    }
    // Both are needed: activating during the fade would swap the scenes while the old one is still
    // visible.
    if (progress >= kReadyToActivate && !fading) break;
    co_await NextFrame{};
  }
}

Routine SceneChanger::Activate(std::shared_ptr<SceneLoadTask> load, const SceneChange& change) {
  // Without a loaded callback the waiting indicator shows; with one the loading indicator does,
  // and this one joins it only if IsWaiting says so.
  if (_WaitingIndicator && change.showsLoading && (!change.loaded || IsWaiting()))
    _WaitingIndicator->SetActive(true);
  Hurry(change.loaded && change.showsLoading);
  if (change.fadeIn) _screenOverlay->SetColor(Color::Black());
  // The event is raised before the new objects start; the task would end only afterwards.
  if (change.loaded) load->Operation().Completed.Bind(&_host, change.loaded);
  load->SetAllowSceneActivation(true);
  co_await load;
}

Routine SceneChanger::Settle(const SceneChange& change) {
  co_await ReleaseUnusedAssetsAsync();
  co_await NextFrame{};
  // Comes after activation, so objects of the new scene can still start additive loads or set
  // _extraLoading to hold the screen black.
  co_await WaitWhile([this] { return _additiveScenesLoading > 0 || _extraLoading; });
  if (change.progress) change.progress(1);
  co_await NextFrame{};
}

Routine SceneChanger::AddScene(SceneAssetId scene) {
  ++_additiveScenesLoading;
  // Counts down on failure as well; otherwise the routines that wait for zero would never open the
  // screen.
  ScopeExit count([this] { --_additiveScenesLoading; });
  const auto claim = co_await AssetManager::LoadBundlesTask({scene});
  if (claim->Exception())
    co_return Log::Warning("Scene load faulted: {}", claim->Exception().ToString());
  co_await claim->LoadSceneTask(scene, LoadSceneMode::Additive);
}

Routine SceneChanger::FadeIn(float delay) {
  if (delay > 0) co_await Seconds{delay};
  OpenScreen();
}

Routine SceneChanger::OpenAfterAdditiveLoads() {
  // Additive loads that are started later in this frame are then counted too.
  co_await NextFrame{};
  co_await WaitWhile([this] { return _additiveScenesLoading > 0; });
  _screenOverlay->FadeFromBlack();
}

Routine SceneChanger::FadeAndQuit() {
  co_await _screenOverlay->FadeToBlack();
  ZRV::AppQuitter::QuitUtil::Quit();
  _screenOverlay->FadeFromBlack();  // The player may bring the game back from the background.
}

void SceneChanger::BeginChange() {
  // Only the first of overlapping changes saves the priority; a second would save the lowered or
  // raised value as if it were the original.
  if (_changes++ == 0) _priorityBefore = BackgroundPriority();
  BackgroundPriority() = LoadPriority::BelowNormal;
}

void SceneChanger::EndChange(bool succeeded) {
  if (--_changes > 0 || World::Current().IsQuitting()) return;
  BackgroundPriority() = _priorityBefore;
  // After a success FadeIn opens the screen, or the caller does if fadeIn is off. A failed last
  // change must do it here, or the player would stay in the dark.
  if (succeeded || !_host.IsActiveAndEnabled()) return;
  _screenOverlay->IsScreenOpen() ? HideIndicators() : OpenScreen();
}

void SceneChanger::Hurry(bool showIndicator) {
  SetShowLoadingIndicator(showIndicator);
  BackgroundPriority() = LoadPriority::High;
}

void SceneChanger::HideIndicators() {
  SetShowLoadingIndicator(false);
  if (_WaitingIndicator) _WaitingIndicator->SetActive(false);
}

void SceneChanger::OpenScreen() {
  HideIndicators();
  _screenOverlay->FadeFromBlack();
}

}  // namespace Framework
