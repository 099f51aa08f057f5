/*
 * Runs the client's half of the manager: it opens and ends the one connection, asks the server for
 * a player, and turns the server's messages into local copies. `Ready` asks for the spawned
 * objects; each spawn makes or finds a copy and enters it in `_objects`, where later messages look
 * it up by net id. `StopClient` takes down the connection, the copies and the registered handlers.
 */
#include "engine/netplay/network_manager.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "engine/world/world.h"

namespace engine {

void NetworkManager::StartClient(std::unique_ptr<NetworkLink> link) {
  // Stopping a running client clears its handlers, so those for the new one have to be registered
  // after this, as in `OnStartClient`.
  StopClient();
  _client = std::make_shared<NetworkConnection>(0, std::move(link));
  _connectAnnounced = false;
  OnStartClient();
}

void NetworkManager::StopClient() {
  // Cleared first, so that a second call from a hook returns at once.
  const ConnectionPtr client = std::exchange(_client, nullptr);
  if (!client) return;
  client->Disconnect();
  OnStopClient();
  // The map is emptied first, so an unspawn handler cannot disturb the loop. The spawners go last,
  // since `Unspawn` looks them up.
  for (const auto& [netId, object] : std::exchange(_objects, {})) {
    if (object) Unspawn(*object);
  }
  _handlers.clear();
  _spawners.clear();
}

void NetworkManager::RegisterSpawnHandler(NetworkObject::AssetId id, SpawnHandler spawn,
                                          UnspawnHandler unspawn) {
  _spawners[id] = {std::move(spawn), std::move(unspawn)};
}

void NetworkManager::Ready() {
  // The flag is set before the event, so a listener that calls `Ready` again does nothing.
  if (!_client || std::exchange(_client->_ready, true)) return;
  BecomingReady.Raise();
  _client->BeginFrame(kReady);
  _client->SendFrame(Channel::kReliable);
}

void NetworkManager::AddPlayer(std::span<const uint8_t> extraMessage) {
  if (!_client) return;
  Ready();
  _client->BeginFrame(kAddPlayer).WriteBytes(extraMessage);
  _client->SendFrame(Channel::kReliable);
}

void NetworkManager::RemoveLocalPlayer() {
  if (!_client) return;
  _client->BeginFrame(kRemovePlayer);
  _client->SendFrame(Channel::kReliable);
}

void NetworkManager::HandleOnClient(NetworkMessage& message) {
  NetworkReader& reader = message.reader;
  if (message.id == kSpawn) return ReadSpawn(reader);
  NetworkObject* object = FindObject(reader.Read<uint32_t>());
  if (!object) return;
  switch (message.id) {
    case kOwner:
      if (object->IsLocalPlayer()) return;
      object->_role = NetworkObject::Role::LocalPlayer;
      return object->OnStartLocalPlayer();
    case kUnspawn:
      // Erased first, since `Unspawn` may destroy the object and its id with it.
      _objects.erase(object->_netId);
      return Unspawn(*object);
    case kState:
      return object->Deserialize(reader, false);
    case kCall: {
      const auto call = reader.Read<uint16_t>();
      if (!reader.Failed()) object->OnRemoteCall(call, reader);
    }
  }
}

void NetworkManager::ReadSpawn(NetworkReader& reader) {
  const auto netId = reader.Read<uint32_t>();
  const auto position = reader.Read<Vector3>();
  const auto sceneName = reader.Read<std::string>();
  const auto templatePath = reader.Read<std::string>();
  NetworkObject::AssetId assetId{};
  std::ranges::copy(reader.ReadBytes(assetId.size()), assetId.begin());
  // Finite coordinates may still have an infinite length: 1e20 squared is beyond a float.
  if (!std::isfinite(glm::length(position))) reader.Fail("The object is nowhere");
  if (reader.Failed() || FindObject(netId)) return;

  NetworkObject* object = MakeCopy(assetId, sceneName, templatePath, position);
  if (!object) return Log::Warning("Object {} is of no kind that this client knows", netId);
  // Role and ids are set before the state is read, and `Unspawn` needs the asset id to find its
  // handler. The copy enters `_objects` only once its state was read without failure.
  object->_manager = this;
  object->_role = NetworkObject::Role::Client;
  object->_netId = netId;
  object->_assetId = assetId;
  object->Deserialize(reader, true);
  if (reader.Failed()) return Unspawn(*object);
  _objects[netId] = object;
  object->OnStartClient();
}

// A template path goes before a scene name, and the asset id counts only when both are empty. A
// scene object is not copied: the one that stands there, active or not, is moved and switched on.
// On null the spawn is given up.
NetworkObject* NetworkManager::MakeCopy(const NetworkObject::AssetId& assetId,
                                        std::string_view sceneName, std::string_view templatePath,
                                        Vector3 position) {
  if (!templatePath.empty()) {
    // `Resources` never leaves the assets folder.
    const auto stored = Service<Resources>().Load<ObjectTemplate>(templatePath);
    const auto* original = stored ? stored->Root().GetComponent<NetworkObject>() : nullptr;
    return original ? &Instantiate(*original, position, Quaternion()) : nullptr;
  }
  if (sceneName.empty()) {
    const auto found = _spawners.find(assetId);
    return found == _spawners.end() ? nullptr : found->second.spawn(position);
  }
  for (auto* object : Object().GetWorld().FindAll<NetworkObject>(Search::IncludeInactive)) {
    if (object->SceneName() != sceneName) continue;
    object->Object().SetPosition(position);
    object->SetActive(true);
    return object;
  }
  return nullptr;
}

// What stands in the scene stays there, and may be spawned again after a rejoin.
void NetworkManager::Unspawn(NetworkObject& object) {
  if (!object.SceneName().empty()) return;
  const auto found = _spawners.find(object._assetId);
  if (found != _spawners.end() && found->second.unspawn)
    found->second.unspawn(object);
  else
    object.Object().Destroy();
}

}  // namespace engine
