// Joining, dropping and coming back.
#include "battle/modes/game_status.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "engine/netplay/enet_link.h"
#include "support/battle/room_test.h"

namespace {

using Status = ClientState::StatusType;
using Manager = TankNetworkManager;
using testing::ElementsAre;

// Each test gets a room without bots that holds a dropped player's seat for 5 seconds. The waits
// in the tests are chosen around that limit.
class RoomDoorTest : public RoomTest {
 protected:
  RoomDoorTest() {
    auto config = WithoutBots();
    config.reconnectionTimeout = 5;
    OpenRoom("FreeForAllMillbrook", config);
  }

  void Connect(RoomClient& client) {
    // Bound before connecting, so that a refusal is recorded however soon it comes. Clients that
    // enter through Join() alone leave nothing in the results.
    client.session->ConnectToServerResultEvent.Bind(
        room.Get(), [this](bool, int16_t code) { results.push_back(code); });
    client.In([&] { client.session->Connect("127.0.0.1", 0); });
  }
  void Reconnect(RoomClient& client) {
    client.In([&] { client.session->Reconnect(); });
    // The status is checked before any step runs, since half a second later the room's answer may
    // already have replaced it.
    EXPECT_EQ(client.session->ClientState().Status(), Status::Reconnecting);
    StepFor(0.5f);
  }
  // On return 0.2 of the 5 seconds are used up, and the server still has the tank that the client
  // has lost.
  RoomClient& DroppedClient() {
    RoomClient& client = Join();
    Cut(client);
    StepFor(0.2f);
    EXPECT_EQ(client.session->ClientState().Status(), Status::Disconnected);
    EXPECT_FALSE(client.HasTank());
    return client;
  }

  RoomClient& Watcher() {
    RoomClient& client = AddClient();
    Invite(client);
    // Set before connecting, so that the client asks to come in as a spectator; it is invited like
    // a player all the same.
    client.session->SpectatorMode = true;
    Connect(client);
    return client;
  }

  // Codes in the order of their arrival, from all clients that went through Connect().
  std::vector<int> results;
};

using RoomTierTest = RoomTest;

TEST_F(RoomTierTest, APlayerStartsWithATankThatTheBattleAdmitsOrNotAtAll) {
  OpenRoom("ChallengeMillbrook");
  // Fills the first two slots and equips the first, so the second tank is the one that the battle
  // may have to fall back on.
  const auto withTanks = [this](std::string_view first, std::string_view second) {
    return [=, this](User::Profile& card) {
      card.EquippedTanks()[0] = Get<TankData>(first)->CreateItem();
      card.EquippedTanks()[1] = Get<TankData>(second)->CreateItem();
      card.SetEquippedTank(card.EquippedTanks()[0]);
    };
  };
  // The Monolith is equipped, but a tank of tier 1 has to appear on the server and on the client
  // alike.
  RoomClient& mixed = Join(withTanks("Monolith", "Skitter"));
  EXPECT_EQ(ServerTank(mixed).Tank()->Tier(), 1);
  EXPECT_EQ(mixed.Tank().Tank()->Tier(), 1);

  RoomClient& strong = AddClient();
  // Neither of these two tanks is admitted, so the invited player gets none in 3 seconds and the
  // count stays at 1.
  Invite(strong, withTanks("Monolith", "Anvil"));
  strong.In([&] { strong.session->Connect("127.0.0.1", port); });
  EXPECT_FALSE(StepUntil([&] { return strong.HasTank(); }, 3));
  EXPECT_EQ(session.Count(), 1);

  const auto unused = [&] { return std::ranges::count(bills, true, &LocalServer::Bill::isUnused); };
  EXPECT_EQ(unused(), 1);
  // Closing must not bill the refused player a second time, so the count of unused seats stays at
  // 1.
  room->Close();
  EXPECT_EQ(unused(), 1);
}

TEST_F(RoomDoorTest, OnlyAnExpectedPlayerIsLetInAndOnlyOnce) {
  RoomClient& guest = Join();
  RoomClient& stranger = AddClient();
  Connect(stranger);
  StepFor(0.2f);

  RoomClient& impostor = AddClient();
  // The impostor takes on the guest's profile before he connects. That the player is expected does
  // not help him, as the guest has used the seat already.
  impostor.In([&] { User::LocalProfile::SetCurrent(guest.player); });
  Connect(impostor);
  StepFor(0.2f);

  EXPECT_THAT(results, ElementsAre(Manager::ErrorInvalidToken, Manager::ErrorInvalidToken));
  EXPECT_EQ(impostor.session->ClientState().Status(), Status::Disconnected);
  // Both refused links must be gone from the session, while the guest keeps his connection and his
  // tank.
  EXPECT_EQ(session.Connections().size(), 1);
  EXPECT_TRUE(guest.HasTank());
}

TEST_F(RoomDoorTest, ADroppedPlayerGetsHisTankBackAndPaysOnce) {
  RoomClient& other = Join();
  RoomClient& client = DroppedClient();
  const int energy = client.player->Energy();
  // Joining has cost 2 of the player's energy. The same figure is compared again after the rejoin,
  // which would show a second charge.
  EXPECT_EQ(energy, other.In([&] { return other.player->MaxEnergy(); }) - 2);
  TankController& tank = ServerTank(client);
  // Changed while the client is away: a 7 on his side later can only have come from the server,
  // not from what he remembered.
  tank.SetEnergy(7);
  SkipWaitingPhase();

  Reconnect(client);
  EXPECT_EQ(client.session->ClientState().Status(), Status::Connected);
  ASSERT_TRUE(client.HasTank());
  EXPECT_EQ(client.Tank().UserId(), tank.UserId());
  EXPECT_EQ(client.Tank().Energy(), 7);
  // His own tank and the other player's; a tank spawned twice by the rejoin would make it 3.
  EXPECT_EQ(client.session->SpawnedOnClient().size(), 2);
  EXPECT_EQ(client.player->Energy(), energy);

  // Seeing the tank is not enough. The server's own tank has to move, which shows that input over
  // the new connection reaches it.
  const Vector3 before = tank.Position();
  client.Drive({0, 1});
  StepFor(2.5f);
  EXPECT_GT(glm::distance(tank.Position(), before), 2);
}

// The last player's room closes before its physics could notice that he has gone.
TEST_F(RoomDoorTest, TheLastToLeaveIsReportedOnce) {
  Join();
  StepFor(0.2f);
  room->Close();
  // The second call must add no bill, so the count of those who left stays at 1.
  room->Close();
  EXPECT_EQ(std::ranges::count(bills, true, &LocalServer::Bill::hasLeft), 1);
}

TEST_F(RoomDoorTest, ABadTokenIsRefusedAndLeavesTheSeatToItsOwner) {
  RoomClient& client = DroppedClient();
  ClientState& state = client.session->ClientState();
  // Keeps the real token aside while a false one takes its place in the client's state.
  const std::string token = std::exchange(state.ReconnectionToken, std::string(32, '0'));
  Reconnect(client);
  EXPECT_EQ(state.Status(), Status::Disconnected);
  EXPECT_EQ(state.Error.code, Manager::ErrorInvalidToken);
  // The refusal makes the client give up by itself; only putting the token back lets the next
  // attempt succeed. By then about 0.7 of the 5 seconds have passed, so the seat is still held.
  EXPECT_FALSE(state.CanReconnect());

  state.ReconnectionToken = token;
  Reconnect(client);
  EXPECT_TRUE(client.HasTank());
}

TEST_F(RoomDoorTest, WhoComesBackTooLateIsToldWhy) {
  RoomClient& overdue = DroppedClient();
  // With the 0.2 seconds inside DroppedClient() this makes 5.2, just over the limit of 5. He was
  // the only player, so the room is over too.
  StepFor(5);
  Reconnect(overdue);
  EXPECT_EQ(overdue.session->ClientState().Error.code, Manager::ErrorReconnectionTimeout);
  EXPECT_TRUE(room->IsOver());

  RoomClient& late = DroppedClient();
  session.Status()->EndGame(0);
  // Far more than the 5 seconds for a seat, yet the reason given must be the finished match and
  // not the time-out. The room stays that long to answer him, and still has to end within a
  // further minute.
  StepFor(20);
  ASSERT_FALSE(room->IsOver());  // Or nobody would be there to tell him.
  Reconnect(late);
  EXPECT_EQ(late.session->ClientState().Error.code, Manager::ErrorMatchNotReady);
  EXPECT_TRUE(StepUntil([&] { return room->IsOver(); }, 60));
}

TEST_F(RoomDoorTest, NobodyIsAnnouncedAgainAfterARejoin) {
  const int other = Join().Tank().UserId();
  RoomClient& client = DroppedClient();
  EXPECT_THAT(client.hud->arrivals, ElementsAre(other));
  // Arrives while the client is away, so he is news to him after the rejoin, unlike the first
  // player, who must not be listed twice.
  const int newcomer = Join().Tank().UserId();
  Reconnect(client);
  ASSERT_TRUE(client.HasTank());
  EXPECT_THAT(client.hud->arrivals, ElementsAre(other, newcomer));
}

// As when a client is killed during its search, and starts again.
TEST_F(RoomDoorTest, OnlyAnAbsentPlayerLosesHisSeat) {
  RoomClient &player = Join(), &absent = AddClient();
  Invite(absent);
  // The same call goes to both: it must spare the one who is connected and take the seat only from
  // the one who was invited but never came.
  for (const RoomClient* client : {&player, &absent}) room->DismissIfAbsent(client->player->Id());
  EXPECT_TRUE(player.HasTank());
  ASSERT_THAT(bills, testing::SizeIs(1));
  EXPECT_EQ(bills[0].userId, absent.player->Id());
  EXPECT_TRUE(bills[0].isUnused);
  // The seat is gone for good: his invitation no longer lets him in.
  Connect(absent);
  StepFor(0.2f);
  EXPECT_THAT(results, ElementsAre(Manager::ErrorInvalidToken));
}

TEST_F(RoomTierTest, WhoIsOutIsToldOfHisRewardsInTheMenusAndOnHisWayToAnotherBattle) {
  OpenRoom("LastTankSaltpan");
  RoomClient &waiting = Join(), &fighting = Join(), &killer = Join();
  // A fourth player, so that two are left in the battle when both clients are out.
  Join();
  SkipWaitingPhase();
  for (RoomClient* client : {&waiting, &fighting}) {
    TankController& tank = ServerTank(*client);
    // One death short of the number of his tanks, so the next one is his last. With 3 tanks the
    // count is set to 2, and the hit below makes it 3.
    tank.UserProfile()->Stats().deaths = tank.UserProfile()->Profile().EquippedTankCount() - 1;
    session.PowerUpHit(&ServerTank(killer), &tank, 1, 0, true);
    StepFor(0.2f);
    Cut(*client);
    room->DismissIfAbsent(client->player->Id());
  }
  // Only this one is dismissed outright, as if bound for another battle. His bill must be there at
  // once, while the other's may take up to 70 seconds.
  room->Dismiss(fighting.player->Id());
  // Looks only at bills that name a play. An empty result means that there is no such bill yet,
  // which differs from a bill that was not missed.
  const auto isMissed = [this](const RoomClient& client) {
    const auto bill = std::ranges::find_if(bills, [&](const LocalServer::Bill& each) {
      return each.userId == client.player->Id() && !each.playId.IsEmpty();
    });
    return bill == bills.end() ? std::nullopt : std::optional(bill->isMissed);
  };
  EXPECT_EQ(isMissed(fighting), true);
  EXPECT_TRUE(StepUntil([&] { return isMissed(waiting) == true; }, 70));
}

TEST_F(RoomTierTest, WhoIsOutIsPaidEvenIfTheServerCloses) {
  OpenRoom("LastTankSaltpan");
  RoomClient &out = Join(), &killer = Join();
  Join();
  SkipWaitingPhase();
  TankController& tank = ServerTank(out);
  tank.UserProfile()->Stats().deaths = tank.UserProfile()->Profile().EquippedTankCount() - 1;
  session.PowerUpHit(&ServerTank(killer), &tank, 1, 0, true);
  StepFor(0.2f);
  // Drops what was billed so far, so that the one bill below must come from Settle(). The two
  // players still in battle get none.
  bills.clear();
  room->Settle();
  ASSERT_THAT(bills, testing::SizeIs(1));
  EXPECT_EQ(bills[0].userId, out.player->Id());
  EXPECT_FALSE(bills[0].playId.IsEmpty());
}

// As when his farewell got lost with the line.
TEST_F(RoomDoorTest, WhoIsInTheMenusIsToldOfTheResultAlthoughHisConnectionSeemsOpen) {
  RoomClient &away = Join(), &present = Join();
  // His connection is still open here, so the call takes nothing from him at once; it shows only
  // in how his bill is marked at the end.
  room->DismissIfAbsent(away.player->Id());
  StepFor(0.2f);
  session.Status()->EndGame(0);
  for (const RoomClient* client : {&away, &present}) {
    // No step runs after the end of the game, so the bills must exist by the time EndGame()
    // returns.
    const auto bill = std::ranges::find(bills, client->player->Id(), &LocalServer::Bill::userId);
    ASSERT_NE(bill, bills.end());
    EXPECT_EQ(bill->isMissed, client == &away);
    EXPECT_EQ(bill->isUnseen, client == &away);
  }
}

// As when the room has closed meanwhile.
TEST_F(RoomDoorTest, NobodyAnswersARejoinForEver) {
  RoomClient& client = DroppedClient();
  const ClientState& state = client.session->ClientState();
  // An empty handler swallows the request, so whatever the client concludes below comes from his
  // own clock.
  session.RegisterHandler(TankNetworkEvents::ClientServerReconnection, [](NetworkMessage&) {});
  room->SetEnabled(false);  // It would hang up.
  Reconnect(client);
  StepFor(10);
  EXPECT_EQ(state.Status(), Status::Disconnected);
  // One unanswered attempt is no final refusal: about 11 seconds after the drop he may still try
  // again.
  EXPECT_TRUE(state.CanReconnect());

  // The second attempt starts about 61 seconds after the drop. When it fails as well, the client
  // names the time-out himself and offers no more attempts.
  StepFor(50);
  Reconnect(client);
  StepFor(10);
  EXPECT_EQ(state.Status(), Status::Disconnected);
  EXPECT_EQ(state.Error.code, Manager::ErrorReconnectionTimeout);
  EXPECT_FALSE(state.CanReconnect());
}

// The room takes him for present when its match ends, so it does not wait for him.
TEST_F(RoomDoorTest, WhoIsCutOffInTheLastSecondsLearnsThatTheBattleIsOver) {
  RoomClient& client = Join();
  session.Status()->EndGame(5);
  // The line is cut with 3 seconds left to play, and the 5 seconds below carry the client past the
  // end.
  StepFor(2);
  Cut(client);
  StepFor(5);
  session.RegisterHandler(TankNetworkEvents::ClientServerReconnection, [](NetworkMessage&) {});
  room->SetEnabled(false);
  Reconnect(client);
  StepFor(10);
  // Nobody answers, so the client works this out himself. In the test above, silence after a
  // similar time still left him another try.
  EXPECT_EQ(client.session->ClientState().Error.code, Manager::ErrorMatchNotReady);
  EXPECT_FALSE(client.session->ClientState().CanReconnect());
}

TEST_F(RoomDoorTest, ALinkThatDoesNotJoinIsDropped) {
  LinkPair silent = MakeMemoryLink();
  room->Accept(std::move(silent.server));
  // Still open after 9 seconds and closed after 11, so the limit for a link that says nothing lies
  // between.
  StepFor(9);
  EXPECT_TRUE(silent.client->IsOpen());
  StepFor(2);
  EXPECT_FALSE(silent.client->IsOpen());
}

TEST_F(RoomDoorTest, AWatcherStaysWhileOthersPlayButCannotEnterLate) {
  RoomClient &player = Join(), &watcher = Watcher(), &lurker = Watcher();
  // Watching alone must not run into a time-out, even after more than a minute.
  StepFor(62);
  EXPECT_EQ(lurker.session->ClientState().Status(), Status::Connected);
  // Asking for a tank so late costs the lurker his connection and adds no player; the other
  // watcher is not touched.
  lurker.In([&] { lurker.session->AddPlayer(); });
  StepFor(0.5f);
  EXPECT_EQ(session.PlayersCount(), 1);
  EXPECT_EQ(lurker.session->ClientState().Status(), Status::Disconnected);
  EXPECT_EQ(watcher.session->ClientState().Status(), Status::Connected);

  // Once the only player is gone the room ends within a second, although a watcher is still
  // connected.
  player.In([&] { player.session->RemoveLocalPlayer(); });
  EXPECT_TRUE(StepUntil([&] { return room->IsOver(); }, 1));
}

TEST_F(RoomDoorTest, AStrangerWhoSaysReadyLearnsNothing) {
  EXPECT_EQ(Join().Tank().UserId(), 1);
  LinkPair stranger = MakeMemoryLink();
  room->Accept(std::move(stranger.server));
  constexpr uint8_t kReady[] = {0, 0, 1, 0};
  // Sent without any attempt to join first. The link must close within half a second and without a
  // reply, long before the limit for silent links.
  stranger.client->Send(kReady, Channel::kReliable);
  StepFor(0.5f);
  EXPECT_FALSE(stranger.client->Receive());
  EXPECT_FALSE(stranger.client->IsOpen());
}

TEST_F(RoomDoorTest, TheTimeOutBelongsToOneAttempt) {
  RoomClient& client = AddClient();
  session.RegisterHandler(TankNetworkEvents::ClientServerAuthorization, [](NetworkMessage&) {});
  room->SetEnabled(false);  // It would hang up.
  Connect(client);
  StepFor(6);
  client.In([&] {
    // The first attempt is given up after 6 seconds. Of the two calls that follow, one starts a
    // new attempt and the other is turned away with a log entry.
    client.session->StopClient();
    client.session->Connect("127.0.0.1", 0);
    client.session->Connect("127.0.0.1", 0);
  });
  EXPECT_EQ(log.Count("Client is already connected or connecting"), 1);
  // Now 15 seconds after the first attempt but 9 after the second. A timer left over from the
  // first would have fired at 10 and filled the results.
  StepFor(9);
  EXPECT_TRUE(results.empty());
  // At 10.1 seconds the second attempt runs out, and is reported once.
  StepFor(1.1f);
  EXPECT_THAT(results, ElementsAre(Manager::ErrorTimeout));
}

TEST_F(RoomDoorTest, AnAcceptanceWithoutAMatchIsARefusal) {
  session.RegisterHandler(TankNetworkEvents::ClientServerAuthorization, [](NetworkMessage& join) {
    // A default response under the id of the request: the client gets an answer, but no match in
    // it.
    join.connection->Send(join.id, NetworkResponseMessage<TankNetwork::ConnectionResponse>());
  });
  // Needs no invitation, because the handler above answers in place of the room.
  Connect(AddClient());
  StepFor(0.2f);
  EXPECT_THAT(results, ElementsAre(Manager::ErrorMatchNotReady));
}

TEST_F(RoomDoorTest, OnlyAPauseOfMoreThanTenSecondsEndsTheConnection) {
  RoomClient& client = Join();
  const auto sleep = [&](double seconds) {
    client.In([&] {
      client.world.SetPaused(true);
      // Moves the device's clock on during the pause, without a step. Each shift starts from the
      // present time, so the second pause counts as 10.01 seconds and not as 20.
      client.world.clock.SetDevice(Time::Device().Utc().AddSeconds(seconds));
      client.world.SetPaused(false);
    });
    return client.session->ClientState().Status();
  };
  EXPECT_EQ(sleep(9.99), Status::Connected);
  EXPECT_EQ(sleep(10.01), Status::Disconnected);
}

TEST_F(RoomDoorTest, AnAddressThatLeadsNowhereFails) {
  RoomClient& client = AddClient();
  // Above 65535, so no port can have this number.
  client.In([&] { client.session->Connect("127.0.0.1", 70000); });
  Steps();
  EXPECT_EQ(client.session->ClientState().Status(), Status::Disconnected);
  EXPECT_EQ(client.session->ClientState().Error.code, LinkError::kUnknownHost);
}

}  // namespace
