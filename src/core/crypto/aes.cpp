/*
 * Enciphers and deciphers byte strings through OpenSSL. Both directions share `Run`, which checks
 * key and vector, and reports bad input as a failure instead of throwing. The `AesTool` functions
 * wrap it in Base64, encoding after enciphering and decoding before deciphering.
 */
#include "core/crypto/aes.h"

#include <openssl/err.h>
#include <openssl/evp.h>

#include "core/crypto/encodings.h"
#include "core/crypto/raw_bytes.h"

namespace Crypto {
namespace {

constexpr size_t kBlock = 16;

Expected<std::string> Run(const Aes& aes, std::string_view input, bool encrypt) {
  // The name doubles as the check of the key's length: 32 bytes give "aes-256-cbc", while 20 give
  // "aes-160-cbc", which the library doesn't know.
  const std::string name =
      fmt::format("aes-{}-{}", aes.key.size() * 8, aes.mode == Aes::Mode::Ecb ? "ecb" : "cbc");
  const EVP_CIPHER* cipher = EVP_get_cipherbyname(name.c_str());
  if (!cipher) return Failure("An AES key has 16, 24 or 32 bytes, not {}", aes.key.size());
  // The library gets a bare pointer without a length, so a shorter vector would be read past its
  // end in CBC mode.
  if (aes.iv.size() != kBlock) return Failure("An AES vector has 16 bytes, not {}", aes.iv.size());

  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(
      EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, so 16 bytes of input become 32 and need a whole spare block.
  std::string output(input.size() + kBlock, 0);
  int body = 0, tail = 0;
  if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, Raw(aes.key), Raw(aes.iv), encrypt) ||
      !EVP_CipherUpdate(context.get(), Raw(output), &body, Raw(input), Length(input)) ||
      !EVP_CipherFinal_ex(context.get(), Raw(output) + body, &tail)) {
    ERR_clear_error();  // This thread's TLS connections would take the error for theirs.
    return Failure("The {} bytes are damaged, or enciphered with another key", input.size());
  }
  output.resize(body + tail);
  return output;
}

}  // namespace

Expected<std::string> Aes::Encrypt(std::string_view plain) const { return Run(*this, plain, true); }

Expected<std::string> Aes::Decrypt(std::string_view cipher) const {
  return Run(*this, cipher, false);
}

}  // namespace Crypto

namespace AesTool {

using Crypto::Aes;

Expected<std::string> Encrypt(std::string_view content, std::string key, std::string iv) {
  const Expected<std::string> cipher =
      Aes{Aes::Mode::Ecb, std::move(key), std::move(iv)}.Encrypt(content);
  return cipher ? Crypto::ToBase64(*cipher) : cipher;
}

// A Base64 failure is passed on as it is, and no deciphering is tried.
Expected<std::string> Decrypt(std::string_view content, std::string key, std::string iv) {
  const Expected<std::string> cipher = Crypto::FromBase64(content);
  return cipher ? Aes{Aes::Mode::Ecb, std::move(key), std::move(iv)}.Decrypt(*cipher) : cipher;
}

}  // namespace AesTool
