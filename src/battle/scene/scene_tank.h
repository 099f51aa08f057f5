#pragma once

#include "battle/bots/bot_difficulty.h"
#include "core/types/game_team.h"
#include "data/customs/tank_customs_data.h"
#include "data/tanks/tank_data.h"
#include "engine/world/component.h"

class ITankVisual;

// Marks a tank that was put into a scripted scene by hand; it stands beside its `TankController`. A
// scene with such tanks is played with them alone.
class SceneTank final : public Component {
 public:
  std::string Name() const { return TextOrEmpty(_name); }
  const Def<::TankData>& TankData() const { return _tankData; }
  GameTeam Team() const { return _team; }
  bool HideEnergybar() const { return _hideEnergybar; }
  // The first visual among the children. Without one, the definition's model is loaded.
  ITankVisual* Visual() const;

 private:
  void OnCreated() override;
  void OnStart() override;

  LocalizationKey _name;
  Def<::TankData> _tankData;
  GameTeam _team = GameTeam::A;
  Def<TankPatternData> _pattern;
  Def<TankDecalData> _decal;
  bool _hideEnergybar = false, _enableAI = false, _dontRespawn = false;
  bool _offlineLocalPlayer = false;  // The player drives it.
  BotDifficulty _dificult = BotDifficulty::Easy;
  FIELDS(_name, _tankData, _team, _pattern, _decal, _hideEnergybar, _enableAI, _dontRespawn,
         _offlineLocalPlayer, _dificult)
};
