// Whole matches in a room.
#include <arpa/inet.h>
#include <enet/enet.h>
#include <unistd.h>

#include "battle/modes/game_status.h"
#include "battle/scene/item.h"
#include "battle/session/match/match_standing.h"
#include "data/progress/rank_data.h"
#include "data/tokens/commander_data.h"
#include "engine/math/random.h"
#include "engine/netplay/enet_link.h"
#include "support/battle/room_test.h"

namespace {

// Plays matches with the room's default settings and keeps the server's verdict, against which
// each client's display is checked at the end.
class RoomMatchTest : public RoomTest {
 protected:
  // Tests that call OpenRoom() directly get no verdict, so ExpectAllToAgree() would fail at its
  // first line for them.
  void Open(std::string_view play) {
    OpenRoom(play, RoomServer::Room::DefaultConfig());
    session.ServerMatchEnded.Bind(room.Get(), [this](const MatchStanding& end) { verdict = end; });
  }

  void ExpectAllToAgree() {
    ASSERT_TRUE(verdict);
    // The verdict exists on the server before the clients have heard of it, hence the wait for the
    // room to end.
    ASSERT_TRUE(StepUntil([&] { return room->IsOver(); }));
    for (const auto& client : clients) {
      EXPECT_EQ(client->hud->results, 1);
      EXPECT_EQ(client->hud->ranking, verdict->finalScores);
      EXPECT_EQ(client->hud->teamScores, std::pair(verdict->teamA, verdict->teamB));
    }
    // Only clients get a bill with a result; the bots that also appear in the scores do not.
    EXPECT_EQ(std::ranges::count_if(bills, [](const auto& bill) { return !bill.result.IsNull(); }),
              clients.size());
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
  }

  // Empty until the server's match has ended, which also serves the tests as the sign to stop
  // stepping.
  std::optional<MatchStanding> verdict;
};

class EveryModeTest : public RoomMatchTest, public testing::WithParamInterface<const char*> {};

TEST_P(EveryModeTest, IsPlayedToOneVerdict) {
  Open(GetParam());
  Join(), Join();
  // Two players have joined, and bots must fill the remaining places before the clock is set.
  ASSERT_TRUE(StepUntil([&] { return session.Count() == session.MaxCount(); }));
  if (session.IsTeams()) EXPECT_NE(ServerTank(*clients[0]).Team(), ServerTank(*clients[1]).Team());

  // Cuts the match to 45 seconds, so a verdict has to come within 50.
  session.Status()->SetGameTime(45);
  ASSERT_TRUE(StepUntil([&] { return verdict.has_value(); }, 50));
  EXPECT_EQ(verdict->finalScores.size(), session.MaxCount());
  // The member serves as the condition: one score with damage other than zero is enough to show
  // that there was a fight.
  EXPECT_TRUE(
      std::ranges::any_of(verdict->finalScores, &TankNetwork::PlayerScore::damageInflicted));
  ExpectAllToAgree();
}

// The play's name becomes part of the test's name, so it may hold only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Room, EveryModeTest,
                         testing::Values("FreeForAllMillbrook", "TeamBattleSaltpan",
                                         "ConquestFrostdock", "FlagsMillbrook", "LastTankSaltpan",
                                         "ChallengeFrostdock", "TeamMatchMillbrook",
                                         "BountyWarSaltpan", "PointsWarFrostdock",
                                         "DrillMillbrook"),
                         [](const auto& play) { return play.param; });

TEST_F(RoomMatchTest, NoCommanderServesOnALentTank) {
  OpenRoom("BountyWarSaltpan");
  const UniqueId tank = IdOf(Get<TankData>("Cinder")), jorun = IdOf(Get<CommanderData>("Jorun"));
  // Has to be set before the invitation, so that the player is seated on the lent tank, to which
  // his crew assigns the commander.
  seating.lent.emplace().tanks = {tank};
  RoomClient& client = AddClient();
  client.crews = {{tank, {jorun}}};
  Invite(client, [&](User::Profile& card) { card.SetUserCommanders({{jorun, 6, 3}}); });
  client.In([&] { client.session->Connect("127.0.0.1", port); });
  ASSERT_TRUE(StepUntil([&] { return client.HasTank(); }));
  // Equal to the bare tank's values: the commander adds nothing here, and the client must arrive
  // at the same figures.
  EXPECT_EQ(ServerTank(client).CurrentAttributes(), ServerTank(client).BaseAttributes());
  EXPECT_EQ(client.Tank().CurrentAttributes(), ServerTank(client).CurrentAttributes());
}

// There a player has a life for each of his tanks.
TEST_F(RoomMatchTest, WhoRejoinsTheLastTankSeesThoseWithFurtherLivesReturn) {
  OpenRoom("LastTankSaltpan");
  RoomClient &anna = Join(), &boris = Join();
  SkipWaitingPhase();
  // Far more than needed, so that one blow destroys the tank. Both clients then drop and rejoin
  // while it is dead.
  ServerTank(boris).InflictDamage(100'000, ServerTank(anna));
  for (const auto& client : clients) {
    Cut(*client);
    StepFor(0.2f);
    client->In([&] { client->session->Reconnect(); });
    ASSERT_TRUE(StepUntil([&] { return client->HasTank(); }, 1));
  }
  const TankController &copy = anna.CopyOf(ServerTank(boris)), &own = boris.Tank();
  // Both learned of the death again through the rejoin, as the tanks they had before are gone.
  // Only then does the return below prove anything.
  ASSERT_TRUE(copy.IsDead() && own.IsDead());
  ASSERT_TRUE(StepUntil([&] { return ServerTank(boris).IsAlive(); }));
  StepFor(0.5f);
  for (const TankController* tank : {&copy, &own})
    EXPECT_EQ(tank->Object().GetComponentInChildren<BoxCollider>()->Object().layer, Layers::Tank);
  // Back in his tank, the player must not be left in the spectator's view.
  EXPECT_FALSE(own.Spectating);
}

TEST_F(RoomMatchTest, TheBotsOfAStageWearDecalsAndPatterns) {
  Open("DrillMillbrook");
  Join([&](User::Profile& card) {
    card.SetStats({.Battles = 50});
    // The assignment yields the new item, so the first slot and the equipped tank are the same
    // one.
    card.SetEquippedTank(card.EquippedTanks()[0] = Get<TankData>("Monolith")->CreateItem());
  });
  int decals = 0, patterns = 0;
  ASSERT_TRUE(StepUntil([&] { return session.BotsCount() >= 3; }));
  for (const auto& client : session.SpawnedOnServer() | std::views::values) {
    if (!client->IsBot) continue;
    for (const auto& tank : client->UserProfile->Profile().EquippedTanks()) {
      // Adds 1 for a tank that wears one and 0 otherwise. Both sums need only be above zero, as
      // not each tank has to be decorated.
      decals += tank->EquippedDecal() != nullptr;
      patterns += tank->EquippedPattern() != nullptr;
    }
  }
  EXPECT_GT(decals, 0);
  EXPECT_GT(patterns, 0);
}

TEST_F(RoomMatchTest, AChallengeIsFoughtWithTanksOfItsTierWhateverThePlayersRank) {
  Open("ChallengeTier2Millbrook");
  Join([&](User::Profile& card) {
    card.SetStats({.Battles = 200});
    card.SetRank(Get<RankData>("Colonel"));
    card.SetEquippedTank(card.EquippedTanks()[0] = Get<TankData>("Anvil")->CreateItem());
  });
  ASSERT_TRUE(StepUntil([&] { return session.Count() == session.MaxCount(); }));
  for (const auto& client : session.SpawnedOnServer() | std::views::values) {
    if (!client->IsBot) continue;
    // Checks all the tanks a bot has with him, not only the one he is driving, since he may return
    // in another.
    for (const auto& tank : client->UserProfile->Profile().EquippedTanks())
      EXPECT_EQ(tank->Tier(), 2) << tank->Data()->AssetName();
  }
}

TEST_F(RoomMatchTest, BotsGiveWayToALatecomerWhoSeesWhatLiesAround) {
  Open("TeamBattleMillbrook");
  Join();
  // Without an item on the ground the last comparison would hold with 0 on both sides.
  ASSERT_TRUE(StepUntil([&] { return world.FindFirst<Item>(); }, 60));
  RoomClient& late = Join();
  StepFor(1);
  // With 8 places and 2 players, 6 are left for bots: one had to go when the latecomer joined.
  EXPECT_EQ(session.BotsCount(), 6);
  EXPECT_EQ(late.session->SpawnedOnClient().size(), 8);
  EXPECT_EQ(late.world.FindAll<Item>().size(), world.FindAll<Item>().size());
}

// Carries one client's datagrams to the room and back, late, and not all of them.
class BadLine {
 public:
  // Seconds in one direction, so a round trip takes at least 0.2.
  static constexpr double kDelay = 0.1;

  BadLine(int roomPort, int seed) : _room(Loopback(roomPort)), _random(seed) {
    socklen_t size = sizeof _own;
    // Binds to port 0, for which the system picks a free one, and then reads back which it was.
    bind(_socket, Plain(_own), size);
    getsockname(_socket, Plain(_own), &size);
  }
  ~BadLine() { close(_socket); }

  int Port() const { return ntohs(_own.sin_port); }
  // Takes in all that has arrived, then passes on what is due. The sender's port tells the
  // direction: what comes from the room goes to the client, and all else counts as coming from the
  // client.
  void Carry(double now) {
    char bytes[2048];
    sockaddr_in from;
    socklen_t size = sizeof from;
    // The socket does not block, so an empty one returns -1 and ends the loop.
    for (ssize_t count;
         (count = recvfrom(_socket, bytes, sizeof bytes, 0, Plain(from), &size)) > 0;) {
      const bool down = from.sin_port == _room.sin_port;
      // Learned anew from each datagram, so a client who comes back from another port still gets
      // his answers.
      if (!down) _client = from;
      // Counted before the loss is decided, so the sum is what the room sent and not what arrived.
      bytesDown += down * count;
      if (_random.Value() >= loss)
        _underWay.push_back({now + kDelay, down ? _client : _room, {bytes, bytes + count}});
    }
    // The delay is the same for all, so the queue is in order of time and only its front needs a
    // look. The millisecond makes up for rounding in the added steps.
    for (; !_underWay.empty() && _underWay.front().due <= now + 1e-3; _underWay.pop_front()) {
      Datagram& next = _underWay.front();
      sendto(_socket, next.bytes.data(), next.bytes.size(), 0, Plain(next.to), sizeof next.to);
    }
  }

  int64_t bytesDown = 0;
  float loss = 0.02f;

 private:
  struct Datagram {
    double due;
    sockaddr_in to;
    std::string bytes;
  };
  static sockaddr_in Loopback(int port) {
    return {AF_INET, htons(static_cast<uint16_t>(port)), {htonl(INADDR_LOOPBACK)}};
  }
  static sockaddr* Plain(sockaddr_in& address) { return reinterpret_cast<sockaddr*>(&address); }

  const int _socket = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0);
  sockaddr_in _own = Loopback(0), _room, _client{};
  Random _random;
  std::deque<Datagram> _underWay;
};

class LoopbackMatchTest : public RoomMatchTest {
 protected:
  // The room steps first, then the clients, and the lines carry after each side, so that neither
  // side's datagrams wait for the next step to be picked up.
  void Steps(int count = 1) override {
    for (; count > 0; --count) {
      now += Clock::kPhysicsStep;
      Step(world, [&] {
        while (auto link = listener.Accept()) room->Accept(std::move(link));
      });
      // Sends what the room has queued in this step; otherwise the lines below would find nothing
      // of it yet.
      listener.Flush();
      for (BadLine& line : lines) line.Carry(now);
      for (const auto& client : clients) Step(client->world, [&] { Drive(*client); });
      for (BadLine& line : lines) line.Carry(now);
    }
  }

  RoomClient& JoinOverBadLine() {
    // Points the port at the line instead of the room, so that Join() connects through it. Lines
    // are seeded 0, 1, 2 and so on, which gives each its own pattern of losses.
    port = lines.emplace_back(listener.Port(), static_cast<int>(lines.size())).Port();
    return Join();
  }

  double now = 0;
  EnetListener listener = EnetListener::Open("127.0.0.1", 0, 8).value();
  // A deque, because growing it leaves the lines where they are; each owns a socket that its
  // destructor closes.
  std::deque<BadLine> lines;

 private:
  // The library's clock follows the test's, so that its resends and time-outs do.
  void Step(World& stepped, auto first) {
    const World::Scope scope(stepped);
    // In milliseconds and set again at each step, because in between the library's clock runs on
    // with real time. At 2 seconds of the test it is set to 3000.
    enet_time_set(static_cast<uint32_t>(1000 * (now + 1)));
    first();
    stepped.Step(Clock::kPhysicsStep);
  }

  // Makes for the nearest tank, and fires at it.
  static void Drive(RoomClient& client) {
    if (!client.HasTank()) return;
    TankController& own = client.Tank();
    // A stand-by target about 1732 units away. With no living enemy nearer than that, the turret
    // turns to 45 degrees and the tank keeps driving.
    Vector3 way(1000);
    for (const Ref<TankController>& other : client.session->SpawnedOnClient()) {
      const Vector3 to = other->Position() - own.Position();
      if (other.Get() != &own && other->IsAlive() && glm::length(to) < glm::length(way)) way = to;
    }
    // Measured from the z axis towards x, so a target straight along x gives 90 degrees.
    own.TurretAngle(glm::degrees(std::atan2(way.x, way.z)));
    // The comparison becomes 1 or 0: the tank stops driving once the target is within 25 units.
    client.Drive({0, glm::length(way) > 25});
    own.FireButtonState(own.FireHitsTank(own.FireDirection()));
  }
};

TEST_F(LoopbackMatchTest, FourClientsAndFourBotsPlaySmoothlyAndAgree) {
  constexpr int kSeconds = 90;
  Open("FreeForAllMillbrook");
  for (int player = 0; player < 4; ++player) JoinOverBadLine();
  SkipWaitingPhase();
  ASSERT_TRUE(StepUntil([&] { return session.BotsCount() == 4; }));
  session.Status()->SetGameTime(kSeconds);
  // Taken after the joining, so that only the traffic of the match itself is measured.
  const int64_t bytesBefore = lines[0].bytesDown;

  // A jerk is a step longer than the tank can drive, which only a respawn may be.
  std::map<const TankController*, Vector3> last;
  int steps = 0, jerks = 0;
  ASSERT_TRUE(StepUntil(
      [&] {
        for (const auto& client : clients) {
          for (const Ref<TankController>& tank : client->session->SpawnedOnClient()) {
            // Takes the old position out before the check for death. A dead tank gets no new
            // entry, so its first step after a respawn has nothing to compare with and cannot
            // count as a jerk.
            const auto before = last.extract(tank.Get());
            if (tank->IsDead()) continue;
            last[tank.Get()] = tank->Position();
            steps += !before.empty();
            jerks += before && glm::distance(before.mapped(), tank->Position()) >
                                   2 * tank->MaxSpeed() * Clock::kPhysicsStep;
          }
        }
        return verdict.has_value();
      },
      kSeconds + 2));
  RecordProperty("jerks", jerks);
  RecordProperty("steps", steps);
  // Fewer than one step in 500: of 20,000 steps, at most 39 may be jerks.
  EXPECT_LT(jerks, steps / 500) << "of " << steps;
  // Twice the line's 100 milliseconds, and some more for waiting until the next step on either
  // side.
  EXPECT_NEAR(clients[0]->session->ClientConnection()->RoundTripMilliseconds(), 240, 60);
  EXPECT_LT((lines[0].bytesDown - bytesBefore) / kSeconds, 10'000);
  ExpectAllToAgree();

  int kills = 0, hitsOfPlayers = 0;
  // The server's deaths stand for the kills, and each client's list must have that length and the
  // same order.
  for (const auto& score : verdict->finalScores) kills += score.deaths;
  for (const auto& bill : bills) hitsOfPlayers += bill.result["results"]["shotsOnTarget"].AsInt();
  EXPECT_GE(kills, 3);
  EXPECT_GE(hitsOfPlayers, 4);
  EXPECT_EQ(clients[0]->hud->kills.size(), kills);
  for (const auto& client : clients) EXPECT_EQ(client->hud->kills, clients[0]->hud->kills);
}

TEST_F(LoopbackMatchTest, AfterAPauseOfTheLineTheTankAnswersAgainAtOnce) {
  Open("FreeForAllMillbrook");
  RoomClient& client = JoinOverBadLine();
  SkipWaitingPhase();
  for (const float seconds : {1.5f, 2.f, 2.5f, 3.f, 3.5f}) {
    // Nothing new gets through from here on; datagrams already under way still arrive within 0.1
    // seconds.
    lines[0].loss = 1;
    StepFor(seconds);
    lines[0].loss = 0;
    ASSERT_TRUE(client.HasTank()) << seconds;
    const TankController& tank = ServerTank(client);
    // Read only after the line is back, so the tick has to advance through input that arrives from
    // now on.
    const int tick = tank.ServerState().tick;
    EXPECT_TRUE(StepUntil([&] { return tank.ServerState().tick > tick; }, 1)) << seconds;
    // Lets the game run evenly again before the next and longer pause.
    StepFor(5);
  }
  EXPECT_TRUE(client.HasTank());
}

TEST_F(LoopbackMatchTest, ASilentLineEndsOnBothSidesAndARejoinMendsIt) {
  Open("FreeForAllMillbrook");
  RoomClient& client = JoinOverBadLine();
  SkipWaitingPhase();
  // Without lines nothing is carried in either direction, but their sockets stay open in the other
  // deque, so the client's port remains valid for the rejoin.
  std::deque<BadLine> cut = std::exchange(lines, {});
  // Waits for both sides, as each has to notice the silence by itself.
  ASSERT_TRUE(StepUntil([&] { return !client.HasTank() && session.Connections().empty(); }));
  EXPECT_EQ(client.session->ClientState().Error.code, LinkError::kTimedOut);

  lines = std::move(cut);
  client.In([&] { client.session->Reconnect(); });
  ASSERT_TRUE(StepUntil([&] { return client.HasTank(); }));
  EXPECT_EQ(client.Tank().UserId(), ServerTank(client).UserId());
}

}  // namespace
