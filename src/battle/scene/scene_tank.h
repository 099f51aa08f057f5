#pragma once

#include "core/types/game_team.h"
#include "data/tanks/tank_data.h"
#include "engine/base/pending.h"
#include "engine/world/component.h"

// Marks a tank that was put into a scripted scene by hand; it stands beside its `TankController`. A
// scene with such tanks is played with them alone.
class SceneTank final : public Component {
 public:
  std::string Name() const { return TextOrEmpty(_name); }
  const Def<::TankData>& TankData() const { return _tankData; }
  GameTeam Team() const { return _team; }
  bool HideEnergybar() const { return _hideEnergybar; }

 private:
  void OnCreated() override { Pending("the drivers and looks of scene tanks"); }

  LocalizationKey _name;
  Def<::TankData> _tankData;
  GameTeam _team = GameTeam::A;
  bool _hideEnergybar = false;
  FIELDS(_name, _tankData, _team, _hideEnergybar)
};
