/*
 * Converts and shortens UTF-8 texts without regard to the player's language, measuring length in
 * UTF-16 units where it matters.
 */
#include "core/text/plain_texts.h"

#include <fmt/ranges.h>
#include <unicode/unistr.h>

namespace Utils {
namespace {

// How many 16-bit units the character takes that starts with this byte; 0 inside a character.
int UnitsOf(unsigned char byte) { return byte >= 0xf0 ? 2 : (byte & 0xc0) != 0x80; }

}  // namespace

std::string GetNumberContent(std::string_view text) {
  std::string digits(text);
  // Digits from separate places run together, so "a1b2" gives "12"; a minus sign is lost.
  std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
  return digits;
}

std::string ToTierString(std::span<const int> tiers) {
  return fmt::format("{}", fmt::join(tiers, ","));
}

std::string Truncate(std::string_view text, int maxLength) {
  size_t end = 0;
  for (int units = 0; end < text.size(); ++end) {
    // The units are added at a character's first byte, so the loop stops before the whole
    // character: "a😀" cut to 2 gives "a", since the emoji would make 3.
    units += UnitsOf(text[end]);
    if (units > maxLength) break;
  }
  return std::string(text.substr(0, end));
}

std::optional<std::string> NullIfEmpty(std::string_view text) {
  return text.empty() ? std::nullopt : std::optional<std::string>(text);
}

std::string ToValidUtf8(std::string_view bytes) {
  std::string text;
  return icu::UnicodeString::fromUTF8(bytes).toUTF8String(text);
}

std::string ToAscii(std::string_view text) {
  std::string ascii;
  for (const char c : text) ascii.append(UnitsOf(c), c & 0x80 ? '?' : c);
  return ascii;
}

}  // namespace Utils
