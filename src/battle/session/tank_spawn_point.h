#pragma once

#include <optional>

#include "battle/fwd.h"
#include "engine/world/component.h"

// A place on the map where tanks of one team appear; `None` serves all.
class TankSpawnPoint final : public Component {
 public:
  static constexpr double kBusySeconds = 5.1;

  GameTeam Team() const { return _team; }
  void SetTeam(GameTeam team) { _team = team; }

  // Makes it busy for a while.
  SceneObject& Pick();
  bool IsInUse() const;

 private:
  std::optional<GameTime> _pickTime;
  GameTeam _team = GameTeam::None;
  FIELDS(_team)
};
