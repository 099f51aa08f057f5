#include "local_server/server.h"

#include <poll.h>

#include "data/catalogue.h"
#include "data/catalogue_loader.h"
#include "engine/time/clock.h"
#include "engine/world/world.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/game_data/game_data.h"
#include "local_server/new_player.h"
#include "metagame/records/mapping.h"
#include "platform/environment/app_environment.h"

namespace LocalServer {
namespace {

using enum PackageType;
using MetagameLink::Client::PackageProtocol::encode;

constexpr char kHost[] = "127.0.0.1";
constexpr int kBillingMilliseconds = 1000;

bool Arrives(Mishap mishap) {
  return mishap == Mishap::None || mishap == Mishap::Repeat || mishap == Mishap::SingleBytes;
}

void Deliver(Connection& connection, std::string answer, Mishap mishap) {
  switch (mishap) {
    case Mishap::Withhold:
      return;
    case Mishap::Drop:
    case Mishap::Lose:
      return connection.Close();
    case Mishap::Delay:
      return connection.delayedAnswers.push_back(std::move(answer));
    case Mishap::Repeat:
      return connection.Send(answer + answer);
    case Mishap::SingleBytes:
      for (char byte : answer) connection.Send({byte});
      return;
    default:
      return connection.Send(std::move(answer));
  }
}

}  // namespace

Expected<std::unique_ptr<Server>> Server::Start(Options options) {
  Expected<Players> players = Players::Open(options.playersFile);
  if (!players) return std::unexpected(players.error());
  auto listener = Listener::Open(options.port, options.tls);
  if (!listener) return std::unexpected(listener.error());

  std::unique_ptr<Server> server(new Server(options, std::move(*players), std::move(*listener)));
  auto serve = [&content = server->_content](const HttpServer::Request& request) {
    return content.Serve(request);
  };
  auto http = HttpServer::Start(serve, {.port = options.httpPort});
  if (!http) return std::unexpected(http.error());
  server->_http = std::move(*http);
  std::promise<Expected<>> started;
  std::future<Expected<>> outcome = started.get_future();
  server->_thread = std::thread(&Server::Live, server.get(), std::move(started));
  if (const Expected<> running = outcome.get(); !running) return std::unexpected(running.error());
  return server;
}

Server::Server(Options options, Players players, std::unique_ptr<Listener> listener)
    : _options(std::move(options)),
      _listener(std::move(listener)),
      _content(_options.bundles, _options.gameData),
      _players(std::move(players)) {}

Server::~Server() {
  Change([&] { _stopping = true; });
  if (_thread.joinable()) _thread.join();
}

AppEnvironment Server::Environment() const {
  const LocalizedHost bundles(_options.bundles.empty() ? "" : HttpUrl("/bundles"));
  return {LocalizedHost(kHost), Port(), _options.tls.has_value(), bundles,
          LocalizedHost(HttpUrl("/config/"))};
}

DateTime Server::Now() const { return _time ? *_time : SystemUtcNow(); }

void Server::Live(std::promise<Expected<>> started) {
  World world;
  const Expected<> installed =
      _options.definitions.empty() ? Expected<>() : InstallCatalogue(_options.definitions);
  _players.SetNewPlayer(NewPlayerRecord(Catalogue::Current()));
  if (installed && _options.publishesDefinitions)
    Publish(HandlerResponses::WriteGameData(GameDataOf(Catalogue::Current())).ToString());
  started.set_value(installed);
  if (installed) Serve();
}

void Server::Serve() {
  IgnoreBrokenPipesOnThisThread();
  std::vector<pollfd> watched;
  for (std::unique_lock lock(_mutex); !_stopping;) {
    watched = {{_waker.Descriptor(), POLLIN}, {_listener->Socket(), POLLIN}};
    for (const auto& connection : _connections) {
      const short events = POLLIN | (connection->WantsToWrite() ? POLLOUT : 0);
      if (!_silent) watched.push_back({connection->Socket(), events});
    }
    lock.unlock();
    poll(watched.data(), watched.size(), _options.rooms ? kBillingMilliseconds : -1);
    lock.lock();

    SettleBills();
    if (watched[0].revents) _waker.Clear();
    if (auto accepted = watched[1].revents ? _listener->Accept() : nullptr)
      _connections.push_back(std::move(accepted));
    for (const auto& connection : _connections) {
      for (const Package& package : _silent ? std::vector<Package>() : connection->Receive()) {
        Guarded("[LocalServer]", [&] { Handle(*connection, package); });
      }
    }
    _players.Save();  // Before any answer goes out.
    for (const auto& connection : _connections) {
      connection->Flush();
      connection->receipts.remove_if(std::mem_fn(&Receipt::leaving));
    }
    std::erase_if(_connections, [](const auto& connection) { return connection->IsOver(); });
  }
}

// Ahead of any request, whose answer may depend on them.
void Server::SettleBills() {
  for (const Bill& bill : _options.rooms ? _options.rooms->TakeBills() : std::vector<Bill>()) {
    Guarded("[LocalServer]", [&] {
      Book(_players.Get(bill.userId, Now()), Now(), [&](Ledger& ledger) { Settle(ledger, bill); });
    });
  }
}

void Server::Handle(Connection& connection, const Package& package) {
  if (package.type == PKG_HANDSHAKE) return ShakeHands(connection, package.body);
  if (package.type == PKG_HANDSHAKE_ACK) connection.working = true;
  if (package.type == PKG_HEARTBEAT) connection.Send(encode(PKG_HEARTBEAT));
  if (package.type != PKG_DATA || !connection.working) return;

  Expected<Request> request = ReadRequest(package.body);
  if (!request) return Log::Warning("[LocalServer] {}", request.error());
  Respond(connection, *request);
  if (_options.keepsRequests) _received.push_back(std::move(*request));
}

void Server::ShakeHands(Connection& connection, std::string_view body) {
  if (_options.keepsRequests)
    _received.push_back({.route = "handshake", .body = Json::Parse(body).value_or(Json())});
  Json user = Json::Object{{"accessToken", UniqueId::Generate()},
                           {"metagameHash", _content.Hash()},
                           {"httpHost", kHost},
                           {"httpPort", _http->Port()},
                           {"date", Now()}};
  if (_maintenance) user.Set("status", "maintenance");
  if (!_handshakes.empty()) {
    for (const auto& [key, value] : _handshakes.front().Members()) user.Set(key, value);
    _handshakes.pop_front();
  }
  connection.greeted = true;
  const Json sys = Json::Object{{"heartbeat", _options.heartbeatSeconds}};
  connection.Send(encode(
      PKG_HANDSHAKE, Json(Json::Object{{"code", 200}, {"sys", sys}, {"user", user}}).ToString()));
}

void Server::Respond(Connection& connection, const Request& request) {
  const Mishap mishap = MishapFor(request);
  const auto replaced = _handlers.find(request.route);
  const Handler& handler =
      replaced == _handlers.end() ? Routes::Of(_bare ? "" : request.route) : replaced->second;
  const std::string hash = _content.Hash();
  Call call{request.route,       request.body,        _players, Now(), hash, connection.receipts,
            connection.signedIn, _options.rooms.get()};

  const bool carriedOut = mishap != Mishap::Refuse && mishap != Mishap::Lose;
  std::string body = (carriedOut ? Run(handler, call) : Json(Refusal{"refused"})).ToString();
  if (call.receipt && Arrives(mishap)) call.receipt->leaving = true;
  if (mishap == Mishap::Break) body.resize(body.size() / 2);
  if (request.id) Deliver(connection, ResponsePackage(request.id, body), mishap);
  connection.Send(std::move(call.afterwards));
}

Mishap Server::MishapFor(const Request& request) {
  const auto planned = _mishaps.find(request.route);
  if (planned == _mishaps.end() || planned->second.empty())
    return _mischief ? _mischief(request) : Mishap::None;
  const Mishap mishap = planned->second.front();
  planned->second.pop_front();
  return mishap;
}

}  // namespace LocalServer
