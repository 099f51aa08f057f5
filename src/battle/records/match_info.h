#pragma once

#include "battle/fwd.h"
#include "engine/netplay/wire.h"
#include "metagame/records/competition/match_config.h"

namespace TankNetwork {

// One match. Of these fields, a client is told only the play and the id.
struct MatchInfo {
  using MatchConfig = TankNetwork::MatchConfig;
  using MatchBotConfig = TankNetwork::MatchBotConfig;

  MatchInfo() = default;
  explicit MatchInfo(UniqueId playDataId) : PlayDataId(playDataId) {}

  void Serialize(NetworkWriter& writer) const { writer.Write(PlayDataId, BattleId); }
  void Deserialize(NetworkReader& reader) { reader.Read(PlayDataId, BattleId); }

  UniqueId BattleId, PlayDataId, CommanderId, CommanderStageId;
  std::optional<MatchConfig> Config;
  std::optional<MatchBotConfig> BotConfig;
  FIELDS(BattleId, PlayDataId, CommanderId, CommanderStageId, Config, BotConfig)
};

}  // namespace TankNetwork
