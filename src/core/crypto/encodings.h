// Bytes as text.
#pragma once

#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/base/expected.h"

namespace Crypto {

// The standard alphabet, with padding. Reading skips white space.
std::string ToBase64(std::string_view bytes);
Expected<std::string> FromBase64(std::string_view text);

// In lower case.
std::string ToHex(std::string_view bytes);

}  // namespace Crypto
