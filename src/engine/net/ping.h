#pragma once

#include <memory>
#include <optional>
#include <string>

namespace engine {

// One echo on its way.
class Ping {
 public:
  static constexpr int kNoAnswer = -1;

  virtual ~Ping() = default;
  // The round trip in milliseconds, or `kNoAnswer`; none while it is under way.
  virtual std::optional<int> Poll() = 0;
};

// Sends ICMP echoes; a service, which tests replace.
class Pinger {
 public:
  virtual ~Pinger() = default;
  // To a host name or an IPv4 address. Where the system allows no echo, nobody answers.
  virtual std::unique_ptr<Ping> Send(const std::string& address);
};

}  // namespace engine
