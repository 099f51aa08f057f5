/*
 * Runs the metagame client against a local server, first its connection (handshake, TLS, loss,
 * pushes, logging) and then its requests (envelope, verdict on answers, queue, timeouts,
 * cancelling). A test usually scripts the server first, makes the call, and lets frames pass with
 * Await, Frames or RunFor until the task ends. Disconnects and pushes gather in one events list,
 * and failures to be raised in failedRoutes, so order and number can be compared at the end.
 */
#include <thread>

#include "core/server_clock.h"
#include "metagame/link/certificate_validator.h"
#include "support/metagame/server_test.h"

namespace {

using enum ConnectionResult;
using LocalServer::Identity;
using MetagameLink::Client::TrustedKeys;
using testing::ElementsAre;
using namespace std::chrono_literals;

Json J(std::string_view text) { return Json::Parse(text).value(); }

// Both handlers append to the same list, so a test sees disconnects and pushes in the order they
// were heard.
class SessionTest : public ConnectedTest {
 protected:
  SessionTest() {
    client.EventServerDisconnected.Bind(&client, [this](DisconnectReason reason, const Json& data) {
      events.push_back(EnumName(reason) + " " + data.ToString());
    });
    client.EventPushReceived.Bind(&client, [this](const std::string& route, const Json& data) {
      // Noted before the throw below, so a push whose handler fails still shows up in the list.
      events.push_back(route);
      if (data["fail"].AsBool()) throw Error("boom");
    });
  }
  // Waits for at least this many events, so a surplus goes unnoticed here; tests let a few more
  // frames pass and then compare the whole list. A failed ASSERT leaves this helper but not the
  // test that called it.
  void AwaitEvents(size_t count) {
    ASSERT_TRUE(AwaitPeer([&] { return events.size() >= count; }));
  }

  std::vector<std::string> events;
};

TEST_F(SessionTest, TellsWhoItIsAndTakesWhatTheServerTells) {
  std::string keys;
  const Json hello = AwaitRequest("handshake")["user"];
  // Builds one string from the keys, with a question mark for any value that isn't a string, so a
  // single comparison covers names, order and types.
  for (const auto& [key, value] : hello.Members()) keys += value.IsString() ? key + " " : "?";
  EXPECT_EQ(keys, "v platform build userId locale fiu adid ");
  EXPECT_EQ(hello["userId"], Json(user->id));

  server->NextHandshake(
      J(R"({"date": "2026-01-05T13:00:00Z", "httpHost": "h", "httpPort": 8080, "accessToken": "t",
                              "chatUrl": "c", "chatSSL": true, "minKills": 5})"));
  ASSERT_EQ(Connect(), Success);
  // The date from the handshake sets the server clock to 13:00 while the client's own stands at
  // 12:00, so converting a server time back takes off one hour.
  EXPECT_EQ(ServerClock::Now(), DateTime(2026, 1, 5, 13));
  EXPECT_EQ(client.FromServerTime(DateTime(2026, 1, 5, 13)), DateTime(2026, 1, 5, 12));
  EXPECT_EQ(client.BuildCaptchaHttpUrl(), "http://h:8080/captcha/" + user->publicId.ToString());
  EXPECT_EQ(client.CreateMessage(), J(R"({"accessToken": "t"})"));
  EXPECT_TRUE(client.ChatHostInfo().IsValid() && client.ChatHostInfo().UseSsl &&
              client.ChatHostInfo().MinKills == 5);

  // Null and zero are accepted here: without a date the clock keeps the earlier setting, port 0
  // leaves the port out of the address, and a null token removes the old one from messages.
  server->NextHandshake(
      J(R"({"date": null, "httpHost": "h", "httpPort": 0, "accessToken": null})"));
  ASSERT_EQ(Connect(), Success);
  EXPECT_EQ(client.ServerTime(), DateTime(2026, 1, 5, 13));
  EXPECT_EQ(client.MetagameServerHttpUrl(), "http://h");
  EXPECT_EQ(client.CreateMessage(), J("{}"));
  // Connecting again while connected is not reported as a disconnect.
  EXPECT_THAT(events, ElementsAre());
}

TEST_F(SessionTest, TheHandshakeDecidesTheResult) {
  constexpr std::string_view kRedirect = R"({"status": "newer", "stagingConnector": "localhost"})";
  // The number says how many handshakes in a row get the answer. Five redirects are followed and
  // the next handshake succeeds; a sixth is too many. A redirect that names no connector fails, as
  // does a member of the wrong type or a null chatSSL.
  const std::tuple<std::string_view, int, ConnectionResult> cases[] = {
      {R"({"status": "fine"})", 1, Success},
      {R"({"status": "update_available"})", 1, WrongVersion},
      {R"({"status": "maintenance"})", 1, Maintenance},
      {R"({"httpPort": "80"})", 1, ConnectionError},
      {R"({"chatSSL": null})", 1, ConnectionError},
      {R"({"status": "newer"})", 1, ConnectionError},
      {kRedirect, 5, Success},
      {kRedirect, 6, ConnectionError},
  };
  for (const auto& [answer, times, result] : cases) {
    server->NextHandshake(J(answer), times);
    EXPECT_EQ(Connect(), result) << answer;
    EXPECT_EQ(client.IsConnected(), result == Success);
  }
}

TEST_F(SessionTest, TlsNeedsThePinnedKey) {
  const Identity identity = Identity::Generate();
  // Raised before the restart to 4 MiB, since the string echoed below is 3 MiB long.
  limits.requestBytes = 4 << 20;
  Restart(identity);
  ASSERT_EQ(Connect(), Success);
  const std::string large(3 << 20, 'x');
  server->On("echo", [](LocalServer::Call& call) { return call.body; });
  EXPECT_TRUE(
      Await(client.CallFor<std::string>({.route = "echo", .keys = {{"k", large}}, .member = "k"}))
          ->Result() == large);

  Restart(identity);
  // Must come after Restart, as the connection above succeeded without the test adding a key
  // itself. With no keys at all, and then with the key of a different identity, connecting fails.
  Service<TrustedKeys>() = {};
  EXPECT_EQ(Connect(), ConnectionError);
  ASSERT_TRUE(Service<TrustedKeys>().Add(Identity::Generate().certificate));
  EXPECT_EQ(Connect(), ConnectionError);
  // Not even a handshake may reach the server, so nothing was sent before the key was checked.
  EXPECT_THAT(server->ReceivedRoutes(), ElementsAre());
}

TEST_F(SessionTest, ASilentServerEndsInAnError) {
  server->SetSilent(true);
  const auto connecting = client.Connect(Env());
  // The connect task has to end by itself within the bound, with an error as its result and not an
  // exception.
  EXPECT_TRUE(RunUntil([&] { return connecting->IsFinished(); }, 17));
  EXPECT_EQ(connecting->Result(), ConnectionError);
}

TEST_F(SessionTest, ASecondConnectTakesOver) {
  server->On("r", LocalServer::NothingToDo);
  const auto first = client.Connect(Env());
  // One frame lets the first attempt get under way before the second replaces it. The first ends
  // as cancelled, and the request afterwards shows that the connection left over still works.
  Frames(1);
  EXPECT_EQ(Connect(), Success);
  EXPECT_TRUE(first->IsCancelled());
  EXPECT_TRUE(Await(client.CallOk({.route = "r"}))->Result());
}

TEST_F(SessionTest, ALostConnectionIsReportedOnceWithItsReason) {
  server->Kick("account share");
  AwaitEvents(1);
  ASSERT_EQ(Connect(), Success);
  server->DropConnections();
  AwaitEvents(2);
  ASSERT_EQ(Connect(), Success);
  // Being kicked and losing the connection give one event each, but a disconnect the client asks
  // for gives none. The frames that follow leave time for a late or repeated event to appear.
  client.Disconnect();
  Frames(3);
  EXPECT_THAT(events, ElementsAre(R"(Kicked {"reason":"account share"})", "Disconnected null"));
  EXPECT_FALSE(client.IsConnected());
}

TEST_F(SessionTest, PushesComeOnceAndInOrderEvenAfterAFailingHandler) {
  server->Push("clan.match", J(R"({"fail": true})"));
  // Differs from the next route in a single letter's case and is not passed on, so four pushes
  // make three events.
  server->Push("syncbattle.start");
  server->Push("syncBattle.start");
  server->Push("clan.notice");
  AwaitEvents(3);
  // Gives a fourth event the chance to show before the exact comparison.
  Frames(3);
  EXPECT_THAT(events, ElementsAre("clan.match", "syncBattle.start", "clan.notice"));
}

TEST_F(SessionTest, NoSecretIsLogged) {
  server->NextHandshake(J(R"({"accessToken": "the-token"})"));
  ASSERT_EQ(Connect(), Success);
  // The refusal's text is the entire request, token and user id included, which puts both into an
  // error message on its way to the log.
  server->On("quote",
             [](LocalServer::Call& call) { return LocalServer::Refusal{call.body.ToString()}; });
  server->On("echo", [](LocalServer::Call& call) { return call.body; });
  // Spoils the first echo below. The second asks for userId as an int though it is text, so
  // reading the answer fails on a secret value.
  server->Next("echo", Mishap::Break);
  Await(client.CallOk({.route = "quote"}));
  client.CallOk({.route = "echo"});
  Await(client.CallFor<int>({.route = "echo", .member = "userId"}));
  server->On("metagame.clanHandler.getClan", [](LocalServer::Call& call) {
    // Here the secrets are in the answer: a clan mate's publicId may be logged, but the id and the
    // token may not.
    return J(R"({"roster": [{"user": {"publicId": "mates-name", "id": "mates-login"}}],
                 "token": "the-token", "userId": "mates-login"})");
  });
  Await(client.CallOk({.route = "metagame.clanHandler.getClan"}));
  client.Disconnect();
  client.CallOk({.route = "closed"});

  EXPECT_EQ(log.Count("Failed: "), 1);
  EXPECT_EQ(log.Count("PublicGUID=5ec2e7aa]"), 2);
  EXPECT_EQ(log.Count("mates-name"), 1);
  EXPECT_EQ(log.Count("mates-login"), 0);
  // Looking for the first ten characters also finds an id that was logged in shortened form.
  EXPECT_EQ(log.Count("the-token") + log.Count(user->id.ToString().substr(0, 10)), 0);
}

struct Prize {
  int gold = 0;
  FIELDS(gold)
};

// These tests make their routes up.
class RequestTest : public ConnectedTest {
 protected:
  // Any route gets a success unless a test says otherwise, so the tests script just the answers
  // they are about.
  RequestTest() { server->AnswerAllWithSuccess(); }
};

TEST_F(RequestTest, TheEnvelopeComesFirst) {
  // The token comes first, then the user, then the keys in the order given, z before a. PublicId
  // changes the value but still goes under userId, and None leaves the user out. The bodies are
  // compared as text because order matters.
  const std::tuple<UserKey, std::string> cases[] = {
      {UserKey::UserId, fmt::format(R"("userId":"{}",)", user->id)},
      {UserKey::Uid, fmt::format(R"("uid":"{}",)", user->id)},
      {UserKey::PublicId, fmt::format(R"("userId":"{}",)", user->publicId)},
      {UserKey::None, ""}};
  const std::string token = client.CreateMessage()["accessToken"].AsString();
  for (const auto& [key, text] : cases) {
    Await(client.CallOk({.route = "r", .keys = {{"z", 1}, {"a", 2}}, .user = key}));
    EXPECT_EQ(server->Received("r").back().ToString(),
              fmt::format(R"({{"accessToken":"{}",{}"z":1,"a":2}})", token, text));
  }
}

TEST_F(RequestTest, AnswersAreJudged) {
  // Codes below 400 succeed, and so does an answer without a code even if it has an error text. A
  // null member is a valid empty result that isn't applied, while an absent or mistyped one is a
  // fault. A refusal with code 400 is raised; a fault is not, although raises is set.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {R"({"code": 399, "prize": {"gold": 7}})", "7 applied"},
      {R"({"error": "no code", "prize": {"gold": 7}})", "7 applied"},
      {R"({"prize": null})", "null"},
      {R"({"code": 400, "error": "x", "prize": {}})", "null raised"},
      {R"({"code": "200", "prize": {}})", "fault"},
      {R"({})", "fault"},
      {R"({"prize": {"gold": "7"}})", "fault"},
  };
  for (const auto& [answer, expected] : cases) {
    server->Answer("r", J(answer));
    std::string applied;
    // Each call is queued, so one that faulted and kept its turn would hold up the next case.
    const auto task = Await(
        client.Call<Prize>({.route = "r", .turn = Turn::Queued, .raises = true, .member = "prize"},
                           [&](Prize&) { applied = " applied"; }));
    const std::string result = task->Exception() ? "fault"
                               : task->Result()  ? std::to_string(task->Result()->gold)
                                                 : "null";
    // The exchange empties failedRoutes as it reads them, so a failure isn't counted again in the
    // next case.
    EXPECT_EQ(result + applied + (std::exchange(failedRoutes, {}).empty() ? "" : " raised"),
              expected)
        << answer;
  }
  EXPECT_EQ(log.Count("Failed: x"), 1);
}

TEST_F(RequestTest, ARefusalIsReadFromTheWholeAnswer) {
  server->Answer("r", LocalServer::Refusal{"profile mismatch", 451});
  const HandlerResponses::Error error =
      Await(client.CallWith<HandlerResponses::Error>({.route = "r"},
                                                     [](const MetagameResponse& response) {
                                                       return response.DeserializeError().value();
                                                     }))
          ->Result();
  // One refusal answers to both its text and its number, 451. Matching is exact: Mismatch with a
  // capital is not found, nor is 45, though 451 begins with it.
  EXPECT_TRUE(error.IsMismatch() && error.HasCustomError(HandlerErrorCode::BotFlag) &&
              !error.Empty());
  EXPECT_FALSE(error.HasError("Mismatch") || error.HasCustomError(45));
}

TEST_F(RequestTest, QueuedRequestsTakeTurns) {
  server->Next("first", Mishap::Delay);
  // The comma makes the lambda return true after setting the energy, which lets the request go
  // out.
  auto withEnergy = [&](Json& body) { return body.Set("energy", user->energy), true; };
  const auto first =
      client.CallOk({.route = "first", .turn = Turn::Queued}, [&] { user->energy = 3; });
  const auto dropped = client.CallOk({.route = "dropped", .turn = Turn::Queued});
  // Returning false from late withdraws the request when its turn comes. It ends with a false
  // result and isn't raised as a failure, although raises is set.
  const auto skipped =
      client.CallOk({.route = "skipped", .turn = Turn::Queued, .raises = true, .late = [](Json&) {
                       return false;
                     }});
  // QueuedFirst puts it ahead of the two already waiting. Late runs when the turn comes, after the
  // first answer has set the energy to 3; run at the call, it would send the older value.
  const auto last = client.CallOk({.route = "last", .turn = Turn::QueuedFirst, .late = withEnergy});
  dropped->Cancel();
  // A request without a turn passes the queue, so it completes while first is still held back.
  Await(client.CallOk({.route = "free"}));
  server->ReleaseDelayed();

  EXPECT_TRUE(Await(last)->Result() && first->Result() && !skipped->Result() &&
              dropped->IsCancelled());
  EXPECT_THAT(server->ReceivedRoutes(), ElementsAre("handshake", "first", "free", "last"));
  EXPECT_EQ(AwaitRequest("last")["energy"], Json(3));
  EXPECT_THAT(failedRoutes, ElementsAre());
}

TEST_F(RequestTest, TheTurnIsFreeBeforeAnybodyHearsOfTheEnd) {
  server->Next("held", Mishap::Delay);
  bool applied = false, sentAtOnce = false;
  const auto held = client.CallOk({.route = "held", .turn = Turn::Queued}, [&] { applied = true; });
  held->OnFinished([&](Framework::Task<>&) {
    // Late runs when the request gets its turn, so the flag shows whether the turn was already
    // free when the handler was called. The assignment also serves as the true that allows
    // sending.
    client.CallOk(
        {.route = "next", .turn = Turn::Queued, .late = [&](Json&) { return sentAtOnce = true; }});
  });
  AwaitRequest("held");
  // Ends the task inside this call; the flag is checked next, before any frame has passed.
  held->Dispose();
  EXPECT_TRUE(sentAtOnce && held->IsCancelled());

  server->ReleaseDelayed();
  // A further round trip gives the released answer time to arrive, so the check below shows it was
  // ignored and not merely late.
  Await(client.CallOk({.route = "mark"}));
  EXPECT_FALSE(applied);
}

// The coroutine keeps its parameters while it waits, so the task and the name are taken by value.
// The list is a plain pointer and must outlive the wait.
Routine NoteEnd(TaskPtr<bool> request, std::string name, std::vector<std::string>* seen) {
  co_await request;
  seen->push_back(name);
}

TEST_F(RequestTest, AnswersAndPushesThatArriveTogetherAreDealtWithInTheirOrder) {
  std::vector<std::string> seen;
  client.EventPushReceived.Bind(&client, [&](auto&, auto&) { seen.push_back("push"); });
  // No frame passes until all three have arrived.
  const auto ask = [&](const char* route) {
    // Waiting sleeps the thread instead of running frames, so the answers and the push pile up
    // unhandled until AwaitPeer below.
    client.Start(NoteEnd(client.CallOk({.route = route}), route, &seen));
    while (server->Received(route).empty()) std::this_thread::sleep_for(1ms);
  };
  ask("older");
  server->Push("clan.match");
  ask("newer");
  // The server has received the last request by now, but its answer still needs a moment to come
  // back.
  std::this_thread::sleep_for(50ms);
  ASSERT_TRUE(AwaitPeer([&] { return seen.size() == 3; }));
  EXPECT_THAT(seen, ElementsAre("older", "push", "newer"));
}

TEST_F(RequestTest, AnAnswerThatWaitsBehindAPushIsInTimeAfterAPause) {
  server->Next("older", Mishap::Delay);
  const auto older = client.CallOk({.route = "older"});
  AwaitRequest("older");
  RunFor(0.1);
  client.CallOk({.route = "newer"});
  while (server->Received("newer").empty()) std::this_thread::sleep_for(1ms);
  server->Push("clan.match");
  server->ReleaseDelayed();
  std::this_thread::sleep_for(50ms);
  // A single long step, well past the time a try is given. The answer to older is already there,
  // queued behind the push, and must be dealt with before the request is judged overdue.
  world.Step(30);
  EXPECT_TRUE(Await(older)->Result());
  Await(client.CallOk({.route = "mark"}));
  // A second copy would mean the pause was taken for a timeout; the mark request before gives such
  // a copy time to arrive.
  EXPECT_EQ(server->Received("older").size(), 1u) << "It was sent again";
}

TEST_F(RequestTest, WithoutAnAnswerItFailsAfterTwoTries) {
  server->Next("r", Mishap::Withhold, 2);
  const auto task = client.CallOk({.route = "r", .raises = true});
  // At 19.9 the task is still running and at 20.2 it has failed, which fits two waits of 10. Both
  // tries carry the same body, and the failure is raised once for the two.
  RunFor(19.9);
  EXPECT_FALSE(task->IsFinished());
  RunFor(0.3);
  EXPECT_FALSE(task->Result());
  EXPECT_EQ(AwaitRequest("r", 2), AwaitRequest("r", 1));
  EXPECT_THAT(failedRoutes, ElementsAre("r"));
}

TEST_F(RequestTest, WithoutAConnectionOrAUserItEndsInsideTheCall) {
  client.Disconnect();
  // The result is read with no frame in between, so the task must be finished when CallOk returns.
  EXPECT_FALSE(client.CallOk({.route = "r", .turn = Turn::Queued, .raises = true})->Result());
  EXPECT_THAT(failedRoutes, ElementsAre("r"));

  // Not awaited, so the client has a user without a token yet when the next call is made; the
  // client added after it has no user at all. The log tells the two apart.
  client.Connect(Env());
  client.CallOk({.route = "r", .raises = true})->Dispose();
  Add<MetagameHandlerClient>().CallOk({.route = "r"})->Dispose();
  EXPECT_EQ(log.Count("Network disconnected: MetagameHandlerClient: User is Empty"), 1);
  EXPECT_EQ(log.Count("Network disconnected: MetagameHandlerClient: User is null"), 1);
  // Still the one failure from the first call; the two disposed calls add nothing.
  EXPECT_EQ(failedRoutes.size(), 1);
}

TEST_F(RequestTest, TasksAreCancelledWithTheClient) {
  const auto task = client.CallOk({.route = "r", .turn = Turn::Queued});
  // The test's own pointer keeps the task alive after its client is gone, so its state can still
  // be read.
  client.Object().DestroyNow();
  Frames(2);
  EXPECT_TRUE(task->IsCancelled());
}

}  // namespace
