/*
 * Tests how the application finds the real time when the device clock is not enough. A loopback
 * UDP server plays the NTP side and a fake HTTP layer the web side; both are set through the
 * shared TimeSources before the clock is first asked. Answers arrive asynchronously, so the tests
 * poll with AwaitPeer until the time counts as validated.
 */
#include "core/device/app_date_time.h"

#include <netinet/in.h>
#include <unistd.h>

#include "core/device/date_time_extensions.h"
#include "engine/storage/settings.h"
#include "support/engine/fake_http.h"
#include "support/engine/world_test.h"

namespace ZRV {
namespace {

// A time server on loopback that says what the test tells it to.
class NtpServer {
 public:
  NtpServer() {
    socklen_t size = sizeof _peer;
    EXPECT_EQ(bind(_socket, Peer(), size) | getsockname(_socket, Peer(), &size), 0);
    port = ntohs(_peer.sin_port);
  }
  ~NtpServer() { close(_socket); }

  // The socket doesn't block, so this returns false until a full 48-byte request is there, and
  // callers have to poll it. It also stores the sender's address, which Send then uses.
  bool Receive() {
    socklen_t size = sizeof _peer;
    return recvfrom(_socket, _request.data(), 48, 0, Peer(), &size) == 48;
  }
  // With half a second on top.
  std::string Answer(uint32_t seconds) const {
    std::string packet(48, 0);
    // The first byte means version 4, server mode, and the second is the stratum. Bytes 24 to 31
    // repeat the transmit time of the request, by which the client recognises an answer to its own
    // question.
    packet.replace(0, 2, "\x24\x02").replace(24, 8, _request.substr(40));
    for (int i = 0; i < 4; ++i) packet[40 + i] = static_cast<char>(seconds >> (24 - 8 * i));
    packet[44] = '\x80';
    return packet;
  }
  void Send(const std::string& packet) {
    sendto(_socket, packet.data(), packet.size(), 0, Peer(), sizeof _peer);
  }

  int port;

 private:
  sockaddr* Peer() { return reinterpret_cast<sockaddr*>(&_peer); }

  int _socket = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0);
  // Port 0 lets the system choose a free port, so parallel runs don't collide.
  sockaddr_in _peer{AF_INET, 0, {htonl(INADDR_LOOPBACK)}};
  std::string _request = std::string(48, 0);
};

struct AppDateTimeTest : WorldTest {
  Core::Ntp::TimeSources& sources = Service<Core::Ntp::TimeSources>();
};

TEST_F(AppDateTimeTest, WithoutSourcesTheDeviceIsTrusted) {
  EXPECT_TRUE(AppDateTime::Validated());
  world.Step(30);
  EXPECT_EQ(AppDateTime::UtcNow(), Time::Device().Utc());
}

TEST_F(AppDateTimeTest, BelievesOnlyASoundAnswerToItsOwnRequest) {
  NtpServer server;
  // Names under .invalid never resolve, so the client has to move on to the second server.
  sources.ntpServers = {"unused.invalid", "127.0.0.1"};
  sources.ntpPort = server.port;
  EXPECT_TRUE(AppDateTime::Invalid());
  ASSERT_TRUE(AwaitPeer([&] { return server.Receive(); }));

  // This time differs from the good answer's, so believing a packet that carries it would spoil
  // the final comparison.
  const std::string wrong = server.Answer(3'900'000'000);
  // Each entry spoils one field: client mode instead of server, stratum 0, stratum 16, a foreign
  // request time, and an empty transmit time.
  const std::pair<size_t, std::string> flaws[] = {
      {0, "\x23"}, {1, std::string(1, 0)}, {1, "\x10"}, {24, "stranger"}, {40, std::string(8, 0)}};
  for (const auto& [offset, bytes] : flaws)
    server.Send(std::string(wrong).replace(offset, bytes.size(), bytes));
  server.Send(wrong.substr(0, 44));
  server.Send(server.Answer(4));
  ASSERT_TRUE(AwaitPeer(AppDateTime::Validated));
  // NTP seconds are 32 bits wide and wrap at 06:28:16 on this day, so a count of 4 belongs to the
  // next era and gives 06:28:20.
  EXPECT_EQ(AppDateTime::UtcNow(), DateTime(2036, 2, 7, 6, 28, 20).AddSeconds(0.5));
}

TEST_F(AppDateTimeTest, StandsStillUntilAnAnswerAndRemembersTheOffset) {
  sources.serverUrl = "https://time/";
  FakeHttp& http = FakeHttp::Install();
  http.respond = [](const HttpRequest&) { return HttpResponse{200, "<html>"}; };
  const DateTime first = AppDateTime::UtcNow();
  RunFor(1);
  EXPECT_EQ(AppDateTime::UtcNow(), first);
  EXPECT_EQ(
      log.Count("Core: error while getting remote clock: failed to parse text to date <html>"), 1);

  http.respond = [](const HttpRequest&) { return HttpResponse{200, "1800000000\n"}; };
  world.SetPaused(true);
  world.SetPaused(false);
  ASSERT_TRUE(AwaitPeer(AppDateTime::Validated));
  EXPECT_EQ(Service<Settings>().GetString("AppDateTime_LatestValidTime"),
            "2027-01-15T08:00:00.0000000Z");

  AppDateTime::Reset();
  // No new answer is awaited after the reset, so the server's time has to come from what was
  // stored.
  EXPECT_EQ(DateTimeExtensions::ToEpoch(AppDateTime::UtcNow()), 1'800'000'000);
}

}  // namespace
}  // namespace ZRV
