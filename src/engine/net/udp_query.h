#pragma once

#include <future>
#include <optional>
#include <string>

#include "engine/base/expected.h"

namespace engine {

// Sends one datagram over IPv4 and collects what comes back. Nothing in it blocks.
class UdpQuery {
 public:
  UdpQuery(std::string host, int port, std::string datagram);
  UdpQuery(const UdpQuery&) = delete;
  ~UdpQuery();

  // The next answer if there is one. It fails when the name cannot be resolved: with an empty text
  // if the name merely has no address.
  Expected<std::optional<std::string>> Poll();

 private:
  void SendTo(uint32_t address);

  std::future<Expected<uint32_t>> _address;
  int _port, _socket = -1;
  std::string _datagram;
};

}  // namespace engine
