// One request and its answer over loopback, with a thread on the other side. The asking thread
// spins in both twins, as frames would.
#include <benchmark/benchmark.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include "engine/world/world.h"
#include "local_server/server.h"
#include "metagame/link/message_protocol.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"

namespace {

using namespace MetagameLink::Client;

// The bare twin encodes the same route into its message.
constexpr char kRoute[] = "metagame.teamHandler.getTeams";

struct Player : User::NullUser {
  UniqueId Id() const override { return UniqueId::NamespaceDNS; }
};

void Requests(benchmark::State& state) {
  const auto server = LocalServer::Server::Start().value();
  server->On(kRoute, LocalServer::NothingToDo);
  World world;
  // Steps of 0 keep the client working on its messages while game time stands still.
  auto finish = [&](auto task) {
    while (!task->IsFinished()) world.Step(0);
    return task->Result();
  };
  // Keeps the printing of lesser messages out of the timing.
  Log::SetPrintedLevel(Log::Level::Error);
  auto& client = world.Create("Client").AddComponent<MetagameHandlerClient>();
  finish(client.Connect(server->Environment()));
  client.SetUser(std::make_shared<Player>());

  for (auto _ : state) {
    if (!finish(client.CallOk({.route = kRoute, .keys = {{"tier", 3}}})))
      return state.SkipWithError("No answer");
  }
}
BENCHMARK(Requests);

// Serves a single connection and returns when the other end closes it, as read then gives 0.
void Echo(const LocalServer::Listener& listener) {
  pollfd waiting{listener.Socket(), POLLIN};
  // Sleeps until someone connects, so accept finds a connection whether or not the socket blocks.
  poll(&waiting, 1, -1);
  const int peer = accept(listener.Socket(), nullptr, nullptr);
  char buffer[1024];
  for (ssize_t size; (size = read(peer, buffer, sizeof buffer)) > 0;)
    send(peer, buffer, size, MSG_NOSIGNAL);
  close(peer);
}

void RequestsBare(benchmark::State& state) {
  // Carries a token and a user id besides the tier, so the message is not unrealistically short.
  const Json body =
      Json::Object{{"accessToken", UniqueId::NamespaceURL}, {"userId", Player().Id()}, {"tier", 3}};
  std::string bytes =
      PackageProtocol::encode(PackageType::PKG_DATA, *MessageProtocol().encode(kRoute, 1, body));

  const auto listener = LocalServer::Listener::Open(0).value();
  const sockaddr_in address{AF_INET, htons(listener->Port()), {htonl(INADDR_LOOPBACK)}};
  const int line = socket(AF_INET, SOCK_STREAM, 0), on = 1;
  // Small messages go out at once, not held back to be joined with later ones.
  setsockopt(line, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
  if (connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof address) < 0)
    return state.SkipWithError("No connection");
  const std::jthread echo([&] { Echo(*listener); });

  for (auto _ : state) {
    send(line, bytes.data(), bytes.size(), 0);
    for (size_t size = 0; size < bytes.size();) {
      // With nothing to read yet, recv returns -1, which counts as 0 and makes the loop spin. An
      // answer in pieces is gathered until all bytes are back. It equals what was sent, so the
      // buffer can be sent again as it is.
      size +=
          std::max<ssize_t>(0, recv(line, bytes.data() + size, bytes.size() - size, MSG_DONTWAIT));
    }
  }
  // Must come before the end of the scope: the jthread's destructor waits for Echo, which returns
  // only once this end is closed.
  close(line);
}
BENCHMARK(RequestsBare)->Name("Requests/Bare");

}  // namespace
