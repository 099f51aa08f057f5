/*
 * Keeps the match clock and the ranked scores. On the side with authority OnPhysics counts the
 * time down, and EndGame stops the clock, ranks the players and reports the result. Serialize
 * ranks them anew for each record, and Deserialize brings the record's clock and scores to the
 * HUD. After SimulateNetwork, Replicate sends a record through the same two methods locally, so
 * the HUD is fed in the same way without a network.
 */
#include "battle/modes/game_status.h"

#include "battle/hud.h"
#include "battle/modes/player_stats_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(GameStatus);

// Inputs are held back from the start, until the first physics step decides by the clock.
void GameStatus::OnCreated() { Session().SetStopRegisteringInputs(true); }

void GameStatus::OnStartClient() { Hud().ShowGameTime(); }

void GameStatus::SetupGame(const TankNetwork::GameRulesInfo& rules) {
  Wind(rules);
  _counting = true;
}

void GameStatus::ResetStatus(const TankNetwork::GameRulesInfo& rules) {
  Wind(rules);
  _counting = _simulatesNetwork = false;
  Hud().UpdateGameTime(_gameTime);
}

void GameStatus::Wind(const TankNetwork::GameRulesInfo& rules) {
  _waitTime = rules.WaitTimeSeconds();
  // The clock includes the wait: 5 seconds before a match of 180 make 185.
  _totalTime = rules.TimeSeconds() + _waitTime;
  SetClock(_totalTime);
}

// Both values must change together, since the next counted step derives `_gameTime` from
// `_floatTime` and would undo a change made to the first alone.
void GameStatus::SetClock(int seconds) {
  _gameTime = seconds;
  _floatTime = static_cast<float>(seconds);
}

void GameStatus::SetGameTime(int seconds) {
  if (Session().IsServerActive()) SetClock(seconds);
}

void GameStatus::OnPhysics() {
  // With a total of 185 and a wait of 5, inputs are blocked while the clock shows more than 180.
  // This stands before the check for authority, so a client applies it to the times it has
  // received.
  Session().SetStopRegisteringInputs(_gameTime > _totalTime - _waitTime);
  if (!Session().HasAuthority()) return;
  MarkDirty();
  if (!_counting) return;

  _floatTime -= Clock::kPhysicsStep;
  // Rounding down turns -0.01 into -1, so the match ends just after zero. Cutting off the fraction
  // would keep the clock at 0 for another second.
  const int before = std::exchange(_gameTime, FloorToInt(_floatTime));
  if (_gameTime < 0)
    EndGame(0);
  else if (_simulatesNetwork && _gameTime != before)
    Replicate();
}

void GameStatus::EndGame(int delay) {
  TankNetworkManager& session = Session();
  if (!session.HasAuthority()) return;
  // A delay of 1 or more only resets the clock, and the countdown then ends the match if it is
  // running.
  if (delay >= 1) return SetClock(delay);

  // Counting stops first, or the next step would end the match again.
  _counting = _simulatesNetwork = false;
  SetClock(0);
  session.IntegralWarFinished(session.IsServerActive());
  SyncScores();

  // A copy, since the end of a match may take this scene away.
  std::vector<PlayerScore> result = _scores;
  if (const auto* rules = session.GameRules(); rules && rules->CanRespawn()) {
    // Where players can respawn, those who have left are dropped from the result. The loop below
    // relies on this when it uses FindClient without a check.
    std::erase_if(result,
                  [&](const PlayerScore& score) { return !session.FindClient(score.playerId); });
    for (PlayerScore& score : result) {
      const Ref<TankController>& tank = session.FindClient(score.playerId)->TankController;
      score.holdIntegralBuff = tank && tank->PossessIntegralBooster();
    }
  }
  session.NotifyBattleFinished(session.IsServerActive(), result);
}

void GameStatus::SyncScores() {
  const TankNetwork::GameRulesInfo* rules = Session().GameRules();
  if (!rules) return;
  const Ref<PlayerStatsController>& statistics = Session().StatsController();
  RankingRule rule = RankingRuleOf(rules->Mode());
  // Without statistics a match with one life can't be ranked, so the earlier scores stay, while a
  // bounty war is ranked by the default rule from the clients. After these two lines, the rules
  // that read the statistics are sure to have them.
  if (!statistics && rule == RankingRule::OneLife) return;
  if (!statistics && rule == RankingRule::BountyWar) rule = RankingRule::Default;

  _contenders.clear();
  if (rule == RankingRule::OneLife || rule == RankingRule::BountyWar)
    CollectStatistics(*statistics);
  else
    CollectClients();
  Rank(_contenders, rule);
  _scores.clear();
  for (const Contender& contender : _contenders) _scores.push_back(contender.score);
}

void GameStatus::CollectClients() {
  for (const auto& client : Session().ValidClients()) {
    Contender contender{.score = PlayerScore::Of(*client->UserProfile),
                        .timestamp = client->UserProfile->UpdateIntegralTimestamp()};
    contender.score.holdIntegralBuff =
        Session().IsIntegralWarMode() && client->TankController->PossessIntegralBooster();
    _contenders.push_back(contender);
  }
}

void GameStatus::CollectStatistics(const PlayerStatsController& statistics) {
  for (const PlayerStatsController::PlayerStats& player : statistics.PlayerList()) {
    const PlayerScore score = PlayerScore::Of(*player.userProfile);
    // A living player gets the largest int in place of a death order, so no death order is above
    // his.
    _contenders.push_back(
        {score, player.IsAlive() ? std::numeric_limits<int>::max() : player.deathOrder,
         statistics.PlayersKillTimestampList().ValueOr(score.playerId, Contender::kNever)});
  }
}

void GameStatus::UpdateScores(std::span<const PlayerScore> scores) {
  // An empty list leaves the HUD's scores as they are.
  if (!scores.empty()) Hud().UpdateScores(scores);
}

void GameStatus::Serialize(NetworkWriter& writer, bool) {
  SyncScores();
  const auto& teams = Session().TeamScores();
  // Deserialize must read these values in the same order and with the same types.
  writer.Write(_gameTime, _waitTime, _totalTime, NetworkMessageList<PlayerScore>(_scores),
               teams.ValueOr(GameTeam::A), teams.ValueOr(GameTeam::B));
}

void GameStatus::Deserialize(NetworkReader& reader, bool initial) {
  // The state with which the object is created holds no values; the first periodic record brings
  // them.
  if (initial) return Hud().ShowGameTime();

  // The values are read into locals first, so a record that fails changes nothing.
  int32_t gameTime, waitTime, totalTime, teamA, teamB;
  NetworkMessageList<PlayerScore> scores;
  reader.Read(gameTime, waitTime, totalTime, scores, teamA, teamB);
  if (waitTime < 0 || totalTime < 0) reader.Fail("a match of negative length");
  if (reader.Failed()) return;

  _gameTime = gameTime;
  _waitTime = waitTime;
  _totalTime = totalTime;
  Session().TeamScores()[GameTeam::A] = teamA;
  Session().TeamScores()[GameTeam::B] = teamB;
  Hud().UpdateGameTime(_gameTime);
  UpdateScores({scores.begin(), scores.end()});
  Hud().UpdateTeamsScore(teamA, teamB);
}

void GameStatus::SimulateNetwork() {
  _simulatesNetwork = _counting;
  // The first record goes out at once; the later ones follow when the whole second changes.
  if (_counting) Replicate();
}

void GameStatus::Replicate() {
  // The reader starts at the first byte, so the previous record has to be cleared away.
  _offlineRecord.Clear();
  Serialize(_offlineRecord, false);
  NetworkReader reader(_offlineRecord.Bytes());
  // This must not be marked as initial, or Deserialize would return before it reads the values.
  Deserialize(reader, false);
}
