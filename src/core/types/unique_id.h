#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/base/error.h"

// The 128 bits that name every definition, player, item and order, laid out like a GUID. Ids sort
// like their texts. `"de64fbe1-8df5-2455-fbaf-9b5cf0547b9a"_id` is checked by the compiler.
class UniqueId {
 public:
  // The bytes in the order of the text form. GUID values and the battle's asset hash use it too.
  using Bytes = std::array<uint8_t, 16>;

  static const UniqueId Empty, NamespaceDNS, NamespaceURL, NamespaceOID, NamespaceX500;

  constexpr UniqueId() = default;
  UniqueId(uint32_t a, uint16_t b, uint16_t c, uint8_t d, uint8_t e, uint8_t f, uint8_t g,
           uint8_t h, uint8_t i, uint8_t j, uint8_t k);
  // Both take the first 16 bytes.
  explicit UniqueId(std::span<const uint8_t> bytes);
  UniqueId(std::span<const uint8_t> bytes, unsigned version);

  // Skips to the first hex digit, then takes 32 digits with or without the four hyphens.
  static constexpr UniqueId Parse(std::string_view text) {
    UniqueId id;
    if (const char* error = id.Read(text)) throw FormatError(error);
    return id;
  }
  static std::optional<UniqueId> TryParse(std::string_view text);
  static UniqueId ParseOrEmpty(std::string_view text) {
    return TryParse(text).value_or(UniqueId());
  }

  // Versions 4, 1 and 5 of RFC 4122. Safe on any thread.
  static UniqueId Generate();
  static UniqueId GenerateSequential();
  static UniqueId GenerateName(UniqueId namespaceId, std::string_view name);

  bool IsEmpty() const { return _bytes == Bytes{}; }
  int32_t A() const;
  int16_t B() const;
  int16_t C() const;
  // clang-format off
  uint8_t D() const { return _bytes[8]; }
  uint8_t E() const { return _bytes[9]; }
  uint8_t F() const { return _bytes[10]; }
  uint8_t G() const { return _bytes[11]; }
  uint8_t H() const { return _bytes[12]; }
  uint8_t I() const { return _bytes[13]; }
  uint8_t J() const { return _bytes[14]; }
  uint8_t K() const { return _bytes[15]; }
  // clang-format on
  // 0 unless the id is of the RFC's variant.
  unsigned Version() const;
  void SetVersion(unsigned version);

  std::string ToString() const;
  const Bytes& ToByteArray() const { return _bytes; }
  size_t GetBytes(std::span<uint8_t> data, size_t offset) const;
  // The battle wire has the first three fields least significant byte first.
  Bytes ToWire() const;
  static UniqueId FromWire(const Bytes& wire);

  int CompareTo(const UniqueId& other) const { return *this < other ? -1 : *this > other; }
  int32_t GetHashCode() const;
  auto operator<=>(const UniqueId&) const = default;

  // Orders version-1 ids by their time.
  struct SequentialComparer {
    static int Compare(const UniqueId& x, const UniqueId& y);
    bool operator()(const UniqueId& x, const UniqueId& y) const { return Compare(x, y) < 0; }
  };

  // A malformed text reads as the empty id, except in our own files.
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  static constexpr int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    return (c | 0x20) >= 'a' && (c | 0x20) <= 'f' ? (c | 0x20) - 'a' + 10 : -1;
  }

  // Returns an error message, or null on success.
  constexpr const char* Read(std::string_view text) {
    while (!text.empty() && HexDigit(text.front()) < 0) text.remove_prefix(1);
    const bool hyphens = text.size() >= 36 && text[8] == '-' && text[13] == '-' &&
                         text[18] == '-' && text[23] == '-';
    if (text.size() < 32) return "Unrecognized format";
    for (size_t i = 0, at = 0; i < _bytes.size(); ++i, at += 2) {
      if (hyphens && (i == 4 || i == 6 || i == 8 || i == 10)) ++at;
      const int high = HexDigit(text[at]), low = HexDigit(text[at + 1]);
      if (high < 0 || low < 0) return "Not a hex character";
      _bytes[i] = static_cast<uint8_t>(high << 4 | low);
    }
    return nullptr;
  }

  Bytes _bytes{};
};

consteval UniqueId operator""_id(const char* text, size_t size) {
  return UniqueId::Parse({text, size});
}

inline constexpr UniqueId UniqueId::Empty;
inline constexpr UniqueId UniqueId::NamespaceDNS = "6ba7b810-9dad-11d1-80b4-00c04fd430c8"_id;
inline constexpr UniqueId UniqueId::NamespaceURL = "6ba7b811-9dad-11d1-80b4-00c04fd430c8"_id;
inline constexpr UniqueId UniqueId::NamespaceOID = "6ba7b812-9dad-11d1-80b4-00c04fd430c8"_id;
inline constexpr UniqueId UniqueId::NamespaceX500 = "6ba7b814-9dad-11d1-80b4-00c04fd430c8"_id;

template <>
struct std::hash<UniqueId> {
  size_t operator()(const UniqueId& id) const { return static_cast<uint32_t>(id.GetHashCode()); }
};

template <>
struct fmt::formatter<UniqueId> : fmt::formatter<std::string> {
  auto format(const UniqueId& id, auto& out) const {
    return fmt::formatter<std::string>::format(id.ToString(), out);
  }
};
