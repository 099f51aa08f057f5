#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Utils {

// The digits alone: "Rank_12" gives "12".
std::string GetNumberContent(std::string_view text);
// "1,2,5"
std::string ToTierString(std::span<const int> tiers);
// The length counts 16-bit units, as the server does; a character is never cut in two.
std::string Truncate(std::string_view text, int maxLength);
std::optional<std::string> NullIfEmpty(std::string_view text);
// Each byte that is no part of a UTF-8 character becomes the replacement character.
std::string ToValidUtf8(std::string_view bytes);
// Each character beyond ASCII becomes a "?" for each of its 16-bit units.
std::string ToAscii(std::string_view text);

}  // namespace Utils
