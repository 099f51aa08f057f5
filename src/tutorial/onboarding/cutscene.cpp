/*
 * Waits for the map's scenes, gathers the path and both cameras, and two seconds later is ready to
 * play. A request only sets a flag, which the next frame after that takes up. Playing hides the
 * HUD's canvases, may add nodes to the path and switches cameras; the end of the path undoes this,
 * unless the view is to stay.
 */
#include "tutorial/onboarding/cutscene.h"

#include "battle/scene/map_loader.h"
#include "engine/canvas/canvas.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Cutscene).Operation("StartCutscene", &Cutscene::StartCutscene);

void Cutscene::OnStart() {
  auto* map = World::Current().FindFirst<MapLoader>();
  if (map && !map->IsScenesLoaded())
    map->EventFinishedLoadingScenes.Bind(this, &Cutscene::FindParts);
  else
    FindParts();
}

void Cutscene::FindParts() {
  constexpr float kSeconds = 2;
  _flyPath = GetComponent<FlyPath>();
  _camera = GetComponent<Camera>();
  _camera->SetEnabled(false);
  _gameCamera = Camera::Main();
  _flyPath->EventFinishedPath.Bind(this, &Cutscene::EndCutscene);
  Invoke("Init", kSeconds, [this] { Init(); });
}

void Cutscene::Init() {
  _init = true;
  if (_playOnStart) StartCutscene();
}

void Cutscene::StartCutscene() {
  _startCutscene = true;
  // Raised with the request, so listeners may hear it before the flight begins.
  _cutSceneStarted.Raise();
}

void Cutscene::OnFrame() {
  // The order matters: before Init the flag isn't touched, so an early request is kept.
  if (_init && std::exchange(_startCutscene, false)) PlayCutscene();
}

void Cutscene::SwitchCameras(Camera& from, Camera& to) {
  // The new camera goes on before the old one goes off, so there is no moment without either.
  to.SetEnabled(true);
  from.SetEnabled(false);
}

void Cutscene::SetCanvasStatus(bool shown) {
  GameHud* hud = GameHud::Find();
  if (shown)
    _gameCanvases.Show();
  else if (hud)
    _gameCanvases.Hide(hud->Object());
}

PathNode& Cutscene::BlendNode(const PathNode& like) {
  PathNode& node = _flyPath->CreateNode();
  node.SetSpeedMultiplier(like.SpeedMultiplier());
  node.SetWaitTime(like.WaitTime());
  node.Object().SetPosition(_gameCamera->Object().Position());
  node.Object().SetRotation(_gameCamera->Object().Rotation());
  _blendNodes.emplace_back(&node);
  return node;
}

void Cutscene::PlayCutscene() {
  if (_disablePlayerInput) SetCanvasStatus(false);
  if (_gameCamera) {
    if (_endInterpolateTransaction)
      _flyPath->AddNodeLast(BlendNode(*_flyPath->ControlPoints().back()));
    if (_startInterpolateTransaction)
      _flyPath->AddNodeFirst(BlendNode(*_flyPath->ControlPoints().front()));
    // The path is built anew only when nodes were added. Both take the camera's place as it is
    // now, even the one for the end.
    if (!_blendNodes.empty()) _flyPath->GeneratePath();
    SwitchCameras(*_gameCamera, *_camera);
  }
  _flyPath->PlayForward(true);
}

void Cutscene::EndCutscene() {
  // The exchange empties the list first, so a second end finds no nodes to remove again.
  for (const Ref<PathNode>& node : std::exchange(_blendNodes, {})) {
    if (!node) continue;
    _flyPath->RemoveNode(*node);
    node->Object().Destroy();
  }
  if (!_dontRestoreCameraOnFinish) {
    if (_gameCamera) SwitchCameras(*_camera, *_gameCamera);
    if (_disablePlayerInput) SetCanvasStatus(true);
  }
  // Comes last, so listeners find the cameras already switched back.
  _cutSceneEnded.Raise();
}
