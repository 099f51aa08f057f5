#include "metagame/link/package.h"

#include "engine/base/error.h"
#include "metagame/link/wire.h"

namespace MetagameLink::Client {

using PackageProtocol::HEADER_LENGTH;

std::string PackageProtocol::encode(PackageType type, std::string_view body) {
  if (body.size() > kLongestBody)
    throw RangeError(fmt::format("A package cannot hold {} bytes", body.size()));
  std::string bytes;
  bytes.reserve(HEADER_LENGTH + body.size());
  bytes += static_cast<char>(type);
  WriteBigEndian(bytes, body.size(), 3);
  return bytes += body;
}

Package PackageProtocol::decode(std::string_view buffer) {
  return {static_cast<PackageType>(buffer.at(0)), std::string(buffer.substr(HEADER_LENGTH))};
}

void PackageAssembler::processBytes(std::string_view bytes, std::vector<Package>& packages) {
  _unfinished += bytes;
  std::string_view rest = _unfinished;
  while (rest.size() >= HEADER_LENGTH) {
    const size_t size = HEADER_LENGTH + WireReader(rest.substr(1)).BigEndian(3);
    if (rest.size() < size) break;
    packages.push_back(PackageProtocol::decode(rest.substr(0, size)));
    rest.remove_prefix(size);
  }
  _unfinished.erase(0, _unfinished.size() - rest.size());
}

}  // namespace MetagameLink::Client
