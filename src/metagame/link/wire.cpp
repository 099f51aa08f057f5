/*
 * Encoders append to the caller's string, while the reader takes bytes off the front of a view it
 * does not own. Its reads all end in `Bytes`, so that one length check covers them.
 */
#include "metagame/link/wire.h"

namespace MetagameLink {

void WriteBigEndian(std::string& out, uint32_t value, int size) {
  while (size-- > 0) out += static_cast<char>(value >> 8 * size);
}

void WriteVarint(std::string& out, uint32_t value) {
  // 300 becomes 0xAC, 0x02.
  for (; value >= 0x80; value >>= 7) out += static_cast<char>(value | 0x80);
  out += static_cast<char>(value);
}

std::string_view WireReader::Bytes(size_t count) {
  if (count > _rest.size()) Fail();
  const std::string_view bytes = _rest.substr(0, count);
  _rest.remove_prefix(bytes.size());
  return bytes;
}

uint32_t WireReader::BigEndian(int size) {
  uint32_t value = 0;
  for (uint8_t byte : Bytes(size)) value = value << 8 | byte;
  return value;
}

uint32_t WireReader::Varint() {
  uint64_t value = 0;
  for (int shift = 0; shift < 32; shift += 7) {
    const uint8_t byte = Byte();
    value |= uint64_t{byte & 0x7Fu} << shift;
    // A failed `Byte` gives 0, which would pass for a last byte. The 64-bit value lets the fifth
    // byte show bits above 32 instead of losing them.
    if (_failed || value > UINT32_MAX) break;
    if (byte < 0x80) return value;
  }
  Fail();
  return 0;
}

void WireReader::Fail() {
  _failed = true;
  _rest = {};
}

}  // namespace MetagameLink
