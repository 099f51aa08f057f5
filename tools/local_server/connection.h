// The server's sockets. Nothing here blocks.
#pragma once

#include <deque>
#include <list>
#include <memory>
#include <optional>

#include "core/types/unique_id.h"
#include "engine/base/expected.h"
#include "local_server/identity.h"
#include "local_server/messages.h"
#include "metagame/link/package.h"

struct ssl_st;
struct ssl_ctx_st;

namespace LocalServer {

using MetagameLink::Client::Package;
using MetagameLink::Client::PackageType;

// The server's end of one client's connection.
class Connection {
 public:
  Connection(int socket, ssl_ctx_st* tls);
  Connection(const Connection&) = delete;
  ~Connection();

  int Socket() const { return _socket; }
  bool WantsToWrite() const { return !_outgoing.empty(); }
  bool IsOver() const { return _broken || (_closing && _outgoing.empty()); }

  std::vector<Package> Receive();
  // Each call is a write of its own.
  void Send(std::string bytes);
  void Flush();
  // Once all that was sent is out.
  void Close() { _closing = true; }

  // Whether the handshake has been answered, and whether the client has acknowledged that.
  bool greeted = false, working = false;
  std::vector<std::string> delayedAnswers;
  std::list<Receipt> receipts;
  UniqueId signedIn;

 private:
  // The count of bytes that a read or write moved; a failure breaks the connection.
  size_t Moved(long result);

  int _socket;
  ssl_st* _tls;
  MetagameLink::Client::PackageAssembler _assembler;
  std::deque<std::string> _outgoing;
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
  // Null when nobody waits.
  std::unique_ptr<Connection> Accept();

 private:
  Listener() = default;

  int _socket = -1, _port = 0;
  std::shared_ptr<ssl_ctx_st> _tls;
};

}  // namespace LocalServer
