/*
 * Carries packages over non-blocking sockets, with or without TLS. A Listener opens the port and
 * wraps each accepted socket in a Connection, which owns it from then on. Receive turns incoming
 * bytes into whole packages; Send only queues, and Flush writes as much as the socket takes. The
 * results of reads and writes pass through Moved, where a failure marks the connection as broken;
 * the socket itself is closed by the destructor.
 */
#include "local_server/connection.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <unistd.h>

#include <cstring>

#include "engine/net/tls_context.h"

namespace LocalServer {

constexpr int kOn = 1;
constexpr auto kPauseAfterFailedAccept = std::chrono::milliseconds(200);

Connection::Connection(int socket, SSL_CTX* tls, const Limits& limits)
    : _socket(socket), _tls(tls ? SSL_new(tls) : nullptr), _limits(limits) {
  setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &kOn, sizeof kOn);
  if (!_tls) return;
  SSL_set_fd(_tls, _socket);
  // The TLS handshake has no step of its own: it runs inside the first reads and writes.
  SSL_set_accept_state(_tls);
}

Connection::~Connection() {
  SSL_free(_tls);
  close(_socket);
}

// It stops early for a client that floods it, so that the others get their turn. The buffer holds a
// whole TLS record, so nothing stays behind where `poll` would not see it.
std::vector<Package> Connection::Receive() {
  using MetagameLink::Client::PackageProtocol::HEADER_LENGTH;
  std::vector<Package> packages;
  char buffer[16 << 10];
  for (size_t total = 0; !_broken && total < _limits.requestBytes;) {
    const size_t count =
        Moved(_tls ? SSL_read(_tls, buffer, sizeof buffer) : read(_socket, buffer, sizeof buffer));
    // Only packages that this read completed may be subtracted below. One of 100 bytes that comes
    // as 60 and 40 takes the count to 60, then to 100 and back to 0.
    const size_t known = packages.size();
    _assembler.processBytes({buffer, count}, packages);
    total += count;
    _unfinishedBytes += count;
    for (const Package& package : packages | std::views::drop(known))
      _unfinishedBytes -= HEADER_LENGTH + package.body.size();
    _broken |= _unfinishedBytes > _limits.requestBytes;
    // A short read means that a plain socket is empty. TLS hands out one record at a time, so
    // there only a count of 0 ends the loop.
    if (count == 0 || (!_tls && count < sizeof buffer)) break;
  }
  // Parts of a package don't count as a sign of life.
  if (!packages.empty()) _lastHeard = std::chrono::steady_clock::now();
  return packages;
}

void Connection::DropIfSilent() {
  const std::chrono::duration<double> silence = std::chrono::steady_clock::now() - _lastHeard;
  _broken |= silence.count() > (greeted ? _limits.silenceSeconds : _limits.handshakeSeconds);
}

void Connection::Send(std::string bytes) {
  if (slow) return delayed.push_back(std::move(bytes));
  // Tested before the new bytes are added, so the message that crosses the limit is still queued
  // and the next one breaks the connection.
  _broken |= _unreadBytes > _limits.unreadBytes;
  // Empty strings must stay out of the queue: writing one moves 0 bytes, which Moved can take for
  // a failure.
  if (_broken || _closing || bytes.empty()) return;
  _unreadBytes += bytes.size();
  _outgoing.push_back(std::move(bytes));
}

void Connection::Flush() {
  while (!_outgoing.empty()) {
    std::string& bytes = _outgoing.front();
    const size_t count = Moved(_tls ? SSL_write(_tls, bytes.data(), bytes.size())
                                    : send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL));
    // The rest waits for the next call. OpenSSL wants an unfinished write repeated with the same
    // buffer, and the front string stays where it is while others are queued.
    if (count == 0) return;
    _unreadBytes -= count;
    if (bytes.erase(0, count).empty()) _outgoing.pop_front();
  }
}

size_t Connection::Moved(long result) {
  if (result > 0) return result;
  if (_tls) {
    const int error = SSL_get_error(_tls, result);
    _broken |= error != SSL_ERROR_WANT_READ && error != SSL_ERROR_WANT_WRITE;
    // The error queue belongs to the thread, so a leftover would confuse the next connection's
    // SSL_get_error.
    ERR_clear_error();
  } else {
    // A read of 0 bytes means that the client has closed its end.
    _broken |= result == 0 || (errno != EAGAIN && errno != EINTR);
  }
  return 0;
}

Expected<std::unique_ptr<Listener>> Listener::Open(int port,
                                                   const std::optional<Identity>& identity) {
  std::unique_ptr<Listener> listener(new Listener);
  if (identity) {
    listener->_tls = MakeTlsContext(identity->certificate, identity->privateKey);
    if (!listener->_tls) return Failure("The certificate and the key are not a valid pair");
  }

  sockaddr_in address{
      .sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  auto* generic = reinterpret_cast<sockaddr*>(&address);
  socklen_t size = sizeof address;
  // Stored in the listener at once, so that its destructor closes the socket if a later step
  // fails.
  const int fd = listener->_socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  setsockopt(fd, SOL_SOCKET, SO_REUSEADDR, &kOn, sizeof kOn);
  if (bind(fd, generic, size) < 0 || listen(fd, SOMAXCONN) < 0 ||
      getsockname(fd, generic, &size) < 0) {
    return Failure("Cannot listen on port {}: {}", port, std::strerror(errno));
  }
  // For port 0, `getsockname` has filled in the port that the system chose.
  listener->_port = ntohs(address.sin_port);
  return listener;
}

Listener::~Listener() { close(_socket); }

std::unique_ptr<Connection> Listener::Accept(const Limits& limits) {
  const int socket = accept4(_socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
  if (socket >= 0) return std::make_unique<Connection>(socket, _tls.get(), limits);
  if (errno != EAGAIN && errno != ECONNABORTED)
    _pausedUntil = std::chrono::steady_clock::now() + kPauseAfterFailedAccept;
  return nullptr;
}

}  // namespace LocalServer
