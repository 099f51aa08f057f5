// How a test steers the `Server`, and looks into it.
#include "local_server/server.h"

namespace LocalServer {

void Server::Change(const std::function<void()>& change) {
  std::lock_guard lock(_mutex);
  change();
  _waker.Wake();
}

void Server::ForEachClient(const std::function<void(Connection&)>& visit) {
  Change([&] {
    for (const auto& connection : _connections) {
      if (connection->greeted) visit(*connection);
    }
  });
}

void Server::SetTime(DateTime now) {
  Change([&] { _time = now; });
}

Json Server::Player(UniqueId id) {
  Json copy;
  EditPlayer(id, [&](Json& record) { copy = record; });
  return copy;
}

void Server::EditPlayer(UniqueId id, const std::function<void(Json&)>& edit) {
  Change([&] { edit(_players.Get(id, Now())); });
}

void Server::Push(std::string_view route, const Json& data) { SendBytes(PushPackage(route, data)); }

void Server::Kick(std::string_view reason) {
  ForEachClient([&](Connection& connection) {
    connection.Send(KickPackage(reason));
    connection.Close();
  });
}

void Server::DropConnections() { ForEachClient(&Connection::Close); }

void Server::SendBytes(const std::string& bytes) {
  ForEachClient([&](Connection& connection) { connection.Send(bytes); });
}

void Server::On(const std::string& route, Handler handler) {
  Change([&] { _handlers[route] = std::move(handler); });
}

void Server::Answer(const std::string& route, Json answer) {
  On(route, [answer = std::move(answer)](Call&) { return answer; });
}

void Server::AnswerAllWithSuccess() {
  Change([&] { _bare = true; });
}

void Server::Next(const std::string& route, Mishap mishap, int count) {
  Change([&] { std::fill_n(std::back_inserter(_mishaps[route]), count, mishap); });
}

void Server::SetMischief(std::function<Mishap(const Request&)> mischief) {
  Change([&] { _mischief = std::move(mischief); });
}

void Server::ReleaseDelayed() {
  ForEachClient([](Connection& connection) {
    connection.receipts.clear();
    for (std::string& answer : std::exchange(connection.delayedAnswers, {}))
      connection.Send(std::move(answer));
  });
}

void Server::NextHandshake(Json user, int count) {
  Change([&] { _handshakes.insert(_handshakes.end(), count, user); });
}

void Server::SetMaintenance(bool maintenance) {
  Change([&] { _maintenance = maintenance; });
}

void Server::SetSilent(bool silent) {
  Change([&] { _silent = silent; });
}

std::vector<Json> Server::Received(std::string_view route) {
  std::lock_guard lock(_mutex);
  std::vector<Json> bodies;
  for (const Request& request : _received) {
    if (request.route == route) bodies.push_back(request.body);
  }
  return bodies;
}

std::vector<std::string> Server::ReceivedRoutes() {
  std::lock_guard lock(_mutex);
  std::vector<std::string> routes;
  for (const Request& request : _received) routes.push_back(request.route);
  return routes;
}

void Server::ForgetReceived() {
  std::lock_guard lock(_mutex);
  _received = std::vector<Request>();
}

}  // namespace LocalServer
