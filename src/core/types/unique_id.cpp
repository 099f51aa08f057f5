/*
 * Makes, parses, prints, orders and hashes 128-bit ids. They are held as 16 bytes in the order of
 * their text, so numeric fields are read and written most significant byte first, and only the
 * wire form reverses some of them. Each generator fills the bytes by its own method, and
 * SetVersion then stamps the version and variant bits over them.
 */
#include "core/types/unique_id.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <mutex>
#include <tuple>

#include "engine/fields/mapping.h"
#include "engine/time/clock.h"

namespace {

using Bytes = UniqueId::Bytes;

// Holds at most four bytes; with more, the first ones would be shifted out.
uint32_t ReadBigEndian(const Bytes& bytes, size_t at, size_t count) {
  uint32_t value = 0;
  for (size_t i = 0; i < count; ++i) value = value << 8 | bytes[at + i];
  return value;
}

// Stores the low `count` bytes of the value and drops the rest, which lets callers pass a number
// that is too wide.
void WriteBigEndian(Bytes& bytes, size_t at, size_t count, uint64_t value) {
  for (size_t i = count; i-- > 0; value >>= 8) bytes[at + i] = static_cast<uint8_t>(value);
}

// Swapping twice restores the order, so the same function serves both directions of the wire form.
Bytes WithFieldsReversed(Bytes bytes) {
  std::reverse(bytes.begin(), bytes.begin() + 4);
  std::swap(bytes[4], bytes[5]);
  std::swap(bytes[6], bytes[7]);
  return bytes;
}

Bytes RandomBytes() {
  Bytes bytes;
  if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw Error("The system has no random numbers");
  return bytes;
}

// Source of the bytes for time-based ids. The last time used, the clock sequence and the random
// node persist between calls, and the lock keeps each update whole. The version and variant are
// still to be set on the result.
class TimeGenerator {
 public:
  TimeGenerator() { _bytes[10] |= 0x03; }  // Marks the node as no real network address.

  Bytes Next() {
    std::scoped_lock lock(_mutex);
    DateTime now = SystemUtcNow();
    // When the clock has been set back, times may come up again; a new clock sequence keeps their
    // ids apart from the earlier ones.
    if (now < _time) WriteBigEndian(_bytes, 8, 2, ReadBigEndian(_bytes, 8, 2) + 1);
    while (now == _time) now = SystemUtcNow();
    _time = now;
    // Version-1 ids count time from this date, the start of the Gregorian calendar.
    const uint64_t stamp = (now - DateTime(1582, 10, 15)).Ticks();
    // The low 32 bits come first, then the middle 16, then the high 16, so the bytes do not sort
    // by time. SetVersion later replaces the top four bits of the last part.
    WriteBigEndian(_bytes, 0, 4, stamp);
    WriteBigEndian(_bytes, 4, 2, stamp >> 32);
    WriteBigEndian(_bytes, 6, 2, stamp >> 48);
    return _bytes;
  }

 private:
  std::mutex _mutex;
  DateTime _time = SystemUtcNow();
  Bytes _bytes = RandomBytes();  // Bytes 8 and 9 are the clock sequence.
};

}  // namespace

UniqueId::UniqueId(uint32_t a, uint16_t b, uint16_t c, uint8_t d, uint8_t e, uint8_t f, uint8_t g,
                   uint8_t h, uint8_t i, uint8_t j, uint8_t k)
    : _bytes{0, 0, 0, 0, 0, 0, 0, 0, d, e, f, g, h, i, j, k} {
  // Packs the three fields into one number, with `a` in the upper half, `b` in the next 16 bits
  // and `c` in the lowest.
  WriteBigEndian(_bytes, 0, 8, uint64_t{a} << 32 | uint64_t{b} << 16 | c);
}

UniqueId::UniqueId(std::span<const uint8_t> bytes) {
  if (bytes.size() < _bytes.size()) throw ArgumentError("Array length should be at least 16");
  std::copy_n(bytes.begin(), _bytes.size(), _bytes.begin());
}

UniqueId::UniqueId(std::span<const uint8_t> bytes, unsigned version) : UniqueId(bytes) {
  SetVersion(version);
}

// Reads the 36-character form without a branch per digit and leaves everything else, including a
// bad digit in that form, to Read.
std::optional<UniqueId> UniqueId::TryParse(std::string_view text) {
  // Documents hold ids by the thousand, and a branch on a random digit is guessed wrong half the
  // time: the usual form is read from a table.
  static constexpr auto kDigits = [] {
    std::array<int, 256> digits;
    for (int c = 0; c < 256; ++c) digits[c] = HexDigit(static_cast<char>(c));
    return digits;
  }();
  UniqueId id;
  if (text.size() == 36 && text[8] == '-' && text[13] == '-' && text[18] == '-' &&
      text[23] == '-') {
    int flaws = 0;
    // The offsets of the 16 digit pairs, which step over the hyphens at 8, 13, 18 and 23.
    for (size_t i = 0; size_t at : {0, 2, 4, 6, 9, 11, 14, 16, 19, 21, 24, 26, 28, 30, 32, 34}) {
      // A character that is no digit gives -1, which keeps the combined number negative. One such
      // pair therefore makes `flaws` negative for good, and a single test after the loop is
      // enough.
      const int byte = kDigits[uint8_t(text[at])] << 4 | kDigits[uint8_t(text[at + 1])];
      id._bytes[i++] = byte;
      flaws |= byte;
    }
    if (flaws >= 0) return id;
  }
  // Read returns an error message, so a non-null result means failure.
  return id.Read(text) ? std::nullopt : std::optional(id);
}

UniqueId UniqueId::Generate() { return UniqueId(RandomBytes(), 4); }

UniqueId UniqueId::GenerateSequential() {
  // One generator serves the whole process, since its ids stay distinct only through the state it
  // keeps. It is created on the first call.
  static TimeGenerator generator;
  return UniqueId(generator.Next(), 1);
}

// Hashes the namespace's bytes followed by the name, so equal arguments give the same id. SHA-1
// yields 20 bytes, of which the first 16 are used.
UniqueId UniqueId::GenerateName(UniqueId namespaceId, std::string_view name) {
  std::string input(namespaceId._bytes.begin(), namespaceId._bytes.end());
  input += name;
  uint8_t digest[EVP_MAX_MD_SIZE];
  if (EVP_Digest(input.data(), input.size(), digest, nullptr, EVP_sha1(), nullptr) != 1)
    throw Error("SHA-1 is not available");
  return UniqueId(digest, 5);
}

int32_t UniqueId::A() const { return static_cast<int32_t>(ReadBigEndian(_bytes, 0, 4)); }
int16_t UniqueId::B() const { return static_cast<int16_t>(ReadBigEndian(_bytes, 4, 2)); }
int16_t UniqueId::C() const { return static_cast<int16_t>(ReadBigEndian(_bytes, 6, 2)); }

// The top two bits of byte 8 must be 10, or the version digit has no meaning.
unsigned UniqueId::Version() const { return (D() & 0xC0) == 0x80 ? _bytes[6] >> 4 : 0; }

void UniqueId::SetVersion(unsigned version) {
  // Keeps the low six bits of byte 8 and the low four of byte 6: version 4 turns 0x3A in byte 6
  // into 0x4A.
  _bytes[8] = (_bytes[8] & 0x3F) | 0x80;
  _bytes[6] = static_cast<uint8_t>(version << 4 | (_bytes[6] & 0x0F));
}

std::string UniqueId::ToString() const {
  constexpr char kDigits[] = "0123456789abcdef";
  std::string text;
  text.reserve(36);
  for (size_t i = 0; i < _bytes.size(); ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += {kDigits[_bytes[i] >> 4], kDigits[_bytes[i] & 15]};
  }
  return text;
}

size_t UniqueId::GetBytes(std::span<uint8_t> data, size_t offset) const {
  // The offset is tested first, because the unsigned subtraction would wrap around for one beyond
  // the end.
  if (offset > data.size() || data.size() - offset < _bytes.size())
    throw ArgumentError("Array doesn't fit data");
  std::ranges::copy(_bytes, data.begin() + offset);
  return _bytes.size();
}

Bytes UniqueId::ToWire() const { return WithFieldsReversed(_bytes); }

UniqueId UniqueId::FromWire(const Bytes& wire) { return UniqueId(WithFieldsReversed(wire)); }

// C is widened with its sign, so a negative one hides B.
int32_t UniqueId::GetHashCode() const {
  // With C at 0x8000 the widened value is 0xFFFF8000, and its upper half covers all of B.
  const uint32_t middle = ReadBigEndian(_bytes, 4, 2) << 16 | static_cast<uint32_t>(int32_t{C()});
  return static_cast<int32_t>(ReadBigEndian(_bytes, 0, 4) ^ middle ^ ReadBigEndian(_bytes, 8, 4) ^
                              ReadBigEndian(_bytes, 12, 4));
}

// Compares the time from its high part down, then the clock sequence. Ids that differ only in the
// node compare as equal.
int UniqueId::SequentialComparer::Compare(const UniqueId& x, const UniqueId& y) {
  if (x.Version() != 1 || y.Version() != 1) throw FormatError("UniqueId's must be version 1");
  auto key = [](const Bytes& b) {
    return std::tuple(ReadBigEndian(b, 6, 2), ReadBigEndian(b, 4, 2), ReadBigEndian(b, 0, 4),
                      ReadBigEndian(b, 8, 2));
  };
  return key(x._bytes) < key(y._bytes) ? -1 : key(x._bytes) > key(y._bytes);
}

// On a mismatch the id keeps its earlier value. An empty text is accepted even in strict reading
// and gives the empty id.
void UniqueId::ReadJson(const Json& json, Reading& reading) {
  const std::optional<UniqueId> id = TryParse(json.AsString());
  if (!json.IsString() || (!id && reading.IsStrict() && !json.AsString().empty()))
    return reading.Mismatch("an id", json);
  *this = id.value_or(Empty);
}

Json UniqueId::ToJson() const { return ToString(); }
