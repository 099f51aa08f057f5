#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/fwd.h"
#include "engine/math/scalar.h"

namespace engine {

// Channels run from 0 to 1. A colour starts white, which tints nothing.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  static constexpr Color Rgb(uint32_t rgb, float alpha = 1) {
    return {(rgb >> 16 & 255) / 255.f, (rgb >> 8 & 255) / 255.f, (rgb & 255) / 255.f, alpha};
  }
  static constexpr Color White() { return {}; }
  static constexpr Color Black() { return {0, 0, 0, 1}; }
  static constexpr Color Clear() { return {0, 0, 0, 0}; }
  // "#RRGGBB" or "#RRGGBBAA".
  static std::optional<Color> Parse(std::string_view text);

  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  bool operator==(const Color&) const = default;

  // "RRGGBBAA".
  std::string ToHex() const;

  // Stored as hex text, as [r, g, b, a], or as an object of these four.
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;
};

constexpr Color LerpUnclamped(Color from, Color to, float t) {
  return {LerpUnclamped(from.r, to.r, t), LerpUnclamped(from.g, to.g, t),
          LerpUnclamped(from.b, to.b, t), LerpUnclamped(from.a, to.a, t)};
}
constexpr Color Lerp(Color from, Color to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

}  // namespace engine
