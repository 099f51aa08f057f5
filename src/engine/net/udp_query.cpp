/*
 * Starts a host look-up on construction and sends the datagram from the first `Poll` that finds it
 * finished. That call and later ones read at most one reply each.
 */
#include "engine/net/udp_query.h"

#include <netinet/in.h>
#include <unistd.h>

#include "engine/net/host_lookup.h"

namespace engine {

UdpQuery::UdpQuery(std::string host, int port, std::string datagram)
    : _port(port), _datagram(std::move(datagram)) {
  _address = LookUpHost(std::move(host));
}

UdpQuery::~UdpQuery() {
  if (_socket >= 0) close(_socket);
}

Expected<std::optional<std::string>> UdpQuery::Poll() {
  // `get` empties the future, so this branch runs once: a failed look-up is told by one call, and
  // later ones answer none.
  if (_address.valid() && _address.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    const Expected<uint32_t> address = _address.get();
    if (!address) return std::unexpected(address.error());
    SendTo(*address);
  }
  char buffer[1500];
  // An empty datagram has size 0 and still counts as an answer.
  const ssize_t size = _socket < 0 ? -1 : recv(_socket, buffer, sizeof buffer, 0);
  return size < 0 ? std::nullopt : std::optional(std::string(buffer, size));
}

void UdpQuery::SendTo(uint32_t address) {
  _socket = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  const sockaddr_in peer{AF_INET, htons(_port), {address}};
  if (connect(_socket, reinterpret_cast<const sockaddr*>(&peer), sizeof peer) != 0) return;
  send(_socket, _datagram.data(), _datagram.size(), 0);
}

}  // namespace engine
