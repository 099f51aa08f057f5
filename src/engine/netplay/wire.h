// The bytes of a battle's messages: values one after another, little-endian, without tags.
//
//   numbers       their own width; an enumeration 16 bits, a bool one byte of which only 1 is true
//   string        a 16-bit count, then the bytes
//   list, map     a 32-bit count, then the elements, or each key and its value
//   optional      a bool, then the value if there is one
//   record        its `FIELDS` in order; or, where that will not do, `void Wire(auto& wire)`, which
//                 calls `wire(a, b)` for reading and writing alike; or `Serialize` and
//                 `Deserialize`
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <vector>

#include "engine/fields/fields.h"
#include "engine/math/vectors.h"

namespace engine {

static_assert(std::endian::native == std::endian::little);

inline constexpr size_t kLongestWireString = 32767;

// Keeps its memory when it is cleared.
class NetworkWriter {
 public:
  static constexpr bool kReading = false;

  template <class... Values>
  void Write(const Values&... values) {
    (Put(values), ...);
  }
  void operator()(const auto&... values) { Write(values...); }
  void WriteBytes(std::span<const uint8_t> bytes) {
    _bytes.insert(_bytes.end(), bytes.begin(), bytes.end());
  }

  std::span<const uint8_t> Bytes() const { return _bytes; }
  size_t Size() const { return _bytes.size(); }
  void Clear() { _bytes.clear(); }
  // Fills in a length that was not known when its place was written.
  void Patch(size_t offset, uint16_t value) { std::memcpy(&_bytes.at(offset + 1) - 1, &value, 2); }

 private:
  // Raises an error for one that is too long.
  void Put(const std::string& text);
  void Put(bool value) { _bytes.push_back(value); }
  void Put(const Vector2& v) { Write(v.x, v.y); }
  void Put(const Vector3& v) { Write(v.x, v.y, v.z); }
  void Put(const Quaternion& q) { Write(q.x, q.y, q.z, q.w); }
  template <class A, class B>
  void Put(const std::pair<A, B>& pair) {
    Write(pair.first, pair.second);
  }
  template <class T>
  void Put(const std::optional<T>& value) {
    Put(value.has_value());
    if (value) Put(*value);
  }

  template <class T>
  void Put(const T& value) {
    // Tables and `Wire` are not const, since readers use them too.
    auto& record = const_cast<T&>(value);
    if constexpr (std::is_enum_v<T>) {
      Put(static_cast<int16_t>(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
      WriteBytes(std::bit_cast<std::array<uint8_t, sizeof(T)>>(value));
    } else if constexpr (requires { value.ToWire(); }) {
      WriteBytes(value.ToWire());
    } else if constexpr (requires { value.Serialize(*this); }) {
      value.Serialize(*this);
    } else if constexpr (requires { record.Wire(*this); }) {
      record.Wire(*this);
    } else if constexpr (std::ranges::sized_range<const T>) {
      Put(static_cast<int32_t>(std::ranges::size(value)));
      for (const auto& element : value) Put(element);
    } else {
      record.Fields([this](const char*, const auto&... fields) { this->Write(fields...); });
    }
  }

  std::vector<uint8_t> _bytes;
};

// Reads bytes from anyone. The first thing that is wrong, be it a missing byte, an impossible
// count or a float that is not finite, fails it for good: from then on it gives zeros. So read the
// whole, then ask `Failed`.
class NetworkReader {
 public:
  static constexpr bool kReading = true;

  // The bytes stay the caller's.
  explicit NetworkReader(std::span<const uint8_t> bytes) : _rest(bytes) {}

  template <class First, class... Rest>
  void Read(First& first, Rest&... rest) {
    Take(first), (Take(rest), ...);
  }
  void operator()(auto&... values) { Read(values...); }
  template <class T>
  T Read() {
    T value{};
    Take(value);
    return value;
  }
  // Of a list; one that the remaining bytes cannot hold is refused.
  int ReadCount();
  // Empty when there are not so many.
  std::span<const uint8_t> ReadBytes(size_t count);

  size_t Remaining() const { return _rest.size(); }
  bool Failed() const { return !_error.empty(); }
  const std::string& Error() const { return _error; }
  // For a value that was read whole, and cannot be true.
  void Fail(std::string_view error);

 private:
  void Copy(void* to, size_t count);
  void Take(std::string& text);
  void Take(float& value) {
    Copy(&value, sizeof value);
    if (std::isfinite(value)) return;
    value = 0;
    Fail("A number is not finite");
  }
  void Take(bool& value) { value = Read<uint8_t>() == 1; }
  void Take(Vector2& v) { Read(v.x, v.y); }
  void Take(Vector3& v) { Read(v.x, v.y, v.z); }
  void Take(Quaternion& q) { Read(q.x, q.y, q.z, q.w); }
  template <class T>
  void Take(std::optional<T>& value) {
    value.reset();
    if (Read<bool>()) Take(value.emplace());
  }

  template <class T>
  void Take(T& value) {
    if constexpr (std::is_enum_v<T>) {
      value = static_cast<T>(Read<int16_t>());
    } else if constexpr (std::is_arithmetic_v<T>) {
      Copy(&value, sizeof value);
    } else if constexpr (requires { value.ToWire(); }) {
      decltype(value.ToWire()) bytes;
      Copy(bytes.data(), bytes.size());
      value = T::FromWire(bytes);
    } else if constexpr (requires { value.Deserialize(*this); }) {
      value.Deserialize(*this);
    } else if constexpr (requires { value.Wire(*this); }) {
      value.Wire(*this);
    } else if constexpr (std::ranges::range<T>) {
      value.clear();
      for (int left = ReadCount(); left > 0 && !Failed(); --left) {
        if constexpr (requires { typename T::key_type; })
          Take(value[Read<typename T::key_type>()]);
        else
          Take(value.emplace_back());
      }
    } else {
      value.Fields([this](const char*, auto&... fields) { this->Read(fields...); });
    }
  }

  std::span<const uint8_t> _rest;
  std::string _error;
};

}  // namespace engine
