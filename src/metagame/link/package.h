// The stream is cut into packages: a type byte, the body's length in three bytes, then the body.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/fwd.h"

namespace MetagameLink::Client {

enum class PackageType : uint8_t {
  PKG_HANDSHAKE = 1,
  PKG_HANDSHAKE_ACK,
  PKG_HEARTBEAT,
  PKG_DATA,
  PKG_KICK
};

struct Package {
  PackageType type;  // Any value that the peer has sent, even one without a name.
  std::string body;

  bool operator==(const Package&) const = default;
};

namespace PackageProtocol {

inline constexpr size_t HEADER_LENGTH = 4;
inline constexpr size_t kLongestBody = 0xFF'FF'FF;

// Raises a range error for a body that three bytes cannot measure.
std::string encode(PackageType type, std::string_view body = {});
// `buffer` is exactly one package.
Package decode(std::string_view buffer);

}  // namespace PackageProtocol

// Puts packages together from reads that end anywhere. It holds only what has arrived, whatever
// length a header claims.
class PackageAssembler {
 public:
  // Appends the packages that `bytes` complete.
  void processBytes(std::string_view bytes, std::vector<Package>& packages);

 private:
  std::string _unfinished;
};

}  // namespace MetagameLink::Client
