/*
 * Converts bytes to Base64 and hex and back from Base64, checking the padding itself before the
 * library decodes.
 */
#include "core/crypto/encodings.h"

#include <openssl/evp.h>

#include "core/crypto/raw_bytes.h"

namespace Crypto {

std::string ToBase64(std::string_view bytes) {
  // Three bytes make four characters, rounded up, and the library appends a zero: 4 bytes need 8 +
  // 1. The resize cuts the zero off.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);
  text.resize(EVP_EncodeBlock(Raw(text), Raw(bytes), Length(bytes)));
  return text;
}

Expected<std::string> FromBase64(std::string_view text) {
  std::string packed(text);
  std::erase_if(packed, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  // The library takes "=" for zero bits, wherever it stands.
  const size_t end = std::min(packed.find('='), packed.size()), padding = packed.size() - end;
  const bool wellPadded =
      packed.size() % 4 == 0 && padding <= 2 && packed.find_first_not_of('=', end) == packed.npos;

  std::string bytes(packed.size() / 4 * 3, 0);
  if (!wellPadded || EVP_DecodeBlock(Raw(bytes), Raw(packed), Length(packed)) != Length(bytes))
    return Failure("The text is not Base64");
  // The library counts padding as decoded bytes: "QQ==" yields 3, and cutting 2 leaves "A".
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string ToHex(std::string_view bytes) {
  std::string text;
  // Unsigned bytes keep 0xFF from being formatted as a negative number.
  for (const uint8_t byte : bytes) text += fmt::format("{:02x}", byte);
  return text;
}

}  // namespace Crypto
