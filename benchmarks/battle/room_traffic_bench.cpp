// A room of eight with one player, who drives and fires, over real sockets. The times are those of
// one step of room and client together; what counts are the bytes a second, headers of UDP and IP
// aside. `Bare` counts the messages themselves, before they are packed. With `Equipped` every
// tank has a skill and a drone, and plays cards.
#include <benchmark/benchmark.h>

#include "battle/battle_random.h"
#include "battle/equipment.h"
#include "battle/records/profile_factory.h"
#include "battle/scene/map_loader.h"
#include "battle/tank/tank_controller.h"
#include "core/assets/asset_manager.h"
#include "data/catalogue_loader.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "engine/netplay/enet_link.h"
#include "profile/local_profile.h"
#include "room_server/room.h"

namespace {

// 3,600 steps make the 120 seconds by which the byte counts are divided.
constexpr int kStepsASecond = 30, kSeconds = 120;

// Passes everything on to the link it owns and adds up the sizes on the way. It sits above the
// socket link, so it sees single messages. The counter is only referred to and must outlive the
// link.
struct CountingLink final : NetworkLink {
  CountingLink(std::unique_ptr<NetworkLink> link, Traffic& traffic)
      : link(std::move(link)), traffic(traffic) {}

  bool Send(std::span<const uint8_t> packet, int channel) override {
    traffic.sent += packet.size();
    return link->Send(packet, channel);
  }
  std::optional<std::span<const uint8_t>> Receive() override {
    const auto packet = link->Receive();
    // An empty result means that nothing has arrived, and adds nothing.
    if (packet) traffic.received += packet->size();
    return packet;
  }
  void Close() override { link->Close(); }
  bool IsOpen() const override { return link->IsOpen(); }
  int RoundTripMilliseconds() const override { return link->RoundTripMilliseconds(); }

  std::unique_ptr<NetworkLink> link;
  Traffic& traffic;
};

Def<PlayData> Furnish(World& world) {
  InstallShippedCatalogue().value();
  world.Create("Assets").AddComponent<AssetSystem::AssetManager>();
  return Catalogue::Current().Find<PlayData>("FreeForAllMillbrook");
}

// Room and client are two worlds on one thread, joined by a local socket and stepped in turn. The
// constructor loads both, lets the player connect and plays ten seconds, so that joining is over
// before anything is measured.
struct RoomMatch {
  RoomMatch() {
    const MapLoader& map =
        client.Create("Map").AddComponent<MapLoader>(Furnish(client)->MapSceneData());
    const auto player =
        std::make_shared<User::LocalProfile>(UniqueId::Generate(), UniqueId::Generate());
    player->SetEquippedTanks({Catalogue::Current().tanks[0]->CreateItem()});
    User::LocalProfile::SetCurrent(player);
    while (!map.IsScenesLoaded()) client.Step(0);
    // The listener is open since the members were initialised, so the client can connect before
    // there is a room; `Step` takes the connection in later.
    Session().Connect("127.0.0.1", listener.Port());
    const auto card = TankNetwork::ProfileFactory::Of(*player);
    {
      // Makes the server's world the current one up to the end of the block.
      const World::Scope scope(server);
      room = &server.Create("Room").AddComponent<RoomServer::Room>(Furnish(server));
      BattleRandom::Current().Reseed(7);
      room->Expect({player->Id(), card.Create()});
      while (!room->IsReady()) server.Step(0);
    }
    for (int step = 0; step < 10 * kStepsASecond; ++step) Step();
  }

  void Equip() {
    while (Session().SpawnedOnClient().size() < 8 && !Session().IsMatchOver()) Step();
    // By now all eight tanks have reached the client, or the match is over; equipping sooner would
    // pass over those still to come.
    const World::Scope scope(server);
    EquipAllTanks();
    cards.emplace();
  }

  void Step() {
    {
      const World::Scope scope(server);
      if (cards) cards->Step();
      while (auto link = listener.Accept())
        room->Accept(std::make_unique<CountingLink>(std::move(link), messages));
      server.Step(Clock::kPhysicsStep);
      // Sends what the room has just produced, so that the client can read it in its half of the
      // same step.
      listener.Flush();
    }
    // Null until the player's tank has spawned.
    if (TankController* tank = Session().LocalController()) {
      tank->MoveDirection({0.4f, 1});
      tank->FireButtonState(true);
    }
    client.Step(Clock::kPhysicsStep);
  }

  // Declared before the worlds and so destroyed after them, since the room's links write to it.
  Traffic messages;
  // Port 0 lets the system choose a free one.
  EnetListener listener = EnetListener::Open("127.0.0.1", 0, 1).value();
  World server, client;
  Ref<RoomServer::Room> room;
  std::optional<CardPlayer> cards;
};

void RoomTraffic(benchmark::State& state, bool packed, bool equipped) {
  RoomMatch match;
  if (equipped) match.Equip();
  const auto traffic = [&] { return packed ? match.listener.Total() : match.messages; };
  // Taken after the warm-up, so that the traffic of joining is left out.
  const Traffic before = traffic();
  for (auto _ : state) match.Step();
  if (Session().SpawnedOnClient().size() != 8) state.SkipWithError("The room is not full");
  // Sent and received are seen from the room, so what it sends is the player's download: 1,200,000
  // bytes are 10,000 a second.
  state.counters["down_B/s"] = static_cast<double>(traffic().sent - before.sent) / kSeconds;
  state.counters["up_B/s"] = static_cast<double>(traffic().received - before.received) / kSeconds;
  // `CountEquipment` looks for cards in the current world, which has to be the server's.
  const World::Scope scope(match.server);
  if (equipped) CountEquipment(state);
}

BENCHMARK_CAPTURE(RoomTraffic, Packed, true, false)
    ->Name("RoomTraffic")
    ->Iterations(kSeconds* kStepsASecond);
BENCHMARK_CAPTURE(RoomTraffic, Equipped, true, true)->Iterations(kSeconds* kStepsASecond);
BENCHMARK_CAPTURE(RoomTraffic, Bare, false, false)
    ->Name("RoomTraffic/Bare")
    ->Iterations(kSeconds* kStepsASecond);

}  // namespace
