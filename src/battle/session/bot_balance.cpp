#include "battle/records/battle_profile.h"
#include "battle/session/server_logger.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"

namespace {

auto IsOf(GameTeam team) {
  return [team](const TankNetworkManager::ClientPtr& client) {
    return client->UserProfile->Team() == team;
  };
}

int CountTeam(const TankNetworkManager& session, GameTeam team) {
  return static_cast<int>(std::ranges::count_if(session.ValidClients(), IsOf(team)));
}

// A bot that drives for a real player has his public id. Such bots are removed last.
bool DrivesForNobody(const TankNetworkManager::ClientPtr& bot) {
  return bot->UserProfile->Profile().PublicId().IsEmpty();
}

// The bot with the most energy: it is the least likely to be in the middle of a fight, so its
// removal disturbs least.
BattleParticipant* LeastHurt(auto bots) {
  const auto found = std::ranges::max_element(
      bots, {}, [](const auto& bot) { return bot->TankController->EnergyRatio(); });
  return found == bots.end() ? nullptr : (*found).get();
}

}  // namespace

bool TankNetworkManager::AutoBalanceTeams() const {
  return CountTeam(*this, GameTeam::B) < CountTeam(*this, GameTeam::A);
}

void TankNetworkManager::CheckNeedRemoveBot() {
  if (IsTeams()) {
    for (const GameTeam team : {GameTeam::A, GameTeam::B})
      ServerRemoveBotTeam(team, CountTeam(*this, team) - MaxTeamCount());
  } else if (Count() >= _maxPlayers) {
    ServerRemoveBot();
  }
}

void TankNetworkManager::ServerRemoveBot() { RemoveBot(LeastHurt(ValidBots())); }

void TankNetworkManager::ServerRemoveBotTeam(GameTeam team, int amount) {
  for (; amount > 0; --amount) {
    BattleParticipant* bot = LeastHurt(ValidBots() | std::views::filter(IsOf(team)) |
                                       std::views::filter(DrivesForNobody));
    RemoveBot(bot ? bot : LeastHurt(ValidBots() | std::views::filter(IsOf(team))));
  }
}

void TankNetworkManager::RemoveBot(Client* bot) {
  if (!bot) return;
  const int16_t id = bot->PlayerId();
  ServerLogger::Log("Removed bot {}", id);
  if (TankController* tank = bot->TankController.Get()) {
    LeavePunishment(tank);
    tank->Object().Destroy();
  }
  _spawnedOnServer.erase(id);
}

void TankNetworkManager::RemoveAllBots() {
  for (const auto& [id, client] : auto(_spawnedOnServer)) {
    if (client->IsBot) RemoveBot(client.get());
  }
}

// The first bot comes at once. The pauses between them grow, up to an even share of the waiting
// phase.
Routine TankNetworkManager::SpawnBots() {
  while (_matchInfo && _matchInfo->Config && !_matchInfo->Config->botsDisabled) {
    const float interval = _waitTimeSeconds > 0
                               ? _waitTimeSeconds / static_cast<float>(std::max(_maxPlayers - 1, 1))
                               : _matchInfo->Config->botsMaxSpawnInterval;
    co_await Seconds{Clamp(static_cast<float>(BotsCount() * BotsCount()), 0, interval)};
    if (Count() >= _maxPlayers) break;
    ServerAddBot();
  }
}
