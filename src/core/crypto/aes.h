#pragma once

#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/base/expected.h"

namespace Crypto {

// AES with PKCS#7 padding. The key has 16, 24 or 32 bytes and the vector 16, also where it is
// unused.
struct Aes {
  enum class Mode { Ecb, Cbc };

  Mode mode;
  std::string key, iv;

  Expected<std::string> Encrypt(std::string_view plain) const;
  // A wrong key nearly always fails, but may give garbage.
  Expected<std::string> Decrypt(std::string_view cipher) const;
};

}  // namespace Crypto

// The form in which the server sends the game data: AES in ECB mode, as Base64.
namespace AesTool {

Expected<std::string> Encrypt(std::string_view content, std::string key, std::string iv);
Expected<std::string> Decrypt(std::string_view content, std::string key, std::string iv);

}  // namespace AesTool
