#pragma once

#include "core/paths/fly_path.h"
#include "tutorial/onboarding/onboarding_switches.h"

class GameCamera;

// Shows a flight through a camera of its own, and hands back to the battle's camera at the end. It
// stands beside its `FlyPath` and its camera.
class Cutscene final : public Component {
 public:
  // If not everything is ready yet, the cutscene starts later.
  void StartCutscene();
  // Whether the HUD stays away meanwhile.
  void SetPlayerInput(bool disable) { _disablePlayerInput = disable; }
  void SwitchCameras(Camera& from, Camera& to);
  void PlayCutscene();
  void EndCutscene();
  void SetCanvasStatus(bool shown);
  void Init();

  Hook<> _cutSceneStarted, _cutSceneEnded;

 private:
  void OnStart() override;
  void OnFrame() override;
  void FindParts();
  // A copy of a node at the place of the battle's camera.
  PathNode& BlendNode(const PathNode& like);

  Ref<FlyPath> _flyPath;
  Ref<Camera> _camera, _gameCamera;
  HiddenCanvases _gameCanvases;
  std::vector<Ref<PathNode>> _blendNodes;  // The nodes that were made for the present showing.
  bool _startCutscene = false, _init = false;

  bool _playOnStart = false, _disablePlayerInput = true, _dontRestoreCameraOnFinish = false;
  // The flight begins, or ends, where the battle's camera stands.
  bool _startInterpolateTransaction = false, _endInterpolateTransaction = false;
  FIELDS(_cutSceneStarted, _cutSceneEnded, _playOnStart, _disablePlayerInput,
         _dontRestoreCameraOnFinish, _startInterpolateTransaction, _endInterpolateTransaction)
};
