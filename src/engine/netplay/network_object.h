#pragma once

#include "engine/netplay/connection.h"
#include "engine/world/component.h"

namespace engine {

class NetworkManager;

// A component that the server runs and its clients mirror; at most one on an object. A client's
// copy is made, reads its initial state, and then gets `OnStartClient`, `OnStartLocalPlayer` if it
// is the player's own, and `OnStart`. One that was never spawned, as in an offline battle, is
// neither server nor client, and what it sends goes nowhere.
class NetworkObject : public Component {
 public:
  // What a client makes its copy from.
  using AssetId = std::array<uint8_t, 16>;

  bool IsServer() const { return _role == Role::Server; }
  bool IsClient() const { return _role == Role::Client || IsLocalPlayer(); }
  bool IsLocalPlayer() const { return _role == Role::LocalPlayer; }
  // 0 until it is spawned.
  uint32_t NetId() const { return _netId; }
  void SetAssetId(AssetId id) { _assetId = id; }
  // One that stands in a scene is known to both sides by its name. Empty for all others.
  virtual std::string_view SceneName() const { return {}; }
  // On the server: its player's connection, or null.
  ConnectionPtr Owner() const { return _owner.lock(); }

  // The state stream. While the object is dirty its whole state goes out, once in each interval.
  void MarkDirty() { _dirty = true; }
  virtual int StateChannel() const { return Channel::kReliable; }
  virtual float SendInterval() const { return 0.1f; }
  virtual void Serialize(NetworkWriter& writer, bool initial) {}
  // A copy whose initial state fails the reader is destroyed.
  virtual void Deserialize(NetworkReader& reader, bool initial) {}

  // Each of these is false where there is nobody to send to.
  bool SendToOwner(int16_t messageId, const auto& body, int channel = Channel::kEvents) const {
    const ConnectionPtr owner = Owner();
    return owner && owner->Send(messageId, body, channel);
  }
  bool SendToServer(int16_t messageId, const auto& body, int channel = Channel::kReliable) const {
    NetworkConnection* server = ServerConnection();
    return server && server->Send(messageId, body, channel);
  }
  // Has `OnRemoteCall` run on every client's copy.
  void CallClients(uint16_t call, const auto&... arguments) const {
    if (!IsServer()) return;
    BeginCall(call).Write(arguments...);
    SendCall();
  }
  virtual void OnRemoteCall(uint16_t call, NetworkReader& arguments) {}

  virtual void OnStartServer() {}
  virtual void OnStartClient() {}
  virtual void OnStartLocalPlayer() {}

 private:
  friend class NetworkManager;
  enum class Role { None, Server, Client, LocalPlayer };

  NetworkConnection* ServerConnection() const;
  NetworkWriter& BeginCall(uint16_t call) const;
  void SendCall() const;

  Ref<NetworkManager> _manager;
  std::weak_ptr<NetworkConnection> _owner;
  AssetId _assetId{};
  std::string _templatePath;
  uint32_t _netId = 0;
  Role _role = Role::None;
  bool _dirty = false;
  float _sinceSent = 0;
};

}  // namespace engine
