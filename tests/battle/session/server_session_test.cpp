/*
 * Runs a client's bare network layer against a session over a link in memory, to see who keeps his
 * tank when the line drops. The fixture registers a player, has a token issued and lets him join.
 * Drop and Rejoin then break and renew the line, and Run steps both worlds side by side so that
 * messages and time limits move on. The record stays readable after the session has forgotten the
 * player, which the tests use to check that his tank is gone.
 */
#include "battle/modes/game_status.h"
#include "battle/records/join_messages.h"
#include "data/tanks/tank_item.h"
#include "engine/netplay/memory_link.h"
#include "support/battle/shipped_match_test.h"

namespace {

// The test plays the room's handlers of the join and the rejoin; the client is the bare layer.
class ServerSessionTest : public ShippedMatchTest {
 protected:
  ServerSessionTest() {
    auto config = TankNetwork::MatchConfig::Offline();
    config.reconnectionEnabled = true;
    config.reconnectionTimeout = 5;
    StartRoom("FreeForAllMillbrook", config);
    const auto card = session.GenerateBotUserProfile(
        "Player", "", GameTeam::None, {Get<TankData>("Thistle")->CreateItem()}, nullptr);
    record = session.Register({card, {}, {}, nullptr, false});
    token = record->IssueReconnectionToken();
    Connect({});
  }

  // Whether the client hangs up before the room has read its request.
  enum class GoneAgain { No, Yes };

  void Connect(std::span<const uint8_t> extraMessage, GoneAgain gone = GoneAgain::No) {
    LinkPair link = MakeMemoryLink();
    // The room's end is tied to the record before the client asks, so that the request comes over
    // the line of a known player.
    record->SetConnection(session.Accept(std::move(link.server)));
    OnClient([&] {
      client.StartClient(std::move(link.client));
      client.AddPlayer(extraMessage);
      // Stopped within the same action, before the room takes a step, so the request is read from
      // a line already closed.
      if (gone == GoneAgain::Yes) client.StopClient();
    });
  }
  void Rejoin(std::string presented, GoneAgain gone = GoneAgain::No) {
    NetworkWriter writer;
    writer.Write(TankNetwork::RejoinMessage{{}, {}, std::move(presented)});
    Connect(writer.Bytes(), gone);
  }
  void Drop() {
    OnClient([&] { client.StopClient(); });
  }
  void OnClient(const std::function<void()>& action) {
    {
      // The client's world is current for the action alone; the room's is current again when Run
      // starts.
      World::Scope scope(clientWorld);
      action();
    }
    Run(0.2f);
  }
  void Run(float seconds) {
    for (float time = 0; time < seconds; time += Clock::kPhysicsStep)
      Steps(), clientWorld.Step(Clock::kPhysicsStep);
  }
  bool IsRegistered() const { return session.FindClient(record->PlayerId()); }

  World clientWorld;
  NetworkManager& client = clientWorld.Create("Client").AddComponent<NetworkManager>();
  // Keeps the room's world current throughout a test, except inside OnClient.
  World::Scope onServer{world};
  TankNetworkManager::ClientPtr record;
  std::string token;
};

TEST_F(ServerSessionTest, APlayerWhoDropsTakesOverHisTankAgain) {
  const Ref<TankController> tank = record->TankController;
  ASSERT_TRUE(tank);
  OnClient([&] { client.AddPlayer(); });
  // The room's own tank and the player's.
  EXPECT_EQ(world.FindAll<TankController>().size(), 2u) << "asking twice gives no second tank";

  Drop();
  EXPECT_TRUE(record->Disconnected());
  EXPECT_EQ(session.NumPlayers(), 0);
  Rejoin(token);
  // Longer than the 5 seconds for which a place is kept, so the rejoin must have ended that limit.
  Run(6);

  ASSERT_TRUE(tank);
  EXPECT_EQ(tank->Owner(), record->Connection());
  EXPECT_EQ(session.NumPlayers(), 1);
}

TEST_F(ServerSessionTest, ALineThatBreaksAgainDuringTheRejoinCostsNoTank) {
  const Ref<TankController> tank = record->TankController;
  Drop();
  Rejoin(token, GoneAgain::Yes);
  EXPECT_TRUE(IsRegistered());
  EXPECT_TRUE(record->Disconnected());

  // The broken attempt has not used up the token.
  Rejoin(token);
  ASSERT_TRUE(tank);
  EXPECT_EQ(tank->Owner(), record->Connection());
}

TEST_F(ServerSessionTest, AWrongTokenIsRefused) {
  EXPECT_EQ(token.size(), 32u);
  Drop();
  // One wrong bit is enough, and the refusal also costs the player his place and his tank.
  token.back() ^= 1;
  Rejoin(token);

  EXPECT_FALSE(client.ClientConnection());
  EXPECT_FALSE(IsRegistered());
  EXPECT_FALSE(record->TankController);
}

TEST_F(ServerSessionTest, APlaceIsKeptOnlySoLong) {
  Drop();
  // Drop has already run 0.2 seconds, so this ends at 4.7 of 5, and the next second passes the
  // limit.
  Run(4.5f);
  EXPECT_TRUE(IsRegistered());
  Run(1);
  EXPECT_FALSE(IsRegistered());
  EXPECT_FALSE(record->TankController);
}

TEST_F(ServerSessionTest, EachPlayerGetsTheResultAndThenTheRoomIsEmptied) {
  std::optional<TankNetwork::MatchResult> result;
  client.RegisterHandler(TankNetworkEvents::ServerBattleFinished, [&](NetworkMessage& message) {
    result = message.Read<TankNetwork::MatchResult>();
  });
  record->UserProfile->Stats().score = 70;
  session.Status()->EndGame(0);
  Run(0.2f);

  ASSERT_TRUE(result);
  EXPECT_EQ(result->stats.score, 70);
  // The room's own tank is listed too; his 70 points put the player first.
  EXPECT_EQ(result->finalScores.Count(), 2);
  EXPECT_EQ(result->finalScores[0].playerId, record->PlayerId());

  Run(8.5f);
  EXPECT_FALSE(client.ClientConnection());
  EXPECT_TRUE(session.SpawnedOnServer().empty());
  EXPECT_TRUE(world.FindAll<TankController>().empty());
}

}  // namespace
