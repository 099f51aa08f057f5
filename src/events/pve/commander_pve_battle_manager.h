#pragma once

#include <optional>

#include "battle/records/match_info.h"
#include "engine/world/component.h"

// For tracing the match of a stage: while this is active, it writes the match into the battle
// server's log in every frame. The game itself puts it nowhere.
class CommanderPVEBattleManager final : public Component {
 public:
  std::optional<TankNetwork::MatchInfo> MatchInfo;

 private:
  void OnFrame() override;
};
