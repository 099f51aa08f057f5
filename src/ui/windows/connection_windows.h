// What the player sees of the first connection.
#pragma once

#include "core/assets/asset_id.h"
#include "ui/widget.h"

namespace engine {
class AudioSource;
}
class PathNode;

// Plays a cutscene while the client connects, and goes to the menus when both are over.
class ConnectionRequiredWindow final : public ui::Widget {
 public:
  Event<> EventCutsceneEnded;

  // Set it before the first frame. The cutscene ends when the camera arrives at the node; without a
  // node it doesn't have to end.
  void SetCutscene(AssetSystem::SceneAssetId scene, std::string sceneName, PathNode* pathNode);
  void CutsceneEnded();

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  Routine Connect();
  void ConnectionSuccess() { Start(LeaveAfterCutscene()); }
  Routine LeaveAfterCutscene();

  bool _isAnimationEnd = false;
  std::optional<AssetSystem::SceneAssetId> _garageScene;
  Link<PathNode> _pathNode;
  std::string _sceneName;
  Optional<AudioSource> _audio;
  Ref<SceneObject> _waiting;
  FIELDS(_garageScene, _pathNode, _sceneName, _audio, _waiting)
};

// Tells the player how support knows them.
class ConnectionError final : public ui::Widget {
 private:
  void OnEnabled() override;

  Ref<Text> _idValue;
  Ref<SceneObject> _support;
  FIELDS(_idValue, _support)
};
