#include "engine/net/ping.h"

#include <arpa/inet.h>
#include <netinet/ip_icmp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>

#include "engine/net/host_lookup.h"

namespace engine {
namespace {

using Timer = std::chrono::steady_clock;
constexpr auto kPatience = std::chrono::seconds(2);

// Over the socket that needs no privilege: the kernel fills in id and checksum, and passes on only
// the replies to this one.
class IcmpPing final : public Ping {
 public:
  explicit IcmpPing(const std::string& host) : _address(LookUpHost(host)) {}
  ~IcmpPing() override {
    if (_socket >= 0) close(_socket);
  }

  std::optional<int> Poll() override {
    if (_address.valid() && _address.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
      SendTo(_address.get());
    if (_result) return _result;
    const Timer::duration waited = Timer::now() - _sent;
    icmphdr reply;
    if (recv(_socket, &reply, sizeof reply, 0) > 0)
      _result = static_cast<int>(waited / std::chrono::milliseconds(1));
    else if (errno != EAGAIN || waited > kPatience)
      _result = kNoAnswer;
    return _result;
  }

 private:
  // The time of the look-up is no part of the round trip.
  void SendTo(const Expected<uint32_t>& address) {
    const sockaddr_in to{AF_INET, 0, {address.value_or(0)}};
    const icmphdr echo{.type = ICMP_ECHO};
    _sent = Timer::now();
    if (!address || connect(_socket, reinterpret_cast<const sockaddr*>(&to), sizeof to) != 0 ||
        send(_socket, &echo, sizeof echo, 0) < 0)
      _result = kNoAnswer;
  }

  std::future<Expected<uint32_t>> _address;
  const int _socket = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, IPPROTO_ICMP);
  Timer::time_point _sent = Timer::now();
  std::optional<int> _result;
};

}  // namespace

std::unique_ptr<Ping> Pinger::Send(const std::string& address) {
  return std::make_unique<IcmpPing>(address);
}

}  // namespace engine
