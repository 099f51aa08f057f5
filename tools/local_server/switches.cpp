// How a test steers the `Server`, and looks into it.
#include "engine/world/world.h"
#include "local_server/players/new_player.h"
#include "local_server/server.h"
#include "local_server/world/hooks.h"

namespace LocalServer {

// The mutex is not recursive, so a `change` that calls another locking method of the server would
// hang. Waking the thread ends its `poll` at once, where it might otherwise sleep for up to 250
// ms.
void Server::Change(const std::function<void()>& change) {
  std::lock_guard lock(_mutex);
  change();
  _waker.Wake();
}

// Goes by `greeted`, not by `working` as `Server::Send` does, so it also reaches a client that has
// yet to acknowledge its handshake.
void Server::ForEachClient(const std::function<void(Connection&)>& visit) {
  Change([&] {
    for (const auto& connection : _connections) {
      if (connection->greeted) visit(*connection);
    }
  });
}

void Server::Publish(std::string_view document) {
  Change([&] {
    // Otherwise the next change of the hour would overwrite the document.
    _publishesDefinitions = false;
    _content.Publish(document);
  });
}

void Server::PublishDefinitions() {
  Change([&] {
    _publishesDefinitions = true;
    // Forgetting the hour makes the next handshake publish again, even within the same hour.
    _publishedHour.reset();
  });
}

void Server::SetTime(DateTime now) {
  Change([&] { _time = now; });
}

// The task holds references to `work` and to this object, which is sound only because `done.get()`
// blocks until it has run or been destroyed. That call also raises again whatever `work` or the
// commit threw.
void Server::Transact(const std::function<void(Transaction&)>& work) {
  std::packaged_task<void()> errand([&] { Do(work, false); });
  std::future<void> done = errand.get_future();
  Change([&] {
    auto taken = std::move(errand);  // If it is never run, its future raises an error.
    if (!_stopping) _errands.push_back(std::move(taken));
  });
  done.get();
}

void Server::MakePlayer(UniqueId id, ReadyPlayer ready) {
  Transact([&](Transaction& transaction) { CreatePlayer(transaction, id, ready); });
}

Json Server::Player(UniqueId id) {
  Json copy;
  EditPlayer(id, [&](Json& record) { copy = record; });
  return copy;
}

// The first step makes sure that there is a record to dereference in the second. `edit` gets a
// copy, so if it throws, the database keeps the old record. It runs under the lock and must not
// call the server.
void Server::EditPlayer(UniqueId id, const std::function<void(Json&)>& edit) {
  Transact([&](Transaction& transaction) { EnsurePlayer(transaction, id); });
  Change([&] {
    Json record = *_database.Record(id);
    edit(record);
    _database.SetRecord(id, std::move(record));
  });
}

std::vector<std::string> Server::TakeDefects() {
  std::vector<std::string> defects;
  // The defects are gathered in the world of the server's thread, so they must be fetched there.
  // The swap also empties the list.
  Transact([&](Transaction&) { defects.swap(Service<Defects>().reported); });
  return defects;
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
  // The answer is copied for each request, so it serves any number of them. One with a code of 400
  // or more also keeps the call from being committed.
  On(route, [answer = std::move(answer)](Call&) { return answer; });
}

void Server::AnswerAllWithSuccess() {
  Change([&] { _bare = true; });
}

void Server::AnswerUnknownWithSuccess() {
  Change([&] { _lenient = true; });
}

void Server::Next(const std::string& route, Mishap mishap, int count) {
  // Adds behind what is already planned: one `Drop` and then two `Delay` make the next three
  // requests meet them in that order.
  Change([&] { std::fill_n(std::back_inserter(_mishaps[route]), count, mishap); });
}

void Server::SetMischief(std::function<Mishap(const Request&)> mischief) {
  Change([&] { _mischief = std::move(mischief); });
}

void Server::SetSlow(bool slow) {
  Change([&] {
    // Kept for connections to come as well, which get it in `Accept`.
    _slow = slow;
    for (const auto& connection : _connections) connection->slow = slow;
  });
}

void Server::ReleaseDelayed() {
  ForEachClient([&](Connection& connection) {
    // The line must not be slow while this sends, or the bytes would be held back again.
    // Afterwards it returns to the server's setting, so later answers on a slow server wait anew.
    connection.slow = false;
    for (std::string& bytes : std::exchange(connection.delayed, {}))
      connection.Send(std::move(bytes));
    connection.slow = _slow;
  });
}

void Server::NextHandshake(Json user, int count) {
  // Each handshake takes one copy from the front, so `count` is the number of handshakes that get
  // these members.
  Change([&] { _handshakes.insert(_handshakes.end(), count, user); });
}

void Server::SetMaintenance(bool maintenance) {
  Change([&] { _maintenance = maintenance; });
}

void Server::SetSilent(bool silent) {
  Change([&] { _silent = silent; });
}

// Takes the lock without `Change`, since reading gives the thread nothing to do. The list stays
// empty unless the options keep requests.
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
