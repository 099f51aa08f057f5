/*
 * Puts one model at a time on the stage, through a routine that claims the asset bundles, waits
 * for them and builds the model as a child. Load stops the previous routine first, so its callback
 * is never reached. The claim is stored next to the model, and both are replaced together.
 */
#include "garage/display/stage_model.h"

#include "app/services.h"
#include "core/assets/asset_manager.h"
#include "engine/graphics/particle_system.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "garage/action_panel/buy_button_window.h"
#include "ui/screen_manager.h"

namespace {

// The download window, for as long as a load takes. The action panel is empty meanwhile.
class DownloadNotice {
 public:
  DownloadNotice(DownloadWindow::DownloadType type, bool required)
      : _window(ui::Get<DownloadWindow>()) {
    ShowActionPanel(false);
    _window->SetType(type);
    _window->Show();
    _window->DownloadRequired(required);
  }
  DownloadNotice(const DownloadNotice&) = delete;
  ~DownloadNotice() {
    if (_window) _window->Dismiss();
    ShowActionPanel(true);
  }

  void Update(const AssetSystem::BundlesLoadTask& claim) {
    if (_window) _window->UpdateProgress(claim.DownloadedBytes(), claim.DownloadSize());
  }

 private:
  static void ShowActionPanel(bool show) {
    if (const auto panel = ui::Find<BuyButtonWindow>()) panel->ContentActive(show);
  }

  Ref<DownloadWindow> _window;
};

}  // namespace

void StageModel::Load(Request request, std::function<void(SceneObject*)> ended) {
  _load.Stop();
  _load = Start(Fetch(std::move(request), std::move(ended)));
}

void StageModel::Clear() {
  Cancel();
  // The model goes before the claim, because the claim keeps the content it is made of loaded.
  if (_model) _model->DestroyNow();
  _claim = nullptr;
}

Routine StageModel::Fetch(Request request, std::function<void(SceneObject*)> ended) {
  const AssetSystem::BundlesLoadTaskPtr claim =
      AssetSystem::AssetManager::LoadBundlesTask(request.assets);
  // With everything on the device the old model stays until the new one can take its place.
  // Otherwise it goes at once, and the notice covers the wait.
  if (!AssetSystem::AssetManager::AreAssetIdsAvailable(request.assets)) {
    if (_model) _model->DestroyNow();
    std::optional<DownloadNotice> notice;
    // The notice lives until the end of this block, where its destructor dismisses the window and
    // brings the action panel back.
    if (App::ScreenManager()) notice.emplace(request.type, request.required);
    while (!claim->IsFinished()) {
      if (notice) notice->Update(*claim);
      co_await NextFrame{};
    }
  }
  co_await claim;
  const auto model = claim->Exception() ? nullptr : claim->LoadAsset(request.model);
  if (_model) _model->DestroyNow();
  _claim = claim;
  if (model)
    _model = &Instantiate(model->Root(), &Object());
  else
    Log::Warning("Cannot show {}: its model is missing", request.name);
  if (ended) ended(_model.Get());
}

void StageModel::ShowTrails(SceneObject& tank) {
  constexpr float kSpeed = 4;
  for (ParticleSystem* trail : tank.GetComponentsInChildren<ParticleSystem>()) {
    if (trail->rateOverDistance <= 0) continue;
    // A rate of 0.5 particles per unit becomes 2 per second. The distance rate is left at 0, so a
    // second call skips this trail instead of multiplying again.
    trail->rateOverTime = std::exchange(trail->rateOverDistance, 0) * kSpeed;
  }
}

void StageModel::RestartTrails() {
  if (!_model) return;
  for (ParticleSystem* trail : _model->GetComponentsInChildren<ParticleSystem>()) {
    if (!trail->IsEmitting()) continue;
    trail->Stop();
    trail->Clear();
    trail->Play();
  }
}
