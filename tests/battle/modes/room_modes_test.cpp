/*
 * Plays the modes in a room with a server and its clients, and checks that both sides agree on
 * flags, areas, chat and results. Tanks are moved and destroyed on the server, time is stepped so
 * that the news can travel, and then the server's controllers are compared with those in the
 * client worlds. Work on a client's own objects goes through `In`, which runs it for that client's
 * world. The last test lets bots play whole matches and compares the final standings.
 */
#include "battle/bots/ai_controller.h"
#include "battle/modes/capture_the_flag_controller.h"
#include "battle/modes/conquest_controller.h"
#include "battle/modes/in_game_chat_controller.h"
#include "battle/session/match/match_standing.h"
#include "support/battle/room_test.h"

namespace {

using enum FlagController::FlagState;
using Calls = std::vector<std::string>;

// Stands in for a client's HUD and writes down each flag event as text, so that a test can compare
// both their kind and their order.
struct FlagScreen : Component, BattleHud {
  void FlagStolen(GameTeam team) override { Note("stolen by", team); }
  void FlagDropped(GameTeam team) override { Note("dropped", team); }
  void FlagReturned(GameTeam team, bool captured) override {
    Note(captured ? "captured" : "recovered", team);
  }
  void RecoverFlagTipState(bool) override { hinted = true; }
  // Any team but A is written as B, which is enough while just these two play for flags.
  void Note(std::string what, GameTeam team) {
    calls.push_back(what + (team == GameTeam::A ? " A" : " B"));
  }

  Calls calls;
  bool hinted = false;
};

class RoomModesTest : public RoomTest {
 public:
  void OpenForTwo(std::string_view play) {
    OpenRoom(play);
    anna = &Join({}, GameTeam::A);
    boris = &Join({}, GameTeam::B);
    SkipWaitingPhase();
  }
  // Moves the server's tank, from which the clients learn the new place. Only the position is
  // given, so the rest of the state, speed included, falls back to its defaults.
  void Put(const RoomClient& client, Vector3 position) {
    ServerTank(client).ForceState({.position = position});
  }
  int ScoreOf(const RoomClient& client) const {
    return ServerTank(client).UserProfile()->Stats().score;
  }

  RoomClient *anna = nullptr, *boris = nullptr;
};

TEST_F(RoomModesTest, AFlagIsStolenDroppedReturnedAndCaptured) {
  OpenForTwo("FlagsMillbrook");
  // The screen has to be made and registered inside Anna's world, so that it is her HUD that hears
  // the calls. The world owns the component; the test keeps a mere reference.
  FlagScreen& screen = *anna->In([&] {
    auto& made = anna->world.Create("Screen").AddComponent<FlagScreen>();
    CurrentImplementation<BattleHud>::Set(made);
    return &made;
  });
  const auto& flags = *world.FindFirst<CaptureTheFlagController>();
  const auto& seen = *anna->world.FindFirst<CaptureTheFlagController>();
  const Vector3 home = flags.SpawnAPosition(), away = flags.SpawnBPosition(), middle(0);
  // Waits for the news to reach the client, compares both worlds, and empties the list of calls,
  // so that each stage answers for its own events alone.
  const auto expect = [&](auto a, auto b, Calls calls) {
    StepFor(0.7f);
    EXPECT_EQ(std::pair(flags.FlagA()->State(), flags.FlagB()->State()), std::pair(a, b));
    EXPECT_EQ(std::pair(seen.FlagA()->State(), seen.FlagB()->State()), std::pair(a, b));
    EXPECT_EQ(std::exchange(screen.calls, {}), calls);
  };

  Put(*anna, home);
  expect(InSpawn, InSpawn, {});
  Put(*anna, away);
  // A theft names the team of the thief, whereas drops and returns name the team of the flag.
  expect(InSpawn, Stolen, {"stolen by A"});
  Put(*boris, home);
  expect(Stolen, Stolen, {"stolen by B"});
  Put(*boris, middle);
  // Anna is home with the enemy's flag, but her own is stolen. That is no capture yet: she gets a
  // hint, and her score stays at the 50 for the theft.
  Put(*anna, home);
  expect(Stolen, Stolen, {});
  EXPECT_TRUE(screen.hinted);
  EXPECT_EQ(ScoreOf(*anna), 50);

  session.PowerUpHit(&ServerTank(*anna), &ServerTank(*boris), 1, 0, true);
  expect(Dropped, Stolen, {"dropped A"});
  EXPECT_LT(glm::distance(seen.FlagAPosition(), middle), 1);
  // Read after the kill, so that the 250 below are for bringing back one flag and capturing the
  // other.
  const int before = ScoreOf(*anna);
  Put(*anna, middle + Vector3(4, 0, 0));
  expect(InSpawn, Stolen, {"recovered A"});
  Put(*anna, home);
  expect(InSpawn, InSpawn, {"captured B"});
  EXPECT_EQ(ScoreOf(*anna), before + 250);
  EXPECT_EQ(session.TeamScores().ValueOr(GameTeam::A), 1);
  EXPECT_LT(glm::distance(seen.FlagBPosition(), away), 0.01f);
}

TEST_F(RoomModesTest, ACaptureIsToldAlsoIfAMateStealsTheFlagAgainAtOnce) {
  OpenRoom("FlagsMillbrook");
  anna = &Join({}, GameTeam::A);
  const RoomClient& mate = Join({}, GameTeam::A);
  SkipWaitingPhase();
  FlagScreen& screen = *anna->In([&] {
    auto& made = anna->world.Create("Screen").AddComponent<FlagScreen>();
    CurrentImplementation<BattleHud>::Set(made);
    return &made;
  });
  const auto& flags = *world.FindFirst<CaptureTheFlagController>();
  Put(*anna, flags.SpawnBPosition());
  StepFor(0.7f);
  // The mate waits where the flag will reappear and takes it as soon as the capture sends it back.
  // A client that compared only the states before and after would see a stolen flag both times and
  // miss the capture.
  Put(mate, flags.SpawnBPosition());
  Put(*anna, flags.SpawnAPosition());
  StepFor(1.2f);
  EXPECT_EQ(screen.calls, (Calls{"stolen by A", "captured B", "stolen by A"}));
}

TEST_F(RoomModesTest, ADroppedFlagIsSeenWhereItLiesHoweverFastItsCarrierWasAndSlowTheLine) {
  conditions = {.delay = 0.1};
  OpenForTwo("FlagsSaltpan");
  const auto& flags = *world.FindFirst<CaptureTheFlagController>();
  Put(*anna, flags.SpawnBPosition());
  StepFor(1);
  // Back to the origin and then at speed, so that over a slow line the clients see the carrier
  // well away from where the server has the flag fall.
  ServerTank(*anna).ForceState({});
  anna->Drive({0, 1});
  StepFor(1.5f);
  ASSERT_GT(ServerTank(*anna).Velocity(), 5);
  session.PowerUpHit(&ServerTank(*boris), &ServerTank(*anna), 1, 0, true);
  StepFor(1);
  const auto expectAgreement = [&] {
    ASSERT_EQ(flags.FlagB()->State(), Dropped);
    for (const auto& client : clients) {
      const Vector3 seen = client->world.FindFirst<CaptureTheFlagController>()->FlagBPosition();
      // The server's height is dropped before comparing, as the clients are expected to show the
      // flag at ground level.
      EXPECT_LT(glm::distance(seen, flags.FlagBPosition() * Vector3(1, 0, 1)), 0.5f);
    }
  };
  expectAgreement();

  // It stays there when he is destroyed once more, elsewhere.
  ASSERT_TRUE(StepUntil([&] { return ServerTank(*anna).IsAlive(); }));
  StepFor(10);  // He comes back with a shield.
  session.PowerUpHit(&ServerTank(*boris), &ServerTank(*anna), 1, 0, true);
  StepFor(1);
  // Makes sure that the second hit really destroyed him, since otherwise the flag would prove
  // nothing by staying.
  ASSERT_TRUE(ServerTank(*anna).IsDead());
  expectAgreement();
}

TEST_F(RoomModesTest, WhoRejoinsSeesADroppedFlagWhereItLies) {
  OpenForTwo("FlagsMillbrook");
  const auto& flags = *world.FindFirst<CaptureTheFlagController>();
  const auto& seen = *anna->world.FindFirst<CaptureTheFlagController>();
  const Vector3 middle(0);
  Put(*boris, flags.SpawnAPosition());
  StepFor(0.7f);
  Put(*boris, middle);
  StepFor(0.7f);
  // Anna is cut off before the flag falls, so she misses the event and has to learn the place from
  // the state she gets on rejoining.
  Cut(*anna);
  session.PowerUpHit(&ServerTank(*anna), &ServerTank(*boris), 1, 0, true);
  ASSERT_TRUE(StepUntil([&] { return ServerTank(*boris).IsAlive(); }));
  // The former carrier is moved far off by then. A flag drawn at his position instead of its own
  // would fail the last check.
  Put(*boris, flags.SpawnBPosition());
  anna->In([&] { anna->session->Reconnect(); });
  StepFor(1);
  EXPECT_EQ(flags.FlagA()->State(), Dropped);
  EXPECT_EQ(seen.FlagA()->State(), Dropped);
  EXPECT_LT(glm::distance(seen.FlagAPosition(), flags.FlagAPosition()), 1);
}

TEST_F(RoomModesTest, ABotWithTheFlagDrivesHomePastLootAndEnemies) {
  OpenRoom("FlagsSaltpan", TankNetwork::MatchConfig::Offline());
  Join({}, GameTeam::A);
  SkipWaitingPhase();
  const auto& flags = *world.FindFirst<CaptureTheFlagController>();
  // Few bots get past the defenders by themselves, so one of each team is put at the other's flag.
  ASSERT_TRUE(StepUntil([&] { return session.Count() == session.MaxCount(); }));
  for (const auto& flag : {flags.FlagA(), flags.FlagB()}) {
    for (AIController* bot : world.FindAll<AIController>()) {
      TankController& tank = *bot->GetComponent<TankController>();
      // The first living bot of the other team is put at the flag, and the loop ends with it, so
      // each flag gets one thief.
      if (tank.Team() == flag->Team() || tank.IsDead()) continue;
      tank.ForceState({.position = flag->Object().Position()});
      break;
    }
  }
  int carried = 0, astray = 0;
  for (int step = 0; step < 30 * 30; ++step) {
    Steps();
    for (const auto& flag : {flags.FlagA(), flags.FlagB()}) {
      const auto* bot =
          flag->CapturedBy() ? flag->CapturedBy()->GetComponent<AIController>() : nullptr;
      const Vector3 home = flag->Objective()->Position();
      // Close to home the route may rightly be at its end, so the last 5 units are left out.
      if (!bot || glm::distance(bot->Object().Position(), home) < 5) continue;
      ++carried;
      // A carrier is astray in any step in which its route stands still or leads elsewhere than
      // home, be it to loot or to an enemy.
      astray += !bot->Route().IsMoving() || bot->Route().Target() != home;
    }
  }
  // Without enough steps under a flag, a count of zero astray would mean nothing.
  EXPECT_GT(carried, 100);
  EXPECT_EQ(astray, 0);
}

TEST_F(RoomModesTest, TheAreaPaysWhoHoldsItForWholeSeconds) {
  OpenForTwo("ConquestSaltpan");
  const auto points = [&] {
    return std::pair(session.TeamScores().ValueOr(GameTeam::A),
                     session.TeamScores().ValueOr(GameTeam::B));
  };
  Put(*anna, {0, 0, 10});
  // Parts of a second pay nothing, so 3.9 seconds give three points.
  StepFor(3.9f);
  EXPECT_EQ(points(), std::pair(3, 0));
  EXPECT_EQ(ScoreOf(*anna), 3);
  EXPECT_EQ(boris->world.FindFirst<ConquestController>()->ScoringTeam(), GameTeam::A);

  // With both teams in the area nobody is paid for these two seconds.
  Put(*boris, {0, 0, -5});
  StepFor(2);
  // A distance of 10 counted as holding the area and 10.5 does not, so Boris is alone from here.
  // His second starts only now: nothing after 0.9, one point after 1.1. `InSide` still holds for
  // Anna out there, so it must not be taken for the test that decides the scoring.
  Put(*anna, {0, 0, 10.5f});
  StepFor(0.9f);
  EXPECT_EQ(points(), std::pair(3, 0));
  StepFor(0.2f);
  EXPECT_EQ(points(), std::pair(3, 1));
  EXPECT_TRUE(anna->Tank().InSide);
}

TEST_F(RoomModesTest, TheChatIsLimitedAndNobodySpeaksForAnother) {
  OpenForTwo("TeamBattleMillbrook");
  std::vector<int> speakers;
  boris->session->ReceivedMessageEvent.Bind(
      boris->hud.Get(), [&](const auto& message) { speakers.push_back(message.senderId); });
  auto& chat = *anna->world.FindFirst<InGameChatController>();
  const int16_t id = anna->Tank().UserId();
  anna->In([&] {
    // Seven messages are posted in one go and five go out; the controller then asks for a wait of
    // a minute.
    for (int i = 0; i < 7; ++i) chat.PostMessage({id, 2});
    EXPECT_NEAR(chat.TimeToNextMessage(id), 60, 0.1);
  });
  StepFor(0.5f);
  EXPECT_EQ(speakers, std::vector<int>(5, id));

  // A client that keeps no limit gets one more through, and no phrase that does not exist.
  for (const int16_t type : {7, -1, 0, 0, 0})
    anna->session->SendToServer(TankNetworkEvents::ClientMessageSent,
                                TankNetwork::ChatMessage{boris->Tank().UserId(), type});
  StepFor(0.5f);
  // The messages were sent under Boris's id, yet the one that arrives carries Anna's, so the
  // server goes by the connection and not by what the message claims.
  EXPECT_EQ(speakers, std::vector<int>(6, id));
}

class VerdictTest : public RoomTest, public testing::WithParamInterface<const char*> {};

TEST_P(VerdictTest, BotsPlayToTheEndAndAllSidesAgree) {
  OpenRoom(GetParam(), TankNetwork::MatchConfig::Offline());
  RoomClient& watcher = Join({}, session.IsTeams() ? GameTeam::A : GameTeam::None);
  // Stays empty unless the server reports the end of the match, which is told apart from an empty
  // ranking.
  std::optional<std::vector<TankNetwork::PlayerScore>> ranking;
  std::pair<int, int> teams;
  // Keeps the standing as the server had it at the end, to be compared with what the client's HUD
  // received.
  session.ServerMatchEnded.Bind(&session, [&](const MatchStanding& standing) {
    ranking = standing.finalScores;
    teams = {standing.teamA, standing.teamB};
  });
  ASSERT_TRUE(StepUntil([&] { return watcher.hud->results > 0; }, 400));

  ASSERT_TRUE(ranking);
  EXPECT_GT(ranking->size(), 3u);
  EXPECT_EQ(watcher.hud->ranking, *ranking);
  EXPECT_EQ(watcher.hud->teamScores, teams);
  // Somebody must have achieved something, or two idle sides would agree just as well. In a points
  // war that is measured in points, as a match there can be won without kills.
  EXPECT_TRUE(std::ranges::any_of(*ranking, [&](const auto& score) {
    return (session.IsIntegralWarMode() ? score.integral : score.kills) > 0;
  }));
  if (session.IsMode(GameMode::Conquest)) EXPECT_GT(teams.first + teams.second, 10);
  if (session.IsMode(GameMode::CaptureTheFlag)) EXPECT_GT(teams.first + teams.second, 0);
}

// The play's name becomes the name of the test. GoogleTest wants such names unique and made of
// letters, digits and underscores, so new entries have to keep to that.
INSTANTIATE_TEST_SUITE_P(Modes, VerdictTest,
                         testing::Values("FreeForAllSaltpan", "TeamBattleFrostdock",
                                         "ConquestMillbrook", "FlagsSaltpan", "LastTankMillbrook",
                                         "ChallengeFrostdock", "TeamMatchSaltpan",
                                         "BountyWarMillbrook", "PointsWarFrostdock",
                                         "DrillSaltpan"),
                         [](const auto& play) { return std::string(play.param); });

}  // namespace
