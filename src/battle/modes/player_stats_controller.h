#pragma once

#include <memory>
#include <vector>

#include "battle/fwd.h"
#include "core/types/unique_id.h"
#include "engine/base/ordered_map.h"
#include "engine/world/component.h"

// Keeps who died when, and when each player last killed somebody. The one-life modes and the bounty
// war are ranked by this. It also ends a one-life match that is decided. It does nothing until the
// side with authority calls `Init`.
class PlayerStatsController final : public Component {
 public:
  struct PlayerStats {
    static constexpr int kAlive = 10;
    bool IsAlive() const { return deathOrder == kAlive; }

    bool isBot = false;
    UniqueId userId;
    std::shared_ptr<TankNetwork::BattleProfile> userProfile;
    int deathOrder = kAlive;  // 1 for the first death of the match.
  };

  void Init();
  void PlayerDied(const BattleParticipant& victim);
  void PlayerKill(const BattleParticipant& killer);

  const std::vector<PlayerStats>& PlayerList() const { return _playersList; }
  // The times of the last kills, by player id, in ticks of the game's clock.
  const OrderedMap<int16_t, int64_t>& PlayersKillTimestampList() const { return _killTimestamps; }

 private:
  void OnPhysics() override;

  void Refresh();
  void ScoreSurvivors();
  PlayerStats* Find(int16_t playerId);
  int CountAlive(GameTeam team) const;
  void EndIfDecided();

  std::vector<PlayerStats> _playersList;
  OrderedMap<int16_t, int64_t> _killTimestamps;
  int _deathOrder = 0;
  bool _isServer = false, _decided = false;
};
