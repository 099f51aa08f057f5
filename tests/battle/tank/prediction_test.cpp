/*
 * Runs a client and a server in one process, each with a world of its own, and compares the tank
 * the player steers with the one the server simulates. Connect joins them through a memory link of
 * chosen delay, jitter and loss, and must come before Drive, which steers the client's copy and
 * steps both worlds. ExpectAgreement lets both tanks come to rest and compares them, while the
 * captured log tells how many corrections that took. The last tests try the input budget and the
 * pose history on their own.
 */
#include "battle/records/messages.h"
#include "engine/math/random.h"
#include "engine/netplay/memory_link.h"
#include "engine/netplay/network_manager.h"
#include "support/battle/tank_test.h"

using testing::AllOf;
using testing::Ge;
using testing::Le;
using testing::WithParamInterface;

namespace {

constexpr float kStep = Clock::kPhysicsStep;

// Its own world, with the same map on both sides.
struct Side {
  Side() {
    range.offline = false;
    TankRange::AddWall({0, 1, 25}, {60, 4, 2});
  }
  void Step() { world.Step(kStep); }

  // The world comes first because members are built in this order and the network manager is
  // created in it.
  World world;
  TankRange& range = TankRange::Open();
  NetworkManager& network = world.Create("Network").AddComponent<NetworkManager>();
};

struct TankPrediction : testing::Test {
  void Connect(LinkConditions conditions, std::string_view model = "Scout") {
    LinkPair link = MakeMemoryLink(conditions);
    {
      World::Scope scope(client.world);
      client.network.StartClient(std::move(link.client));
      // Every copy starts as the first tank of the catalogue, whatever model the server has
      // chosen.
      client.network.RegisterSpawnHandler({}, [](Vector3 position) {
        return &TankController::Create(*Catalogue::Current().tanks[0], position);
      });
    }
    {
      World::Scope scope(server.world);
      real = &server.range.AddTank({}, 0, model);
      server.network.StartServer();
      server.network.RegisterHandler(TankNetworkEvents::ClientInputs,
                                     [this](NetworkMessage& message) {
                                       // A batch that cannot be read is dropped here and never
                                       // reaches the tank.
                                       if (auto inputs = message.Read<std::vector<UserInput>>())
                                         real->ServerRegisterUserInput(*inputs);
                                     });
      server.network.AddPlayerForConnection(server.network.Accept(std::move(link.server)), *real);
    }
    // Three steps last more than 0.1 s, so these 45 give the join and the spawn over 1.5 s to
    // cross the link.
    Steps(45);
    own = client.range.TankControllerFromId(real->UserId());
    // A fatal failure leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE
    // before they use own.
    ASSERT_TRUE(own && own->IsLocalPlayer());
  }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) {
      client.Step();
      server.Step();
    }
  }
  // The stick and the aim stay as set when this returns, until another call changes them.
  void Drive(Vector2 stick, float aim, int steps) {
    own->MoveDirection(stick);
    own->TurretAngle(aim);
    Steps(steps);
  }
  void ExpectAgreement() {
    // More than five seconds without a command let the late messages arrive before anything is
    // compared.
    Drive({0, 0}, 0, 150);
    EXPECT_LE(glm::distance(own->Position(), real->Position()), 0.1f);
    EXPECT_NEAR(DeltaAngle(own->Motion().rotation, real->Motion().rotation), 0, 1);
    EXPECT_NEAR(DeltaAngle(own->Motion().turretRotation, real->Motion().turretRotation), 0, 1);
    EXPECT_EQ(own->Energy(), real->Energy());
    EXPECT_EQ(own->Shells(), real->Shells());
  }

  // Declared before the sides, so it also captures what they log while they are built and torn
  // down.
  LogCapture log;
  Side server, client;
  // Both are null until Connect: real is the server's tank, own the client's copy of it.
  TankController *real = nullptr, *own = nullptr;
};

TEST_F(TankPrediction, OnAnEvenLinkItMovesAtOnceAndIsNeverCorrected) {
  ASSERT_NO_FATAL_FAILURE(Connect({.delay = 0.15}));
  Drive({0, -1}, 0, 4);
  EXPECT_LT(own->Position().z, -0.1f);
  // The comparison is exact because no input has reached the server yet, while the client already
  // moves.
  EXPECT_EQ(real->Position().z, 0);
  Drive({0.5f, -0.8f}, 20, 200);
  ExpectAgreement();
  EXPECT_EQ(log.Count("resync state"), 0);
}

TEST_F(TankPrediction, WallsStopItOnBothSidesAlike) {
  ASSERT_NO_FATAL_FAILURE(Connect({.delay = 0.07}));
  // Starts far above the limit checked below, so the test also fails if the tank never gets beyond
  // z 15.
  float slowest = 100;
  for (int step = 0; step < 300; ++step) {
    Drive({step < 150 ? 0.3f : -0.3f, 1}, 0, 1);
    if (own->Position().z > 15) slowest = std::min(slowest, own->Velocity());
  }
  EXPECT_LT(slowest, 1);
  ExpectAgreement();
  EXPECT_EQ(log.Count("resync state"), 0);
}

TEST_F(TankPrediction, OneCorrectionIsEnoughJustBeforeAWall) {
  ASSERT_NO_FATAL_FAILURE(Connect({.delay = 0.15}));
  own->MoveDirection({0.7f, 0.7f});
  while (real->Position().z < 19) Steps(1);
  // Only the server's tank is pushed aside, which the client cannot predict.
  real->Object().SetPosition(real->Position() + Vector3(0.3f, 0, 0));
  Steps(60);
  ExpectAgreement();
  // A second correction would mean that replaying the inputs at the wall ended elsewhere than on
  // the server.
  EXPECT_EQ(log.Count("resync state"), 1);
}

TEST_F(TankPrediction, StatesFromBeforeAShotDoNotLoadTheGunAgain) {
  ASSERT_NO_FATAL_FAILURE(Connect({.delay = 0.15}, "Drum"));
  own->FireButtonState(true);
  own->SubWeaponFireButtonState(true);
  Steps(1);
  own->FireButtonState(false);
  own->SubWeaponFireButtonState(false);
  // Counted right after the shots. States the server sent before it heard of them still carry the
  // full counts and must not bring these back up.
  const int left = own->Shells(), rounds = own->SubWeaponShells();
  EXPECT_LT(left, own->MaxShells());
  EXPECT_LT(rounds, own->MaxSubWeaponShells());
  for (int step = 0; step < 45; ++step) {
    Steps(1);
    ASSERT_EQ(own->Shells(), left) << step;
    ASSERT_EQ(own->SubWeaponShells(), rounds) << step;
  }
  // The gun is still reloading, so no finished reload can have disturbed the counts above.
  ASSERT_LT(real->ReloadPercent(), 1);
  Steps(900);
  ExpectAgreement();
  EXPECT_EQ(own->Shells(), own->MaxShells());
}

TEST_F(TankPrediction, ACorrectionReplaysWithoutShowingShotsAgain) {
  ASSERT_NO_FATAL_FAILURE(Connect({.delay = 0.5}));
  int shown = 0;
  own->Fired().Bind(&client.range, [&] { ++shown; });
  real->Object().SetPosition({5, 0, 0});
  own->FireButtonState(true);
  Drive({0, -1}, 0, 1);
  own->FireButtonState(false);
  Drive({0, -1}, 0, 60);
  EXPECT_NEAR(own->Position().x, 5, 0.01f);
  // The correction has brought the server's x, yet own stays more than 3 ahead in z: the inputs
  // the server has not answered yet are replayed on top of its state.
  EXPECT_LT(own->Position().z, real->Position().z - 3);
  ExpectAgreement();
  EXPECT_EQ(log.Count("resync state"), 1);
  // The shot lies among the replayed inputs, but Fired must not be raised for it again.
  EXPECT_EQ(shown, 1);
}

TEST_F(TankPrediction, DeathAndRespawnReachTheOwnerAndOthersGlide) {
  ASSERT_NO_FATAL_FAILURE(Connect({.delay = 0.1}));
  TankController* other;
  {
    World::Scope scope(server.world);
    other = &server.range.AddTank({-20, 0, 0});
    server.network.Spawn(*other);
    real->InflictDamage(5000, *other);
  }
  Steps(15);
  EXPECT_TRUE(own->IsDead());
  real->InstantRespawnTime();
  Steps(15);
  EXPECT_TRUE(own->IsAlive());
  EXPECT_LT(glm::distance(own->Position(), Vector3(50, 0, 50)), 0.01f);
  ExpectAgreement();

  const TankController& remote = *client.range.TankControllerFromId(other->UserId());
  int tick = 0;
  // The first move, from -20 to -39, is still under way after ten steps, so the copy is seen
  // between -36 and -21. The longer one, to -80, is already complete by then, so it is not glided
  // at the same pace.
  for (const auto& [x, least, most] : {std::tuple{-39.f, -36.f, -21.f}, {-80.f, -80.f, -80.f}}) {
    World::Scope scope(server.world);
    other->Object().SetPosition({x, 0, 0});
    other->RegisterNetworkInput({.tick = ++tick});
    Steps(10);
    EXPECT_THAT(remote.Position().x, AllOf(Ge(least), Le(most)));
  }
}

TEST_F(TankPrediction, AHeldStickMovesTheNextLifeOnlyOnceItIsSeen) {
  ASSERT_NO_FATAL_FAILURE(Connect({.delay = 0.2}));
  own->MoveDirection({0, 1});
  {
    World::Scope scope(server.world);
    real->InflictDamage(5000, server.range.AddTank({-20, 0, 0}));
  }
  Steps(15);
  ASSERT_TRUE(own->IsDead());
  // Steps until the client itself learns of the new life. The server's tank has been alive for a
  // while by then and must not have moved, although the stick was held all along.
  real->InstantRespawnTime();
  while (own->IsDead()) Steps(1);
  EXPECT_LT(glm::distance(real->Position(), Vector3(50, 0, 50)), 0.01f);
  Steps(30);
  EXPECT_GT(glm::distance(real->Position(), Vector3(50, 0, 50)), 1);
}

TEST_F(TankPrediction, TheServerFiresTheSubWeaponAtTheClientsPace) {
  World::Scope scope(server.world);
  server.network.StartServer();
  int shots = 0;
  // Each call takes a fresh gunner, so no cooldown is left over from the call before.
  const auto shotsAt = [&](const std::vector<int>& ticks, int stepsBetween) {
    TankController& gunner = server.range.AddTank({}, 0, "Drum");
    server.network.Spawn(gunner);
    shots = 0;
    gunner.EventSubWeaponFired.Bind(&server.range, [&] { ++shots; });
    for (const int tick : ticks) {
      gunner.RegisterNetworkInput({.tick = tick, .subWeaponFire = true});
      for (int step = 0; step < stepsBetween; ++step) server.Step();
    }
    return shots;
  };
  // The inputs are nine ticks apart but only six steps pass between them. Both fire, so the pace
  // is counted in ticks and not by arrival.
  EXPECT_EQ(shotsAt({1, 10}, 6), 2) << "The second has come early";
  EXPECT_EQ(shotsAt({1, 2, 3, 4, 5, 6, 7, 8}, 1), 1) << "The trigger is held";
}

TEST_F(TankPrediction, TheServerChecksWhatItIsSent) {
  World::Scope scope(server.world);
  TankController& tank = server.range.AddTank();
  server.network.StartServer();
  server.network.Spawn(tank);
  tank.RegisterNetworkInput({.tick = 99, .turretAngle = NAN});
  for (int tick = 0; tick <= 30; ++tick)
    tank.RegisterNetworkInput({.tick = tick, .direction = {0, -50}, .scopeLevel = 99});
  server.Step();
  // Ticks 25 to 30 have not been applied after one step, and neither has tick 99, whose angle is
  // not a number.
  EXPECT_EQ(tank.ServerState().tick, 24);
  EXPECT_EQ(tank.ScopeLevel(), 2);
  // The stick was pushed to 50, far beyond its normal length, and must not buy extra speed.
  EXPECT_GE(tank.Velocity(), -tank.MaxSpeed());
}

struct TankPredictionOnABadLink : TankPrediction, WithParamInterface<int> {};

TEST_P(TankPredictionOnABadLink, BothSidesAgreeAfterTheLastInput) {
  ASSERT_NO_FATAL_FAILURE(
      Connect({.delay = 0.08, .jitter = 0.25, .loss = 0.2f, .seed = GetParam()}));
  // The seed of the link also steers the tank, so a failing seed repeats the whole run.
  Random random(GetParam());
  Drive({0, 1}, 0, 100);
  for (int turn = 0; turn < 30; ++turn) {
    // Held for turns 0, 4, 8 and so on up to 28, so it is released before the last turn.
    own->FireButtonState(turn % 4 == 0);
    Drive(random.InsideUnitCircle(), random.Range(-90.f, 90.f), 15);
    // Forces a difference, so that at least one correction is certain to be needed.
    if (turn == 20) real->Object().SetPosition({3, 0, -8});
  }
  ExpectAgreement();
  EXPECT_GT(log.Count("resync state"), 0);
}

// The end is exclusive, so the seeds are 1 to 5.
INSTANTIATE_TEST_SUITE_P(Seeds, TankPredictionOnABadLink, testing::Range(1, 6));

TEST(TankInputBudget, AnHonestClientIsNeverRefusedAndSendsEveryThirdStep) {
  // Two steps fit into 0.1 s and three do not, which is why the batches below hold three inputs.
  static_assert(kStep + kStep <= 0.1f && kStep + kStep + kStep > 0.1f);
  World world;
  InputBudget budget;
  // That makes 108,000 steps, over an hour of play, in which small rounding errors would have time
  // to add up.
  for (int batch = 0; batch < 36'000; ++batch) {
    for (int step = 0; step < 3; ++step) world.Step(kStep);
    ASSERT_TRUE(budget.Admit(3, world.clock.PhysicsTime())) << batch;
  }
  for (int step = 0; step < 3; ++step) world.Step(kStep);
  // Four inputs for three steps are one too many, even after a long honest run.
  EXPECT_FALSE(budget.Admit(4, world.clock.PhysicsTime()));
}

TEST(TankInputBudget, CarriesOverTwoSecondsAtMostAndRefusesWhole) {
  InputBudget budget;
  // The 20 at 1.5 are refused as a whole, and the single input after them as well. The 97.5 idle
  // seconds that follow earn 60 inputs and not one more.
  for (const auto& [inputs, at, admitted] : {std::tuple{20, 0.0, true},
                                             {20, 1.0, true},
                                             {9, 1.0, true},
                                             {20, 1.5, false},
                                             {1, 1.5, false},
                                             {60, 99.0, true},
                                             {1, 99.0, false}})
    EXPECT_EQ(budget.Admit(inputs, {at}), admitted) << inputs << " at " << at;
}

TEST(TankHistory, RewindsToTheOldestThenFromTheNewestBack) {
  PoseHistory history;
  for (int step = 1; step <= 36; ++step) history.Step({.rotation = static_cast<float>(step)});
  history.BeginRewind();
  // Every third step comes back, and of 3, 6 and so on up to 36 the ten latest are left. The
  // oldest of them, 9, is handed out first, then 36 down to 12.
  for (const float step : {9, 36, 33, 30, 27, 24, 21, 18, 15, 12})
    EXPECT_EQ(history.Rewind().rotation, step);
}

}  // namespace
