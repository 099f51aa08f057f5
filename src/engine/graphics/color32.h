#pragma once

#include "engine/math/color.h"

namespace engine {

// A colour as pixels and vertices hold it. Alpha is not multiplied in.
struct Color32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  constexpr Color32() = default;
  constexpr Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
  constexpr Color32(Color c) : r(ToByte(c.r)), g(ToByte(c.g)), b(ToByte(c.b)), a(ToByte(c.a)) {}

  constexpr Color ToColor() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
  bool operator==(const Color32&) const = default;

  static constexpr uint8_t ToByte(float channel) {
    return TruncateToInt<uint8_t>(channel * 255 + 0.5f);
  }
};

}  // namespace engine
