#pragma once

#include <limits>
#include <string>

#include "core/fwd.h"
#include "engine/fields/fields.h"
#include "engine/math/scalar.h"

// The change of a stat: value * scale + bias. It starts as `One`, which changes nothing.
class ScaleBias {
 public:
  static const ScaleBias Zero, One, Infinity;

  constexpr ScaleBias() = default;
  constexpr ScaleBias(float scale, float bias) : _scale(scale), _bias(bias) {}
  static constexpr ScaleBias Scaled(float scale) { return {scale, 0}; }
  static constexpr ScaleBias Biased(float bias) { return {1, bias}; }

  constexpr float Scale() const { return _scale; }
  constexpr float Bias() const { return _bias; }
  constexpr void SetBias(float bias) { _bias = bias; }

  // One change after the other: 1.1 and 1.2 give 1.32. The first bias is not scaled.
  constexpr ScaleBias Accumulate(ScaleBias other) const {
    return {_scale * other._scale, _bias + other._bias};
  }
  // Percentages that stack: 1.1 and 1.2 give 1.3.
  constexpr ScaleBias Addition(ScaleBias other) const {
    return {_scale + (other._scale - 1), _bias + other._bias};
  }

  constexpr ScaleBias operator+(ScaleBias other) const {
    return {_scale + other._scale, _bias + other._bias};
  }
  constexpr ScaleBias operator-(ScaleBias other) const {
    return {_scale - other._scale, _bias - other._bias};
  }
  constexpr ScaleBias operator*(ScaleBias other) const { return Accumulate(other); }
  // The bias is not multiplied.
  constexpr ScaleBias operator*(int times) const { return {_scale * times, _bias}; }

  // A stat on the left is changed; a whole one is then rounded down.
  friend constexpr float operator*(float stat, ScaleBias change) {
    return stat * change._scale + change._bias;
  }
  friend int operator*(int stat, ScaleBias change) {
    return FloorToInt(static_cast<float>(stat) * change);
  }

  bool operator==(const ScaleBias&) const = default;
  std::string ToString() const;

 private:
  float _scale = 1, _bias = 0;
  FIELDS(_scale, _bias)
};

inline constexpr ScaleBias ScaleBias::Zero{0, 0};
inline constexpr ScaleBias ScaleBias::One{1, 0};
inline constexpr ScaleBias ScaleBias::Infinity{std::numeric_limits<float>::infinity(), 0};
