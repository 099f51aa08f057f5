/*
 * Runs a room and its clients in one process, each in a world of its own, joined by links in
 * memory. `OpenRoom` comes first; `Join` then makes a client, tells the room of him, connects him
 * through `MemoryDialer` and steps all worlds until he has a tank. The room's world stays current
 * between calls, and a client's is entered only for as long as something is done in it.
 */
#include "support/battle/room_test.h"

#include "battle/battle_host.h"
#include "battle/battle_random.h"
#include "battle/input/input_controller.h"
#include "battle/modes/game_status.h"
#include "battle/records/profile_factory.h"
#include "battle/scene/map_loader.h"
#include "core/assets/asset_manager.h"
#include "data/modes/play_data.h"
#include "engine/netplay/enet_link.h"
#include "support/profile/profile_test.h"

namespace {

// Going to battle only loads the map here; the rest is counted or answered from the client's own
// fields.
struct MapOnlyHost final : BattleHost {
  explicit MapOnlyHost(RoomClient& client) : client(client) {}

  OrderedMap<UniqueId, std::vector<UniqueId>> AllEquipCommanders() const override {
    return client.crews;
  }
  Routine GoToBattle(Def<PlayData> play) override {
    const Ref<MapLoader> map =
        &World::Current().Create("Map").AddComponent<MapLoader>(play->MapSceneData());
    while (!map->IsScenesLoaded()) co_await NextFrame{};
  }

  void UpDateNewMissionProgress(NewMissionType, int) override { ++client.missionReports; }

  RoomClient& client;
};

// Port 0 leads straight to the test's room.
struct MemoryDialer final : Dialer {
  explicit MemoryDialer(RoomTest& test) : test(test) {}

  std::unique_ptr<NetworkLink> Dial(const std::string& host, int port) override {
    if (port != 0) return Dialer::Dial(host, port);
    // Links under the same conditions still differ, as each gets a seed one higher than the last.
    ++test.conditions.seed;
    LinkPair link = MakeMemoryLink(test.conditions);
    // The room takes its end in its own world, whichever is current at the dial.
    const World::Scope scope(test.world);
    test.room->Accept(std::move(link.server));
    return std::move(link.client);
  }

  RoomTest& test;
};

}  // namespace

RoomClient::RoomClient(std::shared_ptr<Catalogue> catalogue, int number) {
  world.clock.SetDevice(DateTime(2026, 1, 5, 12));
  // The new `world` member has become the current one, so the calls from here on act on it and not
  // on the room's.
  Catalogue::Install(std::move(catalogue));
  world.Provide<BattleHost>(std::make_shared<MapOnlyHost>(*this));
  SceneObject& object = world.Create("Client");
  object.AddComponent<AssetSystem::AssetManager>();
  hud = &object.AddComponent<Screen>();
  CurrentImplementation<BattleHud>::Set(*hud);
  player = SignInTestPlayer(2, std::to_string(number));
  session = &Session();
}

void RoomClient::Drive(Vector2 stick) {
  const World::Scope scope(world);
  if (const auto& controls = Tank().InputController()) controls->SetEnabled(false);
  Tank().MoveDirection(stick);
}

TankNetwork::MatchConfig RoomTest::WithoutBots() {
  auto config = RoomServer::Room::DefaultConfig();
  config.botsDisabled = true;
  return config;
}

RoomTest::RoomTest() {
  Add<AssetSystem::AssetManager>();
  BattleRandom::Current().Reseed(1);
}

void RoomTest::OpenRoom(std::string_view play, TankNetwork::MatchConfig config) {
  room = &Add<RoomServer::Room>(Get<PlayData>(play), std::move(config));
  room->Billed.Bind(room.Get(), [this](const LocalServer::Bill& bill) {
    if (!bill.isUsed) bills.push_back(bill);
  });
  if (!StepUntil([&] { return room->IsReady(); }))
    throw Error(fmt::format("The map of {} did not load", play));
}

RoomClient& RoomTest::AddClient() {
  // It lasts as long as the test's world, which is the last to go.
  const std::shared_ptr<Catalogue> shared(std::shared_ptr<void>(), &catalogue);
  // Let go before the client's world is made, and taken anew below once the client is complete.
  _scope.reset();
  RoomClient& client =
      *clients.emplace_back(std::make_unique<RoomClient>(shared, static_cast<int>(clients.size())));
  client.world.Provide<Dialer>(std::make_shared<MemoryDialer>(*this));
  _scope.emplace(world);
  client.world.Step(world.clock.Real().seconds);  // A link in memory wants one time on both ends.
  return client;
}

void RoomTest::Invite(RoomClient& client, const Outfit& outfit, GameTeam team) {
  // `Of` runs in the client's world, but `Create` only after `In` has returned, in the caller's.
  const auto card =
      client.In([&] { return TankNetwork::ProfileFactory::Of(*client.player); }).Create();
  // Cleared before `outfit` runs, so that a test can still set a league.
  card->SetLeague(nullptr);
  if (outfit) outfit(*card);
  room->Expect({.userId = client.player->Id(),
                .profile = card,
                .hardCurrency = client.player->HardCurrency(),
                .team = team,
                .seating = seating});
}

RoomClient& RoomTest::Join(const Outfit& outfit, GameTeam team) {
  RoomClient& client = AddClient();
  Invite(client, outfit, team);
  client.In([&] { client.session->Connect("127.0.0.1", port); });
  if (!StepUntil([&] { return client.HasTank(); })) throw Error("The client got no tank");
  return client;
}

void RoomTest::SkipWaitingPhase() {
  // Puts the clock at the full time of the rules. With a delay of 0.3 the wait below is 1.5
  // seconds, enough for one report of the clock to arrive.
  session.Status()->SetGameTime(session.GameRules()->TimeSeconds());
  // Clients hear of the clock once a second.
  StepFor(1.2f + static_cast<float>(conditions.delay));
  // Clients without a tank do not hold this up.
  EXPECT_TRUE(StepUntil([&] {
    return std::ranges::none_of(clients, [](const auto& client) {
      return client->HasTank() && client->session->StopRegisteringInputs();
    });
  }));
}

TankController& RoomTest::ServerTank(const RoomClient& client) const {
  for (const auto& each : session.ValidPlayers()) {
    if (each->UserPublicId == client.player->PublicId()) return *each->TankController;
  }
  throw Error("The room has no tank of this client");
}

void RoomTest::Cut(const RoomClient& client) {
  const ConnectionPtr connection = ServerTank(client).Owner();
  connection->Disconnect();
  session.RegisterDisconnection(connection);
}

void RoomTest::Steps(int count) {
  for (; count > 0; --count) {
    // All worlds take the same step, so their clocks stay together for the links.
    world.Step(Clock::kPhysicsStep);
    for (const auto& client : clients) client->world.Step(Clock::kPhysicsStep);
  }
}

bool RoomTest::StepUntil(const std::function<bool()>& done, float seconds) {
  // Asks before each step, so a condition that already holds costs none; the last line asks again
  // after the final step.
  for (int left = RoundToInt(seconds / Clock::kPhysicsStep); left > 0 && !done(); --left) Steps();
  return done();
}
