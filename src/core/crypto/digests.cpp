/*
 * Computes digests, keyed codes and derived keys through OpenSSL. The `Crypto` functions return
 * raw bytes and turn a refusal by the library into an exception by way of `Require`; the hashes in
 * `Utils` wrap them in hex.
 */
#include "core/crypto/digests.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "core/crypto/encodings.h"
#include "core/crypto/raw_bytes.h"
#include "core/text/plain_texts.h"

namespace Crypto {
namespace {

void Require(bool succeeded, std::string_view algorithm) {
  if (!succeeded) throw NotSupportedError(fmt::format("The cipher library refuses {}", algorithm));
}

std::string Digest(const EVP_MD* algorithm, std::string_view bytes) {
  // The buffer takes its size from the algorithm, 16 bytes for MD5 and 20 for SHA-1, because the
  // library writes without knowing its length.
  std::string digest(EVP_MD_get_size(algorithm), 0);
  Require(EVP_Digest(Raw(bytes), bytes.size(), Raw(digest), nullptr, algorithm, nullptr),
          EVP_MD_get0_name(algorithm));
  return digest;
}

}  // namespace

std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }

std::string Sha1(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }

std::string HmacSha1(std::string_view bytes, std::string_view key) {
  std::string code(EVP_MD_get_size(EVP_sha1()), 0);
  Require(HMAC(EVP_sha1(), Raw(key), Length(key), Raw(bytes), bytes.size(), Raw(code), nullptr),
          "HMAC-SHA1");
  return code;
}

std::string Pbkdf2Sha1(std::string_view password, std::string_view salt, int iterations,
                       int length) {
  std::string key(length, 0);
  Require(PKCS5_PBKDF2_HMAC_SHA1(password.data(), Length(password), Raw(salt), Length(salt),
                                 iterations, length, Raw(key)),
          "PBKDF2");
  return key;
}

}  // namespace Crypto

namespace Utils {

// Reduces the text to ASCII before hashing, unlike the SHA-1 and HMAC versions, which take the
// bytes as they are.
std::string CalculateMD5Hash(std::string_view text) {
  return Crypto::ToHex(Crypto::Md5(ToAscii(text)));
}

std::string CalculateHMACSHA1Hash(std::string_view text, std::string_view key) {
  return Crypto::ToHex(Crypto::HmacSha1(text, key));
}

std::string SHA1Hash(std::string_view text) { return Crypto::ToHex(Crypto::Sha1(text)); }

std::string EncryptDecrypt(std::string_view text, int key) {
  std::string scrambled = ToAscii(text);
  // With key 5, "A" (65) becomes "D" (68), and 68 ^ 5 is 65 again. A key with bit 7 set would push
  // each character out of ASCII, so all become "?" and the text can't be restored.
  for (char& c : scrambled) c = key & 0x80 ? '?' : static_cast<char>(c ^ key);
  return scrambled;
}

}  // namespace Utils
