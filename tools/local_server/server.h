// A small metagame server on 127.0.0.1, for tests and for playing without a network. It stands in
// for the real one and does no more than the client needs of it. It runs on threads of its own,
// with a world and a catalogue of its own, and all its methods are safe on any thread but from
// inside a handler.
#pragma once

#include <future>
#include <thread>

#include "engine/net/waker.h"
#include "local_server/connection.h"
#include "local_server/content.h"
#include "local_server/routes.h"

class AppEnvironment;

namespace LocalServer {

struct Options {
  int port = 0, httpPort = 0;  // 0 takes a free one.
  std::optional<Identity> tls;
  // Either may be empty: players are then forgotten, and there are no bundles.
  std::filesystem::path playersFile, bundles;
  // The folder of the definitions that it sells from; without one it has nothing to sell.
  std::filesystem::path definitions;
  // Whether it publishes them as a game-data document, which clients then fetch and inject.
  bool publishesDefinitions = false;
  GameDataSettings gameData;
  // Without them, no search finds a battle.
  std::shared_ptr<BattleRooms> rooms;
  int heartbeatSeconds = 25;
  // Whether `Received` has anything to tell.
  bool keepsRequests = false;
};

// What can go wrong with one request.
enum class Mishap {
  None,
  Withhold,     // It is carried out, but not answered.
  Delay,        // The answer waits for `ReleaseDelayed`.
  Repeat,       // It is answered twice.
  SingleBytes,  // Each byte of the answer is a write of its own.
  Break,        // The answer's body is cut in half.
  Refuse,       // Code 400, and nothing is carried out.
  Drop,         // The line is closed in place of an answer.
  Lose,         // The line is closed, and nothing is carried out.
};

class Server {
 public:
  static Expected<std::unique_ptr<Server>> Start(Options options = {});
  ~Server();

  int Port() const { return _listener->Port(); }
  std::string HttpUrl(std::string_view path = {}) const { return _http->Url(path); }
  // The way here for a client.
  AppEnvironment Environment() const;

  // The game-data document that later handshakes announce.
  void Publish(std::string_view document) { _content.Publish(document); }
  // Stops the server's clock at this date; until then it is the system's.
  void SetTime(DateTime now);
  // A player's record. An unknown id becomes a new player.
  Json Player(UniqueId id);
  void EditPlayer(UniqueId id, const std::function<void(Json&)>& edit);

  // These reach every client that has shaken hands.
  void Push(std::string_view route, const Json& data = Json::Object{});
  void Kick(std::string_view reason = "kick");
  void DropConnections();
  void SendBytes(const std::string& bytes);

  // Switches. `On` and `Answer` take the place of a route's handler from now on.
  void On(const std::string& route, Handler handler);
  void Answer(const std::string& route, Json answer);
  // Every route without such a handler gets a bare success, as from a server that knows none.
  void AnswerAllWithSuccess();
  // For the next requests on that route; several calls queue up.
  void Next(const std::string& route, Mishap mishap, int count = 1);
  // Decides for every request that `Next` says nothing about.
  void SetMischief(std::function<Mishap(const Request&)> mischief);
  void ReleaseDelayed();
  // These members are laid over the "user" object of the next handshakes' answers.
  void NextHandshake(Json user, int count = 1);
  void SetMaintenance(bool maintenance);
  // A silent server accepts connections and reads nothing from them.
  void SetSilent(bool silent);

  // The bodies that came for a route, in their order. Handshakes count as the route "handshake".
  std::vector<Json> Received(std::string_view route);
  std::vector<std::string> ReceivedRoutes();
  void ForgetReceived();

 private:
  Server(Options options, Players players, std::unique_ptr<Listener> listener);

  // Runs `change` under the lock, and has the thread look at the outcome.
  void Change(const std::function<void()>& change);
  void ForEachClient(const std::function<void(Connection&)>& visit);
  DateTime Now() const;

  void Live(std::promise<Expected<>> started);
  void Serve();
  void SettleBills();
  void Handle(Connection& connection, const Package& package);
  void ShakeHands(Connection& connection, std::string_view body);
  void Respond(Connection& connection, const Request& request);
  Mishap MishapFor(const Request& request);

  const Options _options;
  const std::unique_ptr<Listener> _listener;
  Content _content;
  std::unique_ptr<HttpServer> _http;
  Waker _waker;

  // The thread holds it whenever it is not waiting.
  std::mutex _mutex;
  Players _players;
  std::vector<std::unique_ptr<Connection>> _connections;
  std::optional<DateTime> _time;
  std::map<std::string, Handler> _handlers;
  std::map<std::string, std::deque<Mishap>> _mishaps;
  std::function<Mishap(const Request&)> _mischief;
  std::deque<Json> _handshakes;
  std::vector<Request> _received;
  bool _bare = false, _maintenance = false, _silent = false, _stopping = false;

  std::thread _thread;
};

}  // namespace LocalServer
