/*
 * Runs a cutscene and the server sync side by side and leaves for the menus once both are done.
 * Either may finish first: the sync starts the leaving routine, which then waits for the flag that
 * the end of the cutscene sets. A second window shows the player's id.
 */
#include "ui/windows/connection_windows.h"

#include "core/paths/fly_path.h"
#include "engine/audio/audio_source.h"
#include "engine/canvas/text/text.h"
#include "engine/loading/scenes.h"
#include "engine/world/component_class.h"
#include "ui/screen_hooks.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ConnectionRequiredWindow);
REGISTER_COMPONENT(ConnectionError);

namespace {

ui::ConnectionHost& Host() { return Service<ui::ConnectionHost>(); }

}  // namespace

void ConnectionRequiredWindow::SetCutscene(AssetSystem::SceneAssetId scene, std::string sceneName,
                                           PathNode* pathNode) {
  _garageScene = std::move(scene);
  _sceneName = std::move(sceneName);
  _pathNode = pathNode;
}

void ConnectionRequiredWindow::Wire(Wiring& w) { w.StartsHidden(_waiting); }

void ConnectionRequiredWindow::OnStart() { Start(Connect()); }

Routine ConnectionRequiredWindow::Connect() {
  if (_garageScene) co_await Host().LoadSceneAdditiveAsync(*_garageScene);
  if (!_sceneName.empty()) Service<Scenes>().SetActive(_sceneName);
  // The camera may have arrived while the scene was loading.
  if (_pathNode && !_pathNode->HasArrived())
    _pathNode->EventOnArrive.Bind(this, &ConnectionRequiredWindow::CutsceneEnded);
  else
    CutsceneEnded();
  // Bound before the resync is requested, so its result can't be missed, and only once, so a later
  // sync doesn't start the leaving again.
  Host().ServerSyncDone().BindOnce(this, &ConnectionRequiredWindow::ConnectionSuccess);
  co_await Seconds{2};
  Host().ResyncServer();
}

void ConnectionRequiredWindow::CutsceneEnded() {
  Log::Info("EventCutsceneEnded");
  _isAnimationEnd = true;
  Host().SetConnectSilent(false);
  EventCutsceneEnded.Raise();
}

Routine ConnectionRequiredWindow::LeaveAfterCutscene() {
  if (_audio) _audio->SetEnabled(true);
  // Passes at once if the cutscene ended before the sync did.
  co_await WaitUntil([this] { return _isAnimationEnd; });
  co_await Seconds{0.5};
  if (_audio) _audio->SetEnabled(false);
  // Shown before the menus are requested, to cover the change.
  _waiting->SetActive(true);
  Host().GoToMenus();
}

void ConnectionError::OnEnabled() {
  _idValue->SetText(Host().ShownId());
  _support->SetActive(!_idValue->GetText().empty());  // There is no id before the first sign-in.
}
