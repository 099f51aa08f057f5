#pragma once

#include <string>
#include <string_view>

// These answer with bytes. They serve formats that peers have fixed; MD5 and SHA-1 prove nothing
// against an attacker.
namespace Crypto {

std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string HmacSha1(std::string_view bytes, std::string_view key);
std::string Pbkdf2Sha1(std::string_view password, std::string_view salt, int iterations,
                       int length);

}  // namespace Crypto

// The same as lower-case hex.
namespace Utils {

// Characters beyond ASCII count as "?".
std::string CalculateMD5Hash(std::string_view text);
std::string CalculateHMACSHA1Hash(std::string_view text, std::string_view key);
std::string SHA1Hash(std::string_view text);

// Scrambles an ASCII text, and restores it when applied again with a key below 128. No cipher.
std::string EncryptDecrypt(std::string_view text, int key);

}  // namespace Utils
