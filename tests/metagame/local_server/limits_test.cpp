// What a stranger on the machine can do to the server's sockets.
#include <netinet/in.h>
#include <poll.h>
#include <signal.h>
#include <sys/resource.h>
#include <unistd.h>

#include <list>

#include "engine/net/web_request.h"
#include "support/metagame/server_test.h"

namespace {

// Holds raw TCP connections to the server's two ports, next to the regular client, and checks that
// players are still served after crowds, huge requests, silence and shortages of sockets, places
// or disk space. A `Stranger` owns one socket from its construction to its destruction. Tests that
// change `limits` call `Restart` afterwards, so that a server starts with them. Limits set with
// `setrlimit` hold for the whole process, test and server alike, so each test puts them back
// before it ends.
class Stranger {
 public:
  Stranger() = default;
  explicit Stranger(int port) { Call(port); }
  // A copy would close the same socket a second time.
  Stranger(const Stranger&) = delete;
  ~Stranger() { close(_socket); }

  void Call(int port) {
    const sockaddr_in address{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}};
    EXPECT_EQ(connect(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
  }
  // The server may hang up while bytes are still on their way. Without the flag, the resulting
  // signal would end the test process.
  void Send(std::string_view bytes) { send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  bool IsDropped() const {
    pollfd watched{_socket, POLLRDHUP};
    // A timeout of 0 looks once without waiting, so callers repeat it. Errors and hang-ups are
    // reported unasked, while data that merely waits to be read doesn't count.
    return poll(&watched, 1, 0) > 0;
  }

 private:
  // The socket exists before `Call`, also with the default constructor.
  int _socket = socket(AF_INET, SOCK_STREAM, 0);
};

class ServerLimitsTest : public ConnectedTest {
 protected:
  // The text has 16 characters and its closing null makes `sizeof` 17, so the colon before the
  // port is skipped too.
  int HttpPort() { return std::stoi(server->HttpUrl().substr(sizeof "http://127.0.0.1")); }

  // Tries the connection that is already open, then a new handshake, then HTTP.
  void ExpectBothSidesToServe() {
    EXPECT_TRUE(Await(client.CallOk({.route = "metagame.userHandler.getInventory"}))->Result());
    EXPECT_EQ(Connect(), ConnectionResult::Success);
    const auto request = WebRequest::Fetch({.url = server->HttpUrl("/config")});
    EXPECT_TRUE(AwaitPeer([&] { return request->IsDone(); }) && request->Succeeded());
  }
};

TEST_F(ServerLimitsTest, IdleConnectionsGiveWayToPlayers) {
  // A list, because a `Stranger` can be neither copied nor moved, and because `first` must stay
  // valid while 70 more are added.
  std::list<Stranger> crowd;
  for (const int port : {server->Port(), HttpPort()}) {
    const Stranger& first = crowd.emplace_back(port);
    for (int i = 0; i < 70; ++i) crowd.emplace_back(port);
    EXPECT_TRUE(AwaitPeer([&] { return first.IsDropped(); }));
  }
  ExpectBothSidesToServe();
}

TEST_F(ServerLimitsTest, AHugeRequestEndsItsConnection) {
  Stranger onLink(server->Port()), onHttp(HttpPort());
  onLink.Send("\x04\xFF\xFF\xFF" + std::string(1 << 20, '['));
  // No body follows, so the server has only the announced length to go by.
  onHttp.Send("POST /config HTTP/1.1\r\nContent-Length: 16000000\r\n\r\n");
  EXPECT_TRUE(AwaitPeer([&] { return onLink.IsDropped() && onHttp.IsDropped(); }));
  ExpectBothSidesToServe();
}

TEST_F(ServerLimitsTest, ASilentConnectionIsDropped) {
  limits.handshakeSeconds = 0;
  Restart();
  const Stranger silent(server->Port());
  EXPECT_TRUE(AwaitPeer([&] { return silent.IsDropped(); }));
}

TEST_F(ServerLimitsTest, ItOutlastsATimeWithoutFreeSockets) {
  // Both sockets are made before the limit falls, as `socket` needs a free descriptor and
  // `connect` doesn't.
  Stranger onLink, onHttp;
  rlimit usual;
  getrlimit(RLIMIT_NOFILE, &usual);
  const int httpPort = HttpPort();
  // `poll` refuses to watch more sockets than the limit allows, so a few must stay allowed.
  const rlimit few{3, usual.rlim_max};
  setrlimit(RLIMIT_NOFILE, &few);
  // The kernel completes a connection before the server accepts it, so this succeeds although no
  // descriptor is free for accepting.
  onLink.Call(server->Port());
  onHttp.Call(httpPort);
  for (int round = 0; round < 3; ++round) server->Transact([](LocalServer::Transaction&) {});
  setrlimit(RLIMIT_NOFILE, &usual);
  ExpectBothSidesToServe();
}

TEST_F(ServerLimitsTest, OneMorePlayerIsToldThatTheServerIsFull) {
  limits.players = 1;
  Restart();
  EXPECT_EQ(Connect(), ConnectionResult::Success);
  EXPECT_EQ(Connect(), ConnectionResult::Success);  // He has his place already.

  MetagameHandlerClient& late = Add<MetagameHandlerClient>();
  std::string told;
  late.EventServerDisconnected.Bind(&late, [&](DisconnectReason reason, const Json& data) {
    told = fmt::format("{} {}", EnumName(reason), data["reason"].AsString());
  });
  for (const char* id : {"", "5ec2e7aa-2222-4222-8222-222222222222"}) {
    Env().SetGUID(id);
    Await(late.Connect(Env()));
    EXPECT_TRUE(AwaitPeer([&] { return !told.empty(); }));
    // Emptying `told` makes the second round wait for a message of its own.
    EXPECT_EQ(std::exchange(told, {}), "Kicked server full");
  }
  // The environment still holds the id of the player who was turned away.
  Env().SetGUID(user->id.ToString());
  ExpectBothSidesToServe();

  client.Disconnect();
  // The server may need a moment to notice the departure, so the whole sign-in is repeated until a
  // request succeeds.
  EXPECT_TRUE(AwaitPeer([&] {
    Await(late.Connect(Env()));
    late.SetUser(user);
    return Await(late.CallOk({.route = "metagame.userHandler.getInventory"}))->Result();
  }));
}

// The limit on the size of files stands in for a full disk.
TEST_F(ServerLimitsTest, WhatCannotBeSavedIsRefusedAndLeavesNothingBehind) {
  const auto rename = [this](const std::string& name) {
    return Await(client.CallOk(
                     {.route = "metagame.userHandler.setUserNickname", .keys = {{"name", name}}}))
        ->Result();
  };
  const auto rest = [this] { return server->Player(user->id)["availableNicknameChanges"].AsInt(); };
  server->EditPlayer(user->id, [](Json& player) { player.Set("availableNicknameChanges", 9); });
  ASSERT_TRUE(rename("Ada"));

  // A write beyond the limit raises this signal, which by default ends the process. Ignored, it
  // lets the write fail with an error instead.
  signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  // Only the soft limit falls. A lowered hard limit could not be raised again without privileges.
  const rlimit full{10, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  for (int attempt = 0; attempt < 3; ++attempt) EXPECT_FALSE(rename("Bea"));
  // A sign-in stores its time, but goes on without that.
  EXPECT_TRUE(Await(client.CallOk(
                        {.route = "metagame.userHandler.getUser", .keys = {{"userId", user->id}}}))
                  ->Result());
  // Read while nothing can be saved, to see what the server holds in memory after the refusals.
  const std::string shown = server->Player(user->id)["name"].AsString();
  setrlimit(RLIMIT_FSIZE, &usual);
  EXPECT_EQ(shown, "Ada");
  // Of 9 changes "Ada" took one, and the three refused attempts took none.
  EXPECT_EQ(rest(), 8);

  EXPECT_TRUE(rename("Eve"));
  Restart();
  EXPECT_EQ(server->Player(user->id)["name"], Json("Eve"));
  EXPECT_EQ(rest(), 7);
}

}  // namespace
