// The own tank is corrected and replays twelve steps, scraping along a wall among 120 blocks.
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

#include <deque>

#include "battle/records/battle_profile.h"
#include "battle/records/message_ids.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue.h"
#include "data/catalogue_loader.h"
#include "data/tanks/tank_item.h"
#include "engine/netplay/memory_link.h"
#include "engine/netplay/network_manager.h"
#include "engine/storage/files.h"

namespace {

constexpr int kReplayed = 12;
constexpr float kSpeed = 8, kStep = Clock::kPhysicsStep;
constexpr Vector3 kHull = TankController::kHullSize;

struct Block {
  Vector3 center, size;
};

std::vector<Block> Blocks() {
  // The first block is 2 wide and centred 1 beyond the hull's half width, so its face just touches
  // the side of a tank at x = 0. The second ends at x = -3, on the other side.
  std::vector<Block> blocks{{{kHull.x / 2 + 1, 2, 0}, {2, 4, 40}}, {{-5, 2, 3}, {4, 4, 4}}};
  // Fills up to 120 with a grid of eleven columns, 16 apart. Block 25 is in column 3 and row 2, so
  // it stands at x = -40, z = 56 and is 4 wide.
  for (int i = 0; i < 118; ++i)
    blocks.push_back({Vector3(i % 11 * 16 - 88, 2, i / 11 * 16 + 24), Vector3(4 + i % 5, 4, 6)});
  return blocks;
}

// One end of the connection, with a world and a network manager of its own. The catalogue is
// installed when a side is made, so a side must exist before `Serve` or `Join` asks for the
// current one.
struct Side {
  Side() {
    Catalogue::Install(
        LoadCatalogue(*ReadDefinitionFiles(Folders().assets / "definitions")).catalogue);
  }

  World world;
  NetworkManager& network = world.Create("Network").AddComponent<NetworkManager>();
};

// It spawns the tank, and then acknowledges nothing.
void Serve(NetworkManager& network, std::unique_ptr<NetworkLink> link) {
  const auto owner = std::make_shared<User::Profile>(UniqueId::Generate());
  owner->SetEquippedTanks({Catalogue::Current().tanks[0]->CreateItem()});
  owner->SetEquippedTank(owner->EquippedTanks()[0]);
  TankController& tank = TankController::Create(*owner->EquippedTank()->Data(), Vector3(0));
  tank.SetUserProfile(std::make_shared<TankNetwork::BattleProfile>(1, owner, GameTeam::A));
  tank.SetTank(owner->EquippedTank());
  tank.Reset();
  network.StartServer();
  // Inputs arrive and are dropped, so the client's unconfirmed ones pile up and there is something
  // to replay.
  network.RegisterHandler(TankNetworkEvents::ClientInputs, [](NetworkMessage&) {});
  network.AddPlayerForConnection(network.Accept(std::move(link)), tank);
}

TankController& Join(Side& client, std::unique_ptr<NetworkLink> link) {
  for (const Block& block : Blocks()) {
    SceneObject& wall = client.world.Create("Wall");
    wall.layer = Layers::Wall;
    wall.SetPosition(block.center);
    auto& collider = wall.AddComponent<BoxCollider>();
    collider.size = block.size;
    collider.isStatic = true;
  }
  // The same first tank as in `Serve`, so the template id registered below matches the one that is
  // spawned.
  const TankData& data = *Catalogue::Current().tanks[0];
  client.network.StartClient(std::move(link));
  // The handler has to be in place before the step below, which takes in the spawn message and
  // must leave a tank to return. It keeps a reference to the data, which belongs to the catalogue
  // and outlives this call.
  client.network.RegisterSpawnHandler(
      data.TemplateAssetId().ToByteArray(),
      [&data](Vector3 position) { return &TankController::Create(data, position); });
  client.world.Step(kStep);
  return *client.world.FindFirst<TankController>();
}

void Correction(benchmark::State& state) {
  LinkPair link = MakeMemoryLink();
  Side server;
  Serve(server.network, std::move(link.server));
  Side client;
  TankController& tank = Join(client, std::move(link.client));
  // Straight ahead is along the long wall, whose face touches the hull.
  tank.MoveDirection({0, 1});
  while (tank.PendingInput().tick < kReplayed) client.world.Step(kStep);

  for (auto _ : state) {
    state.PauseTiming();
    // Both worlds move on one step in the pause, so each round has a new input to replay and only
    // the correction itself is timed.
    server.world.Step(kStep);
    client.world.Step(kStep);
    // With the pending input at tick 40, the correction is for tick 28 and leaves 29 to 40 to
    // replay. Tick 40 is then at index 11, which is what the check below asks.
    const int tick = tank.PendingInput().tick - kReplayed;
    // The shift of 0.05 presses the hull into the wall, so the replay has a contact to resolve.
    // Each round starts again from the same place and thus meets the same blocks.
    const UserState corrected{.tick = tick, .position = {0.05f, 0, 0}, .velocity = kSpeed};
    state.ResumeTiming();
    tank.Reconciliate(corrected);
    if (tank.FindInputIndex(tick + kReplayed) != kReplayed - 1)
      state.SkipWithError("Nothing was replayed");
  }
}
BENCHMARK(Correction)->Unit(benchmark::kMicrosecond);

btVector3 BulletVector(Vector3 v) { return {v.x, v.y, v.z}; }
btTransform At(Vector3 position) {
  return btTransform(btQuaternion::getIdentity(), BulletVector(position));
}

// For each block near the sphere: is it within, and how deep is the hull in it?
struct Separator final : btBroadphaseAabbCallback {
  bool process(const btBroadphaseProxy* proxy) override {
    const auto& other = *static_cast<btCollisionObject*>(proxy->m_clientObject);
    const auto* shape = static_cast<const btConvexShape*>(other.getCollisionShape());
    // The tank is in the same world and is known by its shape, which is this very `hull`.
    if (shape == &hull) return true;
    const btTransform& otherAt = other.getWorldTransform();
    const btVector3 guess = otherAt.getOrigin() - at.getOrigin();
    btGjkEpaSolver2::sResults result;
    // `Distance` leaves margins out, and a Bullet sphere without its margin is a point, so the
    // result is measured from the centre and compared with the radius. It returns false when the
    // centre is inside the block, where no distance exists; that case goes straight to the
    // penetration test.
    if (!btGjkEpaSolver2::Distance(&reach, at, shape, otherAt, guess, result) ||
        result.distance <= reach.getRadius())
      benchmark::DoNotOptimize(
          btGjkEpaSolver2::Penetration(&hull, at, shape, otherAt, guess, result));
    return true;
  }

  btBoxShape hull{BulletVector(kHull / 2.f)};
  btSphereShape reach{std::sqrt(kHull.x * kHull.x + kHull.z * kHull.z + 8)};
  btTransform at;
};

// Does the bare geometry of one correction: twelve poses of the hull, each with a search for
// blocks around it and the tests in `Separator`.
void CorrectionBare(benchmark::State& state) {
  Separator separator;
  std::deque<btBoxShape> shapes;
  std::deque<btCollisionObject> objects;
  btNullPairCache noPairs;
  btDbvtBroadphase broadphase(&noPairs);
  btCollisionWorld world(nullptr, &broadphase, nullptr);
  // The world keeps pointers to objects and shapes, so both stay in deques, which do not move
  // their elements as they grow.
  const auto add = [&](btBoxShape & shape, Vector3 position) -> auto& {
    btCollisionObject& object = objects.emplace_back();
    object.setCollisionShape(&shape);
    object.setWorldTransform(At(position));
    world.addCollisionObject(&object);
    return object;
  };
  for (const Block& block : Blocks())
    add(shapes.emplace_back(BulletVector(block.size / 2.f)), block.center);
  btCollisionObject& tank = add(separator.hull, Vector3(0));

  for (auto _ : state) {
    for (int step = 0; step < kReplayed; ++step) {
      // Only the first pose is 0.05 inside the wall; the rest slide along its face, each `kSpeed *
      // kStep` further. The box is placed by its middle, hence half the height.
      separator.at =
          At({step == 0 ? 0.05f : 0, kHull.y / 2, static_cast<float>(step) * kSpeed * kStep});
      tank.setWorldTransform(separator.at);
      world.updateSingleAabb(&tank);
      btVector3 min, max;
      // The sphere's bounds, wider than the hull's, choose the candidates.
      separator.reach.getAabb(separator.at, min, max);
      broadphase.aabbTest(min, max, separator);
    }
  }
}
BENCHMARK(CorrectionBare)->Name("Correction/Bare")->Unit(benchmark::kMicrosecond);

}  // namespace
