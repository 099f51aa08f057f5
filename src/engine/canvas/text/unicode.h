#pragma once

#include <string>
#include <string_view>

namespace engine {

// Broken bytes become U+FFFD.
std::u32string DecodeUtf8(std::string_view text);
std::string EncodeUtf8(std::u32string_view text);
size_t Utf16Length(std::u32string_view text);

}  // namespace engine
