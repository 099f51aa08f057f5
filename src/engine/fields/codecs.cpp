/*
 * Converts the built-in leaf values between JSON and C++. Codec forwards to the ReadValue or
 * WriteValue overload for its type, and the instantiations below make those bodies available to
 * other sources. A reader that meets the wrong kind of JSON reports it to the Reading and returns,
 * so the caller sees failures there and not in a return value. Vectors and rotations share
 * ReadNumbers, which takes a list or an object with one-letter keys.
 */
#include "engine/fields/mapping.h"

namespace engine {
namespace {

template <std::integral T>
void ReadValue(T& value, const Json& json, Reading& reading) {
  if (!json.IsNumber()) return reading.Mismatch("a number", json);
  const int64_t number = json.AsInt64();
  // 300 fails in_range for uint8_t. A fraction such as 1e30 needs the second test, because any
  // int64_t passes in_range for int64_t. As the number travels as int64_t, a uint64_t takes
  // nothing above 2^63 - 1.
  if (!std::in_range<T>(number) || (!json.IsInteger() && std::abs(json.AsDouble()) >= 0x1p63)) {
    return reading.Report("the number is out of range");
  }
  value = static_cast<T>(number);
}

template <std::floating_point T>
void ReadValue(T& value, const Json& json, Reading& reading) {
  if (!json.IsNumber()) return reading.Mismatch("a number", json);
  const double number = json.AsDouble();
  // 1e39 is finite as a double but infinite as a float, so the test comes after the cast.
  if (std::isinf(static_cast<T>(number))) return reading.Report("the number is out of range");
  value = static_cast<T>(number);
}

void ReadValue(bool& value, const Json& json, Reading& reading) {
  if (!json.IsBool()) return reading.Mismatch("true or false", json);
  value = json.AsBool();
}

void ReadValue(std::string& value, const Json& json, Reading& reading) {
  if (!json.IsString()) return reading.Mismatch("a text", json);
  value = json.AsString();
}

void ReadValue(Json& value, const Json& json, Reading&) { value = json; }

// This list needs a codec of its own: its elements are packed bits without an address, which the
// general list description relies on.
void ReadValue(std::vector<bool>& value, const Json& json, Reading& reading) {
  if (!json.IsArray()) return reading.Mismatch("a list", json);
  value.clear();
  for (const Json& item : json.Items()) {
    Reading::Inside inside(reading, value.size());
    // A bad item still adds false, so later items keep their places and value.size() stays the
    // index of the current item: [true, 3, true] gives true, false, true and a problem at [1].
    bool flag = false;
    reading.Read(flag, item);
    value.push_back(flag);
  }
}

void ReadValue(Vector2& v, const Json& json, Reading& r) {
  ReadNumbers({&v.x, &v.y}, "xy", json, r);
}
void ReadValue(Vector3& v, const Json& json, Reading& r) {
  ReadNumbers({&v.x, &v.y, &v.z}, "xyz", json, r);
}
void ReadValue(Vector4& v, const Json& json, Reading& r) {
  ReadNumbers({&v.x, &v.y, &v.z, &v.w}, "xyzw", json, r);
}

void ReadValue(Quaternion& value, const Json& json, Reading& reading) {
  // Starting from the present angles lets a partial object such as {"y": 90} keep the other two.
  Vector3 degrees = EulerAngles(value);
  ReadValue(degrees, json, reading);
  value = Euler(degrees);
}

template <class T>
Json WriteValue(const T& value) {
  return value;
}
Json WriteValue(const Vector2& v) { return Json::Array{v.x, v.y}; }
Json WriteValue(const Vector3& v) { return Json::Array{v.x, v.y, v.z}; }
Json WriteValue(const Vector4& v) { return Json::Array{v.x, v.y, v.z, v.w}; }
Json WriteValue(const Quaternion& value) { return WriteValue(EulerAngles(value)); }

}  // namespace

template <BuiltInValue T>
void Codec<T>::Read(T& value, const Json& json, Reading& reading) {
  ReadValue(value, json, reading);
}

template <BuiltInValue T>
Json Codec<T>::Write(const T& value) {
  return WriteValue(value);
}

// A new built-in type needs an overload above, unless a general one fits, and a line here; without
// the line its users fail to link.
template struct Codec<bool>;
template struct Codec<int8_t>;
template struct Codec<uint8_t>;
template struct Codec<int16_t>;
template struct Codec<uint16_t>;
template struct Codec<int32_t>;
template struct Codec<uint32_t>;
template struct Codec<int64_t>;
template struct Codec<uint64_t>;
template struct Codec<float>;
template struct Codec<double>;
template struct Codec<std::string>;
template struct Codec<Json>;
template struct Codec<std::vector<bool>>;
template struct Codec<Vector2>;
template struct Codec<Vector3>;
template struct Codec<Vector4>;
template struct Codec<Quaternion>;

void ReadNumbers(std::initializer_list<float*> numbers, std::string_view letters, const Json& json,
                 Reading& reading) {
  if (!json.IsObject() && !(json.IsArray() && json.Items().size() <= numbers.size())) {
    return reading.Mismatch(fmt::format("up to {} numbers", numbers.size()), json);
  }
  // A short list sets only the leading numbers: [5] over (1, 2) gives (5, 2).
  for (size_t i = 0; i < json.Items().size(); ++i) reading.Read(*numbers.begin()[i], json[i]);
  for (const auto& [key, value] : json.Members()) {
    Reading::Inside inside(reading, key);
    // The length test matters, since find would also accept "xy" or an empty key at position 0.
    // The letters must match the numbers in order and count.
    if (const size_t at = letters.find(key); key.size() == 1 && at != letters.npos) {
      reading.Read(*numbers.begin()[at], value);
    } else if (reading.IsStrict()) {
      reading.Report("unknown key");
    }
  }
}

}  // namespace engine
