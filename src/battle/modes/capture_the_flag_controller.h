#pragma once

#include "battle/modes/flag_controller.h"
#include "engine/storage/asset.h"
#include "engine/storage/object_template.h"

// The two bases and their flags. A server awards the captures; a client tells its HUD what becomes
// of the flags. It shows nothing until the session activates it.
class CaptureTheFlagController final : public Component {
 public:
  void PlaceBases(Vector3 a, Vector3 b);
  // On the side that runs the match, at the start of each.
  void Activate();
  // Before the client says that it is ready.
  void ActivateClient();

  // Both are empty until the controller is activated.
  const Ref<FlagController>& FlagA() const { return _flagA; }
  const Ref<FlagController>& FlagB() const { return _flagB; }
  Vector3 SpawnAPosition() const { return _spawnA->Position(); }
  Vector3 SpawnBPosition() const { return _spawnB->Position(); }
  Vector3 FlagAPosition() const { return _flagA ? _flagA->Object().Position() : SpawnAPosition(); }
  Vector3 FlagBPosition() const { return _flagB ? _flagB->Object().Position() : SpawnBPosition(); }

 private:
  void RaiseFlags();
  FlagController& MakeFlag(GameTeam team, SceneObject& base, SceneObject& objective);
  Routine PaintBases();
  void FlagInObjective(FlagController& flag);

  Asset<ObjectTemplate> _flagTemplate;
  Ref<SceneObject> _spawnA, _spawnB;
  std::vector<Ref<Renderer>> _effectsTeamA, _effectsTeamB;
  // The colour of the viewer's own base, and of the enemy's.
  Color _teamAColor, _teamBColor;
  Ref<FlagController> _flagA, _flagB;
  FIELDS(_flagTemplate, _spawnA, _spawnB, _effectsTeamA, _effectsTeamB, _teamAColor, _teamBColor)
};
