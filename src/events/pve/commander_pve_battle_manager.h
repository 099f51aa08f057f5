#pragma once

#include <optional>

#include "battle/records/match_info.h"
#include "engine/world/component.h"

// For debugging: while this component is active, it writes the match of a stage into the battle
// server's log in every frame. The game itself never creates it.
class CommanderPVEBattleManager final : public Component {
 public:
  std::optional<TankNetwork::MatchInfo> MatchInfo;

 private:
  void OnFrame() override;
};
