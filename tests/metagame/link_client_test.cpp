/*
 * Tests the connection to the game server from the raw bytes of the protocol up to thousands of
 * requests over a faulty line. Callbacks and state changes are written as text into one list of
 * events, so a test can check what happened and in which order. A link is opened first, then
 * shakes hands, and only then sends its requests. Time limits run on the world's frames and are
 * looked at in checkTimeout, so tests pass the time themselves, while the heartbeat runs on a
 * thread of its own.
 */
#include "metagame/link/link_client.h"

#include <sys/socket.h>

#include "metagame/link/transporter.h"
#include "support/metagame/bytes.h"
#include "support/metagame/server_test.h"

namespace MetagameLink::Client {
namespace {

using enum NetWorkState;
using testing::ElementsAre;

class LinkTest : public LocalServerTest {
 protected:
  // A state change is noted as its name followed by its data, if there is any, as in
  // KICKED{"reason":"kick"}.
  LinkTest() {
    server->AnswerAllWithSuccess();  // These tests make their routes up.
    link->NetWorkStateChangedEvent.Bind(&Add(), [this](NetWorkState state, const Json& data) {
      events.push_back(EnumName(state) + (data.IsNull() ? "" : data.ToString()));
    });
  }

  // Only starts the opening, with a limit of 8000 milliseconds; the outcome arrives later through
  // the callback.
  void BeginToOpen(Endpoint endpoint) {
    link->initClient(std::move(endpoint), [this](NetWorkState state) { outcome = state; }, 8000);
  }
  NetWorkState Open(Endpoint endpoint) {
    BeginToOpen(std::move(endpoint));
    EXPECT_TRUE(AwaitPeer([&] { return outcome.has_value(); }));
    return outcome.value_or(CLOSED);
  }
  // The count is the size the whole list must reach, not the number of further events.
  void AwaitEvents(size_t count) {
    ASSERT_TRUE(AwaitPeer([&] { return events.size() >= count; }));
  }
  ResponseCallback Note(std::string name) {
    return [this, name](std::optional<Json> json) {
      events.push_back(name + ":" + (json ? json->ToString() : "none"));
    };
  }
  // Brings the link to the point where requests go out, then empties the list so that a test sees
  // only the events it causes itself.
  void Work() {
    ASSERT_EQ(Open({"127.0.0.1", server->Port()}), CONNECTED);
    ASSERT_TRUE(link->connect({}, Note("handshake")));
    AwaitEvents(3);
    events.clear();
  }
  // The frame of no length comes first so that checkTimeout meets new requests before the time
  // passes. Without it the seconds would not count for them, as ALongFrameUsesUpNoTimeLimit shows.
  void Pass(double seconds) {
    for (double frame : {0.0, seconds}) {
      world.Step(frame);
      link->checkTimeout();
    }
  }

  std::shared_ptr<LinkClient> link = std::make_shared<LinkClient>();
  std::optional<NetWorkState> outcome;
  std::vector<std::string> events;
};

TEST_F(LinkTest, AReportOfABodyHoldsNothingThatLetsSomebodySignIn) {
  const Json body = Json::Object{{"accessToken", "t\"1"},
                                 {"userId", "me"},
                                 {"fbToken", "t2"},
                                 {"tokenId", "card"},
                                 {"players", Json::Array{"me", "you"}}};
  // Besides the values of the secret keys, the player's own id is masked where it turns up again,
  // here in the list of players. The other id and tokenId stay readable.
  EXPECT_EQ(TextWithoutSecrets(body),
            R"({"accessToken":"***","userId":"***","fbToken":"***","tokenId":"card",)"
            R"("players":["***","you"]})");
}

// A peer that is only a socket: every byte in both directions is spelled out by the test.
class BareSocketTest : public LinkTest {
 protected:
  // Takes the link through opening and the first handshake message, but leaves the answer to the
  // test. The length 00 00 42 is 66, the number of bytes in the JSON after it.
  BareSocketTest() {
    EXPECT_EQ(Open({"localhost", listener->Port()}), CONNECTED);
    EXPECT_TRUE(AwaitPeer([&] { return peer || (peer = listener->Accept()); }));
    link->connect(Json::Object{{"v", "1"}}, Note("handshake"));
    Expect(R"(01 00 00 42 '{"sys":{"version":"0.3.0","type":"unity-socket"},"user":{"v":"1"}}')");
    events.clear();
  }

  // Reads exactly as many bytes as are spelled out; what follows stays in the socket for the next
  // call.
  void Expect(std::string_view spelled) {
    const std::string expected = Bytes(spelled);
    std::string got(expected.size(), 0);
    size_t size = 0;
    EXPECT_TRUE(AwaitPeer([&] {
      // recv gives -1 while nothing has arrived, which must not be taken off the size.
      size += std::max<long>(0, recv(peer->Socket(), got.data() + size, got.size() - size, 0));
      return size == got.size();
    }));
    EXPECT_EQ(got, expected);
  }
  void Say(std::string_view spelled) {
    peer->Send(Bytes(spelled));
    peer->Flush();
  }

  // Port 0 lets the system choose a free port, and Port() tells which one it was.
  std::unique_ptr<LocalServer::Listener> listener = LocalServer::Listener::Open(0).value();
  std::unique_ptr<LocalServer::Connection> peer;
};

TEST_F(BareSocketTest, SpeaksTheProtocol) {
  // Asked before the handshake has ended, this takes id 1 but is not sent yet.
  link->request("early", Note("early"));
  // The answer gives the route "a.b" the code 258, which is 01 02 in the request expected below.
  Say(R"(01 00 00 36 '{"code":200,"sys":{"dict":{"a.b":258}},"user":{"x":1}}')");
  Expect("02 00 00 00");

  link->on("news", [&](const Json& data) { events.push_back("news:" + data.ToString()); });
  link->request("a.b", Json::Object{{"n", 1}}, Note("coded"));
  link->notify("hi", Json::Object{});
  // The length 0B is 11: one byte of flags, the id 02, two bytes of route code and seven of JSON.
  // The notification has no id and spells its route out after its length.
  Expect(R"(04 00 00 0B 01 02 01 02 '{"n":1}'   04 00 00 06 02 02 'hi' '{}')");
  // Between the usual packages stand one of an unknown type and a push with the unknown code 09
  // 09. Neither may stop the answer to id 2 and the news that follow.
  Say(R"(03 00 00 00   09 00 00 01 FF   04 00 00 05 07 09 09 '{}'   04 00 00 09 04 02 '{"k":2}'   04 00 00 08 06 04 'news' '{}')");
  AwaitEvents(3);

  Pass(10);  // What was asked before the handshake ended goes out now, under a new id.
  Expect("04 00 00 0A 00 03 05 'early' '{}'");
  // The kick ends the request still waiting, so "early" gets its empty answer before the state
  // changes.
  Say("05 00 00 00");
  AwaitEvents(5);
  EXPECT_THAT(events, ElementsAre(R"(handshake:{"x":1})", R"(coded:{"k":2})", "news:{}",
                                  "early:none", R"(KICKED{"reason":"kick"})"));
  EXPECT_EQ(log.Count("unknown route code"), 1);
}

TEST_F(BareSocketTest, ARefusedHandshakeEndsAfterEightSeconds) {
  Say(R"(01 00 00 15 '{"code":500,"sys":{}}')");
  ASSERT_TRUE(
      AwaitPeer([&] { return log.Count("Handshake error! Please check your handshake config."); }));
  // A refusal is logged but reported to nobody at first: after 7.9 seconds the list is still
  // empty.
  Pass(7.9);
  EXPECT_THAT(events, ElementsAre());
  Pass(0.2);
  link->disconnect();
  EXPECT_THAT(events, ElementsAre("handshake:none", "DISCONNECTED"));
}

TEST_F(BareSocketTest, ALostLineEndsTheHandshake) {
  peer.reset();
  AwaitEvents(2);
  EXPECT_THAT(events, ElementsAre("handshake:none", "DISCONNECTED"));
  // A link that has lost its line cannot be used again: connect returns false and notify throws.
  EXPECT_FALSE(link->connect());
  EXPECT_THROW(link->notify("a", Json::Object{}), ObjectDisposedError);
}

TEST_F(LinkTest, TheThreadKeepsTheHeartbeatWithoutAnyFrame) {
  const auto listener = LocalServer::Listener::Open(0).value();
  std::atomic<bool> news = false;
  // The callback runs on the transporter's thread, so the flag is atomic and wakes the waiting
  // test.
  Transporter transporter({"127.0.0.1", listener->Port()}, [&] { news = true, news.notify_one(); });
  transporter.StartHeartbeat(std::chrono::milliseconds(5), false);
  std::optional<std::string> failure;
  while (!failure) {
    news.wait(false);
    // Cleared before the news is taken, so that news arriving in between sets the flag again and
    // is not missed.
    news = false;
    failure = transporter.TakeNews().failure;
  }
  EXPECT_THAT(*failure, testing::MatchesRegex(
                            R"(\[sendHeartBeat\] disconnect by timeout = [0-9]+ interval = 5\.)"));
  // The listener accepts only now; the system has kept the connection and its bytes waiting until
  // then.
  EXPECT_THAT(listener->Accept()->Receive(), testing::Each(Package{PackageType::PKG_HEARTBEAT}));
}

TEST_F(LinkTest, ConnectingFailsWithAnError) {
  // The listener lives only to the end of this statement, which leaves a port number where nobody
  // listens.
  const int closedPort = LocalServer::Listener::Open(0).value()->Port();
  for (const Endpoint& endpoint : {Endpoint{"127.0.0.1", closedPort}, Endpoint{"", 1},
                                   Endpoint{"a@127.0.0.1", server->Port()}}) {
    // Each endpoint gets a new link, and the old outcome is dropped so that Open does not return
    // at once with it.
    link = std::make_shared<LinkClient>();
    outcome.reset();
    EXPECT_EQ(Open(endpoint), ERROR) << endpoint.host;
  }
  EXPECT_EQ(log.Count("[initClient] error: "), 3);
}

TEST_F(LinkTest, AServerThatIsSilentInTlsTimesOut) {
  server->SetSilent(true);
  BeginToOpen({"127.0.0.1", server->Port(), TrustedKeys()});
  Pass(7.9);
  EXPECT_FALSE(outcome);
  Pass(0.2);
  EXPECT_EQ(outcome, TIMEOUT);
  EXPECT_THAT(events, ElementsAre("CONNECTING", "TIMEOUT"));
}

TEST_F(LinkTest, RetriesGoOutUnderNewIdsAndLateAnswersAreIgnored) {
  Work();
  server->On("r",
             [count = 0](LocalServer::Call&) mutable { return Json::Object{{"code", ++count}}; });
  server->Next("r", Mishap::Delay, 3);
  // Two retries of ten seconds each make three tries. The server holds back all three answers, and
  // since its handler counts, the code in an answer tells which try it belongs to. Only the third
  // is still awaited when they are released.
  link->request("r", Json::Object{}, Note("r"), 2, 10);
  Pass(9.9);
  AwaitRequest("r", 1);
  Pass(0.2);
  Pass(10);
  AwaitRequest("r", 3);
  server->ReleaseDelayed();
  AwaitEvents(1);
  Pass(60);
  EXPECT_THAT(events, ElementsAre(R"(r:{"code":3})"));
}

TEST_F(LinkTest, ALongFrameUsesUpNoTimeLimit) {
  Work();
  server->Next("r", Mishap::Withhold);
  link->request("r", Json::Object{}, Note("r"), 0, 10);
  // The long frame passes before checkTimeout has met the request, so its ten seconds have not
  // begun.
  world.Step(30);
  link->checkTimeout();
  EXPECT_THAT(events, ElementsAre());
  Pass(10);
  EXPECT_THAT(events, ElementsAre("r:none"));
}

TEST_F(LinkTest, CallbacksMayFailSendAndDisconnect) {
  Work();
  server->Next("held", Mishap::Withhold, 2);
  link->request("held", [](auto) { throw Error("boom"); });
  link->request("held", [&](auto answer) {
    Note("held")(answer);
    link->request("again", Note("again"));
  });
  // Disconnecting inside a callback answers the waiting requests with nothing, in order. The first
  // of them throws, which is logged and does not keep the second from its answer; the request that
  // one sends is ended too, before DISCONNECTED.
  link->request("r", [&](auto answer) {
    Note("r")(answer);
    link->disconnect();
  });
  AwaitEvents(4);
  EXPECT_THAT(events, ElementsAre(R"(r:{"code":200})", "held:none", "again:none", "DISCONNECTED"));
  EXPECT_EQ(log.Count("[LinkClient] request checkAction error: "), 1);
}

TEST_F(LinkTest, TenThousandRequestsAreEachAnsweredOnceWhateverTheServerDoes) {
  constexpr int kCount = 10'000;
  static constexpr Mishap kMishaps[] = {Mishap::None,        Mishap::Delay,    Mishap::Repeat,
                                        Mishap::SingleBytes, Mishap::Withhold, Mishap::Break};
  Work();
  // Where both tries are lost is settled by the request's number, so the test knows.
  auto mishapOf = [](int number, bool retry) {
    // The remainder picks the mishap of the first try and the quotient that of the retry, so 36
    // numbers in a row cover all pairs. For 25 these are 1 and 4: the first answer is delayed, the
    // second withheld.
    return kMishaps[(retry ? number / 6 : number) % 6];
  };
  server->On("echo", [](LocalServer::Call& call) { return call.body; });
  server->SetMischief([=](const LocalServer::Request& request) {
    // The first tries take the ids up to kCount, so a higher id marks a retry.
    return request.route == "echo" ? mishapOf(request.body["n"].AsInt(), request.id > kCount)
                                   : Mishap::None;
  });

  std::vector<int> calls(kCount), answers(kCount, -1);
  for (int n = 0; n < kCount; ++n) {
    link->request("echo", Json::Object{{"n", n}},
                  [&, n, main = std::this_thread::get_id()](std::optional<Json> answer) {
                    EXPECT_EQ(std::this_thread::get_id(), main);
                    ++calls[n];
                    if (answer) answers[n] = (*answer)["n"].AsInt();
                  });
  }
  // Answers keep their order, so all that will come has come once a further request is answered.
  auto catchUp = [&] {
    link->request("mark", Note("mark"));
    // The echo callbacks add no events, so one more event can only be the answer to the mark.
    AwaitEvents(events.size() + 1);
  };
  catchUp();
  Pass(10);  // The delayed first answers now come too late, the delayed second ones in time.
  catchUp();
  server->ReleaseDelayed();
  catchUp();
  // Lets the retries without an answer run out, so that their callbacks are called with nothing.
  Pass(10);

  for (int n = 0; n < kCount; ++n) {
    auto lost = [&](bool retry) {
      return mishapOf(n, retry) == Mishap::Withhold || mishapOf(n, retry) == Mishap::Break;
    };
    // A delayed first answer is as good as lost, since it comes after the retry has gone out.
    // Number 25 is therefore given up, while 24, answered at the first try, is not.
    const bool givenUp = (lost(false) || mishapOf(n, false) == Mishap::Delay) && lost(true);
    ASSERT_EQ(calls[n], 1) << n;
    ASSERT_EQ(answers[n], givenUp ? -1 : n);
  }
  EXPECT_EQ(link->State(), CONNECTED);
}

}  // namespace
}  // namespace MetagameLink::Client
