// Players who join, drop, come back and leave. Only a room server runs this; its handlers of the
// join and the rejoin have made the record and bound the connection before a player is added.
#include <fstream>

#include "battle/modes/game_status.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/modes/scores_math.h"
#include "battle/records/battle_profile.h"
#include "battle/records/join_messages.h"
#include "battle/session/server_logger.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"

using namespace TankNetwork;

// Ties each connection to a participant's record in `_spawnedOnServer` and decides when that
// record gets a tank, is kept or goes. A join or rejoin enters at `OnServerAddPlayer`; if the
// attempt returns false, the connection is closed and the record removed. A lost connection first
// goes to `RegisterDisconnection`, which keeps the record but clears its connection where the
// match allows a rejoin; otherwise `RemoveConnection` takes the player out. Records are found by
// the address of the connection object, so one whose connection was cleared is not found until a
// new connection is bound to it.
BattleParticipant* TankNetworkManager::GetClient(const NetworkConnection& connection) const {
  for (const auto& [id, client] : _spawnedOnServer) {
    if (client->Connection().get() == &connection) return client.get();
  }
  return nullptr;
}

// The presence of `extraMessage` alone tells a rejoin from a join. For a connection without a
// record, `RemoveConnection` only closes it, since there is no player to remove.
void TankNetworkManager::OnServerAddPlayer(const ConnectionPtr& connection,
                                           NetworkReader* extraMessage) {
  Client* client = GetClient(*connection);
  if (!client) {
    ServerLogger::LogError("Unable to add player for client ({}); not mapped ({})",
                           extraMessage ? "reconnection" : "connection", connection->Id());
  } else if (extraMessage ? AddRejoinedPlayer(*client, *extraMessage) : AddNewPlayer(*client)) {
    return;
  }
  RemoveConnection(connection);
}

bool TankNetworkManager::AddNewPlayer(Client& client) {
  const ConnectionPtr connection = client.Connection();
  const int id = connection->Id();
  // A repeated request must not make a second tank, and true keeps the connection of the player
  // who is already in.
  if (client.IsValid()) {
    ServerLogger::LogWarning("Adding player an already valid client ({}): {}", id,
                             client.UserPublicId);
    return true;
  }
  // This is tested before the tank is made, so a refused player leaves no tank behind.
  if (ServerFull()) {
    ServerLogger::LogError("Unable to add player for client, server is full ({}): {}", id,
                           client.UserPublicId);
    return false;
  }
  ServerLogger::Log("Adding player for new client ({})", id);
  TankController* tank = InstantiateTank(client.UserProfile, false);
  if (!tank) {
    ServerLogger::LogError("Unable to instantiate tank controller for client ({}): {}", id,
                           client.UserPublicId);
    return false;
  }
  // The record holds the tank before the connection is given it, because a later rejoin takes the
  // tank from the record.
  client.TankController = tank;
  CheckNeedRemoveBot();
  if (!AddPlayerForConnection(connection, *tank)) {
    ServerLogger::LogError("Failed to add player for new client ({}): {}", id, client.UserPublicId);
    return true;
  }
  ServerLogger::Log("Added player for new client ({})", id);
  // Don't decide this by the number of players: all the others may have lost their connection and
  // be about to rejoin.
  if (!_matchStarted) {
    // The wait time and the first client are set before `InitMatch`, so that it finds both in
    // place.
    _waitTimeSeconds = static_cast<float>(GameRules()->WaitTimeSeconds());
    _firstClient = _spawnedOnServer.at(client.PlayerId());
    InitMatch();
  }
  // For the player who starts the match this comes after `InitMatch`. A rejoin that finds its old
  // tank doesn't raise it again.
  tank->EventInitialized.Raise(*tank);
  return true;
}

bool TankNetworkManager::AddRejoinedPlayer(Client& client, NetworkReader& message) {
  const int id = client.Connection()->Id();
  const auto rejoin = message.Read<RejoinMessage>();
  if (message.Failed()) {
    ServerLogger::LogError("Unable to add player for client (reconnection); invalid message ({})",
                           id);
    return false;
  }
  // The token is checked before the two ways part, so a player who still needs a tank must show a
  // valid one too.
  if (!client.ValidateReconnectionToken(rejoin.token)) {
    ServerLogger::LogError("Unable to add player for invalid reconnected client ({}): {}", id,
                           client.UserPublicId);
    return false;
  }
  if (!client.IsValid()) return AddNewPlayer(client);  // Lost during loading.
  ServerLogger::Log("Adding player for reconnected client ({})", id);
  // A pointer of its own is held here, because `RegisterDisconnection` clears the one in the
  // record while this connection is still in use below.
  const ConnectionPtr connection = client.Connection();
  if (!AddPlayerForConnection(connection, *client.TankController)) {
    ServerLogger::LogError("Failed to add player for reconnected client ({}): {}", id,
                           client.UserPublicId);
    // The new connection may have been lost again by now. The player keeps his tank, and can try
    // once more.
    connection->Disconnect();
    OnServerDisconnect(connection);
    // False would make the caller erase the record. With true, `OnServerDisconnect` alone has
    // decided whether the place is kept.
    return true;
  }
  ServerLogger::Log("Added player for reconnected client ({})", id);
  return true;
}

// The record and its tank stay in `_spawnedOnServer`; only the connection is cleared. If an error
// and a disconnection are both reported for one connection, the second call finds no record and
// returns false, and the removal that follows then finds no player either, so the kept place
// survives.
bool TankNetworkManager::RegisterDisconnection(const ConnectionPtr& connection) {
  if (_isMatchOver || !_matchInfo || !_matchInfo->Config ||
      !_matchInfo->Config->reconnectionEnabled)
    return false;
  Client* client = GetClient(*connection);
  if (client) client->SetConnection(nullptr);
  return client != nullptr;
}

void TankNetworkManager::RemoveOverduePlayer() {
  // Without a match configuration the limit is 0, and a limit of 0 or less means that nobody is
  // removed here.
  const float limit =
      _matchInfo && _matchInfo->Config ? _matchInfo->Config->reconnectionTimeout : 0;
  if (limit <= 0) return;
  for (const auto& [id, client] : _spawnedOnServer) {
    // `RemovePlayer` erases from the map that this loop walks, so the method must return at once.
    // If two players are overdue, the second goes at the next call. With a limit of 60, a player
    // goes at 60.5 seconds but not at exactly 60.
    if (client->DisconnectedTime().TotalSeconds() > limit) return RemovePlayer(client.get());
  }
}

void TankNetworkManager::OnServerDisconnect(const ConnectionPtr& connection) {
  if (RegisterDisconnection(connection))
    return ServerLogger::Log("Registered player disconnection on server disconnection: {}",
                             connection->Id());
  ServerLogger::Log("Unable to register player disconnection, removing on server disconnection: {}",
                    connection->Id());
  RemoveConnection(connection);
}

void TankNetworkManager::OnServerError(const ConnectionPtr& connection, int errorCode) {
  if (RegisterDisconnection(connection))
    return ServerLogger::Log("Registered player disconnection on server error: {} ({})",
                             connection->Id(), errorCode);
  ServerLogger::LogWarning(
      "Unable to register player disconnection, removing on server error: {} ({})",
      connection->Id(), errorCode);
  RemoveConnection(connection);
}

// Unlike a lost connection, this never tries to keep the place, even where the match allows a
// rejoin.
void TankNetworkManager::OnServerRemovePlayer(const ConnectionPtr& connection) {
  ServerLogger::Log("Server remove player: {}", connection->Id());
  RemoveConnection(connection);
}

void TankNetworkManager::RemoveConnection(const ConnectionPtr& connection) {
  connection->Disconnect();
  RemovePlayer(GetClient(*connection));
}

// Null is accepted, since `RemoveConnection` passes on whatever `GetClient` finds.
void TankNetworkManager::RemovePlayer(Client* client) {
  if (!client) return;
  ServerLogger::Log("Removing player {}", client->PlayerId());
  TankController* tank = client->TankController.Get();
  // The loot is dropped before `Cleanup`, while the tank's position and points can still be read.
  LeavePunishment(tank);
  client->Cleanup();
  // When a player, not a bot, leaves such a clan war battle, the other team gets twice the kill
  // score for his tank's tier: if that score is 50 and he was in team A, team B gets 100.
  if (tank && client->IsPlayer() && _playData->Mode()->ClanWarSyncBattle()) {
    UpdateServerTeamScore(GameMode::DeathMatch,
                          tank->Team() == GameTeam::A ? GameTeam::B : GameTeam::A,
                          2 * ScoresMath::KillScore(false, tank->Tank()->Tier()));
  }
  // The erase comes last because it may free the record that `client` points to.
  _spawnedOnServer.erase(client->PlayerId());
}

void TankNetworkManager::LeavePunishment(TankController* tank) {
  // The tank is null for a player who leaves before he was given one.
  if (!tank || !IsIntegralWarMode() || !_integralLootSpawner) return;
  const Vector3 forward = tank->Object().Forward();
  DropBooster(*tank, forward);
  if (tank->Integral() > 0)
    _integralLootSpawner->SpawnLoot(tank->Position(), forward, tank->Integral());
}

void TankNetworkManager::OnServerReceiveInputs(NetworkMessage& message) {
  // The tank is chosen by the connection that the message came through, so a client drives only
  // its own. Inputs that arrive before it has a tank are dropped.
  const Client* client = GetClient(*message.connection);
  if (!client || !client->IsValid()) return;
  if (const auto inputs = message.Read<NetworkMessageList<UserInput>>())
    client->TankController->ServerRegisterUserInput(*inputs);
}

void TankNetworkManager::SendServerChangeEquippedTankFotBot(int16_t playerId, int index) {
  const Client* client = FindClient(playerId);
  if (!client || !client->IsValid()) return;
  // The change is made here first; the message then tells the clients of a change that already
  // holds on this side.
  client->TankController->ChangeEquippedTankByIndex(index);
  client->TankController->Reset();
  SendToAll(TankNetworkEvents::ServerChangeEquippedTank,
            ChangeEquippedTankEvent{playerId, static_cast<int16_t>(index)});
}

void TankNetworkManager::ResetSession() {
  ServerLogger::Log("Started session reset");
  StopAll();
  RemoveAllBots();
  // This loop only cleans the records up and erases none, so the map stays valid while it is
  // walked; `ForgetParticipants` comes after it.
  for (const auto& [id, client] : _spawnedOnServer) client->Cleanup();
  if (_gameStatus) _gameStatus->ResetStatus(*GameRules());
  ClearSpawners();
  ForgetParticipants();
  ServerLogger::Log("Finished session reset");
}

// Without players the reset follows at once. Otherwise the first disconnection comes after 8
// seconds, and if somebody is still counted then, the next comes after 16, until nobody is left.
Routine TankNetworkManager::EnsureSessionReset() {
  ServerLogger::Log("Ensure session reset, num players: {}", NumPlayers());
  while (NumPlayers() > 0) {
    co_await Seconds{8};
    DisconnectAll();
  }
  ResetSession();
}

void TankNetworkManager::DisconnectAll() {
  ServerLogger::Log("Disconnect remaining players ({})", NumPlayers());
  for (const ConnectionPtr& connection : Connections()) connection->Disconnect();
}

void TankNetworkManager::AppendToLogFile(std::string_view info) {
  // The file is opened for each call and closed at the end of the condition. `std::endl` flushes,
  // so the test notices a failed write as well as a failed opening.
  if (!(std::ofstream("log.txt", std::ios::app) << info << std::endl))
    Log::Warning("Cannot append to log.txt in the working folder");
}
