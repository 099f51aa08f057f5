// What a stranger on the machine can do to the server's sockets.
#include <netinet/in.h>
#include <poll.h>
#include <sys/resource.h>
#include <unistd.h>

#include <list>

#include "engine/net/web_request.h"
#include "support/metagame/server_test.h"

namespace {

class Stranger {
 public:
  Stranger() = default;
  explicit Stranger(int port) { Call(port); }
  Stranger(const Stranger&) = delete;
  ~Stranger() { close(_socket); }

  void Call(int port) {
    const sockaddr_in address{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}};
    EXPECT_EQ(connect(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
  }
  void Send(std::string_view bytes) { send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  bool IsDropped() const {
    pollfd watched{_socket, POLLRDHUP};
    return poll(&watched, 1, 0) > 0;
  }

 private:
  int _socket = socket(AF_INET, SOCK_STREAM, 0);
};

class ServerLimitsTest : public ConnectedTest {
 protected:
  int HttpPort() { return std::stoi(server->HttpUrl().substr(sizeof "http://127.0.0.1")); }

  void ExpectBothSidesToServe() {
    EXPECT_TRUE(Await(client.CallOk({.route = "metagame.userHandler.getInventory"}))->Result());
    EXPECT_EQ(Connect(), ConnectionResult::Success);
    const auto request = WebRequest::Fetch({.url = server->HttpUrl("/config")});
    EXPECT_TRUE(AwaitPeer([&] { return request->IsDone(); }) && request->Succeeded());
  }
};

TEST_F(ServerLimitsTest, IdleConnectionsGiveWayToPlayers) {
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
  Stranger onLink, onHttp;
  rlimit usual;
  getrlimit(RLIMIT_NOFILE, &usual);
  const int httpPort = HttpPort();
  // `poll` refuses to watch more sockets than the limit allows, so a few must stay allowed.
  const rlimit few{3, usual.rlim_max};
  setrlimit(RLIMIT_NOFILE, &few);
  onLink.Call(server->Port());
  onHttp.Call(httpPort);
  for (int round = 0; round < 3; ++round) server->Transact([](LocalServer::Transaction&) {});
  setrlimit(RLIMIT_NOFILE, &usual);
  ExpectBothSidesToServe();
}

}  // namespace
