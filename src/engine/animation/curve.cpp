/*
 * Evaluates keyed curves and colour gradients, and converts them to and from JSON. Both types keep
 * their keys sorted by time, which the binary searches in `Evaluate` rely on: `AddKey` inserts
 * each key in its place, while `Gradient` sorts once it has them all. The min/max pairs share two
 * templates, which write a range with equal ends as a single value and read that back into both
 * ends.
 */
#include "engine/animation/curve.h"

#include <algorithm>

#include "engine/fields/mapping.h"

namespace engine {
namespace {

// An empty list passes too, and reads as no keys.
bool IsListOfKeys(const Json& json) {
  return json.IsArray() && std::ranges::all_of(json.Items(), &Json::IsArray);
}

template <class Range>
void ReadRange(Range& range, const Json& json, Reading& reading) {
  // Unless both names are there, the whole value is read as one curve or gradient and serves as
  // both ends.
  if (!json.Contains("min") || !json.Contains("max")) {
    reading.Read(range.min, json);
    range.max = range.min;
    return;
  }
  for (auto [key, bound] : {std::pair("min", &range.min), std::pair("max", &range.max)}) {
    Reading::Inside inside(reading, key);
    reading.Read(*bound, json[key]);
  }
}

template <class Range>
Json WriteRange(const Range& range) {
  if (range.min == range.max) return range.min;
  return Json::Object{{"min", range.min}, {"max", range.max}};
}

}  // namespace

Curve::Curve(std::initializer_list<Key> keys) {
  for (const Key& key : keys) AddKey(key);
}

Curve Curve::Linear(float fromTime, float from, float toTime, float to) {
  // Equal times would divide by zero here; `AddKey` then keeps only the second key.
  const float slope = fromTime == toTime ? 0 : (to - from) / (toTime - fromTime);
  return {{fromTime, from, slope, slope}, {toTime, to, slope, slope}};
}

Curve Curve::EaseInOut(float fromTime, float from, float toTime, float to) {
  return {{fromTime, from}, {toTime, to}};
}

void Curve::AddKey(Key key) {
  // Finds the first key that is not earlier: either the one to replace or the place to insert
  // before.
  auto place = std::ranges::lower_bound(_keys, key.time, {}, &Key::time);
  if (place != _keys.end() && place->time == key.time) {
    *place = key;
  } else {
    _keys.insert(place, key);
  }
}

// The slope of the line between the two neighbours: keys (0, 0), (1, 3), (2, 4) give the middle
// one 4 / 2 = 2. Neighbours never share a time, since `AddKey` replaces such keys.
float Curve::AutomaticSlope(size_t index) const {
  if (index == 0 || index + 1 == _keys.size()) return 0;
  const Key &before = _keys[index - 1], &after = _keys[index + 1];
  return (after.value - before.value) / (after.time - before.time);
}

float Curve::Evaluate(float time) const {
  if (_keys.empty()) return 0;
  // A time right on a key opens the span after it, so `span` is above 0 and `t` starts at 0.
  const size_t next = std::ranges::upper_bound(_keys, time, {}, &Key::time) - _keys.begin();
  if (next == 0) return _keys.front().value;
  if (next == _keys.size()) return _keys.back().value;

  const Key &from = _keys[next - 1], &to = _keys[next];
  const float span = to.time - from.time, t = (time - from.time) / span;
  // Slopes are per unit of time, `t` runs from 0 to 1, hence the factor `span`. For Linear(0, 0,
  // 2, 10) at 0.5, `t` is 0.25, the smooth step gives 1.5625 and the slopes add 0.9375: 2.5, as on
  // a straight line.
  const float leaving = from.outSlope.value_or(AutomaticSlope(next - 1)) * span;
  const float arriving = to.inSlope.value_or(AutomaticSlope(next)) * span;
  return SmoothStep(from.value, to.value, t) + t * (1 - t) * ((1 - t) * leaving - t * arriving);
}

void Curve::ReadJson(const Json& json, Reading& reading) {
  _keys.clear();
  if (json.IsNumber()) return AddKey({0, static_cast<float>(json.AsDouble())});
  if (!IsListOfKeys(json)) return reading.Mismatch("a list of [time, value]", json);
  std::vector<std::array<std::optional<float>, 4>> keys;
  reading.Read(keys, json);
  for (const auto& [time, value, inSlope, outSlope] : keys)
    AddKey({time.value_or(0), value.value_or(0), inSlope, outSlope});
}

Json Curve::ToJson() const {
  Json::Array keys;
  for (const Key& key : _keys) {
    keys.push_back(Json::Array{key.time, key.value});
    // A slope is known by its place in the list, so both are written as soon as one is set.
    if (key.inSlope || key.outSlope) keys.back().Add(key.inSlope).Add(key.outSlope);
  }
  return keys;
}

Gradient::Gradient(std::initializer_list<Key> keys) : _keys(keys) {
  // Keys of the same time keep their order, which makes a hard edge: from that time on the last of
  // them counts.
  std::ranges::stable_sort(_keys, {}, &Key::time);
}

Color Gradient::Evaluate(float time) const {
  if (_keys.empty()) return {};
  const auto to = std::ranges::upper_bound(_keys, time, {}, &Key::time);
  if (to == _keys.begin()) return to->color;
  const auto from = to - 1;
  if (to == _keys.end()) return from->color;
  return Lerp(from->color, to->color, InverseLerp(from->time, to->time, time));
}

void Gradient::ReadJson(const Json& json, Reading& reading) {
  _keys.clear();
  if (!IsListOfKeys(json)) return reading.Read(_keys.emplace_back().color, json);
  for (const Json& stored : json.Items()) {
    // Taken before the key is added, the size is the index of this entry.
    Reading::Inside inside(reading, _keys.size());
    Key& key = _keys.emplace_back();
    reading.Read(key.time, stored[0]);
    reading.Read(key.color, stored[1]);
  }
  std::ranges::stable_sort(_keys, {}, &Key::time);
}

Json Gradient::ToJson() const {
  Json::Array keys;
  for (const Key& key : _keys) keys.push_back(Json::Array{key.time, key.color});
  return keys;
}

void MinMaxCurve::ReadJson(const Json& json, Reading& reading) { ReadRange(*this, json, reading); }
Json MinMaxCurve::ToJson() const { return WriteRange(*this); }

void MinMaxGradient::ReadJson(const Json& json, Reading& reading) {
  ReadRange(*this, json, reading);
}
Json MinMaxGradient::ToJson() const { return WriteRange(*this); }

}  // namespace engine
