#pragma once

#include <string>
#include <string_view>

// "04 00 00 02 '{}'" as bytes: pairs of hex digits, and texts in single quotes.
inline std::string Bytes(std::string_view spelled) {
  std::string bytes;
  for (size_t at = 0; at < spelled.size(); ++at) {
    if (spelled[at] == '\'') {
      while (spelled.at(++at) != '\'') bytes += spelled[at];
    } else if (spelled[at] != ' ') {
      bytes += static_cast<char>(std::stoi(std::string(spelled.substr(at++, 2)), nullptr, 16));
    }
  }
  return bytes;
}
