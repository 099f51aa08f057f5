/*
 * Runs a server and a client in one process, each in a world of its own, joined by a link in
 * memory that can delay and lose messages. Join starts both sides and has the client ask for a
 * player, and Run steps the two worlds in turn. Counter grows on the server and records on the
 * client what reaches it, so the tests can check order, losses and the end of a connection.
 */
#include "engine/netplay/network_manager.h"

#include "engine/netplay/memory_link.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

constexpr NetworkObject::AssetId kCounterAsset{7};
constexpr int16_t kNumber = 1000;

struct Counter : NetworkObject {
  // States may get lost or arrive late on this channel, which is what the tests on bad links rely
  // on.
  int StateChannel() const override { return Channel::kUnreliable; }
  void Serialize(NetworkWriter& writer, bool) override { writer.Write(value); }
  void Deserialize(NetworkReader& reader, bool initial) override {
    seen.push_back(reader.Read<int>());
    if (initial) hooks += "state ";
  }
  void OnRemoteCall(uint16_t call, NetworkReader& arguments) override {
    hooks += fmt::format("call{}({}) ", call, arguments.Read<std::string>());
  }
  void OnStartClient() override { hooks += "client "; }
  void OnStartLocalPlayer() override { hooks += "own "; }
  void OnStart() override { hooks += "start "; }
  void OnPhysics() override {
    // Only the server counts, and the mark makes the new value go out. The client's copy learns it
    // from Deserialize alone.
    if (IsServer()) ++value, MarkDirty();
  }

  int value = 0;
  std::vector<int> seen;
  std::string hooks;
};

struct Room : NetworkManager {
  void OnServerAddPlayer(const ConnectionPtr& connection, NetworkReader*) override {
    player = &World::Current().Create("Player").AddComponent<Counter>();
    // Set before the player is handed over, since the client picks its spawn handler by this id.
    player->SetAssetId(kCounterAsset);
    AddPlayerForConnection(connection, *player);
  }

  Ref<Counter> player;
};

class NetplayTest : public WorldTest {
 protected:
  void Join(LinkConditions conditions = {}) {
    LinkPair link = MakeMemoryLink(conditions);
    {
      // Makes the server's world the current one for this block. Afterwards the client's is
      // current again.
      World::Scope scope(serverWorld);
      room = &serverWorld.Create("Room").AddComponent<Room>();
      room->StartServer();
      connection = room->Accept(std::move(link.server));
    }
    client = &Add<NetworkManager>();
    client->StartClient(std::move(link.client));
    // Has to be in place before the first Run, when the server's spawn can arrive. Copy refers to
    // the latest object spawned.
    client->RegisterSpawnHandler(kCounterAsset,
                                 [this](Vector3) { return (copy = &Add<Counter>()).Get(); });
    client->AddPlayer();
    Run(1);
  }
  void Run(float seconds) {
    for (float time = 0; time < seconds; time += kFrame)
      serverWorld.Step(kFrame), world.Step(kFrame);
  }

  World serverWorld;
  World::Scope onClient{world};
  Room* room = nullptr;
  NetworkManager* client = nullptr;
  ConnectionPtr connection;
  Ref<Counter> copy;
};

TEST_F(NetplayTest, AClientMirrorsItsPlayerUntilTheServerDestroysIt) {
  Join();
  {
    World::Scope scope(serverWorld);
    room->player->CallClients(3, std::string("hi"));
  }
  Run(0.1f);
  EXPECT_EQ(copy->hooks, "state client own start call3(hi) ");
  // The joining and this run make 1.1 seconds, so about ten states a second arrive.
  EXPECT_NEAR(copy->seen.size(), 11, 1);

  room->player->Object().Destroy();
  Run(0.2f);
  EXPECT_FALSE(copy);
}

TEST_F(NetplayTest, OverABadLinkStatesNeverGoBackAndReliableMessagesAllComeInOrder) {
  // The fixed seed makes the losses the same in each run.
  Join({.delay = 0.05, .jitter = 0.25, .loss = 0.3f, .seed = 5});
  std::vector<int> received;
  room->RegisterHandler(kNumber,
                        [&](NetworkMessage& message) { received.push_back(*message.Read<int>()); });
  // Sends one number every 0.05 seconds, 5 seconds in all. The second after the loop leaves time
  // for what was lost to be sent again.
  for (int i = 0; i < 100; ++i) client->SendToServer(kNumber, i), Run(0.05f);
  Run(1);

  EXPECT_EQ(received.size(), 100u);
  EXPECT_TRUE(std::ranges::is_sorted(received));
  EXPECT_TRUE(std::ranges::is_sorted(copy->seen));
  // In 7 seconds about 70 states are sent. Nearly a third are lost, and those overtaken by newer
  // ones are dropped.
  EXPECT_GT(copy->seen.size(), 20u);
  EXPECT_LT(copy->seen.size(), 60u);
}

TEST_F(NetplayTest, OverABadLinkNoNewsOfAnObjectOvertakesItsSpawn) {
  Join({.delay = 0.05, .loss = 0.3f, .seed = 5});
  for (int i = 0; i < 20; ++i) {
    {
      World::Scope scope(serverWorld);
      auto& object = serverWorld.Create("Counter").AddComponent<Counter>();
      object.SetAssetId(kCounterAsset);
      room->Spawn(object);
      // Sent right behind the spawn. If it came first, the client would have no object to call.
      object.CallClients(3, std::string("hi"));
    }
    Run(0.5f);
    EXPECT_THAT(copy->hooks, testing::HasSubstr("call3(hi)"));
  }
}

TEST_F(NetplayTest, AMalformedMessageCostsAClientItsConnectionAndItsPlayer) {
  Join();
  room->RegisterHandler(
      kNumber, [](NetworkMessage& message) { EXPECT_FALSE(message.Read<std::vector<int>>()); });
  // The handler reads this number as the length of a vector, but no elements follow.
  client->SendToServer(kNumber, int32_t{1'000'000'000});
  Run(0.2f);

  EXPECT_FALSE(room->player);
  EXPECT_EQ(room->NumPlayers(), 0);
  EXPECT_FALSE(client->ClientConnection());
  EXPECT_FALSE(copy);
}

TEST(WireTest, StringsEndBelow32768Bytes) {
  NetworkWriter writer;
  writer.Write(std::string(32767, 'a'));
  EXPECT_EQ(NetworkReader(writer.Bytes()).Read<std::string>().size(), 32767u);
  EXPECT_THROW(writer.Write(std::string(32768, 'a')), RangeError);

  // Two bytes of 0x80 are read as the length: 0x8080 is 32896, or -32640 as a signed 16-bit
  // number. With 40000 bytes there, the length itself is refused and not a lack of data.
  const std::vector<uint8_t> tooLong(40000, 0x80);
  NetworkReader reader(tooLong);
  EXPECT_EQ(reader.Read<std::string>(), "");
  EXPECT_EQ(reader.Error(), "ReadString() too long: -32640");
}

}  // namespace
}  // namespace engine
