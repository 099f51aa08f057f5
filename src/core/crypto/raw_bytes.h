// Our strings of bytes, as the cipher library wants them.
#pragma once

#include <climits>
#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/base/error.h"

namespace Crypto {

inline const unsigned char* Raw(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.empty() ? "" : bytes.data());
}
inline unsigned char* Raw(std::string& bytes) {
  return reinterpret_cast<unsigned char*>(bytes.data());
}

// With room for what padding and encoding add.
inline int Length(std::string_view bytes) {
  if (bytes.size() > INT_MAX / 2)
    throw RangeError("More than a gigabyte was given to the cipher library");
  return static_cast<int>(bytes.size());
}

}  // namespace Crypto
