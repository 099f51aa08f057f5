// A small metagame server on 127.0.0.1, for tests and for playing without a network. It stands in
// for the real one and does no more than the client needs of it. It runs on threads of its own,
// with a world and a catalogue of its own, and all its methods are safe on any thread but from
// inside a handler.
#pragma once

#include <future>
#include <thread>

#include "engine/net/http_server.h"
#include "engine/net/waker.h"
#include "local_server/connection.h"
#include "local_server/content.h"
#include "local_server/options.h"
#include "local_server/players/ready_player.h"
#include "local_server/routes.h"
#include "local_server/world/database.h"

class AppEnvironment;

namespace LocalServer {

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

  // The game-data document that later handshakes announce: this one, or the server's own.
  void Publish(std::string_view document);
  void PublishDefinitions();
  // Stops the server's clock at this date. What is due by then runs before the next request.
  void SetTime(DateTime now);
  // Runs `work` as a transaction on the server's thread, and waits for it. An error that leaves it
  // is raised here.
  void Transact(const std::function<void(Transaction&)>& work);
  // Makes a player who does not exist yet.
  void MakePlayer(UniqueId id, ReadyPlayer ready);
  // A player's record. An unknown id becomes a new player. `edit` runs on the calling thread.
  Json Player(UniqueId id);
  void EditPlayer(UniqueId id, const std::function<void(Json&)>& edit);
  // The unknown routes and the errors of handlers and hooks since the last call.
  std::vector<std::string> TakeDefects();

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
  // Only the routes that no table has get one. This is for tests of what the client sends.
  void AnswerUnknownWithSuccess();
  // For the next requests on that route; several calls queue up.
  void Next(const std::string& route, Mishap mishap, int count = 1);
  // Decides for every request that `Next` says nothing about.
  void SetMischief(std::function<Mishap(const Request&)> mischief);
  // On a slow line, all that the server sends waits for `ReleaseDelayed`.
  void SetSlow(bool slow);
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
  Server(Options options, Database database, std::unique_ptr<Listener> listener);

  // Runs `change` under the lock, and has the thread look at the outcome.
  void Change(const std::function<void()>& change);
  void ForEachClient(const std::function<void(Connection&)>& visit);
  DateTime Now() const;

  // The thread (server.cpp).
  void Live(std::promise<Expected<>> started);
  void Serve();
  void Wait(std::unique_lock<std::mutex>& lock);
  void Accept();
  void Handle(Connection& connection, const Package& package);
  void ShakeHands(Connection& connection, std::string_view body);
  void Replace(const Connection& successor);
  size_t CountPlayers() const;
  static void TurnAway(Connection& connection);
  void Respond(Connection& connection, const Request& request);
  const Handler& HandlerFor(const std::string& route) const;
  Mishap MishapFor(const Request& request);
  void RemoveClosed();
  HttpServer::Response ServeHttp(const HttpServer::Request& request);

  // Transactions, and what happens without a request (server_world.cpp).
  void Send(const std::vector<Transaction::PendingPush>& pushes);
  void Do(const std::function<void(Transaction&)>& work, bool mayWait);
  // For what no request has asked for: a failure is reported as a defect.
  void DoGuarded(std::string_view who, const std::function<void(Transaction&)>& work);
  void RunWhatIsDue();
  void RefreshGameData();
  bool IsOnline(UniqueId player) const;

  const Options _options;
  const std::unique_ptr<Listener> _listener;
  Content _content;
  std::unique_ptr<HttpServer> _http;
  Waker _waker;

  // The thread holds it whenever it is not waiting.
  std::mutex _mutex;
  Database _database;
  Host _host;
  std::vector<std::packaged_task<void()>> _errands;   // Work that other threads have given.
  std::vector<std::optional<int64_t>> _tickEditions;  // The edition in which each tick last ran.
  std::optional<int64_t> _publishedHour;
  std::vector<std::unique_ptr<Connection>> _connections;
  const TimeSpan _lead;  // That of `LatestTime`, since the system's date does not jump meanwhile.
  std::optional<DateTime> _time;
  std::map<std::string, Handler> _handlers;
  std::map<std::string, std::deque<Mishap>> _mishaps;
  std::function<Mishap(const Request&)> _mischief;
  std::deque<Json> _handshakes;
  std::vector<Request> _received;
  bool _publishesDefinitions;
  bool _connectionWaits = false;
  bool _bare = false, _lenient = false;
  bool _maintenance = false, _silent = false, _slow = false, _stopping = false;

  std::thread _thread;
};

}  // namespace LocalServer
