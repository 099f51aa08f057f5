#pragma once

#include <memory>
#include <optional>
#include <span>

#include "core/fwd.h"
#include "engine/base/expected.h"
#include "metagame/link/certificate_validator.h"

namespace MetagameLink::Client {

struct Endpoint {
  std::string host;
  int port = 0;
  // With keys the connection uses TLS, and the server must have one of them.
  std::optional<TrustedKeys> tls;
};

// A TCP or TLS connection for one thread at a time, on which nothing blocks but `Open`.
class Stream {
 public:
  explicit Stream(Endpoint endpoint);
  Stream(const Stream&) = delete;
  ~Stream();

  // Resolves, connects and checks the server. It has no time limit, but gives up as soon as the
  // file descriptor `abort` can be read.
  Expected<> Open(int abort);
  int Socket() const { return _socket; }

  // Both answer with the number of bytes moved: 0 when it is time to poll the socket.
  Expected<size_t> Read(std::span<char> buffer);
  Expected<size_t> Write(std::string_view bytes);

 private:
  Expected<> Configure();

  Endpoint _endpoint;
  void *_transfer, *_driver;
  int _socket = -1;
};

}  // namespace MetagameLink::Client
