/*
 * Writes a set of files as one string of bytes, and reads it back with checks. Packing builds the
 * content first, because the CRC in the header and the hash cover it; the hash is returned beside
 * the bytes, not in them. Reader remembers an overrun, so unpacking can read several values and
 * check once.
 */
#include "engine/bundles/bundle_format.h"

#include <openssl/sha.h>
#include <zlib.h>

namespace engine {
namespace {

constexpr std::string_view kMagic = "BRKB";
constexpr uint32_t kVersion = 1;

uint32_t CrcOf(std::string_view bytes) {
  return crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
}

Hash128 HashOf(std::string_view bytes) {
  uint8_t digest[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size(), digest);
  Hash128 hash;
  // Keeps the first 16 bytes of the digest: byte 0 becomes the top of `high`, byte 8 the top of
  // `low`.
  for (int i = 0; i < 8; ++i) hash = {hash.high << 8 | digest[i], hash.low << 8 | digest[8 + i]};
  return hash;
}

void PutNumber(std::string& out, uint32_t number) {
  // 0x01020304 is written as 04 03 02 01.
  for (int shift = 0; shift < 32; shift += 8) out += static_cast<char>(number >> shift);
}

void PutText(std::string& out, std::string_view text) {
  // The length has 32 bits, so a text must be shorter than 4 GiB.
  PutNumber(out, text.size());
  out += text;
}

// Reads bytes one after another. Past the end it gives what is left, and sets `overrun`.
struct Reader {
  std::string_view Take(size_t count) {
    overrun |= count > rest.size();
    const std::string_view taken = rest.substr(0, count);
    rest.remove_prefix(taken.size());
    return taken;
  }
  uint32_t Number() {
    uint32_t number = 0;
    // std::exchange yields the old shift, so the bytes land at 0, 8, 16 and 24.
    for (int shift = 0; const uint8_t byte : Take(4))
      number |= uint32_t{byte} << std::exchange(shift, shift + 8);
    return number;
  }
  std::string_view Text() { return Take(Number()); }

  std::string_view rest;
  bool overrun = false;
};

}  // namespace

PackedBundle PackBundle(const BundleFiles& files) {
  std::string content;
  PutNumber(content, files.size());
  for (const auto& [name, bytes] : files) {
    PutText(content, name);
    PutText(content, bytes);
  }
  PackedBundle packed{std::string(kMagic), CrcOf(content), HashOf(content)};
  PutNumber(packed.bytes, kVersion);
  PutNumber(packed.bytes, packed.crc);
  packed.bytes += content;
  return packed;
}

Expected<BundleFiles> UnpackBundle(std::string_view bytes, uint32_t crc) {
  Reader reader{bytes};
  if (reader.Take(kMagic.size()) != kMagic) return Failure("it is not an asset bundle");
  const uint32_t version = reader.Number(), storedCrc = reader.Number();
  // A header cut short is left to the next check, so that it is reported as damage and not as an
  // unknown format.
  if (!reader.overrun && version != kVersion) return Failure("its format {} is unknown", version);
  if (reader.overrun || CrcOf(reader.rest) != storedCrc)
    return Failure("it is damaged or cut short");
  if (crc != 0 && crc != storedCrc) return Failure("its CRC is {}, not {}", storedCrc, crc);

  BundleFiles files;
  // A count that is too high ends at the first overrun.
  for (uint32_t left = reader.Number(); left > 0 && !reader.overrun; --left) {
    // Read in its own statement, since the order in which arguments are evaluated is not fixed. If
    // a name comes twice, emplace keeps the first.
    const std::string_view name = reader.Text();
    files.emplace(name, reader.Text());
  }
  if (reader.overrun || !reader.rest.empty()) return Failure("its list of files is damaged");
  return files;
}

}  // namespace engine
