#pragma once

#include <string_view>

// The route "r" with a field of every kind, as a handshake would list it.
inline constexpr std::string_view kSampleSchemas = R"({
    "r": {
      "u": {"option": "required", "type": "uInt32", "tag": 1},
      "i": {"option": "optional", "type": "int32", "tag": 2},
      "f": {"option": "optional", "type": "float", "tag": 3},
      "d": {"option": "repeated", "type": "double", "tag": 4},
      "s": {"option": "repeated", "type": "string", "tag": 5},
      "m": {"option": "repeated", "type": "Own", "tag": 6},
      "t": {"option": "optional", "type": "Tree", "tag": 7},
      "z": {"option": "repeated", "type": "sInt32", "tag": 8},
      "w": {"option": "optional", "type": "uInt64", "tag": 9},
      "__tags": {"1": "u", "2": "i", "3": "f", "4": "d", "5": "s", "6": "m", "7": "t", "8": "z", "9": "w"},
      "__messages": {"Own": {"n": {"option": "required", "type": "uInt32", "tag": 1}, "__tags": {"1": "n"}}}},
    "message Tree": {"t": {"option": "optional", "type": "Tree", "tag": 7}, "__tags": {"7": "t"}}})";
