/*
 * Keeps one text on disk, encrypted with AES in CBC mode under a key derived from a password.
 * Write encrypts before it stores, and Read loads, decrypts and drops a leading byte order mark.
 * Both check the name first and return failures as values, while Delete logs them.
 */
#include "core/save/save_file.h"

#include "core/crypto/aes.h"
#include "core/crypto/digests.h"
#include "engine/base/log.h"
#include "engine/storage/files.h"

namespace ZRV::Core {
namespace {

constexpr std::string_view kSalt = "brakmor1";
constexpr std::string_view kByteOrderMark = "\xef\xbb\xbf";
constexpr char kBadName[] = "The name of the save file is no plain file name";

Crypto::Aes CipherFor(std::string_view secret) {
  const std::string derived = Crypto::Pbkdf2Sha1(secret, kSalt, 1000, 48);
  // The first 32 of the 48 derived bytes are the key, the other 16 the initialisation vector. Read
  // derives both anew, so changing the salt, the 1000 rounds or this split makes existing saves
  // unreadable.
  return {Crypto::Aes::Mode::Cbc, derived.substr(0, 32), derived.substr(32)};
}

}  // namespace

bool SaveFile::Exists() const {
  std::error_code absent;
  return IsPlainFileName(_name) && std::filesystem::is_regular_file(FullPath(), absent);
}

void SaveFile::Delete() const {
  std::error_code error;
  if (Exists()) std::filesystem::remove(FullPath(), error);
  // The error stays clear when there was no file, so deleting a missing save logs nothing.
  if (error) Log::Warning("Cannot delete {}: {}", FullPath().string(), error.message());
}

Expected<> SaveFile::Write(std::string_view secret, std::string_view content) const {
  if (!IsPlainFileName(_name)) return Failure(kBadName);
  const Expected<std::string> cipher = CipherFor(secret).Encrypt(content);
  return cipher ? WriteFile(FullPath(), *cipher) : std::unexpected(cipher.error());
}

Expected<std::string> SaveFile::Read(std::string_view secret) const {
  if (!IsPlainFileName(_name)) return Failure(kBadName);
  const Expected<std::string> cipher = ReadFile(FullPath());
  if (!cipher) return cipher;
  Expected<std::string> text = CipherFor(secret).Decrypt(*cipher);
  if (!text) return Failure("Cannot read {}: {}", FullPath().string(), text.error());
  if (text->starts_with(kByteOrderMark)) text->erase(0, kByteOrderMark.size());
  return text;
}

}  // namespace ZRV::Core
