#pragma once

#include <vector>

#include "battle/fwd.h"
#include "battle/modes/ranking.h"
#include "engine/netplay/network_object.h"

// The clock and the scoreboard of a match; one stands in every battle scene. The side with
// authority counts down through the waiting phase and the playing time, and ends the match. Once a
// second clock, ranking and team scores go to the clients, which hand them to their HUD.
class GameStatus final : public NetworkObject {
 public:
  using PlayerScore = TankNetwork::PlayerScore;

  // Starts the clock.
  void SetupGame(const TankNetwork::GameRulesInfo& rules);
  // Offline: feeds the HUD as a server would, for as long as the clock runs.
  void SimulateNetwork();
  void ResetStatus(const TankNetwork::GameRulesInfo& rules);
  // With a delay, this only sets the clock to that many seconds.
  void EndGame(int delay);

  // Whole seconds left, with the waiting phase. Only a server can set it.
  int GameTime() const { return _gameTime; }
  void SetGameTime(int seconds);
  // Seconds since the start.
  float CurrentTime() const { return static_cast<float>(_totalTime) - _floatTime; }
  // The waiting phase is over.
  bool IsGameRolling() const { return CurrentTime() > static_cast<float>(_waitTime); }

  void SyncScores();
  // The best first, as of the last `SyncScores`.
  const std::vector<PlayerScore>& Scores() const { return _scores; }
  // Called on a client with the final scores.
  void UpdateScores(std::span<const PlayerScore> scores);

  std::string_view SceneName() const override { return "GameStatus"; }
  int StateChannel() const override { return Channel::kUnreliable; }
  float SendInterval() const override { return 1; }
  void Serialize(NetworkWriter& writer, bool initial) override;
  void Deserialize(NetworkReader& reader, bool initial) override;
  void OnStartClient() override;

 private:
  void OnCreated() override;
  void OnPhysics() override;

  void SetClock(int seconds);
  void Wind(const TankNetwork::GameRulesInfo& rules);
  void Replicate();
  void CollectClients();
  void CollectStatistics(const PlayerStatsController& statistics);

  std::vector<Contender> _contenders;
  std::vector<PlayerScore> _scores;
  bool _counting = false, _simulatesNetwork = false;
  int32_t _gameTime = 0, _waitTime = 0, _totalTime = 0;
  float _floatTime = 0;
  NetworkWriter _offlineRecord;
};
