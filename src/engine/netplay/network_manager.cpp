// What server and client share: taking frames off the links.
#include "engine/netplay/network_manager.h"

#include "engine/world/world.h"

namespace engine {
namespace {

struct ManagerSlot {
  Ref<NetworkManager> manager;
};

}  // namespace

NetworkManager* NetworkManager::Find() { return Service<ManagerSlot>().manager.Get(); }

void NetworkManager::OnCreated() {
  Service<ManagerSlot>().manager = this;
  World& world = Object().GetWorld();
  world.On(Phase::Begin).Bind(this, &NetworkManager::Poll);
  world.On(Phase::Physics).Bind(this, &NetworkManager::SendStates);
}

NetworkObject* NetworkManager::FindObject(uint32_t netId) const {
  const auto found = _objects.find(netId);
  return found == _objects.end() ? nullptr : found->second.Get();
}

void NetworkManager::Poll() {
  if (_client) PollClient();
  // By index, since a handler may accept a connection and so grow the vector. Ended ones are
  // erased only after the loop.
  for (size_t i = 0; i < _connections.size(); ++i) Drain(_connections[i]);
  std::erase_if(_connections, [](const ConnectionPtr& each) { return !each->IsConnected(); });
}

// A server says nothing before it is spoken to, so no message comes ahead of the hook.
void NetworkManager::PollClient() {
  // The link is asked first, so the hook runs once, at the first poll that finds it established.
  // The hook may stop the client, hence the second test.
  if (_client->_link->IsEstablished() && !std::exchange(_connectAnnounced, true)) OnClientConnect();
  if (_client) Drain(_client);
}

// The pointer is taken by value: a handler may clear `_client` or make `_connections` move its
// elements while this runs.
void NetworkManager::Drain(ConnectionPtr connection) {
  connection->_link->SetTimeout(
      connection->IsReady() ? disconnectTimeout : std::max(disconnectTimeout, kLoadingTimeout));
  while (connection->IsConnected()) {
    const auto frame = connection->_link->Receive();
    if (!frame) break;
    if (connection == _client) _lastHeard = Time::Device().Utc();
    // A malformed frame ends the connection on a server; a client drops it and reads on.
    if (!Dispatch(connection, *frame) && _serverActive) return OnConnectionEnded(connection);
  }
  // Asked after the frames are taken, so what came before the end is still handled. A connection
  // that a handler has disconnected gets no hook here.
  if (connection->IsConnected() && !connection->_link->IsOpen()) OnConnectionEnded(connection);
}

bool NetworkManager::Dispatch(const ConnectionPtr& connection, std::span<const uint8_t> frame) {
  NetworkMessage message{0, connection, NetworkReader(frame)};
  const auto length = message.reader.Read<uint16_t>();
  message.reader.Read(message.id);
  // The length counts the body alone: `kUnspawn`, with one 32-bit net id, says 4.
  if (length != message.reader.Remaining())
    message.reader.Fail("The frame has another length than it says");

  if (!message.reader.Failed()) {
    Guarded("A battle message", [&] {
      if (message.id < kFirstGameMessage)
        return _serverActive ? HandleOnServer(message) : HandleOnClient(message);
      const auto found = _handlers.find(message.id);
      if (found == _handlers.end()) return Log::Warning("Unknown message id {}", message.id);
      Handler(found->second)(message);  // A copy: it may stop the client, and so end itself.
    });
  }
  // The handler reads from the same reader, so it may have acted on part of a message that is
  // found to be malformed here.
  if (!message.reader.Failed()) return true;
  Log::Warning("Dropped message {} of connection {}: {}", message.id, connection->Id(),
               message.reader.Error());
  return false;
}

void NetworkManager::OnConnectionEnded(const ConnectionPtr& connection) {
  // Zero means an ordinary end, and picks the disconnect hook over the error hook.
  const int error = connection->_link->ErrorCode();
  connection->Disconnect();
  if (connection == _client)
    error ? OnClientError(error) : OnClientDisconnect();
  else
    error ? OnServerError(connection, error) : OnServerDisconnect(connection);
}

NetworkConnection* NetworkObject::ServerConnection() const {
  return _manager ? _manager->_client.get() : nullptr;
}

// Writes into the manager's one broadcast buffer, in the order in which `HandleOnClient` reads:
// net id, then call. Nothing else may broadcast before `SendCall`, as that would clear the buffer.
NetworkWriter& NetworkObject::BeginCall(uint16_t call) const {
  NetworkWriter& writer = _manager->BeginBroadcast();
  writer.Write(_netId, call);
  return writer;
}

void NetworkObject::SendCall() const {
  _manager->Broadcast(NetworkManager::kCall, Channel::kEvents);
}

}  // namespace engine
