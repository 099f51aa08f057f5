// The numbers of the metagame protocol as bytes. Bytes are held in strings throughout the link.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/fwd.h"

namespace MetagameLink {

// The lowest `size` bytes of `value`, the most significant first.
void WriteBigEndian(std::string& out, uint32_t value, int size);
// Seven bits a byte, the lowest first; bit 7 says that more follow.
void WriteVarint(std::string& out, uint32_t value);

// Reads bytes that came from outside. A read past their end, or a varint of more than 32 bits,
// gives the empty value and fails the reader for good, so a caller asks once, after its last read.
class WireReader {
 public:
  explicit WireReader(std::string_view bytes) : _rest(bytes) {}

  bool Failed() const { return _failed; }
  size_t Left() const { return _rest.size(); }

  std::string_view Bytes(size_t count);
  std::string_view Rest() { return Bytes(Left()); }
  uint8_t Byte() { return BigEndian(1); }
  uint32_t BigEndian(int size);
  uint32_t Varint();

 private:
  void Fail();

  std::string_view _rest;
  bool _failed = false;
};

}  // namespace MetagameLink
