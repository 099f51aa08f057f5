/*
 * Checks hashes, key derivation, Base64, AES and encrypted save files against fixed values and bad
 * input. The encodings serve the other checks, turning raw digests into text. Bad input is
 * expected to come back as an empty result, not as an exception.
 */
#include "core/crypto/aes.h"
#include "core/crypto/digests.h"
#include "core/crypto/encodings.h"
#include "core/save/save_file.h"
#include "engine/storage/files.h"
#include "support/engine/world_test.h"

namespace {

using namespace Crypto;
using ZRV::Core::SaveFile;

// Both strings are 16 bytes long, so kIv can also stand in as a wrong key of a valid length.
const std::string kKey = "0123456789abcdef", kIv(16, 'v');

TEST(Crypto, MatchesThePublishedVectors) {
  EXPECT_EQ(Utils::CalculateMD5Hash("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(Utils::SHA1Hash("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(Utils::CalculateHMACSHA1Hash("what do ya want for nothing?", "Jefe"),
            "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
  // Pbkdf2Sha1 returns raw bytes, unlike the hash calls above, which give hex text.
  EXPECT_EQ(ToHex(Pbkdf2Sha1("password", "salt", 2, 20)),
            "ea6c014dc72d6f8ccd1ed92ace1d41f0d8de8957");
}

TEST(Crypto, Base64IsStrict) {
  for (const auto& [bytes, text] :
       {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}}) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text).value(), bytes);
  }
  // Line breaks and spaces are skipped, while missing, misplaced or repeated padding and foreign
  // characters make the whole text fail.
  EXPECT_EQ(FromBase64("Zm\r\n9v ").value(), "foo");
  for (const char* bad : {"Zg", "Z===", "Zg==Zg==", "Z=g=", "Zm9!", "Zm9v----"})
    EXPECT_FALSE(FromBase64(bad)) << bad;
}

TEST(AesTool, SpeaksTheServersForm) {
  const std::string cipher = "TyEKMPnSEd+ej2f0darl1g==";
  EXPECT_EQ(AesTool::Encrypt("tank", kKey, kIv).value(), cipher);
  EXPECT_EQ(AesTool::Decrypt(cipher, kKey, "any other vector").value(), "tank");
  EXPECT_FALSE(AesTool::Decrypt(cipher, kIv, kIv));
  // "Zm9v" is valid Base64 but decodes to 3 bytes, which is no whole AES block of 16.
  EXPECT_FALSE(AesTool::Decrypt("Zm9v", kKey, kIv));
  EXPECT_FALSE(AesTool::Encrypt("tank", "short", kIv));
  EXPECT_FALSE(AesTool::Encrypt("tank", kKey, "short"));
}

TEST(SaveFile, GivesItsTextBackOnlyWholeAndForItsPassword) {
  const TempFolder folder;
  const SaveFile file("0badc0de", folder.Path());
  EXPECT_FALSE(file.Read("secret"));
  for (const std::string text : {"", "a text of more than one block"}) {
    ASSERT_TRUE(file.Write("secret", text));
    // An empty text must come back as a present, empty value, so that it differs from a missing
    // file or a wrong password.
    EXPECT_EQ(file.Read("secret").value(), text);
    EXPECT_FALSE(file.Read("other"));
  }
  std::filesystem::resize_file(file.FullPath(), 20);
  EXPECT_FALSE(file.Read("secret"));
  file.Delete();
  EXPECT_FALSE(file.Exists());
}

TEST(SaveFile, StaysInsideItsFolder) {
  const TempFolder folder;
  std::filesystem::create_directory(folder / "cache");
  ASSERT_TRUE(WriteFile(folder / "settings", "precious"));
  // The empty name would lead to the cache folder itself, ".." to its parent and "../settings" to
  // a file that does exist. Had one of them been accepted, Exists, Write or Delete would have
  // touched something outside the save's own place, and the last check guards the contents.
  for (const char* name : {"", "..", "../settings"}) {
    const SaveFile file(name, folder / "cache");
    EXPECT_FALSE(file.Exists());
    EXPECT_FALSE(file.Write("secret", "text"));
    file.Delete();
  }
  EXPECT_EQ(ReadFile(folder / "settings").value(), "precious");
}

}  // namespace
