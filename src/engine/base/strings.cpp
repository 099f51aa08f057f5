/*
 * Helpers for text held as bytes. `Split` and `Trim` return views into the text they are given, so
 * that must outlive the result; the others that return text build a new string. Case is mapped by
 * fixed ranges, whatever the locale.
 */
#include "engine/base/strings.h"

#include <algorithm>

namespace engine {
namespace {

char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }
char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

std::string Mapped(std::string_view text, char (*map)(char)) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), map);
  return result;
}

// For the letters that take two bytes in UTF-8 and whose capital does too.
int CapitalOf(int letter) {
  // 0xF7 is the division sign, which has no capital.
  const bool accented = letter >= 0xE0 && letter <= 0xFE && letter != 0xF7;
  if (accented || (letter >= 0x430 && letter <= 0x44F)) return letter - 0x20;
  // The letters from 0x450 have their capitals 0x50 lower: 0x451 becomes 0x401.
  return letter >= 0x450 && letter <= 0x45F ? letter - 0x50 : letter;
}

}  // namespace

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  // Empty pieces are kept: "a,,b" gives three, and an empty text gives one.
  for (size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + 1)) {
    pieces.push_back(text.substr(0, at));
  }
  pieces.push_back(text);
  return pieces;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view kSpace = " \t\r\n";
  size_t first = text.find_first_not_of(kSpace);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(kSpace) - first + 1);
}

std::string ToLower(std::string_view text) { return Mapped(text, Lower); }

// Titles are shown in capitals and names compared in them, so this also knows the Cyrillic and the
// accented Latin letters.
std::string ToUpper(std::string_view text) {
  std::string result = Mapped(text, Upper);
  for (size_t i = 0; i + 1 < result.size(); ++i) {
    char &lead = result[i], &trail = result[i + 1];
    // Passes over all but a two-byte lead followed by a trailing byte.
    if ((lead & 0xE0) != 0xC0 || (trail & 0xC0) != 0x80) continue;
    // The bytes C3 A9 make 0xE9, whose capital 0xC9 goes back as C3 89. The length never changes.
    const int capital = CapitalOf((lead & 0x1F) << 6 | (trail & 0x3F));
    lead = static_cast<char>(0xC0 | capital >> 6);
    trail = static_cast<char>(0x80 | (capital & 0x3F));
  }
  return result;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
  // Folds only A to Z; other bytes must match exactly.
  return std::ranges::equal(a, b, {}, Lower, Lower);
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
  std::string result;
  // An empty `from` would be found at 0 forever. Replaced text is not searched again: "aaa" with
  // "aa" to "b" gives "ba".
  for (size_t at; !from.empty() && (at = text.find(from)) != text.npos;) {
    result.append(text.substr(0, at)).append(to);
    text.remove_prefix(at + from.size());
  }
  return result.append(text);
}

}  // namespace engine
