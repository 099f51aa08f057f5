#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"

// Fills the scene of a play that has none of its own: with its map, and then with the HUD. The
// screen stays covered meanwhile.
class BattleScene final : public Component {
 public:
  // The scene's name. For the scene loader it is an empty scene.
  static constexpr std::string_view kName = "Battle";

  explicit BattleScene(Def<PlayData> play) : _play(std::move(play)) {}

 private:
  void OnCreated() override;
  void OnDestroyed() override { Uncover(); }
  void OnMapLoaded();
  void Uncover();

  Def<PlayData> _play;
};
