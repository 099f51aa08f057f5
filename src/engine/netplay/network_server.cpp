/*
 * Runs the server's half: it keeps the connections, numbers the spawned objects and tells the
 * clients about them. A connection hears of no object until `SetReady`, which sends it each living
 * one; from then on `Spawn` announces new ones, and `SendStates` sends changes and ends. What goes
 * to all is written once into `_broadcast` and copied into a frame for each ready connection.
 */
#include "engine/netplay/network_manager.h"
#include "engine/world/world.h"

namespace engine {

ConnectionPtr NetworkManager::Accept(std::unique_ptr<NetworkLink> link) {
  return _connections.emplace_back(
      std::make_shared<NetworkConnection>(_nextConnectionId++, std::move(link)));
}

std::vector<ConnectionPtr> NetworkManager::Connections() const {
  std::vector<ConnectionPtr> open;
  std::ranges::copy_if(_connections, std::back_inserter(open), &NetworkConnection::IsConnected);
  return open;
}

int NetworkManager::NumPlayers() const {
  return static_cast<int>(std::ranges::count_if(_connections, [](const ConnectionPtr& each) {
    return each->IsConnected() && each->Player();
  }));
}

void NetworkManager::HandleOnServer(NetworkMessage& message) {
  switch (message.id) {
    case kReady:
      return SetReady(*message.connection);
    case kAddPlayer:
      return OnServerAddPlayer(message.connection,
                               message.reader.Remaining() ? &message.reader : nullptr);
    case kRemovePlayer:
      return OnServerRemovePlayer(message.connection);
    default:
      // The failed reader makes `Drain` end the connection.
      return message.reader.Fail("Only a server sends this");
  }
}

void NetworkManager::OnServerRemovePlayer(const ConnectionPtr& connection) {
  // The clients hear of it later, when `SendStates` finds the reference empty and sends
  // `kUnspawn`.
  if (const auto player = std::exchange(connection->_player, nullptr)) player->Object().Destroy();
}

void NetworkManager::OnServerDisconnect(const ConnectionPtr& connection) {
  // Named in full to pass over an override, so a lost link does not run what a subclass does when
  // a player leaves for good.
  NetworkManager::OnServerRemovePlayer(connection);
}

void NetworkManager::SetReady(NetworkConnection& connection) {
  if (std::exchange(connection._ready, true)) return;
  for (const auto& [netId, object] : _objects) {
    if (object) SendSpawn(*object, connection);
  }
}

void NetworkManager::Spawn(NetworkObject& object) {
  if (!_serverActive || FindObject(object._netId) == &object) return;
  object._manager = this;
  object._role = NetworkObject::Role::Server;
  object._netId = _nextNetId++;
  _objects[object._netId] = &object;
  // Runs before the spawn is announced, so what the hook sets is in the initial state. A call it
  // makes to the clients is dropped there, as they do not know the object yet.
  object.OnStartServer();
  for (const ConnectionPtr& connection : _connections) {
    if (connection->IsReady()) SendSpawn(object, *connection);
  }
}

void NetworkManager::Spawn(NetworkObject& object, std::string_view templatePath) {
  if (!_serverActive) return;
  object._templatePath = templatePath;
  Spawn(object);
}

void NetworkManager::SpawnSceneObjects() {
  for (auto* object : Object().GetWorld().FindAll<NetworkObject>(Search::IncludeInactive)) {
    if (object->SceneName().empty()) continue;
    object->SetActive(true);
    Spawn(*object);
  }
}

bool NetworkManager::AddPlayerForConnection(const ConnectionPtr& connection,
                                            NetworkObject& player) {
  if (!connection->IsConnected() || connection->_player) return false;
  // The order matters: `Spawn` reaches only ready connections, the owner is set before
  // `OnStartServer` may ask for it, and `kOwner` follows the spawn on the same channel, so the
  // client has the object by then.
  SetReady(*connection);
  connection->_player = &player;
  player._owner = connection;
  Spawn(player);
  return connection->Send(kOwner, player._netId, Channel::kEvents);
}

// On the channel of the events, so that none of them comes before the object that it is about.
void NetworkManager::SendSpawn(NetworkObject& object, NetworkConnection& to) {
  NetworkWriter& writer = to.BeginFrame(kSpawn);
  // `ReadSpawn` reads in this order. A `string_view` would be written as a list, with a 32-bit
  // count where the reader expects 16 bits; hence the `std::string`.
  writer.Write(object._netId, object.Object().Position(), std::string(object.SceneName()),
               object._templatePath);
  writer.WriteBytes(object._assetId);
  object.Serialize(writer, true);
  to.SendFrame(Channel::kEvents);
}

void NetworkManager::SendStates() {
  if (!_serverActive) return;
  for (auto entry = _objects.begin(); entry != _objects.end();) {
    const auto& [netId, object] = *entry;
    if (!object) {
      // Sent before the erase, as `netId` refers into the entry.
      SendToAll(kUnspawn, netId);
      entry = _objects.erase(entry);
      continue;
    }
    ++entry;
    object->_sinceSent += Clock::kPhysicsStep;
    // Time adds up while the object is clean too, so a change after a long quiet goes out at once.
    // With steps of 0.03 s and an interval of 0.1, the fourth step would be the first to pass.
    if (!object->_dirty || object->_sinceSent <= object->SendInterval()) continue;
    object->_dirty = false;
    object->_sinceSent = 0;
    BeginBroadcast().Write(object->_netId);
    object->Serialize(_broadcast, false);
    Broadcast(kState, object->StateChannel());
  }
}

// There is one buffer for all broadcasts, so each must be sent before the next begins.
NetworkWriter& NetworkManager::BeginBroadcast() {
  _broadcast.Clear();
  return _broadcast;
}

void NetworkManager::Broadcast(int16_t messageId, int channel) {
  for (const ConnectionPtr& connection : _connections) {
    if (!connection->IsReady()) continue;
    connection->BeginFrame(messageId).WriteBytes(_broadcast.Bytes());
    connection->SendFrame(channel);
  }
}

}  // namespace engine
