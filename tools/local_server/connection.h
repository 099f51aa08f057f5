// The server's sockets. Nothing here blocks.
#pragma once

#include <chrono>
#include <deque>
#include <memory>
#include <optional>

#include "engine/base/expected.h"
#include "local_server/options.h"
#include "local_server/routes.h"
#include "metagame/link/package.h"

struct ssl_st;
struct ssl_ctx_st;

namespace LocalServer {

using MetagameLink::Client::Package;
using MetagameLink::Client::PackageType;

// The server's end of one client's connection.
class Connection {
 public:
  Connection(int socket, ssl_ctx_st* tls, const Limits& limits);
  Connection(const Connection&) = delete;
  ~Connection();

  int Socket() const { return _socket; }
  bool WantsToWrite() const { return !_outgoing.empty(); }
  bool IsOver() const { return _broken || (_closing && _outgoing.empty()); }

  std::vector<Package> Receive();
  // Each call is sent as a separate write.
  void Send(std::string bytes);
  void Flush();
  // Closes the connection when everything has been sent.
  void Close() { _closing = true; }
  // Breaks the connection if nothing has come for longer than the limits allow.
  void DropIfSilent();

  // Whether the handshake has been answered, and whether the client has acknowledged that.
  bool greeted = false, working = false;
  // While the line is slow, all that is sent is delayed.
  bool slow = false;
  std::vector<std::string> delayed;
  Caller caller;

 private:
  // The count of bytes that a read or write moved; a failure breaks the connection.
  size_t Moved(long result);

  int _socket;
  ssl_st* _tls;
  MetagameLink::Client::PackageAssembler _assembler;
  std::deque<std::string> _outgoing;
  const Limits _limits;
  // The bytes of a package that is not yet whole, and those that wait in `_outgoing`.
  size_t _unfinishedBytes = 0, _unreadBytes = 0;
  // When the connection was accepted, or its last whole package has come.
  std::chrono::steady_clock::time_point _lastHeard = std::chrono::steady_clock::now();
  bool _closing = false, _broken = false;
};

// Listens on 127.0.0.1; with an identity it speaks TLS.
class Listener {
 public:
  // Port 0 takes a free one.
  static Expected<std::unique_ptr<Listener>> Open(int port,
                                                  const std::optional<Identity>& identity = {});
  ~Listener();

  int Socket() const { return _socket; }
  int Port() const { return _port; }
  // Null when nobody waits, and when the process can open no further socket.
  std::unique_ptr<Connection> Accept(const Limits& limits = {});
  // False for a while after a failed `Accept`: the socket stays readable, and a loop would spin.
  bool IsAccepting() const { return std::chrono::steady_clock::now() >= _pausedUntil; }

 private:
  Listener() = default;

  int _socket = -1, _port = 0;
  std::shared_ptr<ssl_ctx_st> _tls;
  std::chrono::steady_clock::time_point _pausedUntil;
};

}  // namespace LocalServer
