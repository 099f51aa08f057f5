#pragma once

#include <fmt/format.h>

#include <charconv>
#include <cstdint>
#include <string>

namespace engine {

// The version of a bundle. A plain version number is `Hash128{0, number}`.
struct Hash128 {
  uint64_t high = 0, low = 0;

  // Zero unless the text is 32 hexadecimal digits.
  static Hash128 Parse(std::string_view text) {
    auto half = [&](size_t from, uint64_t& value) {
      const char* end = text.data() + from + 16;
      return std::from_chars(text.data() + from, end, value, 16).ptr == end;
    };
    Hash128 hash;
    return text.size() == 32 && half(0, hash.high) && half(16, hash.low) ? hash : Hash128();
  }
  std::string ToString() const { return fmt::format("{:016x}{:016x}", high, low); }
  bool operator==(const Hash128&) const = default;
};

}  // namespace engine
