#include "engine/net/udp_query.h"

#include <netdb.h>
#include <unistd.h>

#include <thread>

namespace engine {
namespace {

Expected<uint32_t> Resolve(const std::string& host) {
  const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM};
  addrinfo* found = nullptr;
  const int error = getaddrinfo(host.c_str(), nullptr, &wanted, &found);
  if (error == EAI_NODATA || error == EAI_ADDRFAMILY) return Failure("");
  if (error) return Failure("{}: {}", host, gai_strerror(error));
  const uint32_t address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr.s_addr;
  freeaddrinfo(found);
  return address;
}

}  // namespace

UdpQuery::UdpQuery(std::string host, int port, std::string datagram)
    : _port(port), _datagram(std::move(datagram)) {
  // A look-up cannot be stopped, and nobody shall have to wait for one.
  std::packaged_task<Expected<uint32_t>()> lookUp(
      [host = std::move(host)] { return Resolve(host); });
  _address = lookUp.get_future();
  std::thread(std::move(lookUp)).detach();
}

UdpQuery::~UdpQuery() {
  if (_socket >= 0) close(_socket);
}

Expected<std::optional<std::string>> UdpQuery::Poll() {
  if (_address.valid() && _address.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    const Expected<uint32_t> address = _address.get();
    if (!address) return std::unexpected(address.error());
    SendTo(*address);
  }
  char buffer[1500];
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
