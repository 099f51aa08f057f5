// Links over UDP. Nothing here waits or has a thread of its own: packets move whenever a link is
// read, which its manager does once a frame.
#pragma once

#include "engine/base/expected.h"
#include "engine/netplay/connection.h"

namespace engine {

// What `NetworkLink::ErrorCode` says of these links. None is a code with which a server refuses a
// player, because clients keep both in the same place.
namespace LinkError {
inline constexpr int kNoSocket = 101, kUnknownHost = 102, kTimedOut = 103;
// Nobody listens at the port.
inline constexpr int kRefused = 104;
}  // namespace LinkError

// How a client reaches a server; a service, which tests replace.
class Dialer {
 public:
  virtual ~Dialer() = default;
  // Never null: a failure is a link that closes with an error.
  virtual std::unique_ptr<NetworkLink> Dial(const std::string& host, int port);
};

// In bytes.
struct Traffic {
  size_t sent = 0, received = 0;
};

// A server's port. The links that it has handed out may outlive it.
class EnetListener {
 public:
  class Host;

  // Port 0 takes any free one.
  static Expected<EnetListener> Open(const std::string& address, int port, int mostLinks);

  int Port() const;
  // Of all its datagrams so far.
  Traffic Total() const;
  // The next client that has arrived, or null.
  std::unique_ptr<NetworkLink> Accept();
  // Sends what the links have gathered, in as few datagrams as will hold it.
  void Flush();
  // Whether a client has not confirmed yet that its link was closed. If the listener went now, the
  // client could lose the last packets, or take the farewell for a fault.
  bool IsParting() const;

 private:
  explicit EnetListener(std::shared_ptr<Host> host) : _host(std::move(host)) {}

  std::shared_ptr<Host> _host;
};

}  // namespace engine
