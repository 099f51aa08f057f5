/*
 * Holds the string format and the reader's failure: `Fail` keeps the first error and drops the
 * remaining bytes, so later reads run short and give zeros.
 */
#include "engine/netplay/wire.h"

#include "engine/base/error.h"

namespace engine {

void NetworkWriter::Put(const std::string& text) {
  if (text.size() > kLongestWireString) {
    // The limit is in bytes, but the message counts UTF-8 characters: 20000 two-byte ones are too
    // long, and are reported as 20000.
    const auto characters = std::ranges::count_if(text, [](char c) { return (c & 0xc0) != 0x80; });
    throw RangeError(fmt::format("Serialize(string) too long: {}", characters));
  }
  Put(static_cast<uint16_t>(text.size()));
  _bytes.insert(_bytes.end(), text.begin(), text.end());
}

void NetworkReader::Fail(std::string_view error) {
  if (!Failed()) _error = error;
  _rest = {};
}

std::span<const uint8_t> NetworkReader::ReadBytes(size_t count) {
  if (count > _rest.size()) {
    Fail("The message ends too early");
    return {};
  }
  return std::exchange(_rest, _rest.subspan(count)).first(count);
}

void NetworkReader::Copy(void* to, size_t count) {
  const auto bytes = ReadBytes(count);
  if (bytes.empty())
    std::memset(to, 0, count);
  else
    std::memcpy(to, bytes.data(), count);
}

int NetworkReader::ReadCount() {
  const auto count = Read<int32_t>();
  // Each element is taken to need at least one byte, so with 10 left a count of 11 is refused
  // before any is read.
  if (count >= 0 && static_cast<size_t>(count) <= _rest.size()) return count;
  Fail(fmt::format("A list cannot have {} elements", count));
  return 0;
}

void NetworkReader::Take(std::string& text) {
  const auto count = Read<uint16_t>();
  // The count is shown as signed: 40000 appears as -25536.
  if (count > kLongestWireString)
    Fail(fmt::format("ReadString() too long: {}", static_cast<int16_t>(count)));
  const auto bytes = ReadBytes(count);
  text.assign(bytes.begin(), bytes.end());
}

}  // namespace engine
