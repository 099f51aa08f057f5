#pragma once

#include "battle/fwd.h"
#include "engine/world/component.h"

// One team's flag; its object is where the flag is.
class FlagController final : public Component {
 public:
  enum class FlagState { InSpawn, Stolen, Dropped };

  GameTeam Team() const { return _team; }
  FlagState State() const { return _state; }
  // Its carrier, while it is stolen.
  const Ref<TankController>& CapturedBy() const { return _capturedBy; }
  // Where the carrier must bring it.
  const Ref<SceneObject>& Objective() const { return _objective; }

  Event<> EventStateChanged;

 private:
  GameTeam _team = GameTeam::A;
  Ref<SceneObject> _objective;
  FlagState _state = FlagState::InSpawn;
  Ref<TankController> _capturedBy;
  FIELDS(_team, _objective)
};
