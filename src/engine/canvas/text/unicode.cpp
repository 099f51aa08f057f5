/*
 * Converts between UTF-8 and UTF-32 with ICU's macros, and counts the UTF-16 units that a text
 * would take.
 */
#include "engine/canvas/text/unicode.h"

#include <unicode/utf8.h>

#include <algorithm>

namespace engine {

std::u32string DecodeUtf8(std::string_view text) {
  std::u32string decoded;
  decoded.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    UChar32 character;
    U8_NEXT_OR_FFFD(text, at, text.size(), character);
    decoded += character;
  }
  return decoded;
}

std::string EncodeUtf8(std::u32string_view text) {
  // The macro writes without checking bounds, so the string starts with room for the longest
  // encoding of every character and is cut afterwards.
  std::string encoded(text.size() * U8_MAX_LENGTH, '\0');
  size_t length = 0;
  for (char32_t character : text) U8_APPEND_UNSAFE(encoded, length, character);
  encoded.resize(length);
  return encoded;
}

size_t Utf16Length(std::u32string_view text) {
  return text.size() +
         std::ranges::count_if(text, [](char32_t character) { return character > 0xFFFF; });
}

}  // namespace engine
