#include "battle/modes/player_stats_controller.h"

#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(PlayerStatsController);

namespace {

constexpr int kSecondsAfterDecision = 5;

}  // namespace

void PlayerStatsController::Init() {
  _isServer = true;
  _decided = false;
  _playersList.clear();
  _killTimestamps.clear();
  _deathOrder = 0;
  Refresh();
}

void PlayerStatsController::OnPhysics() {
  if (_isServer) Refresh();
}

void PlayerStatsController::Refresh() {
  TankNetworkManager& session = Session();
  for (const auto& client : session.ValidClients()) {
    PlayerStats* known = Find(client->PlayerId());
    PlayerStats& player = known ? *known : _playersList.emplace_back();
    player.isBot = client->IsBot;
    player.userId = client->UserId;
    player.userProfile = client->UserProfile;
  }
  const size_t leavers = std::erase_if(_playersList, [&](const PlayerStats& player) {
    const BattleParticipant* client = session.FindClient(player.userProfile->PlayerId());
    return !client || !client->IsValid();
  });
  // Before the first death, players still join and bots leave to make room for them.
  if (leavers > 0 && _deathOrder > 0) EndIfDecided();
  if (!_decided) ScoreSurvivors();
}

void PlayerStatsController::ScoreSurvivors() {
  TankNetworkManager& session = Session();
  for (const GameTeam team : {GameTeam::A, GameTeam::B}) {
    session.UpdateServerTeamScore(GameMode::HardcoreDeathMatch, team,
                                  CountAlive(team) - session.TeamScores().ValueOr(team));
  }
}

void PlayerStatsController::PlayerDied(const BattleParticipant& victim) {
  // `kAlive` marks the living, so it is skipped as a number. Players with several tanks die often
  // enough to reach it.
  if (++_deathOrder == PlayerStats::kAlive) ++_deathOrder;
  // In "last tank standing" a player has a life for each tank, and is out only after the last.
  if (Session().IsMode(GameMode::LastManStanding) && !victim.TankController->DontRespawn()) return;
  if (PlayerStats* player = Find(victim.PlayerId())) player->deathOrder = _deathOrder;
  EndIfDecided();
}

void PlayerStatsController::PlayerKill(const BattleParticipant& killer) {
  _killTimestamps[killer.PlayerId()] = TimeSpan::FromSeconds(Time::PhysicsTime().seconds).Ticks();
}

// This happens only once, or each player who leaves would restart the final countdown. The score is
// fixed from then on: a winner who burns out or leaves in the last seconds does not lose the
// victory.
void PlayerStatsController::EndIfDecided() {
  const TankNetworkManager& session = Session();
  if (_decided || !session.Status()) return;
  if (session.IsMode(GameMode::LastManStanding))
    _decided = std::ranges::count_if(_playersList, &PlayerStats::IsAlive) <= 1;
  else if (session.IsMode(GameMode::HardcoreDeathMatch))
    _decided = CountAlive(GameTeam::A) == 0 || CountAlive(GameTeam::B) == 0;
  if (!_decided) return;
  ScoreSurvivors();
  session.Status()->SetGameTime(kSecondsAfterDecision);
}

PlayerStatsController::PlayerStats* PlayerStatsController::Find(int16_t playerId) {
  const auto found = std::ranges::find(_playersList, playerId, [](const PlayerStats& player) {
    return player.userProfile->PlayerId();
  });
  return found == _playersList.end() ? nullptr : &*found;
}

int PlayerStatsController::CountAlive(GameTeam team) const {
  return static_cast<int>(std::ranges::count_if(_playersList, [team](const PlayerStats& player) {
    return player.IsAlive() && player.userProfile->Team() == team;
  }));
}
