// Values over time, as templates store them.
#pragma once

#include <optional>
#include <vector>

#include "engine/fwd.h"
#include "engine/math/color.h"

namespace engine {

// A smooth curve through keys; before the first and after the last it holds their values. Stored as
// a list of [time, value] or [time, value, inSlope, outSlope].
class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    // Where they are left out, the curve runs on from the key before to the key after, and is level
    // at its ends.
    std::optional<float> inSlope, outSlope;
    bool operator==(const Key&) const = default;
  };

  Curve() = default;
  Curve(std::initializer_list<Key> keys);
  static Curve Linear(float fromTime, float from, float toTime, float to);
  static Curve EaseInOut(float fromTime, float from, float toTime, float to);

  // A key at the same time is replaced.
  void AddKey(Key key);
  const std::vector<Key>& Keys() const { return _keys; }
  float LastTime() const { return _keys.empty() ? 0 : _keys.back().time; }
  // 0 without keys.
  float Evaluate(float time) const;

  bool operator==(const Curve&) const = default;
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  float AutomaticSlope(size_t index) const;

  std::vector<Key> _keys;
};

// Colours blended evenly between keys. Stored as a list of [time, colour].
class Gradient {
 public:
  struct Key {
    float time = 0;
    Color color;
    bool operator==(const Key&) const = default;
  };

  Gradient() = default;
  Gradient(std::initializer_list<Key> keys);

  // White without keys.
  Color Evaluate(float time) const;

  bool operator==(const Gradient&) const = default;
  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 private:
  std::vector<Key> _keys;
};

// A constant or a curve, or a range between two of them in which `blend` picks. Stored as a number,
// as a curve, or as {"min": ..., "max": ...} of those.
struct MinMaxCurve {
  Curve min, max;

  MinMaxCurve(float constant = 0) : MinMaxCurve(constant, constant) {}
  MinMaxCurve(float min, float max) : min{{0, min}}, max{{0, max}} {}
  MinMaxCurve(const Curve& curve) : min(curve), max(curve) {}
  MinMaxCurve(Curve min, Curve max) : min(std::move(min)), max(std::move(max)) {}

  float Evaluate(float time, float blend = 1) const {
    return Lerp(min.Evaluate(time), max.Evaluate(time), blend);
  }

  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;
};

// The same for colours.
struct MinMaxGradient {
  Gradient min, max;

  MinMaxGradient(Color constant = {}) : MinMaxGradient(constant, constant) {}
  MinMaxGradient(Color min, Color max) : min{{0, min}}, max{{0, max}} {}
  MinMaxGradient(const Gradient& gradient) : min(gradient), max(gradient) {}
  MinMaxGradient(Gradient min, Gradient max) : min(std::move(min)), max(std::move(max)) {}

  Color Evaluate(float time, float blend = 1) const {
    return Lerp(min.Evaluate(time), max.Evaluate(time), blend);
  }

  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;
};

}  // namespace engine
