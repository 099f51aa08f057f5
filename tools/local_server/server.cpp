/*
 * Runs the server's own thread as one loop that sleeps in `poll`, does what is due, runs the
 * errands of other threads, and then reads every connection. A package passes from `Handle` to
 * `Respond`, which picks a handler, commits what it did, delivers the answer and then sends the
 * pushes. The thread holds the mutex for the whole pass and lets go only in `Wait`, so the code it
 * runs must not take the mutex again. HTTP pages join the same queue as errands through
 * `Transact`.
 */
#include "local_server/server.h"

#include <poll.h>

#include <set>

#include "data/catalogue_loader.h"
#include "engine/world/world.h"
#include "local_server/battles.h"
#include "local_server/latest_time.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/hooks.h"
#include "local_server/world/pages.h"
#include "platform/environment/app_environment.h"

namespace LocalServer {
namespace {

using enum PackageType;
using MetagameLink::Client::PackageProtocol::encode;

constexpr char kHost[] = "127.0.0.1";
// How often the thread looks for bills, ticks, timers and silent connections by itself.
constexpr int kIdleMilliseconds = 250;

// Only the mishaps that concern delivery have a case here. `Refuse` and `Break` fall to the
// default, since `Respond` has already changed the answer for them.
void Deliver(Connection& connection, std::string answer, Mishap mishap) {
  switch (mishap) {
    case Mishap::Withhold:
      return;
    case Mishap::Drop:
    case Mishap::Lose:
      return connection.Close();
    case Mishap::Delay:
      return connection.delayed.push_back(std::move(answer));
    case Mishap::Repeat:
      return connection.Send(answer + answer);
    case Mishap::SingleBytes:
      for (char byte : answer) connection.Send({byte});
      return;
    default:
      return connection.Send(std::move(answer));
  }
}

Json RefuseUnknown(Call& call) {
  Defects::Report(fmt::format("No table has the route {:?}", call.route));
  return Refusal{"unknown route"};
}

}  // namespace

// Each step needs the one before: the HTTP handler needs the server's address, and the thread
// needs `_http`, whose port goes into every handshake. On an early return, the server's destructor
// also ends what has been started.
Expected<std::unique_ptr<Server>> Server::Start(Options options) {
  Expected<Database> database = Database::Open(options.playersFile);
  if (!database) return std::unexpected(database.error());
  auto listener = Listener::Open(options.port, options.tls);
  if (!listener) return std::unexpected(listener.error());

  std::unique_ptr<Server> server(new Server(options, std::move(*database), std::move(*listener)));
  auto serve = [self = server.get()](const HttpServer::Request& request) {
    return self->ServeHttp(request);
  };
  auto http = HttpServer::Start(serve, {.port = options.httpPort});
  if (!http) return std::unexpected(http.error());
  server->_http = std::move(*http);
  server->_host.httpUrl = server->HttpUrl();
  std::promise<Expected<>> started;
  std::future<Expected<>> outcome = started.get_future();
  server->_thread = std::thread(&Server::Live, server.get(), std::move(started));
  // A background start does not wait for the catalogue, so the caller gets a server even if the
  // definitions then fail to load, and `Live` logs the error.
  if (options.startsInBackground) return server;
  if (const Expected<> running = outcome.get(); !running) return std::unexpected(running.error());
  return server;
}

// Members are initialized in the order of their declaration, not of this list. `_options` must
// stay declared ahead of `_content`, and `_database` ahead of `_lead`, which is read from its
// saved state.
Server::Server(Options options, Database database, std::unique_ptr<Listener> listener)
    : _options(std::move(options)),
      _listener(std::move(listener)),
      _content(_options.bundles, _options.gameData),
      _database(std::move(database)),
      _host{_options, _database, "", _content,
            [this](UniqueId player) { return IsOnline(player); }},
      _lead(FromJson<LatestTime>(_database.State({}, LatestTime::kKey))
                .value_or(LatestTime())
                .Lead()),
      _time(_options.time),
      _publishesDefinitions(_options.publishesDefinitions) {}

// The order matters. Once `_stopping` is set, `Transact` queues nothing more. After the join no
// errand can run, and clearing them breaks their promises, so a handler blocked in `Transact` gets
// a `std::future_error` and can return before `_http` goes.
Server::~Server() {
  Change([&] { _stopping = true; });
  if (_thread.joinable()) _thread.join();
  Change([&] { _errands.clear(); });  // An HTTP handler may be waiting for one.
  _http.reset();
}

AppEnvironment Server::Environment() const {
  const LocalizedHost bundles(_options.bundles.empty() ? "" : HttpUrl("/bundles"));
  return {LocalizedHost(kHost), Port(), _options.tls.has_value(), bundles,
          LocalizedHost(HttpUrl("/config/"))};
}

// A date from the options or from `SetTime` stands still: two calls give the same moment, however
// far apart. Otherwise it is the system's time, moved by `_lead`.
DateTime Server::Now() const { return _time ? *_time : SystemUtcNow() + _lead; }

// The world is a local of the thread, so it lasts as long as `Serve` does. Having no definitions
// counts as success. The promise is fulfilled before `Serve`, because `Start` may be waiting for
// it and `Serve` returns only when the server stops.
void Server::Live(std::promise<Expected<>> started) {
  World world;
  const Expected<> installed =
      _options.definitions.empty() ? Expected<>() : InstallCatalogue(_options.definitions);
  if (!installed && _options.startsInBackground) Log::Error("[LocalServer] {}", installed.error());
  started.set_value(installed);
  if (installed) Serve();
}

void Server::Serve() {
  // A write to a line that the client has closed would otherwise raise SIGPIPE, which ends the
  // process by default.
  IgnoreBrokenPipesOnThisThread();
  std::unique_lock lock(_mutex);
  DoGuarded("The start", [](Transaction& start) { OnServerStart::Run(start); });
  RefreshGameData();
  // `Wait` stands in the loop's step, so the first pass runs without waiting, and `_stopping` is
  // checked as soon as the lock is held again.
  for (; !_stopping; Wait(lock)) {
    RunWhatIsDue();  // Do this before any request, whose answer may depend on it.
    // The list is emptied before the first errand runs. A packaged task keeps what its work throws
    // for the waiting caller, so a failed errand does not end the loop.
    for (auto& errand : std::exchange(_errands, {})) errand();
    if (_connectionWaits) Accept();
    // Handling a package may close connections but must not add or erase any, since this loop
    // walks the vector. `RemoveClosed` erases them later, after a last `Flush`.
    for (const auto& connection : _connections) {
      // A silent server has still accepted above. It skips `DropIfSilent` too, so it does not drop
      // the clients that it ignores.
      if (_silent) break;
      for (const Package& package : connection->Receive())
        Guarded("[LocalServer]", [&] { Handle(*connection, package); });
      connection->DropIfSilent();
    }
    (void)_database.Save();  // What is still unsaved is tried again.
    for (const auto& connection : _connections) connection->Flush();
    RemoveClosed();
  }
  // Closing the rooms may leave bills behind, and this last round settles them.
  if (_options.rooms) {
    _options.rooms->Close();
    RunWhatIsDue();
  }
}

// Watches the waker in slot 0, the listener in slot 1 and the connections after them. The results
// of the connections are not looked at, because `Serve` reads them all in any case.
void Server::Wait(std::unique_lock<std::mutex>& lock) {
  std::vector<pollfd> watched;
  watched.reserve(2 + _connections.size());
  watched.push_back({_waker.Descriptor(), POLLIN});
  // `poll` skips a negative descriptor, so a listener that is not accepting keeps its slot and the
  // indices below stay right.
  watched.push_back({_listener->IsAccepting() ? _listener->Socket() : -1, POLLIN});
  for (const auto& connection : _connections) {
    // Room to write is asked for only when something waits to be written. An idle socket is nearly
    // always writable and would end every `poll` at once.
    const short events = POLLIN | (connection->WantsToWrite() ? POLLOUT : 0);
    // Data that a silent server leaves unread would likewise keep `poll` from ever sleeping.
    if (!_silent) watched.push_back({connection->Socket(), events});
  }
  // Other threads get at the server's state only during this gap. `poll` works on the local list,
  // so it needs no lock.
  lock.unlock();
  poll(watched.data(), watched.size(), kIdleMilliseconds);
  lock.lock();
  if (watched[0].revents) _waker.Clear();
  _connectionWaits = watched[1].revents;
}

// Takes one connection a pass; `poll` reports the listener again if more are waiting. New
// connections go to the end, so the first stranger found is the oldest. With a limit of 2, a third
// stranger pushes out the first.
void Server::Accept() {
  std::unique_ptr<Connection> accepted = _listener->Accept(_options.limits);
  if (!accepted) return;
  accepted->slow = _slow;
  _connections.push_back(std::move(accepted));
  const auto isStranger = [](const auto& connection) {
    return connection->caller.player.IsEmpty();
  };
  if (std::ranges::count_if(_connections, isStranger) >
      static_cast<ptrdiff_t>(_options.limits.strangers))
    _connections.erase(std::ranges::find_if(_connections, isStranger));
}

// The set makes a player with two closed lines count once. The hook is skipped for one who is
// still online on another line, and for an id without a record.
void Server::RemoveClosed() {
  std::set<UniqueId> left;
  std::erase_if(_connections, [&](const auto& connection) {
    if (connection->IsOver()) left.insert(connection->caller.player);
    return connection->IsOver();
  });
  for (const UniqueId player : left) {
    if (!_database.Record(player) || IsOnline(player)) continue;
    DoGuarded("A disconnect", [&](Transaction& end) { OnDisconnect::Run(end, player); });
  }
}

// Files are answered directly, while a page is made on the server's thread. `Transact` returns
// only when the work is over, so the lambda may write to the local `response`.
HttpServer::Response Server::ServeHttp(const HttpServer::Request& request) {
  if (auto file = _content.Find(request.path)) return {.body = std::move(*file)};
  HttpServer::Response response{.status = 400};
  try {
    Transact([&](Transaction& transaction) { response = Page::Serve(transaction, request); });
  } catch (const Unsaved& unsaved) {
    // The page was already written into `response` when the commit failed, so all of it is
    // replaced.
    response = {.status = 503, .body = unsaved.error};
  } catch (const Refusal& refusal) {
    response.body = refusal.error;
  } catch (const std::future_error&) {
    response.status = 503;  // The server is stopping.
  }
  return response;
}

// A connection's data counts only once it has acknowledged the handshake. Heartbeats are answered
// even before that.
void Server::Handle(Connection& connection, const Package& package) {
  if (package.type == PKG_HANDSHAKE) return ShakeHands(connection, package.body);
  if (package.type == PKG_HANDSHAKE_ACK) connection.working = true;
  if (package.type == PKG_HEARTBEAT) connection.Send(encode(PKG_HEARTBEAT));
  if (package.type != PKG_DATA || !connection.working) return;

  Expected<Request> request = ReadRequest(package.body);
  if (!request) return Log::Warning("[LocalServer] {}", request.error());
  Respond(connection, *request);
  // This comes last because it moves the request away. Requests that a mishap refused or lost are
  // kept as well.
  if (_options.keepsRequests) _received.push_back(std::move(*request));
}

// A greeting that does not parse leaves an empty player id, and the connection stays a stranger
// until it signs in. The caller must be set before `Replace`, which looks for other lines of the
// same player.
void Server::ShakeHands(Connection& connection, std::string_view body) {
  const Json greeting = Json::Parse(body).value_or(Json());
  if (_options.keepsRequests) _received.push_back({.route = "handshake", .body = greeting});
  const UniqueId player = IdIn(greeting["user"]["userId"]);
  connection.caller.player = IsMadeUp(player) ? UniqueId::Empty : player;
  connection.caller.locale = greeting["user"]["locale"].AsString();
  Replace(connection);
  if (_options.rooms) _options.rooms->GiveUpSeat(player);

  // The hash below must be that of the current hour's document.
  RefreshGameData();
  Json user = Json::Object{{"accessToken", UniqueId::Generate()},
                           {"metagameHash", _content.Hash()},
                           {"httpHost", kHost},
                           {"httpPort", _http->Port()},
                           {"date", Now()}};
  // Whoever writes to `user` later wins: first the hook, then maintenance, then the members given
  // to `NextHandshake`.
  DoGuarded("A handshake", [&](Transaction& handshake) { OnHandshake::Run(handshake, user); });
  if (_maintenance) user.Set("status", "maintenance");
  if (!_handshakes.empty()) {
    for (const auto& [key, value] : _handshakes.front().Members()) user.Set(key, value);
    _handshakes.pop_front();
  }
  connection.greeted = true;
  const Json sys = Json::Object{{"heartbeat", _options.heartbeatSeconds}};
  connection.Send(encode(
      PKG_HANDSHAKE, Json(Json::Object{{"code", 200}, {"sys", sys}, {"user", user}}).ToString()));
  // Counts the players besides this one. With a limit of 2 and two others online, the count is 3,
  // less 1 for this player, and 2 >= 2 turns him away. His own older line does not count, since
  // `Replace` has cleared its caller.
  const size_t others = CountPlayers() - !connection.caller.player.IsEmpty();
  if (others >= _options.limits.players) TurnAway(connection);
}

size_t Server::CountPlayers() const {
  return std::ranges::count_if(_connections, [](const auto& connection) {
    return !connection->caller.player.IsEmpty() && !connection->IsOver();
  });
}

// A client only reads a kick that follows the answer to its handshake.
void Server::TurnAway(Connection& connection) {
  connection.Send(KickPackage("server full"));
  connection.Close();
  // Without a caller the connection no longer counts as a player, and `RemoveClosed` runs no
  // `OnDisconnect` for it.
  connection.caller = {};
}

// What a broken line still brings must not change anything once the player has come back on
// another: his client has settled by then what got lost.
void Server::Replace(const Connection& successor) {
  const UniqueId player = successor.caller.player;
  for (const auto& connection : _connections) {
    // All strangers share the empty id, so without the first check they would throw each other
    // out.
    if (player.IsEmpty() || connection.get() == &successor || connection->caller.player != player)
      continue;
    connection->Send(KickPackage("account share"));  // For another device.
    connection->Close();
    // `Handle` now ignores data that this line still brings. Clearing the caller keeps the player
    // from being reported as disconnected.
    connection->working = false;
    connection->caller = {};
  }
}

// Must ask `MishapFor` just once per request, since that uses up a planned mishap.
void Server::Respond(Connection& connection, const Request& request) {
  const Mishap mishap = MishapFor(request);
  const bool carriedOut = mishap != Mishap::Refuse && mishap != Mishap::Lose;
  Call call(_host, Now(), request, connection.caller);
  Json answer = carriedOut ? Run(HandlerFor(request.route), call) : Json(Refusal{"refused"});
  std::vector<Transaction::PendingPush> pushes;
  // A refusal, such as the 449 of a sign-in without an id, is answered without a commit. An answer
  // with no code, like the empty one of many handlers, counts as success.
  if (answer["code"].AsInt() < 400) {
    try {
      pushes = call.Commit(call.mayWait || _options.playsOnUnsaved);
    } catch (const Unsaved& unsaved) {
      // The client learns of the failed save in place of the handler's answer, and `pushes` stays
      // empty.
      answer = unsaved;
    }
  }

  std::string body = answer.ToString();
  // The cut comes before the packaging, so a body of 100 bytes arrives as a whole package with 50
  // bytes of broken JSON.
  if (mishap == Mishap::Break) body.resize(body.size() / 2);
  // A request with id 0 gets no answer, but its pushes still go out, after any answer.
  if (request.id) Deliver(connection, ResponsePackage(request.id, body), mishap);
  Send(pushes);
}

// A handler set by `On` goes before everything else, then the bare success, then the tables. The
// result is a reference, so the two fallbacks are static.
const Handler& Server::HandlerFor(const std::string& route) const {
  static const Handler kSucceed = NothingToDo, kRefuse = RefuseUnknown;
  if (const auto replaced = _handlers.find(route); replaced != _handlers.end())
    return replaced->second;
  if (_bare) return kSucceed;
  const Handler* handler = Routes::Find(route);
  return handler ? *handler : _lenient ? kSucceed : kRefuse;
}

Mishap Server::MishapFor(const Request& request) {
  const auto planned = _mishaps.find(request.route);
  // A queue that has been used up stays in the map, so an empty one must count as none.
  if (planned == _mishaps.end() || planned->second.empty())
    return _mischief ? _mischief(request) : Mishap::None;
  const Mishap mishap = planned->second.front();
  planned->second.pop_front();
  return mishap;
}

}  // namespace LocalServer
