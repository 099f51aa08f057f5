// A world's server, or its client; never both. Each frame
//   1. before the physics steps, what has arrived is handed to the handlers
//   2. after each physics step, a server sends the states that are due, and tells of objects that
//      were destroyed
// A client says `Ready` once its scene stands, gets all spawned objects, and asks for its player.
// An object's spawn, its events and its end come in order. States may overtake the spawn; those of
// an object that a client does not know are dropped.
#pragma once

#include <functional>
#include <map>

#include "engine/netplay/network_object.h"
#include "engine/time/date_time.h"

namespace engine {

class NetworkManager : public Component {
 public:
  using Handler = std::function<void(NetworkMessage&)>;
  // Makes a client's copy at a place; null refuses it.
  using SpawnHandler = std::function<NetworkObject*(Vector3 position)>;
  using UnspawnHandler = std::function<void(NetworkObject&)>;

  // The lower ids are this layer's own.
  static constexpr int16_t kFirstGameMessage = 100;

  // The current world's, or null.
  static NetworkManager* Find();

  // One for each id. It lasts until the server or client stops.
  void RegisterHandler(int16_t messageId, Handler handler) {
    _handlers[messageId] = std::move(handler);
  }
  // For the transport: after so many milliseconds of silence a link ends. Until its client is ready
  // it has `kLoadingTimeout`, since a slow device may stand still while it loads the scene.
  uint32_t disconnectTimeout = 5000;
  static constexpr uint32_t kLoadingTimeout = 30'000;

  // The server (network_server.cpp).
  void StartServer() { _serverActive = true; }
  bool IsServerActive() const { return _serverActive; }
  ConnectionPtr Accept(std::unique_ptr<NetworkLink> link);
  // A copy, since handling one may end it.
  std::vector<ConnectionPtr> Connections() const;
  int NumPlayers() const;
  // To all that are ready.
  void SendToAll(int16_t messageId, const auto& body, int channel = Channel::kEvents) {
    if (!_serverActive) return;
    BeginBroadcast().Write(body);
    Broadcast(messageId, channel);
  }
  // From now on the clients mirror it, until it is destroyed. Does nothing without a server.
  void Spawn(NetworkObject& object);
  // For a copy of a template whose top object has the component, given by the template's
  // `Asset::Path`. The clients copy the same template, and need no spawn handler.
  void Spawn(NetworkObject& object, std::string_view templatePath);
  // Activates and spawns those that stand in the scenes.
  void SpawnSceneObjects();
  // Spawns it if need be. False when the connection has ended, or has a player.
  bool AddPlayerForConnection(const ConnectionPtr& connection, NetworkObject& player);

  // The client (network_client.cpp).
  void StartClient(std::unique_ptr<NetworkLink> link);
  // Destroys the copies too.
  void StopClient();
  // Null while no client runs.
  const ConnectionPtr& ClientConnection() const { return _client; }
  // When the server's newest message has come, by the device's date; it goes on while a device
  // sleeps.
  DateTime LastHeard() const { return _lastHeard; }
  bool SendToServer(int16_t messageId, const auto& body, int channel = Channel::kReliable) {
    return _client && _client->Send(messageId, body, channel);
  }
  // Without an `unspawn`, the copy is destroyed.
  void RegisterSpawnHandler(NetworkObject::AssetId id, SpawnHandler spawn,
                            UnspawnHandler unspawn = {});
  void Ready();
  // Right before `Ready` goes out, on a rejoin too: the time to register spawn handlers.
  Event<> BecomingReady;
  // Says `Ready` first.
  void AddPlayer(std::span<const uint8_t> extraMessage = {});
  // Leaves for good: the server keeps no place for a rejoin.
  void RemoveLocalPlayer();

  // Null when there is no such object on this side.
  NetworkObject* FindObject(uint32_t netId) const;

 protected:
  // Overrides call it first.
  void OnCreated() override;

  // `extraMessage` is null when the client sent none.
  virtual void OnServerAddPlayer(const ConnectionPtr& connection, NetworkReader* extraMessage) {}
  // These two destroy the connection's player.
  virtual void OnServerRemovePlayer(const ConnectionPtr& connection);
  virtual void OnServerDisconnect(const ConnectionPtr& connection);
  // In place of `OnServerDisconnect`, for a link that has failed.
  virtual void OnServerError(const ConnectionPtr& connection, int errorCode) {
    NetworkManager::OnServerDisconnect(connection);
  }

  virtual void OnStartClient() {}
  virtual void OnClientConnect() {}
  virtual void OnClientDisconnect() { StopClient(); }
  virtual void OnClientError(int errorCode) { StopClient(); }
  virtual void OnStopClient() {}

 private:
  friend class NetworkObject;
  enum Message : int16_t {
    kReady = 1,
    kAddPlayer,
    kRemovePlayer,
    kSpawn,
    kOwner,
    kUnspawn,
    kState,
    kCall
  };
  struct Spawner {
    SpawnHandler spawn;
    UnspawnHandler unspawn;
  };

  void Poll();
  void PollClient();
  void Drain(ConnectionPtr connection);
  // False for a malformed one.
  bool Dispatch(const ConnectionPtr& connection, std::span<const uint8_t> frame);
  void OnConnectionEnded(const ConnectionPtr& connection);

  void HandleOnServer(NetworkMessage& message);
  void SetReady(NetworkConnection& connection);
  void SendSpawn(NetworkObject& object, NetworkConnection& to);
  void SendStates();
  NetworkWriter& BeginBroadcast();
  void Broadcast(int16_t messageId, int channel);

  void HandleOnClient(NetworkMessage& message);
  void ReadSpawn(NetworkReader& reader);
  NetworkObject* MakeCopy(const NetworkObject::AssetId& assetId, std::string_view sceneName,
                          std::string_view templatePath, Vector3 position);
  void Unspawn(NetworkObject& object);

  std::map<int16_t, Handler> _handlers;
  std::map<uint32_t, Ref<NetworkObject>> _objects;

  bool _serverActive = false;
  std::vector<ConnectionPtr> _connections;
  int _nextConnectionId = 1;
  uint32_t _nextNetId = 1;
  NetworkWriter _broadcast;

  ConnectionPtr _client;
  bool _connectAnnounced = false;
  DateTime _lastHeard;
  std::map<NetworkObject::AssetId, Spawner> _spawners;
};

}  // namespace engine
